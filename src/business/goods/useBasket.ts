import { computed, reactive } from 'vue'
import type { ChosenGoods, GoodsRow } from './catalogue'
import { priceOf, quantityOf, totalAmount, totalQuantity, type GoodsLine } from './lines'

/** What the chooser reads of a document's line. */
export type SelectedLine = Pick<GoodsLine, 'goodsid' | 'goodsname' | 'goodsnumber' | 'goodspic'> &
  Partial<Pick<GoodsLine, 'goodsquantity' | 'goodsprice'>>
type Entry = GoodsRow & Pick<GoodsLine, 'goodsquantity'>

/** The goods chosen so far, in the order of their choosing. It starts once, from the document's lines. */
export function useBasket(lines: SelectedLine[], { isSale, isCheck }: { isSale: boolean; isCheck: boolean }) {
  const held = reactive(new Map<number, Entry>())
  const countOf = ({ id }: GoodsRow) => held.get(id)?.goodsquantity ?? 0
  /** An entry whose box was emptied to be retyped keeps its place; at 0 it goes. */
  function set(goods: GoodsRow, goodsquantity: number | string) {
    if (goodsquantity === '' || Number(goodsquantity) > 0) held.set(goods.id, { ...goods, goodsquantity })
    else held.delete(goods.id)
  }

  for (const { goodsid: id, goodsname: name, goodsnumber: number, goodspic, goodsquantity = 0 } of lines) {
    // enough of the goods: the other fields are needed only to make a new line
    const goods = { id, name, number, goodspic } as GoodsRow
    set(goods, isCheck ? 1 : Number(countOf(goods)) + quantityOf({ goodsquantity }))
  }
  const linePrices = new Map(lines.map(({ goodsid, goodsprice }) => [goodsid, goodsprice]))
  /** A line keeps its own price, so that is the one to show. */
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
    /** A loaded row knows more of its goods than a line does. */
    learn: (goods: GoodsRow) => set(goods, countOf(goods)),
    clear: () => held.clear(),
  }
}
export type Basket = ReturnType<typeof useBasket>
