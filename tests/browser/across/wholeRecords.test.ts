/*
 * Lets a second person change a record while the user has it open, and checks what becomes of both
 * changes. callAs and asOwner speak to the service directly, past the page, so the form on the
 * screen goes stale without noticing. Simple records are merged: the user's field is saved
 * together with what the other stored meanwhile. Documents under review, stock counts and
 * documents made from other records warn, ask or refuse instead. The order of steps matters
 * throughout: the page reads first, then the other person changes something, and only then does
 * the user save.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { tickAssets } from '../assets/steps'
import {
  agree,
  asOwner,
  bend,
  box,
  choose,
  comeBack,
  fill,
  go,
  input,
  isAt,
  liftCover,
  pickIn,
  said,
  sees,
  sentTo,
  sheet,
  stateIs,
  take,
  tap,
  toggle,
  wireTo,
} from '../steps'
import { article } from '../stock/steps'
import { pickRow } from '../trade/steps'

/**
 * Ids of people in the service; the saleswoman's also stands in the address of her staff record.
 */
const [owner, saleswoman] = [1, 4]
/** What that person does on another phone. */
function callAs({ service }: App, person: number, route: string, sent: object) {
  const [company] = service.companies
  // The clone cuts the answer loose from the service's own objects, so a reading kept for
  // comparison cannot change with a later call. These calls do not show up in sentTo, which the
  // tests rely on when they count what the page sent.
  return structuredClone(company.call<object>(company.people.get(person), route, sent))
}
/** The record as somebody sends it who fills in every text that is empty, and attaches a file. */
function completed(record: Record<string, unknown>) {
  // An empty remark becomes 新remark, for example, so a form that sends its old blanks would be
  // caught wiping it. Values other than an empty text stay as they are, and the spreads further
  // down win over them.
  const texts = Object.entries(record).map(([key, value]) => [key, value === '' ? `新${key}` : value] as const)
  const links = record.links as { roleid: string }[] | undefined
  return {
    ...Object.fromEntries(texts),
    files: 'upload/offer.pdf',
    // some views tell these otherwise, or not at all
    ...{ state: 1, participant: [1], relationid: 1, remindpeopleid: [1], type: 1 },
    ...{ goodsList: record.goods, ContactsList: links?.map((link) => ({ ...link, role: link.roleid })) },
  }
}
const card = { bankaccount: '6222020000000001' }

