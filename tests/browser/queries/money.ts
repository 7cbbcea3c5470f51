/**
 * Pairs the pages of two books, `fs` and `psi`, with their query strings. Pages that both have
 * under the same path are written once: `inBothBooks` turns "account/views/views" into
 * "pages/fs/account/views/views" and "pages/psi/account/views/views", each with "id=2". Pages
 * whose queries differ are listed singly.
 */
const inBothBooks = (queries: Record<string, string>) =>
  Object.fromEntries(
    ['fs', 'psi'].flatMap((book) => Object.entries(queries).map(([page, query]) => [`pages/${book}/${page}`, query])),
  )

export default {
  'pages/fs/incomedaily/views/views': 'id=2',
  'pages/fs/incomedaily/edit/edit': 'id=2',
  'pages/psi/payDaily/views/views': 'id=2',
  'pages/fs/receivable/details/details': 'id=5',
  'pages/fs/receivable/createdetails/createdetails': 'id=5&customername=苏州钧野机械制造有限公司&unpaidamount=13000.00',
  'pages/fs/payable/details/details': 'id=8',
  'pages/fs/payable/createdetails/createdetails': 'id=8&suppliername=广东榄岸电器销售公司&unpaidamount=9660.00',
  'pages/psi/receivable/details/details': 'id=9',
  'pages/psi/receivable/createdetails/createdetails': 'id=9',
  'pages/psi/payable/details/details': 'id=3',
  'pages/psi/payable/createdetails/createdetails': 'id=3',
  ...inBothBooks({
    'account/views/views': 'id=2',
    'BillArrears/recDetail/detail': 'id=1&name=杭州岚舟贸易有限公司',
    'BillArrears/payDetail/payDetail': 'id=5&name=广东榄岸电器销售公司',
  }),
}
