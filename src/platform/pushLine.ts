import { watch } from 'vue'
import { onPhone } from './device'
import { onNetworkChange } from './network'
import { owner } from './owner'
import { clientId, keepClientId, received, tryPhone } from './push'
import { uri } from './uri'

const firstPause = 4000
const longestPause = 10 * 60_000
/** So long an app may be out of sight, and has missed nothing. */
const glance = 60_000

let behind = false
/** Something that the service has changed could not be read. It is read again as soon as the service can be reached. */
export const fallBehind = () => void (behind = true)

/**
 * A connection over which the service sends its messages. `tried` runs each time that it has opened, and in the first
 * minute also when it could not: some services have no such line.
 */
function makeLine(service: string, tried: () => unknown) {
  let line: EventSource | undefined
  let clock: ReturnType<typeof setTimeout>
  /** How often it has broken or couldn't be opened since it last held. */
  let failures = 0
  function close() {
    clearTimeout(clock)
    line?.close()
  }
  /** If the line breaks, it is tried again after about this pause. */
  function open(pause = firstPause) {
    close()
    line = new EventSource(uri`${service}/push?clientid=${clientId()}`)
    line.onmessage = ({ data }) => received(data)
    line.onopen = () => {
      clock = setTimeout(() => {
        pause = firstPause
        failures = 0
      }, firstPause)
      if (failures > 1) fallBehind() // some gateways close an idle line every minute: nothing is missed at the first try
      tried()
    }
    line.onerror = () => {
      close() // the browser would ask every three seconds
      failures++
      clock = setTimeout(open, pause * (0.5 + Math.random()), Math.min(2 * pause, longestPause))
      if (pause < glance) tried()
      else fallBehind() // until there is a line again, or the user returns
    }
  }
  return { open, close }
}

function onReturn(run: (away: number) => unknown) {
  let left = document.hidden ? 0 : Date.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) left = Date.now()
    else run(Date.now() - left)
  })
}
/** Browsers allow six connections to a service: with as many tabs, their lines would leave none to ask with. */
function closeOutOfSight(close: () => void) {
  let clock: ReturnType<typeof setTimeout>
  document.addEventListener('visibilitychange', () => {
    clearTimeout(clock)
    if (document.hidden) clock = setTimeout(close, glance)
  })
}

/**
 * Receives messages from now on, over a line until the phone's push service takes over. Browsers have no such service, and
 * many Android phones neither. What was sent while the user was away is lost: `missed` then reads what has changed.
 */
export async function startPush(service: string, missed: () => Promise<unknown>) {
  behind ||= document.hidden
  let reading = 0
  function catchUp() {
    if (!behind) return
    behind = false
    reading++
    missed()
      .catch(fallBehind) // until the line is tried again
      .finally(() => reading--)
  }
  const line = makeLine(service, catchUp)
  /** The push service takes only who is signed in: it would show the last user's reminders on the locked phone. */
  function connect() {
    line.open()
    if (onPhone) void tryPhone((means) => means.register(!!owner.value))
  }

  if (onPhone) {
    await tryPhone((means) =>
      means.start((token) => {
        line.close()
        behind ||= token !== clientId() // the service learns a new id from the next request
        keepClientId(token)
        catchUp()
      }),
    )
    watch(() => !!owner.value, connect)
  } else closeOutOfSight(line.close)
  if (!document.hidden) connect()
  onReturn((away) => {
    behind ||= away >= glance
    if (behind) connect() // a phone's line is dead by now, though it may seem to be open
  })
  // a phone may wake up before its network does, and what is under way may wait for the former one
  onNetworkChange(() => {
    behind ||= reading > 0
    if (!document.hidden) connect()
  })
}