test("a form left open brings nothing old back: the record is saved as it is now, with the user's own changes", async () => {
  const app = await openApp({ at: 'pages/fs/billsetting/billsetting' })
  await toggle(app, '支出管理')
  await said(app, '设置成功')
  // The other person sends the page's own last save once more, with only payable switched off.
  callAs(app, owner, 'POST fs/BillSetting/Save', { ...sentTo(app, 'BillSetting/Save').at(-1), payable: false })
  await toggle(app, '转账审核')
  await expect.poll(() => sentTo(app, 'BillSetting/Save')).toHaveLength(2)
  // The page last saw payable before it was switched off, so false can only have come from a fresh
  // reading.
  expect(sentTo(app, 'BillSetting/Save')[1]).toMatchObject({ payable: false, transferaccountsstatus: false })

  await go(app, 'pages/hr/clockIn/clockInSetting')
  const morning = app.page.getByRole('region', { name: '上班' })
  await morning.waitFor()
  // The whole setting is read and sent back with one field changed, so clockgo is left to the
  // user's tap on the next lines.
  const helper = callAs(app, owner, 'GET hr/my/ClockIn/MyClockInSetData', {})
  callAs(app, owner, 'POST hr/my/ClockIn/ClockInSet', { ...helper, clockknock: '极速打卡' })
  await morning.getByRole('radio', { name: /^极速打卡/ }).click()
  await expect.poll(() => sentTo(app, 'ClockInSet')).toMatchObject([{ clockgo: '极速打卡', clockknock: '极速打卡' }])

  // Each row names the page, the route that reads the record, the route that saves it, the user's
  // change as label, text and key, and the other person's change. The two changes must concern
  // different fields, or the comparison at the end could not hold both.
  for (const [page, view, edit, [label, typed, key], theirs] of [
    [
      'psi/warehouse/edit/edit?id=2',
      'GET psi/Warehouse/views',
      'psi/Warehouse/Edit',
      ['仓库名称', '新仓', 'name'],
      { remarks: '三楼' },
    ],
    [
      'psi/goodsType/edit/edit?id=2',
      'GET psi/goodsType/Views',
      'psi/goodsType/Edit',
      ['商品分类', '纸品', 'name'],
      { remark: '旧称' },
    ],
    [
      'psi/goods/edit/edit?id=2',
      'GET psi/goods/views',
      'psi/goods/Edit',
      ['规格', '蓝色', 'specification'],
      { lowerprice: 29 },
    ],
    [
      'fs/billproject/edit/edit?id=2',
      'POST fs/billproject/Views',
      'fs/billproject/Edit',
      ['科目名称', '零售', 'name'],
      { remark: '旧称' },
    ],
    [
      'fs/customer/edit/edit?id=2',
      'GET crm/customer/view',
      'crm/customer/Edit',
      ['客户名称', '书店', 'name'],
      { address: '文三路1号' },
    ],
    [
      'crm/contacts/edit/edit?id=2',
      'GET crm/contacts',
      'crm/Contacts/edit',
      ['职位', '店长', 'position'],
      { qq: '10001' },
    ],
    ['crm/clue/edit/edit?id=2', 'GET crm/clue/view', 'crm/Clue/edit', ['联系人', '沈青', 'contact'], { tel: '0571-1' }],
    [
      'fs/account/edit/edit?id=2',
      'GET fs/account/views',
      'fs/Account/Edit',
      ['开户行', '工商银行', 'bankaccount'],
      { anothername: '备用' },
    ],
    [
      'fs/supplier/edit/edit?id=2',
      'GET fs/supplier/Views',
      'fs/supplier/Edit',
      ['地址', '江干', 'address'],
      { fax: '1' },
    ],
    [
      'crm/customer/edit/edit?id=2',
      'GET crm/customer/view',
      'crm/customer/Edit',
      ['联系地址', '江干', 'address'],
      { tel: '13900000001' },
    ],
    [
      'crm/opportunity/edit/edit?id=2',
      'GET crm/opportunity/view',
      'crm/opportunity/Edit',
      ['商机名称', '秋季纸张', 'name'],
      { remarks: '加急' },
    ],
    [
      'crm/contract/edit/edit?id=2',
      'GET crm/contract/view',
      'crm/contract/edit',
      ['合同名称', '年度纸张', 'name'],
      { remarks: '加急' },
    ],
    [
      'crm/seaManagement/edit/edit?id=1',
      'GET crm/SeaManagement/view',
      'crm/SeaManagement/Edit',
      ['公海名称', '老客户', 'name'],
      { obtaincount: 9 },
    ],
    [
      'crm/remind/edit/edit?type=Customer&RelationId=1&id=2',
      'GET crm/Customer/Remind/Views',
      'crm/Customer/Remind/Save',
      ['内容', '带上合同', 'remarks'],
      { remindtime: '2026-06-30 09:00:00' },
    ],
    [
      'hr/staff/views/contract/edit/edit?id=12',
      'GET hr/StaffContract/views',
      'hr/StaffContract/Edit',
      ['工作地点', '苏州', 'worklocation'],
      { contractwage: 9999 },
    ],
    [
      'sys/netDisk/files/save/save?type=1&name=销售资料&id=5',
      'GET CloudStorage/netdisk/dirAttr',
      'CloudStorage/netdisk/edit',
      ['备注', '报价', 'remarks'],
      { name: '销售文件', permissions: [{ isdepartment: false, relationid: 4, authority: 1 }] },
    ],
    [
      'sys/memoRandum/edit/edit?id=2',
      'GET mark/Memorandum/Views',
      'mark/Memorandum/edit',
      ['内容', '带上样品', 'remarks'],
      { asyncschedule: true },
    ],
  ] as const) {
    // The split minds the case, so RelationId=1 is passed over: ?type=Customer&RelationId=1&id=2
    // gives 2.
    const id = Number(page.split('id=').at(-1))
    await go(app, `pages/${page}`)
    await input(app, label).fill(typed)
    // toEqual treats an undefined content as absent, which leaves that text out of the comparison
    // on both sides.
    const read = () => ({ ...callAs(app, owner, view, { id }), content: undefined }) // a contract's text follows its fields
    // Spread last, their change wins over the filled-in texts. The user's text is already in the
    // form by now, so the form was read before this save.
    callAs(app, owner, `POST ${edit}`, { id, ...completed(read()), ...theirs })
    const stored = read()
    // Makes sure that the other's change really arrived; if the service had dropped it, the
    // comparison below would prove nothing.
    expect(stored).toMatchObject(theirs)
    await tap(app, /^(保存|提交)$/)
    // The whole record is compared, not just two fields. For the warehouse, remarks must still be
    // 三楼, name must be 新仓, and the rest must be as the other left it.
    await expect.poll(read, { message: page }).toEqual({ ...stored, [key]: typed })
  }

  const insured = () => callAs(app, owner, 'GET hr/staff/view', { id: 5 })
  await go(app, 'pages/hr/staff/views/social/social?id=5')
  await tap(app, '编辑')
  await input(app, '公积金基数').fill('7777')
  callAs(app, owner, 'POST hr/staff/BatchEdit', { ...insured(), ids: 5, type: 2, socialsecuritybase: 6666 })
  // Read after the other's save and before the user's, so it holds the 6666 that must survive next
  // to the user's 7777.
  const others = insured()
  await tap(app, '保存')
  await expect.poll(insured).toEqual({ ...others, taxbase: 7777 })

  const sold = () =>
    callAs(app, owner, 'GET crm/Contract/Goods/GetContractGoods', { id: 1 }) as { data: { id: number }[] }
  await go(app, 'pages/crm/contract/views/views?id=1')
  await tap(app, /^A4复印纸 70g/)
  await input(app, '单价（元）').fill('123')
  const change = { id: sold().data[0].id, goodsprice: 118, goodsquantity: 99, goodsremark: '蓝色' }
  callAs(app, owner, 'POST crm/Contract/Goods/Save', change)
  await tap(app, '保存')
  // Both changed the price, and the user's 123 wins over 118, while quantity 99 and the remark
  // come from the other. The empty object only demands that the second line of goods is still
  // there.
  await expect.poll(sold).toMatchObject({ data: [{ ...change, goodsprice: 123 }, {}] })

  // This name hides the imported step sheet in the whole test, so that step cannot be called here,
  // not even further up.
  const sheet = { id: 0, month: '2026-05', staffids: [4] }
  callAs(app, owner, 'POST hr/StaffManage/SalaryBenefits/Save', sheet)
  await go(app, 'pages/hr/staffManage/salaryBenefits/edit/edit?id=19')
  await toggle(app, '指定账期')
  // The sheet now pays person 5 instead of 4. The page still knows the old list, but its save must
  // carry [5].
  callAs(app, owner, 'POST hr/StaffManage/SalaryBenefits/Save', { ...sheet, id: 19, staffids: [5] })
  await tap(app, '保存')
  await expect
    .poll(() => sentTo(app, 'SalaryBenefits/Save'))
    .toMatchObject([{ id: '19', designatedperiod: true, staffids: [5] }])
})

