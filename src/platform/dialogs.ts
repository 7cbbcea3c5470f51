import { shallowReactive, shallowRef } from 'vue'

/** Toasts, questions and action sheets. `window/Dialogs.vue` draws them over the whole window. */
export interface Notice {
  text: string
  icon?: 'success'
}
export interface Question {
  title: string
  text: string
  confirmText: string
  /** Undefined for a message, which can only be confirmed. */
  cancelText?: string
  /** When it appeared, on the clock of `performance.now()`. */
  since: number
  answer: (yes: boolean) => void
}
export interface ActionSheet {
  /** The name of the thing that the actions are for. */
  title?: string
  actions: string[]
  answer: (index?: number) => void
}

export const notice = shallowRef<Notice>()
export const questions = shallowReactive<Question[]>([])
export const actionSheet = shallowRef<ActionSheet>()
interface Cover {
  text: string
  giveUp?: () => void
  /** The user can't lift it. */
  firm?: boolean
}
export const covers = shallowReactive<Cover[]>([])

let ending: ReturnType<typeof setTimeout>
export function toast(text: string, icon?: 'success', time = 2000) {
  notice.value = { text, icon }
  clearTimeout(ending)
  ending = setTimeout(() => {
    notice.value = undefined
  }, time)
}

function ask(question: Omit<Question, 'since' | 'answer'>) {
  notice.value = undefined // a toast would cover the question
  return new Promise<boolean>((resolve) => {
    const asked: Question = {
      ...question,
      since: performance.now(),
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
/**
 * Where something is to be cancelled, the other answer is "不取消": "取消" could mean either. A name in the question may
 * hold the word, too.
 */
export const confirm = (
  text: string,
  { title = '系统提示', confirmText = '确定', cancelText = /确定要?取消/.test(text) ? '不取消' : '取消' } = {},
) => ask({ title, text, confirmText, cancelText })
/** Shows a message until the user confirms it. */
export const alert = (title: string, text: string) => ask({ title, text, confirmText: '确定' })

/** Resolves to the position of the chosen action, or to undefined if the user closes the sheet. */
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

function lay(mine: Cover) {
  covers.push(mine)
  return () => {
    if (covers.includes(mine)) covers.splice(covers.indexOf(mine), 1)
  }
}
/** Covers the window until the returned function is called. `giveUp` runs if the user lifts the cover before. */
export const cover = (text = '正在加载中...', giveUp?: () => void) => lay({ text, giveUp })
/** For what closes all pages in the end: the user can't lift this cover, and so begins nothing that would be lost. */
export const firmCover = (text: string) => lay({ text, firm: true })
const isHeld = () => covers.some(({ firm }) => firm)
/** Covers the window until the answer has come. If the user lifts the cover before, this resolves to undefined at once. */
export const underCover = <Answer>(answer: Promise<Answer>, text?: string) =>
  new Promise<Answer | undefined>((resolve, reject) => {
    const done = cover(text, () => resolve(undefined))
    answer.finally(done).then(resolve, reject)
  })
/** Removes the cover when the user no longer wants to wait. Its request goes on, unless `giveUp` ends it. */
export const liftCover = () => covers.splice(0).forEach(({ giveUp }) => giveUp?.())

/** Answers all open questions with no. Messages stay until they are confirmed. */
export function dropQuestions() {
  actionSheet.value?.answer()
  for (const question of [...questions]) if (question.cancelText) question.answer(false)
}

const others = shallowReactive<(() => void)[]>([])
/** For what else lies over the whole window, until the returned function is called. The back key runs `close`. */
export function overWindow(close: () => void) {
  others.push(close)
  return () => void others.splice(others.indexOf(close), 1)
}

/** How many presses of the back key the dialogs take. Meanwhile the pages take no key. */
export const openDialogs = () => questions.length + Number(!!actionSheet.value) + others.length + Number(isHeld())

/** In a message's first half second a press, like a tap, was meant for what lay there before. */
const isRead = ({ since }: Question) => performance.now() - since > 500

/** Closes the dialog on top, or lifts the cover. Returns false if there is none. */
export function closeDialog() {
  const question = questions.at(-1)
  if (actionSheet.value) actionSheet.value.answer()
  else if (question?.cancelText) question.answer(false)
  else if (question && isRead(question)) question.answer(true)
  else if (question || isHeld()) return true
  else if (covers.length) liftCover()
  else if (others.length) others.at(-1)!()
  else return false
  return true
}
