import { computed, nextTick, ref, watch, type Ref } from 'vue'

/**
 * The text that a box shows, and the value that `read` makes of it for the form. They may differ while the user types:
 * "12。5" is the value "12.5". As soon as the user leaves the box, or something else changes the value, the box shows the
 * value. If `read` returns undefined, the box doesn't accept the typed text.
 */
export function useTyping<Value extends number | string | undefined>(
  value: Ref<Value>,
  read: (text: string) => Value | undefined,
  box: Readonly<Ref<HTMLInputElement | null>>,
) {
  const typed = ref<string>()
  const entered = ref(false)
  const held = computed(() => String(value.value ?? ''))
  const isOwn = computed(() => typed.value !== undefined && String(read(typed.value)) === held.value)
  const text = computed({
    get: () => (isOwn.value ? typed.value! : held.value),
    set(now: string) {
      const taken = read(now)
      if (taken === undefined) return restore(box.value!)
      typed.value = now
      value.value = taken
      void nextTick(() => {
        // where a rule has put the former value back, nothing has changed that Vue would draw
        if (box.value && box.value.value !== text.value) box.value.value = text.value
      })
    },
  })
  /** Shows the text and the caret as they were before the last key. */
  function restore(entry: HTMLInputElement) {
    const caret = text.value.length - (entry.value.length - entry.selectionEnd!)
    entry.value = text.value
    entry.setSelectionRange(caret, caret)
  }
  // A selected text is about to be typed over. If another value replaces it, that one has to be selected too.
  watch(text, () => {
    const { value: entry } = box
    if (entered.value && entry?.selectionStart === 0 && entry.selectionEnd === entry.value.length)
      void nextTick(() => entry.select())
  })

  /** Whether the user has just entered the box. If only the window comes back, and the focus with it, that is not so. */
  function enter() {
    const wasOutside = !entered.value
    entered.value = true
    return wasOutside
  }
  /** Whether the user has left the box. */
  function leave() {
    entered.value = document.activeElement === box.value
    if (!entered.value && isOwn.value) typed.value = held.value
    return !entered.value
  }
  return { text, isOwn, entered, enter, leave }
}
