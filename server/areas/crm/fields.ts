import { areaList } from '@vant/area-data'
import { isAsked } from '../../frame/checks'
import type { Ask } from '../../frame/company'

/** These keys of a body, as texts or as ids. */
export const texts = <Key extends string>(ask: Ask, ...keys: Key[]) =>
  Object.fromEntries(keys.map((key) => [key, ask.text(key).trim()])) as Record<Key, string>
export const ints = <Key extends string>(ask: Ask, ...keys: Key[]) =>
  Object.fromEntries(keys.map((key) => [key, ask.int(key)])) as Record<Key, number>

/** The rows or ids that a body carries under that key. */
export const listIn = <Item = Record<string, unknown>>(ask: Ask, key: string) => {
  const sent = ask.sent[key.toLowerCase()]
  return Array.isArray(sent) ? (sent as Item[]) : []
}

/** A sum of money that is neither missing nor negative. */
export const isAmount = (text: unknown) => /^(\d+\.?\d*|\.\d+)$/.test(String(text))

/** Filters by id that are named as the row's own fields. */
export const areAsked = <Key extends string>(ask: Ask, row: Partial<Record<Key, number>>, ...keys: Key[]) =>
  keys.every((key) => isAsked(ask, key, row[key]))

/** A district's id begins as its city's does, and a city's as its province's. */
const placesAbove = (id: number) => [...new Set([id - (id % 10000), id - (id % 100), id])]
const placeNames = { ...areaList.province_list, ...areaList.city_list, ...areaList.county_list }
export const cityName = (id: number) =>
  placesAbove(id)
    .flatMap((place) => placeNames[place] ?? [])
    .join('-')
export const isInCity = (ask: Ask, id: number) => isAsked(ask, 'CityId', ...placesAbove(id))

/** The filter of leads and opportunities: 0 is all, 1 those that were converted, 2 the others. */
export const isTransferAsked = (ask: Ask, converted: boolean) => isAsked(ask, 'TransferStatus', converted ? 1 : 2)
