import { createApp } from 'vue'
import { entryPagePath } from './app.config'
import App from './App.vue'
import { toast } from './platform/dialogs'
import { relaunch, startPages } from './platform/pages'
import { restoreAccount } from './util/session/account'
import { Failure } from './util/request'
import './style.css'

const app = createApp(App)

function onError(problem: unknown) {
  if (problem instanceof Failure) return problem.unseen && toast(problem.message)
  const message = (problem as Error | undefined)?.message ?? JSON.stringify(problem)
  toast(`receive:${message}`, undefined, 3000)
  console.error(`onError:${message}`, problem)
}
app.config.errorHandler = onError
addEventListener('error', (event) => {
  if (!event.error) return // a notice of the browser's own, such as a delayed resize
  event.preventDefault()
  onError(event.error)
})
addEventListener('unhandledrejection', (event) => {
  event.preventDefault()
  onError(event.reason)
})

const pages = import.meta.glob<{ default: object }>('./pages/**/*.vue')
startPages(Object.fromEntries(Object.entries(pages).map(([file, load]) => [file.slice(2, -4), load])))

async function start() {
  await restoreAccount()
  app.mount('#app')
  await relaunch(`/${entryPagePath}`)
}
void start()
