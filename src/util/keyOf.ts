import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let nextKey = 0
/** Tells apart the lines of a form, which have no id until they are saved. */
export function keyOf(line: object) {
  const raw = toRaw(line)
  if (!keys.has(raw)) keys.set(raw, nextKey++)
  return keys.get(raw)
}
