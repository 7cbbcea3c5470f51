import { alert } from '@/platform/dialogs'
import { openPage, type Query } from '@/platform/pages'
import { account } from '@/util/session/account'
import type { RemindItem } from './remindStore'

type Target = [address: string, query?: Query]
interface RemindRoute {
  codes: number[]
  place: (relationid: number) => Target
}
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i)
const record =
  (page: string) =>
  (id: number): Target => [`/pages/${page}`, { id }]
const ownRecord = () => record(`hr/archives/${account.lockedit ? 'archives' : 'save/save'}`)(account.id)
const payslips = (): Target => ['/pages/hr/wage/list/list']

const routes: RemindRoute[] = [
  { codes: range(100, 199), place: record('oa/detail/detail') },
  { codes: [200, 205, 210], place: record('crm/customer/views/views') },
  { codes: [201, 206, 211], place: record('crm/clue/views/views') },
  { codes: [202, 207, 212], place: record('crm/contract/views/views') },
  { codes: [203, 208, 213], place: record('crm/opportunity/views/views') },
  { codes: [204, 209], place: record('crm/sea/views/views') },
  { codes: range(300, 399), place: record('apv/detail/detail') },
  { codes: [400], place: record('psi/incomeDaily/views/views') },
  { codes: [401], place: record('psi/payDaily/views/views') },
  { codes: [402], place: record('psi/billtransfer/views/views') },
  { codes: [403], place: record('psi/receivable/detailviews/detailviews') },
  { codes: [404], place: record('psi/payable/detailviews/detailviews') },
  { codes: [405], place: record('psi/sales/views/views') },
  { codes: [406], place: record('psi/salesReturn/views/views') },
  { codes: [407], place: record('psi/stock/views/views') },
  { codes: [408], place: record('psi/stockReturn/views/views') },
  { codes: [500], place: ownRecord },
  { codes: range(501, 599), place: payslips },
  { codes: [600], place: record('fs/incomedaily/views/views') },
  { codes: [601], place: record('fs/paydaily/views/views') },
  { codes: [602], place: record('fs/billtransfer/views/views') },
  { codes: [603], place: record('fs/receivable/detailviews/detailviews') },
  { codes: [604], place: record('fs/payable/detailviews/detailviews') },
  { codes: range(700, 799), place: record('ballot/detail/detail') },
]

/** The page that a reminder opens. Some have none. */
export const remindRoute = ({ type, relationid }: Pick<RemindItem, 'type' | 'relationid'>) =>
  routes.find(({ codes }) => codes.includes(Number(type)))?.place(relationid)

/** Opens the page that a reminder is about, and resolves to true. Without a page, its text is shown. */
export async function openReminded(reminder: RemindItem) {
  const place = remindRoute(reminder)
  if (place) return openPage(...place)
  void alert('通知', reminder.remarks)
  return false
}
