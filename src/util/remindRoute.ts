import type { Query } from '@/platform/pages'
import { account } from './account'
import type { RemindItem } from './remindStore'

/** Records by the last two digits of their reminders' codes. */
const crm = ['customer', 'clue', 'contract', 'opportunity', 'sea'].map((kind) => `crm/${kind}/views/views`)
const psi = [
  'psi/incomeDaily/views/views',
  'psi/payDaily/views/views',
  'psi/billtransfer/views/views',
  'psi/receivable/detailviews/detailviews',
  'psi/payable/detailviews/detailviews',
  'psi/sales/views/views',
  'psi/salesReturn/views/views',
  'psi/stock/views/views',
  'psi/stockReturn/views/views',
]
const fs = [
  'fs/incomedaily/views/views',
  'fs/paydaily/views/views',
  'fs/billtransfer/views/views',
  'fs/receivable/detailviews/detailviews',
  'fs/payable/detailviews/detailviews',
]

type Place = [address: string, query?: Query]
/** Where a reminder leads: the page of what it is about. Some lead nowhere. */
export function remindRoute({ type, relationid }: Pick<RemindItem, 'type' | 'relationid'>): Place | undefined {
  const record = (page?: string): Place | undefined => (page ? [`/pages/${page}`, { id: relationid }] : undefined)
  const kind = type % 100
  switch (Math.floor(type / 100)) {
    case 1:
      return record('oa/detail/detail')
    case 2:
      return record(kind < 14 ? crm[kind % 5] : undefined)
    case 3:
      return record('apv/detail/detail')
    case 4:
      return record(psi[kind])
    case 5:
      if (kind) return ['/pages/hr/wage/list/list']
      return [`/pages/hr/archives/${account.lockedit ? 'archives' : 'save/save'}`, { id: account.id }]
    case 6:
      return record(fs[kind])
  }
}

/** A tapped notification opens these; the others are reached through the list. */
export const opensFromPush = (type: number) => [1, 3, 6].includes(Math.floor(type / 100)) || type === 501
