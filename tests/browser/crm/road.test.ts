/*
 * Walks two long paths through the whole module, each in one app whose data builds up from step to
 * step. The first turns a lead into a customer with contact and opportunity, then into a contract
 * and a sales order; the second takes a customer with a reminder into the pool, where a colleague
 * claims it. Every stage uses the records made by the one before, so steps can't be reordered or
 * left out. Fixed ids such as 25 or 18 depend on the starting data and on how many records were
 * made earlier.
 */
import { expect, test } from 'vitest'
import { become, type App } from '../app'
import {
  agree,
  answerChooser,
  back,
  box,
  choose,
  figureIn,
  fill,
  go,
  isAt,
  pickIn,
  refused,
  row,
  said,
  sheet,
  take,
  tap,
  tooEarly,
  top,
  wireTo,
} from '../steps'
import { addGoods, backTo, manager, openAt, saveTo, section, shows } from './steps'

const paper = 'A4复印纸 70g'
/**
 * Reads the number of won deals from the funnel's label: `赢单:4` gives 4. It leaves the app on the
 * start page, so a caller has to go on from there. A label without that part makes it throw.
 */
async function won(app: App) {
  await go(app, 'pages/crm/index/index')
  const funnel = await top(app)
    .getByRole('img', { name: /^销售漏斗/ })
    .getAttribute('aria-label')
  return Number(/赢单:(\d+)/.exec(funnel!)![1])
}

