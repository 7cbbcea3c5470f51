/*
 * Checks, with fetch and FileReader replaced, that reading a phone's file does not hang on the
 * status and that a failed read is reported.
 */
import { expect, test, vi } from 'vitest'
import { keepForOpening, readUri } from '@/platform/phone/filesOnPhone'

test('a film is read, though an iPhone answers it without a status', async () => {
  // The content is there despite status 0 and ok false, so neither may count as a failure.
  vi.stubGlobal('fetch', async () => ({ status: 0, ok: false, blob: async () => new Blob(['film']) }))
  expect(await (await readUri('file:///shown/film.mov', 'film.mov')).text()).toBe('film')
})

test('a file that can no longer be read is not stored as an empty one', async () => {
  class FileReader {
    result = null
    error = new Error('gone')
    onloadend = () => {}
    /**
     * The delay lets the code under test set its own onloadend first; result is null by then.
     */
    readAsDataURL = () => void setTimeout(() => this.onloadend())
  }
  vi.stubGlobal('FileReader', FileReader)
  await expect(keepForOpening(new File(['film'], 'film.mov'))).rejects.toThrow('gone')
})
