import { confirm, toast, wait } from './dialogs'

/** During an outage, a restart would end on the browser's or a gateway's own page, and what was typed would be lost. */
const canRestart = () =>
  fetch(location.pathname, { cache: 'no-store' })
    .then((answer) => answer.text())
    .then((start) => start.includes('id="app"'))
    .catch(() => false)

async function askToRestart() {
  if (await confirm('页面加载失败，是否重新打开应用？')) location.reload()
}

/** Only a restart helps where the browser doesn't ask again for a missing file, or where a new version has removed it. */
export async function offerRestart() {
  if (await canRestart().finally(wait())) await askToRestart()
  else toast('页面加载失败，请检查网络后重试')
}

const pause = 30_000

/** Fetches code that the app needs without a tap of the user. If that fails, it tries again when the service answers. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (let tries = 1; ; tries++) {
    try {
      return await load()
    } catch {
      if (tries === 2) void askToRestart()
      do await new Promise((later) => setTimeout(later, pause))
      while (!(await canRestart()))
    }
  }
}
