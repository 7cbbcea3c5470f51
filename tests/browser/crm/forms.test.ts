/*
 * Drives the create and edit forms for customers, contacts, opportunities, contracts, follow-ups,
 * pool groups and reminders, and compares the bodies they send with expected ones. Tests act on
 * the page through the shared steps, then read the recorded requests by route. `app.service` gives
 * them the backend's tables and the means to refuse or lose an answer, which has to be arranged
 * before the tap that sends the request. Expected default dates follow from a page date of
 * 2026-05-12.
 */
import { expect, test } from 'vitest'
import { holdTime } from '../app'
import {
  agree,
  asOwner,
  bend,
  box,
  choose,
  fill,
  go,
  isAt,
  lastTo,
  pickIn,
  refused,
  row,
  said,
  sees,
  sheet,
  take,
  tap,
  tooEarly,
  top,
  wireTo,
} from '../steps'
import { addGoods, openAt, saveTo, section, shows } from './steps'

test('a new customer starts on the default categories, also a hidden one, and takes its contacts along', async () => {
  const app = await openAt('customer/list/list')
  await tap(app, '新建客户')
  // Polled because the number isn't there as soon as the form is. Its middle part is the page's
  // date, 20260512, and 001 follows it.
  await expect.poll(() => box(app, '客户编号').inputValue()).toBe('KH20260512001')
  await tap(app, '添加联系人')
  await refused(app, '请填写客户名称')
  await fill(app, { 客户名称: '桂枝茶社', 联系电话: '0571-88886666', 姓名: '沈经理', 手机: '13600002222' })
  // This second contact stays blank and blocks the save until it is deleted, so one contact goes
  // out. That one is sent twice over: in `Contacts`, and flat as `Name0` and `Mobile0`.
  await tap(app, '添加联系人')
  await refused(app, '联系人2姓名不能为空')
  await tap(app, '删除')
  await saveTo(app, 'customer/list/list')
  expect(wireTo(app, 'customer/create')).toEqual([
    {
      ...{ Number: 'KH20260512001', Name: '桂枝茶社', Tel: '0571-88886666', BelongerId: 1, CityId: 0, CityName: '' },
      ...{ LevelId: 1, FollowStatusId: 1, SourceId: 1, IndustryId: 1, StaffSizeId: 1 },
      ...{ Address: '', Email: '', Fax: '', PostalCode: '', RatepayNumber: '', Website: '', Remarks: '' },
      Contacts: [{ Name: '沈经理', Mobile: '13600002222', Position: '', Tel: '', QQ: '', Email: '' }],
      ...{ Name0: '沈经理', Mobile0: '13600002222' },
    },
  ])
  // a customer that was made in bookkeeping has no staff size
  app.service.companies[0].customers.rows.at(-1)!.staffsizeid = 0
  // Opened after the field was zeroed, so the edit form reads 0. It takes that as no choice, and
  // asks for a staff size before it saves.
  await row(app, '桂枝茶社').click()
  await choose(app, '编辑')
  await refused(app, '请选择人员规模')
  await pickIn(app, '人员规模', '20人以下')
  await saveTo(app, 'customer/views/views')
})

test('a contact is made with PascalCase keys, and goes back as it was read', async () => {
  const app = await openAt('customer/views/views?id=4')
  await tap(app, '新建联系人')
  await fill(app, { 姓名: '小徐', 手机: '12345' })
  await refused(app, '手机格式不正确')
  // The space at the end is deliberate: the expected body has the number without it, so the form
  // must trim before it checks and sends.
  await fill(app, { 手机: '13600003333 ' })
  await saveTo(app, 'customer/views/views')
  expect(wireTo(app, 'Contacts/create')).toEqual([
    {
      ...{ CustomerId: '4', Name: '小徐', Mobile: '13600003333', Sex: '男', BirthDate: '2026-05-12', CityId: 0 },
      ...{ Position: '', Tel: '', QQ: '', Email: '', Remarks: '', Department: '', Fax: '', CityName: '' },
      ...{ PostalCode: '', WeiXin: '', WeiBo: '', WangWang: '', Address: '' },
    },
  ])
  // The edit form has to let this number with its hyphen pass, or the save below would not go
  // through. `12345` was refused above when the contact was made.
  app.service.companies[0].contacts.get(8).mobile = '0574-87651234' // the form of a new customer takes that
  await tap(app, /^徐海波/)
  await isAt(app, 'crm/contacts/views/views')
  await choose(app, '编辑联系人')
  await pickIn(app, '性别', '女')
  await saveTo(app, 'contacts/views/views')
  // Keys are lower-case here, as they were read, and the empty `birthdate` must stay empty. A new
  // contact gets today's date there instead.
  expect(wireTo(app, 'Contacts/edit')).toMatchObject([
    { id: 8, customerid: 4, name: '徐海波', sex: '女', birthdate: '' },
  ])
})

