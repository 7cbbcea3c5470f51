/*
 * Checks the clock-in from three sides: the buttons offered by hand, the signs that the express
 * clock-in finds due, and the background check that sends them. The first part parses a text table
 * into cases, builds each day with shiftOf and compares buttons, question and due signs with the
 * cells of the row. The last part loads the real modules against mocked platform modules that read
 * their behaviour from the shared phone object. There beforeEach resets both that object and the
 * modules, and a test then calls check and moves fake time.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dueSigns, type ExpressSettings } from '@/business/attendance/clock/express'
import { flagsOf, questionBefore, shiftInTurn, type ClockShift } from '@/business/attendance/shifts'

/**
 * What the clock-in offers at each moment. Signed so far: "08:20-12:03" is in and out, "08:20-" only in, "-" nothing,
 * and "!" stands behind a sign-out away from work.
 * By hand: each shift's button, in brackets the big one; "·" is none. Asked first: before the big one signs. By itself:
 * what the express clock-in signs from an hour before the start until a quarter past it, and from the end until two
 * hours later.
 */
const rules = `
    | time           | signed so far           | by hand     | asked first                                     | by itself |
  ONE SHIFT, 09:00-18:00
    not signed in yet
    | 07:59          | -                       | [签到]      |                                                 | ·         |
    | 08:01          | -                       | [签到]      |                                                 | 签到      |
    | 09:09          | -                       | [签到]      |                                                 | 签到      |
    | 09:20          | -                       | [签到]      |                                                 | ·         |
    | 17:59          | -                       | [签到]      |                                                 | ·         |
    | 18:01          | -                       | [签退]      |                                                 | 签退      |
    in time
    | 17:59          | 08:55-                  | [签退]      | 早退时间，确定签退吗？                          | ·         |
    | 18:00          | 08:55-                  | [签退]      |                                                 | ·         |
    | 18:01          | 08:55-                  | [签退]      |                                                 | 签退      |
    | 18:02          | 08:55-18:01             | ·           |                                                 | ·         |
    late: nine minutes more
    | 18:01          | 09:09-                  | [签退]      | 您上班晚到了，18:09前签退将记早退。确定签退吗？ | 签退      |
    | 18:02          | 09:09-18:01             | 重签        |                                                 | ·         |
    | 18:10          | 09:09-18:01             | 重签        |                                                 | 签退      |
    | 18:11          | 09:09-18:10             | ·           |                                                 | ·         |
    left before the end, and is back
    | 17:46          | 08:55-17:45             | 重签        |                                                 | ·         |
    | 18:01          | 08:55-17:45             | 重签        |                                                 | ·         |
    forgot to sign out
    | 20:02          | 08:55-                  | [签退]      |                                                 | ·         |
    | 23:59          | 08:55-                  | [签退]      |                                                 | ·         |
    | next day 00:00 | 08:55-                  | ·           |                                                 | ·         |
    | next day 18:01 | 08:55-                  | ·           |                                                 | ·         |
  TWO SHIFTS, 08:30-12:00 and 13:00-17:30
    in time
    | 08:20          | - -                     | [签到] 签到 |                                                 | 签到 ·    |
    | 11:59          | 08:20- -                | [签退] 签到 | 早退时间，确定签退吗？                          | · ·       |
    | 12:03          | 08:20- -                | [签退] 签到 |                                                 | 签退 ·    |
    | 12:04          | 08:20-12:03 -           | · [签到]    |                                                 | · 签到    |
    | 17:29          | 08:20-12:03 12:55-      | · [签退]    | 早退时间，确定签退吗？                          | · ·       |
    | 17:31          | 08:20-12:03 12:55-      | · [签退]    |                                                 | · 签退    |
    | 17:32          | 08:20-12:03 12:55-17:31 | · ·         |                                                 | · ·       |
    forgot to sign out at noon
    | 12:29          | 08:20- -                | [签退] 签到 |                                                 | 签退 ·    |
    | 12:30          | 08:20- -                | 签退 [签到] | 签到后上个时段的签退会被判断为缺卡，是否继续？  | 签退 签到 |
    | 12:55          | 08:20- -                | 签退 [签到] | 签到后上个时段的签退会被判断为缺卡，是否继续？  | 签退 签到 |
    | 12:56          | 08:20- 12:55-           | · [签退]    | 早退时间，确定签退吗？                          | · ·       |
    late: nine minutes more at noon
    | 12:01          | 08:39- -                | [签退] 签到 | 您上班晚到了，12:09前签退将记早退。确定签退吗？ | 签退 ·    |
    | 12:02          | 08:39-12:01 -           | 重签 签到   |                                                 | · ·       |
    | 12:10          | 08:39-12:01 -           | 重签 签到   |                                                 | 签退 ·    |
    | 12:11          | 08:39-12:10 -           | · [签到]    |                                                 | · 签到    |
    | 12:35          | 08:39-12:01 -           | 重签 [签到] |                                                 | 签退 签到 |
    late: half an hour more at noon
    | 12:44          | 09:00- -                | [签退] 签到 |                                                 | 签退 ·    |
    | 12:45          | 09:00- -                | 签退 [签到] | 签到后上个时段的签退会被判断为缺卡，是否继续？  | 签退 签到 |
    left before noon, and is back
    | 11:59          | 08:20-11:00 -           | 重签 签到   |                                                 | · ·       |
    | 12:04          | 08:20-11:00 -           | 重签 [签到] |                                                 | · 签到    |
    signed out on the way to lunch
    | 12:04          | 08:20-12:03! -          | 重签 [签到] |                                                 | · 签到    |
    only there in the afternoon
    | 11:59          | - -                     | [签到] 签到 |                                                 | · ·       |
    | 12:01          | - -                     | 签退 [签到] | 签到后上个时段的签退会被判断为缺卡，是否继续？  | 签退 签到 |
  ONE SHORT SHIFT, 09:00-09:10
    not signed in yet
    | 09:12          | -                       | [签退]      |                                                 | 签到+签退 |
`
const toMinutes = (time: string) => dayjs(`2026-05-12 ${time}`).diff('2026-05-12', 'minute')
/** As the service tells it: who comes late has to stay longer. */
function shiftOf(due: string, signed: string, id: number): ClockShift {
  const [start, end] = due.split('-')
  // An empty side becomes null: "08:20-" is signed in without a sign-out, and "-" is neither. The
  // "!" is cut off here and read from signed again further down.
  const [signtime, signouttime] = signed.split('-').map((time) => time.replace('!', '') || null)
  // Coming early counts as 0, so 08:55 for a start at 09:00 does not shorten the day, while 09:09
  // gives 9.
  const late = signtime ? Math.max(0, toMinutes(signtime) - toMinutes(start)) : 0
  // Nine minutes late turn 18:00 into 18:09, the time that the question about leaving early has to
  // name.
  const minendtime = dayjs(`2026-05-12 ${end}`).add(late, 'minute').format('HH:mm')
  // For signoutstate the "!" is tested before the time, so "12:03!" is 异常 whatever the hour. The
  // times are compared as text, which works because both are zero-padded HH:mm.
  return {
    ...{ id, start, end, minendtime, signtime, signouttime },
    ...{ signstate: !signtime ? '缺卡' : late ? '迟到' : '正常', signabnormalstate: '未申诉' },
    signoutstate: !signouttime ? '缺卡' : signed.endsWith('!') ? '异常' : signouttime < minendtime ? '早退' : '正常',
    signoutabnormalstate: null,
  }
}
const labels = ['a', 'b', 'c', 'd', 'e']
/**
 * The letters carry no time of their own, so the windows expected below can only come from a
 * label's place in its list. That is why 'a' and 'e' as knockstart give different waits.
 */
