/*
 * Works out what state a feed item is in, who may do what with it and how it looks to one reader.
 * The state is not stored: stateOf derives it from the cancelled flag and the executors' marks,
 * and rights, labels and reminders build on that. makeFeed binds these rules to a company's table
 * and ranges, and gives makeTalk the audience and message codes it needs. A person's list runs
 * from talk.visible through the viewing right in listed, and shown then turns an item into the row
 * for that reader.
 */
import dayjs from 'dayjs'
import type { Company, Person, Row } from '../../frame/company'
import { makeRanges, rangeOf, together, type Range } from '../../frame/ranges'
import { freshPost, makeTalk, type Post } from './talk'

/** In the order of their codes. */
export const modulars = ['share', 'report', 'task', 'directive', 'announce', 'schedules'] as const
export type Modular = (typeof modulars)[number]
export const kindNames: Record<Modular, string> = {
  share: '分享',
  report: '报告',
  task: '任务',
  directive: '指令',
  announce: '公告',
  schedules: '日程',
}
/**
 * The numbers are also the positions of the labels in stateName, so a change here must be made
 * there too.
 */
export const states = { running: 0, finished: 1, cancelled: 2, scored: 3 }

/** Somebody of whom the item asks something: a receipt, the work of a task or a directive, the comment on a report. */
export interface Executor {
  createpersonid: number
  isfinish: boolean
  iscancel: boolean
  /**
   * 0 means not scored yet; stateOf and mayComment test it as a truth value.
   */
  score: number
  updatedatetime: string
}
export const executorOf = (createpersonid: number): Executor => ({
  createpersonid,
  isfinish: false,
  iscancel: false,
  score: 0,
  updatedatetime: '',
})

export interface Item extends Post {
  modular: Modular
  title: string
  summary: string
  plan: string
  reporttype: string
  /** The period of a report. */
  date: string
  range: Range
  /**
   * For a report this holds exactly one person, the reviewer, whom shown reads as executors[0].
   */
  executors: Executor[]
  endtime: string
  /** A schedule's time. */
  time: string
  remindtimes: string[]
  cancelled: boolean
  /** The labels under which each collector keeps it. */
  collectors: Map<number, string[]>
  /**
   * 0 for an item that follows no memo.
   */
  memorandumid: number
}
/**
 * Each call builds its own arrays and Map, since items change them in place and must not share
 * them.
 */
export const blankItem = (modular: Modular, createpersonid: number, createddatetime: string): Omit<Item, 'id'> => ({
  ...freshPost(),
  ...{ modular, createpersonid, createddatetime, remarks: '', files: '', title: '', summary: '', plan: '' },
  ...{ reporttype: '', date: '', range: rangeOf(), executors: [], endtime: '', time: '', remindtimes: [] },
  ...{ cancelled: false, collectors: new Map(), memorandumid: 0 },
})

export const isWork = ({ modular }: Item) => modular === 'task' || modular === 'directive'
export const asksReceipt = ({ modular }: Item) => modular === 'share' || modular === 'announce'
export const partOf = ({ executors }: Item, { id }: Row) => executors.find((one) => one.createpersonid === id)
/**
 * Those who have not dropped out; states and counts are reckoned from them alone.
 */
const taking = ({ executors }: Item) => executors.filter(({ iscancel }) => !iscancel)

/**
 * With two executors, one dropped out and one finished, the item is finished; with both dropped
 * out it is cancelled. An item that never had executors stays running until it is cancelled
 * itself. Scores of 4 and 0 leave a directive finished, while 4 and 5 make it scored.
 */
export function stateOf(item: Item) {
  const working = taking(item)
  if (item.cancelled || (item.executors.length && !working.length)) return states.cancelled
  if (!working.length || working.some(({ isfinish }) => !isfinish)) return states.running
  return item.modular === 'directive' && working.every(({ score }) => score) ? states.scored : states.finished
}
/** The person still has to do what the item asks. */
export function awaits(item: Item, me: Row) {
  const part = partOf(item, me)
  return !!part && !part.isfinish && !part.iscancel && !item.cancelled
}
/** The deadline of a task no longer concerns who has done or refused it, and nobody once it has ended. */
export function settleReminders(item: Item) {
  // The state is read afresh for each person, so this has to run after the executor's or the
  // item's change is stored. Reminders with a `by` were set by hand and keep their staff. A list
  // may end up empty, and its reminder then reaches nobody.
  const concerned = (id: number) =>
    stateOf(item) === states.running && (id === item.createpersonid || awaits(item, { id }))
  for (const reminder of item.reminders) if (!reminder.by) reminder.staff = reminder.staff.filter(concerned)
}
/**
 * A report waits for its reviewer's comment. The other two kinds are for their author: a directive
 * once everyone still taking part has finished and a score is missing, a task as soon as one
 * person has finished without a score.
 */
export function mayComment(item: Item, me: Person) {
  if (item.modular === 'report') return awaits(item, me)
  if (item.createpersonid !== me.id) return false
  if (item.modular === 'directive') return stateOf(item) === states.finished
  return item.modular === 'task' && item.executors.some(({ isfinish, score }) => isfinish && !score)
}
export const mayCancel = (item: Item, me: Person) =>
  isWork(item) && item.createpersonid === me.id && stateOf(item) === states.running
/**
 * The author has to call off a running task or directive before it can be deleted.
 */
export const mayDelete = (item: Item, me: Person) => item.createpersonid === me.id && !mayCancel(item, me)

/**
 * receiptstate is 0 for a reader who wasn't asked, 1 once his receipt is given and 2 while it is
 * owed. If three were asked and one has answered, the counts are 3 and 1.
 */
