import { expect, test } from 'vitest'
import { openApp } from '../app'
import { pullDown } from '../finger'
import {
  agree,
  back,
  box,
  choose,
  filterBy,
  go,
  isAt,
  pickIn,
  rowsOf,
  said,
  sees,
  sheet,
  stateIs,
  tap,
  top,
  wireTo,
} from '../steps'
import { figuresOf } from './steps'

test('the labels and the ledger go by the period and the warehouse of the rows shown', async () => {
  const app = await openApp({ at: 'pages/psi/InventorySearch/list/list' })
  const { page, service } = app
  // the second page follows by itself, and must not be the one that is refused
  await top(app).locator('main .row').nth(10).waitFor()
  service.refuse('InventorySearch/list', '系统繁忙')
  await filterBy(app, async () => {
    await tap(app, '本月')
    await pickIn(app, '仓库名称', '城西门店')
    await pickIn(app, '商品分类', '办公文具')
  })
  await top(app).getByText('系统繁忙').waitFor()
  expect(await figuresOf(app)).toContain('期初库存量')
  await tap(app, /重试/)
  await expect.poll(() => figuresOf(app)).toMatch(/本期结余 \d+ 上期结余/)
  expect(wireTo(app, 'InventorySearch/list')[0]).toEqual({ offset: 0, PageSize: 10 })
  expect(wireTo(app, 'InventorySearch/list').at(-1)).toEqual({
    ...{ offset: 0, PageSize: 10, key: '', RetrunAllField: true, Type: '本月' },
    ...{ IsHide: false, WarehouseId: 2, GoodsTypeIds: 1, isok: true },
  })

  await tap(app, '筛选')
  await tap(app, '上年')
  await pickIn(app, '仓库名称', '苏州分仓')
  await tap(app, '取消')
  await top(app).getByText('白板笔 蓝色').click()
  await expect.poll(() => figuresOf(app)).toBe('本期结余 38 上期结余 40 入库量 0 出库量 2')
  expect(wireTo(app, 'InventorySearch/Detail')).toEqual([
    { offset: 0, PageSize: 10, GoodsId: '16', WarehouseId: '2', ShowToVoid: false, Type: '本月', Key: '' },
  ])
  await tap(app, '筛选')
  await page.getByRole('button', { name: /^仓库名称.*城西门店/ }).waitFor()
  await tap(app, '取消')

  await go(app, 'pages/psi/InventorySearch/detail/detail?goodid=0')
  await said(app, '商品异常')
  expect(wireTo(app, 'InventorySearch/Detail')).toHaveLength(1)
})

test('a warehouse’s ledger comes twenty at a time, and lists voided movements on request', async () => {
  const app = await openApp({ at: 'pages/psi/GoodsInventorySearch/list/list' })
  const { page, service } = app
  const move = { book: 'psi', id: 1, date: '2026-05-13', goodsid: 18, warehouseid: 1, quantity: -1 } as const
  service.companies[0].areas.push({
    routes: {},
    facts: {
      stock: () => [
        { ...move, type: '销售', number: 'XS-VOID', isvoid: true },
        { ...move, type: '组装', number: 'ZZ1' },
      ],
    },
  })
  await filterBy(app, () => tap(app, '本年'))
  await top(app)
    .getByText(/^本期结余/)
    .first()
    .waitFor()
  await top(app).locator('main').getByText('杭州总仓').click()
  await top(app).getByText('业务名称：组装').click() // leads nowhere
  await top(app).locator('main .row').nth(19).scrollIntoViewIfNeeded()
  const asked = { PageSize: 20, WarehouseId: '1', Type: '本年' }
  await expect
    .poll(() => wireTo(app, 'goodsinventorysearch/Detail').slice(0, 2))
    .toEqual([0, 20].map((PageIndex) => ({ ...asked, PageIndex })))

  const valid = await figuresOf(app)
  await filterBy(app, () => page.getByRole('switch', { name: '显示作废的数据' }).click())
  await expect.poll(async () => (await rowsOf(app))[0]).toMatch(/^出库\/已作废 .* 1 业务名称：销售 关联单号：XS-VOID/)
  expect(await figuresOf(app)).toBe(valid)
  expect(wireTo(app, 'goodsinventorysearch/Detail')).toContainEqual({
    ...{ ...asked, PageIndex: 0, GoodsId: 0, key: '', ShowToVoid: true, isok: true },
  })

  await back(app)
  await expect.poll(() => figuresOf(app)).toContain('期初库存量')
  expect(wireTo(app, 'GoodsInventorySearch/list').at(-1)).toEqual({ offset: 0, PageSize: 10 })
})

