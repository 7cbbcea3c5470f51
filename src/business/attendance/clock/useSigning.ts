import { watch } from 'vue'
import { system } from '@/platform/device'
import { alert, confirm, cover, toast } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { pause } from '@/util/pause'
import { asFailure, Failure } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { flagsOf, questionBefore, sideOf, type ClockShift } from '../shifts'
import { serverNow, type ClockInDay } from './day'
import { byWifi, isAtWork, sendSign, type WantedSign } from './signing'
import type { Today } from './useDay'
import { halfAnHour, minute, noPositionTexts, noWifiText, type SignFacts } from './whereabouts'

/** Why nothing can be signed with these facts. */
function obstacle({ gpsclockin }: ClockInDay, facts: SignFacts) {
  if (byWifi(facts)) return
  if (!gpsclockin.length) return system === 'android' ? '当前WIFI不是指定的有效WIFI' : noWifiText()
  if (facts.offline) return '无网络'
  if (!facts.longitude) return noPositionTexts[facts.noPosition ?? 'unknown']
}

function forceQuestion(facts: SignFacts) {
  if (byWifi(facts)) return '当前WIFI非指定可打卡WIFI，是否强制打卡？'
  const hint = facts.accuracy > 1000 ? '当前只有大致位置，如未允许精确位置，请在系统设置中开启。' : ''
  return `${hint}当前GPS不在打卡范围内，是否强制打卡？`
}

/** Signing by hand, with its questions. `signed` runs after each sign. */
export function useSigning({ loaded, day, flags, where, look, stopClock }: Today, signed: () => unknown) {
  /**
   * What was tapped, until it is over. Who leaves the page before the sign is sent no longer wants it. Who agrees to sign
   * from elsewhere isn't asked again for a minute.
   */
  let wish: { verb: string; agreedAt: number; sent?: boolean } | undefined
  const stillWanted = () => !!wish
  watch(
    useOnTop(),
    () => {
      if (!wish || wish.sent) return
      toast(`本次未${wish.verb}`)
      wish = undefined
    },
    { flush: 'sync' }, // a closed page watches nothing any more
  )

  const missing = (placeGoodFor?: number) => obstacle(day.value!, where.usable(placeGoodFor))
  /** Waits until the phone knows where it is: for 20 seconds, or for a minute if it sleeps meanwhile. */
  async function findPlace() {
    const since = Date.now()
    let looking: Promise<void> | undefined
    let ask = true
    for (let left = 20_000; missing() && left > 0 && stillWanted() && Date.now() - since < minute; left -= 250) {
      looking ??= look({ ask })?.finally(() => (looking = undefined))
      await pause(250)
      ask = !where.hasJustAnswered() // some browsers ask the user at each look
      if (!looking && missing() !== noPositionTexts.unknown) break // nothing more will come
    }
    return where.usable(halfAnHour)
  }
  /**
   * Whether the shift still waits for just this sign. A question may have been left open over night, the shift may have
   * been signed elsewhere, and the phone's clock may have been wrong.
   */
  function canBeSigned({ Id, IsSign }: WantedSign) {
    const at = day.value!.details.findIndex(({ id }) => id === Id)
    if (at < 0) return false
    const { allowsign, allowsignout, signagain } = flagsOf(day.value!, serverNow(day.value))[at]
    return IsSign ? allowsignout && !day.value!.details[at].signtime : signagain || (allowsignout && !allowsign)
  }
  const isSigned = ({ Id, IsSign }: WantedSign) =>
    day.value!.details.some((shift) => shift.id === Id && sideOf(shift, { isSign: IsSign }).time)

  async function send(sign: WantedSign, facts: SignFacts) {
    wish!.sent = true
    const answer = await sendSign(sign, facts).finally(cover())

    // the day may have been read again meanwhile
    const shift = day.value!.details.find(({ id }) => id === sign.Id)
    const { signtime, signstate, signouttime, signoutstate, minendtime } = { ...shift, ...answer }
    if (shift) Object.assign(shift, { signtime, signstate, signouttime, signoutstate, minendtime })
    toast(`${wish!.verb}成功`, 'success')
    if (!flags.value.some(({ allowsignout, signagain }) => allowsignout || signagain)) stopClock()
    signed()
  }

  /**
   * Finding a new position may take long indoors. One that is at most `placeGoodFor` old therefore counts, unless the
   * service says that it isn't at work.
   */
  async function submit(sign: WantedSign, placeGoodFor?: number): Promise<void> {
    const usesOldPlace = missing() && !missing(placeGoodFor)
    const facts = usesOldPlace ? where.usable(placeGoodFor) : await findPlace().finally(cover('GPS正在定位，请稍等...'))
    if (!stillWanted()) return
    const why = obstacle(day.value!, facts)
    if (why) throw Failure.of(why)

    const since = Date.now()
    const justAgreed = since - wish!.agreedAt < minute
    const [allowed] = await Promise.all([justAgreed || isAtWork(facts), loaded.load()]).finally(cover())
    if (!stillWanted()) return
    // if the day can't be read again, the shifts that are shown are enough
    if (!canBeSigned(sign)) {
      if (isSigned(sign)) return // on another phone
      throw Failure.of(`本次未${wish!.verb}`)
    }
    if (Date.now() - since >= minute) {
      if (loaded.failure.value) throw loaded.failure.value // on a dead network it would begin anew without end
      return submit(sign) // the phone may be elsewhere by now
    }
    if (allowed) return send(sign, facts)
    if (usesOldPlace) return submit(sign)

    if (!(await confirm(forceQuestion(facts)))) return
    wish!.agreedAt = Date.now()
    const justLookedFor = !byWifi(facts) && wish!.agreedAt - since < minute
    return submit(sign, justLookedFor ? halfAnHour : undefined)
  }

  const { act, busy } = useAction(async (sign: WantedSign, question?: string) => {
    const verb = sign.IsSign ? '签到' : '签退'
    wish = { verb, agreedAt: 0 }
    try {
      if (!question || (await confirm(question, { title: '提示' }))) await submit(sign, 2 * minute)
    } catch (problem) {
      const failure = asFailure(problem)
      const mayBeSigned = wish?.sent && failure.mayHaveArrived
      // stays until it is read: by now the phone may be in a pocket
      if (stillWanted() && !failure.login)
        void alert(verb, mayBeSigned ? `没有收到结果，请核对${verb}时间` : failure.message)
      failure.unseen = false
      throw failure
    } finally {
      wish = undefined
    }
  })
  return {
    busy,
    /** The question may be open for long: what counts is what the button said when it was tapped. */
    clockin: (at: number) =>
      act(
        { Id: day.value!.details[at].id, IsSign: flags.value[at].allowsign },
        questionBefore(at, day.value!, serverNow(day.value)),
      ),
    signAgain: ({ id }: ClockShift) => act({ Id: id, IsSign: false }, '是否重签？'),
  }
}
