import { Refusal, type Ask, type Row } from './company'

/** Refuses the call if one of the faults is true, with the message of the first. */
export function refuseIf(...faults: [wrong: unknown, message: string][]) {
  const fault = faults.find(([wrong]) => wrong)
  if (fault) throw new Refusal(fault[1])
}

export const isKnown = ({ rows }: { rows: Row[] }, id: unknown) => rows.some((row) => row.id === Number(id))

/** A filter by id. 0 or nothing lets every row through. */
export const isAsked = (ask: Ask, key: string, ...ids: (number | undefined)[]) =>
  ask.int(key) <= 0 || ids.includes(ask.int(key))

/** The ids that a call sends as `key`. Another name for them is refused. */
export function askedIds(ask: Ask, key: string) {
  const ids = ask.ids(key)
  refuseIf([!ids.length, '参数错误'])
  return ids
}
