/*
 * Checks what the app does when answers, code or changes arrive later than the user acts. The
 * tests hold a call back or delay it, let the user change something, leave or lift the waiting
 * cover, and only then let the late thing through. Afterwards the page must show the newer state,
 * and nothing may open, be asked or be reported as failed for somebody who has called it off. A
 * hold has to be in place before the action that sends the call, and a check that something is
 * absent comes after `settled`, since it would pass too early otherwise.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import type { ToldPhone } from '../../../src/platform/told'
import { openApp, type App } from '../app'
import { act } from '../disk/steps'
import {
  agree,
  asOwner,
  back,
  bend,
  choose,
  comeBack,
  delayAnswer,
  delayCode,
  go,
  hurryTo,
  isAt,
  isOutOfReach,
  leaveEarly,
  liftCover,
  menuOf,
  pickIn,
  row,
  said,
  sentTo,
  tap,
  top,
} from '../steps'

/**
 * The two spreads merge into one flat object. Only the sign at work uses this phone, with its wifi
 * and its place.
 */
const atTheOffice: ToldPhone = {
  ...{ system: 'android', deviceId: 'phone-1', network: 'wifi' },
  ...{
    wifi: { name: 'CG-5G', mac: 'A4:56:02:7C:1E:10' },
    place: { latitude: 30.27815, longitude: 120.12566, address: '文三路478号' },
  },
}
const textOf = (app: App) => top(app).innerText()

interface Case {
  /**
   * Given without the leading `pages/`, which the test puts before it.
   */
  at: string
  as?: string
  phone?: ToldPhone
  /** What the page reads. */
  call: string
  /**
   * Has to wait until the success is visible, because the older answer is let go as soon as this
   * returns.
   */
  change: (app: App) => Promise<unknown>
  /** What the user has seen then, and goes on seeing. */
  sees: (app: App) => Promise<string | string[]>
  /**
   * Compared by `toEqual`, so it may be a plain value or one of Vitest's matchers such as
   * `expect.stringContaining`.
   */
  now: unknown
}
const changes: Record<string, Case> = {
  'a request that was withdrawn': {
    at: 'apv/detail/detail?id=2',
    call: 'GetDetialData',
    // Once the request is withdrawn its menu must offer 删除 and nothing else; the older answer
    // still describes it as it was before.
    async change(app) {
      await choose(app, '撤回')
      await agree(app, '确定撤回该审批吗？')
      await said(app, '审批撤回成功')
    },
    sees: menuOf,
    now: ['删除'],
  },
  'an item that is followed': {
    at: 'oa/detail/detail?id=4',
    call: 'oa/get',
    async change(app) {
      await choose(app, '关注')
      await said(app, '关注成功')
    },
    sees: menuOf,
    now: expect.arrayContaining(['取消关注']),
  },
  'a receipt': {
    at: 'oa/detail/detail?id=2',
    as: '13800000004',
    call: 'oa/get',
    async change(app) {
      await tap(app, '立即回执')
      await top(app).getByText('已回执').first().waitFor()
    },
    sees: textOf,
    now: expect.not.stringContaining('立即回执'),
  },
  'a ballot that is followed': {
    at: 'ballot/detail/detail?id=1',
    call: 'Ballot/get',
    async change(app) {
      await choose(app, '关注')
      await said(app, '关注成功')
    },
    sees: menuOf,
    now: expect.arrayContaining(['取消关注']),
  },
  "a lead's state": {
    at: 'crm/clue/views/views?id=1',
    call: 'Clue/View',
    async change(app) {
      await tap(app, /^跟进状态/)
      await app.page.getByRole('dialog').getByText('未处理', { exact: true }).click()
      await said(app, '操作成功')
    },
    sees: textOf,
    now: expect.stringMatching(/未处理/),
  },
  'a reminder that is done': {
    at: 'crm/remind/list/list?type=Customer&id=1&per=0',
    call: 'Remind/List',
    async change(app) {
      // One reminder of this list is done from the start. The expected pattern therefore asks for
      // 已完成 twice, and `[^]*` lets it reach across line breaks.
      await top(app).getByRole('button', { name: '更多操作' }).first().click()
      await tap(app, '设置已完成')
      await said(app, '操作成功')
    },
    sees: textOf,
    now: expect.stringMatching(/已完成[^]*已完成/),
  },
  "a file's star": {
    at: 'sys/netDisk/files/files',
    call: 'netdisk/List',
    async change(app) {
      await act(app.page, '公司制度', '收藏')
      await row(app, '公司制度').getByRole('button', { name: '取消收藏' }).waitFor()
    },
    // The snapshot includes the names of the buttons in the row, and the star is known by its
    // button being called 取消收藏.
    sees: (app) => row(app, '公司制度').ariaSnapshot(),
    now: expect.stringContaining('取消收藏'),
  },
  'a sign at work': {
    at: 'hr/clockIn/clockIn',
    as: '13800000004',
    phone: atTheOffice,
    call: 'toDaysRecord',
    // With the `m` flag the expected pattern looks at whole lines: a line that says just 签到 must
    // be gone, while longer texts with that word may stay.
    async change(app) {
      await tap(app, '签到')
      await said(app, '签到成功')
    },
    sees: textOf,
    now: expect.not.stringMatching(/^签到$/m),
  },
}

