/*
 * Plays clocking in and out with a phone whose network, Wi-Fi and position the tests dictate. Two
 * clocks matter: the service's, which decides the day and whether a sign is late, and the page's,
 * by which positions and agreements grow old and searches end. The tests change one of them or the
 * phone's state, hold back, refuse or lose an answer, and then compare the screen with the sign
 * requests the service has recorded. Besides signing by hand they cover the express clock-in,
 * appeals against missed signs, and the analysis of a whole staff.
 */
import { expect, test } from 'vitest'
import type { ToldPhone } from '../../../src/platform/told'
import { become, now, openApp, type App } from '../app'
import {
  agree,
  back,
  bend,
  comeBack,
  delayAnswer,
  go,
  hurryTo,
  isAt,
  lastTo,
  leaveEarly,
  leftThePhone,
  lookAway,
  said,
  sees,
  setSeen,
  sheet,
  tap,
  tellPhone,
  top,
  wireTo,
} from '../steps'

const clockIn = 'pages/hr/clockIn/clockIn'
/** She works from 09:00 to 18:00, at the office; he has two shifts at the warehouse. */
const [saleswoman, storekeeper] = ['13800000004', '13800000007']
/**
 * The two places lie some eleven kilometres apart, so `far` is out of range and leads to the
 * question whether to force the sign.
 */
const office = { latitude: 30.27815, longitude: 120.12566, address: '文三路478号' }
const far = { latitude: 30.2, longitude: 120.2, address: '江南大道588号' }
/**
 * Satisfies both ways of signing, the company's Wi-Fi and the office's position; tests take away
 * or replace what they don't want.
 */
const onWifi: ToldPhone = {
  ...{ system: 'android', deviceId: 'phone-1', network: 'wifi' },
  ...{ wifi: { name: 'CG-5G', mac: 'A4:56:02:7C:1E:10' }, place: office },
}

/** Only the service's clock moves: the phone's stays wrong. */
function setServiceTime({ service }: App, time: string) {
  // A bare time such as '18:10:00' is taken on 2026-05-12, a string with a T as it stands, both at
  // +08:00. The service's clock then stands still at that moment until the next call.
  service.companies[0].world.now = () => new Date(`${time.includes('T') ? time : `2026-05-12T${time}`}+08:00`)
}
/**
 * Holds the sign requests alone. The checks that go before them, CheckWIFI and CheckGPS, have to
 * be looked up by their own routes.
 */
const signs = (app: App) => wireTo(app, 'WAPSign')
async function tapTile(app: App, name: RegExp) {
  await top(app).getByRole('region', { name: '月度统计' }).getByRole('button', { name }).click()
}

test('late in by Wi-Fi; out by position, first forced from afar, then again at the office', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  await sees(app, '已进入WIFI考勤范围：澄屿办公室')
  await sees(app, '文三路478号')
  await top(app).getByRole('button', { name: '1 迟到' }).waitFor()
  // what can still be signed is not missing yet
  await tap(app, /^下班 18:00/)
  await sees(app, '打卡方式')
  expect(await top(app).innerText()).not.toContain('缺卡')
  await tap(app, '返回')
  await app.settled()
  const slow = await delayAnswer(app, 'toDaysRecord')
  await lookAway(app, 60)
  await tap(app, '签到') // the Wi-Fi counts, not the position of a minute ago
  await sees(app, '签到成功')
  // The answer for the day held since before the sign arrives after it. It must not put the screen
  // back to the state without a sign.
  slow.go()
  const sign = { Id: 4023230, IP: '', UUID: 'phone-1' }
  // By Wi-Fi the coordinates are the number 0 and the address joins the name of the Wi-Fi's place
  // to the street. By position, further down, they are texts and MAC is empty.
  expect(signs(app)).toEqual([
    { ...sign, IsSign: true, MAC: onWifi.wifi!.mac, Lat: 0, Lng: 0, Address: '澄屿办公室/文三路478号' },
  ])
  await top(app).getByRole('button', { name: '消迟到' }).waitFor()
  await top(app).getByRole('button', { name: '2 迟到' }).waitFor()

  await tellPhone(app, { network: 'cellular', place: far })
  setServiceTime(app, '18:10:00')
  await comeBack(app)
  await sees(app, /^18:1/)
  await sees(app, '未连接WIFI')
  await sees(app, '江南大道588号')
  await tap(app, '签退')
  // She signed in at 10:00 for a shift that starts at 09:00, so leaving is free only from 18:30
  // and 18:10 still counts as early. This question comes before the one about the place.
  await sees(app, '您上班晚到了，18:30前签退将记早退。')
  await tap(app, '确定')
  await sees(app, '当前GPS不在打卡范围内，是否强制打卡？')
  await tap(app, '确定')
  await sees(app, '签退成功')
  expect(signs(app)[1]).toEqual({
    ...sign,
    IsSign: false,
    MAC: '',
    Lat: '30.2',
    Lng: '120.2',
    Address: '江南大道588号',
  })
  await top(app).getByRole('button', { name: '消异常' }).waitFor()

  // Past 18:30 and back in range, so neither warning applies and the second sign-out replaces the
  // forced one.
  setServiceTime(app, '18:40:00')
  await tellPhone(app, { place: office })
  await sees(app, '文三路478号')
  await tap(app, '重签')
  await tap(app, '确定')
  await sees(app, '18:40签退')
  // The pattern is anchored at both ends, so texts like 18:40签退 don't count. Nothing is left to
  // sign or to appeal.
  expect(
    await top(app)
      .getByRole('button', { name: /^(重签|签退|消异常)$/ })
      .count(),
  ).toBe(0)
})

