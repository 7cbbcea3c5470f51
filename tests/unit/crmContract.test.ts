/*
 * Checks which actions a contract allows for its status and its linked sales order, where 0 means
 * none.
 */
import { expect, test } from 'vitest'
import './browser'
import { contractAllows } from '../../src/business/crm/contract/contract'

test.each([
  ['未开始', 0, 'edit del transfer order goods changeState'],
  ['执行中', 7, 'order changeState'],
  ['意外终止', 0, 'edit del transfer goods changeState'],
  ['成功结束', 0, 'edit transfer goods changeState'],
  ['销售单未审核', 7, ''],
  ['完成未结清', 7, ''],
])('a contract that is %s, with the sales order %i, allows: %s', (status, relationsalesid, allowed) => {
  const allows = Object.entries(contractAllows({ status, relationsalesid }))
  // The names are joined in key order, so reordering the keys contractAllows returns breaks the
  // expected strings.
  expect(allows.flatMap(([action, holds]) => (holds ? action : [])).join(' ')).toBe(allowed)
})
