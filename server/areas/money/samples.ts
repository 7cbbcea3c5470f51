/*
 * Builds sample lists for three bookkeeping routes from the company's own partners: transfers use
 * at most the first three suppliers, receivables the customers and payables the suppliers.
 */
import type { Company } from '../../frame/company'
import { sampleDocuments, sampleList } from '../../frame/samples'

export function samples(company: Company) {
  const { customers, suppliers } = company
  return {
    'POST FS/BillTransfer/list': sampleList(
      '记账.账户转账',
      sampleDocuments(company, 'ZZ', suppliers.rows.slice(0, 3), 'relationname'),
    ),
    'POST FS/Receivable/list': sampleList(
      '记账.客户应收',
      sampleDocuments(company, 'YS', customers.rows, 'customername'),
    ),
    'POST FS/Payable/list': sampleList(
      '记账.供应商应付',
      sampleDocuments(company, 'YF', suppliers.rows, 'suppliername'),
    ),
  }
}
