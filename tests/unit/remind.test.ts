/*
 * Follows reminders from the server's answers and pushes to the counts, the latest text of each
 * module, the badge on the first tab and the one on the app's icon. All of this is state of the
 * modules, shared by the tests, and a change of user empties it. At the end, `remindRoute` is
 * asked which page a reminder opens.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { tabBadges } from '@/platform/pages'
import { received } from '@/platform/push'
import { keepAccount, type SessionInfo } from '@/util/session/account'
import { plusBind } from '@/util/remind/remind'
import { remindRoute } from '@/util/remind/remindRoute'
import {
  addReminder,
  message,
  Remind,
  updateMessageData,
  updatePushMessage,
  type RemindItem,
} from '@/util/remind/remindStore'

vi.stubGlobal('navigator', {})
const phone = { sent: [] as unknown[][] }
vi.stubGlobal('phone', phone)

const signIn = (id: number, more = {}) => keepAccount({ token: 't', enterpriseid: 1, id, ...more } as SessionInfo)
const pushed = (type: number, remarks = '') => ({ type, remarks, date: '10:00' }) as RemindItem
/**
 * The total is 3 + 1 + 2 + 4 + 1 = 11. `ballot` and `sys` are left out, and `count` itself isn't
 * believed. Two announcements make it 13.
 */
const counts = { fs: 3, psi: 0, crm: 1, oa: 2, hr: 0, apv: 4, ballot: 5, sys: 6, fa: 1, count: 999 }
const broadcast = (count: number) => Array(count).fill({ id: 1, title: '', createddatetime: '', remarks: '', url: '' })

beforeEach(async () => {
  // Goes through another user first, so that signing in as 7 is a change each time and leaves
  // nothing of the test before.
  await signIn(0)
  await signIn(7)
})

test.each([
  ['ballots and the system have no part in the total', { count: counts }, '11', 11],
  ['announcements have', { count: counts, broadcast: broadcast(2) }, '13', 13],
  ['99 is still told', { count: { fs: 99 } }, '99', 99],
  ['more than that is not', { count: { fs: 99 }, broadcast: broadcast(1) }, '...', 100],
  ['nothing takes the badge away', { count: {} }, undefined, 0],
])('the badge: %s', (_, answer, badge, icon) => {
  // Sets a badge first; otherwise the case without counts couldn't show that it is taken away.
  updatePushMessage({ count: { fs: 1 } })
  updatePushMessage(answer)
  expect(tabBadges[0]).toBe(badge)
  expect(phone.sent.at(-1)).toEqual(['badge', icon])
})

test('a count of none also clears an icon that an earlier run has marked', () => {
  // Emptied after the sign-ins, so that the check below sees just this update. The 0 has to be
  // sent although the count was 0 before.
  phone.sent.length = 0
  updatePushMessage({ count: {} })
  expect(phone.sent).toEqual([['badge', 0]])
})

test('a pushed reminder adds one to its module, and leaves the other modules their texts', () => {
  updateMessageData([
    { type: 'crm', remarks: '回访', date: '09:00' },
    { type: 120, remarks: '公告', date: '08:00' },
    { type: 950, remarks: '无处可去', date: '08:00' },
  ])
  addReminder(pushed(250, '合同到期'))
  addReminder(pushed(950))
  // 250 belongs to crm. 950 belongs to no module, yet it counts in the total, which is therefore
  // 2.
  expect(Remind.Count).toMatchObject({ crm: 1, oa: 0, count: 2 })
  expect(Remind.Data).toMatchObject({ crm: { remarks: '合同到期', date: '10:00' }, oa: { remarks: '公告' } })

  // An answer that is no list leaves the texts alone, whereas a list, as in the next call,
  // replaces those of all modules and empties the ones it doesn't name.
  updateMessageData({ message: '没有权限' } as never)
  expect(Remind.Data.oa.remarks).toBe('公告')
  updateMessageData([{ type: 601, remarks: '支出', date: '11:00' }])
  expect([Remind.Data.fs.remarks, Remind.Data.oa.remarks, Remind.Data.crm.date]).toEqual(['支出', '', ''])
})

test('the next user of the phone sees nothing of the last one', async () => {
  updatePushMessage({ count: counts, broadcast: broadcast(1) })
  addReminder(pushed(501, '工资条'))
  await signIn(8)
  expect([Remind.Count.count, Remind.Data.hr.remarks, message.value.length, tabBadges[0]]).toEqual([
    0,
    '',
    0,
    undefined,
  ])
})

// Bound once for the whole table, and before the first push is received; `received` then reaches
// the store.
plusBind()
test.each([
  [1, 7, 1],
  ['1', '3,7', 1],
  [1, [3, '7'], 1],
  [1, 17, 0],
  ['1', '17,70', 0],
  [1, ['3'], 0],
  [2, 3, 1], // a reminder of another enterprise, and below those that name nobody
  [1, undefined, 1],
  [1, null, 1],
  [1, [], 1],
  [1, '', 1],
  [1, 0, 1],
])('of a push for enterprise %j and staff %j, staff 7 of enterprise 1 counts %i', (enterpriseid, staffid, counted) => {
  // Ids may come as numbers, as texts or as a list of either, and are compared whole: neither 17
  // nor '17,70' holds 7. A push that names no staff, be it by null, an empty list, '' or 0, is for
  // everybody in the enterprise.
  received({ type: 'remind', enterpriseid, staffid, data: pushed(501, '工资条') })
  expect([Remind.Count.count, Remind.Data.hr.remarks]).toEqual([counted, counted ? '工资条' : ''])
})

const record = { id: 41 }
// Most pages get the id of the record, 41. Type 500 opens the user's own file instead, with the id
// 7 from the session, and the wage list takes no id. Types without a page give undefined, so the
// caller has to expect that.
test.each([
  [0, undefined],
  [199, ['/pages/oa/detail/detail', record]],
  [205, ['/pages/crm/customer/views/views', record]],
  [207, ['/pages/crm/contract/views/views', record]],
  [209, ['/pages/crm/sea/views/views', record]],
  [213, ['/pages/crm/opportunity/views/views', record]],
  [214, undefined],
  [300, ['/pages/apv/detail/detail', record]],
  [400, ['/pages/psi/incomeDaily/views/views', record]],
  [408, ['/pages/psi/stockReturn/views/views', record]],
  [409, undefined],
  [500, ['/pages/hr/archives/save/save', { id: 7 }]],
  [501, ['/pages/hr/wage/list/list']],
  [502, ['/pages/hr/wage/list/list']],
  [600, ['/pages/fs/incomedaily/views/views', record]],
  [604, ['/pages/fs/payable/detailviews/detailviews', record]],
  [605, undefined],
  [700, ['/pages/ballot/detail/detail', record]],
  [800, undefined],
])('a reminder of type %i leads to %j', (type, place) => {
  expect(remindRoute({ type, relationid: 41 })).toEqual(place)
})

test('a staff record that may not be edited is opened for reading', async () => {
  // Signs the same user in again, now with the lock; the id still comes from the session.
  await signIn(7, { lockedit: true })
  expect(remindRoute({ type: 500, relationid: 41 })).toEqual(['/pages/hr/archives/archives', { id: 7 }])
})
