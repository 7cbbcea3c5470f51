/*
 * Checks two date calculations of the staff record: the end of probation for a newcomer, and which
 * pay adjustment is shown as the coming one.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { newStaff } from '@/business/staff/record/record'
import { comingAdjustment } from '@/business/staff/record/pay'

// Three months on, cut to the last day of a shorter month: 31 August gives 30 November.
test.each([
  ['2026-03-15', '2026-06-15'],
  ['2026-08-31', '2026-11-30'],
  ['2027-11-30', '2028-02-29'],
])('probation that begins on %s ends on %s', (day, end) => {
  expect(newStaff(dayjs(day)).regulardate).toBe(end)
})

// Today still counts as coming, and the nearest date wins whatever the order: of 60, 30 and -5
// days it is the second. 0 means there is none.
test.each([
  [[-30, -1], 0],
  [[-1, 0], 2],
  [[60, 30, -5], 2],
])('of adjustments %j days from today, the pay page shows number %i', (days, id) => {
  const adjustments = days.map((ahead, i) => ({ id: i + 1, date: dayjs().add(ahead, 'day').format('YYYY-MM-DD') }))
  expect(comingAdjustment(adjustments)).toBe(id)
})
