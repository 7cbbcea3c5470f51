import { insist } from '@/util/insist'
import { aloud, getQuietly } from '@/util/request'
import { suggest } from '@/util/suggest'

/** Fills in the next free number for a kind of record, such as "记账收入". If the user has typed one, that stays. */
export function suggestNumber(form: Partial<Record<'Number' | 'number', string>>, type: string) {
  const next = aloud(insist(() => getQuietly<string | null>('/api/Common/Enums/GenerateNumber', { type })))
  return suggest(
    form,
    next.then((number) => ({ ['Number' in form ? 'Number' : 'number']: number ?? '' })),
  )
}

/** The default settlement account of a module. If it is refused, the user chooses one. */
export async function defaultAccount(api: string) {
  const { id, name } = await insist(() => getQuietly<{ id: number; name: string }>(`${api}/Account/GetDefault`))
  return { accountid: id, accountname: name }
}
