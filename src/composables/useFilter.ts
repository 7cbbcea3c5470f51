import { computed, reactive, ref, type ComputedRef } from 'vue'

export interface ListFilter<Fields extends object> {
  fields: Fields
  /** The rows that were last asked for are narrowed by the fields. */
  active: ComputedRef<boolean>
  query: () => object
  confirm: () => void
  cancel: () => void
  reset: () => void
}

interface FilterOptions {
  /** What is sent while no filter is confirmed. Without it the fields are always sent. */
  idle?: () => object
  /** Once confirmed, the fields are sent for good: "取消" doesn't go back to `idle`. */
  sticky?: boolean
}

/** What narrows a list. The list asks for `query` at each load; `isok` tells the service that the user has confirmed it. */
export function useFilter<Fields extends object>(
  start: () => Fields,
  { idle, sticky }: FilterOptions = {},
): ListFilter<Fields> {
  const fields = reactive(start()) as Fields
  const isok = ref(!idle)
  const narrowed = ref(false)
  const isChanged = () => {
    const first = start()
    return (Object.keys(fields) as (keyof Fields)[]).some(
      (key) => String(fields[key] ?? '') !== String(first[key] ?? ''),
    )
  }
  return {
    fields,
    active: computed(() => narrowed.value),
    query: () => {
      narrowed.value = idle ? isok.value : isChanged()
      return isok.value ? { ...fields, ...(idle && { isok: true }) } : idle!()
    },
    confirm: () => {
      isok.value = true
    },
    cancel: () => {
      if (idle && !sticky) isok.value = false
    },
    reset: () => {
      for (const key in fields) delete fields[key]
      Object.assign(fields, start())
      isok.value = !idle
    },
  }
}
