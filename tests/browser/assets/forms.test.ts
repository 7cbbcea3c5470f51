/*
 * Fills in and saves the asset documents in a browser, and checks both what the page says and what
 * the service was sent. Most tests walk through one form in the order a user would, so each step
 * builds on the state that earlier steps left. Requests are read back through wireTo, which gives
 * a plain list to compare at once, and lastTo, whose expectation is awaited. Sheets and the asset
 * chooser are driven through tickAssets, inSheet and setQuantity, which wait for their dialog to
 * go before the next step.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import {
  answerChooser,
  box,
  go,
  lastTo,
  pickIn,
  refused,
  said,
  sees,
  sheet,
  tap,
  tooEarly,
  top,
  wireTo,
} from '../steps'
import { inSheet, setQuantity, tickAssets } from './steps'
import { swipeLeft } from '../finger'

/**
 * Reads the region once and does not wait for a change. Where lines are about to be replaced, the
 * callers wrap it in expect.poll; where they must have stayed the same, they compare it directly.
 */
const linesOf = (app: App, title: string) => top(app).getByRole('region', { name: title }).innerText()

// The form reports one missing entry at a time, so each refusal is followed by filling just that
// entry to reach the next: batch number, model, area, supplier.
test('an intake names what is missing, takes its price from another model only, and is sent once', async () => {
  const app = await openApp({ at: 'pages/fa/inbound/create/create' })
  await refused(app, '请填写批次号', '结算')
  await box(app, '批次号').fill('XS-1')
  await refused(app, '请选择标准型号', '结算')
  // Typed before any model is chosen, this price is replaced by the model's own, 899.
  await box(app, '单价').fill('5')
  await pickIn(app, '请选择标准型号', '液晶显示器')
  await expect.poll(() => box(app, '单价').inputValue()).toBe('899')
  // Choosing the same model again must leave this price alone and ask nothing of the service,
  // hence the single GetModelData request below. The total tests rounding as well: 0.1 × 3 is
  // 0.30000000000000004 in floating point, yet the page has to say 0.3.
  await box(app, '单价').fill('0.1')
  await pickIn(app, '液晶显示器', '液晶显示器')
  await box(app, '数量').fill('3')
  await top(app).getByText('合计:0.3', { exact: true }).waitFor()
  expect(wireTo(app, 'GetModelData')).toEqual([{ Id: '2' }])
  await refused(app, '请选择区域', '结算')
  await pickIn(app, '区域', '会议室')
  await refused(app, '请选择供应商', '结算')
  await pickIn(app, '供应商', '杭州芯樾电脑科技有限公司')
  await tap(app, '添加结算账户')
  const amounts = app.page.getByRole('textbox', { name: '金额（元）' })
  await amounts.first().fill('5') // more than the total, which nobody is asked about
  await amounts.last().fill('三')
  await refused(app, '结算账户2金额格式错误', '结算')
  await tap(app, '删除')
  // Two clicks in quick succession must make one request. toMatchObject compares the length of an
  // array too, so a second inbound/create would fail the check below.
  await app.page.getByRole('button', { name: '结算', exact: true }).dblclick()
  await said(app, '保存成功')
  expect(wireTo(app, 'inbound/create')).toMatchObject([{ Amount: '0.1', amount0: '5' }])
  // Messages count accounts from 1 and the sent keys count from 0, so the deleted account 2 would
  // have shown up as amount1.
  await lastTo(app, 'inbound/create').not.toHaveProperty('amount1')

  await go(app, 'pages/fa/inbound/edit/edit?id=1')
  await tap(app, '添加结算账户')
  await refused(app, '请选择结算账户2的账户选项', '结算')
})

