import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { newStaff } from '@/business/staff/record/record'
import { comingAdjustment } from '@/business/staff/record/pay'
import { dayAfter, endLike } from '@/business/staffContract/contracts'

test.each([
  ['2026-03-15', '2026-06-15'],
  ['2026-08-31', '2026-11-30'],
  ['2027-11-30', '2028-02-29'],
])('probation that begins on %s ends on %s', (day, end) => {
  expect(newStaff(dayjs(day)).regulardate).toBe(end)
})

test.each([
  [[-30, -1], 0],
  [[-1, 0], 2],
  [[60, 30, -5], 2],
])('of adjustments %j days from today, the pay page shows number %i', (days, id) => {
  const adjustments = days.map((ahead, i) => ({ id: i + 1, date: dayjs().add(ahead, 'day').format('YYYY-MM-DD') }))
  expect(comingAdjustment(adjustments)).toBe(id)
})

test.each([
  ['2023-05-12', '2026-05-12', '2029-05-13'],
  ['2023-05-12', '2026-05-11', '2029-05-11'],
  ['2025-03-01', '2028-02-29', '2031-02-28'],
  ['2024-02-29', '2025-02-28', '2026-03-01'],
  ['2025-09-01', '2026-02-28', '2026-08-31'],
  ['2026-01-31', '2026-04-14', '2026-06-29'],
])('a contract from %s to %s is renewed until %s', (StartDate, EndDate, end) => {
  expect(endLike({ StartDate, EndDate }, dayAfter(EndDate))).toBe(end)
})