test('nothing is signed without network, position or device id, and each says why', async () => {
  // The obstacles are removed one after another, and each tap meets the next: position, network,
  // an answer that doesn't come, and last the missing device id.
  const app = await openApp({ as: saleswoman, at: clockIn, phone: { system: 'ios', deviceId: '', noPlace: 'refused' } })
  await sees(app, '暂不支持iOS设备WIFI打卡')
  await sees(app, '未获得定位权限')
  await tap(app, '签到')
  await agree(app, '未获得定位权限，请在设置中允许定位')
  await tellPhone(app, { place: office, network: 'none' })
  await sees(app, '无网络')
  await tap(app, '签到')
  await agree(app, '无网络')
  await tellPhone(app, { network: 'cellular' })
  await sees(app, '文三路478号')
  await bend(app, '**/toDaysRecord', () => {}, { times: 1 }) // never answers
  // Registered before the tap, as a request that has already gone out would be missed.
  const asked = app.page.waitForRequest('**/toDaysRecord')
  await tap(app, '签到')
  await asked
  // Runs the page's timers for a minute without waiting in real time, which lets the request run
  // into its timeout.
  await app.page.clock.runFor(60_000)
  await agree(app, '请求超时')
  await tap(app, '签到')
  await sees(app, 'UUID获取失败')
  expect(signs(app)).toEqual([])
})

/** She taps before the phone knows where it is. */
async function signTooSoon(app: App) {
  // Returns while the sign is still waiting. What becomes of it depends on what the test tells the
  // phone next.
  await tap(app, '签到')
  await app.page.getByRole('status').getByText('GPS正在定位，请稍等...').waitFor()
}
/**
 * Moves the page's clock without firing its timers, as on a phone that sleeps. The service's time
 * stays put. Parts of a minute work too: 0.6 is 36 seconds.
 */
const sleep = async ({ page }: App, minutes: number) =>
  page.clock.setSystemTime((await page.evaluate(() => Date.now())) + minutes * 60_000)
/**
 * The Wi-Fi's data remain in the object, but the network is cellular, so only the missing position
 * counts at first. Telling just `network: 'wifi'` is enough to bring the Wi-Fi back.
 */
const unplaced: ToldPhone = { ...onWifi, network: 'cellular', place: undefined }

// The second column is what the phone learns while the sign waits, the third the part of the
// request that must follow from it.
test.each<[string, ToldPhone, object]>([
  ['a position', { place: office }, { MAC: '', Lat: '30.27815', Address: '文三路478号' }],
  ['the Wi-Fi of the company', { network: 'wifi' }, { MAC: onWifi.wifi!.mac, Lat: 0 }],
])('a sign waits for %s, and is made as soon as that is found', async (_, found, sign) => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: unplaced })
  await signTooSoon(app)
  app.service.refuse('toDaysRecord', '系统繁忙') // the shifts that are shown are enough
  await tellPhone(app, found)
  await said(app, '签到成功')
  expect(signs(app)).toMatchObject([sign])
})

test('who leaves the page before the sign is sent reads that none was made, and afterwards how it went', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: unplaced })
  const { page } = app
  // Gives the phone the very thing the sign was waiting for, lets three seconds pass and expects
  // neither a request nor an alert. The position is taken away at the end, so that the next sign
  // has to wait again.
  const nothingCame = async () => {
    await tellPhone(app, { place: office })
    await page.clock.runFor(3000)
    await app.settled()
    expect([signs(app), await page.getByRole('alert').count()]).toEqual([[], 0])
    await tellPhone(app, { place: undefined })
  }
  await signTooSoon(app)
  await leaveEarly(app)
  await isAt(app, 'news/news')
  await said(app, '本次未签到')
  await nothingCame()

  await go(app, clockIn)
  await signTooSoon(app)
  // A minute of sleep outlasts the wait. The sign is given up with a message, and a position that
  // turns up later must not revive it.
  await sleep(app, 1)
  await agree(app, '暂时无法定位')
  await nothingCame()

  await tellPhone(app, { place: office })
  await sees(app, '文三路478号')
  // Leaves the page while the service has already answered `call` but the answer is still held
  // back. The returned function delivers it, so the caller decides what to check before that.
  async function leaveDuring(call: string) {
    const answer = await delayAnswer(app, call)
    await tap(app, '签到')
    await answer.given
    await leaveEarly(app)
    await isAt(app, 'news/news')
    return answer.go
  }
  // Leaving during the check still prevents the sign: nothing was sent, and the late answer must
  // not send it.
  const check = await leaveDuring('CheckGPS')
  await said(app, '本次未签到')
  check()
  await nothingCame()

  await tellPhone(app, { place: office })
  await go(app, clockIn)
  app.service.refuse('WAPSign', '考勤已锁定')
  // Once the sign itself is on its way it can't be called back. She learns how it went on the page
  // she has moved to, be it a refusal or a success.
  const refusal = await leaveDuring('WAPSign')
  refusal()
  await agree(app, '考勤已锁定')
  await go(app, clockIn)
  const sign = await leaveDuring('WAPSign')
  sign()
  await said(app, '签到成功')
})

