import { aloud, getQuietly } from '@/util/request'
import { suggest } from '@/util/suggest'

/** The next free number for a kind of record, such as "记账收入". */
export const nextNumber = async (type: string) =>
  (await getQuietly<string | null>('/api/Common/Enums/GenerateNumber', { type })) ?? ''

/** Fills in the next free number. If the user has typed one, that stays. */
export const suggestNumber = (form: Partial<Record<'Number' | 'number', string>>, type: string) =>
  suggest(
    form,
    aloud(nextNumber(type)).then((number) => ({ ['Number' in form ? 'Number' : 'number']: number })),
  )

/** The default settlement account of a module. If it can't be read, the user chooses one. */
export async function defaultAccount(api: string) {
  const { id, name } = await getQuietly<{ id: number; name: string }>(`${api}/Account/GetDefault`)
  return { accountid: id, accountname: name }
}
