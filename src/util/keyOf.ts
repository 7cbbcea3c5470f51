import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let nextKey = 0
/** A key for the line of a form. Until it is saved, a line has no id. */
export function keyOf(line: object) {
  const raw = toRaw(line)
  if (!keys.has(raw)) keys.set(raw, nextKey++)
  return keys.get(raw)
}