test('personnel and the employee keep what the other has stored; without a fresh record nothing is saved', async () => {
  const app = await openApp({ at: `pages/hr/staff/edit/edit?id=${saleswoman}` })
  const stored = () => callAs(app, owner, 'GET hr/staff/view', { id: saleswoman })
  await input(app, '籍贯').fill('绍兴')
  // The employee stores her bank card while personnel have the same record open in a form of their
  // own.
  callAs(app, saleswoman, 'POST hr/My/Archives/Save', { ...stored(), ...card })
  const others = stored()
  await tap(app, '下一步')
  await tap(app, '保存')
  await said(app, '保存成功')
  // Equal to the reading taken after the card was stored, plus the one field typed: the card
  // number is kept.
  expect(stored()).toEqual({ ...others, nativeplace: '绍兴' })

  // What the page sent is kept as a pattern, so the owner can later save a complete form with
  // another bank account in its detail.
  const form = sentTo(app, 'Staff/edit')[0] as { detail: object }
  await become(app, saleswoman, 'pages/hr/archives/edit/edit?field=nativeplace')
  await input(app, '籍贯').fill('宁波')
  callAs(app, owner, 'POST hr/Staff/edit', { ...form, detail: { ...form.detail, bankaccount: '1' } })
  const theirs = stored()
  // The refusal holds for one reading only, as the second attempt below goes through without it
  // being lifted.
  app.service.refuse('staff/view', '档案正在更新')
  await tap(app, '保存')
  await said(app, '档案正在更新')
  // Without a fresh record the page cannot tell what the other has changed, so it must not save at
  // all.
  expect(sentTo(app, 'Archives/Save')).toEqual([])
  await tap(app, '保存')
  await said(app, '保存成功')
  expect(stored()).toEqual({ ...theirs, nativeplace: '宁波' })
})

