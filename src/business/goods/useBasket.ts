import { computed, reactive } from 'vue'
import type { ChosenGoods, GoodsRow } from './catalogue'
import { priceOf, quantityOf, totalAmount, totalQuantity, type GoodsLine } from './lines'

/** The fields of a document's line that the chooser needs. */
export type SelectedLine = Pick<GoodsLine, 'goodsid' | 'goodsname' | 'goodsnumber' | 'goodspic'> &
  Partial<Pick<GoodsLine, 'goodsquantity' | 'goodsprice'>>
type Entry = GoodsRow & Pick<GoodsLine, 'goodsquantity'>

/** The goods that are chosen so far, in this order. At first these are the document's lines. */
export function useBasket(lines: SelectedLine[], { isSale, isCheck }: { isSale: boolean; isCheck: boolean }) {
  const held = reactive(new Map<number, Entry>())
  const countOf = ({ id }: GoodsRow) => held.get(id)?.goodsquantity ?? 0
  /** While the quantity's box is empty, the entry stays, because the user will type another one. At 0 it is removed. */
  function set(goods: GoodsRow, goodsquantity: number | string) {
    if (goodsquantity === '' || Number(goodsquantity) > 0) held.set(goods.id, { ...goods, goodsquantity })
    else held.delete(goods.id)
  }

  for (const { goodsid: id, goodsname: name, goodsnumber: number, goodspic, goodsquantity = 0 } of lines) {
    // the other fields are needed only for new lines
    const goods = { id, name, number, goodspic } as GoodsRow
    set(goods, isCheck ? 1 : Number(countOf(goods)) + quantityOf({ goodsquantity }))
  }
  const linePrices = new Map(lines.map(({ goodsid, goodsprice }) => [goodsid, goodsprice]))
  /** The price to show. A line keeps its own. */
  const price = (goods: GoodsRow) => linePrices.get(goods.id) ?? priceOf(goods, { isSale })

  const entries = computed(() => [...held.values()])
  return {
    entries,
    chosen: () => entries.value.filter(quantityOf) as ChosenGoods[],
    count: computed(() => totalQuantity(entries.value)),
    money: computed(() => totalAmount(entries.value.map((goods) => ({ ...goods, goodsprice: price(goods) })))),
    price,
    countOf,
    set,
    /** Replaces an entry from a line by the loaded article, which has more fields. */
    learn: (goods: GoodsRow) => set(goods, countOf(goods)),
    clear: () => held.clear(),
  }
}
export type Basket = ReturnType<typeof useBasket>
