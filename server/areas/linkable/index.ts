/*
 * Answers list requests with rows computed from partners and people, after checking a view right.
 * Two maps share their paths as keys: one names the right, the other holds the function that makes
 * the rows. The returned routes join them in a fixed order: right, rows, key filter, page. The
 * work feed has no fixed right, because the request itself says which kind is wanted.
 */
import { holds, paged, type Ask, type MakeArea, type Partner } from '../../frame/company'

/** Who may read a list; the work feed's depends on the kind asked for. */
const rights: Record<string, string> = {
  'FS/BillTransfer': '记账.账户转账',
  'FS/Receivable': '记账.客户应收',
  'FS/Payable': '记账.供应商应付',
  'PSI/Sales': '进销存.销售单',
  'PSI/SalesReturn': '进销存.销售退货',
  'PSI/Stock': '进销存.进货单',
  'PSI/StockReturn': '进销存.进货退货',
  'CRM/Contacts': '客户关系.联系人',
  'CRM/Clue': '客户关系.线索',
  'CRM/opportunity': '客户关系.商机',
  'CRM/contract': '客户关系.合同',
  'HR/Staff': '人事.员工档案',
}
/**
 * Both the right and the rows of the OA list depend on this one test, so the kind checked is the
 * kind delivered. Any value other than task counts as a directive.
 */
const isTask = (ask: Ask) => ask.text('modular') === 'task'

/**
 * Lists of modules that have no area of their own yet: enough to choose a record from. An entry goes when the module's
 * own area answers it.
 */
const linkable: MakeArea = (company) => {
  const { customers, suppliers, people, departments } = company
  // The date offset is the negated partner id, so within a list a higher id means an earlier date.
  // Number and servicedate use the same offset and must stay in step.
  const documents = (prefix: string, partners: Partner[], partner: string) =>
    partners.map(({ id, name }) => ({
      id,
      number: `${prefix}${company.today(-id).replaceAll('-', '')}001`,
      [partner]: name,
      servicedate: company.today(-id),
    }))
  // The texts are fixed here and do not come from a table, so outside demo mode the list is empty.
  // Offsets begin at -1: the third text gets id 3 and offset -3.
  const work = (...texts: string[]) =>
    company.demo
      ? texts.map((remarks, i) => ({ id: i + 1, remarks, createddatetime: company.time(-i - 1, '09:30') }))
      : []

  // Keys must match those in rights exactly, case included; a path without an entry there is
  // checked against the OA rights.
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
    // Ids start at 1 for both kinds, so a link to one of these rows needs the kind as well as the
    // id.
    OA: (ask) =>
      isTask(ask)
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
  return {
    routes: Object.fromEntries(
      Object.entries(lists).map(([path, rows]) => [
        `POST ${path}/list`,
        (ask: Ask) => {
          // PSI/Sales asks for 进销存.销售单.查看, whereas OA finds no entry and chooses between its two
          // rights by kind.
          ask.need(`${rights[path] ?? (isTask(ask) ? '办公协同.任务' : '办公协同.指令')}.查看`)
          // The id is taken out first, so a key of 3 is not compared with record ids. The rows are
          // typed by id alone, so string is asserted for the rest: a list that gains a field of
          // another type would hand it to holds without a type error.
          return paged(
            rows(ask).filter(({ id: _, ...texts }) => holds(ask.text('key'), ...Object.values<string>(texts))),
            ask,
          )
        },
      ]),
    ),
  }
}
export default linkable