test('the chooser opens on the lines, and keeps ticks through a search; of the lines one stays', async () => {
  const app = await openApp({ at: 'pages/fa/assetuserecover/edit/edit?id=1' })
  const { page } = app
  await sees(app, '共领用2')
  expect(await box(app, '单据编号').isDisabled()).toBe(true)
  await tap(app, '选择资产')
  const chooser = page.getByRole('dialog', { name: '选择资产' })
  await chooser.getByText('已选 2 项').waitFor()
  const ticked = chooser.getByRole('button', { pressed: true })
  // The loop below stops as soon as it counts no ticks, so it must not start before the ticked
  // rows are drawn. The locator is looked up afresh each time round, which is why clicking the
  // first one again and again unticks them all.
  await ticked.first().waitFor()
  while (await ticked.count()) await ticked.first().click()
  await chooser.getByText('会议投影仪').click()
  expect(await chooser.getByText('NB260512').count()).toBe(0) // not reviewed yet
  // The search hides the projector that was just ticked. Its tick has to survive, as its line is
  // opened after confirming.
  await page.getByPlaceholder('搜索资产').fill('扫码')
  await chooser.getByText('会议投影仪').waitFor({ state: 'detached' })
  await lastTo(app, 'Inbound/List').toEqual({ key: '扫码', offset: 0, PageSize: 15, State: 1 })
  await chooser.getByText('手持扫码终端').click()
  await tap(app, '确定')
  await sees(app, '共领用0')

  await inSheet(app, '会议投影仪', async () => {
    await tap(app, '减少数量')
    await box(app, '数量').fill('-1')
    await box(app, '数量').blur()
    expect(await box(app, '数量').inputValue()).toBe('')
    // A fraction is cut down rather than refused: 1.5 leaves as quantity 1 in the request at the
    // end.
    await box(app, '数量').fill('1.5')
  })
  // The sheet lets an empty quantity through, and the refusal comes on saving, naming the line by
  // its position from 1.
  await setQuantity(app, '手持扫码终端', '')
  await refused(app, '资产2数量不能为空')
  await swipeLeft(page, (await top(app).getByText('手持扫码终端').boundingBox())!.y)
  await tap(app, '删除')
  await top(app).getByText('会议投影仪').click()
  await refused(app, '至少保留一个资产', '删除')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await tap(app, '保存')
  await said(app, '保存成功')
  // The stored lines were unticked, so the projector goes out as a new line with id 0. A line left
  // over would make UseDetails longer and fail the match.
  await lastTo(app, 'AssetUseRecover/edit').toMatchObject({
    ...{ Id: 1, UseId: 12, UseDate: '2026-05-12', Remarks: '新员工入职配发' },
    UseDetails: [{ id: 0, inboundid: 7, quantity: 1 }],
  })
})

test('a slip on the area row takes no lines away; assets chosen in another area replace them', async () => {
  const app = await openApp({ at: 'pages/fa/assetallocation/create/create' })
  await refused(app, '请先选择调出区域', '选择资产')
  await refused(app, '请选择经手人', '确定')
  await pickIn(app, '经手人', '冯雪') // the folded row has come out
  await pickIn(app, '调出区域', '行政库房')
  await tickAssets(app, '办公椅', '显示器')
  await lastTo(app, 'Inbound/List').toMatchObject({ State: 1, assetareaid: 3 })
  await inSheet(app, '办公椅', async () => {
    await tap(app, /^调入批次/)
    await said(app, '请先选择调入区域')
  })
  await refused(app, '请选择调入区域', '确定')
  await pickIn(app, '调入区域', '总部办公区')
  await refused(app, '请选择资产的调入资产', '确定')
  await inSheet(app, '办公椅', () => pickIn(app, '调入批次', '人体工学办公椅[BG250626]'))
  await inSheet(app, '显示器', () => pickIn(app, '调入设置', '新的批次'))
  await refused(app, '资产2新批次号不能为空', '确定')

  await go(app, 'pages/fa/assetallocation/edit/edit?id=1')
  await pickIn(app, '调出区域', '行政库房')
  await pickIn(app, '调入区域', '总部办公区')
  await inSheet(app, 'BG260504', () => refused(app, '至少保留一个资产', '删除'))
  expect(await linesOf(app, '资产列表')).toContain('调入批次：人体工学办公椅[BG250626]')
  // Taken before both areas are changed. The same text is expected after the failed chooser is
  // left again, which shows that changing an area by itself removes nothing.
  const lines = await linesOf(app, '资产列表')
  await pickIn(app, '调入区域', '会议室')
  await pickIn(app, '调出区域', '萧山仓库')
  app.service.lose('Inbound/List')
  await tap(app, '选择资产')
  await sees(app, /网络不给力/)
  expect(await sheet(app).getByRole('button', { name: '确定' }).isDisabled()).toBe(true) // it would take all lines away
  await app.page.goBack()
  expect(await linesOf(app, '资产列表')).toBe(lines)
  // Confirming assets from the other area is what finally replaces the lines.
  await tickAssets(app, '扫码')
  await expect.poll(() => linesOf(app, '资产列表')).not.toContain('办公椅')

  await go(app, 'pages/fa/assetcheck/create/create')
  await refused(app, '请先选择区域', '选择资产')
  await pickIn(app, '区域', '会议室')
  await tickAssets(app, '投影仪')
  await pickIn(app, '区域', '行政库房')
  await tickAssets(app, '办公椅')
  await expect.poll(() => linesOf(app, '盘点列表')).not.toContain('投影仪')
  await setQuantity(app, '办公椅', '3')
  // Going to another area and back without choosing anything there keeps the count of 3, and the
  // monitor ticked afterwards joins the chair instead of replacing it.
  await pickIn(app, '区域', '会议室')
  await pickIn(app, '区域', '行政库房')
  await tickAssets(app, '显示器') // one that was forgotten
  // `[^]*` runs across line breaks, which a plain dot would not.
  await expect.poll(() => linesOf(app, '盘点列表')).toMatch(/办公椅[^]*账面数量：4\s*实际数量：3[^]*显示器/)
})

