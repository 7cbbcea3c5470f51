import { alert } from '@/platform/dialogs'
import { openPage, type Query } from '@/platform/pages'
import { account } from '@/util/session/account'
import type { RemindItem } from './remindStore'

type Target = [address: string, query?: Query]
interface RemindRoute {
  codes: number[]
  target: (relationid: number) => Target
}
const range = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i)
const record =
  (page: string) =>
  (id: number): Target => [`/pages/${page}`, { id }]
const ownRecord = () => record(`hr/archives/${account.lockedit ? 'archives' : 'save/save'}`)(account.id)
const payslips = (): Target => ['/pages/hr/wage/list/list']

const routes: RemindRoute[] = [
  { codes: range(100, 199), target: record('oa/detail/detail') },
  { codes: [200, 205, 210], target: record('crm/customer/views/views') },
  { codes: [201, 206, 211], target: record('crm/clue/views/views') },
  { codes: [202, 207, 212], target: record('crm/contract/views/views') },
  { codes: [203, 208, 213], target: record('crm/opportunity/views/views') },
  { codes: [204, 209], target: record('crm/sea/views/views') },
  { codes: range(300, 399), target: record('apv/detail/detail') },
  { codes: [400], target: record('psi/incomeDaily/views/views') },
  { codes: [401], target: record('psi/payDaily/views/views') },
  { codes: [402], target: record('psi/billtransfer/views/views') },
  { codes: [403], target: record('psi/receivable/detailviews/detailviews') },
  { codes: [404], target: record('psi/payable/detailviews/detailviews') },
  { codes: [405], target: record('psi/sales/views/views') },
  { codes: [406], target: record('psi/salesReturn/views/views') },
  { codes: [407], target: record('psi/stock/views/views') },
  { codes: [408], target: record('psi/stockReturn/views/views') },
  { codes: [500], target: ownRecord },
  { codes: range(501, 599), target: payslips },
  { codes: [600], target: record('fs/incomedaily/views/views') },
  { codes: [601], target: record('fs/paydaily/views/views') },
  { codes: [602], target: record('fs/billtransfer/views/views') },
  { codes: [603], target: record('fs/receivable/detailviews/detailviews') },
  { codes: [604], target: record('fs/payable/detailviews/detailviews') },
  { codes: range(700, 799), target: record('ballot/detail/detail') },
]

/** The page that a reminder opens. Some have none. */
export const remindRoute = ({ type, relationid }: Pick<RemindItem, 'type' | 'relationid'>) =>
  routes.find(({ codes }) => codes.includes(Number(type)))?.target(relationid)

/** Opens the page that a reminder is about, and resolves to true. Without a page, its text is shown. */
export async function openReminded(reminder: RemindItem) {
  const target = remindRoute(reminder)
  if (target) return openPage(...target)
  void alert('通知', reminder.remarks)
  return false
}
