/*
 * Publishes posts of several kinds through the real forms, then signs in as other people to see
 * who receives them and what can be done with them. The first test is one long story: each post
 * carries a mark from 甲 to 己, and the later parts depend on those posts and on the order in which
 * they were published. Requests are compared field by field with what the app last sent, while the
 * cards are read from the screen. The other two tests stand alone: one narrows a person's rights
 * and reads the tabs and buttons that remain, the other reopens date pickers after a later day has
 * been taken.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { choose, go, lastTo, pickIn, refused, said, sheet, tap, top, wireTo } from '../steps'
import { card, cardTexts, choosePeople, openCard, owner, sendReply, shows } from './steps'
import { tick, toTab, workTab, write, 王磊, 陈静 } from './steps'

/**
 * The kind is clicked inside the create page itself, found by its data-page. The wait for 确定 then
 * keeps the next step from running before the form is there.
 */
async function start(app: App, kind: string) {
  await tap(app, '新建')
  await app.page.locator('[data-page="pages/oa/create/create"]').getByRole('button', { name: kind }).click()
  await top(app).getByRole('button', { name: '确定' }).waitFor()
}
/** So late it is in the app. */
const clockAt = ({ page }: App, time: string) => page.clock.setSystemTime(new Date(`${time}:00+08:00`))
/**
 * The body names only what differs from three empty fields. It is spread last, so 乙 can replace
 * the empty SendRangeStaff with '2'. A field that the app sends but that is not listed here fails
 * the comparison.
 */
async function publish(app: App, text: string, body: object) {
  await tap(app, '确定')
  await card(app, text).waitFor()
  await lastTo(app, 'oa/create').toEqual({ SendRangeStaff: '', SendRangeDepartment: '', Files: '', ...body })
}

