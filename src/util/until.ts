import { watch } from 'vue'

/** Resolves as soon as this holds, which may be at once. */
export async function until(holds: () => boolean) {
  if (!holds()) await new Promise<void>((resolve) => void watch(holds, () => resolve(), { once: true }))
}