test('an opportunity from a contact starts with that contact, offers each other one once, and each goods once', async () => {
  const app = await openAt('contacts/views/views?id=4')
  // Must be in place before the form opens, since the stages (type 7) are asked for on the way in.
  // `comesBack` lifts the block again.
  const comesBack = await bend(app, /Category\/List\?type=7/, (route) => route.abort())
  await choose(app, '新建商机')
  await isAt(app, 'crm/opportunity/create/create')
  await app.settled()
  // Page time stands still from here to `resume`, so a retry that waits for a timer couldn't bring
  // the stages. They can only come from a request that the early attempt to save sets off.
  const resume = await holdTime(app.page)
  comesBack()
  await tooEarly(app, '销售阶段尚未加载，请稍候')
  await sees(app, '初步接洽') // it was asked for at once
  await resume()
  await fill(app, { 商机名称: '会议室设备', 预计销售金额: '9000' })
  await pickIn(app, '负责人', '王磊')
  await tap(app, '添加联系人')
  await refused(app, '联系人2不能为空')
  await tap(app, /^联系人 请选择/)
  // The contact that the form started with already fills the first line, so the sheet must leave
  // it out. Once the second is taken the customer has no more, and adding a third line only gives
  // a message.
  expect(await sheet(app).getByText('李文娟').count()).toBe(0)
  await take(app, '顾一鸣')
  await tap(app, '添加联系人')
  await said(app, '该客户暂无更多联系人')
  await addGoods(app, '档案盒 55mm')
  // Adding the same goods again changes nothing: the body below has one entry, still with quantity
  // 1.
  await addGoods(app, '档案盒 55mm')
  await saveTo(app, 'contacts/views/views')
  expect(wireTo(app, 'opportunity/create')).toEqual([
    {
      ...{ Name: '会议室设备', CustomerId: '2', BelongerId: 3, SalesVolume: '9000', EstimatedTime: '2026-05-12' },
      ...{ SourceId: 1, StageId: 1, Remarks: '', contactsid0: 4, contactsid1: 5, goodsid0: 6, goodsprice0: 8.5 },
      ContactsList: [
        { contactsid: 4, contactsname: '李文娟', role: '决策人' },
        { contactsid: 5, contactsname: '顾一鸣', role: '普通联系人' },
      ],
      goodsList: [expect.objectContaining({ goodsid: 6, goodsquantity: 1, goodsunitname: '个' })],
    },
  ])
  await shows(app, '商机', '会议室设备')
})

// Each row pairs a form with one request that it can't do without: its contacts, its goods or the
// contract's data. Saving a half-loaded form could overwrite what was not read, so there must be
// no button for it.
test.each([
  ['opportunity/edit/edit', 'OpportunityContacts/List'],
  ['opportunity/transfer/transfer', 'GetOpportunityGoods'],
  ['contract/edit/edit', 'GetContractGoods'],
  ['contract/generateSales/generateSales', 'GetContractData'],
])('%s has no form to save while %s is missing', async (address, route) => {
  const app = await openAt('crmNavIndex/crmNavIndex')
  // Set on another page, before the form is opened, so that the form's own first read meets it. It
  // holds for one call: the retry further down succeeds without being allowed to.
  app.service.refuse(route, '读取失败')
  await go(app, `pages/crm/${address}?id=1`)
  await top(app).getByText('读取失败').waitFor()
  const save = top(app).getByRole('button', { name: '保存' })
  // `count()` doesn't wait, so it proves something only after the error text has appeared.
  expect(await save.count()).toBe(0)
  await tap(app, /重试/)
  await save.waitFor()
})

test('a contract comes to what its goods do, also those that were changed on its detail', async () => {
  const app = await openAt('contract/views/views?id=1')
  await tap(app, /^A4复印纸 70g/)
  await fill(app, { 数量: '10' })
  await tap(app, '保存')
  await sheet(app).waitFor({ state: 'detached' })
  await choose(app, '编辑')
  await isAt(app, 'crm/contract/edit/edit')
  await fill(app, { 备注: '含运费' })
  // Looks up the contract's line for goods 1 and changes it behind the open form, which had read
  // quantity 10.
  const { data } = asOwner<{ data: { id: number; goodsid: number }[] }>(
    app,
    'GET crm/Contract/Goods/GetContractGoods',
    { id: 1 },
  )
  const { id } = data.find(({ goodsid }) => goodsid === 1)!
  asOwner(app, 'POST crm/Contract/Goods/Save', { id, goodsprice: 118, goodsquantity: 20 })
  await saveTo(app, 'contract/views/views')
  await choose(app, '编辑')
  await isAt(app, 'crm/contract/edit/edit')
  await addGoods(app, 'A4复印纸 70g')
  await saveTo(app, 'contract/views/views')
  // The first save already counts the change made meanwhile: 20 × 118 = 2360 within 7880, where 10
  // would have given 6700. The second adds one more at 118, which makes 7998. Goods 1 was in the
  // contract before, yet becomes a third line with `id: 0`, because saved lines don't block a new
  // one.
  expect(wireTo(app, 'contract/edit')).toMatchObject([
    { Id: '1', State: 2, Amount: 7880, Remarks: '含运费' },
    { Amount: 7998, goodsid2: 1, goodsList: [{}, {}, { id: 0 }] },
  ])
})

