import { ajaxawait, getQuietly } from '@/util/request'

/** The next free number of a kind of document: "记账收入". */
export const nextNumber = (type: string) =>
  ajaxawait<string>({ url: '/api/Common/Enums/GenerateNumber', method: 'get', data: { type } })

/** The settlement account that a module's documents start with; the user can do without it. */
export async function defaultAccount(api: string) {
  const { id, name } = await getQuietly<{ id: number; name: string }>(`${api}/Account/GetDefault`)
  return { accountid: id, accountname: name }
}
