import type { MakeArea } from '../../frame/company'

/** Which documents wait for a review, and who hears of them. What is saved replaces the whole record. */
const billSetting: MakeArea = () => {
  let settings: Record<string, unknown> = {
    id: 1,
    incomestatus: true,
    paystatus: true,
    incomeandpayset: true,
    transferaccountsstatus: true,
    receivable: true,
    payable: true,
    capitalexchangeset: false,
    decimalplaces: 2,
  }
  return {
    routes: {
      'GET fs/BillSetting': () => settings,
      'POST fs/BillSetting/Save': (ask) => {
        ask.need('记账.设置.参数设置')
        settings = ask.sent
      },
    },
  }
}
export default billSetting
