/**
 * Pairs CRM pages with the query strings to open them with, without the question mark. The
 * reminder pages name their record by type and id together, so both have to fit.
 */
export default {
  'pages/crm/customer/edit/batchedit': 'ids=1,2',
  'pages/crm/sea/views/views': 'id=22',
  'pages/crm/sea/views/datum/datum': 'id=22',
  'pages/crm/contacts/create/create': '',
  'pages/crm/opportunity/create/create': '',
  'pages/crm/contract/create/create': '',
  'pages/crm/follow/create/create': 'relationid=1&relationname=杭州岚舟贸易有限公司&type=1&customerid=1',
  'pages/crm/remind/list/list': 'type=Customer&id=1&per=0',
  'pages/crm/remind/create/create': 'type=Customer&id=1',
  'pages/crm/remind/edit/edit': 'type=Customer&id=2&RelationId=1',
  'pages/crm/log/log': 'type=1&id=1',
  'pages/crm/index/clueTransforList/clueTransforList': 'departmentid=0&year=2026&staffid=0',
}