test.each(Object.entries(changes))('%s stays as it is when an older answer arrives', async (_, step) => {
  const app = await openApp({ at: `pages/${step.at}`, as: step.as, phone: step.phone })
  // The first reading has to be over before the delay is set up, or the delay could catch that one
  // instead of the reading that `comeBack` starts.
  await expect.poll(() => sentTo(app, step.call).length).toBe(1)
  await app.settled()
  const older = await delayAnswer(app, step.call)
  await comeBack(app)
  // The older answer must be made before the change, so that it carries the old state. It is let
  // go only after the change has been seen to succeed.
  await older.given
  await step.change(app)
  older.go()
  await app.settled()
  // Read once and not polled: a poll could pass on the right state before the older answer had a
  // chance to overwrite it.
  expect(await step.sees(app)).toEqual(step.now)
})

test('what was refused, or done without an answer, is shown as it stands now', async () => {
  const app = await openApp({ as: '13800000005', at: 'pages/apv/detail/detail?id=1' })
  await choose(app, '撤回')
  // The approval happens while the user still has the question open, so his agreement comes too
  // late and is refused. The menu then has to follow the new state, with 撤销 in place of 撤回.
  asOwner(app, 'POST apv/approval/Agree', { id: 1 })
  await agree(app, '确定撤回该审批吗？')
  await said(app, '审批状态已变化，不能执行该操作')
  await expect.poll(() => menuOf(app)).toEqual(['撤销'])

  // Fetching first lets the service carry out the change; aborting then drops its answer. The page
  // sees a failure although the change was made, and has to read again to find out. Since `times`
  // is 1, a later call that matches goes through.
  const loseAnswer = (call: RegExp) => bend(app, call, (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await go(app, 'pages/oa/detail/detail?id=1')
  await loseAnswer(/oa\/follow/)
  await choose(app, '关注')
  await said(app, '请求失败')
  await expect.poll(() => menuOf(app)).toContain('取消关注')

  await go(app, 'pages/hr/clockIn/clockInSetting')
  await loseAnswer(/ClockInSet$/)
  const express = top(app)
    .getByRole('radio', { name: /^极速打卡/ })
    .first()
  await express.click()
  await said(app, '请求失败')
  await app.settled()
  expect(await express.getAttribute('aria-checked')).toBe('true')
})

test('who leaves during a change finds it on the page beneath', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=5' })
  await top(app).getByText('日工资规则').first().waitFor()
  await go(app, 'pages/hr/staff/views/remuneration/remuneration?id=5')
  const save = app.service.hold('BatchEdit')
  await pickIn(app, '日工资规则', '按实际工作日计薪')
  // Registered before going back, because the response could otherwise arrive unnoticed. It is the
  // reading of the page beneath while `BatchEdit` is still held, so it brings the old rule; the
  // new one can show only if the page is brought up to date after `save()`.
  const readTooEarly = app.page.waitForResponse(/staff\/view/i)
  await back(app)
  await readTooEarly
  save()
  await top(app).getByText('日工资规则：按实际工作日计薪').waitFor()
})

test('a reminder that was opened is gone from the unread ones, however soon the user is back', async () => {
  const app = await openApp({ at: 'pages/news/list/list?type=fs&title=记账' })
  const reminder = top(app).locator('main').getByText('新增了一笔收入')
  // Opening the reminder sends `SetRead`, which is held until the list has been read again. That
  // reading still has the reminder as unread, so it has to disappear later, when the held call
  // ends.
  const save = app.service.hold('SetRead')
  await reminder.click()
  await isAt(app, 'fs/incomedaily/views/views')
  const readTooEarly = app.page.waitForResponse(/RemindList/i)
  await back(app)
  await readTooEarly
  save()
  await reminder.waitFor({ state: 'detached' })
})

test('a change that was begun before the older answer arrived is seen at its end', async () => {
  const app = await openApp({ at: 'pages/crm/remind/list/list?type=Customer&id=1&per=0' })
  await top(app).getByText('已完成').waitFor()
  const older = await delayAnswer(app, 'Remind/List')
  await comeBack(app)
  // Unlike the cases in `changes`, the older answer arrives while the change is still under way.
  // The count must go from one 已完成 to two when the change ends, whatever the older answer said in
  // between.
  const save = app.service.hold('SetComplete')
  await top(app).getByRole('button', { name: '更多操作' }).first().click()
  await tap(app, '设置已完成')
  await older.given
  // Has to listen before `older.go()`, or the end of the request could be missed.
  const arrived = app.page.waitForEvent('requestfinished')
  older.go()
  await arrived
  save()
  await expect.poll(() => top(app).getByText('已完成').count()).toBe(2)
})

test('a question goes with its page, and is not asked of who has left it', async () => {
  const app = await openApp({ at: 'pages/apv/detail/detail?id=2' })
  const questions = app.page.getByRole('alertdialog')
  await choose(app, '撤回')
  await questions.waitFor()
  await go(app, 'pages/fs/receivable/details/details?id=5')
  await questions.waitFor({ state: 'detached' })
  // Leaving the page must not count as agreeing: the question is gone and no withdrawal was sent.
  expect(sentTo(app, 'Revocation')).toEqual([])

  await app.settled()
  const collected = { ReceivableId: 5, Number: 'SK-1', AccountId: 1, PayAmount: 5000, BelongerId: 1 }
  // Changes the receivable behind the back of the open page, so that what the page knows is out of
  // date when 新建 is tapped. The reading that would bring the news is held until the user has left,
  // and no question may come of it then.
  asOwner(app, 'POST fs/Receivable/CreateDetails', collected)
  const reading = app.service.hold('Receivable/Details')
  await comeBack(app)
  await tap(app, '新建')
  await leaveEarly(app)
  reading()
  await app.settled()
  await tap(app, '更多')
  expect(await questions.count()).toBe(0)

  await go(app, 'pages/fs/incomedaily/edit/edit?id=1')
  // The document is examined elsewhere while it is being edited. Saving then cannot go through,
  // and as the user has left, he gets a message and not a question.
  asOwner(app, 'POST fs/IncomeDaily/Examine', { Ids: 1 })
  const readAgain = app.service.hold('incomedaily/views')
  await tap(app, '保存')
  await leaveEarly(app)
  readAgain()
  await said(app, '该单据打开后已被修改，您填写的内容未保存')
  expect(await questions.count()).toBe(0)
})

test('no page opens for who has left while its data was on the way', async () => {
  const app = await openApp({ at: 'pages/crm/opportunity/list/list' })
  // An undisturbed visit first shows that the button does lead to the contacts page. In the second
  // one the list is held, so staying away is due to having left.
  await go(app, 'pages/crm/opportunity/views/views?id=1')
  await tap(app, '关联联系人')
  await isAt(app, 'crm/opportunity/contacts/save')
  await back(app)
  const answer = app.service.hold('crm/contacts/list')
  await tap(app, '关联联系人')
  await leaveEarly(app)
  answer()
  await app.settled()
  await isAt(app, 'crm/opportunity/list/list')
})

test('a picker opens only for who still waits for it, and not twice', async () => {
  const app = await openApp()
  const { page, service } = app
  const pickers = page.getByRole('dialog')
  const cover = page.locator('#app > .wait')
  await go(app, 'pages/crm/clue/list/list')
  await tap(app, '筛选')
  const sources = service.hold('Category/List')
  await tap(app, /^线索来源/)
  // Lifting the cover ends the waiting, and going back closes the filter drawer. Only then do the
  // sources arrive, when no dialog may open for them.
  await liftCover(app)
  await page.goBack()
  await pickers.waitFor({ state: 'detached' })
  sources()
  await app.settled()
  expect(await pickers.count()).toBe(0)

  await go(app, 'pages/crm/customer/views/views?id=1')
  const groups = service.hold('SeaManagement/list')
  await choose(app, '移至公海')
  await cover.waitFor()
  await hurryTo(app, 'pages/oa/create/task/task')
  groups()
  await app.settled()
  let arrive = () => {}
  // The function given to a promise runs at once, so `arrive` is already the real release when the
  // route handler starts to wait for `code`.
  const code = new Promise<void>((done) => (arrive = done))
  await page.route(/DatePicker.*js/, (route) => code.then(() => route.continue()))
  await tap(app, /^完成时间/)
  await cover.waitFor()
  // While the picker's code is loading the button is covered, so a second tap cannot ask for a
  // second picker.
  await isOutOfReach(top(app).getByRole('button', { name: /^完成时间/ }))
  arrive()
  await pickers.waitFor()
  await page.goBack()
  await pickers.waitFor({ state: 'detached' })
  // Back on the customer page, whose groups came after the user had left: they must not have
  // opened a picker. Asking afresh must still open one.
  await back(app)
  expect(await pickers.count()).toBe(0)
  await choose(app, '移至公海')
  await pickers.waitFor()
})

test('who takes back the tap on a reminder whose page is slow can tap the next one, and still finds both', async () => {
  const app = await openApp({ at: 'pages/news/list/list?type=fs&title=记账' })
  const arrive = await delayCode(app, /views-.*js/)
  for (const text of ['新增了一笔收入', '登记了一笔支出']) {
    // The second tap is possible only because the first wait was lifted. Neither tap may use up
    // its reminder: once the code has arrived both rows must still be there, and the first must
    // still open its page.
    await row(app, text).click()
    await liftCover(app)
  }
  await arrive()
  await arrive()
  await app.settled()
  await row(app, '登记了一笔支出').waitFor()
  await row(app, '新增了一笔收入').click()
  await isAt(app, 'fs/incomedaily/views/views')
})

test('who has gone on to another page waits no longer for the one before', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  const cover = app.page.locator('#app > .wait')
  const arrive = await delayCode(app, /views-.*js/)
  await row(app, '服务收入').click()
  await cover.waitFor()
  await hurryTo(app, 'pages/addresslist/personinfo/personinfo?id=2')
  // Awaited before the code arrives, which shows that moving on ended the wait and not the
  // arrival.
  await cover.waitFor({ state: 'detached' })
  await arrive()
  await isAt(app, 'addresslist/personinfo/personinfo')

  const gallery = await delayCode(app, /gallery-.*js/)
  await tap(app, '查看头像')
  await cover.waitFor()
  await hurryTo(app, 'pages/fs/incomedaily/list/list')
  await gallery()
  await cover.waitFor({ state: 'detached' })
  expect(await app.page.getByRole('dialog').count()).toBe(0)
})

