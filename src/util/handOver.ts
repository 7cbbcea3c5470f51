import { ownership } from '@/util/session/account'

/**
 * A result that one page leaves for another, which takes it when it is shown. It travels in memory, is taken once, and
 * doesn't reach another user or enterprise.
 */
export function handOver<Result>() {
  let left: { result: Result; isMine: () => boolean } | undefined
  return {
    give(result: Result) {
      left = { result, isMine: ownership() }
    },
    take() {
      const result = left?.isMine() ? left.result : undefined
      left = undefined
      return result
    },
  }
}
