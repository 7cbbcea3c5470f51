/*
 * Walks through the detail views of customers, clues, opportunities and contracts: following,
 * state, team, owner, feed, goods and linked contacts. After a change the tests look at the page
 * and often also, through wireTo, at the parameters the service got, because routes and the
 * spelling of keys differ from kind to kind. Tests that need a late or refused feed begin at the
 * list, so that this is arranged before the view first reads.
 */
import { expect, test } from 'vitest'
import {
  agree,
  animations,
  back,
  box,
  choose,
  delayAnswer,
  fill,
  go,
  hurryTo,
  isAt,
  said,
  sheet,
  take,
  tap,
  top,
  wireTo,
} from '../steps'
import { backTo, openAt, salesman, saveTo, section, shows } from './steps'

// One row for each kind of record. follow is what following sends, and cancelling adds staffId to
// it. state holds the route, the name to tap and the parameters. The first of keys names the
// record when somebody joins the team, the second when somebody is removed. question is there only
// where the transfer asks first.
test.each([
  {
    folder: 'customer',
    follow: { customerId: '2' },
    state: ['GET /api/crm/Customer/ChangeFollowStatus', '搁置', { ids: '2', FollowStatusId: '5' }],
    keys: ['CustomerId', 'CustomerId'],
    question: '确定将该客户转移给赵敏?',
    done: '转移成功',
  },
  {
    folder: 'clue',
    follow: { Id: '2' },
    state: ['POST /api/CRM/Clue/ChangeFollowStatus', '关闭', { id: '2', FollowStatusId: '4' }],
    keys: ['clueId', 'ClueId'],
    done: '转移成功',
  },
  {
    folder: 'opportunity',
    follow: { Id: '2' },
    state: ['POST /api/CRM/Opportunity/ChangeSaleStage', '输单', { id: '2', StageId: '6' }],
    keys: ['opportunityId', 'opportunityId'],
    done: '转移成功',
  },
  {
    folder: 'contract',
    follow: { Id: '2' },
    state: ['GET /api/CRM/Contract/ChangeContractStatus', '意外终止', { id: '2', Status: '6' }],
    keys: ['contractId', 'contractId'],
    done: '操作成功',
  },
] as const)('a $folder is followed, changes its state, its team and its owner', async (kind) => {
  const { folder, follow, state, keys, done } = kind
  const app = await openAt(`${folder}/views/views?id=2`)
  await tap(app, '加关注')
  await tap(app, '已关注')
  await said(app, '取消成功')
  expect(wireTo(app, 'Participant/Follow')).toEqual([follow])
  expect(wireTo(app, 'CancelFollow')).toEqual([{ ...follow, staffId: '1' }])

  const [route, name, sent] = state
  const head = section(app, '概要')
  app.service.refuse(route, '稍后再试')
  await tap(app, /^(跟进|合同)状态/)
  expect(
    await sheet(app)
      .getByText(/赢单|销售单未审核|完成未结清/)
      .count(),
  ).toBe(0)
  await take(app, name)
  await said(app, '稍后再试')
  // A refused change must not show in the head of the page.
  expect(await head.getByText(name).count()).toBe(0)
  await tap(app, /^(跟进|合同)状态/)
  await take(app, name)
  await head.getByText(name).waitFor()
  await shows(app, '动态', `改为“${name}”`)
  // Two equal calls, as the refused one is counted too.
  expect(wireTo(app, route)).toEqual([sent, sent])

  await tap(app, '团队成员')
  // Which of the two is in the team depends on the record, so the id sent on removal is left open
  // below.
  await section(app, '参与人')
    .getByRole('button', { name: /林晓峰|赵敏/ })
    .click()
  await tap(app, '删除')
  await agree(app, '确认删除该参与人吗？')
  await shows(app, '参与人', '暂无参与人')
  await backTo(app, `${folder}/views/views`)
  // Tried with an empty team first: the owner can be handed over only to a participant, so 赵敏 is
  // added before the second try.
  await choose(app, '转移负责人')
  await said(app, '请先添加参与人')
  await tap(app, '团队成员')
  await tap(app, '添加参与人')
  await take(app, '赵敏')
  await shows(app, '参与人', '参与人（1）')
  expect(wireTo(app, '/Partake')).toEqual([{ [keys[0]]: '2', staffId: '4' }])
  expect(wireTo(app, 'CancelPartake')).toEqual([{ [keys[1]]: '2', staffid: expect.any(String) }])

  await backTo(app, `${folder}/views/views`)
  await choose(app, '转移负责人')
  await take(app, '赵敏')
  if ('question' in kind) await agree(app, kind.question!)
  await said(app, done)
  await head.getByText('赵敏').waitFor()
  expect(wireTo(app, 'ChangeBelonger')).toEqual([{ Ids: '2', StaffId: '4' }])
})

test('who may only look at a customer is offered nothing that changes it', async () => {
  const app = await openAt('customer/views/views?id=1', salesman)
  await shows(app, '合同', '年度办公用纸供货合同')
  await shows(app, '联系人', '张建华')
  // count doesn't wait. The contract and the contact must have shown before, or a zero would prove
  // nothing.
  expect(
    await top(app)
      .getByRole('button', { name: /^(更多|新建|张建华)/ })
      .count(),
  ).toBe(0)
  await tap(app, '写更进')
  await said(app, '权限不足')
  await tap(app, '全部动态')
  await sheet(app).getByText('新建了客户').waitFor()
  expect(await sheet(app).getByRole('button', { name: '更多操作' }).count()).toBe(0)
})

