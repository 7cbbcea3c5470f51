import { ownership } from '@/util/session/account'

/**
 * Brings a result from one page back to another, which takes it when it is shown. It can be taken only once, and only by
 * the same user in the same enterprise.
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
