/*
 * Makes lists of records on request out of the company's customers, suppliers and people, without
 * a table of its own. One map holds a function per path, and the returned routes wrap each of them
 * in the same key filter and paging. A new entry in the map is therefore enough to get a working
 * route.
 */
import { holds, paged, type Ask, type MakeArea, type Partner } from '../company'

/**
 * Lists of modules that have no area of their own yet: enough to choose a record from. An entry goes when the module's
 * own area answers it.
 */
const linkable: MakeArea = (company) => {
  const { customers, suppliers, people, departments } = company
  // The partner's id serves as document id and as date offset: partner 3 gets id 3 and today(-3).
  // Different ids thus lead to different offsets, which is what tells the numbers apart, as the
  // ending 001 is fixed. The last argument names the field that carries the partner's name.
  const documents = (prefix: string, partners: Partner[], partner: string) =>
    partners.map(({ id, name }) => ({
      id,
      number: `${prefix}${company.today(-id).replaceAll('-', '')}001`,
      [partner]: name,
      servicedate: company.today(-id),
    }))
  // Ids are positions counted from 1, so reordering the texts changes which one an id refers to.
  const work = (...texts: string[]) =>
    texts.map((remarks, i) => ({ id: i + 1, remarks, createddatetime: company.time(-i, '09:30') }))

  // Functions and not ready arrays, so that each request reads the tables as they are then.
  const lists: Record<string, (ask: Ask) => { id: number }[]> = {
    'FS/BillTransfer': () => documents('ZZ', suppliers.rows.slice(0, 3), 'relationname'),
    'FS/Receivable': () => documents('YS', customers.rows, 'customername'),
    'FS/Payable': () => documents('YF', suppliers.rows, 'suppliername'),
    'PSI/Sales': () => documents('XS', customers.rows, 'customername'),
    'PSI/SalesReturn': () => documents('XT', customers.rows.slice(0, 4), 'customername'),
    'PSI/Stock': () => documents('JH', suppliers.rows, 'suppliername'),
    'PSI/StockReturn': () => documents('JT', suppliers.rows.slice(0, 2), 'suppliername'),
    'CRM/Contacts': () =>
      customers.rows
        .filter(({ contact }) => contact)
        .map(({ id, contact, name, tel }) => ({ id, name: contact, customername: name, tel })),
    'CRM/Clue': () =>
      customers.rows.map(({ id, name, tel }) => ({ id, name: `${name}采购意向`, followstatusname: '意向', tel })),
    'CRM/opportunity': () =>
      customers.rows.map(({ id, name }) => ({
        id,
        name: `${name}年度办公用品`,
        customername: name,
        stagename: '方案报价',
      })),
    'CRM/contract': () => customers.rows.map(({ id, name }) => ({ id, name: `${name}供货合同`, customername: name })),
    // Two kinds share this path, and any modular other than task gets the second list. Ids start
    // at 1 in both.
    OA: (ask) =>
      ask.text('modular') === 'task'
        ? work('整理第二季度客户回访记录', '核对仓库盘点差异，周五前给出说明', '更新产品报价单')
        : work('本周五下班前完成办公区安全检查', '各部门提交下季度预算'),
    'HR/Staff': () =>
      people.rows.map(({ id, name, departmentid, position }) => ({
        id,
        name,
        departmentname: departments.get(departmentid).name,
        positionname: position,
      })),
  }
  // The entry PSI/Sales becomes the route POST PSI/Sales/list. Filtering comes before paging, so
  // pages are cut from the matches.
  return {
    routes: Object.fromEntries(
      Object.entries(lists).map(([path, rows]) => [
        `POST ${path}/list`,
        (ask: Ask) =>
          paged(
            rows(ask).filter((row) => holds(ask.text('key'), ...Object.values(row))),
            ask,
          ),
      ]),
    ),
  }
}
export default linkable