test('a stored document that is saved untouched goes back as it was', async () => {
  const app = await openApp({ at: 'pages/fa/faNavIndex/faNavIndex' })
  await sees(app, '资产管理')
  const [company] = app.service.companies
  // Each row holds the entity, the button that saves it, and the method and action that read it
  // back.
  const kinds = [
    ['Inbound', '结算', 'GET Views'],
    ['AssetUseRecover', '保存', 'POST GetEditData'],
    ['BorrowRecover', '保存', 'POST GetEditData'],
    ['AssetAllocation', '确定', 'GET Views'],
    ['MaintenanceChange', '保存', 'GET Views'],
    ['MaintenanceRegister', '结算', 'GET Views'],
    ['AssetScrap', '保存', 'GET Views'],
  ]
  for (const [entity, button, reads] of kinds) {
    // the second transfer goes into a new batch, which the service tells as a text
    const id = entity === 'AssetAllocation' ? 2 : 1
    // Asks the service directly, past the browser. The first blank is replaced, so 'GET Views'
    // becomes 'GET fa/Inbound/Views'. It is a function because it is called once before the save
    // and once after.
    const stored = () => company.call<object>(company.people.get(9), reads.replace(' ', ` fa/${entity}/`), { id })
    const before = stored()
    await go(app, `pages/fa/${entity.toLowerCase()}/edit/edit?id=${id}`)
    await tap(app, button)
    // The form was opened from the index page, so being back there tells that the save is through
    // and the document can be read again.
    await app.page.waitForURL(/faNavIndex/)
    // Saving puts a document back to waiting for review and clears a rejection. These fields may
    // therefore differ from before; they are spread last to win over the old values.
    const waiting = { state: '未审核', statename: '未审核', isreject: false, rejectcontent: '' }
    expect(stored()).toEqual({ ...before, ...waiting })
  }
  await lastTo(app, 'AssetAllocation/edit').toMatchObject({ Detail: [{ isbatch: true, batchnumber: 'XS-HY01' }] })
})

test('a figure that is tapped is typed over: the 0 that stood there does not make 1280 into 12800', async () => {
  const app = await openApp({ at: 'pages/fa/inbound/create/create' })
  for (const [label, typed] of [
    ['单价', '1280'],
    ['数量', '5'],
  ]) {
    // A tap and real key presses are needed here, because fill would replace the content whatever
    // was selected. With the 0 typed over, the total is 1280 × 5 = 6400.
    await box(app, label).tap()
    await app.page.keyboard.type(typed)
  }
  expect(await top(app).getByText('合计').innerText()).toBe('合计:6400')
  // Leaves the quantity first, so that the next tap enters it anew.
  await box(app, '批次号').tap()
  await box(app, '数量').tap()
  await app.page.keyboard.type('-2') // of assets there are never less than none
  await sees(app, '合计:0')
})

