import { livePages, topPage } from '@/platform/pages'
import { aloud, Failure } from './request'

/** The readings that wait for their next try. */
const waiting = new Set<() => void>()
/** Tries them at once. */
export const hurryReadings = () => waiting.forEach((go) => go())

async function nextTry(pause: number) {
  let now = () => {}
  await new Promise<void>((go) => {
    waiting.add((now = go))
    setTimeout(go, pause)
  })
  waiting.delete(now)
}

/**
 * For what a form starts with, such as its number: without an answer it asks again, ever less often, as long as the page is
 * open. A refusal is final, and is shown unless the caller wants it `quiet`. `read` itself has to be quiet, and may
 * change nothing.
 */
export async function insist<Answer>(read: () => Promise<Answer>, { quiet = false } = {}): Promise<Answer> {
  const page = topPage.value
  let pause = 3000
  do {
    const answer = read()
    const isLost = await answer.then(
      () => false,
      (problem) => problem instanceof Failure && problem.isLost,
    )
    if (!isLost) return quiet ? answer : aloud(answer)
    await nextTry(pause)
    pause = Math.min(2 * pause, 60_000)
  } while (!page || livePages.value.includes(page))
  return new Promise(() => {}) // nobody waits for it any more
}
