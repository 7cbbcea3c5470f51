import { computed, reactive, ref, type ComputedRef } from 'vue'

export interface ListFilter<Fields extends object> {
  /** What stands in the drawer. The list isn't asked with it before it is confirmed. */
  fields: Fields
  /** The rows that were last asked for are narrowed by the fields. */
  active: ComputedRef<boolean>
  query: () => Partial<Fields>
  /** Sets fields from outside the drawer. They count at once. */
  set(values: Partial<Fields>): void
  confirm: () => void
  /** Ends a confirmed filter. True if one has ended: then the list is to be read again. */
  cancel: () => boolean
  reset: () => void
}

interface FilterOptions<Fields> {
  /** What is sent while no filter is confirmed. Without it the fields are sent as they start. */
  idle?: () => Partial<Fields>
  /** Once confirmed, the fields are sent for good: "取消" doesn't go back to `idle`. */
  sticky?: boolean
}

/** What narrows a list. The list asks for `query` at each load; `isok` tells the service that the user has confirmed it. */
export function useFilter<Fields extends object>(
  start: () => Fields,
  { idle, sticky }: FilterOptions<Fields> = {},
): ListFilter<Fields> {
  const fields = reactive(start()) as Fields
  let confirmed = start()
  let isok = !idle
  const narrowed = ref(false)
  const isChanged = () => {
    const first = start()
    return (Object.keys(confirmed) as (keyof Fields)[]).some(
      (key) => String(confirmed[key] ?? '') !== String(first[key] ?? ''),
    )
  }
  return {
    fields,
    active: computed(() => narrowed.value),
    query: () => {
      narrowed.value = idle ? isok : isChanged()
      return isok ? { ...confirmed, ...(idle && { isok }) } : idle!()
    },
    set(values) {
      Object.assign(fields, values)
      Object.assign(confirmed, values)
    },
    confirm: () => {
      confirmed = { ...fields }
      isok = true
    },
    cancel: () => {
      const ends = isok && !!idle && !sticky
      if (ends) isok = false
      return ends
    },
    reset: () => {
      for (const key in fields) delete fields[key]
      Object.assign(fields, start())
      confirmed = start()
      isok = !idle
    },
  }
}