test('who reviews or corrects a document is told that somebody else has just changed it', async () => {
  const app = await openApp()
  // One piece at the given price, paid in full by one account, so the price alone tells the
  // versions of the order apart.
  const order = (price: number, more = {}) => ({
    ...{ number: 'XS-1', servicedate: '2026-05-12', brokerageid: 1, warehouseid: 1, amounttype: '其他' },
    ...{ detail: [{ goodsid: 1, goodsquantity: 1, goodsprice: price }], accounts: [{ accountid: 1, amount: price }] },
    ignorewarning: true,
    ...more,
  })
  const { id } = asOwner(app, 'POST psi/Sales/create', order(180))
  const change = (price: number, more = {}) => asOwner(app, 'POST psi/Sales/Edit', order(price, { id, ...more }))
  await go(app, `pages/psi/sales/views/views?id=${id}`)
  // The page must have shown 180 before the change; otherwise it would open with 1800 and there
  // would be nothing to warn of.
  await sees(app, '180')
  change(1800)
  await tap(app, '审核')
  await agree(app, '该单据刚被修改过，请先核对。确定审核该单据？', '取消')
  await sees(app, '1800')
  await tap(app, '驳回')
  await box(app, '驳回原因').fill('单价有误')
  // Falls between opening the box for the reason and sending it, so the check has to happen at
  // sending and not only when the button is tapped.
  change(1700)
  // the user looks elsewhere meanwhile, and the page is read once more
  const readings = [app.service.hold('GetSalesData'), app.service.hold('GetSalesData')]
  await tap(app, '发送')
  await comeBack(app)
  for (const answer of readings) {
    // The wait is set up before the answer is let go, or a quick answer could slip past it.
    const come = app.page.waitForResponse(/GetSalesData/)
    answer()
    await come
  }
  await agree(app, '该单据刚被修改过，请先核对。是否继续？', '取消')

  await tap(app, '编辑')
  await fill(app, { 备注: '加急' })
  // The price stays at 1700 and only the account and its amount differ, which is enough to raise
  // the question.
  change(1700, { accounts: [{ accountid: 2, amount: 1800 }] })
  const replace = '该单据打开后已被修改，保存会覆盖这些修改，是否继续？'
  await tap(app, '保存')
  await agree(app, replace, '取消')
  change(170)
  await tap(app, '保存')
  await agree(app, replace)
  await sees(app, '保存成功')
  // One save came from the page, so the cancelled one sent nothing. Its amount is the form's 1700
  // although the service stood at 170, as the user agreed to replace the other's changes.
  expect(sentTo(app, 'Sales/Edit')).toMatchObject([{ remarks: '加急', amount0: 1700 }])
  await isAt(app, 'psi/sales/views/views')
  await app.settled()
  await sees(app, '1700')
  // the question stands while the user looks elsewhere
  await tap(app, '审核')
  await sees(app, '确定审核该单据？')
  change(17)
  // The reading caused by coming back is held, so the user agrees to the question before the page
  // knows of the 17. Agreeing must not carry out the review on a version that was never shown.
  const reading = app.service.hold('GetSalesData')
  await comeBack(app)
  await agree(app, '确定审核该单据？')
  reading()
  await said(app, '该单据刚被修改过，操作未执行')
  const short = { waringtype: false, goodsname: 'A4复印纸', quantity: 9, usablequantity: 4 }
  // Answers one check in the service's place with a shortage, 9 wanted and 4 usable. The later
  // review is not affected, as the route works once.
  await bend(app, /WarningExamine/, (route) => route.fulfill({ json: { warningdata: [short] } }), { times: 1 })
  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await sees(app, '可用量检查')
  change(170)
  await comeBack(app)
  await tap(app, '忽略警告并审核')
  await said(app, '该单据刚被修改过，操作未执行')
  // The first check was answered by the route above and the second attempt was stopped, so no such
  // call reached the service.
  expect(sentTo(app, 'WarningExamine')).toEqual([])

  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await stateIs(app, '已审核')
  // Someone else voids the order first. The user's own tap must then be stopped, since the page
  // still shows it as reviewed.
  asOwner(app, 'GET psi/Sales/ToVoid', { ids: id })
  await choose(app, '作废')
  await said(app, '该单据刚被修改过，操作未执行')

  const keep = (files: string) =>
    asOwner(app, 'POST fa/AssetScrap/edit', { ...asOwner(app, 'GET fa/AssetScrap/Views', { id: 1 }), files })
  // Gives the record a known file before the form opens, so the exchange further down is a change
  // in the attachment alone.
  keep('upload/offer.pdf')
  await go(app, 'pages/fa/assetscrap/edit/edit?id=1')
  await fill(app, { 备注: '加急' })
  keep('upload/signed.pdf')
  await tap(app, '保存')
  await agree(app, replace, '取消')

  await go(app, 'pages/fa/assetscrap/views/views?id=1')
  await tap(app, '驳回')
  await box(app, '驳回原因').fill('仍可使用')
  // The other person approves while the reason for the rejection is being typed; the approval
  // stands and the rejection is dropped.
  asOwner(app, 'POST fa/AssetScrap/Examine', { ids: 1 })
  await tap(app, '发送')
  await said(app, '该单据刚被修改过，操作未执行')
  await stateIs(app, '已审核')

  // it was made, only its answer is lost
  await go(app, 'pages/psi/InventoryAllocation/views/views?id=1')
  const loseAnswer = async (call: Route) => {
    // fetch passes the call on to the service, which carries it out; abort then makes it look
    // failed to the page. This is why the page may only say that it could have succeeded, and must
    // read the state again.
    await call.fetch()
    await call.abort()
  }
  await bend(app, '**/InventoryAllocation/Examine*', loseAnswer, { times: 1 })
  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await stateIs(app, '已审核')
})

