import { computed, watch } from 'vue'

type Amount = number | string

/**
 * Keeps an amount at the total that it follows. Only where the total ends counts, not what it passes while somebody
 * types or steps: when it comes back, so does the amount that was stored or typed beside it.
 */
export function useFollowedTotal({
  total,
  holder,
  isNew,
  of = () => undefined,
}: {
  /** Without one the amount stays as it is. */
  total: () => Amount | undefined
  /** What has the amount; undefined while nothing follows. */
  holder: () => { amount: Amount } | undefined
  /** Nothing is stored yet. */
  isNew: boolean
  /** What the total belongs to. With another one all begins anew. */
  of?: () => unknown
}) {
  let stored = isNew ? undefined : total()
  /** The amount that stood beside each total so far. */
  const beside = computed(() => {
    of() // another one begins with an empty map
    return new Map<Amount | undefined, Amount | undefined>()
  })
  watch(
    [total, holder, beside],
    ([now, to, amounts], [before, from, former]) => {
      if (amounts !== former) stored = undefined
      else if (from && from.amount !== '') amounts.set(before, from.amount)
      if (!to) return
      if (!from) {
        // one of several amounts that is left alone holds beside the stored total, and no former one does
        const left = to.amount === '' ? amounts.get(stored) : to.amount
        amounts.clear()
        amounts.set(stored, left)
      }
      to.amount = amounts.get(now) ?? now ?? to.amount
    },
    { immediate: isNew },
  )
}
