/*
 * Makes up the rows of the lead, opportunity and contract lists from the company's customers, one
 * row for each customer, so a row's id is the customer's id and its name the customer's name with
 * a fixed ending.
 */
import type { Company } from '../../frame/company'
import { sampleList } from '../../frame/samples'

export function samples(company: Company) {
  const { customers } = company
  return {
    'POST CRM/Clue/list': sampleList('客户关系.线索', () =>
      customers.rows.map(({ id, name, tel }) => ({ id, name: `${name}采购意向`, followstatusname: '意向', tel })),
    ),
    'POST CRM/opportunity/list': sampleList('客户关系.商机', () =>
      customers.rows.map(({ id, name }) => ({
        id,
        name: `${name}年度办公用品`,
        customername: name,
        stagename: '方案报价',
      })),
    ),
    'POST CRM/contract/list': sampleList('客户关系.合同', () =>
      customers.rows.map(({ id, name }) => ({ id, name: `${name}供货合同`, customername: name })),
    ),
  }
}
