import { storedAddress } from '@/util/files/address'

/** An article in a list of goods. */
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
  /** The stock in the document's warehouse. */
  paperquantity: number
}
export interface ChosenGoods extends GoodsRow {
  /** The chosen quantity. 1 if the article was only ticked. */
  goodsquantity: number
}

export const noImage = '/static/images/no_image.gif'
/** The address of an article's picture. The service sends a stored name or a whole address. */
export function pictureOf(goodspic?: string | null) {
  const picture = goodspic?.trim() || noImage
  return picture.startsWith('/static/') ? picture : storedAddress(picture)
}

export interface GoodsTypeRow {
  id: number
  pid: number
  name: string
}
/** Sorts the types by id, each followed by those below it. A type is left out if the one above it is missing. */
export function typeColumn(types: GoodsTypeRow[]) {
  const byId = (one: GoodsTypeRow, other: GoodsTypeRow) => one.id - other.id
  const childrenOf = (id: number) => types.filter(({ pid }) => (pid ?? 0) === id)
  const below = ({ id }: GoodsTypeRow): GoodsTypeRow[] => childrenOf(id).flatMap((type) => [type, ...below(type)])
  return childrenOf(0)
    .filter(({ id }) => id)
    .sort(byId)
    .flatMap((top) => [top, ...below(top).sort(byId)])
}
