import { aloud } from './request'

/** Puts into `now` each field that has changed from `before` to `after`. A list of rows counts as one field. */
export function withChanges<T extends object>(now: T, before: T, after: T): T {
  const changed = Object.entries(after).filter(
    ([key, value]) => JSON.stringify(value) !== JSON.stringify(before[key as keyof T]),
  )
  return { ...now, ...Object.fromEntries(changed) }
}

/**
 * For a form that saves a whole record. Call it before the user changes anything in `form`. When the form is saved, the
 * returned function reads the record again and puts the user's changes into it. What others have changed meanwhile stays.
 * If the service wants other fields than the form has, `bodyOf` makes them.
 */
export function wholeRecord<T extends object, Body = T>(form: T, read: () => Promise<T>, bodyOf?: (fields: T) => Body) {
  const before = JSON.parse(JSON.stringify(form)) as T
  return async () => {
    const fields = withChanges(await aloud(read()), before, form)
    return bodyOf ? bodyOf(fields) : fields
  }
}