test('who has published and no longer waits for the work tab keeps what he writes next', async () => {
  const app = await openApp({ at: 'pages/oa/create/create' })
  // `content` is declared further down. That works because `write` is first called after that line
  // has run.
  const write = async (text: string) => {
    await tap(app, '分享')
    await content.fill(text)
  }
  const content = top(app).getByPlaceholder('分享内容')
  const arrive = await delayCode(app, /list-.*js/)
  await write('新的打印机到了')
  await tap(app, '确定')
  await said(app, '提交成功')
  // The post is already sent at this point and just the change to the work tab is outstanding.
  // Lifting the cover gives that up, so the late code must neither leave the page nor empty the
  // box with the second text.
  await liftCover(app)
  await isAt(app, 'oa/create/create')
  await write('纸也到了')
  await arrive()
  expect(await content.inputValue()).toBe('纸也到了')
})

test('a picker or a question that was called off stays away until it is asked for again', async () => {
  const app = await openApp()
  const { page, service } = app
  const opened = page.getByRole('dialog').or(page.getByRole('alertdialog'))
  const code = await delayCode(app, /(DatePicker|gallery).*js/)
  // Each entry gives a page, the way to open something there, and a function that returns the
  // release for what the opening waits for. Entries that wait for code share the one delay set up
  // above, while the others hold a call anew.
  for (const [at, open, answer] of [
    ['crm/clue/create/create', () => tap(app, /^线索来源/), () => service.hold('Category/List')],
    ['oa/create/task/task', () => tap(app, /^完成时间/), () => code],
    ['addresslist/personinfo/personinfo?id=2', () => tap(app, '查看头像'), () => code],
    ['crm/clue/views/views?id=1', () => tap(app, /^跟进状态/), () => service.hold('Category/List')],
    ['crm/customer/views/views?id=1', () => choose(app, '移至公海'), () => service.hold('SeaManagement/list')],
    ['crm/customer/views/views?id=1', () => choose(app, '转移负责人'), () => service.hold('checkPartake')],
    ['news/list/list?type=fs&title=记账', () => tap(app, '选择类型'), () => service.hold('Enums/List')],
    ['apv/detail/detail?id=2', () => choose(app, '换审批人'), () => service.hold('ApproverPerson')],
    ['fs/incomedaily/views/views?id=2', () => tap(app, '审核'), () => service.hold('incomedaily/views')],
    ['fs/incomedaily/views/views?id=3', () => choose(app, '作废'), () => service.hold('incomedaily/views')],
  ] as const) {
    await go(app, `pages/${at}`)
    // Called before `open`, so that the hold is there when the call goes out.
    const arrive = answer()
    await open()
    await liftCover(app)
    await arrive()
    await app.settled()
    expect(await opened.count(), at).toBe(0)
    // Nothing is held this time. Opening now shows that the zero count above came from calling off
    // and not from a button that does nothing.
    await open()
    await opened.waitFor()
    await page.goBack()
    await opened.waitFor({ state: 'detached' })
  }
})

