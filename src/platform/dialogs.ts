import { shallowReactive, shallowRef } from 'vue'

/** What lies over the whole window. `window/Dialogs.vue` draws it. */
export interface Notice {
  text: string
  icon?: 'success'
}
export interface Question {
  title: string
  text: string
  confirmText: string
  /** Absent: there is only one way out. */
  cancelText?: string
  answer: (yes: boolean) => void
}
export interface ActionSheet {
  /** What the actions act on. */
  title?: string
  actions: string[]
  answer: (index?: number) => void
}

export const notice = shallowRef<Notice>()
export const questions = shallowReactive<Question[]>([])
export const actionSheet = shallowRef<ActionSheet>()
export const waits = shallowReactive<{ text: string }[]>([])

let ending: ReturnType<typeof setTimeout>
export function toast(text: string, icon?: 'success', time = 2000) {
  notice.value = { text, icon }
  clearTimeout(ending)
  ending = setTimeout(() => {
    notice.value = undefined
  }, time)
}

function ask(question: Omit<Question, 'answer'>) {
  notice.value = undefined // it would lie over the text
  return new Promise<boolean>((resolve) => {
    const asked: Question = {
      ...question,
      answer: (yes) => {
        const at = questions.indexOf(asked)
        if (at < 0) return
        questions.splice(at, 1)
        resolve(yes)
      },
    }
    questions.push(asked)
  })
}
export const confirm = (text: string, { title = '系统提示', confirmText = '确定', cancelText = '取消' } = {}) =>
  ask({ title, text, confirmText, cancelText })
/** A message that has to be read. */
export const alert = (title: string, text: string) => ask({ title, text, confirmText: '确定' })

/** The position of the chosen action; undefined when the user closed the sheet. */
export function chooseAction(actions: string[], title?: string) {
  actionSheet.value?.answer()
  return new Promise<number | undefined>((resolve) => {
    actionSheet.value = {
      title,
      actions,
      answer: (index) => {
        actionSheet.value = undefined
        resolve(index)
      },
    }
  })
}

/** Covers the window until the returned function is called. There is one cover, however many wait. */
export function wait(text = '正在加载中...') {
  const mine = { text }
  waits.push(mine)
  return () => {
    if (waits.includes(mine)) waits.splice(waits.indexOf(mine), 1)
  }
}
/** The user has given up waiting. What was asked for goes on uncovered. */
export const liftCover = () => void waits.splice(0)

/** Answers no to whatever is asked. A message that has to be read stays. */
export function dropQuestions() {
  actionSheet.value?.answer()
  for (const question of [...questions]) if (question.cancelText) question.answer(false)
}

/** Closes whatever else covers the window, such as the update dialog. */
export const closeCover = shallowRef<() => void>()

/** How many times the back key finds something here. */
export const openDialogs = () => questions.length + Number(!!actionSheet.value) + Number(!!closeCover.value)

/** The back key answers what lies over the window before it reaches the page. */
export function closeDialog() {
  const question = questions.at(-1)
  if (actionSheet.value) actionSheet.value.answer()
  else if (question?.cancelText) question.answer(false)
  else if (!question && closeCover.value) closeCover.value()
  else return !!question
  return true
}
