import { onPhone } from './device'
import { clientId, keepClientId, received } from './push'
import { uri } from './uri'

const firstPause = 5000
const longestPause = 10 * 60_000

/** Holds a line over which the service sends its messages. What comes back closes it. */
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
      if (line.readyState !== line.CLOSED) return // the browser takes up a lost line by itself, but no refused one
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
 * Messages come from now on: over the line, until the phone's push service has taken over. In a browser, and on a phone
 * without the maker's services, it never does.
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
