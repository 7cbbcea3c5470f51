import { askedIds, isAsked, refuseIf } from './checks'
import { holds, paged, type Ask, type Company, type Person, type Row } from './company'
import type { Book, Source } from './facts'
import { storedFiles, within } from './records'

export type State = '未审核' | '已审核' | '已驳回' | '已作废'

/** What every reviewed document has, whatever its family. */
export interface Head {
  number: string
  servicedate: string
  brokerageid: number
  remarks: string
  /** The stored names of the attachments. */
  files: string
  state: State
  /** Made in the back office. */
  ispc: boolean
  rejectcontent: string
  createpersonid: number
  createddatetime: string
  reviewerid: number
  reviewertime: string
}
export type Reviewed<Own> = Own & Head & Row

interface Family<Own> {
  /** The first part of its rights, such as "记账.收入管理". It is a function if the documents have two different rights. */
  right: string | ((bill: Own) => string)
  /**
   * Reads the family's own fields of a new or changed document. Refuses the call if one is wrong. They may replace
   * those of the head.
   */
  read(ask: Ask, old?: Reviewed<Own>): Own & Partial<Head>
  /** Fields of the head that may be missing. */
  optional?: ('number' | 'servicedate' | 'brokerageid')[]
  /**
   * The setting that says whether new documents have to be reviewed. Otherwise they are reviewed at once. Without a
   * setting they always have to be.
   */
  setting?: { book: 'fs' | 'psi'; key: string | ((bill: Own) => string) }
  /** Runs before the review, and may refuse it. It does what can't be told by facts. */
  beforeReview?(bill: Reviewed<Own>, ask: Ask): void
  beforeVoid?(bill: Reviewed<Own>, ask: Ask): void
  /** Tells those who may review it of a new document: the code of the message, and its text. */
  notice?: { type: number; text(bill: Reviewed<Own>): string }
  demo?(): (Own & Head)[]
}

interface Listing<Own> {
  row(bill: Reviewed<Own>): object
  /** The texts that the keyword is searched in, besides number and remarks. */
  search?(bill: Reviewed<Own>): (string | undefined)[]
  /** The name of the state filter, and its codes. An unknown code finds all states. */
  states?: { key: string; codes: Record<number, State> }
  where?(bill: Reviewed<Own>, ask: Ask): boolean
  /** The right that this call needs, without ".查看", if the family has two. */
  right?(ask: Ask): string
  /** Totals of all documents that were found. They are sent beside `rows` and `total`. */
  totals?(found: Reviewed<Own>[]): object
}

/** The filter codes of most lists; 0 is all. */
export const usualCodes: Record<number, State> = { 1: '未审核', 2: '已审核', 3: '已驳回', 4: '已作废' }

/**
 * Documents that are created, then reviewed or rejected, and perhaps voided. The table gives the handlers; the area
 * binds them to the methods, paths and id keys of its family.
 */