const settings: ExpressSettings = {
  ...{ clockgo: '极速打卡', gostart: 'b', goend: 'b', clockknock: '极速打卡', knockstart: 'a', knockend: 'b' },
  ...{ gostartstr: labels, goendstr: labels, knockstartstr: labels, knockendstr: labels },
}
const verb = (isSign: boolean) => (isSign ? '签到' : '签退')

/**
 * Both carry over from line to line, because a heading holds for the rows beneath it until the
 * next heading.
 */
let [shifts, story]: [string[], string] = [[], '']
const cases = rules.split('\n').flatMap((line) => {
  // A row begins with a bar, so its first piece is empty and the cells follow. A heading has no
  // bar and therefore no cells.
  const [heading, ...cells] = line.split('|').map((cell) => cell.trim())
  // A heading without hours, such as "in time", keeps the shifts of its block and changes the
  // story alone.
  if (heading) [shifts, story] = [heading.match(/\d+:\d+-\d+:\d+/g) ?? shifts, heading]
  // The title row of the table comes before the first heading, while shifts is still empty, and so
  // drops out along with headings and blank lines.
  return shifts.length && cells.length ? [[`${shifts}, ${story}: ${cells[0]}`, shifts, cells] as const] : []
})
test.each(cases)('%s', (_, shifts, [when, signed, byHand, asked, byItself]) => {
  // "next day 18:01" becomes 18:01 on 13 May; the last five characters are the time in both forms.
  const now = dayjs(`2026-05-${when.startsWith('next day') ? 13 : 12} ${when.slice(-5)}`)
  const signs = signed.split(' ')
  // The day stays 12 May even when now is on the 13th, which lets the table show that a forgotten
  // sign-out is no longer offered from midnight on. A shift's index serves as its id.
  const day = { date: '2026-05-12 07:00:00', details: shifts.map((times, i) => shiftOf(times, signs[i], i)) }
  const inTurn = shiftInTurn(day, now)
  const buttons = flagsOf(day, now).map(({ allowsign, allowsignout, signagain }, i) => {
    // allowsignout opens the button for either sign, and allowsign then picks the word. Without
    // allowsignout there is a re-sign or nothing, and neither gets brackets.
    if (!allowsignout) return signagain ? '重签' : '·'
    // The comparison is by identity, so shiftInTurn must hand back the very object from
    // day.details; a copy would leave no button in brackets.
    return day.details[i] === inTurn ? `[${verb(allowsign)}]` : verb(allowsign)
  })
  expect(buttons.join(' ')).toBe(byHand)
  // Where no button has brackets this is -1; then no question is looked up, and the cell in the
  // table has to be empty.
  const big = buttons.findIndex((button) => button.startsWith('['))
  // The table keeps a question on one line, so its line break is taken out before the comparison.
  expect((big < 0 ? undefined : questionBefore(big, day, now))?.replace('\r\n', '') ?? '').toBe(asked)
  const own = dueSigns(settings, day, now)
  // Signs are matched to their shift by id and joined in the order they fall due: the short shift
  // at 09:12 has both windows open and reads 签到+签退.
  const ofShift = (shift: ClockShift) => own.filter(({ Id }) => Id === shift.id).map(({ IsSign }) => verb(IsSign))
  expect(day.details.map((shift) => ofShift(shift).join('+') || '·').join(' ')).toBe(byItself)
})