test('whoever has called something off is not told that it failed', async () => {
  const app = await openApp()
  const { page } = app
  const refusal = { status: 503, json: { message: '服务器繁忙' } }
  for (const [at, open, asked, fail] of [
    ['crm/clue/create/create', () => tap(app, /^线索来源/), /Category\/List/, (late) => late.fulfill(refusal)],
    ['crm/customer/views/views?id=1', () => choose(app, '转移负责人'), /checkPartake/, (late) => late.fulfill(refusal)],
    ['apv/detail/detail?id=2', () => choose(app, '换审批人'), /ApproverPerson/, (late) => late.fulfill(refusal)],
    ['fs/incomedaily/list/list', () => tap(app, '新建'), /create-.*js/, (late) => late.abort()],
  ] satisfies [string, () => Promise<unknown>, RegExp, (late: Route) => Promise<unknown>][]) {
    await go(app, `pages/${at}`)
    // The handler is the promise's own resolve function, so the request stays unanswered until
    // `fail` fulfils or aborts it. Only one request is caught.
    const request = new Promise<Route>((arrive) => void bend(app, asked, arrive, { times: 1 }))
    await open()
    await liftCover(app)
    await fail(await request)
    await app.settled()
    // Comparing the texts and not a count makes a failure show the message that appeared; `at`
    // names the page.
    expect(await page.getByRole('alert').or(page.getByRole('alertdialog')).allInnerTexts(), at).toEqual([])
  }
})