export function reviewedTable<Own extends object>(company: Company, family: Family<Own>) {
  type Bill = Reviewed<Own>
  const table = company.table<Bill>((company.demo ? (family.demo?.() ?? []) : []) as Omit<Bill, 'id'>[])
  const of = (text: string | ((bill: Own) => string), bill: Own) => (typeof text === 'string' ? text : text(bill))
  const need = (ask: Ask, bill: Own, operation: string) => ask.need(`${of(family.right, bill)}.${operation}`)

  /** The documents that a call names, if the caller may do that with them and each stands in one of these states. */
  function take(ask: Ask, key: string, operation: string, ...states: State[]) {
    return askedIds(ask, key).map((id) => {
      const bill = table.get(id)
      need(ask, bill, operation)
      refuseIf([states.length && !states.includes(bill.state), `该单据${bill.state}，不能${operation}`])
      return bill
    })
  }
  /**
   * Whether the number is already used. This also refuses a document that is sent again because its answer was lost.
   */
  const isTaken = (fields: Own & Pick<Head, 'number'>, old?: Bill) =>
    table.rows.some(
      (row) => row !== old && row.number === fields.number && of(family.right, row) === of(family.right, fields),
    )
  function read(ask: Ask, old?: Bill) {
    const own = family.read(ask, old)
    const fields = {
      number: ask.text('number'),
      servicedate: ask.text('servicedate'),
      brokerageid: ask.int('brokerageid'),
      remarks: ask.text('remarks'),
      files: ask.text('files'),
      ...own,
    }
    const required = (key: NonNullable<typeof family.optional>[number]) => !family.optional?.includes(key)
    refuseIf(
      [required('number') && !fields.number, '请填写单据编号'],
      [isTaken(fields, old), '该单据编号已存在'],
      [required('servicedate') && !fields.servicedate, '请选择业务日期'],
      [required('brokerageid') && !company.nameOf(fields.brokerageid), '请选择经手人'],
    )
    return fields
  }
  function waits(bill: Own, { me }: Ask) {
    if (!family.setting) return true
    const { book, key } = family.setting
    return !!company.call<Record<string, unknown>>(me, `GET ${book}/BillSetting`)[of(key, bill)]
  }

  const mayReview = (person: Person, bill: Bill) => company.may(person, `${of(family.right, bill)}.审核`)
  const noticeOf = (bill: Bill) =>
    family.notice && { type: family.notice.type, relationid: bill.id, remarks: family.notice.text(bill) }
  function tellReviewers({ me }: Ask, bill: Bill) {
    const notice = noticeOf(bill)
    if (!notice) return // stocktakings have no right to review them
    const reviewers = company.people.rows.filter((person) => person.id !== me.id && mayReview(person, bill))
    company.call(me, 'CALL Remind/Send', { ...notice, staffid: reviewers.map(({ id }) => id) })
  }
  function decide(bill: Bill, { me }: Ask, decision: Partial<Head>) {
    Object.assign(bill, decision)
    const notice = noticeOf(bill)
    if (notice) company.call(me, 'CALL Remind/Done', notice)
  }
  function review(bill: Bill, ask: Ask) {
    family.beforeReview?.(bill, ask)
    decide(bill, ask, { state: '已审核', reviewerid: ask.me.id, reviewertime: company.time() })
  }

  /** The document with its state also as flags, its people's names and its attachments. */
  const shown = (bill: Bill) => ({
    ...bill,
    statename: bill.state,
    isreview: bill.state === '已审核' || bill.state === '已作废',
    isreject: bill.state === '已驳回',
    isvoid: bill.state === '已作废',
    brokeragename: company.nameOf(bill.brokerageid),
    createpersonname: company.nameOf(bill.createpersonid),
    reviewername: company.nameOf(bill.reviewerid),
    files: storedFiles(company, bill.files),
  })

  /** By the usual filters (both periods, `key`, handler, creator, state) and the family's own; the latest first. */
  const find = (ask: Ask, { search, states, where }: Pick<Listing<Own>, 'search' | 'states' | 'where'> = {}) => {
    const state = states && ask.text(states.key) ? states.codes[ask.int(states.key)] : undefined
    return table.rows
      .filter(
        (bill) =>
          within(bill.servicedate, ask.text('servicedate1'), ask.text('servicedate2')) &&
          within(bill.createddatetime, ask.text('createddatetime1'), ask.text('createddatetime2')) &&
          holds(ask.text('key'), bill.number, bill.remarks, ...(search?.(bill) ?? [])) &&
          isAsked(ask, 'brokerageid', bill.brokerageid) &&
          isAsked(ask, 'createperson', bill.createpersonid) &&
          (!state || bill.state === state) &&
          (where?.(bill, ask) ?? true),
      )
      .sort((a, b) => b.servicedate.localeCompare(a.servicedate) || b.id - a.id)
  }

  return {
    ...table,
    take,
    shown,
    find,
    /** Reviewed and not void. */
    counted: () => table.rows.filter(({ state }) => state === '已审核'),
    /** Reviewed documents, also those that were voided later. Facts are made of them, with `isvoid`. */
    booked: () => table.rows.filter(({ state }) => state === '已审核' || state === '已作废'),
    /** The notices that a reviewer has got. */
    messages: (me: Person) =>
      table.rows
        .filter((bill) => mayReview(me, bill))
        .flatMap((bill) => {
          const notice = noticeOf(bill)
          return notice ? { ...notice, createpersonid: bill.createpersonid, time: bill.createddatetime } : []
        }),

    list: (listing: Listing<Own>) => (ask: Ask) => {
      ask.need(`${listing.right?.(ask) ?? family.right}.查看`)
      const found = find(ask, listing)
      const { rows, total } = paged(found, ask)
      return { rows: rows.map(listing.row), total, ...listing.totals?.(found) }
    },
    view:
      (answer: (bill: Bill) => object, key = 'id') =>
      (ask: Ask) =>
        answer(take(ask, key, '查看')[0]),
    create(ask: Ask) {
      if (typeof family.right === 'string') ask.need(`${family.right}.新建`)
      const fields = read(ask)
      need(ask, fields, '新建')
      const bill = table.add({
        state: '未审核',
        ispc: false,
        rejectcontent: '',
        createpersonid: ask.me.id,
        createddatetime: company.time(),
        reviewerid: 0,
        reviewertime: '',
        ...fields,
      } as Omit<Bill, 'id'>)
      try {
        if (!waits(bill, ask)) review(bill, ask)
      } catch (refusal) {
        table.remove([bill.id])
        throw refusal
      }
      if (bill.state === '未审核') tellReviewers(ask, bill)
      return { id: bill.id, isreview: bill.state === '已审核' }
    },
    /** A rejected document waits for its review again. */
    edit(ask: Ask) {
      const [bill] = take(ask, 'id', '编辑', '未审核', '已驳回')
      Object.assign(bill, read(ask, bill), { state: '未审核', rejectcontent: '' })
    },
    examine: (key: string) => (ask: Ask) => {
      for (const bill of take(ask, key, '审核', '未审核')) review(bill, ask)
    },
    reject: (key: string) => (ask: Ask) => {
      for (const bill of take(ask, key, '驳回', '未审核'))
        decide(bill, ask, { state: '已驳回', rejectcontent: ask.text('content') })
    },
    tovoid: (key: string) => (ask: Ask) => {
      for (const bill of take(ask, key, '作废', '已审核')) {
        family.beforeVoid?.(bill, ask)
        bill.state = '已作废'
      }
    },
  }
}
export type ReviewedTable<Own extends object> = ReturnType<typeof reviewedTable<Own>>

