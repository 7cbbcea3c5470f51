import { ref, type Ref } from 'vue'
import { toast } from '@/platform/dialogs'
import { useBackStep } from '@/composables/useBackStep'
import { useTicks } from '@/composables/useTicks'
import { keyOf, type DiskItem } from './items'

/** Ticks for folders and files. They are shown while `on` is true. */
export function useSelection(rows: Readonly<Ref<DiskItem[]>>) {
  const on = ref(false)
  const { picked: items, has, toggle, clear } = useTicks(() => rows.value, { keyOf })
  const end = () => {
    on.value = false
    clear()
  }
  useBackStep(() => on.value, end)
  return {
    on,
    items,
    end,
    start: () => {
      on.value = true
    },
    /** Undefined if there are no ticks. Then the rows show no boxes. */
    has: (item: DiskItem) => (on.value ? has(item) : undefined),
    toggle,
    /** Runs an action for the ticked items. If there are none, it shows a message. */
    use: (verb: string, run: (items: DiskItem[]) => unknown) =>
      items.value.length ? run(items.value) : toast(`请选择您要${verb}的文件或文件夹。`),
  }
}
export type Selection = ReturnType<typeof useSelection>
