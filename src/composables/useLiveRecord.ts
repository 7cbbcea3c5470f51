import { computed, shallowReactive } from 'vue'
import { Failure } from '@/util/request'
import { useChanging } from '@/platform/pages'
import { ownership } from '@/util/session/account'
import { useRecord } from './useRecord'

type Change<T> = (record: T) => Partial<T>

/**
 * A record without a button that saves: each change shows at once and is sent. Reads and saves go one after the other,
 * so that none overtakes another, and a change that fails is taken back. One that still waits when the user or the
 * enterprise changes is dropped: the record's id means another one there.
 */
export function useLiveRecord<T extends object>(read: () => Promise<T>) {
  const changing = useChanging()
  const stored = useRecord(read)
  const unsaved = shallowReactive<Change<T>[]>([])
  const apply = (record: T, change: Change<T>) => ({ ...record, ...change(record) })

  let last: Promise<unknown> = Promise.resolve()
  function inTurn<R>(run: () => Promise<R>) {
    const mine = last.then(run)
    last = mine.catch(() => {})
    return mine
  }
  async function settled(): Promise<T | undefined> {
    const record = await inTurn(stored.upToDate)
    // more may have been changed during the wait
    return record && unsaved.length ? settled() : record
  }

  return {
    record: computed(() => stored.record.value && unsaved.reduce(apply, stored.record.value)),
    failure: stored.failure,
    load: () => inTurn(stored.load),
    /** Waits for all changes and gives the stored record; if it can't be read, a toast says so and it is undefined. */
    settled,
    change(values: Partial<T> | Change<T>, send: (changed: T, before: T) => Promise<unknown>) {
      const change = typeof values === 'function' ? values : () => values
      unsaved.push(change)
      const isMine = ownership()
      const save = async () => {
        try {
          const before = await stored.upToDate()
          if (!before || !isMine()) return
          const changed = apply(before, change)
          await send(changed, before)
          stored.record.value = changed
        } catch (problem) {
          if (!(problem instanceof Failure)) throw problem
        } finally {
          unsaved.splice(unsaved.indexOf(change), 1)
        }
      }
      return changing(() => inTurn(save))
    },
  }
}