test('an answer may take long: the sign tells where the phone is now, and who has agreed is not asked again for a minute', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: { ...unplaced, place: far } })
  await sees(app, '江南大道588号')
  // The phone loses its position after having shown one, so the check starts from the last known
  // place, which is out of range.
  await tellPhone(app, { place: undefined })
  const slow = await delayAnswer(app, 'CheckGPS')
  await tap(app, '签到')
  await slow.given
  await sleep(app, 0.6)
  slow.go()
  await sees(app, '当前GPS不在打卡范围内，是否强制打卡？')
  expect(wireTo(app, 'CheckGPS')).toHaveLength(1)
  // The question stays open for fifty minutes while she reaches the office. The sign carries the
  // place known when she agrees, not the one that was checked.
  await tellPhone(app, { place: office })
  await sleep(app, 50)
  await tap(app, '确定')
  await said(app, '签到成功')

  const check = await delayAnswer(app, 'CheckGPS')
  await tap(app, '签退')
  await agree(app, '早退时间，确定签退吗？')
  await check.given
  // The check was answered for the office, but by the time the answer arrives she is away from it,
  // so the question must come up all the same.
  await tellPhone(app, { place: far })
  await sleep(app, 2)
  check.go()
  await sees(app, '当前GPS不在打卡范围内，是否强制打卡？')
  await sleep(app, 2)
  const day = await delayAnswer(app, 'toDaysRecord')
  await tap(app, '确定')
  await day.given
  // With these two minutes the agreement is more than a minute old before the day has been read,
  // so the same question is put a second time instead of signing on the old consent.
  await sleep(app, 2) // he unlocks the phone at home
  day.go()
  await agree(app, '当前GPS不在打卡范围内，是否强制打卡？')
  await said(app, '签退成功')
  expect(signs(app)).toMatchObject([{ Address: '文三路478号' }, { Address: '江南大道588号' }])
})

test('away from work, or after two minutes, a newer position is looked for; where none can be found, one from the last half hour counts', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: { ...unplaced, place: office } })
  await sees(app, '文三路478号')
  await tellPhone(app, { place: undefined })
  // At 31 minutes the last position is beyond the half hour. The search goes on for up to twenty
  // seconds and ends without a sign.
  await sleep(app, 31)
  await signTooSoon(app)
  await app.page.clock.runFor(20_000)
  await agree(app, '暂时无法定位')

  await tellPhone(app, { place: office })
  await sees(app, '文三路478号')
  await back(app)
  await tellPhone(app, { place: undefined, network: 'none' }) // in the lift
  await go(app, clockIn)
  await sees(app, '无网络')
  await tellPhone(app, { network: 'cellular' })
  // At 29 minutes the old position is still good as a last resort: twenty seconds of searching
  // bring nothing newer, and the sign is made with it.
  await sleep(app, 29)
  await signTooSoon(app)
  await app.page.clock.runFor(20_000)
  await said(app, '签到成功')

  await tellPhone(app, { place: far }) // at the bus stop
  await sees(app, '江南大道588号')
  await back(app)
  await tellPhone(app, { place: undefined })
  // Only 36 seconds old, but out of range, so a newer position is looked for and the one at the
  // office is used.
  await sleep(app, 0.6)
  await go(app, clockIn)
  await tap(app, '签退')
  await agree(app, '早退时间，确定签退吗？')
  await app.page.getByRole('status').getByText('GPS正在定位，请稍等...').waitFor()
  await tellPhone(app, { place: office })
  await said(app, '签退成功')

  await tellPhone(app, { place: undefined }) // from the door to the desk
  // Just as old as the position before, but at work and below two minutes, so it is used without a
  // search.
  await sleep(app, 0.6)
  await tap(app, '重签')
  await agree(app, '是否重签？')
  await tellPhone(app, { place: far }) // too late: the position from the door is at work
  await said(app, '签退成功')

  await sees(app, '江南大道588号')
  await tellPhone(app, { place: undefined })
  await sleep(app, 1)
  await tap(app, '重签')
  await agree(app, '是否重签？')
  await app.page.getByRole('status').getByText('GPS正在定位，请稍等...').waitFor()
  // The search finds nothing, so the position at the bus stop counts after all and brings up the
  // question about the range.
  await app.page.clock.runFor(20_000)
  await agree(app, '当前GPS不在打卡范围内，是否强制打卡？')
  await tellPhone(app, { place: office }) // too late: who has agreed doesn't wait again
  await said(app, '签退成功')
  const atOffice = { Lat: '30.27815', Address: '文三路478号' }
  expect(signs(app)).toMatchObject([atOffice, atOffice, atOffice, { Address: '江南大道588号' }])
})

test('a foreign Wi-Fi is forced without trying the position, unless it has gone by then; a later shift closes the earlier', async () => {
  // The Wi-Fi that places the saleswoman at the office is a foreign one for him: his shifts are at
  // the warehouse, which has another address.
  const app = await openApp({ as: storekeeper, at: clockIn, phone: { ...onWifi, place: far } })
  await sees(app, '未进入WIFI考勤范围')
  await top(app).getByRole('region', { name: '班次2' }).getByRole('button', { name: '签到', exact: true }).click()
  await sees(app, '签到后上个时段的签退会被判断为缺卡，是否继续？')
  await tap(app, '确定')
  await sees(app, '当前WIFI非指定可打卡WIFI，是否强制打卡？')
  await tap(app, '确定')
  await sees(app, '签到成功')
  expect(wireTo(app, 'CheckGPS')).toEqual([])
  // Signing in for the second shift closes the first, and both of its signs turn into missed ones
  // that can be appealed.
  expect(await top(app).getByRole('region', { name: '班次1' }).locator('.link').allInnerTexts()).toEqual([
    '消缺卡',
    '消缺卡',
  ])

  await tellPhone(app, { place: undefined })
  await sleep(app, 0.6)
  await tap(app, '签退')
  await agree(app, '早退时间，确定签退吗？')
  await sees(app, '当前WIFI非指定可打卡WIFI，是否强制打卡？')
  // The question was about a Wi-Fi that is gone when he agrees, so the consent no longer fits. The
  // sign waits for a position instead and carries that, with no further question.
  await tellPhone(app, { network: 'cellular' }) // he switches the Wi-Fi off before he agrees
  await comeBack(app)
  await sees(app, '未连接WIFI')
  await tap(app, '确定')
  await app.page.getByRole('status').getByText('GPS正在定位，请稍等...').waitFor()
  await tellPhone(app, { place: office })
  await said(app, '签退成功')
  expect(signs(app)).toMatchObject([{ MAC: onWifi.wifi!.mac }, { Address: '文三路478号' }])
})

