import { storedAddress } from '@/util/files/address'

/** An article as the lists of goods give it. */
export interface GoodsRow {
  id: number
  name: string
  number: string
  goodspic: string
  retailprice: number
  stockprice: number
  unitid: number
  unitname: string
  remark: string
  goodstypename: string
  /** Its stock in the warehouse that was asked for. */
  paperquantity: number
}
export interface ChosenGoods extends GoodsRow {
  /** 1 for what was ticked. */
  goodsquantity: number
}

export const noImage = '/static/images/no_image.gif'
/** Where a `goodspic` is fetched from: the goods record holds a stored name, lists and lines may hold an address. */
export function pictureOf(goodspic?: string | null) {
  const picture = goodspic?.trim() || noImage
  return picture.startsWith('/static/') ? picture : storedAddress(picture)
}

export interface GoodsTypeRow {
  id: number
  pid: number
  name: string
}
/** Each top-level type, then all that lie below it, both by rising id. A type whose ancestors aren't there is left out. */
export function typeColumn(types: GoodsTypeRow[]) {
  const byId = (one: GoodsTypeRow, other: GoodsTypeRow) => one.id - other.id
  const childrenOf = (id: number) => types.filter(({ pid }) => (pid ?? 0) === id)
  const below = ({ id }: GoodsTypeRow): GoodsTypeRow[] => childrenOf(id).flatMap((type) => [type, ...below(type)])
  return childrenOf(0)
    .filter(({ id }) => id)
    .sort(byId)
    .flatMap((top) => [top, ...below(top).sort(byId)])
}
