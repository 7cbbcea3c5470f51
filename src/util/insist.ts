import { livePages, topPage } from '@/platform/pages'
import { Failure } from './request'

/** The readings that wait for their next try. */
const waiting = new Set<() => void>()
/** Tries them at once. */
export const askAgain = () => waiting.forEach((go) => go())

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
 * is open. A refusal is final. `read` has to be quiet, and may change nothing.
 */
export async function insist<Answer>(read: () => Promise<Answer>): Promise<Answer> {
  const page = topPage.value
  do {
    try {
      return await read()
    } catch (problem) {
      if (!(problem instanceof Failure && problem.isLost)) throw problem
    }
    await nextTry()
  } while (!page || livePages.value.includes(page))
  return new Promise(() => {}) // nobody waits for it any more
}
