import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** What lies at the upper edge, from the innermost out, each with those after it: one of them will still be there. */
function inSight(parent: Element, edge: number): Element[] {
  const children = [...parent.children]
  const first = children.findIndex(
    (child) => child.getBoundingClientRect().bottom > edge && /static|relative/.test(getComputedStyle(child).position),
  )
  return first < 0 ? [] : [...inSight(children[first], edge), ...children.slice(first, first + 8)]
}

/**
 * What the user looks at stays where it is when something comes in above it, or goes. Most browsers see to that
 * themselves; Safari doesn't. At its top an area shows what has come in.
 */
export function useReadingPlace(area: Readonly<Ref<HTMLElement | null>>) {
  let box: HTMLElement
  let scrolled = 0
  let seen: { element: Element; top: number; height: number }[] = []
  /** `top` is the distance from the top of all that is scrolled. */
  function placeOf(element: Element) {
    const { top, height } = element.getBoundingClientRect()
    return { element, top: top - box.getBoundingClientRect().top + box.scrollTop, height }
  }
  function look() {
    scrolled = box.scrollTop
    seen = scrolled > 0 ? inSight(box, box.getBoundingClientRect().top).map(placeOf) : []
  }
  function keep(changes: MutationRecord[]) {
    // a hidden page waits until it is shown again
    if (!seen.length || !box.clientHeight || box.scrollTop <= 0) return
    const gone = changes.flatMap(({ removedNodes }) => [...removedNodes])
    for (const { element, top, height } of seen) {
      if (!element.isConnected || gone.some((node) => node.contains(element))) continue
      const now = placeOf(element)
      if (now.height !== height) continue // it may hold what has come in
      if (Math.abs(now.top - top) >= 1) box.scrollTop = scrolled + now.top - top
      break
    }
    look()
  }

  const changes = new MutationObserver(keep)
  const sizes = new ResizeObserver(() => keep([]))
  onMounted(() => {
    box = area.value!
    if (getComputedStyle(box).getPropertyValue('overflow-anchor') === 'auto') return
    box.addEventListener('scroll', look, { passive: true })
    changes.observe(box, { subtree: true, childList: true, characterData: true, attributeFilter: ['style'] })
    sizes.observe(box)
  })
  onBeforeUnmount(() => {
    changes.disconnect()
    sizes.disconnect()
  })
}
