/*
 * Follows one new article through its whole life in stock: entry with opening quantities, a
 * transfer, and a count that finds some missing. After each stage the same figures are looked up
 * in the stock queries, the ledgers and the warnings, which must agree with one another. The
 * helpers share the article's name and use the goods list as their base: entry ends there, and the
 * check of the figures starts and ends there. The numbers build on one another, so changing an
 * early quantity alters the later expectations.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { back, box, filterBy, go, isAt, pickIn, rowsOf, said, sheet, tap, top, wireTo } from '../steps'
import { addPicture, article, figuresOf } from './steps'

/**
 * Used as the search text everywhere, so it must match no other article.
 */
const name = '蓝色印台'

async function enterGoods(app: App) {
  await tap(app, '新建')
  await box(app, '商品名称').fill(name)
  await tap(app, /^分类/)
  await tap(app, '展开办公文具')
  await tap(app, '桌面用品')
  await pickIn(app, '单位', '盒')
  const typed = { 零售价: '9.9', 最低售价: '8', 进货参考价: '5', 最低库存量: '10', 最高库存量: '50' }
  for (const [label, text] of Object.entries(typed)) await box(app, label).fill(text)
  // Switching this on brings the first warehouse block with it; the button after it adds the
  // second.
  await app.page.getByRole('switch', { name: '期初信息' }).click()
  await tap(app, '添加仓库')
  for (const [i, [warehouse, quantity]] of [
    ['杭州总仓', '60'],
    ['城西门店', '4'],
  ].entries()) {
    // The blocks are numbered from 1, the loop from 0. Fields are looked up inside their block
    // because both blocks use the same labels.
    const line = app.page.getByRole('region', { name: `仓库信息(${i + 1})` })
    await line.getByRole('button', { name: /^仓库/ }).click()
    await sheet(app).getByText(warehouse).click()
    await line.getByRole('textbox', { name: '期初库存数量' }).fill(quantity)
    await line.getByRole('textbox', { name: '期初成本价' }).fill('5.10')
  }
  // The first block's value is worked out by the form: 60 × 5.10 = 306.
  await top(app).getByText('306', { exact: true }).waitFor()
  await addPicture(app)
  // Saving is refused while a picture is uploading, so the image has to be there first.
  await app.page.getByRole('region', { name: '商品图片' }).locator('img').waitFor()
  await tap(app, '保存')
  await said(app, '提交成功')
  await isAt(app, 'psi/goods/goods')
}

/**
 * Leaves the chooser open and returns the article's row, since one caller types a quantity and the
 * other only ticks it. The warehouse must have been picked before.
 */
async function findInChooser(app: App) {
  await tap(app, '选择商品')
  await app.page.getByPlaceholder('搜索商品编号/名称').fill(name)
  return article(app, name)
}

