/*
 * Follows one batch of laptops through intake, handing out, lending, transfer, maintenance,
 * repair, scrapping and a count, all in one test. Each stage creates a document, compares the
 * request field by field, and reviews it where its kind needs that. Between stages, expectHeld
 * reads the book quantity from a new count form, so the stock runs 10, 7, 10, 8, 10, 6, 5, 0. The
 * stages cannot be reordered or dropped without changing the later figures, and the intake's id,
 * learnt on the way, goes into the later requests.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { agree, box, choose, go, isAt, lastTo, pickIn, said, sees, stateIs, tap, top, wireTo } from '../steps'
import { inSheet, setQuantity, tickAssets } from './steps'

/**
 * Goes through the list rather than straight to the form, because saveAndOpen expects to land on
 * the list after saving.
 */
async function begin(app: App, folder: string) {
  await go(app, `pages/fa/${folder}/list/list`)
  await tap(app, '新建')
  await isAt(app, /create$/)
}
/** Saves the new document, and opens it from the list. */
async function saveAndOpen(app: App, button: string, row: string) {
  // The row's text must be on the list as it first loads, as nothing is searched or scrolled for.
  // A document whose state is not 未审核 after saving cannot be opened this way.
  await tap(app, button)
  await isAt(app, /list$/)
  await top(app).getByText(row).click()
  await stateIs(app, '未审核')
}
/**
 * The state reached depends on the kind of document: a handout becomes 已领用, a loan 已借用, a repair
 * 维修中.
 */
async function review(app: App, state = '已审核') {
  await tap(app, '审核')
  await tap(app, '确定')
  await stateIs(app, state)
}
/**
 * Unfolds the row that hides this field before choosing in it. The two dots stand for two
 * characters that differ between forms.
 */
async function handler(app: App, label = '经手人') {
  await tap(app, new RegExp(`^业务..与${label}$`))
  await pickIn(app, label, '冯雪')
}
/** The book quantity that a new count starts from. */
async function expectHeld(app: App, quantity: number, { area = '行政库房', batch = 'NB-A' } = {}) {
  // Opens a count form just to read the figure and leaves it unsaved. It must be called from a
  // document's view, because the last step expects to return to one.
  await go(app, 'pages/fa/assetcheck/create/create')
  await pickIn(app, '区域', area)
  await tickAssets(app, batch)
  expect(await top(app).getByText('账面数量').innerText()).toBe(`账面数量：${quantity}`)
  await tap(app, '返回')
  await isAt(app, /views$/)
}