test('what was left open signs nothing on another day, and knows what was missed meanwhile', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  // The page learns of the new time on its return, so moving the service's clock alone would leave
  // the old day on the screen.
  async function openAt(time: string, shown: string) {
    setServiceTime(app, time)
    await comeBack(app)
    await sees(app, shown)
  }
  // Here the check is lost, before a sign was sent, so a plain failure is reported and tapping
  // again is right.
  app.service.lose('CheckWIFI')
  await tap(app, '签到')
  await agree(app, '请求失败')
  // the sign arrives, its answer doesn't
  await bend(app, '**/WAPSign', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await tap(app, '签到')
  // The outcome is open in this case, which the message has to say. Reading the day again then
  // shows that the sign was made.
  await agree(app, '没有收到结果，请核对签到时间')
  await sees(app, '10:00签到')

  await tap(app, '签退')
  await sees(app, '早退时间，确定签退吗？')
  // The question belongs to the 12th and is still open when the 13th appears. Agreeing to it must
  // not sign anything for the new day.
  await openAt('2026-05-13T08:40:00', '2026年5月13日 星期三')
  await tap(app, '确定')
  await agree(app, '本次未签退')
  await tap(app, '签到')
  await sees(app, '签到成功')
  expect(signs(app)).toMatchObject([
    { IsSign: true, Id: 4023230 },
    { IsSign: true, Id: 4023240 },
  ])

  await openAt('2026-05-14T17:00:00', '2026年5月14日 星期四')
  await tap(app, /^上班 09:00/)
  await sees(app, '打卡方式')
  expect(await top(app).innerText()).not.toContain('缺卡')
  // The details stay open past the end of the shift at 18:00. After the return they must offer the
  // appeal for a sign that could still be made at 17:00.
  await openAt('2026-05-14T18:05:00', '消缺卡')
  await tap(app, '消缺卡')
  await sees(app, '申请消除')
})

test('the day is read again before a sign: it may have been made on another phone, or the clock was wrong', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  await sees(app, '文三路478号')
  // The page believes it is 19:00 while the service still says 10:00, so the button offers to sign
  // out. The reading before the sign sets the clock right, and the sign-out is dropped.
  await app.page.clock.setSystemTime(new Date('2026-05-12T19:00:00+08:00'))
  await tap(app, '签退')
  await agree(app, '本次未签退')
  await sees(app, /^10:00/)
  const [company] = app.service.companies
  const onTheOther = { Id: 4023230, IsSign: true, UUID: 'phone-2', MAC: onWifi.wifi!.mac, Address: '澄屿办公室/' }
  // Made directly in the service as person 4, the saleswoman. It isn't among the requests of this
  // phone, so `signs` stays empty although the screen shows a sign at 10:00.
  company.call(company.people.get(4), 'POST hr/my/clockin/WAPSign', onTheOther)
  await tap(app, '签到')
  await sees(app, '10:00签到')
  expect(signs(app)).toEqual([])
})

test('a clock that has slept past midnight reads the new day, and the counts of its month', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  await sees(app, '2026年5月12日 星期二')
  await top(app).getByRole('button', { name: '月份 2026-05' }).waitFor()
  // The service is moved first, so that the page finds the new day when its own clock jumps and
  // makes it ask.
  setServiceTime(app, '2026-08-01T07:00:00')
  await app.page.clock.setSystemTime(new Date('2026-08-01T07:00:00+08:00'))
  await sees(app, '您今天无需打卡')
  await sees(app, '2026年8月1日 星期六')
  await comeBack(app)
  await top(app).getByRole('button', { name: '月份 2026-08' }).waitFor()

  await tap(app, '月份 2026-08')
  await sheet(app).getByRole('option', { name: '07月' }).click()
  await tap(app, '确定')
  await comeBack(app)
  // The analysis is read for May on opening, for August after the first return, for July when it
  // is picked, and for July once more after the second return: a month chosen by hand isn't
  // replaced by the current one.
  await expect
    .poll(() => wireTo(app, 'AttendanceAnalysis/list').map((asked) => asked?.Date))
    .toEqual(['2026-05', '2026-08', '2026-07', '2026-07'])
})

test('yesterday goes from the screen as soon as the network is back', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  await tap(app, '签到')
  await sees(app, '10:00签到')
  await app.context.setOffline(true)
  setServiceTime(app, '2026-05-13T08:40:00')
  await app.page.clock.setSystemTime(new Date('2026-05-13T08:40:00+08:00'))
  await sees(app, /^08:40/)
  // Without a network the new day can't be read, and the message takes the place of yesterday's
  // signs.
  await sees(app, '网络不给力，点击重试')
  // No tap follows: coming online is enough to make the page read again.
  await app.context.setOffline(false)
  await sees(app, '2026年5月13日 星期三')
  await tap(app, '签到')
  await sees(app, '08:40签到')

  // the former network never answers
  await bend(app, '**/toDaysRecord', () => {}, { times: 1 })
  setServiceTime(app, '2026-05-14T08:40:00')
  const asked = app.page.waitForRequest('**/toDaysRecord')
  await comeBack(app)
  await asked
  // The first request is still pending. The change of network has to start another one, or the
  // page would wait for an answer that doesn't come.
  await app.context.setOffline(true)
  await app.context.setOffline(false)
  await sees(app, '2026年5月14日 星期四')
})