/** Both queries, both ledgers and the warnings say this of the article. */
async function allAgree(app: App, now: { main: number; shop: number; ledger: string; warnings: string[] }) {
  const { page } = app
  // Cost stays at 5.1 throughout, so at first 64 pieces are worth 326.40. The opening stock
  // remains 60 + 4 = 64 whatever is moved later.
  const all = now.main + now.shop
  await go(app, 'pages/psi/InventorySearch/list/list')
  await filterBy(app, () => box(app, '关键字').fill(name))
  await expect.poll(() => rowsOf(app)).toEqual([`${name} ${(all * 5.1).toFixed(2)} 成本价：5.1 库存数量：${all}盒`])
  await top(app).getByText(name).click()
  await expect.poll(() => figuresOf(app)).toBe(`当前库存量 ${all} 期初库存 64 ${now.ledger}`)

  await go(app, 'pages/psi/GoodsInventorySearch/list/list')
  const onlyIt = async () => {
    await tap(app, /^所属商品/)
    await page.getByPlaceholder('搜索商品').fill(name)
    await sheet(app).getByText(name).click()
  }
  await filterBy(app, onlyIt)
  // Only the first two rows are compared, as just these two warehouses hold the article.
  await expect
    .poll(async () => (await rowsOf(app)).slice(0, 2))
    .toEqual([`杭州总仓 期初库存量：60 库存数量：${now.main}`, `城西门店 期初库存量：4 库存数量：${now.shop}`])
  await top(app).getByText('城西门店').last().click()
  await isAt(app, 'psi/GoodsInventorySearch/detail/detail')
  // The detail page has a filter of its own, so the article is chosen again there.
  await filterBy(app, onlyIt)
  await expect.poll(() => figuresOf(app)).toContain(`当前库存量 ${now.shop} 期初库存 4 `)

  await go(app, 'pages/psi/InventoryWarning/list/list')
  await filterBy(app, () => box(app, '关键字').fill(name))
  // The total is polled until the filter has taken effect; only then are the rows read, once.
  await expect.poll(() => figuresOf(app)).toContain(`预警总数 ${now.warnings.length} `)
  expect(await rowsOf(app)).toEqual(now.warnings.map((warning) => `${name} ${warning}`))

  // Three lists and two detail pages were opened above, so five steps lead back to the goods list.
  for (let pages = 5; pages; pages--) await back(app)
  await isAt(app, 'psi/goods/goods')
}