test('the demo has warnings of every kind; a filter lasts until the list is shown again', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryWarning/list/list' })
  await expect.poll(() => figuresOf(app)).toMatch(/高库存预警 [1-9]\d* 低库存预警 [1-9]\d* 滞销预警 [1-9]/)
  await filterBy(app, async () => {
    await tap(app, '低库存预警')
    await pickIn(app, '所属商品', 'A3复印纸 70g')
  })
  await expect.poll(() => rowsOf(app)).toHaveLength(2)
  expect(wireTo(app, 'inventorywarning/index').at(-1)).toEqual({
    ...{ offset: 0, PageSize: 10, key: '', GoodsId: 13, WarehouseId: 0, Type: '低库存预警' },
    ...{ ShowToWarning: false, RetrunAllField: true, isok: true },
  })
  await top(app).getByText('仓库：城西门店').click()
  await isAt(app, 'psi/InventoryWarning/views/views')
  await expect.poll(() => top(app).innerText()).toMatch(/当前库存量\s+3\s+最低库存量\s+10/)
  expect(wireTo(app, 'InventoryWarning/Views')).toEqual([{ Id: '13', warehouseid: '2' }])
  await back(app)
  await top(app).getByText('碎纸机').waitFor()
  await tap(app, '筛选')
  await app.page.getByRole('button', { name: /^所属商品.*全部/ }).waitFor()
})

test('the movements of trade lead to their own documents', async () => {
  const app = await openApp({ at: 'pages/psi/psiNavIndex/psiNavIndex' })
  const moves = app.service.companies[0].facts('stock')
  for (const [type, folder] of Object.entries({
    销售: 'sales',
    销售退货: 'salesReturn',
    进货: 'stock',
    进货退货: 'stockReturn',
  })) {
    const { goodsid, number } = moves.find((move) => move.type === type)!
    await go(app, `pages/psi/InventorySearch/detail/detail?goodid=${goodsid}&type=全部`)
    await filterBy(app, () => box(app, '关键字').fill(number))
    await top(app).getByText(`关联单号：${number}`).first().click()
    await isAt(app, `psi/${folder}/views/views`)
    await top(app).getByText(number).waitFor()
    await choose(app, '作废')
    await agree(app, '是否作废该单据？')
    await stateIs(app, '已作废')
    await back(app)
    await sees(app, '暂无数据')
    await back(app)
  }
})

test.each([
  ['warehouse/warehouse', 'Warehouse/list', { offset: 0, PageSize: 15 }],
  ['GoodsInventorySearch/list/list', 'GoodsInventorySearch/list', { offset: 0, PageSize: 10 }],
  [
    'GoodsInventorySearch/detail/detail?id=4&type=全部',
    'GoodsInventorySearch/Detail',
    { PageIndex: 0, PageSize: 20, WarehouseId: '4', Type: '全部' },
  ],
])('pulling %s down drops its filter', async (address, route, unfiltered) => {
  const app = await openApp({ at: `pages/psi/${address}` })
  await (route === 'Warehouse/list' ? choose(app, '禁用') : filterBy(app, () => box(app, '关键字').fill('仓')))
  await expect.poll(() => wireTo(app, route).at(-1)).toMatchObject({ isok: true })
  await sheet(app).waitFor({ state: 'detached' })
  await pullDown(app.page)
  await expect.poll(() => wireTo(app, route).at(-1)).toEqual(unfiltered)
})