test('phones also tell changes of the signal: only another network, or the first notice after a sleep, reads anew', async () => {
  const app = await openApp({ as: saleswoman, phone: onWifi })
  // Sends the browser's `online` event without any real change of network, which is how a mere
  // change of the signal looks to the page.
  const tellNetwork = () => app.page.evaluate(() => void dispatchEvent(new Event('online')))
  const reads = () => wireTo(app, 'toDaysRecord').length
  await app.settled()
  await tellNetwork()
  await app.settled()

  const { given, go: arrive } = await delayAnswer(app, 'toDaysRecord')
  await hurryTo(app, clockIn)
  await given
  const before = reads()
  // Three notices during a pending read must not start more: the count taken before them has to be
  // the same once the page is shown.
  for (let i = 0; i < 3; i++) await tellNetwork()
  arrive()
  await sees(app, '文三路478号')
  expect(reads()).toBe(before)

  // today's answer is lost while the phone wakes up
  app.service.lose('toDaysRecord')
  // The return makes the next notice count as the first after a sleep, so it reads anew although
  // the network is the same as before.
  await comeBack(app)
  await sees(app, '网络不给力，点击重试')
  await tellNetwork()
  await top(app).getByText('网络不给力，点击重试').waitFor({ state: 'detached' })
})

test('express clock-in rests while it is off, signs inside its window only, and goes on the next day', async () => {
  const app = await openApp({ as: saleswoman, at: 'pages/hr/clockIn/clockInSetting', phone: onWifi })
  const { page, service } = app
  const morning = page.getByRole('region', { name: '上班' })
  const reads = (route: string) => wireTo(app, route).length
  /** Returns to the app until a tick has run, and that many have got so far. */
  const tickUntil = (route: string, count: number) =>
    expect.poll(async () => (await comeBack(app), reads(route))).toBeGreaterThanOrEqual(count)
  await morning.waitFor()
  // At least two readings of the settings show that ticks do run on this page while both sides are
  // switched off.
  await tickUntil('MyClockInSetData', 2)

  service.refuse('ClockIn/ClockInSet', '暂不能修改')
  await morning.getByRole('radio', { name: /^极速打卡/ }).click()
  await sees(app, '暂不能修改')
  // The refused change is taken back, so 关闭 is checked again before the second attempt.
  await morning.getByRole('radio', { name: /^关闭/, checked: true }).waitFor()
  await morning.getByRole('radio', { name: /^极速打卡/ }).click()
  await tap(app, /^结束时间/)
  await tap(app, '上班后15分钟')
  await expect
    .poll(() => wireTo(app, 'ClockIn/ClockInSet').at(-1))
    .toMatchObject({ clockgo: '极速打卡', goend: '上班后15分钟' })

  await tickUntil('toDaysRecord', 2) // 10:00 is too late
  // With the end at fifteen minutes after 09:00 the window closes at 09:15. At 10:00 the ticks
  // read the day but don't even check the Wi-Fi.
  expect(reads('CheckWIFI')).toBe(0)

  setServiceTime(app, '2026-05-13T08:40:00')
  await tellPhone(app, { wifi: { name: '家', mac: '11:22:33:44:55:66' } })
  // A second check means that the tick with the first one has gone by. Being on the Wi-Fi at home
  // was looked at and led to no sign.
  await tickUntil('CheckWIFI', 2)
  expect(signs(app)).toEqual([])
  await tellPhone(app, onWifi)
  await tickUntil('WAPSign', 1)
  await expect.poll(() => leftThePhone(app)).toContainEqual(['notify', '打卡成功', undefined])
  // Two more readings of the day leave time for a second sign, yet there must be just the one.
  await tickUntil('toDaysRecord', reads('toDaysRecord') + 2)
  expect(signs(app)).toMatchObject([{ IsSign: true, Id: 4023240 }])
})

