import { onPhone } from './device'
import { clientId, keepClientId, received } from './push'
import { uri } from './uri'

const firstPause = 5000
const longestPause = 10 * 60_000

/** Keeps a connection open over which the service sends its messages. The returned function closes it. */
function openLine(service: string) {
  let line: EventSource
  let pause = firstPause
  let clock: ReturnType<typeof setTimeout>
  function open() {
    line = new EventSource(uri`${service}/push?clientid=${clientId()}`)
    line.onmessage = ({ data }) => received(data)
    line.onopen = () => {
      pause = firstPause
    }
    line.onerror = () => {
      if (line.readyState !== line.CLOSED) return // the browser restores a lost connection itself, but not a refused one
      clock = setTimeout(open, pause)
      pause = Math.min(2 * pause, longestPause)
    }
  }
  open()
  return () => {
    clearTimeout(clock)
    line.close()
  }
}

/**
 * Receives messages from now on, over this connection until the phone's push service takes over. Browsers have no such
 * service, and many Android phones neither.
 */
export async function startPush(service: string) {
  const closeLine = openLine(service)
  if (!onPhone) return
  const { start } = await import('./pushOnPhone')
  await start((token) => {
    keepClientId(token)
    closeLine()
  })
}
