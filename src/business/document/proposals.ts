import { insist } from '@/util/insist'
import { getQuietly } from '@/util/request'
import { suggest } from '@/util/suggest'

/** Fills in the next free number for a kind of record, such as "记账收入". If the user has typed one, that stays. */
export function suggestNumber(form: Partial<Record<'Number' | 'number', string>>, type: string) {
  const next = insist(() => getQuietly<string | null>('/api/Common/Enums/GenerateNumber', { type }))
  return suggest(
    form,
    next.then((number) => ({ ['Number' in form ? 'Number' : 'number']: number ?? '' })),
  )
}

/** The settlement account or the warehouse that new documents start with. If it is refused, the user chooses one. */
export const readDefault = (url: string) => insist(() => getQuietly<{ id: number; name: string }>(url), { quiet: true })
