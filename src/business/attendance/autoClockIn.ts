import { watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { onNetworkChange } from '@/platform/network'
import { owner } from '@/platform/owner'
import { notify } from '@/platform/push'
import { asFailure, Failure } from '@/util/request'
import { account, isLogin } from '@/util/session/account'
import { hasPlaces, readDay, serverNow, type ClockInDay } from './clock/day'
import { dueSigns, expressSigns, isSettled, isSwitchedOn, readSettings, type ExpressSettings } from './clock/express'
import { byWifi, isAtWork, sendSign } from './clock/signing'
import { makeWhereabouts, minute, type SignFacts } from './clock/whereabouts'

const where = makeWhereabouts()
/** The day that was read last. It also tells the service's time. */
let day: ClockInDay | undefined
let saves = 0
/**
 * When nothing more is due today, no tick does anything until this changes: the user, the enterprise, the day or the
 * settings.
 */
const occasion = () => [account.enterpriseid, account.id, serverNow(day).format('YYYY-MM-DD'), saves].join('/')
let restsFor: string | undefined

let shownReason: string | undefined
/** Shows why a sign can't be made, but not every minute. A lost answer has no reason: the next tick tries again. */
function tellOnce({ message, refused, unseen, login }: Failure) {
  if ((refused || unseen) && !login && message !== shownReason) toast(message)
  shownReason = message
}

/** Sends the signs that are due. True if a shift was signed out. */
async function sendDue(settings: ExpressSettings, facts: SignFacts, stillWanted: () => boolean) {
  const latest = await readDay()
  const signs = dueSigns(settings, latest, serverNow(latest))
  let failure: Failure | undefined
  for (const sign of signs) {
    if (!stillWanted()) break
    try {
      await sendSign(sign, facts)
      expressSigns.value++
      void notify('打卡成功')
    } catch (problem) {
      failure = asFailure(problem)
      if (!failure.refused) break // the sign may be lost, and signing the next shift would close this one
    }
  }
  if (failure) {
    tellOnce(failure)
    throw failure
  }
  shownReason = undefined
  return signs.some(({ IsSign }) => !IsSign)
}

/** Signs what is due. False when nothing more can become due today. */
async function signWhatIsDue(stillWanted: () => boolean) {
  const settings = await readSettings()
  if (!isSwitchedOn(settings)) return false
  const today = (day = await readDay())
  if (!hasPlaces(today) || isSettled(today, serverNow(today))) return false

  if (!dueSigns(settings, today, serverNow(today)).length) return true
  await where.refresh(today)
  const facts = where.usable(2 * minute)
  if (!(byWifi(facts) || facts.longitude) || !stillWanted() || !(await isAtWork(facts))) return true

  // finding the place may have taken a while, and the user may have signed by hand meanwhile
  const signedOut = await sendDue(settings, facts, stillWanted)
  if (signedOut) await sendDue(settings, facts, stillWanted) // the next shift may have its turn now
  return true
}

/** Whoever looks at another page hasn't asked for what is read here: if that fails, the next tick reads it again. */
async function signOnce() {
  const began = occasion()
  if (!isLogin() || restsFor === began) return
  try {
    if (!(await signWhatIsDue(() => occasion() === began))) restsFor = began
  } catch (problem) {
    if (!(problem instanceof Failure)) throw problem
  }
}
let running: Promise<void> | undefined
const tick = () => (running ??= signOnce().finally(() => (running = undefined)))

let poll: ReturnType<typeof setInterval> | undefined
/** A tick that is under way may know nothing of what has changed, or fail because the phone has slept or has another network. */
export async function tickAnew() {
  await running
  if (!document.hidden) await tick()
}
/**
 * Starts the express clock-in: once a minute, and at once when somebody logs in, signs a shift by hand or leaves the
 * settings, when the app comes back, and when the network does, since a minute later the phone may sleep.
 */
export function check() {
  clearInterval(poll)
  poll = setInterval(tick, 60_000)
  document.addEventListener('visibilitychange', tickAnew)
  watch(owner, tickAnew, { immediate: true })
  onNetworkChange((type) => type !== 'none' && tickAnew())
}

/** Ends a pause, so that the next tick reads the new settings. */
export function settingsSaved() {
  saves++
}
