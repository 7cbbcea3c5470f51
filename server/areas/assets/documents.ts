import type { Ask } from '../../frame/company'
import { reviewedTable, type Head, type Reviewed } from '../../frame/reviewed'
import { stateCodes, type Deed, type Line, type Register } from './register'

export interface Lined {
  lines: Line[]
}
interface Kind<Own> {
  entity: string
  /** Its function among the rights, and what a batch's history calls it. */
  right: string
  source: string
  read(ask: Ask, old?: Reviewed<Own>): Own & Partial<Head>
  /** Takes assets out of their batches: not while locked, and no more than there are. */
  moves?: boolean
  /** What a review does to the batches. */
  effect(bill: Reviewed<Own>, deed: Deed): void
  /** The kind's own fields of a document as it is read. */
  shown(bill: Reviewed<Own>): object
  /** The call that reads one; "GET Views" for most. */
  reads?: `${'GET' | 'POST'} ${string}`
  where?(bill: Reviewed<Own>, ask: Ask): boolean
  /** Where `where` filters by codes of the kind's own. */
  ownStates?: boolean
  demo(): (Own & Head)[]
}

/** The lines of a body, under the kind's key. */
export const linesOf = <More>(ask: Ask, key: string) =>
  ((ask.sent[key] ?? []) as (Line & More)[]).map((line) => ({
    ...line,
    inboundid: Number(line.inboundid),
    quantity: Number(line.quantity),
  }))
export const bareLines = (ask: Ask, key: string): Line[] =>
  linesOf(ask, key).map(({ inboundid, quantity }) => ({ inboundid, quantity }))
export const shownLines = <L extends Line>({ described }: Register, lines: L[]) =>
  lines.map((line, i) => ({ ...described(line.inboundid), ...line, id: i + 1 }))
export const unitsOf = ({ lines }: Lined) => lines.reduce((units, { quantity }) => units + quantity, 0)

/** A kind of reviewed document whose lines name batches, with the calls that all such kinds have. */
export function assetDocuments<Own extends Lined>(register: Register, kind: Kind<Own>) {
  const { entity, source, reads = 'GET Views' } = kind
  function checkMove({ lines }: Lined) {
    if (!kind.moves) return
    register.needUnlocked()
    register.needHeld(lines)
  }
  const takeEffect = (bill: Reviewed<Own>) =>
    kind.effect(bill, { staffid: bill.brokerageid, date: bill.servicedate, source, number: bill.number })
  const table = reviewedTable<Own>(register.company, {
    right: `固定资产.${kind.right}`,
    demo: kind.demo,
    read(ask, old) {
      const own = kind.read(ask, old)
      checkMove(own)
      return own
    },
    beforeReview(bill) {
      checkMove(bill)
      takeEffect(bill)
    },
  })
  table.counted().forEach(takeEffect)

  function shown(bill: Reviewed<Own>) {
    const { lines: _, ...head } = table.shown(bill)
    return { ...head, ...kind.shown(bill) }
  }
  const routes = {
    [`POST FA/${entity}/list`]: table.list({
      states: kind.ownStates ? undefined : { key: 'state', codes: stateCodes },
      search: ({ lines }) => lines.map(({ inboundid }) => register.titleOf(inboundid)),
      where: kind.where,
      row: shown,
    }),
    [reads.replace(' ', ` fa/${entity}/`)]: table.view(shown),
    [`POST fa/${entity}/create`]: table.create,
    [`POST fa/${entity}/edit`]: table.edit,
    [`POST fa/${entity}/Examine`]: table.examine('ids'),
    [`POST FA/${entity}/Reject`]: table.reject('ids'),
  }
  return { table, routes }
}
