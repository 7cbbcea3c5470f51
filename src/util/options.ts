import { uri } from '@/platform/uri'
import { ajaxawait } from './request'

export interface Option {
  label: string
  value: number | string
  /** New forms start with this category. */
  isdefault?: boolean
  /** The category comes with the system. The enterprise hasn't made it. */
  sysdefault?: boolean
  /** False if the category is no longer in use. */
  active?: boolean
}
/** Where a picker gets its entries: an address, the entries themselves, or a function that reads them. */
export type Source = string | Option[] | (() => Promise<Option[]>)
export const category = (type: number | string) => uri`/api/Common/Category/List?type=${type}`
export const sysCategory = (type: number | string) => uri`/api/Common/Category/SysCategoryList?type=${type}`
export const enumeration = (name: string) => uri`/api/Common/Enums/List?name=${name}`

interface NamedRow {
  id: number | string
  name: string
}
/** Reads the entries. The caller shows what fails. */
export async function readOptions(from: Source, method: 'get' | 'post' = 'post', data?: object): Promise<Option[]> {
  if (typeof from === 'function') return from()
  if (typeof from !== 'string') return from
  const answer = await ajaxawait<NamedRow[] | { rows: NamedRow[] | null } | null>({
    url: from,
    method,
    data,
    quiet: true,
  })
  return (Array.isArray(answer) ? answer : (answer?.rows ?? [])).map((row) => ({
    ...row,
    label: row.name ?? '',
    value: row.id,
  }))
}
/** A source for several fields, which reads the entries only once. Also for a request that needs `data`. */
export function keptOptions(url: string, { method, data }: { method?: 'get' | 'post'; data?: object } = {}) {
  let kept: Option[] = []
  return async () => (kept.length ? kept : (kept = await readOptions(url, method, data)))
}
/** Puts "全部" before the options if `all` gives it a value. */
export const withAll = (options: Option[], all?: Option['value'], label = '全部'): Option[] =>
  all === undefined ? options : [{ label, value: all }, ...options]

/**
 * Appends the enterprise's own categories of a type to `list`, and with `withSystem` also those of the system. No screen
 * uses it at present.
 */
export async function optionAjax(type: number, { list = [] as Option[], withSystem = false } = {}) {
  const rows = await ajaxawait<(NamedRow & { sysdefault?: boolean })[]>({ url: category(type) })
  for (const { id, name, sysdefault } of rows ?? [])
    if (withSystem || !sysdefault) list.push({ label: name ?? '', value: id })
  return list
}
/** Options whose values are their positions, from 0. */
export const pickerCreateArr = (...texts: string[]): Option[] => texts.map((label, value) => ({ label, value }))
/** Options whose values are their texts. */
export const textOptions = (...texts: string[]) => texts.map((label) => ({ label, value: label }))