test('a batch of laptops from intake to the count, every request to the letter', { timeout: 300_000 }, async () => {
  const app = await openApp({ at: 'pages/fa/faNavIndex/faNavIndex' })
  await sees(app, '资产管理')
  // Forms fill in the current day themselves, so the browser's clock has to stand on this day for
  // the requests to match.
  const today = '2026-05-12'
  const blank = { Remarks: '', files: '' }

  await begin(app, 'inbound')
  await pickIn(app, '请选择标准型号', '商务笔记本电脑')
  await sees(app, '规格型号：14英寸')
  await box(app, '批次号').fill('NB-A')
  await box(app, '数量').fill('12')
  await pickIn(app, '区域', '行政库房')
  await box(app, '金额（元）').fill('48990')
  await pickIn(app, '供应商', '杭州芯樾电脑科技有限公司')
  await saveAndOpen(app, '结算', '[NB-A]')
  // Amount is the price of one laptop, 4899, which came with the model. The account's 48990
  // already fits 10 laptops, while the quantity still says 12; the rejection below leads to the
  // correction.
  const intake = {
    ...{ AssetModelId: 1, Ballot: '', BatchNumber: 'NB-A', BuyDate: today, Source: '购入', AssetAreaId: 3 },
    ...{ Amount: 4899, Remarks: '', SupplierId: 1, ContactName: '', ContactUs: '', WXDate: today, WXRemarks: '' },
  }
  const bank = { accountid: 1, accountname: '资产购置专户' }
  await lastTo(app, 'inbound/create').toEqual({
    ...{ ...intake, Quantity: '12' },
    ...{ Accounts: [{ ...bank, amount: '48990' }], accountid0: 1, amount0: '48990' },
  })

  await tap(app, '驳回')
  await box(app, '驳回原因').fill('实收10台 & 请更正')
  await tap(app, '发送')
  await stateIs(app, '已驳回')
  await sees(app, '实收10台 & 请更正')
  // The rejection is the first request that names the new intake, so its id is taken from there.
  const { Ids } = wireTo(app, 'inbound/RejectHandle').at(-1)!
  const inboundid = Number(Ids)
  await tap(app, '编辑')
  await box(app, '数量').fill('10')
  await sees(app, '合计:48990')
  await tap(app, '结算')
  await stateIs(app, '未审核')
  // The account is now a stored one with an id, and its untouched amount goes out as a number,
  // whereas the amount typed on creation went out as text.
  await lastTo(app, 'inbound/edit').toEqual({
    ...{ ...intake, Id: inboundid, Quantity: '10' },
    ...{ Accounts: [{ id: 1, ...bank, amount: 48990 }], accountid0: 1, amount0: 48990 },
  })
  await review(app)
  await expectHeld(app, 10)

  const shown = { areaname: '行政库房', modelpic: 'upload/assets/laptop.svg', unitname: '台' }
  const batch = { inboundid, modelname: '商务笔记本电脑', batchnumber: 'NB-A', ...shown }
  // The request carries each line twice: as an object in the array and as flat fields with the
  // line's index, such as quantity0. Passing `own` replaces the amount instead of adding to it, so
  // a repair carries a price and no amount.
  const lines = (key: string, quantity: number, own: object = { amount: 4899 }) => ({
    [key]: [{ ...batch, quantity, ...own }],
    inboundid0: inboundid,
    quantity0: quantity,
  })

  await begin(app, 'assetuserecover')
  await pickIn(app, '领用人', '赵敏')
  await pickIn(app, '领用后区域', '总部办公区')
  await pickIn(app, '经手人', '冯雪')
  await tickAssets(app, 'NB-A')
  await setQuantity(app, 'NB-A', '3')
  await sees(app, '共领用3')
  await saveAndOpen(app, '保存', 'LY20260512001')
  await lastTo(app, 'AssetUseRecover/create').toEqual({
    ...{ Number: 'LY20260512001', UseId: 4, UseDate: today, BrokerageId: 9, AssetAreaId: 1, ...blank },
    ...lines('UseDetails', 3),
  })
  // Saving a handout moves nothing yet. The 3 laptops leave the stock with the review, 10 − 3 = 7,
  // and return with the recovery.
  await expectHeld(app, 10)
  await review(app, '已领用')
  await expectHeld(app, 7)
  await choose(app, '退库')
  await agree(app, '以下资产将全部退库，是否继续？\n商务笔记本电脑[NB-A] 共3台')
  await tap(app, '保存')
  await stateIs(app, '已退库')
  // The minutes depend on how long the run has taken, so just the day and the hour are fixed.
  await lastTo(app, 'AssetUseRecover/Recover').toEqual({
    Id: '6',
    Date: expect.stringMatching(/^2026-05-12 10:\d\d$/),
  })
  // One button without text is left, so a recovered handout offers no further action.
  expect(await top(app).getByRole('button').allInnerTexts()).toEqual([''])
  await expectHeld(app, 10)

  await begin(app, 'borrowrecover')
  await pickIn(app, '借用人', '冯雪')
  await tickAssets(app, 'NB-A')
  // One more than the 10 in stock. This has to be refused, and the same form must still be usable
  // with 2.
  await setQuantity(app, 'NB-A', '11')
  await tap(app, '保存')
  await said(app, '商务笔记本电脑[NB-A]数量不足，现有10')
  await setQuantity(app, 'NB-A', '2')
  await saveAndOpen(app, '保存', 'JY20260512001')
  await lastTo(app, 'BorrowRecover/create').toEqual({
    ...{ Number: 'JY20260512001', BorrowId: 9, BorrowDate: today, PredictRecoverDate: today, ...blank },
    ...lines('AssetDetails', 2),
  })
  await review(app, '已借用')
  await expectHeld(app, 8)
  await choose(app, '归还')
  await agree(app, '以下资产将全部归还，是否继续？\n商务笔记本电脑[NB-A] 共2台')
  await tap(app, '保存')
  await stateIs(app, '已归还')
  await expectHeld(app, 10)

  const handled = { ServiceDate: today, BrokerageId: 9, ...blank }
  await begin(app, 'assetallocation')
  await handler(app)
  await pickIn(app, '调出区域', '行政库房')
  await pickIn(app, '调入区域', '会议室')
  await tickAssets(app, 'NB-A')
  // The setting comes first, because it turns 调入批次 into a box to type in.
  await inSheet(app, 'NB-A', async () => {
    await pickIn(app, '调入设置', '新的批次')
    await box(app, '调入批次').fill('NB-B')
    await box(app, '数量').fill('4')
  })
  await saveAndOpen(app, '确定', 'DB20260512001')
  // A new batch has no id yet, so inboundinid is 0 and its number stands in batchnumber. After the
  // review, 6 stay in the old area and 4 are in the new one.
  const moved = { quantity: 4, inboundinid: 0, batchnumber: 'NB-B', inboundoutid: inboundid }
  const names = { inboundoutname: '商务笔记本电脑', batchoutnumber: 'NB-A', inboundinname: '' }
  await lastTo(app, 'AssetAllocation/create').toEqual({
    ...{ Number: 'DB20260512001', ...handled, AreaOutId: 3, AreaInId: 2 },
    Detail: [{ ...moved, ...names, ...shown, isbatch: true, fixquantity: 10, amount: 4899 }],
    ...{ inboundoutid0: inboundid, inboundinid0: 0, quantity0: 4, batchnumber0: 'NB-B' },
  })
  await sees(app, '新的批次')
  await review(app)
  await expectHeld(app, 6)
  await expectHeld(app, 4, { area: '会议室', batch: 'NB-B' })

  await begin(app, 'maintenancechange')
  await handler(app)
  await tickAssets(app, 'NB-A')
  await pickIn(app, '供应商', '浙江阜宸办公设备有限公司')
  await box(app, '联系人').fill('何经理')
  await saveAndOpen(app, '保存', 'WB20260512001')
  // No quantity was entered: a change of maintenance covers all 6 that are held.
  await lastTo(app, 'MaintenanceChange/create').toEqual({
    ...{ Number: 'WB20260512001', ...handled, ...lines('Details', 6) },
    ...{ SupplierId: 2, ContactName: '何经理', ContactUs: '', WXDate: today, WXRemarks: '' },
  })
  await review(app)

  await begin(app, 'maintenanceregister')
  await handler(app, '报修人')
  await tickAssets(app, 'NB-A')
  // 3.7 is cut to 3 and 80.099 is rounded to 80.1, which gives 3 × 80.1 = 240.3.
  await inSheet(app, 'NB-A', async () => {
    await box(app, '数量').fill('3.7')
    // Typed key by key, so the box passes through the unfinished "0." on the way.
    await box(app, '单价').pressSequentially('0.1')
    await box(app, '单价').fill('80.099')
  })
  await sees(app, '共维修3 合计¥240.3')
  // The total is not copied into the amount paid, which may differ from it, as the 200 below does.
  expect(await box(app, '金额（元）').inputValue()).toBe('')
  await box(app, '金额（元）').fill('200')
  await box(app, '维修内容').fill('更换键盘')
  await saveAndOpen(app, '结算', 'WX20260512001')
  await lastTo(app, 'MaintenanceRegister/create').toEqual({
    ...{ Number: 'WX20260512001', ServiceDate: today, RegisterId: 9, WxRemarks: '更换键盘', ...blank },
    ...{ ...lines('Details', 3, { price: 80.1 }), price0: 80.1 },
    ...{ Accounts: [{ ...bank, amount: '200' }], accountid0: 1, amount0: '200' },
  })
  await review(app, '维修中')
  await choose(app, '完成')
  await tap(app, '确定')
  await said(app, '维修完成')
  await stateIs(app, '已完成')
  await lastTo(app, 'MaintenanceRegister/Complete').toEqual({ Ids: '5' })

  await begin(app, 'assetscrap')
  await pickIn(app, '经手人', '冯雪')
  await tickAssets(app, 'NB-A')
  // One tap makes 1, so a scrapped line starts from 0. The stock then falls from 6 to 5; the
  // repair of 3 took nothing from it.
  await inSheet(app, 'NB-A', () => tap(app, '增加数量'))
  await saveAndOpen(app, '保存', 'BF20260512001')
  await lastTo(app, 'AssetScrap/create').toEqual({ Number: 'BF20260512001', ...handled, ...lines('Detail', 1) })
  await review(app)
  await expectHeld(app, 5)

  await begin(app, 'assetcheck')
  await pickIn(app, '区域', '行政库房')
  await tickAssets(app, 'NB-A')
  await setQuantity(app, 'NB-A', '0')
  await tap(app, '确定')
  await said(app, '添加成功')
  await isAt(app, /list$/)
  // handler was not called here, so the form's own person, 1, stands in place of 9. The book says
  // 5 and 0 were found.
  await lastTo(app, 'AssetCheck/create').toEqual({
    ...{ Number: expect.stringMatching(/^PD/), ...handled, BrokerageId: 1, AreaId: 3 },
    ...lines('Detail', 0, { paperquantity: 5, actualquantity: 0 }),
  })
  // Opened by hand because a count does not wait for review: it is at 有盈亏 at once, and the stock
  // is 0 afterwards.
  await top(app).getByText('商务笔记本电脑', { exact: true }).click()
  await stateIs(app, '有盈亏')
  expect(await top(app).getByRole('region', { name: '资产明细' }).innerText()).toMatch(/盘亏数量\s*5\s*盘盈数量\s*0/)
  await expectHeld(app, 0)

  await go(app, `pages/fa/inbound/views/views?id=${inboundid}`)
  // The intake was made with another supplier. This one came with the reviewed change of
  // maintenance.
  await sees(app, '浙江阜宸办公设备有限公司')
  await sees(app, '处理记录')
  // The loan of 11 is the one request here that is meant to be turned down.
  expect(app.service.calls.filter(({ answer }) => answer !== 200)).toHaveLength(1)
})