test('a lead becomes a customer, an opportunity, a contract and a sales order', { timeout: 240_000 }, async () => {
  const app = await openAt('crmNavIndex/crmNavIndex')
  const { page, service } = app
  const wonBefore = await won(app)
  // Finds the figure through the parent of its exact label. It reads the page on top, so it works
  // only while the start page is shown, as it is right after `won`.
  const leads = () => figureIn(top(app).getByText('线索数', { exact: true }).locator('..'))
  const leadsBefore = await leads()
  await go(app, 'pages/crm/crmNavIndex/crmNavIndex')

  await tap(app, '新建线索')
  await fill(app, { 线索名称: '棹歌律师事务所', 联系人: '方律师', 手机: '13600001111' })
  await refused(app, '请选择线索来源')
  await pickIn(app, '线索来源', '展会')
  await pickIn(app, '跟进状态', '未处理')
  await saveTo(app, 'crmNavIndex/crmNavIndex')
  expect(wireTo(app, 'Clue/create')).toEqual([
    {
      ...{
        Name: '棹歌律师事务所',
        Contact: '方律师',
        Mobile: '13600001111',
        SourceId: 3,
        FollowStatusId: 1,
        BelongerId: 1,
      },
      ...{ InformationProvider: '', Remarks: '', Position: '', Tel: '', Email: '', Website: '', Address: '' },
    },
  ])

  await back(app)
  // Going back uncovers the start page, which must fetch its figures again. Polling allows for the
  // time that takes.
  await expect.poll(leads).toBe(leadsBefore + 1)
  await tap(app, '线索')
  await row(app, '棹歌律师事务所').click()
  await tap(app, '写更进')
  await isAt(app, 'crm/follow/create/create')
  await pickIn(app, '跟进状态', '已联系')
  await fill(app, { 跟进情况: '对方要一份报价' })
  // Keeps the upload waiting until `uploaded()` is called, so the attempt to save surely falls
  // into it.
  const uploaded = service.hold('storage/object')
  await tap(app, '添加附件')
  await answerChooser(page, () => tap(app, '照片'), {
    name: '名片.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  await page.getByText('正在上传中...').waitFor()
  await tooEarly(app, '请等待文件上传完成。')
  uploaded()
  await page.getByText('正在上传中...').waitFor({ state: 'detached' })
  await saveTo(app, 'clue/views/views', '跟进成功')
  // A lead is no customer yet: module 3 with its own id, customer `0` and no contacts. Times are
  // matched by pattern because the minutes move on during the test; the next visit is set one day
  // later.
  expect(wireTo(app, 'Follow/create')).toEqual([
    {
      ...{ ModuleId: 3, RelationId: '18', CustomerId: '0', ActionTypeId: 1, FollowStatusId: 2, ContactsIds: [] },
      ...{ Remarks: '对方要一份报价', Files: expect.stringMatching(/\.png$/) },
      FollowTime: expect.stringMatching(/^2026-05-12 10:\d\d$/),
      RevisitTime: expect.stringMatching(/^2026-05-13 10:\d\d$/),
    },
  ])
  // The page below was opened before the follow-up, so its timeline, state and attachments must
  // all be read anew on return.
  await shows(app, '动态', '对方要一份报价')
  await shows(app, '概要', '已联系')
  await shows(app, '附件', '名片.png')

  await choose(app, '转为客户')
  await page.getByRole('switch', { name: '转为联系人' }).check()
  await page.getByRole('switch', { name: '转为商机' }).check()
  await expect.poll(() => box(app, '客户编号').inputValue()).toBe('KH20260512001')
  // The opportunity's name is required because its switch is on.
  await refused(app, '请填写商机名称')
  await fill(app, { 商机名称: '律所全年用纸', 预计销售金额: '5000' })
  await saveTo(app, 'clue/views/views')
  // The lead has no landline, so its mobile number also becomes the customer's telephone. The two
  // `Turn…` flags tell the service to make a contact and an opportunity as well.
  expect(wireTo(app, 'Clue/Transfer')).toEqual([
    {
      ...{ ClueId: '18', Number: 'KH20260512001', Name: '棹歌律师事务所', CustomerTel: '13600001111' },
      ...{ LevelId: 1, FollowStatusId: 1, CityId: 0, CityName: '', Address: '' },
      ...{ TurnContact: true, ContactsName: '方律师', Position: '', ContactsMobile: '13600001111' },
      ...{ ContactsTel: '', ContactsQQ: '', ContactsEmail: '', TurnOpportunity: true, OpportunityName: '律所全年用纸' },
      ...{ StageId: 1, SalesVolume: '5000', EstimatedTime: '2026-05-12', SourceId: 1 },
    },
  ])
  // Once converted, the lead is closed: its menu has gone, and a follow-up is turned down.
  await shows(app, '概要', '已转出客户')
  expect(await top(app).getByRole('button', { name: /^更多/ }).count()).toBe(0)
  await tap(app, '写更进')
  await said(app, '该线索已转换，无法写跟进')

  // 25 is the customer that the conversion has just made; the contract's body below names the same
  // id.
  await go(app, 'pages/crm/customer/views/views?id=25')
  await shows(app, '联系人', '方律师')
  await section(app, '商机').getByText('律所全年用纸').click()
  await isAt(app, 'crm/opportunity/views/views')
  await tap(app, /^方律师/)
  await pickIn(app, '联系人角色', '采购经办人')
  await saveTo(app, 'opportunity/views/views')
  await choose(app, '编辑')
  await isAt(app, 'crm/opportunity/edit/edit')
  await addGoods(app, paper)
  await section(app, '关联商品').getByText(paper).click()
  await fill(app, { 数量: '20' })
  // Pressed within the sheet, because the edit page beneath has a 保存 of its own. The page may be
  // saved only after the sheet has gone, or the quantity might not be in it yet.
  await sheet(app).getByRole('button', { name: '保存' }).click()
  await sheet(app).waitFor({ state: 'detached' })
  await saveTo(app, 'opportunity/views/views')
  // The typed sales volume stays at 5000, although the goods come to 20 × 118 = 2360. `id: 0`
  // marks the goods as a new line, and the role shows that the earlier change was kept.
  expect(wireTo(app, 'opportunity/Edit')).toMatchObject([
    {
      ContactsList: [{ contactsname: '方律师', role: '采购经办人' }],
      goodsList: [{ id: 0, goodsid: 1, goodsquantity: 20, goodsprice: 118 }],
      ...{ SalesVolume: 5000, goodsid0: 1, goodsprice0: 118 },
    },
  ])
  await shows(app, '关联商品', '共20件商品，合计￥2360')

  await choose(app, '生成合同')
  // Waits for the preset state, so that the refusal below is about the number and not about a form
  // still loading.
  await top(app).getByRole('button', { name: '合同状态 未开始' }).waitFor()
  await refused(app, '请填写合同编号')
  await fill(app, { 合同编号: 'HT-9' })
  await saveTo(app, 'opportunity/views/views')
  const [transfer] = wireTo(app, 'Opportunity/Transfer')
  // The contract takes its amount from the goods, 2360, not from the estimate of 5000. The goods
  // go along without the ids of their lines in the opportunity, as they become lines of another
  // record. The state is called `Status` here, but `State` when a contract is made directly.
  expect(transfer).toEqual({
    ...{ OpportunityId: '15', Number: 'HT-9', Name: '律所全年用纸', CustomerId: 25, ContactsId: expect.any(Number) },
    ...{ TypeId: 1, Status: 1, Amount: 2360, SettlementMethodId: 1, BelongerId: 1, Remarks: '' },
    ...{ StartTime: '2026-05-12', EndTime: '2026-08-12', SignDate: '2026-05-12', goodsid0: 1, goodsprice0: 118 },
    goodsList: [expect.not.objectContaining({ id: expect.anything() })],
  })
  await shows(app, '概要', '已生成合同')

  await backTo(app, 'customer/views/views')
  await section(app, '合同').getByText('律所全年用纸').click()
  await isAt(app, 'crm/contract/views/views')
  await choose(app, '生成销售单')
  await pickIn(app, '请选择结算账户|^结算账户', '现金')
  await saveTo(app, 'contract/views/views')
  const [order] = wireTo(app, 'contract/GenerateSales')
  expect(order).toMatchObject({ contractid: 0, ContractId: '10', customerid: 25, files: '', amount0: 2360 })
  // Both spellings must be sent, in this order: `contractid` with 0 and `ContractId` with the real
  // id. Merging them into one key would change the request.
  expect(Object.keys(order!).filter((key) => /^contractid$/i.test(key))).toEqual(['contractid', 'ContractId'])
  await shows(app, '动态', /^生成了销售单/)
  await shows(app, '概要', /销售单未审核|成功结束/)
  // With its sales order made, the contract can't be changed any more. `count()` doesn't wait, so
  // the new state has to be visible first.
  expect(
    await top(app)
      .getByRole('button', { name: /^(更多|添加商品)$/ })
      .count(),
  ).toBe(0)
  await tap(app, '查看日志')
  await tap(app, /生成销售单/)
  await sheet(app).getByText(String(order!.number)).waitFor()

  await go(app, 'pages/psi/sales/list/list')
  await row(app, '棹歌律师事务所').waitFor()
  // Comes last because `won` leaves the sales list. The whole path must add exactly one won deal.
  expect(await won(app)).toBe(wonBefore + 1)
})

test('a customer gets a reminder, goes to the pool and is claimed by a colleague', { timeout: 120_000 }, async () => {
  const app = await openAt('customer/list/list')
  await row(app, '南京穗圆食品').click()
  await tap(app, '查看提醒')
  await tap(app, '新建')
  await fill(app, { 内容: '确认发票抬头' })
  await tap(app, /^提醒范围/)
  // Confirming without a tick is possible, so the form itself has to insist on somebody.
  await tap(app, '确定')
  await refused(app, '请选择提醒给谁看')
  await pickIn(app, '提醒范围', '王磊')
  await tap(app, '确定')
  // The preset time is too close to now. The next day, the 13th, is far enough ahead; the day and
  // the time are confirmed in two steps.
  await refused(app, '提醒时间至少大于现在1分钟')
  await pickIn(app, '时间', '13日')
  await tap(app, '下一步')
  await tap(app, '确定')
  await saveTo(app, 'remind/list/list', '新建成功')
  expect(wireTo(app, 'Customer/Remind/Save')).toEqual([
    {
      ...{ Remarks: '确认发票抬头', RelationId: '7', RemindPeopleId: ['3'] },
      RemindTime: expect.stringMatching(/^2026-05-13 10:\d\d:\d\d$/),
    },
  ])
  await tap(app, '更多操作')
  await tap(app, '设置已完成')
  await top(app).getByText('已完成', { exact: true }).waitFor()
  expect(wireTo(app, 'Remind/SetComplete')).toEqual([{ isComplete: 'true', id: '5' }])

  await backTo(app, 'customer/views/views')
  // Moving the customer to the pool closes its page as well, so the app ends on the list, where
  // the row has to disappear.
  await choose(app, '移至公海')
  await take(app, '省外公海')
  await saveTo(app, 'customer/list/list', '转移成功')
  expect(wireTo(app, 'Customer/ToSea')).toEqual([{ SeaId: '2', Customerid: '7' }])
  await row(app, '南京穗圆食品').waitFor({ state: 'detached' })

  // Goes on as another user with the same data, so the customer given up above can be found in the
  // pool.
  await become(app, manager, 'pages/crm/customer/list/list')
  await go(app, 'pages/crm/sea/list/list')
  await row(app, '南京穗圆食品').click()
  await shows(app, '动态', '移至公海：省外公海')
  await choose(app, '查看提醒')
  await top(app).getByText('确认发票抬头').waitFor()
  // In the pool the reminder can be read, but neither added to nor changed.
  expect(
    await top(app)
      .getByRole('button', { name: /新建|更多操作/ })
      .count(),
  ).toBe(0)
  await backTo(app, 'sea/views/views')
  await choose(app, '领取客户')
  await agree(app, '确认领取该客户？')
  await said(app, '领取成功')
  await isAt(app, 'crm/sea/list/list')
  await backTo(app, 'customer/list/list')
  // The claimed customer is in the colleague's own list, with a mark for where it came from, and
  // has a new owner.
  await row(app, '南京穗圆食品').getByText('领', { exact: true }).click()
  await shows(app, '概要', '王磊')
})
