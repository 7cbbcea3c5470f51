/*
 * Makes sample list answers for the four trade documents, pairing each list route with the right
 * and number prefix of its document.
 */
import type { Company } from '../../frame/company'
import { sampleDocuments, sampleList } from '../../frame/samples'

export function samples(company: Company) {
  // Orders draw on all customers or suppliers, returns on the first four customers or the first
  // two suppliers.
  const { customers, suppliers } = company
  return {
    'POST PSI/Sales/list': sampleList('进销存.销售单', sampleDocuments(company, 'XS', customers.rows, 'customername')),
    'POST PSI/SalesReturn/list': sampleList(
      '进销存.销售退货',
      sampleDocuments(company, 'XT', customers.rows.slice(0, 4), 'customername'),
    ),
    'POST PSI/Stock/list': sampleList('进销存.进货单', sampleDocuments(company, 'JH', suppliers.rows, 'suppliername')),
    'POST PSI/StockReturn/list': sampleList(
      '进销存.进货退货',
      sampleDocuments(company, 'JT', suppliers.rows.slice(0, 2), 'suppliername'),
    ),
  }
}
