import { computed, ref, type Ref } from 'vue'
import { toast } from '@/platform/dialogs'
import { useBackStep } from '@/composables/useBackStep'
import { keyOf, type DiskItem } from './items'

/** Ticks over folders and files, while `on`. */
export function useSelection(rows: Readonly<Ref<DiskItem[]>>) {
  const on = ref(false)
  const ticked = ref(new Set<string>())
  const items = computed(() => rows.value.filter((item) => ticked.value.has(keyOf(item))))
  const end = () => {
    on.value = false
    ticked.value.clear()
  }
  useBackStep(() => on.value, end)
  return {
    on,
    items,
    end,
    start: () => {
      on.value = true
    },
    /** Undefined while no tick mode is on, as rows want it. */
    has: (item: DiskItem) => (on.value ? ticked.value.has(keyOf(item)) : undefined),
    toggle: (item: DiskItem) => ticked.value.delete(keyOf(item)) || ticked.value.add(keyOf(item)),
    /** Runs with what is ticked, and asks for it where nothing is. */
    use: (verb: string, run: (items: DiskItem[]) => unknown) =>
      items.value.length ? run(items.value) : toast(`请选择您要${verb}的文件或文件夹。`),
  }
}
export type Selection = ReturnType<typeof useSelection>
