import { ajaxawait, getQuietly } from '@/util/request'
import { suggest } from '@/util/suggest'

/** Fills in the next free number of a kind of record, such as "记账收入", unless the user has typed one meanwhile. */
export function suggestNumber(form: Partial<Record<'Number' | 'number', string>>, type: string) {
  const next = ajaxawait<string | null>({ url: '/api/Common/Enums/GenerateNumber', method: 'get', data: { type } })
  return suggest(
    form,
    next.then((number) => ({ ['Number' in form ? 'Number' : 'number']: number ?? '' })),
  )
}

/** The settlement account that a module's documents start with; the user can do without it. */
export async function defaultAccount(api: string) {
  const { id, name } = await getQuietly<{ id: number; name: string }>(`${api}/Account/GetDefault`)
  return { accountid: id, accountname: name }
}
