/*
 * Checks the arithmetic of goods lines, the merging of a new choice into existing lines, the order
 * of the type column and the address of a picture. Lines are built by tradeLine from chosen goods,
 * and withChosen matches them with the next choice by goods id.
 */
import { expect, test } from 'vitest'
import { noImage, pictureOf, typeColumn, type ChosenGoods } from '@/business/goods/catalogue'
import { lineAmount, totalAmount, totalQuantity, tradeLine, withChosen } from '@/business/goods/lines'
import { filehost } from '@/util/request'

// 3 × 0.1 is not exactly 0.3 in binary, and 3 × 8.165 = 24.495 has to round up to 24.5. Empty
// fields count as 0.
test.each([
  [3, '0.1', 0.3],
  [2.5, 10, 25],
  ['7', '19.99', 139.93],
  [600, '0.035', 21],
  [7, '0.035', 0.25],
  [3, 8.165, 24.5],
  ['', 5, 0],
  [4, '', 0],
])('%s at a price of %s come to %s, in the row and in the total', (goodsquantity, goodsprice, amount) => {
  const line = { goodsquantity, goodsprice }
  expect(lineAmount(line)).toBe(amount)
  // The total adds rounded amounts: 0.245 becomes 0.25 on each line, so two make 0.5 and not 0.49.
  expect(totalAmount([line, line])).toBe(amount * 2)
})

test('quantities add up without binary noise', () => {
  expect(totalQuantity([{ goodsquantity: 0.1 }, { goodsquantity: '0.2' }, { goodsquantity: '' }])).toBe(0.3)
})

/**
 * The two prices differ, so the result shows which side was used.
 */
const chosen = (id: number, goodsquantity: number) =>
  ({ id, goodsquantity, retailprice: 10, stockprice: 6, unitname: '盒', remark: '' }) as ChosenGoods
const sale = (goods: ChosenGoods) => tradeLine(goods, { isSale: true })

test('a line that stays keeps its id, price and remark; a new one takes the price and unit key of its side', () => {
  const edited = { ...sale(chosen(1, 2)), id: 7, goodsprice: '8.5', goodsremark: '老客户价' }
  // Goods 1 keeps the edited price 8.5 and takes the new quantity, goods 2 is no longer chosen and
  // goes, goods 3 comes in at the retail price.
  expect(withChosen([edited, sale(chosen(2, 1))], [chosen(1, 5), chosen(3, 4)], sale)).toMatchObject([
    { ...edited, goodsquantity: 5 },
    { goodsid: 3, goodsprice: 10, goodsunitname: '盒', goodsamount: 40 },
  ])
  expect(tradeLine(chosen(3, 4), { isSale: false })).toMatchObject({ goodsprice: 6, goodsunit: '盒', goodsamount: 24 })
})

// With 2 and 3 on the lines, a surplus goes to the last one (7 gives 2 and 5); a smaller choice
// fills the lines from the first and drops those left empty (1 gives 1).
test.each([
  [5, [2, 3]],
  [7, [2, 5]],
  [1, [1]],
])('goods that stand on two lines, of 2 and 3, chosen %i times', (quantity, lines) => {
  const after = withChosen([sale(chosen(1, 2)), sale(chosen(1, 3))], [chosen(1, quantity)], sale)
  expect(after.map(({ goodsquantity }) => goodsquantity)).toEqual(lines)
})

test('a type stands once, below its own top-level type, and not before that is there', () => {
  // Pairs of id and parent. Type 5 lies below 12 and 12 below 1, yet both follow 1 directly; 14 is
  // left out because its parent 99 is not in the list.
  const types = [
    [11, 0],
    [5, 12],
    [12, 1],
    [1, 0],
    [13, 11],
    [14, 99],
  ].map(([id, pid]) => ({ id, pid, name: '' }))
  expect(typeColumn(types).map(({ id }) => id)).toEqual([1, 5, 12, 11, 13])
})

// A blank text counts as no picture, and a leading slash is not doubled after the host.
test.each([
  [null, noImage],
  [' ', noImage],
  [noImage, noImage],
  ['upload/a.png', `${filehost}upload/a.png`],
  ['/upload/a.png', `${filehost}upload/a.png`],
  ['https://files.example/a.png', 'https://files.example/a.png'],
])('the picture %j is fetched from %s', (goodspic, address) => {
  expect(pictureOf(goodspic)).toBe(address)
})
