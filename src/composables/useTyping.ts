import { computed, nextTick, ref, watch, type Ref } from 'vue'

/**
 * What stands in a text box: the text as it is typed, for as long as the form holds what `read` makes of it. What the
 * form holds instead shows at once, and in every case when the box is left. What `read` makes undefined is not taken.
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
      if (taken === undefined) return takeBack(box.value!)
      typed.value = now
      value.value = taken
      void nextTick(() => {
        // where a rule has put the former value back, nothing has changed that Vue would draw
        if (box.value && box.value.value !== text.value) box.value.value = text.value
      })
    },
  })
  /** The caret stays before the letters that it was typed before. */
  function takeBack(entry: HTMLInputElement) {
    const caret = text.value.length - (entry.value.length - entry.selectionEnd!)
    entry.value = text.value
    entry.setSelectionRange(caret, caret)
  }
  // what takes the place of a selected text is selected, too: the next digit would be put behind it
  watch(text, () => {
    const { value: entry } = box
    if (entered.value && entry?.selectionStart === 0 && entry.selectionEnd === entry.value.length)
      void nextTick(() => entry.select())
  })

  /** Both tell whether it was so: the focus also goes and comes back with the window, and the user stays in the box. */
  function enter() {
    const wasOutside = !entered.value
    entered.value = true
    return wasOutside
  }
  function leave() {
    entered.value = document.activeElement === box.value
    if (!entered.value && isOwn.value) typed.value = held.value
    return !entered.value
  }
  return { text, isOwn, entered, enter, leave }
}