test('a new contract drops its contact with its customer; when its goods go, it has the typed amount or their last total', async () => {
  const app = await openAt('contract/list/list')
  await tap(app, '新建合同')
  await fill(app, { 合同编号: 'HT-1', 合同名称: '文具合同' })
  await tap(app, /^联系人/)
  await said(app, '请先选择客户')
  await pickIn(app, '客户名称', '杭州岚舟贸易有限公司')
  await pickIn(app, '联系人', '沈丹')
  // Another customer makes the chosen contact invalid, so the form clears it and asks again.
  await pickIn(app, '客户名称', '宁波橹声文具批发部')
  await refused(app, '请选择联系人')
  await pickIn(app, '联系人', '徐海波')
  // While there are goods, the amount is their total and its box is locked. Deleting the last one
  // unlocks it; what it then shows depends on whether an amount had been typed before.
  const addAndDelete = async () => {
    await addGoods(app, '档案盒 55mm')
    expect(await box(app, '合同金额').isDisabled()).toBe(true)
    await section(app, '关联商品').getByText('档案盒 55mm').click()
    await tap(app, '删除')
  }
  await addAndDelete()
  // Nothing was typed yet, so the last total stays: one item at 8.5. In the second round 9000 was
  // typed first, and that comes back.
  await expect.poll(() => box(app, '合同金额').inputValue()).toBe('8.5')
  await fill(app, { 合同金额: '9000' })
  await addAndDelete()
  // The answer to the first save gets lost, so the form can't tell whether the contract exists. It
  // says so and stays open, and the user may save again.
  app.service.lose('contract/create')
  await tap(app, '保存')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await saveTo(app, 'contract/list/list')
  // Looks at the last request because the lost one was recorded too. The amount is the typed
  // string, and the end date is three months after the start.
  await lastTo(app, 'contract/create').toEqual({
    ...{ Number: 'HT-1', Name: '文具合同', CustomerId: 4, ContactsId: 8, TypeId: 1, State: 1, Amount: '9000' },
    ...{ SettlementMethodId: 1, StartTime: '2026-05-12', EndTime: '2026-08-12', SignDate: '2026-05-12' },
    ...{ BelongerId: 1, Remarks: '', Files: '', PartyA: 0, PartyB: '', PartyBMobil: '', goodsList: [] },
  })
})

test('a follow-up of a customer needs a contact, and takes one away by its id, not by its name', async () => {
  const app = await openAt('customer/views/views?id=1')
  // Gives contact 2 the name that contact 1 has. It must happen before the follow-up form reads
  // the contacts.
  app.service.companies[0].contacts.get(2).name = '张建华'
  await tap(app, '写更进')
  await isAt(app, 'crm/follow/create/create')
  await app.settled()
  await refused(app, '请选择联系人')
  await tap(app, /^联系人/)
  for (const at of [0, 1]) await sheet(app).getByText('张建华').nth(at).click()
  await tap(app, '确定')
  // Takes away one of two tags that read the same. Matching by name would remove both; here
  // contact 1 is still selected when the sheet opens again, and its id alone is sent.
  await tap(app, '移除张建华')
  await tap(app, /^联系人/)
  await sheet(app).getByText('已选择：张建华').waitFor()
  await tap(app, '确定')
  await saveTo(app, 'customer/views/views', '跟进成功')
  expect(wireTo(app, 'Follow/create')).toMatchObject([{ ModuleId: 1, CustomerId: '1', ContactsIds: [1] }])
})

