import { beforeStoring } from './request'

/**
 * Puts into `now` each field that has changed from `before` to `after`. In a changed list the user's rows hold, each with
 * what others have changed in it. A row that only `now` has is left out: it may be the user's own, from a save whose answer
 * was lost.
 */
export function withChanges<T extends object>(now: T, before: T, after: T): T {
  const changed = (Object.keys(after) as (keyof T)[]).filter(
    (key) => JSON.stringify(after[key]) !== JSON.stringify(before[key]),
  )
  return { ...now, ...Object.fromEntries(changed.map((key) => [key, rowsOf(now[key], before[key], after[key])])) }
}
function rowsOf(now: unknown, before: unknown, after: unknown) {
  if (!Array.isArray(now) || !Array.isArray(before) || !Array.isArray(after)) return after
  return after.map((row) => {
    const [present, former] = [now, before].map((rows) => row?.id && rows.find((other) => other.id === row.id))
    return present && former ? withChanges(present, former, row) : row
  })
}

/**
 * For a form that saves a whole record. Call it before the user changes anything in `form`. When the form is saved, the
 * returned function reads the record again and puts the user's changes into it. What others have changed meanwhile stays.
 * If the service wants other fields than the form has, `bodyOf` makes them.
 */
export function wholeRecord<T extends object, Body = T>(form: T, read: () => Promise<T>, bodyOf?: (fields: T) => Body) {
  const before = JSON.parse(JSON.stringify(form)) as T
  return async () => {
    const fields = withChanges(await beforeStoring(read()), before, form)
    return bodyOf ? bodyOf(fields) : fields
  }
}
