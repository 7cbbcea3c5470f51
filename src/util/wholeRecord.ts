import { aloud } from './request'

/** `now`, with each field that differs between `before` and `after` as `after` has it. A list of rows is one field. */
export function withChanges<T extends object>(now: T, before: T, after: T): T {
  const changed = Object.entries(after).filter(
    ([key, value]) => JSON.stringify(value) !== JSON.stringify(before[key as keyof T]),
  )
  return { ...now, ...Object.fromEntries(changed) }
}

/**
 * For a form that sends a whole record: call it while `form` holds what was read. The function that it gives reads the
 * record again, and puts into it what was changed in the form, so that nothing undoes what somebody else has changed.
 */
export function wholeRecord<T extends object>(form: T, read: () => Promise<T>) {
  const before = JSON.parse(JSON.stringify(form)) as T
  return async () => withChanges(await aloud(read()), before, form)
}