test('what moves while it is counted is shown before the count is saved', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryCheck/create/create' })
  await pickIn(app, '仓库', '杭州总仓')
  await tap(app, '选择商品')
  for (const name of ['A4复印纸 70g', 'A4复印纸 80g']) await article(app, name).click()
  await tap(app, '选好了')
  for (const [name, count] of [
    ['A4复印纸 70g', '595'], // as the books say
    ['A4复印纸 80g', '5'],
  ]) {
    await tap(app, new RegExp(`^${name}`))
    await fill(app, { 实际数量: count })
    await tap(app, '确定')
    await sheet(app).waitFor({ state: 'detached' })
  }
  await sees(app, '账面数量：595，实际数量：595')
  const head = { Number: 'PD-1', ServiceDate: '2026-05-12', BrokerageId: 1 }
  // Goods are numbered by position: counted(7, 9) means 7 of good 1 and 9 of good 2.
  const counted = (...found: number[]) => found.map((ActualQuantity, i) => ({ GoodsId: i + 1, ActualQuantity }))
  // Another count is saved meanwhile, which moves the books to 7 and 9 under the open form.
  asOwner(app, 'POST psi/InventoryCheck/create', { ...head, WarehouseId: 1, Detail: counted(7, 9) })
  // the service may give fewer rows at a time than it is asked for
  await app.page.route('**/InventoryList', (call) =>
    call.continue({ postData: JSON.stringify({ ...call.request().postDataJSON(), PageSize: 1 }) }),
  )
  await tap(app, '确定')
  // With one row to an answer, naming both goods shows that the page asks on until it has found
  // each of its lines.
  await agree(app, '以下账面数量已变动，请核对：\nA4复印纸 70g\nA4复印纸 80g')
  // The first count was as the books said, so it follows them from 595 to 7. The second differed
  // from the books, so the 5 that was entered stays and only the book figure becomes 9.
  await sees(app, '账面数量：7，实际数量：7')
  await sees(app, '账面数量：9，实际数量：5')
  await tap(app, '确定')
  await said(app, '添加成功')
  // A single request: the first tap ended in the notice and sent nothing.
  expect(wireTo(app, 'InventoryCheck/create')).toMatchObject([{ Detail: counted(7, 5) }])

  await go(app, 'pages/fa/assetcheck/create/create')
  await pickIn(app, '区域', '行政库房')
  await tickAssets(app, '办公椅')
  await pickIn(app, '区域', '会议室') // the lines stay
  // The check finds 3 of the asset in its own area, while the form stands on another one. The line
  // must still be compared with the area it was picked from.
  asOwner(app, 'POST fa/AssetCheck/create', { ...head, AreaId: 3, Detail: [{ inboundid: 10, actualquantity: 3 }] })
  await tap(app, '确定')
  await agree(app, '以下账面数量已变动，请核对：\n人体工学办公椅[BG260504]')
  await pickIn(app, '区域', '行政库房')
  await tap(app, '业务日期与经手人')
  await tap(app, /^业务日期 /)
  // A day before the present one. The book figures are those of now, so the page asks before it
  // saves them under an earlier date.
  await take(app, '11日')
  await tap(app, '确定')
  await sheet(app).waitFor({ state: 'detached' })
  await tap(app, '确定')
  await agree(app, '账面数量为当前库存，不是业务日期当天的库存，是否继续？')
  await said(app, '添加成功')
  expect(wireTo(app, 'AssetCheck/create')).toMatchObject([{ Detail: [{ paperquantity: 3, actualquantity: 3 }] }])
})