test('at noon the morning is signed out before the afternoon is signed in, for a latecomer twice', async () => {
  const wifi = { name: '仓库', mac: 'A4:56:02:7C:1E:20' }
  const app = await openApp({ as: storekeeper, at: clockIn, phone: { ...onWifi, wifi } })
  const bigButton = top(app).locator('button.round')
  setServiceTime(app, '08:39:00')
  await comeBack(app)
  await sees(app, /^08:39/)
  await bigButton.click()
  await sees(app, '签到成功')
  setServiceTime(app, '12:03:00')
  await comeBack(app)
  await sees(app, /^12:03/)
  // Two signs are possible at 12:03, out for the morning and in for the afternoon, and the big
  // button has to offer the earlier one.
  expect(await bigButton.innerText()).toBe('签退')

  await go(app, 'pages/hr/clockIn/clockInSetting')
  for (const name of ['上班', '下班'])
    await top(app)
      .getByRole('region', { name })
      .getByRole('radio', { name: /^极速打卡/ })
      .click()
  const reads = () => wireTo(app, 'toDaysRecord').length
  async function expectBy(time: string, signed: string[]) {
    setServiceTime(app, time)
    // If every tick signed and so read the day twice, five more readings would still span two
    // whole ticks. That gives a wrong extra sign the time to show up in the list.
    const before = reads()
    // a tick that signs reads the day twice
    await expect.poll(async () => (await comeBack(app), reads())).toBeGreaterThan(before + 4)
    const all = async () => {
      await comeBack(app)
      return signs(app).map((sign) => `${sign!.IsSign ? 'in' : 'out'} ${sign!.Id}`)
    }
    await expect.poll(all).toEqual(signed)
  }
  const morning = ['in 7023230', 'out 7023230']
  // The first sign was made by hand at 08:39, the sign-out at 12:03 by the express clock-in. Five
  // minutes later the list must be unchanged.
  await expectBy('12:03:00', morning)
  await expectBy('12:08:00', morning)
  // At 12:10 the latecomer's morning is signed out once more, and the afternoon's sign-in comes
  // after it. The list is compared in order, so a swap would fail.
  const noon = [...morning, 'out 7023230', 'in 7023231']
  await expectBy('12:10:00', noon)

  // a refusal holds nothing else up
  app.service.refuse('WAPSign', '考勤已锁定')
  // Nothing was signed that morning, and still its sign-out goes before the afternoon's sign-in,
  // with no sign-in for the morning made up at 12:40.
  await expectBy('2026-05-13T12:40:00', [...noon, 'out 7023240', 'in 7023241'])
})

test('once it is switched on, and after a sign by hand, the express clock-in signs at once: soon the phone sleeps', async () => {
  const wifi = { name: '仓库', mac: 'A4:56:02:7C:1E:20' }
  const app = await openApp({ as: storekeeper, at: clockIn, phone: { ...onWifi, wifi } })
  setServiceTime(app, '08:25:00')
  await tap(app, '考勤设置')
  const side = (name: string) => top(app).getByRole('region', { name })
  const switchOn = (name: string) =>
    side(name)
      .getByRole('radio', { name: /^极速打卡/ })
      .click()
  // the change arrives, its answer doesn't
  await bend(app, '**/ClockInSet', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await switchOn('上班')
  // The page reports a failure although the service has stored the change. The sign at 08:25 that
  // follows without a tap shows that the setting counts.
  await said(app, '请求失败')
  await tap(app, '返回')
  await sees(app, '08:25签到')

  await tap(app, '考勤设置')
  await switchOn('下班')
  await side('下班')
    .getByRole('button', { name: /^开始时间/ })
    .click()
  await tap(app, '下班后5分钟')
  // Three changes have reached the service: the morning's, whose answer was lost, the evening's,
  // and its start time.
  await expect.poll(() => wireTo(app, 'ClockIn/ClockInSet').length).toBe(3)
  await tap(app, '返回')

  setServiceTime(app, '12:03:00')
  await comeBack(app)
  await sees(app, /^12:03/)
  // The window for signing out now opens five minutes after work, so at 12:03 this one is left to
  // the hand. The afternoon's sign-in then appears without another tap.
  await tap(app, '签退')
  await sees(app, '12:03签退')
  await sees(app, '12:03签到')
})

test('signed by hand while the express clock-in looks for the place, a shift is signed once; an open screen shows each sign', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: { ...onWifi, network: 'cellular' } })
  const [company] = app.service.companies
  const ask = (route: string, sent = {}) => company.call<object>(company.people.get(4), route, sent)
  const express = { clockgo: '极速打卡', clockknock: '极速打卡' }
  // Reads her present settings and sends them back with both sides switched to express, so that
  // the other fields keep their values.
  ask('POST hr/my/ClockIn/ClockInSet', { ...ask('GET hr/my/ClockIn/MyClockInSetData'), ...express })
  // Comes after the change in the service, so that the app starts with the new settings.
  await become(app, saleswoman, clockIn)
  await sees(app, '文三路478号')
  /** The service is slow to say whether she is at work. */
  async function signsItself(time: string) {
    await app.settled()
    setServiceTime(app, time)
    const check = await delayAnswer(app, 'CheckGPS')
    await comeBack(app)
    await check.given
    await sees(app, new RegExp(`^${time.slice(0, 5)}`))
    return check.go
  }
  // She signs by hand during that pause. Released afterwards, the express clock-in has to read the
  // day again and find the shift signed.
  let goOn = await signsItself('08:50:00')
  await tap(app, '签到')
  await sees(app, '08:50签到')
  const reads = wireTo(app, 'toDaysRecord').length
  goOn()
  // Waits for that further reading, as without it the missing second sign might merely not have
  // been sent yet.
  await expect.poll(() => wireTo(app, 'toDaysRecord').length).toBeGreaterThan(reads)

  goOn = await signsItself('18:01:00')
  goOn()
  await sees(app, '18:01签退')
  // One sign each way: the morning's by hand and the evening's by the express clock-in, which the
  // open page showed by itself.
  expect(signs(app)).toMatchObject([{ IsSign: true }, { IsSign: false }])
})

test.each([
  ['a plain browser', undefined],
  ['the browser of a chat app, which says that it is not allowed', 'denied'],
])('in %s, a newcomer can clock in wherever he is', async (_, said) => {
  const geolocation = { latitude: 39.9, longitude: 116.4 }
  const app = await openApp({ context: { geolocation, permissions: ['geolocation'] } })
  if (said)
    await app.page.evaluate((state) => {
      navigator.permissions.query = () => Promise.resolve({ state } as unknown as PermissionStatus)
    }, said)
  await go(app, clockIn)
  await sees(app, /^39\.9\d+, 116\.4/)
  await app.context.setGeolocation({ ...geolocation, latitude: 40 })
  // The whole text of the page is searched, so the m flag is needed for ^ to match at the start of
  // any line.
  await expect.poll(async () => (await comeBack(app), top(app).innerText())).toMatch(/^40\.0\d+, 116\.4/m)
  await tap(app, '签到')
  await sees(app, '签到成功')
})