test('each kind is published and reaches only its range; work is confirmed and scored, a receipt given', async () => {
  const app = await openApp({ at: workTab })

  await start(app, '分享')
  await refused(app, '请填写分享内容', '确定')
  await write(app, '分享内容', '甲：新的打印机到了')
  await choosePeople(app, '回执', '陈静')
  // Ids go out as text here. The report below is written out separately because it sends the
  // number 2 and no ExecutorDepartment, and toEqual tells 2 from '2'.
  const toChen = { ExecutorStaff: '2', ExecutorDepartment: '' }
  await publish(app, '甲：', { ...toChen, Remarks: '甲：新的打印机到了', type: 0, IsReceipt: true })

  await start(app, '公告')
  await refused(app, '请填写公示标题', '确定')
  await write(app, '请输入公告标题', '乙：停电通知')
  await write(app, '公告内容', '周六停电')
  await refused(app, '请选择公示时间', '确定')
  await pickIn(app, '公示期', '自定义')
  await shows(app, '2026-05-12')
  // One week counts from the day shown just before: 2026-05-12 and seven days give the 2026-05-19
  // expected as EndTime.
  await pickIn(app, '公示期', '1周')
  await choosePeople(app, '回执', '陈静')
  await choosePeople(app, '公示范围', '陈静')
  await publish(app, '乙：', {
    ...{ ...toChen, SendRangeStaff: '2', IsReceipt: '', type: '4' },
    ...{ Title: '乙：停电通知', Remarks: '周六停电', EndTime: '2026-05-19' },
  })

  await start(app, '报告')
  await write(app, '今日工作总结', '丙：见了三家客户')
  // The summary was typed before this switch and is still expected in the body, so changing to the
  // weekly form must keep it.
  await toTab(app, '周报')
  await refused(app, '请填写下周工作内容', '确定')
  await write(app, '下周工作总结', '再见三家')
  await write(app, '工作心得体会', '早约')
  await refused(app, '请选择执行人', '确定')
  await pickIn(app, '点评人', '陈静')
  await tap(app, /^时间/)
  // A tap on one day takes its whole week, Monday the 4th to Sunday the 10th. The 13th lies after
  // today, the 12th, so it is refused and the week chosen before stays.
  await tap(app, '5月10日')
  await tap(app, '5月13日')
  await said(app, '超出范围')
  await tap(app, '确定')
  await shows(app, '2026/05/04~2026/05/10')
  await publish(app, '丙：', {
    ...{ Summary: '丙：见了三家客户', Plan: '再见三家', Remarks: '早约', ExecutorStaff: 2 },
    ...{ ReportType: '周报告', FinishTime: '2026年05月04日', type: 1 },
  })

  await start(app, '任务')
  await write(app, '请输入任务标题', '丁：对账')
  await write(app, '任务内容', '对四月的账')
  await choosePeople(app, '执行人', '陈静')
  await tap(app, /^提醒/)
  // Ticked in one order, shown and sent in the other: the result does not follow the order of the
  // ticks.
  await tick(app, '提前15分钟', '准时')
  await shows(app, '准时、提前15分钟')
  await shows(app, '2026-05-12 11:00')
  // Three minutes past the proposed 11:00, an end time that nobody has touched has to move on to
  // 12:00, and that is what gets sent.
  await clockAt(app, '2026-05-12T11:03')
  await shows(app, '2026-05-12 12:00')
  await publish(app, '丁：', {
    ...{ ...toChen, Title: '丁：对账', Remarks: '对四月的账', EndTime: '2026-05-12 12:00' },
    ...{ type: 2, RemindTime: ['准时', '提前15分钟'] },
  })

  await start(app, '指令')
  await tap(app, /^完成时间.*12:00$/)
  await tap(app, '下一步')
  // A dispatched click needs no visible spot on the screen, so the hour can be chosen wherever the
  // wheel stands.
  await sheet(app).getByText('15时').dispatchEvent('click')
  await tap(app, '确定')
  // Here the time was picked by hand. Although 15:00 has passed by now, it must be sent unchanged,
  // unlike the untouched time of 丁.
  await clockAt(app, '2026-05-12T15:03')
  await write(app, '请填写指令内容', '戊：换锁')
  await refused(app, '请选择执行人', '确定')
  await choosePeople(app, '执行人', '陈静')
  await publish(app, '戊：', { ExecutorStaff: '2', EndTime: '2026-05-12 15:00', Remarks: '戊：换锁', Type: '3' })

  // from its own list, a form goes back there
  await go(app, 'pages/oa/list/schedule/schedule')
  await tap(app, '新建')
  await write(app, '日程内容', '己：聚餐')
  await choosePeople(app, '参与人', '陈静')
  // Past midnight the proposed end follows to the new day: 23:59 on the 13th.
  await clockAt(app, '2026-05-13T00:03')
  await shows(app, '2026-05-13 23:59')
  await publish(app, '己：', { Remarks: '己：聚餐', SendRangeStaff: '2', FinishTime: '2026-05-13 23:59', type: 5 })
  expect(await top(app).getAttribute('data-page')).toBe('pages/oa/list/schedule/schedule')

  // Takes the one character before "：" from each card and joins them in the order of the screen.
  // Cards without a mark add nothing, so '' means that none of these posts is listed.
  const marks = async () => (await cardTexts(app)).flatMap((text) => /[甲乙丙丁戊己](?=：)/.exec(text) ?? []).join('')
  await become(app, 王磊, workTab)
  // An older card has to be there first, or the empty result below could come from a list that has
  // not loaded yet.
  await card(app, '新品陈列方案').waitFor()
  expect(await marks()).toBe('')
  await become(app, 陈静, workTab)
  await expect.poll(marks).toBe('己戊丁丙乙甲')

  // while the placeholder covers the button, the driver would scroll sideways for it, and so change the tab
  await card(app, '甲：').locator('.skeleton').waitFor({ state: 'detached' })
  await card(app, '甲：').getByRole('button', { name: '立即回执' }).click()
  await card(app, '甲：').getByText('分享-已回执').waitFor()
  await toTab(app, '公告')
  await card(app, '乙：').getByText('立即回执').waitFor()
  await toTab(app, '全部')
  await openCard(app, '乙：')
  await shows(app, '回执(0/1)')
  await tap(app, '立即回执')
  await shows(app, '回执(1/1)')
  await shows(app, '需1人回执，已回执1人')
  await tap(app, '返回')
  // The receipt was given on the detail page, so the lists behind it must learn of it, also after
  // changing tabs and coming back.
  for (const tab of ['全部', '公告', '全部']) {
    await toTab(app, tab)
    await card(app, '乙：').getByText('公告-已回执').waitFor()
  }

  const plain = { Id: expect.any(Number), ReplyId: 0, Remarks: '', Files: '' }
  // Rating sends the range fields along, empty, whereas confirming 丁 sends only the fields of
  // `plain`.
  const comment = { ...plain, ActionType: 11, SendRangeStaff: '', SendRangeDepartment: '' }
  await openCard(app, '丙：')
  await tap(app, '点评')
  await tap(app, '发送')
  await said(app, '请选择评价')
  await pickIn(app, '评价', '良好')
  await sendReply(app)
  await shows(app, '报告-已点评')
  await lastTo(app, 'oa/reply').toEqual({ ...comment, Score: 2 })
  await tap(app, '返回')

  await openCard(app, '丁：')
  await tap(app, '确认')
  await shows(app, '确认并回复')
  await sendReply(app)
  await shows(app, '任务-已完成')
  await lastTo(app, 'oa/reply').toEqual({ ...plain, ActionType: 8 })
  await go(app, 'pages/oa/my/myreceipt/myreceipt')
  await expect.poll(marks).toBe('乙甲')

  await become(app, owner, workTab)
  await openCard(app, '丁：')
  await tap(app, '点评')
  await choosePeople(app, '执行人', '陈静')
  await tap(app, /^评价/)
  // Cancelling the sheet leaves the rating that was already set: 优秀 is shown and Score 1 is sent,
  // against 2 for 良好 above.
  await sheet(app).getByRole('button', { name: '取消' }).click()
  await sendReply(app)
  await shows(app, '【点评陈静：优秀】')
  await lastTo(app, 'oa/reply').toEqual({ ...comment, Score: 1, StaffId: ['2'] })
  await tap(app, '返回')

  await openCard(app, '戊：')
  await choose(app, '取消指令')
  await tap(app, '确定')
  await shows(app, '指令-已取消')
  await choose(app, '删除')
  await tap(app, '确定')
  await expect.poll(marks).toBe('己丁丙乙甲')
  // Exactly one call to delete: cancelling the directive beforehand must not have sent one.
  expect(wireTo(app, 'oa/delete')).toEqual([{ ids: expect.any(String) }])
})

