/*
 * Serves a settings record for each of two books, with one route to read it and one to save it.
 * The records live in memory and begin again from the values below whenever the area is made.
 */
import type { Area, MakeArea } from '../../frame/company'

/** What is saved replaces the whole record. */
function settingsOf(book: 'fs' | 'psi', right: string, start: Record<string, unknown>): Area['routes'] {
  // Each call of settingsOf closes over its own variable, so a save in one book leaves the other
  // alone.
  let settings = start
  return {
    [`GET ${book}/BillSetting`]: () => settings,
    [`POST ${book}/BillSetting/Save`]: (ask) => {
      // Has to come before the assignment, which nothing takes back.
      ask.need(right)
      settings = ask.sent
    },
  }
}

/** Which documents wait for a review, and who hears of them. */
const billSetting: MakeArea = () => ({
  routes: {
    ...settingsOf('fs', '记账.设置.参数设置', {
      id: 1,
      incomestatus: true,
      paystatus: true,
      incomeandpayset: true,
      transferaccountsstatus: true,
      receivable: true,
      payable: true,
      capitalexchangeset: false,
      decimalplaces: 2,
    }),
    ...settingsOf('psi', '进销存.设置.参数设置', {
      id: 1,
      incomestatus: true,
      expenditurestatus: true,
      incomeandexpensesset: true,
      transferaccountsstatus: true,
      receivable: true,
      payable: true,
      capitalexchangeset: false,
      sales: true,
      salesreturn: true,
      salesset: true,
      stock: true,
      stockreturn: true,
      stockset: true,
      inventoryallocation: true,
    }),
  },
})
export default billSetting