test('a change of maintenance keeps its file through an edit, and its lines go without a swipe', async () => {
  const app = await openApp({ at: 'pages/fa/maintenancechange/views/views?id=1' })
  const { page } = app
  const main = top(app).locator('main')
  await tap(app, '编辑')
  await tickAssets(app, '投影仪')
  expect(await main.getByRole('button', { name: /^会议投影仪/ }).count()).toBe(0) // a tap on it would do nothing
  await main.getByRole('button', { name: '删除激光多功能一体机' }).press('Enter')
  await refused(app, '至少保留一个资产', '删除会议投影仪[TY251113]')

  // Holds the upload back until stored() is called, which leaves time to see that saving is
  // refused meanwhile.
  const stored = app.service.hold('storage/object')
  await tap(app, '添加附件')
  const file = { name: '续保合同.png', mimeType: 'image/png', buffer: Buffer.from('picture') }
  await answerChooser(app, () => tap(app, '照片'), file)
  await sees(app, '续保合同.png')
  await tooEarly(app, '请等待文件上传完成。')
  stored()
  // The word "picture" in the buffer is 7 bytes long.
  await sees(app, '7B')
  // Waits for the document's view, since the next round starts with its edit button.
  async function save() {
    await tap(app, '保存')
    await page.waitForURL(/views/)
  }
  await save()
  await sees(app, '续保合同.png')
  await tap(app, '编辑')
  await save()
  await tap(app, '编辑')
  await tap(app, '移除续保合同.png')
  await save()
  // The three saves in order: with the new file, untouched, and after removing it. The second must
  // repeat the first one's file name, and the third must send an empty text.
  const [added, kept, removed] = wireTo(app, 'MaintenanceChange/edit')
  expect(added).toMatchObject({ files: expect.stringMatching(/\.png$/), Details: [{ inboundid: 7 }] })
  expect([kept?.files, removed?.files]).toEqual([added?.files, ''])
})

test.each([
  ['Inbound', 'Views', '结算', 'WXDate'],
  ['BorrowRecover', 'GetEditData', '保存', 'PredictRecoverDate'],
])('an end that the back office left open does not become today by an edit: %s', async (entity, read, button, key) => {
  const app = await openApp({ at: 'pages/fa/faNavIndex/faNavIndex' })
  await sees(app, '资产管理')
  // Lets the real answer through with one date set to null. The service answers in lower case what
  // the form sends in mixed case, so WXDate is cleared as wxdate. The route has to stand before
  // the form is opened, because the form reads the document then.
  await app.page.route(`**/${entity}/${read}*`, async (route) => {
    await route.fulfill({ json: { ...(await (await route.fetch()).json()), [key.toLowerCase()]: null } })
  })
  await go(app, `pages/fa/${entity.toLowerCase()}/edit/edit?id=1`)
  await tap(app, button)
  await said(app, '保存成功')
  await lastTo(app, `${entity}/edit`).toMatchObject({ [key]: '' })
})

test('a newly registered firm can take its first assets in', async () => {
  const app = await openApp({ at: 'pages/fa/faNavIndex/faNavIndex' })
  await sees(app, '资产管理')
  const mobile = '13900001234'
  const data = { mobile, mobilecaptcha: '246810', password: '123456', name: '青禾设计', header: '许青' }
  await app.context.request.post(`${app.service.url}/api/Account/Register`, { data })
  await become(app, mobile, 'pages/fa/inbound/list/list')
  await tap(app, '新建')
  await pickIn(app, '请选择标准型号', '电脑')
  // Waits for the model's details before the price is typed, since a model that arrives later
  // would bring its own price.
  await sees(app, '资产类别：电子设备')
  for (const [label, text] of Object.entries({ 批次号: 'A1', 单价: '4000', 数量: '2', 金额: '8000' }))
    await box(app, label).fill(text)
  await pickIn(app, '区域', '库房')
  await pickIn(app, '供应商', '默认供应商')
  await tap(app, '结算')
  await sees(app, '电脑[A1]')
})