test('an article is entered, moved and counted short; queries, ledgers and warnings follow', async () => {
  const app = await openApp({ at: 'pages/psi/goods/goods' })
  await enterGoods(app)
  // An opening line as the form sends it: quantity and cost remain the typed text, and fields left
  // blank are empty strings.
  const line = (WarehouseId: number, WarehouseName: string, InitInventory: string) => ({
    ...{ WarehouseId, WarehouseName, InitInventory },
    ...{ Amount: '5.10', UnsalableDay: '', Description: '' },
  })
  // The opening stock is sent twice, as a list of lines and as numbered fields, and the two must
  // agree.
  expect(wireTo(app, 'goods/create')).toEqual([
    {
      ...{ Number: 'SP20260512001', Name: name, GoodsTypeId: 4, GoodsTypeName: '办公文具/桌面用品', UnitId: 4 },
      ...{ UnitName: '盒', Specification: '', Sort: 21, RetailPrice: '9.9', LowerPrice: '8', StockPrice: '5' },
      ...{ MinStock: '10', MaxStock: '50', Open: true, Remark: '', SetWareHouse: true },
      GoodsPic: expect.stringMatching(/^upload\/\w+\.png$/),
      InitDetail: [line(1, '杭州总仓', '60'), line(2, '城西门店', '4')],
      ...{ WarehouseName0: '杭州总仓', InitInventory0: '60', Amount0: '5.10', UnsalableDay0: '' },
      ...{ WarehouseName1: '城西门店', InitInventory1: '4', Amount1: '5.10', UnsalableDay1: '' },
    },
  ])
  // With limits of 10 and 50, the main warehouse's 60 is too high and the shop's 4 too low.
  const atFirst = {
    ...{ main: 60, shop: 4, ledger: '入库量 0 出库量 0' },
    warnings: ['高库存 仓库：杭州总仓 库存数量：60盒', '低库存 仓库：城西门店 库存数量：4盒'],
  }
  await allAgree(app, atFirst)

  await go(app, 'pages/psi/InventoryAllocation/create/create')
  await pickIn(app, '调出仓库', '杭州总仓')
  await pickIn(app, '调入仓库', '城西门店')
  await (await findInChooser(app)).getByRole('textbox').fill('12')
  await tap(app, '选好了')
  await top(app).getByText('库存：60盒').waitFor()
  await tap(app, '确定')
  // Declines the review offered after saving, so the transfer is stored but not yet reviewed.
  await tap(app, '取消')
  await isAt(app, 'psi/goods/goods')
  // Both bills describe the article in the same way. The picture's path starts with a slash here,
  // unlike in the request that created the article.
  const goods = {
    ...{ GoodsId: 21, GoodsName: name, GoodsNumber: 'SP20260512001', GoodsRemark: '', GoodsUnit: '盒' },
    GoodsPic: expect.stringMatching(/^\/upload\//),
  }
  const head = { ServiceDate: '2026-05-12', BrokerageId: 1, Files: '', Remarks: '' }
  expect(wireTo(app, 'InventoryAllocation/create')).toEqual([
    {
      ...{ ...head, Number: 'DB20260512001', WarehouseOutId: 1, WarehouseInId: 2 },
      Detail: [{ ...goods, GoodsQuantity: 12, PaperQuantity: 60 }],
    },
  ])
  await allAgree(app, atFirst) // until it is reviewed

  await go(app, 'pages/psi/InventoryAllocation/list/list')
  await top(app).getByText('未审核').first().click()
  await top(app).getByText(name).waitFor()
  await tap(app, '审核')
  await tap(app, '确定')
  await said(app, '审核成功')
  await back(app)
  await back(app)
  // 60 − 12 = 48 and 4 + 12 = 16, both within the limits, so the warnings disappear. Across all
  // warehouses the transfer counts once as received and once as issued.
  await allAgree(app, { main: 48, shop: 16, ledger: '入库量 12 出库量 12', warnings: [] })

  await go(app, 'pages/psi/InventoryCheck/create/create')
  await pickIn(app, '仓库', '城西门店')
  await (await findInChooser(app)).click()
  await tap(app, '选好了')
  await top(app).getByText('单位：盒').click()
  // The fraction is dropped, so 9 is submitted. The 9.9 in the request below is the retail price.
  await box(app, '实际数量').fill('9.9')
  await sheet(app).getByRole('button', { name: '确定' }).click()
  await tap(app, '确定')
  await said(app, '添加成功')
  await isAt(app, 'psi/goods/goods')
  expect(wireTo(app, 'InventoryCheck/create')).toEqual([
    {
      ...{ ...head, Number: 'PD20260512001', BrokerageName: '林晓峰', WarehouseId: 2 },
      Detail: [{ ...goods, PaperQuantity: 16, ActualQuantity: 9, RetailPrice: 9.9 }],
    },
  ])
  // The count takes effect without a review. It removes 16 − 9 = 7, which raises the issued
  // quantity from 12 to 19, and 9 is again below the minimum of 10.
  await allAgree(app, {
    main: 48,
    shop: 9,
    ledger: '入库量 12 出库量 19',
    warnings: ['低库存 仓库：城西门店 库存数量：9盒'],
  })

  await go(app, 'pages/psi/InventorySearch/detail/detail?goodid=21&type=全部')
  // Each movement in the ledger must open the record it came from: the article itself, the
  // transfer or the count.
  for (const [type, folder, text] of [
    ['期初库存', 'goods', '分类：办公文具/桌面用品'],
    ['库存调拨出库', 'InventoryAllocation', 'DB20260512001'],
    ['库存调拨入库', 'InventoryAllocation', 'DB20260512001'],
    ['库存盘点出库', 'InventoryCheck', 'PD20260512001'],
  ]) {
    await top(app).getByText(`业务名称：${type}`).first().click()
    await isAt(app, `psi/${folder}/views/views`)
    await top(app).getByText(text).waitFor()
    await expect.poll(() => top(app).locator('img').getAttribute('src')).toMatch(/\/upload\/\w+\.png$/)
    // The last page stays open, because its line is examined next.
    if (folder !== 'InventoryCheck') await back(app)
  }
  await top(app).getByText('¥ 5.1 / 盒').click()
  // The loss is 7 pieces at a cost of 5.1, which makes 35.7, and there is no surplus.
  expect(await sheet(app).innerText()).toMatch(/盘亏数量\s+7\s+盘亏金额（元）\s+35.7\s+盘盈数量\s+0/)
}, 180_000)
