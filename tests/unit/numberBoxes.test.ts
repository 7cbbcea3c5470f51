/*
 * Types into `useTyping` key by key through a plain object that has just the parts of an input
 * used here, and compares two things: the value that is held and the text that is shown. While the
 * user types, the text stays as typed and the value is already tidied; on leaving, the text
 * becomes the tidied one too. `read` decides what a text means, and may refuse it with
 * `undefined`.
 */
import { nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { useTyping } from '@/composables/useTyping'
import { tidyAmount, tidyNumber } from '@/util/numbers'

/** A box in which the user types key by key, always at the end. */
function typeInto(read: (text: string) => string | undefined, value = ref('')) {
  const box = {
    value: value.value,
    selectionStart: 0,
    selectionEnd: 0,
    setSelectionRange(start: number, end: number) {
      this.selectionStart = start
      this.selectionEnd = end
    },
    select() {
      this.setSelectionRange(0, this.value.length)
    },
  }
  const { text, enter, leave } = useTyping(value, read, ref(box as unknown as HTMLInputElement))
  enter()
  return {
    value,
    shown: () => text.value,
    async type(keys: string) {
      for (const key of keys) {
        // Each key goes behind the text now shown, not behind what the box last had, so a text
        // that the composable has put right is what typing goes on from. The tick afterwards lets
        // Vue's watchers run before the next key.
        box.value = text.value + key
        box.setSelectionRange(box.value.length, box.value.length)
        text.value = box.value
        await nextTick()
      }
    },
    leave() {
      // Nothing has the focus once the box is left.
      vi.stubGlobal('document', { activeElement: null })
      leave()
    },
  }
}
/**
 * Refuses a fourth digit: of '1234' both the value and the shown text stay at '123'.
 */
const upToThree = (text: string) => (text.length <= 3 ? tidyNumber(text) : undefined)

test.each([
  ['a figure', tidyNumber, '12.5', '12.5', '12.5', '12.5'],
  ['signs of a Chinese keyboard', tidyNumber, '１2。5', '12.5', '１2。5', '12.5'],
  ['separators', tidyNumber, '1,200', '1200', '1,200', '1200'],
  ['what may mean two numbers', tidyNumber, '12,5', '12,5', '12,5', '12,5'],
  ['a point without digits behind it', tidyNumber, '12.', '12', '12.', '12'],
  ['an amount finer than a cent', tidyAmount, '33.335', '33.34', '33.335', '33.34'],
  ['more digits than the box takes', upToThree, '1234', '123', '123', '123'],
])('%s', async (_, read, keys, held, whileTyping, afterwards) => {
  const box = typeInto(read)
  await box.type(keys)
  // With '33.335' the value is already '33.34' here, while the box still shows all the digits
  // typed.
  expect([box.value.value, box.shown()]).toEqual([held, whileTyping])
  box.leave()
  expect([box.value.value, box.shown()]).toEqual([held, afterwards])
})

test('a value that comes from elsewhere takes the place of what was typed', async () => {
  const box = typeInto(tidyNumber)
  await box.type('12。')
  box.value.value = '800'
  expect(box.shown()).toBe('800')
  await box.type('5')
  expect(box.value.value).toBe('8005')
})
