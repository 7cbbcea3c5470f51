import { account } from '@/util/session/account'

/**
 * A result that one page leaves for another, which takes it when it is shown. It travels in memory, is taken once, and
 * doesn't reach another user or enterprise.
 */
export function handOver<Result>() {
  const whose = () => `${account.enterpriseid}/${account.id}`
  let left: { result: Result; by: string } | undefined
  return {
    give(result: Result) {
      left = { result, by: whose() }
    },
    take() {
      const result = left?.by === whose() ? left.result : undefined
      left = undefined
      return result
    },
  }
}
