import { watch } from 'vue'
import { system } from '@/platform/device'
import { alert, confirm, toast, wait } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { pause } from '@/util/pause'
import { asFailure, Failure } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { flagsOf, questionBefore, type ClockShift } from '../shifts'
import { serverNow, type ClockInDay } from './day'
import { byWifi, isAtWork, sendSign } from './signing'
import type { Today } from './useDay'
import { halfAnHour, minute, noPositionTexts, noWifiText, type SignFacts } from './whereabouts'

/** Why nothing can be signed with these facts. */
function obstacle({ gpsclockin }: ClockInDay, facts: SignFacts) {
  if (byWifi(facts)) return
  if (!gpsclockin.length) return system === 'android' ? '当前WIFI不是指定的有效WIFI' : noWifiText()
  if (facts.offline) return '无网络'
  if (!facts.longitude) return noPositionTexts[facts.noPosition ?? 'unknown']
}

/** Signing by hand, with its questions. `signed` runs after each sign. */
export function useSigning({ loaded, day, flags, where, look, stopClock }: Today, signed: () => unknown) {
  const ask = (question: string) => confirm(question, { title: '提示' })

  /** What was tapped, until it is over. Who leaves the page before the sign is sent no longer wants it. */
  let wish: { verb: string; sent?: boolean } | undefined
  const stillWanted = () => !!wish
  watch(
    useOnTop(),
    () => {
      if (!wish || wish.sent) return
      toast(`已取消${wish.verb}`)
      wish = undefined
    },
    { flush: 'sync' }, // a closed page watches nothing any more
  )

  /** Waits until the phone knows where it is: for 20 seconds, or for a minute if it sleeps meanwhile. */
  async function findPlace() {
    const since = Date.now()
    const missing = () => obstacle(day.value!, where.usable())
    let looking: Promise<void> | undefined
    for (let left = 20_000; missing() && left > 0 && stillWanted() && Date.now() - since < minute; left -= 250) {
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

  async function submit(Id: number, IsSign: boolean, forced = false): Promise<void> {
    const facts = await findPlace().finally(wait('GPS正在定位，请稍等...'))
    if (!stillWanted()) return
    const why = obstacle(day.value!, facts)
    if (why) throw Failure.of(why)
    const force = byWifi(facts) ? '当前WIFI非指定可打卡WIFI，是否强制打卡？' : '当前GPS不在打卡范围内，是否强制打卡？'
    const since = Date.now()
    const [atWork] = await Promise.all([isAtWork(facts), loaded.load()]).finally(wait())
    if (!stillWanted() || !canBeSigned(Id, IsSign)) return
    if (!atWork && !forced && !((await confirm(force)) && canBeSigned(Id, IsSign))) return
    if (Date.now() - since > minute) return submit(Id, IsSign, forced || !atWork) // the phone may be elsewhere by now
    wish!.sent = true
    const answer = await sendSign({ Id, IsSign }, facts).finally(wait())

    // the day may have been read again meanwhile
    const shift = day.value!.details.find(({ id }) => id === Id)
    const { signtime, signstate, signouttime, signoutstate, minendtime } = { ...shift, ...answer }
    if (shift) Object.assign(shift, { signtime, signstate, signouttime, signoutstate, minendtime })
    toast(IsSign ? '签到成功' : '签退成功', 'success')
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

  const { act, busy } = useAction(async (verb: string, run: () => Promise<void>) => {
    wish = { verb }
    try {
      await run()
    } catch (problem) {
      const failure = asFailure(problem)
      // stays until it is read: by now the phone may be in a pocket
      if (stillWanted() && !failure.login) void alert(verb, failure.message)
      failure.unseen = false
      throw failure
    } finally {
      wish = undefined
    }
  })
  return {
    busy,
    clockin: (at: number) => act(flags.value[at].allowsign ? '签到' : '签退', () => clockin(at)),
    signAgain: (shift: ClockShift) => act('签退', () => signAgain(shift)),
  }
}
