import { system } from '@/platform/device'
import { confirm, toast, wait } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { aloud } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { flagsOf, questionBefore, type ClockShift } from '../shifts'
import { serverNow, type ClockInDay } from './day'
import { byWifi, isAtWork, sendSign } from './signing'
import type { Today } from './useDay'
import { noPositionTexts, noWifiText, type SignFacts } from './whereabouts'

/** Why nothing can be signed with these facts. */
function obstacle({ gpsclockin }: ClockInDay, facts: SignFacts) {
  if (byWifi(facts)) return
  if (!gpsclockin.length) return system === 'android' ? '当前WIFI不是指定的有效WIFI' : noWifiText()
  if (facts.longitude) return
  return facts.noPosition && facts.noPosition !== 'unknown'
    ? noPositionTexts[facts.noPosition]
    : 'GPS正在定位，请稍等...'
}

/** Signing by hand, with its questions. `signed` runs after each sign. */
export function useSigning({ loaded, day, flags, where, look, stopClock }: Today, signed: () => unknown) {
  const onTop = useOnTop()
  const ask = async (question: string, title = '提示') => onTop() && confirm(question, { title })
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

  async function submit({ id: Id }: ClockShift, IsSign: boolean) {
    const facts = where.usable()
    const why = obstacle(day.value!, facts)
    if (why) {
      void look({ ask: true })
      return toast(why)
    }
    const force = byWifi(facts) ? '当前WIFI非指定可打卡WIFI，是否强制打卡？' : '当前GPS不在打卡范围内，是否强制打卡？'
    const [atWork] = await Promise.all([isAtWork(facts), loaded.load()]).finally(wait())
    if (!canBeSigned(Id, IsSign)) return
    if (!atWork && !((await ask(force, '系统提示')) && canBeSigned(Id, IsSign))) return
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
    if (!question || (await ask(question))) await submit(shift, IsSign)
  }
  async function signAgain(shift: ClockShift) {
    if (await ask('是否重签？')) await submit(shift, false)
  }

  const { act, busy } = useAction((run: () => Promise<void>) => aloud(run()))
  return {
    busy,
    clockin: (at: number) => act(() => clockin(at)),
    signAgain: (shift: ClockShift) => act(() => signAgain(shift)),
  }
}
