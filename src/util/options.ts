import { uri } from '@/platform/uri'
import { ajaxawait } from './request'

export interface Option {
  label: string
  value: number | string
  /** The category that new forms start on. */
  isdefault?: boolean
  /** A category that the system brings along. */
  sysdefault?: boolean
  /** False: a category that is no longer in use. */
  active?: boolean
}
/** Where the entries of a picker come from: an address, the entries themselves, or what reads them. */
export type Source = string | Option[] | (() => Promise<Option[]>)
export const category = (type: number | string) => uri`/api/Common/Category/List?type=${type}`
export const sysCategory = (type: number | string) => uri`/api/Common/Category/SysCategoryList?type=${type}`
export const enumeration = (name: string) => uri`/api/Common/Enums/List?name=${name}`

interface NamedRow {
  id: number | string
  name: string
}
export async function readOptions(from: Source, method: 'get' | 'post' = 'post', data?: object): Promise<Option[]> {
  if (typeof from === 'function') return from()
  if (typeof from !== 'string') return from
  const answer = await ajaxawait<NamedRow[] | { rows: NamedRow[] | null } | null>({ url: from, method, data })
  return (Array.isArray(answer) ? answer : (answer?.rows ?? [])).map((row) => ({
    ...row,
    label: row.name ?? '',
    value: row.id,
  }))
}
/** A source that keeps the first answer that has entries: for fields that share a list, or to send `data`. */
export function keptOptions(url: string, { method, data }: { method?: 'get' | 'post'; data?: object } = {}) {
  let kept: Option[] = []
  return async () => (kept.length ? kept : (kept = await readOptions(url, method, data)))
}
/** "全部" first, where it is given a value. */
export const withAll = (options: Option[], all?: Option['value'], label = '全部'): Option[] =>
  all === undefined ? options : [{ label, value: all }, ...options]

/**
 * The enterprise's own categories of a type, appended to `list`; with `withSystem` also the system's. No screen asks for
 * them in this way at present.
 */
export async function optionAjax(type: number, { list = [] as Option[], withSystem = false } = {}) {
  const rows = await ajaxawait<(NamedRow & { sysdefault?: boolean })[]>({ url: category(type) })
  for (const { id, name, sysdefault } of rows ?? [])
    if (withSystem || !sysdefault) list.push({ label: name ?? '', value: id })
  return list
}
/** Texts that the service knows by their position. */
export const pickerCreateArr = (...texts: string[]): Option[] => texts.map((label, value) => ({ label, value }))
/** Texts that travel as they stand. */
export const textOptions = (...texts: string[]) => texts.map((label) => ({ label, value: label }))
