import dayjs from 'dayjs'
import { orEmpty } from '@/util/empty'
import { getRecord, noRecord } from '@/util/request'
import type { ClockShift } from '../shifts'

export interface ClockInDay {
  attendancename: string
  /** The service's date and time. */
  date: string
  wificlockin: { mac: string; name: string }[]
  gpsclockin: unknown[]
  details: ClockShift[]
  /** By how many milliseconds the service's clock is ahead of the phone's. */
  ahead: number
}

export async function readDay(): Promise<ClockInDay> {
  const answer = await getRecord<ClockInDay>('/api/hr/my/clockin/toDaysRecord')
  const ahead = dayjs(answer.date ?? null).diff()
  if (Number.isNaN(ahead)) throw noRecord()
  return { ...orEmpty(answer, { attendancename: '', wificlockin: [], gpsclockin: [], details: [] }), ahead }
}

/** The service's time plus what has passed since: right also after the phone's timers have slept. */
export const serverNow = (day?: ClockInDay) => dayjs(Date.now() + (day?.ahead ?? 0))

export const hasPlaces = ({ wificlockin, gpsclockin }: ClockInDay) => wificlockin.length + gpsclockin.length > 0
