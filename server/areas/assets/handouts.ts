/*
 * Builds the areas for assets in somebody's hands, issues and lendings, from one shared factory.
 * Each of the two passes a Kind with its own words, field names and filters; the factory turns
 * that into an asset document and adds a Recover route. When a document takes effect its lines are
 * booked out of the register, and a return books the same lines in again and stamps recoverdate
 * and recoverid on the document. The displayed state is derived from the review state and
 * recoverdate, so a return changes no state field.
 */
import { isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask } from '../../frame/company'
import { within } from '../../frame/records'
import type { Head } from '../../frame/reviewed'
import { demoIssues, demoLendings } from './demo'
import { assetDocuments, bareLines, shownLines, type Lined } from './documents'
import type { Register } from './register'

/** Assets in somebody's hands: issued for use, or lent. */
export interface Handout extends Lined {
  holderid: number
  /** Of an issue: where the assets are used. */
  assetareaid?: number
  /** Of a lending. */
  predictrecoverdate?: string
  /** Once they are back. */
  recoverdate?: string
  /**
   * Set together with recoverdate: bringBack reads both without a check, so one must not be filled
   * without the other.
   */
  recoverid?: number
}
/**
 * What differs between an issue and a lending. `out` and `back` serve as the source of a booking
 * and as parts of the messages and state names, so `states` has to be spelled to match them.
 */
interface Kind {
  entity: string
  right: string
  out: string
  back: string
  /** By their filter codes. */
  states: string[]
  /**
   * `old` is there when an existing document is edited, so that a kind can keep values from it.
   */
  read(ask: Ask, old?: Head): Handout & Partial<Head>
  shown(bill: Handout & Head): object
  where(bill: Handout, ask: Ask): boolean
  demo(): (Handout & Head)[]
}

function handouts(register: Register, kind: Kind): Area {
  const { entity, right, out, back, states } = kind
  // A reviewed issue reads 已领用 while it is out and 已退库 once it has a recoverdate; other states
  // pass through unchanged.
  const stateOf = ({ state, recoverdate }: Handout & Head) =>
    state === '已审核' ? `已${recoverdate ? back : out}` : state
  // Books the lines in again under the document's own number. The register takes days, so
  // 2024-05-06 09:30 is cut to 2024-05-06.
  const bringBack = ({ lines, number, recoverid, recoverdate }: Handout & Head) =>
    register.handle({ staffid: recoverid!, date: recoverdate!.slice(0, 10), source: back, number }, lines, 1)

  const { table, routes } = assetDocuments<Handout>(register, {
    ...{ entity, right, source: out, demo: kind.demo },
    reads: 'POST GetEditData',
    moves: true,
    ownStates: true,
    read(ask, old) {
      const bill = kind.read(ask, old)
      refuseIf([!register.company.nameOf(bill.holderid), `请选择${out}人`])
      register.checkLines(bill.lines)
      return bill
    },
    // A document that already has its return date when it takes effect gets both bookings, such as
    // -3 and +3, and leaves the stock as it was.
    effect(bill, deed) {
      register.handle(deed, bill.lines, -1)
      if (bill.recoverdate) bringBack(bill)
    },
    // The state code is an index into `states`, so 2 means 已领用 for an issue but 已驳回 for a lending.
    // A missing or negative code does not filter.
    where: (bill, ask) =>
      within(bill.servicedate, ask.text('borrowdate1'), ask.text('borrowdate2')) &&
      (!ask.text('state') || ask.int('state') < 0 || stateOf(bill) === states[ask.int('state')]) &&
      kind.where(bill, ask),
    shown: (bill) => ({
      state: stateOf(bill),
      recoverdate: bill.recoverdate ?? '',
      details: shownLines(register, bill.lines),
      ...kind.shown(bill),
    }),
  })
  // Takes back a whole document at once; there are no partial returns. All refusals come before
  // the assignment, so a refused return leaves the document unchanged.
  function recover(ask: Ask) {
    const [bill] = table.take(ask, 'id', back, '已审核')
    const recoverdate = ask.text('date')
    // Dates compare as text, which works because they run from year to minute. A servicedate of
    // 2024-05-06 sorts before 2024-05-06 08:00, so a return on the same day passes.
    refuseIf(
      [bill.recoverdate, `该单据已${back}`],
      [!/^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(recoverdate), `请选择${back}时间`],
      [recoverdate < bill.servicedate, `${back}时间不能早于${out}时间`],
    )
    register.needUnlocked()
    // Object.assign gives back the bill itself, so bringBack already reads the two fields just
    // set.
    bringBack(Object.assign(bill, { recoverdate, recoverid: ask.me.id }))
  }
  return { routes: { ...routes, [`POST fa/${entity}/Recover`]: recover } }
}

export function issues(register: Register) {
  const { company, areas } = register
  return handouts(register, {
    ...{ entity: 'AssetUseRecover', right: '领用退库', out: '领用', back: '退库' },
    states: ['未审核', '已驳回', '已领用', '已退库'],
    demo: () => demoIssues(company),
    read(ask) {
      const assetareaid = ask.int('assetareaid')
      refuseIf([!isKnown(areas, assetareaid), '请选择区域'])
      return {
        holderid: ask.int('useid'),
        servicedate: ask.text('usedate'),
        assetareaid,
        lines: bareLines(ask, 'usedetails'),
      }
    },
    // While an issue is still out it has no return date to compare, so it is listed just when
    // neither end of the return range is asked for.
    where({ recoverdate }, ask) {
      const [from, to] = [ask.text('recoverdate1'), ask.text('recoverdate2')]
      return recoverdate ? within(recoverdate, from, to) : !from && !to
    },
    shown: ({ holderid, servicedate, assetareaid, recoverid }) => ({
      useid: holderid,
      usename: company.nameOf(holderid),
      usedate: servicedate,
      assetareaname: areas.get(assetareaid!).name,
      handler: company.nameOf(recoverid ?? 0),
    }),
  })
}

export function lendings(register: Register) {
  const { company } = register
  return handouts(register, {
    ...{ entity: 'BorrowRecover', right: '借用归还', out: '借用', back: '归还' },
    states: ['未审核', '已借用', '已驳回', '已归还'],
    demo: () => demoLendings(company),
    // An edit keeps the first handler; a new lending gets whoever enters it.
    read: (ask, old) => ({
      holderid: ask.int('borrowid'),
      brokerageid: old?.brokerageid ?? ask.me.id,
      servicedate: ask.text('borrowdate'),
      predictrecoverdate: ask.text('predictrecoverdate'),
      lines: bareLines(ask, 'assetdetails'),
    }),
    where: ({ predictrecoverdate = '' }, ask) =>
      within(predictrecoverdate, ask.text('predictrecoverdate1'), ask.text('predictrecoverdate2')),
    shown: ({ holderid, servicedate }) => ({
      borrowid: holderid,
      borrowname: company.nameOf(holderid),
      borrowdate: servicedate,
    }),
  })
}