/** The fields that every fact of a document has. */
export function sourceOf(book: Book, type: string, bill: Head & Row): Source {
  const { id, number, servicedate: date, brokerageid, remarks, state } = bill
  return { book, type, id, number, date, brokerageid, remarks, isvoid: state === '已作废' }
}

/**
 * The state of the i-th document of a demo, from the latest on. The first two aren't reviewed, and some are rejected or
 * void.
 */
export const demoState = (i: number, { voids = true } = {}): State =>
  i < 2 ? '未审核' : i % 9 === 3 ? '已驳回' : voids && i % 11 === 5 ? '已作废' : '已审核'

/** The day of a demo document. The documents of the last days always lie in this month, so that it is never empty. */
const dayOf = ({ today }: Company, daysAgo: number) =>
  daysAgo < 5 ? Math.min(daysAgo, Number(today().slice(8)) - 1) : daysAgo

/** The time of a demo document. It lies in the working hours, or before nine if the document is of today. */
function hoursOf(prefix: string, daysAgo: number, today: boolean) {
  const kind = [...prefix].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  const hour = today ? '08' : String(9 + ((kind + daysAgo * 5) % 8)).padStart(2, '0')
  const minute = 10 + ((kind * 11 + daysAgo * 13) % 25)
  return [`${hour}:${minute}`, `${hour}:${minute + 22}`]
}

/** The head of a demo document, written and decided that many days ago; its number begins with `prefix`. */
export function demoHead(company: Company, prefix: string, daysAgo: number, own: Partial<Head> = {}): Head {
  const { state = '已审核', brokerageid = 1 } = own
  const reviewed = state === '已审核' || state === '已作废'
  const day = dayOf(company, daysAgo)
  const [written, decided] = hoursOf(prefix, daysAgo, !day)
  return {
    number: `${prefix}${company.today(-day).replaceAll('-', '')}${101 + daysAgo - day}`,
    servicedate: company.today(-day),
    brokerageid,
    remarks: '',
    files: '',
    state,
    ispc: false,
    rejectcontent: state === '已驳回' ? '与原始凭证不符，请核对后重新提交' : '',
    createpersonid: brokerageid,
    createddatetime: company.past(day, written),
    reviewerid: reviewed ? 1 : 0,
    reviewertime: reviewed ? company.past(day, decided) : '',
    ...own,
  }
}
