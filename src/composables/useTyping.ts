import { computed, nextTick, ref, type Ref } from 'vue'

/**
 * What stands in a text box: the text as it is typed, for as long as the form holds what `read` makes of it. What the
 * form holds instead shows at once, and in every case when the box is left.
 */
export function useTyping<Value extends number | string | undefined>(
  value: Ref<Value>,
  read: (text: string) => Value,
  box: Readonly<Ref<HTMLInputElement | null>>,
) {
  const typed = ref<string>()
  const entered = ref(false)
  const held = computed(() => String(value.value ?? ''))
  /** The form holds what the user typed last, perhaps without the blanks around it. */
  const isOwn = computed(() => typed.value !== undefined && String(read(typed.value)).trim() === held.value.trim())
  const text = computed({
    get: () => (entered.value && isOwn.value ? typed.value! : held.value),
    set(now: string) {
      typed.value = now
      entered.value = true
      value.value = read(now)
      void nextTick(() => {
        // where a rule has put the former value back, nothing has changed that Vue would draw
        if (box.value && box.value.value !== text.value) box.value.value = text.value
      })
    },
  })
  return { text, isOwn, leave: () => (entered.value = false) }
}
