import { onPhone } from './device'
import { clientId, keepClientId, received } from './push'
import { uri } from './uri'

const firstPause = 5000
const longestPause = 10 * 60_000

/**
 * Keeps a connection open over which the service sends its messages. The returned function closes it. `missed` runs when it
 * opens in a tab that was out of sight: what was sent meanwhile is lost.
 */
function openLine(service: string, missed: () => unknown) {
  let line: EventSource | undefined
  let pause = firstPause
  let clock: ReturnType<typeof setTimeout>
  let wasHidden = document.hidden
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
      if (wasHidden) missed()
      wasHidden = false
    }
    fresh.onerror = () => {
      if (fresh.readyState !== fresh.CLOSED) return // the browser restores a lost connection itself, but not a refused one
      clock = setTimeout(open, pause)
      pause = Math.min(2 * pause, longestPause)
    }
  }
  // browsers allow six connections to a service: with as many tabs, their lines would leave none to ask with
  function followTab() {
    if (document.hidden) {
      wasHidden = true
      close()
    } else if (!line || line.readyState === line.CLOSED) open()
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
