/*
 * Checks the goods form and the stock warnings without a service. A sound set of goods is varied
 * one change at a time, turned into values and rules, and the first message is compared; the same
 * goods are then used for the body that is sent.
 */
import { expect, test } from 'vitest'
import {
  createBody,
  freshGoods,
  freshLine,
  goodsRules,
  goodsValues,
  type GoodsInput,
} from '@/business/stock/catalogue/goods'
import { warningOf, type InventoryWarning } from '@/business/stock/queries/warning'
import { checkRules } from '@/util/form'

const prices = { retailprice: '9.9', lowerprice: '8', stockprice: '5', minstock: '0', maxstock: '50' }
const sound = { ...freshGoods(), number: 'SP1', name: '印台', goodstypeid: 1, unitid: 1, ...prices }
const line = { ...freshLine(), warehouseid: 1, warehousename: '总仓', amount: '5' }
/**
 * Switches the opening stock on together with its lines, as the lines are checked only then.
 */
const opening = (...initdetail: GoodsInput['initdetail']) => ({ setwarehouse: true, initdetail })

// With a single line the message has no number; with several it names the line, as in "仓库信息3". The
// last row has a faulty line but the switch is off, so nothing is reported.
test.each<[Partial<GoodsInput>, string | undefined]>([
  [opening(line), undefined],
  [{ goodstypeid: 0, unitid: 0 }, '请选择商品分类'],
  [{ unitid: 0 }, '请选择商品单位'],
  [{ sort: '1.5' }, '排序必须是数字'],
  [{ lowerprice: '' }, '请填写最低价'],
  [{ maxstock: '123456789' }, '最高库存量必须是数字'],
  [opening(freshLine()), '请选择“仓库信息”仓库'],
  [opening(line, line, freshLine()), '请选择“仓库信息3”仓库'],
  [opening({ ...line, amount: '' }), '“仓库信息”初期成本价不能为空'],
  [opening(line, { ...line, initinventory: '2.5' }), '“仓库信息2”期初库存必须数字'],
  [{ setwarehouse: false, initdetail: [freshLine()] }, undefined],
])('goods with %j: %s', (change, message) => {
  const goods = { ...sound, ...change }
  expect(checkRules(goodsValues(goods), goodsRules(goods))).toBe(message)
})

test('goods without opening stock are sent without lines and without their copies', () => {
  // The order of the keys matters here: the three entries have to be the last ones of the body.
  expect(Object.entries(createBody(sound)).slice(-3)).toEqual([
    ['SetWareHouse', false],
    ['GoodsPic', ''],
    ['InitDetail', []],
  ])
})

// The limits themselves are normal: 10 and 50 raise no warning, 9 and 51 do. Too little or too
// much outranks slow-moving, which only shows between the limits, and a null maximum switches the
// upper check off.
test.each([
  [{ inventory: 9, warningday: 3 }, '低库存'],
  [{ inventory: 51, warningday: 3 }, '高库存'],
  [{ inventory: 10, warningday: 3 }, '滞销'],
  [{ inventory: 10 }, '正常'],
  [{ inventory: 50 }, '正常'],
  [{ inventory: 51, maxstock: null }, '正常'],
])('between the limits 10 and 50, %j is marked %s', (row, state) => {
  expect(warningOf({ minstock: 10, maxstock: 50, warningday: 0, ...row } as InventoryWarning).state).toBe(state)
})
