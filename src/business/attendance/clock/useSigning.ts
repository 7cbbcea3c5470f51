import { system } from '@/platform/device'
import { confirm, toast, wait } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { pause } from '@/util/pause'
import { aloud } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { flagsOf, questionBefore, type ClockShift } from '../shifts'
import { serverNow, type ClockInDay } from './day'
import { byWifi, isAtWork, sendSign } from './signing'
import type { Today } from './useDay'
import { halfAnHour, noPositionTexts, noWifiText, type SignFacts } from './whereabouts'

/** Why nothing can be signed with these facts. */
function obstacle({ gpsclockin }: ClockInDay, facts: SignFacts) {
  if (byWifi(facts)) return
  if (!gpsclockin.length) return system === 'android' ? '当前WIFI不是指定的有效WIFI' : noWifiText()
  if (facts.offline) return '无网络'
  if (!facts.longitude) return noPositionTexts[facts.noPosition ?? 'unknown']
}

/** Signing by hand, with its questions. `signed` runs after each sign. */
export function useSigning({ loaded, day, flags, where, look, stopClock }: Today, signed: () => unknown) {
  const onTop = useOnTop()
  const ask = async (question: string, title = '提示') => onTop() && confirm(question, { title })

  /** Who leaves the page no longer wants to sign, nor does who lets the phone sleep for a minute. */
  function beginWish() {
    const since = Date.now()
    return () => onTop() && Date.now() - since < 60_000
  }
  /** Waits until the phone knows where it is, for up to 20 seconds. Those that it sleeps don't count. */
  async function findPlace(stillWanted: () => boolean) {
    const missing = () => obstacle(day.value!, where.usable())
    let looking: Promise<void> | undefined
    for (let left = 20_000; missing() && left > 0 && stillWanted(); left -= 250) {
      looking ??= look({ ask: true })?.finally(() => (looking = undefined))
      await pause(250)
      if (!looking && missing() !== noPositionTexts.unknown) break // nothing more will come
    }
    return where.usable(halfAnHour)
  }
  /**
   * Whether the shift still waits for just this sign. A question may have been left open over night, the shift may have
   * been signed elsewhere, and the phone's clock may have been wrong.
   */
  function canBeSigned(id: number, isSign: boolean) {
    const at = day.value!.details.findIndex((shift) => shift.id === id)
    if (at < 0) return false
    const { allowsign, allowsignout, signagain } = flagsOf(day.value!, serverNow(day.value))[at]
    return isSign ? allowsignout && !day.value!.details[at].signtime : signagain || (allowsignout && !allowsign)
  }

  async function submit(Id: number, IsSign: boolean): Promise<void> {
    let stillWanted = beginWish()
    const facts = await findPlace(stillWanted).finally(wait('GPS正在定位，请稍等...'))
    if (!stillWanted()) return
    const why = obstacle(day.value!, facts)
    if (why) return toast(why)
    const force = byWifi(facts) ? '当前WIFI非指定可打卡WIFI，是否强制打卡？' : '当前GPS不在打卡范围内，是否强制打卡？'
    stillWanted = beginWish()
    const [atWork] = await Promise.all([isAtWork(facts), loaded.load()]).finally(wait())
    if (!stillWanted() || !canBeSigned(Id, IsSign)) return
    if (!atWork && !((await ask(force, '系统提示')) && canBeSigned(Id, IsSign))) return
    if (!stillWanted()) return submit(Id, IsSign) // the question was open for long: the phone may be elsewhere by now
    const answer = await sendSign({ Id, IsSign }, facts).finally(wait())

    // the day may have been read again meanwhile
    const shift = day.value!.details.find(({ id }) => id === Id)
    const { signtime, signstate, signouttime, signoutstate, minendtime } = { ...shift, ...answer }
    if (shift) Object.assign(shift, { signtime, signstate, signouttime, signoutstate, minendtime })
    if (onTop()) toast(IsSign ? '签到成功' : '签退成功', 'success')
    if (!flags.value.some(({ allowsignout, signagain }) => allowsignout || signagain)) stopClock()
    signed()
  }

  async function clockin(at: number) {
    const shift = day.value!.details[at]
    const IsSign = flags.value[at].allowsign // the questions may have been open for long: what counts is the tap
    const question = questionBefore(at, day.value!, serverNow(day.value))
    if (!question || (await ask(question))) await submit(shift.id, IsSign)
  }
  async function signAgain(shift: ClockShift) {
    if (await ask('是否重签？')) await submit(shift.id, false)
  }

  // who has left the page reads no late message
  const { act, busy } = useAction((run: () => Promise<void>) =>
    run().catch((problem) => onTop() && aloud(Promise.reject(problem))),
  )
  return {
    busy,
    clockin: (at: number) => act(() => clockin(at)),
    signAgain: (shift: ClockShift) => act(() => signAgain(shift)),
  }
}