test('the morning is signed out before the afternoon is signed in, also where the lunch is shorter than the wait', () => {
  const details = ['08:00-12:00', '12:30-17:00'].map((due, i) => shiftOf(due, i ? '-' : '07:55-', i))
  const signedAt = (time: string) =>
    dueSigns({ ...settings, knockstart: 'e' }, { date: '2026-05-12 07:00:00', details }, dayjs(`2026-05-12 ${time}`))
  // With an hour's lead the afternoon could be signed in from 11:30 on, but it has to wait for the
  // sign-out of the morning, which knockstart 'e' puts off to 12:15.
  expect(signedAt('12:14')).toEqual([])
  // Both fall due in the same minute, and the array also fixes their order: out of shift 0 first,
  // then into shift 1.
  expect(signedAt('12:15')).toEqual([
    { Id: 0, IsSign: false },
    { Id: 1, IsSign: true },
  ])
})

// The edges count in whole seconds: 08:00:00.900 is still 08:00:00 and too early, 08:00:01 signs,
// 09:15:58 signs and 09:15:59 no longer does. A label that is not in its list closes its own
// window alone, so with gostart 'unknown' the sign-out at 18:00:01 still happens.
test.each<[string, Partial<ExpressSettings>, string[]]>([
  ['08:00:00.900', {}, []],
  ['08:00:01', {}, ['签到']],
  ['09:15:58', {}, ['签到']],
  ['09:15:59', {}, []],
  ['09:00:00', { clockgo: '关闭' }, []],
  ['09:00:00', { gostart: 'unknown' }, []],
  ['09:00:00', { gostart: 'd' }, []],
  ['18:00:00', {}, []],
  ['18:00:01', { gostart: 'unknown' }, ['签退']],
  ['19:00:58', { knockend: 'a' }, ['签退']],
  ['19:00:59', { knockend: 'a' }, []],
])('the windows of the express clock-in at %s with %o', (time, chosen, signs) => {
  // Nothing is signed on this day, so the time and the chosen settings alone decide what falls
  // due.
  const day = { date: '2026-05-12 07:00:00', details: [shiftOf('09:00-18:00', '-', 1)] }
  const own = dueSigns({ ...settings, ...chosen }, day, dayjs(`2026-05-12 ${time}`))
  expect(own.map(({ IsSign }) => verb(IsSign))).toEqual(signs)
})

/**
 * Vitest moves vi.mock calls above the imports, so the object their factories use has to be
 * hoisted as well, or it would not exist yet when they run.
 */
