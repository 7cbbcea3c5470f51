import { confirm, toast, underCover } from './dialogs'

/** The service answers, and with the app: a gateway may have a page of its own. */
const isAppServed = () =>
  fetch(location.pathname, { cache: 'no-store' })
    .then((answer) => answer.text())
    .then((start) => start.includes('id="app"'))
    .catch(() => false)

async function offer() {
  const served = await underCover(isAppServed())
  if (served === false) toast('页面加载失败，请检查网络后重试')
  else if (served && (await confirm('页面加载失败，是否重新打开应用？\n未保存的内容将会丢失'))) location.reload()
}
let offering: Promise<void> | undefined
/**
 * Only a restart helps where the browser doesn't ask again for a missing file, or where a new version has removed it. During
 * an outage it would end on the browser's or a gateway's own page. Several missing files lead to one question.
 */
export const offerRestart = () => (offering ??= offer().finally(() => (offering = undefined)))

const pause = 30_000

/**
 * Fetches code that the app needs without a tap of the user, as soon as the service answers: some browsers never ask again
 * for a file that was missing.
 */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (;;) {
    try {
      if (await isAppServed()) return await load()
    } catch {
      // the next try may find it
    }
    await new Promise((later) => setTimeout(later, pause))
  }
}
