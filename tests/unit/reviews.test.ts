/*
 * Checks the table of reviewable document families against the app's routes and the server's
 * permissions, then which actions a bill in a given state allows. Both tests read the same
 * entries: the folder gives the page paths, the right gives the permission names, and the
 * functions in "can" decide on a bill.
 */
import { expect, test } from 'vitest'
import { idsOf } from '../../server/data/permissions'
import { routes } from '@/app.config'
import { reviews, type Review } from '@/business/document/families'

/**
 * The families take bills of different types. Review<never> lets one loop handle them together, at
 * the price of a cast where a bill is passed in.
 */
const families = reviews as Record<keyof typeof reviews, Review<never>>

test('every family has its pages and its rights', () => {
  for (const [folder, { right, can, tovoid }] of Object.entries(families)) {
    const has = (page: string) => routes.has(`pages/${folder}/${page}/${page}`)
    expect(has('views') || has('detailviews'), folder).toBe(true)
    // Page and rule must come in pairs: an edit page without can.edit could not be reached by
    // rule, and the reverse would lead to a missing page.
    expect(has('edit'), folder).toBe(!!can.edit)
    expect(!!tovoid, folder).toBe(!!can.tovoid)
    // Operations the family lacks are filtered out; for the rest idsOf has to find the permission
    // without throwing.
    for (const operation of ['审核', '驳回', can.edit && '编辑', tovoid && '作废'].filter(Boolean))
      expect(() => idsOf(`${right}.${operation}`)).not.toThrow()
  }
})

// Families differ on the same flag: a rejected fs/incomedaily may be edited, a rejected
// psi/InventoryAllocation may be examined, a rejected psi/payDaily allows nothing. The expected
// names are in alphabetical order, because the result is sorted before it is compared.
test.each<[keyof typeof reviews, object, string[]]>([
  ['fs/incomedaily', {}, ['edit', 'examine']],
  ['fs/incomedaily', { isreject: true }, ['edit']],
  ['fs/paydaily', { isreview: true }, ['tovoid']],
  ['fs/paydaily', { isreview: true, isvoid: true }, []],
  ['fs/paydaily', { isvoid: true }, []],
  ['psi/payDaily', { isreject: true }, []],
  ['psi/payDaily', { isvoid: true }, []],
  ['fs/billtransfer', { isvoid: true }, []],
  ['psi/billtransfer', { isreview: true, isreject: true }, []],
  ['fs/receivable', { status: '未审核', type: '收款' }, ['examine']],
  ['fs/receivable', { status: '已审核', type: '收款' }, ['tovoid']],
  ['fs/receivable', { status: '已审核', type: '收入管理' }, []],
  ['psi/payable', { status: '已审核', type: '进货单退货' }, []],
  ['psi/sales', { state: '已驳回' }, ['edit']],
  ['psi/stock', { state: '已审核' }, ['tovoid']],
  ['psi/InventoryAllocation', { isreject: true }, ['examine']],
  ['fa/assetuserecover', { state: '已领用' }, []],
  ['fa/inbound', { state: '未审核' }, ['edit', 'examine']],
  ['fa/inbound', { state: '已审核' }, []],
])('%s in the state %j allows %j', (folder, bill, allowed) => {
  const passed = Object.entries(families[folder].can).filter(([, may]) => may(bill as never))
  expect(passed.map(([action]) => action).sort()).toEqual(allowed)
})