const phone = vi.hoisted(() => ({
  calls: [] as string[],
  /** Why the service refuses everything, if it does, or only the signs. */
  down: '',
  refusal: '',
  /** Its answers wait for this. */
  held: undefined as Promise<void> | undefined,
  hasPosition: true,
  atWork: true,
  switchedOn: true,
  today: {} as { date: string; details: Partial<ClockShift>[] },
  /** Tells the app that the network has changed. */
  networkChanges: (_type: string) => {},
  toast: vi.fn(),
}))
// The other exports of the module stay real; toast alone is replaced, so that the tests can see
// what the user is told.
vi.mock('@/platform/dialogs', async (own) => ({ ...(await own<object>()), toast: phone.toast }))
vi.mock('@/platform/push', () => ({ clientId: () => 'client', notify: () => {} }))
// The listener is kept in phone.networkChanges, through which a test can later play a change of
// network.
vi.mock('@/platform/network', () => ({
  networkType: async () => 'cellular',
  onNetworkChange: (run: (type: string) => void) => (phone.networkChanges = run),
}))
vi.mock('@/platform/deviceId', () => ({ deviceId: async () => 'phone' }))
vi.mock('@/platform/place', () => ({
  NoPosition: class extends Error {},
  addressOf: async () => '文三路',
  findPosition: async () => (phone.hasPosition ? { longitude: 120, latitude: 30 } : Promise.reject(new Error())),
}))
vi.mock('@/platform/http', () => ({
  async send({ url, body }: { url: string; body?: string }) {
    // The last part of the path names the call, and a query string is left out: ".../CheckGPS?x=1"
    // would be recorded as CheckGPS.
    const call = new URL(url).pathname.split('/').at(-1)!
    // Recorded before the answer is decided, so requests that are refused or still waiting count
    // too.
    phone.calls.push(call)
    // Read before the wait on purpose: a request sent during an outage still fails after the
    // outage has been lifted. The test of coming back relies on this.
    const { down } = phone
    await phone.held
    if (down) return { statusCode: 503, data: { message: down } }
    if (call === 'WAPSign') {
      if (phone.refusal) return { statusCode: 503, data: { message: phone.refusal } }
      const { Id, IsSign } = JSON.parse(body!)
      // The sign is written into phone.today itself, so the next toDaysRecord shows it and the
      // same sign is not due again.
      const shift = phone.today.details.find(({ id }) => id === Id)!
      Object.assign(shift, IsSign ? { signtime: '08:00' } : { signouttime: '12:04', signoutstate: '正常' })
    }
    const mode = phone.switchedOn ? '极速打卡' : '关闭'
    const answers: Record<string, unknown> = {
      MyClockInSetData: {
        clockgo: mode,
        gostart: 'a',
        gostartstr: ['a'],
        goend: 'a',
        goendstr: ['a'],
        clockknock: mode,
        knockstart: 'a',
        knockstartstr: ['a'],
        knockend: 'a',
        knockendstr: ['a'],
      },
      toDaysRecord: { gpsclockin: [{}], ...phone.today },
      CheckGPS: phone.atWork,
    }
    // The ?? lets a false from CheckGPS through as it is; calls without an entry, such as WAPSign,
    // answer with an empty object.
    return { statusCode: 200, data: answers[call] ?? {} }
  },
}))

