import { confirm, toast, wait } from './dialogs'

/** During an outage, a restart would end on the browser's or a gateway's own page, and what was typed would be lost. */
const canRestart = () =>
  fetch(location.pathname, { cache: 'no-store' })
    .then((answer) => answer.text())
    .then((start) => start.includes('id="app"'))
    .catch(() => false)

/** Only a restart helps where the browser doesn't ask again for a missing file, or where a new version has removed it. */
export async function offerRestart() {
  if (!(await canRestart().finally(wait()))) toast('页面加载失败，请检查网络后重试')
  else if (await confirm('页面加载失败，是否重新打开应用？')) location.reload()
}

const pause = 30_000

/**
 * Fetches code that the app needs without a tap of the user, as soon as the service answers: some browsers never ask again
 * for a file that was missing.
 */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (;;) {
    try {
      if (await canRestart()) return await load()
    } catch {
      // the next try may find it
    }
    await new Promise((later) => setTimeout(later, pause))
  }
}