test('a follow-up is deleted from the feed, which stays open', async () => {
  const app = await openAt('customer/views/views?id=1')
  await shows(app, '动态', '动态（3）')
  await tap(app, '全部动态')
  await sheet(app).getByRole('button', { name: '更多操作' }).first().click()
  await tap(app, '删除')
  await agree(app, '确认删除该跟进吗？')
  await sheet(app)
    .getByText(/^带样品拜访/)
    .waitFor({ state: 'detached' })
  // Works only while the feed is open, so it also shows that deleting hasn't closed it.
  await tap(app, '返回')
  await shows(app, '动态', '动态（2）')
})

test('a section shows after those above it, or after five seconds; a retry above hides nothing', async () => {
  const app = await openAt('customer/list/list')
  const runAnimations = await animations(app)
  const contact = top(app).getByLabel('联系人', { exact: true }).getByText('张建华')
  // Opens the customer with the feed kept back, and returns the handle whose go lets it through.
  async function openWhileFeedIsLate() {
    const feed = await delayAnswer(app, 'Customer/Dynamics')
    await hurryTo(app, 'pages/crm/customer/views/views?id=1')
    await feed.given
    return feed
  }
  // With animations at 0 the five seconds don't pass, so only the feed's arrival can reveal the
  // contact. At 50, further down, the feed is never let go, and the passing time has to do it.
  await runAnimations(0)
  const feed = await openWhileFeedIsLate()
  await contact.waitFor({ state: 'attached' })
  expect(await contact.isVisible()).toBe(false)
  feed.go()
  await contact.waitFor()

  await back(app)
  await runAnimations(50)
  await openWhileFeedIsLate()
  await contact.waitFor()

  await back(app)
  await runAnimations(0)
  app.service.refuse('Customer/Dynamics', '动态不可用')
  await hurryTo(app, 'pages/crm/customer/views/views?id=1')
  await contact.waitFor()
  const retry = await delayAnswer(app, 'Customer/Dynamics')
  await section(app, '动态').getByText('动态不可用').click()
  await retry.given
  // The section was shown already and must stay so while the feed above it is being read again.
  expect(await contact.isVisible()).toBe(true)
})

test("a failed feed leaves a contract's goods, and a line shows only what was saved", async () => {
  const app = await openAt('contract/list/list')
  app.service.refuse('Contract/Dynamics', '动态不可用')
  await go(app, 'pages/crm/contract/views/views?id=1')
  await shows(app, '动态', '动态不可用，点击重试')

  await tap(app, /^A4复印纸 70g/)
  await fill(app, { 数量: '5' })
  await tap(app, '返回')
  await shows(app, '关联商品', '共120件商品，合计￥14960')
  await tap(app, /^A4复印纸 70g/)
  // The 5 typed before was left without saving, so the line opens with its 80 again.
  await expect.poll(() => box(app, '数量').inputValue()).toBe('80')
  // The remark holds characters with a meaning of their own in a URL, and must arrive unchanged.
  await fill(app, { 单价: '100.1', 数量: '3', 备注: '甲&乙 #1' })
  await tap(app, '保存')
  // 120 − 80 + 3 = 43 pieces. The other 40 cost 5520, and 3 × 100.1 = 300.3 comes on top.
  await shows(app, '关联商品', '共43件商品，合计￥5820.3')
  expect(wireTo(app, 'Contract/Goods/Save')).toEqual([
    { id: expect.any(String), GoodsPrice: '100.1', GoodsQuantity: '3', GoodsRemark: '甲&乙 #1' },
  ])
})

test("an opportunity links its customer's other contacts, and unlinks one by a DELETE", async () => {
  const app = await openAt('opportunity/views/views?id=1')
  await tap(app, '关联联系人')
  await tap(app, /^联系人 请选择/)
  // These two are linked already, so only the customer's other contacts may be offered. Once 陆远 is
  // linked too, nobody is left.
  expect(
    await sheet(app)
      .getByText(/张建华|沈丹/)
      .count(),
  ).toBe(0)
  await take(app, '陆远')
  await saveTo(app, 'opportunity/views/views')
  expect(wireTo(app, 'OpportunityContacts/Save')).toEqual([
    { RoleId: '决策人', Id: 0, ContactsId: 3, OpportunityId: '1' },
  ])
  await shows(app, '联系人', '联系人（3）')
  await tap(app, '关联联系人')
  await said(app, '该客户暂无其他联系人')

  await tap(app, /^沈丹/)
  await isAt(app, 'crm/opportunity/contacts/save')
  await tap(app, '删除')
  await agree(app, '确认删除该联系人？')
  await shows(app, '联系人', '联系人（2）')
  // Counted over the whole test: unlinking sends a single DELETE, and no other step sends one.
  expect(app.service.calls.filter(({ route }) => route.startsWith('DELETE'))).toHaveLength(1)
})
