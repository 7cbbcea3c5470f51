import { nextTick, onMounted, useId, watch, type Ref } from 'vue'

/** How far the mouse's wheel rolls by one notch, in px. */
const notch = 100
const optionsOf = (wheel: Element) => [...wheel.querySelectorAll('li')]
const isChosen = (option: Element) => option.matches('.van-picker-column__item--selected')
function tell(element: Element, attributes: Record<string, string | number | boolean>) {
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, String(value))
}

/**
 * The wheels of a picker know only fingers. Here each becomes one stop of the Tab key that tells its value, and is turned
 * by arrow keys and by the mouse's wheel.
 */
export function useWheels(box: Readonly<Ref<HTMLElement | null>>, value: () => unknown) {
  const id = useId()
  async function describe() {
    await nextTick() // a month may bring further days
    box.value?.querySelectorAll<HTMLElement>('.van-picker-column').forEach((wheel, place) => {
      const options = optionsOf(wheel)
      options.forEach((option, at) => {
        tell(option, { id: `${id}-${place}-${at}`, role: 'option', 'aria-selected': isChosen(option) })
        option.removeAttribute('tabindex')
      })
      const chosen = options.find(isChosen) ?? options[0]
      const unit = chosen.textContent!.slice(-1)
      tell(wheel.firstElementChild!, { role: 'presentation' })
      tell(wheel, { role: 'listbox', tabindex: 0, 'aria-label': unit, 'aria-activedescendant': chosen.id })
    })
  }
  onMounted(describe)
  watch(value, describe)

  function turn(event: Event, by: number) {
    const wheel = (event.target as Element).closest('.van-picker-column')
    if (!wheel || !by) return
    event.preventDefault()
    const options = optionsOf(wheel)
    const at = options.findIndex(isChosen) + by
    options[Math.min(Math.max(at, 0), options.length - 1)].click()
  }
  let rolled = 0
  return {
    keydown: (press: KeyboardEvent) => turn(press, { ArrowUp: -1, ArrowDown: 1 }[press.key] ?? 0),
    wheel(roll: WheelEvent) {
      rolled += roll.deltaY
      const by = Math.trunc(rolled / notch)
      rolled -= by * notch
      turn(roll, by)
    },
  }
}