export function receiptsOf(item: Item, me: Person) {
  const asked = asksReceipt(item) ? item.executors : []
  const own = asked.find(({ createpersonid }) => createpersonid === me.id)
  return {
    receiptstate: own ? (own.isfinish ? 1 : 2) : 0,
    receiptcount: asked.length,
    alreadyreceiptcount: asked.filter(({ isfinish }) => isfinish).length,
  }
}

/** An item in the words of a message: "任务：更新报价单". */
export const summaryOf = ({ modular, title, summary, remarks }: Item) =>
  `${kindNames[modular]}：${title || summary || remarks}`
/**
 * They follow the codes 100 to 105 of messageCode. That list has its own order, with schedules at
 * 104 and announce at 105, so the position in modulars can't be used for it.
 */
export const messageCodes = { reply: 106, praise: 107, mention: 108 }
/** The code of the other messages about an item. */
export const messageCode = ({ modular }: Item) =>
  100 + ['share', 'report', 'task', 'directive', 'schedules', 'announce'].indexOf(modular)

export type Feed = ReturnType<typeof makeFeed>
export function makeFeed(company: Company) {
  const items = company.table<Item>()
  const ranges = makeRanges(company)
  const executorRange = ({ executors }: Item) => rangeOf(executors.map(({ createpersonid }) => createpersonid))
  // Whoever is asked for something may read the item even when the chosen range leaves him out.
  const audience = (item: Item) => together(item.range, executorRange(item))
  const talk = makeTalk(company, ranges, {
    posts: items,
    audience,
    nameOf: ({ modular }) => kindNames[modular],
    // A reminder carries the code of the item's own kind, while the other events share one code
    // for all kinds.
    messageType: (event, item) => ({ ...messageCodes, reminder: messageCode(item) })[event],
  })
  // Copies each executor, so the name goes to the reader and not into the stored item.
  const executorsOf = ({ executors }: Item) =>
    executors.map((one) => ({ ...one, createpersonname: company.nameOf(one.createpersonid) }))

  function stateName(item: Item) {
    // Being late changes just the label: the state stays running, and an item without an end time
    // is never late.
    const late = stateOf(item) === states.running && item.endtime && dayjs(item.endtime).isBefore(company.world.now())
    return late ? '已过期' : ['执行中', '已完成', '已取消', '已点评'][stateOf(item)]
  }
  function work(item: Item, me: Person) {
    const working = taking(item)
    const finished = working.filter(({ isfinish }) => isfinish)
    // The reader himself if it waits for him, otherwise the first who hasn't finished, otherwise
    // the first still taking part. With nobody left, executorid becomes 0.
    const next = awaits(item, me) ? partOf(item, me) : (working.find(({ isfinish }) => !isfinish) ?? working[0])
    // Sorted as text, so the last one gives the finish time, which stays empty until everyone
    // taking part is done.
    const lastDone = finished.map(({ updatedatetime }) => updatedatetime).sort()
    return {
      state: stateOf(item),
      statestr: stateName(item),
      // nobody is to confirm a task that was called off
      executor: executorsOf(item).map((one) => ({
        ...one,
        iscancel: one.iscancel || (item.cancelled && !one.isfinish),
      })),
      executorid: next?.createpersonid ?? 0,
      executorstr: ranges.short(rangeOf(working.map(({ createpersonid }) => createpersonid))),
      executorcount: working.length,
      finishcount: finished.length,
      finishtime: finished.length === working.length ? (lastDone.at(-1) ?? '') : '',
      allowcancel: mayCancel(item, me),
      cancelstate: item.modular !== 'task' ? 0 : mayCancel(item, me) ? 1 : awaits(item, me) ? 2 : 0,
    }
  }
  /** The item with all that the service works out for this reader. */
  function shown(item: Item, me: Person) {
    const { modular, title, remarks, summary, plan, reporttype, date, endtime, memorandumid } = item
    // The score and the name under markpeople belong to reports; other kinds answer 0 and an empty
    // name.
    const reviewer = modular === 'report' ? item.executors[0] : undefined
    // those who are asked for a receipt mostly lie in the range already
    const outside = executorRange(item).staff.filter((id) => !ranges.has(item.range, id))
    // Adds just the executors outside the range, so that nobody is named twice in the text.
    const sentTo = together(item.range, rangeOf(outside))
    // The order of the spreads matters: finishtime first holds a schedule's time, and work() then
    // replaces it with the time of completion for tasks and directives.
    return {
      ...talk.head(item, me),
      ...{ modular, title, remarks, summary, plan, reporttype, date, endtime },
      type: kindNames[modular],
      sendrangestr: ranges.short(sentTo),
      sendrangename: ranges.names(sentTo).join(','),
      ...receiptsOf(item, me),
      remindlasttime: talk.nextReminder(item, me),
      remindtimestr: item.remindtimes.join('、'),
      finishtime: item.time,
      ...(isWork(item) && work(item, me)),
      score: reviewer?.score ?? 0,
      markpeople: reviewer ? company.nameOf(reviewer.createpersonid) : '',
      allowcomment: mayComment(item, me),
      allowdelete: mayDelete(item, me),
      followstaffid: item.followers.join(','),
      collectionstaffid: [...item.collectors.keys()].join(','),
      memorandumid,
      replyid: 0,
    }
  }
  // The right is looked up under the Chinese name of the kind, so the labels in kindNames are part
  // of the permission keys.
  const mayView = ({ modular }: Item, me: Person) => company.may(me, `办公协同.${kindNames[modular]}.查看`)
  return {
    company,
    items,
    ranges,
    talk,
    audience,
    executorsOf,
    shown,
    /** What the person's lists may hold, newest first. */
    listed: (me: Person) => talk.visible(me).filter((item) => mayView(item, me)),
  }
}
