import dayjs from 'dayjs'
import { orEmpty } from '@/util/empty'
import { getRecord, noRecord } from '@/util/request'
import { flagsOf, isPending, type ClockShift, type ShiftDay, type Side } from '../shifts'

export interface ClockInDay extends ShiftDay {
  attendancename: string
  wificlockin: { mac: string; name: string }[]
  gpsclockin: unknown[]
  /** By how many milliseconds the service's clock is ahead of the phone's. */
  ahead: number
}

export async function readDay(): Promise<ClockInDay> {
  const answer = await getRecord<ClockInDay>('/api/hr/my/clockin/toDaysRecord')
  const ahead = dayjs(answer.date ?? null).diff()
  if (Number.isNaN(ahead)) throw noRecord()
  return { ...orEmpty(answer, { attendancename: '', wificlockin: [], gpsclockin: [], details: [] }), ahead }
}

/** The service's time. It is right also after the phone has slept. */
export const serverNow = (day?: ClockInDay) => dayjs(Date.now() + (day?.ahead ?? 0))

export const hasPlaces = ({ wificlockin, gpsclockin }: ClockInDay) => wificlockin.length + gpsclockin.length > 0

/** Whether a sign that the service calls missing can still be made today. */
export async function canStillBeSigned({ id }: ClockShift, side: Side) {
  const today = await readDay()
  const at = today.details.findIndex((shift) => shift.id === id)
  return at >= 0 && isPending(side, flagsOf(today, serverNow(today))[at])
}
