/*
 * Runs `usePagedList` against a replaced `fetch` that serves single letters as rows, and checks
 * three things after a series of steps: the rows shown, the requests sent and whether more can be
 * loaded. The service's rows, total and failures can be altered between two steps, which is how
 * rows come in or go while a user scrolls. Requests are noted as key, offset and size, so 'a3+3'
 * is the second page of the search for 'a'.
 */
import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { itself, usePagedList } from '@/composables/usePagedList'

interface Row {
  id?: number
  name: string
}
/**
 * The id is the letter's character code, so a letter keeps its id wherever it moves in the list: A
 * is 65 before and after an X is put in front.
 */
const named = (names: string) => [...names].map((name): Row => ({ id: name.charCodeAt(0), name }))

/** A list of three rows a page, over a service whose rows are the letters of `names`. */
function listOver(names: string, options: { idOf?: (row: Row) => unknown; withoutIds?: boolean } = {}) {
  const service = { names, total: undefined as number | undefined, fails: false, answer: undefined as unknown }
  const asked: string[] = []
  let key = ''
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { offset, PageSize, Key } = JSON.parse(body)
    // Noted before the failure below, so that requests that fail are counted too.
    asked.push(`${Key}${offset}+${PageSize}`)
    if (service.fails) return new Response('{}', { status: 503 })
    const all = named(service.names).map(({ id, name }) => (options.withoutIds ? { name } : { id, name }))
    const rows = all.slice(offset, offset + PageSize)
    // `??` lets an answer of null fall through to the rows, so a test that wants null itself has
    // to replace `fetch` once more.
    return Response.json(service.answer ?? { rows, total: service.total ?? all.length })
  })
  // An app context makes `inject` work in the composable without a mounted component.
  const list = createApp({}).runWithContext(() =>
    usePagedList<Row>({ url: '/list', size: 3, query: () => ({ Key: key }), idOf: options.idOf }),
  )
  return {
    ...{ list, service, asked },
    shown: () => list.rows.value.map(({ name }) => name).join(''),
    // Only sets what `query` gives from now on; it loads nothing.
    search: (text: string) => void (key = text),
  }
}
type Steps = (of: ReturnType<typeof listOver>) => Promise<unknown>

test.each<[what: string, steps: Steps, shown: string, asked: string[], end: string]>([
  [
    'page follows page, up to the last',
    async ({ list }) => {
      await list.load()
      await list.more()
      await list.more()
      // Sends nothing, as the third page has brought the seventh row of seven.
      await list.more()
    },
    'ABCDEFG',
    ['0+3', '3+3', '6+3'],
    'noMore',
  ],
  [
    'a row that has come in pushes others on, and none shows twice',
    async ({ list, service }) => {
      await list.load()
      // The second page is now C, D, E. C is held already and dropped, which leaves five rows, yet
      // the next offset is 6: it counts the rows received, not those shown.
      service.names = `X${service.names}`
      await list.more()
      await list.more()
    },
    'ABCDEFG',
    ['0+3', '3+3', '6+3'],
    'noMore',
  ],
  [
    'a row that has gone pulls others up, and none is passed over',
    async ({ list, service }) => {
      await list.load()
      // The second page is now E, F, G, so D would be passed over. The total has fallen from 7 to
      // 6, and all six rows are asked for again from the start.
      service.names = 'BCDEFG'
      await list.more()
    },
    'BCDEFG',
    ['0+3', '3+3', '0+6'],
    'noMore',
  ],
  [
    'shown again, it asks once for as many as it held',
    async ({ list, service }) => {
      await list.load()
      await list.more()
      service.names = 'XABCDEFG'
      await list.refresh()
    },
    'XABCDE',
    ['0+3', '3+3', '0+6'],
    'more',
  ],
  [
    'an empty page ends it, whatever the total says',
    async ({ list, service }) => {
      // Seven rows never reach this total, so the list asks on at offset 7 until a page comes back
      // empty.
      service.total = 100
      await list.load()
      await list.more()
      await list.more()
      await list.more()
    },
    'ABCDEFG',
    ['0+3', '3+3', '6+3', '7+3'],
    'noMore',
  ],
  [
    'a further page that failed is asked for once more, with the query of the first',
    async ({ list, service, search }) => {
      search('a')
      await list.load()
      // Changed after the first page, and therefore must not show in the later requests: pages of
      // two searches would not fit together.
      search('b')
      service.fails = true
      await list.more()
      expect(list.failure.value).toBeDefined()
      service.fails = false
      await list.retry()
    },
    'ABCDEF',
    ['a0+3', 'a3+3', 'a3+3'],
    'more',
  ],
  [
    'of two answers the later question counts',
    async ({ list, service, search }) => {
      // Not awaited here, so that two loads are under way at once.
      const former = list.load()
      service.names = 'XYZ'
      search('b')
      await Promise.all([list.load(), former])
    },
    'XYZ',
    ['0+3', 'b0+3'],
    'noMore',
  ],
  [
    'what was asked for before it was cleared stays out',
    async ({ list }) => {
      const former = list.load()
      // The request is out by now and can only be ignored. The list is left as one that has loaded
      // nothing, so its state is 'more' and not 'noMore'.
      list.clear()
      await former
    },
    '',
    ['0+3'],
    'more',
  ],
])('%s', async (_, steps, shown, asked, end) => {
  const of = listOver('ABCDEFG')
  await steps(of)
  expect([of.shown(), of.asked, of.list.loadingType.value]).toEqual([shown, asked, end])
})

test('rows that nothing tells apart but all they say: none shows twice, and twins both show', async () => {
  const { list, service, shown } = listOver('ABBCDD', { idOf: itself, withoutIds: true })
  await list.load()
  service.names = 'XABBCDD'
  // This page is B, C, D, and its B is one of the two already shown. The next page is a lone D,
  // which is a true twin and has to stay, though an equal row is held.
  await list.more()
  await list.more()
  expect(shown()).toBe('ABBCDD')
})

test('only rows that have changed are other objects after a refresh', async () => {
  const { list, service } = listOver('ABC')
  await list.load()
  // Copied, so that the refresh can't alter what is compared with.
  const before = [...list.rows.value]
  service.names = 'AXC'
  await list.refresh()
  expect(list.rows.value.map((row, i) => row === before[i])).toEqual([true, false, true])
})

test.each([
  [null, '', false],
  [{ rows: null, total: 0 }, '', false],
  [[{ id: 1, name: 'A' }], 'A', false],
  [{ message: 'no list' }, '', true],
])('the answer %j is a list, or a failure', async (answer, names, fails) => {
  const { list, service, shown } = listOver('')
  service.answer = answer
  // Has to come after `listOver`, which puts its own `fetch` in place.
  if (answer === null) vi.stubGlobal('fetch', async () => Response.json(null))
  await list.load()
  expect([shown(), !!list.failure.value]).toEqual([names, fails])
})