test('who leaves before a question has come is told what was not done without its answer', async () => {
  const app = await openApp()
  // Six are wanted and one is usable, which gives the service's answer a warning to ask about.
  const warned = { json: { warningdata: [{ goodsname: 'A4纸', quantity: 6, usablequantity: 1 }] } }
  async function review() {
    await tap(app, '审核')
    await agree(app, '确定审核该单据？')
  }
  // For the two sales pages the late answer is a warning. For the draft the call goes on to the
  // service, so the saving is done and only the publishing is left out, as the message says.
  for (const [at, send, asked, answer, told] of [
    [
      'psi/sales/edit/edit?id=1',
      () => tap(app, '保存'),
      /sales\/edit$/i,
      (late) => late.fulfill(warned),
      '销售单有预警，未保存',
    ],
    ['psi/sales/views/views?id=1', review, /WarningExamine/, (late) => late.fulfill(warned), '销售单有预警，未审核'],
    [
      'fs/draftbox/edit/edit?id=1',
      () => tap(app, '发布'),
      /DraftEdit$/,
      (late) => late.continue(),
      '挂单已保存，未发布',
    ],
  ] satisfies [string, () => Promise<unknown>, RegExp, (late: Route) => Promise<unknown>, string][]) {
    await go(app, `pages/${at}`)
    const request = new Promise<Route>((arrive) => void bend(app, asked, arrive, { times: 1 }))
    await send()
    const late = await request
    await leaveEarly(app)
    await answer(late)
    await said(app, told)
  }
})