test('who lets the browser know only roughly where he is reads so before he forces a sign', async () => {
  // An accuracy of 2000 metres makes the position a rough one; the 20 metres set later make it
  // precise.
  const rough = { latitude: 30.2, longitude: 120.2, accuracy: 2000 }
  const context = { geolocation: rough, permissions: ['geolocation'] }
  const app = await openApp({ as: saleswoman, at: clockIn, context })
  // The page shows 30.19… for the 30.2 that was set, so the patterns leave the later digits open.
  await sees(app, /^30\.19\d+, 120\.20/)
  const question = '当前GPS不在打卡范围内，是否强制打卡？'
  await tap(app, '签到')
  // The hint about the rough position stands before the usual question. He declines, so the sign
  // with the better position is the first one made.
  await agree(app, `当前只有大致位置，如未允许精确位置，请在系统设置中开启。${question}`, '取消')

  await app.context.setGeolocation({ ...rough, latitude: 30.3, accuracy: 20 })
  await sees(app, /^30\.29\d+, 120\.20/)
  await tap(app, '签到')
  await agree(app, question)
  await said(app, '签到成功')
})

test('a browser whose question hides the page is asked once a return, and now and then while a sign waits; half an hour later the position is unknown', async () => {
  const app = await openApp()
  const { clock } = app.page
  let questions = 0
  // The replaced browser functions run inside the page and can't reach the test's variables, so
  // each question is reported through the console and counted here.
  app.page.on('console', (line) => void (questions += Number(line.text() === 'question')))
  /** Like some chat apps, the browser doesn't say what is allowed. */
  const answerEach = (code?: number) =>
    app.page.evaluate((code) => {
      function setHidden(value: boolean) {
        Object.defineProperty(document, 'hidden', { configurable: true, value })
        document.dispatchEvent(new Event('visibilitychange'))
      }
      navigator.permissions.query = () => Promise.reject(new TypeError())
      navigator.geolocation.getCurrentPosition = (found, failed) => {
        console.info('question')
        // Hiding the page and showing it again looks like a return to the app. If each such return
        // led to a new question, the page would go on asking without end.
        setHidden(true)
        // Code 1 is a refused permission and code 2 an unavailable position, as the Geolocation
        // standard defines them. Without a code a position is found.
        if (code) failed!({ code } as GeolocationPositionError)
        else found({ coords: { latitude: 39.9, longitude: 116.4 } } as GeolocationPosition)
        setTimeout(setHidden, 0, false)
      }
    }, code)
  await clock.setFixedTime(now) // a slow machine must not look like a late return
  await answerEach(1)
  await go(app, clockIn)
  await sees(app, '未获得定位权限')
  await tap(app, '签到')
  await agree(app, '未获得定位权限，请在设置中允许定位')
  await app.settled()
  // One question came from opening the page and one from the tap, and none from the page
  // reappearing after each.
  expect(questions).toBe(2)

  await answerEach()
  await setSeen(app, false)
  // Five seconds away make this a real return, which is worth exactly one more question.
  await clock.setFixedTime(now.getTime() + 5000)
  await setSeen(app, true)
  await sees(app, /^39\.9\d+, 116\.4/)
  await app.settled()
  expect(questions).toBe(3)
  await sleep(app, 31)
  // The position found before the sleep is now older than half an hour and goes from the screen.
  await sees(app, '暂时无法定位')

  await answerEach(2) // allowed, but indoors
  await signTooSoon(app)
  await clock.runFor(20_000)
  await agree(app, '暂时无法定位')
  expect(questions).toBeLessThan(30) // not at each of the eighty looks
})