test('who makes a document from a record is told that the record has changed', async () => {
  const app = await openApp()
  // Returns the change without making it, so a row of the table can hold it until its form is
  // filled in. Inside, owner is the kind of record and hides the person's id of that name.
  const reprice = (owner: 'Contract' | 'Opportunity', goodsprice: number) => () => {
    const { data } = asOwner<{ data: { id: number }[] }>(app, `GET crm/${owner}/Goods/Get${owner}Goods`, { id: 1 })
    asOwner(app, `POST crm/${owner}/Goods/Save`, { id: data[0].id, goodsprice, goodsquantity: 1 })
  }
  // Books a payment of 100 against a debt and has it reviewed, which lowers what is still owed.
  function collect(book: string, ReceivableId: number) {
    const payment = { ReceivableId, Number: 'SK-1', AccountId: 1, PayAmount: 100, BelongerId: 1 }
    const { id: Id } = asOwner(app, `POST ${book}/Receivable/CreateDetails`, payment)
    asOwner(app, `GET ${book}/Receivable/Examine`, { Id })
  }
  for (const [page, complete, change, question] of [
    [
      'crm/contract/generateSales/generateSales?id=1',
      () => pickIn(app, '请选择结算账户|^结算账户', '现金'),
      reprice('Contract', 90),
      '合同已被修改，销售单仍是原来的内容，是否继续？',
    ],
    [
      'psi/sales/create/create',
      async () => {
        await sees(app, '杭州总仓')
        await pickRow(app, '客户', /杭州岚舟/)
        await pickRow(app, '合同', '年度办公用纸供货合同')
        await sees(app, /^共[1-9]/)
      },
      async () => {
        // Called at once, unlike in the other rows. The contract is then picked again with its
        // goods held back and let go late, and the question must come all the same.
        reprice('Contract', 80)()
        const late = app.service.hold('GetContractGoodsList')
        await pickRow(app, '合同', '年度办公用纸供货合同')
        await liftCover(app)
        late()
        await app.settled()
      },
      '合同已被修改，销售单仍是原来的内容，是否继续？',
    ],
    [
      'crm/opportunity/transfer/transfer?id=1',
      async () => {
        await fill(app, { 合同编号: 'HT-9' })
        await sees(app, '未开始')
      },
      reprice('Opportunity', 90),
      '商机已被修改，合同仍是原来的内容，是否继续？',
    ],
    [
      'crm/clue/transfer/transfer?id=1',
      () => expect.poll(() => box(app, '客户编号').inputValue()).toMatch(/^KH/),
      () =>
        asOwner(app, 'POST crm/clue/edit', { ...asOwner(app, 'GET crm/clue/view', { id: 1 }), mobile: '13600002222' }),
      '线索已被修改，客户仍是原来的内容，是否继续？',
    ],
    [
      'psi/salesReturn/create/create?relationid=9',
      () => sees(app, /^共[1-9]/),
      () => collect('psi', 9),
      '销售单已有变动，退货单仍是原来的内容，是否继续？',
    ],
  ] as const) {
    await go(app, `pages/${page}`)
    await complete()
    // Must follow complete, which waits until the source has been read. A change made earlier
    // would already be in the form, and no question would come.
    await change()
    await tap(app, /^(保存|结算)$/)
    // Cancelling leaves the document unsaved, so the next round starts with no new document from
    // this one.
    await agree(app, question, '取消')
  }

  const { unpaidamount } = asOwner(app, 'GET fs/Receivable/GetInfo', { Id: 5 })
  await go(app, `pages/fs/receivable/createdetails/createdetails?id=5&unpaidamount=${String(unpaidamount)}`)
  await expect.poll(() => box(app, '单据编号').inputValue()).toMatch(/^SK/)
  await fill(app, { 收款金额: String(unpaidamount) })
  // The form offers the whole former debt, which is now 100 too much. Here the page does not ask
  // but declines to save.
  collect('fs', 5)
  await tap(app, '确定')
  await said(app, '原单欠款已变动，未保存，请核对')
})
