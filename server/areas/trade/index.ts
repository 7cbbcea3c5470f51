/*
 * Joins the sales and purchase areas into one and adds the lookups they share: the fee types and
 * the number prefix of each document.
 */
import type { MakeArea } from '../../frame/company'
import { joined } from '../../frame/joined'
import { purchases } from './purchases'
import { feeTypes, sales } from './sales'

/** Sales, purchases and their returns. */
const trade: MakeArea = (company) => ({
  ...joined(sales(company), purchases(company)),
  lookups: {
    enumerations: { 'PSI.AmountType': feeTypes },
    numberKinds: { 销售单: 'XS', 销售退货单: 'XT', 进货单: 'JH', 进货退货单: 'JT' },
  },
})
export default trade
