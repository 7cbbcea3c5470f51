import { computed, reactive } from 'vue'
import { priceOf, quantityOf, totalAmount, totalQuantity, type GoodsLine } from './lines'
import type { ChosenGoods, GoodsRow } from './catalogue'

/** What the chooser reads of a document's line. */
export type SelectedLine = Pick<GoodsLine, 'goodsid' | 'goodsname' | 'goodsnumber' | 'goodspic'> &
  Partial<Pick<GoodsLine, 'goodsquantity' | 'goodsprice'>>

/** The goods chosen so far, in the order of their choosing. It starts once, from the document's lines. */
export function useBasket(lines: SelectedLine[], { isSale, isCheck }: { isSale: boolean; isCheck: boolean }) {
  const held = reactive(new Map<number, ChosenGoods>())
  const countOf = ({ id }: { id: number }) => held.get(id)?.goodsquantity ?? 0
  function set(goods: GoodsRow, goodsquantity: number) {
    if (goodsquantity > 0) held.set(goods.id, { ...goods, goodsquantity })
    else held.delete(goods.id)
  }

  for (const { goodsid: id, goodsname: name, goodsnumber: number, goodspic, goodsquantity = 0 } of lines) {
    // the line stays as it is, so what it doesn't tell of its goods isn't missed
    const goods = { id, name, number, goodspic } as GoodsRow
    set(goods, isCheck ? 1 : countOf(goods) + quantityOf({ goodsquantity }))
  }
  const linePrices = new Map(lines.map(({ goodsid, goodsprice }) => [goodsid, goodsprice]))
  /** A line keeps its own price, so that is the one to show. */
  const price = (goods: GoodsRow) => linePrices.get(goods.id) ?? priceOf(goods, { isSale })

  const chosen = computed(() => [...held.values()])
  return {
    chosen,
    count: computed(() => totalQuantity(chosen.value)),
    money: computed(() => totalAmount(chosen.value.map((goods) => ({ ...goods, goodsprice: price(goods) })))),
    price,
    countOf,
    set,
    /** A row has been loaded: it knows more of its goods than a line does. */
    learn: (goods: GoodsRow) => set(goods, countOf(goods)),
    clear: () => held.clear(),
  }
}
export type Basket = ReturnType<typeof useBasket>
