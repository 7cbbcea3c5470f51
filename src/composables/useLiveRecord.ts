import { computed, shallowReactive } from 'vue'
import { Failure } from '@/util/request'
import { useChanging } from '@/platform/pages'
import { ownership } from '@/util/session/account'
import { useRecord } from './useRecord'

type Change<T> = (record: T) => Partial<T>

/**
 * A record without a save button: each change is shown at once, and then sent. Requests are sent one after the other. A
 * change that fails is taken back. If the user or the enterprise changes, waiting changes are dropped, because the id
 * means another record there.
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
    // the user may have changed more meanwhile
    return record && unsaved.length ? settled() : record
  }

  return {
    record: computed(() => stored.record.value && unsaved.reduce(apply, stored.record.value)),
    failure: stored.failure,
    load: () => inTurn(stored.load),
    /** Waits until all changes are saved, and gives the latest record. If that can't be read, it gives undefined. */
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
          await stored.load() // without an answer the change may have been made
        } finally {
          unsaved.splice(unsaved.indexOf(change), 1)
        }
      }
      return changing(() => inTurn(save))
    },
  }
}
