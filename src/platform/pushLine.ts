import { onPhone } from './device'
import { clientId, keepClientId, received } from './push'
import { uri } from './uri'

const firstPause = 5000
const longestPause = 10 * 60_000
/** So long a tab keeps its connection when the user looks at another one. */
const glance = 60_000

/**
 * Keeps a connection open over which the service sends its messages. The returned function closes it. `missed` runs when it
 * opens in a tab that was out of sight for a while: what was sent meanwhile is lost.
 */
function openLine(service: string, missed: () => unknown) {
  let line: EventSource | undefined
  let pause = firstPause
  let clock: ReturnType<typeof setTimeout>
  let leaving: ReturnType<typeof setTimeout>
  let hasMissed = document.hidden
  function close() {
    clearTimeout(clock)
    line?.close()
  }
  function open() {
    close()
    const fresh = (line = new EventSource(uri`${service}/push?clientid=${clientId()}`))
    fresh.onmessage = ({ data }) => received(data)
    fresh.onopen = () => {
      pause = firstPause
      // not after each lost connection: some proxies cut a quiet one every minute
      if (hasMissed) missed()
      hasMissed = false
    }
    fresh.onerror = () => {
      if (fresh.readyState !== fresh.CLOSED) return // the browser restores a lost connection itself, but not a refused one
      clock = setTimeout(open, pause)
      pause = Math.min(2 * pause, longestPause)
    }
  }
  function leave() {
    hasMissed = true
    close()
  }
  // browsers allow six connections to a service: with as many tabs, their lines would leave none to ask with
  function followTab() {
    clearTimeout(leaving)
    if (document.hidden) leaving = setTimeout(leave, glance)
    else if (!line || line.readyState === line.CLOSED) open()
  }
  if (onPhone) open()
  else {
    followTab()
    document.addEventListener('visibilitychange', followTab)
  }
  return close
}

/**
 * Receives messages from now on, over this connection until the phone's push service takes over. Browsers have no such
 * service, and many Android phones neither.
 */
export async function startPush(service: string, missed: () => unknown) {
  const closeLine = openLine(service, missed)
  if (!onPhone) return
  const { start } = await import('./pushOnPhone')
  await start((token) => {
    keepClientId(token)
    closeLine()
  })
}
