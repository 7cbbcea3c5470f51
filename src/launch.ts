/*
 * Runs the start-up work from one list of functions, some imported as they are, some written here
 * to put calls in order. Several await `sessionPage()` and go on only once it resolves, so their
 * later calls can come long after `launch` has returned. The caller gets no result: a failure
 * shows up only as a console warning.
 */
import { dragLikeAFinger } from './platform/input/mouse'
import { setFullScreen, startPhoneWindow } from './platform/phone/phoneWindow'
import { fetchPart } from './platform/parts'
import { askToNotify } from './platform/push'
import { startPush } from './platform/pushLine'
import { onShortcut } from './platform/shortcuts'
import { confirmStart } from './platform/updates'
import { isLogin, sessionPage } from './util/session/account'
import { plusBind, readMissed } from './util/remind/remind'
import { webUrl } from './util/request'
import { openShortcut } from './util/shortcuts'
import { check } from './util/update'

async function stayFullScreen() {
  if (!isLogin()) await setFullScreen(true)
  await sessionPage()
  await setFullScreen(false)
}

async function receivePushes() {
  plusBind()
  await startPush(webUrl, readMissed)
}

async function clockIn() {
  await sessionPage()
  const autoClockIn = await fetchPart(() => import('./business/attendance/autoClockIn'))
  autoClockIn.check()
}

const steps: (() => unknown)[] = [
  confirmStart,
  startPhoneWindow,
  dragLikeAFinger,
  stayFullScreen,
  check,
  receivePushes,
  () => sessionPage().then(askToNotify),
  clockIn,
  () => onShortcut(openShortcut),
]

/**
 * Starts everything that runs in the background. No step waits for another one, and one may fail without harm to the
 * others.
 */
export function launch() {
  // The async wrapper turns even an immediate throw into a rejection, so `catch` logs it and the
  // loop goes on.
  for (const step of steps) void (async () => step())().catch((problem) => console.warn(problem))
}
