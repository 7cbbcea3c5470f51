/*
 * Exercises the items of the work tab (tasks, notices, schedules and the like) in lists, on the
 * detail page and on the reply page. Most tests act on the page, then compare the body of the last
 * request and what the lists show, often as another user after `become`. Much of it concerns lists
 * that are already loaded: they must take over changes made elsewhere without being read anew, and
 * late, lost or partial answers must not spoil them. Answers are held, lost or replaced for that,
 * always before the step that asks for them.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { pullDown } from '../finger'
import {
  answerChooser,
  asOwner,
  bend,
  choose,
  filterBy,
  go,
  isOutOfReach,
  lastTo,
  leftThePhone,
  pickIn,
  said,
  tap,
  top,
  wireTo,
} from '../steps'
import { card, cardTexts, choosePeople, openCard, owner, sendReply, shows } from './steps'
import { tick, toTab, workTab, write, 赵敏, 陈静 } from './steps'

const detail = (id: number) => `pages/oa/detail/detail?id=${id}`
/**
 * The fields that an unfiltered list sends. Tests spread it first and override what differs; as
 * whole bodies are compared, an unexpected extra field fails.
 */
const unfiltered = {
  offset: 0,
  pageSize: 10,
  CreateId: 0,
  timeIndex: 0,
  Key: '',
  CreatedDateTime1: '',
  CreatedDateTime2: '',
}
/**
 * Counts what is there at this moment, so it needs polling while a list loads.
 */
const count = async (app: App) => (await cardTexts(app)).length
/**
 * The content "picture" is 7 bytes long, which is the "7B" that a test waits for.
 */
