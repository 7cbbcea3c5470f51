import { livePages, topPage } from '@/platform/pages'
import { aloud, Failure } from './request'

/** The readings that wait for their next try. */
const waiting = new Set<() => void>()
/** Tries them at once. */
export const hurryReadings = () => waiting.forEach((go) => go())

async function nextTry() {
  let now = () => {}
  await new Promise<void>((go) => {
    waiting.add((now = go))
    setTimeout(go, 3000)
  })
  waiting.delete(now)
}

/**
 * For what a form starts with, such as its number: without an answer it asks again every few seconds, as long as the page
 * is open. A refusal is final, and is shown unless the caller wants it `quiet`. `read` itself has to be quiet, and may
 * change nothing.
 */
export async function insist<Answer>(read: () => Promise<Answer>, { quiet = false } = {}): Promise<Answer> {
  const page = topPage.value
  do {
    const answer = read()
    try {
      return await answer
    } catch (problem) {
      if (!(problem instanceof Failure && problem.isLost)) return quiet ? answer : aloud(answer)
    }
    await nextTry()
  } while (!page || livePages.value.includes(page))
  return new Promise(() => {}) // nobody waits for it any more
}
