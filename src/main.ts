import { createApp } from 'vue'
import { entryPagePath, openToAll } from './app.config'
import App from './App.vue'
import { onPhone } from './platform/device'
import { toast } from './platform/dialogs'
import { dropStrayTaps } from './platform/input/doubleTap'
import { loadEncrypted } from './platform/phone/encrypted'
import { frameForTabKey } from './platform/input/focus'
import { offerRestart } from './platform/parts'
import { relaunch, showAgain, startPages } from './platform/pages'
import { followTabs, isLogin, restoreAccount } from './util/session/account'
import { Failure } from './util/request'
import './style.css'

const app = createApp(App)

/** The errors of parts that could not be fetched, such as a picker that is opened for the first time. */
const lostParts = new WeakSet<Error>()
addEventListener('vite:preloadError', ({ payload }) => lostParts.add(payload))
let hasLost = false
function onLostPart() {
  if (hasLost) void offerRestart()
  else toast('加载失败，请检查网络后重试')
  hasLost = true
}

function onError(problem: unknown) {
  if (problem instanceof Failure) return problem.unseen && toast(problem.message)
  if (lostParts.has(problem as Error)) return onLostPart()
  const message = (problem as Error | undefined)?.message ?? JSON.stringify(problem)
  toast(`receive:${message}`, undefined, 3000)
  console.error(`onError:${message}`, problem)
}
app.config.errorHandler = onError
addEventListener('error', (event) => {
  if (!event.error) return // only a notice of the browser, such as a delayed resize
  event.preventDefault()
  onError(event.error)
})
addEventListener('unhandledrejection', (event) => {
  event.preventDefault()
  onError(event.reason)
})

const firstPages = import.meta.glob<{ default: object }>(['./pages/main/main.vue', './pages/account/login/login.vue'])
async function loadPage(path: string) {
  const file = `./${path}.vue`
  const load = firstPages[file] ?? (await import('./pageFiles')).default[file]
  return (await load()).default
}

/** Fewer than 21 letters fit side by side: the window is small, or the phone's owner has enlarged the letters. */
function markNarrow() {
  const frame = document.querySelector('#app')!
  frame.classList.toggle('narrow', frame.clientWidth < 21 * parseFloat(getComputedStyle(frame).fontSize))
}

async function start() {
  // browsers that have this function also have the others in that file
  if (!('toSorted' in Array.prototype)) await import('./platform/olderWebView')
  if (onPhone) loadEncrypted()
  startPages(loadPage, (path) => isLogin() || openToAll.test(path))
  dropStrayTaps()
  frameForTabKey()
  markNarrow()
  await restoreAccount()
  followTabs()
  // the user has come back to the app
  document.addEventListener('visibilitychange', () => document.hidden || (isLogin() && showAgain()))
  app.mount('#app')
  await relaunch(`/${entryPagePath}`)
}
// a page that frames the app could lay its own buttons over those of the app
if (self === top) void start()