async function attach(app: App, button: string) {
  await tap(app, button)
  await answerChooser(app, () => tap(app, '照片'), {
    name: '货架.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
}

test('the work tab filters its current tab, reads only the opened item again, and changes the enterprise', async () => {
  const app = await openApp({ at: workTab })
  const { page, service } = app
  await lastTo(app, 'oa/list').toEqual({ ...unfiltered, modular: '', searchtype: 0, exestate: 0 })
  await toTab(app, '任务')
  await expect.poll(() => count(app)).toBe(4)
  await filterBy(app, async () => {
    await tap(app, '执行中')
    await tap(app, '待我执行的任务')
    await page.getByRole('group', { name: '执行条件' }).waitFor({ state: 'hidden' })
    await tap(app, '最近一周')
  })
  // From 2026-05-12 the last week reaches back seven days, to 2026-05-05.
  const narrowed = { searchtype: 3, exestate: 1, timeIndex: 1, CreatedDateTime1: '2026-05-05' }
  await lastTo(app, 'oa/list').toEqual({ ...unfiltered, modular: 'task', ...narrowed })
  await expect.poll(() => count(app)).toBe(1)
  // a change of tabs clears the filter, and with it the rows that it had narrowed
  await toTab(app, '全部')
  await toTab(app, '任务')
  await expect.poll(() => count(app)).toBe(4)

  // Opening an item and coming back may not read the list, so this number has to hold until the
  // pull at the end adds one.
  const asked = wireTo(app, 'oa/list').length
  await openCard(app, '确认下季度预算')
  await shows(app, '还没有人回复哦')
  service.lose('oa/get')
  // Listening starts before the tap that sends the request. Once that has failed, the row must
  // still be there to be opened again.
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('oa/get'))
  await tap(app, '返回')
  await lost
  await openCard(app, '确认下季度预算')
  await choose(app, '拒绝任务')
  await tap(app, '确定')
  await said(app, '拒绝成功')
  // what the answer leaves out stays as the row has it
  await bend(page, /oa\/get\?/, (route) => route.fulfill({ json: { id: 8, statestr: '已取消' } }), { times: 1 })
  await tap(app, '返回')
  // The answer held only an id and a state; the title by which the card is found and the kind
  // before the state come from the row.
  await card(app, '确认下季度预算').getByText('任务-已取消').waitFor()
  expect(wireTo(app, 'oa/list')).toHaveLength(asked)
  // The list is put at its top first, as pulling down further below would only scroll it.
  await card(app, '整理客户回访记录').evaluate((first) => first.closest('.area')!.scrollTo({ top: 0 }))
  await pullDown(page)
  await expect.poll(() => wireTo(app, 'oa/list')).toHaveLength(asked + 1)

  // The button shows the first seven characters of the enterprise's name, then dots.
  await tap(app, '澄屿商贸有限公...')
  await page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' }).click()
  await page.waitForURL(/news/)
  await lastTo(app, 'CurrentStaff/Change').toEqual({ id: '2', GetToken: 'true', clientid: expect.any(String) })
})

test('a list of one kind names its tab by a text, and offers "+" only with the right', async () => {
  const app = await openApp({ at: 'pages/oa/list/announce/announce' })
  await toTab(app, '待我回执的')
  // `searchtype` is a text here but the number 0 in the work tab's request, and the comparison
  // tells the two apart.
  await lastTo(app, 'oa/list').toEqual({ ...unfiltered, modular: 'announce', searchtype: '3', exestate: 1 })
  await expect.poll(() => count(app)).toBe(1)

  await go(app, 'pages/oa/list/schedule/schedule')
  await filterBy(app, () => tap(app, '未开始'))
  // `toEqual` ignores undefined, so this takes `pageSize` out of the shared fields: this list
  // sends `PageSize` instead.
  await lastTo(app, 'oa/list').toEqual({
    ...unfiltered,
    pageSize: undefined,
    PageSize: 10,
    modular: 'schedules',
    searchtype: '1',
  })

  // Set before the user comes in, and replaces all other rights, so that only viewing shares is
  // left.
  app.service.companies[0].people.get(赵敏).rights = ['办公协同.分享.查看']
  await become(app, 赵敏, 'pages/oa/list/share/share')
  await card(app, '的电话当天必须回')
    .getByText(/\.\.\.$/)
    .waitFor()
  expect(await top(app).getByRole('button', { name: '新建' }).count()).toBe(0)
})

test('a receipt that is given on one tab of a list counts on the others, also when its answer is late', async () => {
  const app = await openApp({ as: '13800000004', at: workTab })
  const news = { type: 4, Remarks: '周六停电', EndTime: '2026-05-14', SendRangeStaff: '4', ExecutorStaff: '4' }
  // Each row names a page, the tab on which the receipt is given, another tab, and the states
  // shown there before and after. An empty list means that the notice isn't on that tab: it leaves
  // the second page's tab and joins the third's.
  for (const [page, own, other, before, after] of [
    [workTab, '全部', '公告', ['立即回执'], ['公告-已回执']],
    ['pages/oa/list/announce/announce', '全部', '待我回执的', ['立即回执'], []],
    ['pages/oa/my/myreceipt/myreceipt', '待我回执', '我发出的回执', [], ['公告-已回执']],
  ] as const) {
    // Two notices a round: the first for a receipt that is complete before the change of tabs, the
    // second for one still under way. The page in the title keeps the rounds apart.
    for (const Title of ['甲', '乙']) asOwner(app, 'POST oa/create', { ...news, Title: `${Title}@${page}` })
    const notice = (title: string) => card(app, `${title}@${page}`)
    const states = (title: string) =>
      notice(title)
        .getByText(/^(立即回执|公告-已回执)$/)
        .allInnerTexts()
    await become(app, 赵敏, page)
    // The other tab is read before the receipt is given; read only afterwards, it would be right
    // without any work.
    await toTab(app, other)
    await card(app, '').first().waitFor()
    expect(await states('甲')).toEqual(before)
    await toTab(app, own)
    await notice('甲').locator('.skeleton').waitFor({ state: 'detached' })
    await notice('甲').getByRole('button', { name: '立即回执' }).click()
    await notice('甲').getByText('公告-已回执').waitFor()
    // With the new read held, the tab has to show the rows it already had. The state is checked
    // after the answer, so it must survive that too.
    const read = app.service.hold('oa/list')
    await toTab(app, other)
    await card(app, '').first().waitFor() // with the rows stays the user's place
    read()
    await app.settled()
    await expect.poll(() => states('甲')).toEqual(after)
    await toTab(app, own)
    // Here the tab is changed before the receipt is answered. It still shows the old state, and
    // must follow as soon as the answer comes.
    const given = app.service.hold('oa/Receipt')
    await notice('乙').getByRole('button', { name: '立即回执' }).click()
    await toTab(app, other)
    expect(await states('乙')).toEqual(before)
    given()
    await expect.poll(() => states('乙')).toEqual(after)
  }
})

test('replies, mentions, praise, follows and collected items show in the lists of those concerned', async () => {
  const app = await openApp({ at: detail(7) })
  const { page } = app
  await top(app).getByRole('button', { name: '回复', exact: true }).click()
  await write(app, '回复@吴国栋：', '@陈静 盘点提前吧')
  await attach(app, '照片')
  // The size shows that the picture is attached; sending earlier could leave it out.
  await page.getByText('7B').waitFor()
  await sendReply(app)
  const answer = { Id: 7, ReplyId: expect.any(Number), Remarks: '@陈静 盘点提前吧' }
  await lastTo(app, 'oa/reply').toEqual({ ...answer, Files: expect.stringMatching(/\.png$/) })
  await shows(app, '回复@吴国栋：')

  // nothing of the first reply goes out with the second
  await tap(app, '请输入回复...')
  await write(app, '请输入回复...', '写错了')
  const release = app.service.hold('oa/reply')
  // Not awaited yet, because the answer to this reply is held until `release`.
  const sent = sendReply(app)
  await expect.poll(() => wireTo(app, 'oa/reply')).toHaveLength(2)
  // a picture that is added now would be gone with the sent text
  await isOutOfReach(page.getByRole('button', { name: '照片' }))
  release()
  await sent
  await lastTo(app, 'oa/reply').toEqual({ Id: 7, ReplyId: 0, Remarks: '写错了', Files: '' })
  await page.getByRole('listitem').filter({ hasText: '写错了' }).getByRole('button', { name: '删除回复' }).click()
  await tap(app, '确定')
  // A deleted reply leaves a notice in its place.
  await shows(app, '该回复已被删除')

  await become(app, 陈静, 'pages/oa/my/myat/myat')
  await toTab(app, '@我的回复')
  await card(app, '@陈静 盘点提前吧')
    .getByText(/^回复吴国栋的回复 辛苦了/)
    .waitFor()
  await openCard(app, '@陈静 盘点提前吧')
  await page.getByRole('listitem').filter({ hasText: '盘点提前吧' }).getByRole('button', { name: '赞' }).click()
  await lastTo(app, 'oa/PraiseReply').toEqual({ id: expect.any(String), Praise: 'true' })
  await tap(app, '已赞')
  await shows(app, '赞(5)')
  await choose(app, '关注')
  await said(app, '关注成功')
  await choose(app, '收藏')
  await page.getByLabel('输入标签').waitFor()
  await tap(app, '确定')
  await said(app, '请选择标签')
  // Three labels are the limit. The repeated one isn't counted twice, or there would be no room
  // for the next, so the box keeps "第四个". Taking one label off and confirming adds what is in the
  // box, which gives the three sent below.
  for (const label of ['仓库', '盘点', '盘点', '整理', '第四个']) {
    await page.getByLabel('输入标签').fill(label)
    await tap(app, '添加标签')
  }
  await tap(app, '盘点') // which makes room for the fourth, still in its box
  await tap(app, '确定')
  await lastTo(app, 'oa/collection').toEqual({ id: '7', collection: 'true', label: '仓库 整理 第四个' })
  await page.waitForURL(/oa\/detail/)
  for (const list of ['mycollect', 'myfollow']) {
    await go(app, `pages/oa/my/${list}/${list}`)
    await card(app, '仓库重新分区').waitFor()
  }

  await become(app, owner, 'pages/oa/my/mypraise/mypraise')
  await card(app, '对我的回复：@陈静 盘点提前吧').waitFor()
  await go(app, 'pages/oa/my/myat/myat')
  await toTab(app, '@我的回复')
  // The array has one entry, so the owner's other cards may not appear here: the reply about the
  // stocktaking mentions somebody else.
  await expect
    .poll(() => cardTexts(app))
    .toEqual([
      expect.stringMatching(/ 在林晓峰的任务中提到了我 @林晓峰 有两家客户换了对接人，我重新约了时间，会晚一天。$/),
    ])
  await go(app, 'pages/oa/my/myreply/myreply')
  await toTab(app, '我发出的回复')
  await card(app, '盘点提前吧')
    .getByText(/^回复吴国栋的回复：/)
    .waitFor()
  await lastTo(app, 'oa/myreply').toEqual({ modular: '', offset: 0, pageSize: 10, searchtype: 1 })
})

test('closing the reply box ends a confirmation or a comment; the text, whom it answers and the choices stay', async () => {
  const app = await openApp({ at: detail(6) })
  await become(app, 11, detail(6)) // who has to carry out this directive
  // The id of the reply being answered, read from the service, since the page shows only its
  // author.
  const [answered] = asOwner<{ rows: { id: number }[] }>(app, 'GET oa/GetReply', { id: 6 }).rows
  // A plain reply has no `ActionType`, and a whole comparison fails if one is sent.
  const plain = { Id: 6, Remarks: '已经换好', Files: '', ReplyId: 0 }
  // After the box is closed, a begun answer still goes to the same reply, but a begun confirmation
  // goes out as a plain reply with the text that was written.
  for (const [begun, hint, sent] of [
    ['回复', '回复@欧阳慧：', { ...plain, ReplyId: answered.id }],
    ['确认', '请输入回复...', plain],
  ] as const) {
    // who has written nothing has begun nothing
    await tap(app, begun)
    await app.page.goBack()
    // The plain hint is back after closing an empty box, so whom it answered was forgotten.
    await tap(app, '请输入回复...')
    await write(app, '请输入回复...', '')
    await app.page.goBack()
    await tap(app, begun)
    await write(app, hint, '已经换好')
    await app.page.goBack()
    await tap(app, '请输入回复...')
    await sendReply(app)
    await lastTo(app, 'oa/reply').toEqual(sent)
  }
  await tap(app, '确认')
  await sendReply(app)
  // Sent without closing the box in between, the confirmation keeps its `ActionType` and needs no
  // text.
  await lastTo(app, 'oa/reply').toEqual({ ...plain, Remarks: '', ActionType: 8 })
  await shows(app, '指令-已完成')

  await become(app, owner, detail(4))
  await tap(app, '点评')
  await choosePeople(app, '执行人', '赵敏')
  await pickIn(app, '评价', '良好')
  await write(app, '请输入回复...', '辛苦了')
  // Going back ends the comment, so only the text is sent, without person or score.
  await app.page.goBack()
  await tap(app, '请输入回复...')
  await sendReply(app)
  await lastTo(app, 'oa/reply').toEqual({ ...plain, Id: 4, Remarks: '辛苦了' })
  // Person and score aren't chosen again here, yet both are sent: the choices have outlived the
  // closed box and the reply in between.
  await tap(app, '点评')
  await sendReply(app)
  await lastTo(app, 'oa/reply').toMatchObject({ Remarks: '', ActionType: 11, Score: 2, StaffId: ['4'] })
})

test('an item is forwarded, reminded of and shared as a picture; who may not read it is told so', async () => {
  const app = await openApp({ at: detail(8), phone: {} })
  const { page, service } = app
  await become(app, 赵敏, detail(8))
  await shows(app, '您不在该内容的发送范围内')

  await become(app, owner, detail(8))
  await choose(app, '转发')
  await tap(app, '确定')
  await said(app, '请选择转发范围')
  await tick(app, '赵敏')
  await lastTo(app, 'oa/forward').toEqual({ id: 8, SendRangeStaff: '4', SendRangeDepartment: '' })

  await choose(app, '提醒')
  // The first attempt is refused with this text, and the same tap then succeeds, so a refusal must
  // leave the choices open.
  service.refuse('oa/remind', '稍后再试')
  await tap(app, '明天9:00提醒我')
  await said(app, '稍后再试')
  await tap(app, '明天9:00提醒我')
  await shows(app, '将于2026-05-13 09:00提醒')
  await lastTo(app, 'oa/remind').toEqual({ StaffIds: [], id: 8, type: 4 })
  await choose(app, '提醒')
  await tap(app, '自定义提醒')
  await choosePeople(app, '提醒范围', '赵敏')
  await tap(app, '确定')
  // The minutes follow the running clock, so only the day and the hour are fixed. Unlike the
  // ready-made reminder with its empty `StaffIds`, this one names the chosen people.
  await lastTo(app, 'oa/remind').toEqual({
    id: 8,
    type: 0,
    date: expect.stringMatching(/^2026-05-12 10:\d\d$/),
    StaffIds: ['4'],
  })
  await page.waitForURL(/oa\/detail/)

  await choose(app, '分享')
  await tap(app, '朋友圈')
  await expect
    .poll(() => leftThePhone(app))
    .toContainEqual(['share', expect.objectContaining({ picture: 'image/jpeg' })])
  await tap(app, '保存截图')
  await said(app, '保存相册成功')

  // The same user was turned away at the start; being forwarded the item has opened it.
  await become(app, 赵敏, detail(8))
  await shows(app, '确认下季度预算')
})

test("a schedule's text is markup without what could run, and leads to its memo", async () => {
  const app = await openApp({ at: detail(13) })
  await top(app).getByRole('link').click()
  await app.page.waitForURL(/memoRandum\/edit\/edit\?id=20/)

  const [company] = app.service.companies
  // None of this is markup, though it looks like it: words in angle brackets, a lone `<`, and
  // `&region` and `&timestamp`, whose beginnings HTML would read as the entities `&reg` and
  // `&times` even without a semicolon. All of it must come out letter for letter.
  const typed =
    '找<wang@example.com>和<Alex>，销量a<b就再议，首页没有<title>和<Data> http://meet.test/?id=1&region=cn&timestamp=5'
  const Remarks = `<b>例会</b><iframe src="/"></iframe>Q&amp;A<br>${typed}`
  company.call(company.people.get(owner), 'POST oa/create', { type: 5, Remarks, FinishTime: company.time() })
  await go(app, 'pages/oa/list/schedule/schedule')
  // The list shows the markup as plain text; the detail page renders it.
  await openCard(app, '<b>例会')
  await top(app).locator('.rich b').waitFor()
  expect(await top(app).locator('iframe').count()).toBe(0)
  // The bold tag and the frame leave no text, `&amp;` becomes `&`, and `<br>` becomes the line
  // break.
  expect(await top(app).locator('.rich').innerText()).toBe(`例会Q&A\n${typed}`)
})

test('cards that others push down the list while one scrolls show once', async () => {
  const app = await openApp({ at: 'pages/oa/list/schedule/schedule' })
  const [company] = app.service.companies
  // The full stop after the number ends the name, so a search for "早1。" doesn't find "早11。".
  function post(amount: number, name: string) {
    for (let i = 1; i <= amount; i++)
      company.call(company.people.get(owner), 'POST oa/create', {
        ...{ type: 5, Remarks: `${name}${i}。`, FinishTime: company.time() },
      })
  }
  post(25, '早')
  // A filter without any choice makes the list read again, now with the new schedules.
  await filterBy(app, async () => {})
  await card(app, '早25。').waitFor()
  // Newest first and ten to a page, twelve new ones move every row down. Rows 10 to 19 are then
  // two late ones and 早25 to 早18, which are on the page already.
  post(12, '晚')
  await expect
    .poll(async () => {
      await card(app, '').last().scrollIntoViewIfNeeded()
      return card(app, '早1。').count()
    })
    .toBeGreaterThan(0)
  // Keeps only the early cards, in the order of the page. The late ones and the demo data give
  // nothing and are filtered out.
  const early = (await cardTexts(app)).map((text) => /早\d+/.exec(text)?.[0]).filter(Boolean)
  expect(early).toEqual(Array.from({ length: 25 }, (_, i) => `早${25 - i}`))
})

test('a card that has gone stays away when the next page, which had failed, is read on the way back', async () => {
  // In such a low window the first page runs past the edge, which leaves time to set up the
  // failure before scrolling asks for the second.
  const app = await openApp({ at: workTab, context: { viewport: { width: 390, height: 440 } } })
  const [company] = app.service.companies
  for (let i = 1; i <= 12; i++)
    company.call(company.people.get(owner), 'POST oa/create', {
      ...{ type: 5, Remarks: `约见${i}。`, FinishTime: company.time() },
    })
  await filterBy(app, async () => {})
  await card(app, '约见12。').waitFor()
  app.service.lose('oa/list') // the second page
  const retry = top(app).getByText('网络不给力，点击重试')
  await expect
    .poll(async () => {
      await card(app, '').last().scrollIntoViewIfNeeded()
      return retry.count()
    })
    .toBe(1)
  await openCard(app, '约见12。')
  await choose(app, '删除')
  await tap(app, '确定')
  await expect.poll(() => card(app, '约见12。').count()).toBe(0)
  // Of twelve, the first page of ten holds 12 down to 3, so this card can only come from the
  // second page. Number 12 is looked for once more after it, since that late read could have
  // brought it back.
  await card(app, '约见1。').waitFor()
  expect(await card(app, '约见12。').count()).toBe(0)
})

test('the reply page sends its pictures apart from its other attachments', async () => {
  // The page takes its item from the address, as encoded JSON, so no detail page has to be opened
  // first.
  const item = { id: 8, modular: 'task', currentstaffid: 1, executor: [{ createpersonid: 1 }] }
  const app = await openApp({ at: `pages/oa/reply/reply?detail=${encodeURIComponent(JSON.stringify(item))}` })
  await app.page.getByRole('switch', { name: '确认并回复' }).check()
  await attach(app, '添加图片')
  await app.page.getByRole('button', { name: '移除货架.png' }).waitFor()
  // The percentage goes when the upload is done; until then there may be no path to send.
  await app.page.getByText(/^\d+%$/).waitFor({ state: 'hidden' })
  await tap(app, '确定')
  await said(app, '回复成功')
  const Pic = expect.stringMatching(/\.png$/)
  // The picture goes out as `Pic`, where the detail page's reply box uses `Files`. The switch adds
  // the `ActionType` of a confirmation, and no text is needed.
  await lastTo(app, 'oa/reply').toEqual({ Id: 8, ReplyId: 0, Remarks: '', Pic, Attachment: '', ActionType: 8 })
})