test('a customer without contacts gets one on the way to a follow-up or a contract, and what was typed stays', async () => {
  const app = await openAt('follow/create/create?relationid=4&relationname=浙江桦笺纸业&type=1&customerid=4')
  const { contacts } = app.service.companies[0]
  // The ids are collected into a new array first, so removing rows doesn't disturb the list being
  // worked through. With the table empty, `rows[0]` is later the contact just made.
  contacts.remove(contacts.rows.map(({ id }) => id))
  // Goes from the form's contact sheet to a new contact and back, then picks it. The form below
  // must survive the trip with its typed text. The caller confirms the sheet if it allows several
  // choices, as the follow-up's does.
  const create = async (name: string, page: string) => {
    await tap(app, /^联系人/)
    await tap(app, '新建联系人')
    await isAt(app, 'crm/contacts/create/create')
    await fill(app, { 姓名: name, 手机: '13600003333' })
    await saveTo(app, page)
    await lastTo(app, 'Contacts/create').toMatchObject({ CustomerId: '4', Name: name })
    await take(app, name)
  }
  await fill(app, { 跟进情况: '写到一半' })
  await create('小徐', 'follow/create/create')
  await tap(app, '确定')
  await tap(app, '保存')
  await lastTo(app, 'Follow/create').toMatchObject({ ContactsIds: [contacts.rows[0].id], Remarks: '写到一半' })

  contacts.remove(contacts.rows.map(({ id }) => id))
  await go(app, 'pages/crm/contract/create/create?id=4&name=浙江桦笺纸业')
  await fill(app, { 合同编号: 'HT-1', 合同名称: '纸张合同', 合同金额: '900' })
  await create('小孙', 'contract/create/create')
  await pickIn(app, '联系人', '小孙') // a choice can be corrected
  await tap(app, '保存')
  await lastTo(app, 'contract/create').toMatchObject({ ContactsId: contacts.rows[0].id, Name: '纸张合同' })
})

test('a pool group needs members first; a new one without recovery has no days', async () => {
  const app = await openAt('seaManagement/list/list')
  await choose(app, '新建')
  await refused(app, '请选择公海成员')
  await tap(app, /^公海成员/)
  // Two are taken and one is removed again, which leaves id 3 as the only member in the bodies
  // below.
  await take(app, '林晓峰', '王磊')
  await tap(app, '确定')
  await tap(app, '移除林晓峰')
  await fill(app, { 公海名称: '华南公海', 每个员工: '3', 多少天内: '10' })
  await pickIn(app, '客户回收规则', '未成交规则')
  // `60天` isn't a plain number, so it fails while its rule is chosen. Under the other rule the
  // field no longer blocks the save, and is sent as 0, while the valid 5 beside it goes out as
  // typed.
  await fill(app, { 几天未成交: '60天', 划入公海前几天提醒: '5' })
  await refused(app, '几天未成交，自动收回到公海格式错误')
  await pickIn(app, '客户回收规则', '未跟进规则')
  app.service.refuse('SeaManagement/create', '公海名称已存在')
  await refused(app, '公海名称已存在')
  // the days of the other rule are sent as well
  await lastTo(app, 'SeaManagement/create').toMatchObject({ RecoveryDealDay: 0, RemindDealDay: '5' })
  // Without recovery all four day fields must be 0, whatever is still typed in them.
  await pickIn(app, '客户回收规则', '不自动回收')
  await saveTo(app, 'seaManagement/list/list')
  await lastTo(app, 'SeaManagement/create').toEqual({
    ...{ Id: '0', Name: '华南公海', Participant: ['3'], ObtainCount: '3', ContinuousCount: '10' },
    ...{ CustomerRecoveryRuleId: 0, RecoveryDealDay: 0, RemindDealDay: 0, RecoveryFollowDay: 0, RemindFollowDay: 0 },
  })
  await row(app, '华南公海').getByText('成员：王磊').click()
  await choose(app, '编辑')
  // The sheet starts with the present member ticked, so this adds one. Both ids are sent, 1 before
  // 3, although 3 was there first.
  await pickIn(app, '公海成员', '林晓峰')
  await tap(app, '确定')
  await saveTo(app, 'seaManagement/views/views', '编辑成功')
  await lastTo(app, 'SeaManagement/Edit').toMatchObject({ Participant: ['1', '3'] })
})

test("who adds somebody to a customer's reminder keeps the others, also the one who has left the customer's team", async () => {
  // Opens an existing reminder, whose people include one that the team no longer offers. Building
  // the list from the offered names alone would drop that id; all three must be sent.
  const app = await openAt('remind/edit/edit?type=Customer&RelationId=2&id=3')
  await pickIn(app, '提醒范围', '赵敏')
  await tap(app, '确定')
  await pickIn(app, '时间', '13日')
  await tap(app, '下一步')
  await tap(app, '确定')
  await tap(app, '保存')
  await said(app, '编辑成功')
  await lastTo(app, 'Customer/Remind/Save').toMatchObject({ RemindPeopleId: ['3', '4', '1'] })
})