test('neither a scan nor a share opens anything for who has gone on or taken it back', async () => {
  const app = await openApp({ phone: { scan: 'demo1nvl' } })
  const { page, service } = app
  const during = async (call: string, button: string, leave: () => Promise<unknown>) => {
    const answer = service.hold(call)
    await tap(app, button)
    // The cover shows that the call is under way; leaving before that would test nothing.
    await page.locator('#app > .wait').waitFor()
    await leave()
    answer()
    await app.settled()
  }
  await during('ScanCodeRemind', '扫码', () => hurryTo(app, 'pages/sys/netDisk/files/files'))
  await isAt(app, 'sys/netDisk/files/files')
  await tap(app, '多选')
  await top(app).getByText('财务').click()
  await during('netdiskshare/check', '外链', () => liftCover(app))
  await page.goBack() // ends the choice, not a drawer
  // The button is offered again only if going back ended the choice, so no drawer can have opened
  // and taken that step for itself.
  await tap(app, '多选')
})

test('a reading that fails takes nothing away', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=2' })
  const reason = app.page.getByPlaceholder('请输入驳回原因')
  const retry = top(app).getByRole('button', { name: /点击重试/ })
  await tap(app, '驳回')
  await reason.pressSequentially('发票抬头不符')
  app.service.lose('incomedaily/views')
  await comeBack(app)
  await app.page.goBack() // closes the box, and the text stays in it
  await retry.click()
  await app.settled()
  expect(await retry.count()).toBe(0)
  await tap(app, '驳回')
  expect(await reason.inputValue()).toBe('发票抬头不符')
  app.service.lose('incomedaily/views')
  await comeBack(app)
  await retry.waitFor()
  // The loss above was used up by `comeBack`. Sending has to read the record first, and with that
  // reading lost as well no rejection may go out, while the typed reason stays.
  app.service.lose('incomedaily/views')
  await tap(app, '发送')
  await said(app, '请求失败')
  expect(sentTo(app, 'rejecthandle')).toEqual([])
  await tap(app, '驳回')
  expect(await reason.inputValue()).toBe('发票抬头不符')
  await tap(app, '发送')
  await said(app, '驳回成功')
})
