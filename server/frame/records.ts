import dayjs from 'dayjs'
import { getDate } from '../../src/util/date'
import { Refusal, type Ask, type Company } from './company'

/** The sum of amounts, in whole cents. Refuses the call if one is no number. */
export function sum(amounts: unknown[]) {
  const cents = amounts.reduce<number>((total, amount) => total + Math.round(Number(amount || 0) * 100), 0)
  if (!Number.isFinite(cents)) throw new Refusal('金额格式错误')
  return cents / 100
}

/** The price of one unit, which may have more than two decimals. */
export function priceOf(price: unknown) {
  sum([price])
  return Number(price || 0)
}

/** Of two rows from the same minute, the one that was added later comes first. */
export const newestFirst = <R extends { createddatetime?: string }>(rows: R[]) =>
  rows.toReversed().sort((a, b) => (b.createddatetime ?? '').localeCompare(a.createddatetime ?? ''))

/** Whether a time is between two days, which are both included. Without a day there is no limit. */
export const within = (time: string, from = '', to = '') =>
  (!from || time.slice(0, 10) >= from) && (!to || time.slice(0, 10) <= to)

/** Whether a time passes the filter of `key`1 and `key`2. An empty time passes only if both are empty. */
export function isWithin(ask: Ask, key: string, time = '') {
  const [from, to] = [ask.text(`${key}1`), ask.text(`${key}2`)]
  return !(from || to) || (!!time && within(time, from, to))
}

/** Whether a time is in the period of that name. */
export function inPeriod({ world }: Company, name: string) {
  const { time1, time2 } = getDate(name, dayjs(world.now()))
  return (time: string) => within(time, time1, time2)
}

/** The attachments of a record, as it is read. What came from the cloud disk is named by its whole address. */
export const storedFiles = ({ world }: Company, names: string) =>
  names
    .split(',')
    .filter(Boolean)
    .map((savename) => {
      const file = world.files.get(savename.replace(/^https?:\/\/[^/]+\//, ''))
      return {
        name: file?.name ?? savename.slice(savename.lastIndexOf('/') + 1),
        savename,
        size: file?.body.length ?? 0,
        ispic: /^image/.test(file?.type ?? ''),
      }
    })

/** A line of an entry; its subject goes by all names from the top of the tree. */
export function subjectLine({ subjects }: Company, projectid: number, projectamount: number, projectremark = '') {
  const { name, pid } = subjects.get(projectid)
  const projectname = pid ? `${subjects.get(pid).name}/${name}` : name
  return { projectid, projectname, projectamount, projectremark }
}
