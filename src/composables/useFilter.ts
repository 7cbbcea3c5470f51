import { computed, reactive, ref, type ComputedRef } from 'vue'

export interface ListFilter<Fields extends object> {
  fields: Fields
  /** Confirmed fields narrow the list at present. */
  active: ComputedRef<boolean>
  query: () => object
  confirm: () => void
  cancel: () => void
  reset: () => void
}

/** Without `idle` the fields always go out. With it, they do from "确定" on, until "取消" (or for good, when `sticky`). */
export function useFilter<Fields extends object>(
  start: () => Fields,
  idle?: () => object,
  sticky = false,
): ListFilter<Fields> {
  const fields = reactive(start()) as Fields
  const isok = ref(!idle)
  return {
    fields,
    active: computed(() => !!idle && isok.value),
    query: () => (isok.value ? { ...fields, ...(idle && { isok: true }) } : idle!()),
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
