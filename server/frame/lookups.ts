export interface LookupEntry {
  id: number
  name: string
  sysdefault?: boolean
}
/** The lookups of an area. The case of their names doesn't matter. Unknown names are refused. */
export interface Lookups {
  /** Common/Enums/List, by `name`. */
  enumerations?: Record<string, LookupEntry[]>
  /** Common/Category/List, by `type`: the enterprise's own. */
  categories?: Record<string, LookupEntry[]>
  /** Common/Category/SysCategoryList, by `type`: the same for every enterprise. */
  systemCategories?: Record<string, LookupEntry[]>
  /** Common/Enums/GenerateNumber, by `type`: the letters that a proposed number begins with. */
  numberKinds?: Record<string, string>
}

/** "现金 支票" as entries, with ids counted up from `from`. */
export const named = (names: string, from = 1): LookupEntry[] =>
  names.split(' ').map((name, i) => ({ id: i + from, name }))

/** The name of the entry with that id; "" if there is none. */
export const nameIn = (entries: LookupEntry[], id: number) => entries.find((entry) => entry.id === id)?.name ?? ''
