/**
 * Builds queries for pages that take a whole record instead of an id. The record travels as JSON
 * in one parameter, encoded so that its characters can't split the query.
 */
const detail = (record: object) => `detail=${encodeURIComponent(JSON.stringify(record))}`
const task = detail({
  id: 4,
  modular: 'task',
  type: '任务',
  createpersonname: '林晓峰',
  remarks: '整理本季度的客户回访记录。',
  currentstaffid: 1,
  allowcomment: true,
  executor: [{ createpersonid: 1, createpersonname: '林晓峰', isfinish: false, iscancel: false, score: 0 }],
})

export default {
  'pages/oa/reply/reply': task,
  'pages/oa/customremind/customremind': task,
  'pages/ballot/customremind/customremind': detail({ id: 1, createpersonname: '林晓峰', remark: '下次团建去哪里？' }),
  'pages/ballot/Index': '',
}