test('the hub, the menus and the lists offer only what the user has the right to', async () => {
  const app = await openApp({ at: workTab })
  await card(app, '新品陈列方案').waitFor()
  // Reads the label of each control, or its text where it has none, joined by commas in the order
  // of the page.
  const names = async (role: 'tab' | 'button') => {
    const all = await top(app).getByRole(role).all()
    return (await Promise.all(all.map(async (one) => (await one.getAttribute('aria-label')) ?? one.innerText()))).join()
  }
  // A right without an action covers viewing and creating, as with 任务. 日程 can only be viewed, so
  // its list has no 新建, and 公告 can only be created, so it shows on the create page but gets no
  // tab.
  const rights = ['办公协同.任务', '办公协同.日程.查看', '办公协同.公告.新建', '投票.投票管理.查看']
  app.service.companies[0].people.get(王磊).rights = rights
  await become(app, 王磊, workTab)
  await expect.poll(() => names('tab')).toBe('全部,日程,任务')
  for (const [page, buttons] of [
    ['pages/oa/create/create', /^返回,任务,公告$/],
    ['pages/oa/oaNavIndex/oaNavIndex', /^返回,任务,新建任务,日程,我的回执/],
    ['pages/oa/list/task/task', /^返回,筛选,新建/],
    ['pages/oa/list/schedule/schedule', /^返回,筛选(?!,新建)/],
    ['pages/ballot/ballotNavIndex/ballotNavIndex', /^返回,全部投票,我发起的投票/],
  ] as const) {
    await go(app, page)
    await expect.poll(() => names('button')).toMatch(buttons)
  }
})

test('the earliest time of a picker stays where it was after a later one has been picked', async () => {
  const app = await openApp({ at: workTab })
  await card(app, '新品陈列方案').waitFor()
  // Columns count from 0: the third holds the days, the fourth the hours.
  const wheel = (position: number) => sheet(app).locator('.van-picker-column').nth(position).getByRole('option')
  const turnTo = (day: string) => wheel(2).getByText(day).dispatchEvent('click')
  // `day` and `hour` are the first options that each picker must still offer after the 20th was
  // taken. Entries without an hour are pickers of a date alone.
  for (const { page, limit, label, day, hour } of [
    { page: 'oa/create/announce/announce', limit: '公示期', label: '自定义时间', day: '12日' },
    { page: 'ballot/create/create', limit: '截止时间', label: '自定义时间', day: '13日' },
    { page: 'oa/create/directive/directive', label: '完成时间', day: '12日', hour: '11时' },
    { page: 'oa/create/schedule/schedule', label: '时间', day: '12日', hour: '10时' },
  ]) {
    await go(app, `pages/${page}`)
    if (limit) await pickIn(app, limit, '自定义')
    await tap(app, new RegExp(`^${label}`))
    await turnTo('20日')
    if (hour) await tap(app, '下一步')
    await tap(app, '确定')
    // The pattern asks for the 20th in the field, so the picker is reopened only once the choice
    // has been taken over.
    await tap(app, new RegExp(`^${label}.*2026-05-20`))
    expect(await wheel(2).first().innerText()).toBe(day)
    if (!hour) continue
    // The earliest hour belongs to the earliest day, so the wheel is turned back to that day
    // before the hours are read.
    await turnTo(day)
    await toTab(app, '时间')
    expect(await wheel(3).first().innerText()).toBe(hour)
  }
})
