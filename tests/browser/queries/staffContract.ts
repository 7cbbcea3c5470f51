/**
 * Pairs the pages of staff contracts with the query strings to open them with.
 */
export default {
  'pages/hr/staff/views/contract/list/list': 'id=5',
  'pages/hr/staff/views/contract/create/create': 'staffid=5',
  'pages/hr/staff/views/contract/edit/edit': 'id=12',
  'pages/hr/staff/views/contract/views/views': 'type=1&id=5',
  'pages/hr/archives/other/contractview/contractview': 'id=12&state=1',
}
