import { reactive } from 'vue'
import { system } from '@/platform/device'
import { networkType } from '@/platform/network'
import { addressOf, findPosition, NoPosition, type NoPositionReason, type Place } from '@/platform/place'
import { findAccessPoint } from '@/platform/wifi'
import { pause } from '@/util/pause'
import type { ClockInDay } from './day'

/** Where the phone is. What isn't known is "". */
export interface SignFacts {
  address: string
  longitude: string
  latitude: string
  /** By how many metres the position may be wrong. */
  accuracy: number
  /** The name of the access point, and its address. */
  wifi: string
  mac: string
  /** The access point is one of the company's. */
  iswifirange: boolean
  /** Why the latest request brought no position. */
  noPosition?: NoPositionReason
  /** The phone has no network. */
  offline?: boolean
}
const noWifi = { wifi: '', mac: '', iswifirange: false }
const noPlace = { address: '', longitude: '', latitude: '', accuracy: 0 }
export const minute = 60_000
/** If no newer position can be found: found at the entrance, it still counts at the desk. */
export const halfAnHour = 30 * minute

/** Waits at most three seconds for the address, so that signing isn't held up. */
const addressInTime = (position: Place) =>
  Promise.race([addressOf(position), pause(3000).then(() => `${position.latitude}, ${position.longitude}`)])

/** The phone's access point and position, as last read. The screen and the express clock-in each have their own. */
export function makeWhereabouts() {
  const facts = reactive<SignFacts>({ ...noWifi, ...noPlace })
  const readAt = { wifi: 0, place: 0 }
  let answeredAt = 0
  let locating: Promise<void> | undefined

  async function readWifi({ wificlockin }: ClockInDay, onWifi: boolean, ask: boolean) {
    const counts = onWifi && system === 'android' && wificlockin.length
    const point = counts ? await findAccessPoint({ ask }).catch(() => undefined) : undefined
    const own = wificlockin.find(({ mac }) => mac === point?.mac)
    Object.assign(facts, point ? { mac: point.mac, wifi: own?.name ?? point.name, iswifirange: !!own } : noWifi)
    readAt.wifi = Date.now()
  }
  async function locate(ask: boolean) {
    const asked = Date.now() // the answer may have waited while the phone slept
    if (!isFresh('place', halfAnHour)) Object.assign(facts, noPlace)
    if (ask) facts.noPosition = undefined
    try {
      const position = await findPosition({ ask })
      if (!position) return void (facts.noPosition ??= 'unknown') // an earlier refusal still holds
      const { accuracy } = position
      const found = { longitude: String(position.longitude), latitude: String(position.latitude), accuracy }
      const moved = found.longitude !== facts.longitude || found.latitude !== facts.latitude
      // set both at once, so that no sign has the address of another place
      const address = moved ? await addressInTime(position) : facts.address
      Object.assign(facts, found, { address, noPosition: undefined })
      readAt.place = asked
    } catch (problem) {
      facts.noPosition = problem instanceof NoPosition ? problem.reason : 'unknown'
    } finally {
      if (ask) answeredAt = Date.now()
    }
  }
  async function readPlace({ gpsclockin }: ClockInDay, ask: boolean) {
    if (!gpsclockin.length) Object.assign(facts, noPlace)
    else if (!facts.offline) await (locating ??= locate(ask).finally(() => (locating = undefined)))
  }
  const isFresh = (kind: keyof typeof readAt, goodFor = minute / 2) => Date.now() - readAt[kind] <= goodFor

  return {
    facts,
    /** A look that may ask the user has ended less than three seconds ago. */
    hasJustAnswered: () => Date.now() - answeredAt < 3000,
    /** Only with `ask` may the phone ask the user for permission. */
    async refresh(day: ClockInDay, { ask = false } = {}) {
      const network = await networkType()
      facts.offline = network === 'none'
      await Promise.all([readWifi(day, network === 'wifi', ask), readPlace(day, ask)])
    },
    /** The facts for a sign, without those read more than half a minute ago. The position may count for longer. */
    usable: (placeGoodFor?: number): SignFacts => ({
      ...facts,
      ...(!isFresh('wifi') && noWifi),
      ...(!isFresh('place', placeGoodFor) && noPlace),
    }),
  }
}

export const noPositionTexts: Record<NoPositionReason, string> = {
  refused: '未获得定位权限，请在设置中允许定位',
  off: '定位服务已关闭，请在设置中开启',
  unknown: '暂时无法定位',
}
export const noWifiText = () =>
  system === 'android' ? '未连接WIFI' : `暂不支持${system === 'ios' ? 'iOS' : '当前'}设备WIFI打卡`
