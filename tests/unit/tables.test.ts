/*
 * Exercises the table of reviewed documents and the tree table straight through their handlers,
 * without a server. Each test builds its own company in memory, passes requests to the handlers as
 * a given person, and then reads the rows or the thrown message. Calls within a test build on one
 * another, since ids and states carry over from one line to the next.
 */
import { expect, test } from 'vitest'
import { refuseIf } from '../../server/frame/checks'
import { asking, makeCompany, type Ask } from '../../server/frame/company'
import { reviewedTable } from '../../server/frame/reviewed'
import { treeTable, type Branch } from '../../server/frame/tree'

function firm() {
  const world = { now: () => new Date('2026-05-12T10:00'), users: [], files: new Map(), push: () => 0 }
  const company = makeCompany(world, { id: 1, name: '测试', demo: true })
  // Person 1 holds the rights these tests need. Person 4 exists too, but is refused for want of
  // the right.
  const send = <A>(handle: (ask: Ask) => A, sent: Record<string, unknown>, person = 1) =>
    handle(asking(company, company.people.get(person), sent))
  return { company, send }
}
const head = { number: 'SR1', servicedate: '2026-05-12', brokerageid: 1 }

test('a document moves only along its states, by its own id key and with the right', () => {
  const { company, send } = firm()
  const bills = reviewedTable(company, { right: '记账.收入管理', read: () => ({}) })
  const { id } = send(bills.create, head)
  // One document goes through all steps, so their order matters: the edit after the rejection
  // brings it back to 未审核, and only then can it be examined. An outcome is either the state
  // reached or the message of the refusal.
  const steps: [handle: (ask: Ask) => unknown, outcome: string, person?: number][] = [
    [bills.examine('ids'), '参数错误'],
    [bills.examine('id'), '没有权限', 4],
    [bills.tovoid('id'), '该单据未审核，不能作废'],
    [bills.reject('id'), '已驳回'],
    [bills.examine('id'), '该单据已驳回，不能审核'],
    [bills.edit, '未审核'],
    [bills.examine('id'), '已审核'],
    [bills.edit, '该单据已审核，不能编辑'],
    [bills.tovoid('id'), '已作废'],
  ]
  const outcomes = steps.map(([handle, , person]) => {
    try {
      send(handle, { ...head, id }, person)
      return bills.get(id).state
    } catch (refusal) {
      return (refusal as Error).message
    }
  })
  expect(outcomes).toEqual(steps.map(([, outcome]) => outcome))
  // A voided document drops out of `counted` but stays in `booked`.
  expect([bills.counted().length, bills.booked().length]).toEqual([0, 1])
})

test('a save that is sent again makes no second document, and an edit keeps its number', () => {
  const { company, send } = firm()
  const kind = ({ expense }: { expense: boolean }) => (expense ? '记账.支出管理' : '记账.收入管理')
  const bills = reviewedTable(company, { right: kind, read: (ask) => ({ expense: ask.flag('expense') }) })
  const { id } = send(bills.create, head)
  expect(() => send(bills.create, head)).toThrow('该单据编号已存在')
  // The same number passes here because the expense falls under another right; numbers need to
  // differ only within one kind.
  send(bills.create, { ...head, expense: true })
  const other = send(bills.create, { ...head, number: 'SR2' })
  // The document's own number must not count as taken, or no edit could keep it.
  send(bills.edit, { ...head, id, remarks: '补记' })
  expect(() => send(bills.edit, { ...head, id: other.id })).toThrow('该单据编号已存在')
  expect(bills.rows.map(({ number, remarks }) => number + remarks)).toEqual(['SR1补记', 'SR1', 'SR2'])
})

test('a document that is reviewed at once and refused there is not kept', () => {
  const { company, send } = firm()
  company.areas.push({ routes: { 'GET fs/BillSetting': () => ({ incomestatus: false }) } })
  const bills = reviewedTable(company, {
    right: '记账.收入管理',
    setting: { book: 'fs', key: 'incomestatus' },
    read: () => ({}),
    beforeReview: ({ remarks }) => refuseIf([remarks, '本月已结账']),
  })
  expect(() => send(bills.create, { ...head, remarks: '补记' })).toThrow('本月已结账')
  // The same number is accepted now, which it would not be if the refused document had stayed in
  // the rows.
  expect(send(bills.create, head).isreview).toBe(true)
  expect(bills.rows).toHaveLength(1)
})

test('a tree stays a tree, and nothing that is in use goes', () => {
  const { company, send } = firm()
  const rows = [
    { name: '文具', pid: 0 },
    { name: '笔', pid: 1 },
    { name: '纸品', pid: 0 },
  ]
  const types = treeTable(company, company.table<Branch>(rows), {
    right: () => '进销存.商品分类.编辑',
    noun: '分类',
    read: (ask) => ({ name: ask.text('name'), pid: ask.int('pid') }),
    inUse: ({ name }) => name === '纸品',
  })
  // The space in front is trimmed before names are compared. Under parent 3 the same name is
  // accepted further down, so only siblings must differ.
  expect(() => send(types.create, { name: ' 笔', pid: 1 })).toThrow('该分类名称已存在')
  expect(() => send(types.edit, { id: 1, name: '文具', pid: 2 })).toThrow('不能是自己或自己的下级')
  expect(() => send(types.delete('ids'), { ids: '1' })).toThrow('请先删除下级分类')
  expect(() => send(types.delete('ids'), { ids: '1,2,3' })).toThrow('“纸品”已被使用')
  send(types.create, { name: '笔', pid: 3 })
  // Parent 1 may go because its only child, 2, goes in the same call.
  send(types.delete('ids'), { ids: '1,2' })
  expect(types.rows.map(({ name }) => name)).toEqual(['纸品', '笔'])
})