describe('the express clock-in', () => {
  let account: { token: string; id: number }
  let owner: { value: string }
  /** The app has started, and somebody is signed in. */
  let check: () => void
  beforeEach(async () => {
    // The object is changed in place, because the mocked modules hold on to this one; a new object
    // would not reach them.
    Object.assign(phone, {
      calls: [],
      down: '',
      refusal: '',
      held: undefined,
      hasPosition: true,
      atWork: true,
      switchedOn: true,
    })
    // Built anew for each test, since a successful WAPSign writes into its details.
    phone.today = { date: '2026-05-12 08:00:00', details: [{ id: 1, start: '09:00', end: '18:00' }] }
    phone.toast.mockClear()
    // Whatever the modules remember from the test before has to go. All three are imported after
    // the reset, so that the account and the owner changed here are the ones autoClockIn works
    // with.
    vi.resetModules()
    const [session, autoClockIn, platform] = await Promise.all([
      import('@/util/session/account'),
      import('@/business/attendance/autoClockIn'),
      import('@/platform/owner'),
    ])
    check = autoClockIn.check
    owner = platform.owner
    account = Object.assign(session.account, { token: 'token', id: 1 })
    // A bare EventTarget is enough of a document here: the tests just dispatch visibilitychange on
    // it.
    vi.stubGlobal('document', new EventTarget())
    // Fake time starts after the imports, which need real time to load.
    vi.useFakeTimers({ now: new Date('2026-05-12T08:00:00+08:00') })
  }, 60_000)
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
  // minutes(0) moves no time, but it lets timers that are due and pending promises run, enough for
  // a whole check to finish.
  const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)
  const count = (call: string) => phone.calls.filter((made) => made === call).length

  test.each([
    [2, 1],
    [3, 0],
  ])('where no newer one can be found, a position from %i minutes ago signs %i times', async (age, signs) => {
    // The first check finds a position but is not at work, so it signs nothing and leaves a
    // position from minute 0 behind.
    phone.atWork = false
    check()
    await minutes(0)
    phone.hasPosition = false
    // Stops one minute short, so that the first check with atWork true runs when the position is
    // exactly that old: at minute 2 it still serves, at minute 3 it is too old.
    await minutes(age - 1)
    phone.atWork = true
    await minutes(5)
    expect(count('WAPSign')).toBe(signs)
    phone.hasPosition = true
    await minutes(1)
    // With a fresh position the older case signs for the first time, while the other must not sign
    // again, so both end at one.
    expect(count('WAPSign')).toBe(1)
  })

  test('a sign that is refused again and again is told once; nobody has asked for what is read before', async () => {
    phone.down = '系统维护中'
    check()
    await minutes(2)
    // Checks at minutes 0, 1 and 2 make three requests, and their failures stay silent because
    // reading happens unasked.
    expect([count('MyClockInSetData'), phone.toast.mock.calls]).toEqual([3, []])
    Object.assign(phone, { down: '', refusal: '考勤已锁定' })
    await minutes(2)
    // The sign is tried again each minute, twice here, but the same refusal is shown once.
    expect([count('WAPSign'), phone.toast.mock.calls]).toEqual([2, [['考勤已锁定']]])
  })

  test.each([
    ['the network', () => phone.networkChanges('wifi')],
    ['the user', () => document.dispatchEvent(new Event('visibilitychange'))],
  ])('%s is back: it signs at once, also if a request from before still has to fail', async (_, comeBack) => {
    // Takes over the resolve function of the promise below, so calling it lets the waiting request
    // go on to its 503.
    let fail = () => {}
    Object.assign(phone, { down: '系统维护中', held: new Promise<void>((done) => (fail = done)) })
    check()
    await minutes(0)
    phone.down = ''
    // Comes while the first request is still waiting. The wish to check again has to survive that
    // request's failure, as no minute passes before the sign is expected.
    comeBack()
    fail()
    await minutes(0)
    expect(count('WAPSign')).toBe(1)
  })

  test('switched off, it asks again only for another user, or on another day', async () => {
    phone.switchedOn = false
    check()
    await minutes(5)
    expect(phone.calls).toHaveLength(1)
    account.id = 2
    // The change of owner sets off the new request by itself, since minutes(0) brings no further
    // tick of the clock.
    owner.value = '1-2'
    await minutes(0)
    expect(phone.calls).toHaveLength(2)
    // From 08:05 to 08:05 on the next day one midnight is crossed, so a whole day of ticks adds a
    // single request.
    await minutes(24 * 60)
    expect(phone.calls).toHaveLength(3)
  })

  test('it signs as soon as the app has started', async () => {
    check()
    await minutes(0)
    expect(count('WAPSign')).toBe(1)
  })

  test('coming back to the app ticks, but never twice at once', async () => {
    check()
    // The three events arrive while the first check is still under way and must add no request of
    // their own.
    for (let i = 0; i < 3; i++) document.dispatchEvent(new Event('visibilitychange'))
    await minutes(0)
    // One full round: settings, the day, the place, the day once more and then the sign.
    expect(phone.calls).toEqual(['MyClockInSetData', 'toDaysRecord', 'CheckGPS', 'toDaysRecord', 'WAPSign'])
  })

  test.each(['12:04', '12:50'])('a look at the app at %s signs out and in again at once', async (time) => {
    const details = ['08:30-12:00', '13:00-17:30'].map((due, i) => shiftOf(due, i ? '-' : '08:20-', i))
    // The phone's clock still stands at 08:00, so the lunch hour is known from the date the
    // service sends.
    phone.today = { date: `2026-05-12 ${time}:00`, details }
    check()
    await minutes(0)
    // One sign-out for the morning and one sign-in for the afternoon, both without waiting for the
    // next minute.
    expect(count('WAPSign')).toBe(2)
  })
})