test('a missed sign is appealed, withdrawn, deleted, refused, appealed again and agreed', async () => {
  const app = await openApp({ as: saleswoman, at: clockIn, phone: onWifi })
  const { page, service } = app
  // Sends the form without an approver first and expects to be told so, then picks one and sends
  // it again. The appeal is done when the address no longer names the form.
  async function appeal() {
    await page.getByRole('textbox', { name: '情况说明' }).fill('忘记签退')
    await tap(app, '确定')
    await page.getByRole('alert').or(page.getByRole('status')).getByText('请选择审批人').waitFor()
    await tap(app, /^审批人/)
    await page.getByRole('dialog', { name: '审批人' }).getByText('王磊').first().click()
    await tap(app, '确定')
    await page.waitForURL((url) => !url.hash.includes('/abnormal'))
  }
  await tapTile(app, /缺卡/)
  await sees(app, '2026-05-11（星期一）')
  await tap(app, '消缺卡')
  const evening = page.getByRole('group', { name: '下班' })
  await evening.getByRole('button', { name: '消缺卡' }).click()
  await appeal()
  expect(wireTo(app, 'AbnormalInfo')).toEqual([{ date: '2026-05-11 18:00' }])
  // The date was asked for without seconds and is sent with them. There was no sign, so the time,
  // the place and the Wi-Fi are empty.
  expect(wireTo(app, 'Clockin/Abnormal')).toEqual([
    {
      ...{
        ApplyId: 4,
        Approver: 3,
        ApproverName: '王磊',
        Title: '赵敏 2026-05-11 缺卡申诉',
        date: '2026-05-11 18:00:00',
      },
      ...{
        Remarks: '忘记签退',
        Files: '',
        SendRangeStaff: '',
        SendRangeDepartment: '',
        issign: false,
        isoutside: false,
      },
      ...{ clocktime: '', state: '缺卡', model: '无', gpsaddress: '', wifiname: '', wifimac: '' },
    },
  ])
  await evening.getByRole('button', { name: '待审批' }).click()
  await page.waitForURL(/checkSignDetails/)
  await tap(app, '待审批')
  // After the withdrawal the same missed sign can be appealed anew, which adds a second entry.
  // Deleting that entry leaves the withdrawn one.
  await tap(app, '撤回')
  await tap(app, '确定')
  await tap(app, '重新申诉')
  await appeal()
  await sees(app, '申诉明细2')
  await tap(app, '删除')
  await tap(app, '确定')
  await page.getByText('申诉明细2').waitFor({ state: 'detached' })

  const [company] = service.companies
  // Decides as person 3, whom the appeal names as approver, on the first entry of the list that
  // person 4 gets. All this happens in the service, so the open page learns of it only when it
  // reads again.
  function decide(how: 'Agree' | 'Cancel') {
    const when = { date: '2026-05-11 18:00' }
    const { list } = company.call<{ list: object[] }>(company.people.get(4), 'GET hr/my/clockin/AbnormalDetails', when)
    company.call(company.people.get(3), `POST apv/approval/${how}`, list[0])
  }
  decide('Cancel')
  await back(app)
  await back(app)
  await evening.getByRole('button', { name: '消缺卡' }).click()
  await appeal()
  await evening.getByRole('button', { name: '待审批' }).waitFor()
  decide('Agree')
  // The button still says 待审批 although the appeal has been agreed meanwhile. The details behind it
  // are read afresh and show the sign at 18:00.
  await evening.getByRole('button', { name: '待审批' }).click()
  await sees(app, '18:00签退')
  await go(app, clockIn)
  await top(app).getByRole('button', { name: '0 缺卡' }).waitFor()

  // An old address for a sign that is settled by now: the page says so and moves on to the clock
  // instead of showing a form.
  await go(app, 'pages/hr/clockIn/abnormal?date=2026-05-11 18:00')
  await sees(app, '该打卡无需申诉')
  await page.waitForURL(/clockIn\/clockIn/)

  // who came very late counts as absent, too
  await page.route('**/RecordDetailData?*', async (call) => {
    // Takes the service's own answer and changes just the sign-in, to 15:00 and late. The morning
    // must offer the appeal for a missed sign all the same.
    const response = await call.fetch()
    const [shift] = (await response.json()) as object[]
    await call.fulfill({ response, json: [{ ...shift, signtime: '15:00', signstate: '迟到' }] })
  })
  await go(app, 'pages/hr/clockIn/checkSignDate?type=4&date=2026-04&count=1')
  await tap(app, '消缺勤')
  await page.getByRole('group', { name: '上班' }).getByRole('button', { name: '消缺卡' }).waitFor()
})

test('a list of everybody fetches the portraits that are near', async () => {
  const app = await openApp({ people: 400 })
  // Each portrait gets an address of its own, so no two rows can share a request and the count
  // below is honest.
  for (const person of app.service.companies[0].people.rows) person.face = `upload/face/${person.id}.svg`
  await become(app, 1, 'pages/hr/attendanceAnalysis/index')
  let fetched = 0
  app.page.on('request', (request) => void (fetched += Number(request.url().includes('/upload/face/'))))
  await tapTile(app, /迟到/)
  await top(app).locator('.row').first().waitFor()
  await app.settled()
  expect(fetched).toBeGreaterThan(0)
  // Fewer requests than rows: portraits far from the visible part aren't fetched although their
  // rows are there.
  expect(fetched).toBeLessThan(await top(app).locator('.row').count())
})

test('the analysis leads from a total to all its people at once, and to their days', async () => {
  const app = await openApp({ at: 'pages/hr/attendanceAnalysis/index', people: 60 })
  const { page } = app
  await page
    .getByRole('img', { name: /^考勤统计 迟到:\d+/ })
    .getByText('考勤统计')
    .waitFor()
  await tapTile(app, /请假/)
  // Takes the last row without scrolling, which works because the list asks for up to 1000 people
  // in one request.
  await top(app).locator('.row').last().click()
  await top(app).getByRole('heading', { name: '请假记录' }).waitFor()
  await tap(app, '查看')
  await sees(app, /[事病]假:2026-05-\d\d \d\d:\d\d~/)
  const month = { Date: '2026-05', RelationId: 0 }
  // The two pages spell the size differently, and the keys are compared as they are sent. Only the
  // list of people also sends an offset.
  expect(wireTo(app, 'AttendanceAnalysis/list')).toEqual([
    { ...month, pageSize: 1000 },
    { ...month, offset: 0, PageSize: 1000 },
  ])

  // "本月" is another one by now
  await page.clock.setSystemTime(new Date('2026-06-01T08:00:00+08:00'))
  await tap(app, '确定')
  // Two steps back lead to the analysis, which must now ask for June by itself, as nobody has
  // chosen a month by hand.
  await back(app)
  await back(app)
  await lastTo(app, 'AttendanceAnalysis/list').toEqual({ ...month, Date: '2026-06', pageSize: 1000 })
  // The charts are read a second time along with the totals, or they would still show May.
  await expect.poll(() => wireTo(app, 'ChartData')).toHaveLength(2)
})
