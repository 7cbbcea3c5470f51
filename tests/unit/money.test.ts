/*
 * Checks the money forms for customers and suppliers in the two books, fs and psi: what a
 * settlement or a customer lacks, which fields are sent, how a debt is coloured and where a ledger
 * row leads. Validation yields just the first fault, so the cases with several gaps also fix the
 * order of the checks. The tests work on shared sample records and override single fields by
 * spreading.
 */
import { expect, test } from 'vitest'
import { standing, type ArrearsHeader } from '@/business/money/arrears/arrears'
import { freshSettlement, settlementBody, settlementRules } from '@/business/money/arrears/settlementForm'
import { documentOf, type BillLedgerRow } from '@/business/money/bills/bills'
import type { Book } from '@/business/money/books'
import {
  createBody,
  customerFault,
  storedBody,
  telephonesOf,
  type Contact,
  type CustomerInput,
} from '@/business/money/customers/customers'
import type { Side } from '@/business/money/sides'
import { checkRules } from '@/util/form'

/**
 * The amounts are chosen for a binary trap: 0.1 + 0.2 is slightly more than 0.30.
 */
const debt = { id: '7', unpaidamount: '0.30', suppliername: '纸厂' }
const settlement = { ...freshSettlement(), Number: 'SK1', AccountId: 2, BelongerId: 1, PayAmount: '0.1' }

// The psi book demands an account and a handler, which fs does not. A psi customer also needs
// someone to chase the rest, as long as there is one: 0.30 less 0.1 leaves 0.2, and a discount of
// 0.2 settles it, so the last case passes. That sum must not count as too much.
test.each<[Book, Side, Partial<typeof settlement>, string | undefined]>([
  ['fs', 'customer', { Number: '', PayAmount: '' }, '请填写单据编号'],
  ['fs', 'customer', { PayAmount: '' }, '请填写收款金额'],
  ['fs', 'supplier', { DiscountAmount: '少许' }, '请填写优惠金额'],
  ['fs', 'customer', { AccountId: 0, BelongerId: 0 }, undefined],
  ['psi', 'supplier', { AccountId: 0 }, '请选择结算账户'],
  ['psi', 'supplier', { BelongerId: 0 }, '请选择经手人'],
  ['psi', 'supplier', {}, undefined],
  ['psi', 'customer', {}, '请选择催款人'],
  ['psi', 'customer', { NoticeStaffId: 3, NoticeDateTime: '' }, '请选择催款时间'],
  ['psi', 'customer', { DiscountAmount: '0.2' }, undefined],
])('what a %s settlement with a %s lacks: %o', (book, side, change, message) => {
  const form = { ...settlement, ...change }
  expect(checkRules(settlementBody(book, side, debt, form), settlementRules(book, side, debt, form))).toBe(message)
})

/**
 * Fields that every settlement sends; the cases add those of their own book and side.
 */
const always = 'Number AccountId PayAmount DiscountAmount UnpaidAmount BelongerId Remarks Files'
// Sorted key lists are compared, so an extra field fails as much as a missing one, even if its
// value is undefined.
test.each<[Book, Side, string]>([
  ['fs', 'customer', 'ReceivableId'],
  ['psi', 'supplier', 'PayableId SupplierName'],
  [
    'psi',
    'customer',
    'ReceivableId CustomerId CustomerName ContactsId ContactsName ContractId ContractName AccountName BelongerName NoticeStaffId NoticeStaffName NoticeDateTime',
  ],
])('a %s settlement with a %s has exactly its fields', (book, side, own) =>
  expect(Object.keys(settlementBody(book, side, debt, settlement)).sort()).toEqual(
    `${always} ${own}`.split(' ').sort(),
  ),
)

// Being void turns a debt grey whether state or isvoid says so. With isvoid alone the wording
// still follows issettled, hence a grey 已结清.
test.each<[Partial<ArrearsHeader>, string, string]>([
  [{}, '未结清', 'red'],
  [{ issettled: true }, '已结清', 'green'],
  [{ state: '已作废' }, '已作废', 'grey'],
  [{ issettled: true, isvoid: true }, '已结清', 'grey'],
])('a debt that is %o', (head, state, colour) => expect(standing(head as ArrearsHeader)).toEqual({ state, colour }))

// A payment of a debt opens by the row's own id, 4; the other documents open by relationid, 9.
// Opening debts have no page, nor has a collection on the supplier's side.
test.each<[Book, Side, string, string | undefined]>([
  ['fs', 'supplier', '支出管理', '/pages/fs/paydaily/views/views 9'],
  ['fs', 'supplier', '支付欠款', '/pages/fs/payable/detailviews/detailviews 4'],
  ['psi', 'customer', '销售单退货', '/pages/psi/salesReturn/views/views 9'],
  ['psi', 'supplier', '进货单退货', '/pages/psi/stockReturn/views/views 9'],
  ['psi', 'supplier', '收回欠款', undefined],
  ['fs', 'customer', '期初欠款', undefined],
])("%s, a %s's bill: a row of %s leads to %s", (book, side, type, place) => {
  const document = documentOf(book, side, { type, id: 4, relationid: 9 } as BillLedgerRow)
  expect(document && `${document.page} ${document.id}`).toBe(place)
})

/**
 * A contact without a name: his number is malformed, but he is neither checked nor sent.
 */
const nobody = { Name: '', Mobile: '12' }
const input: CustomerInput = {
  ...{ number: 'K1', name: '书店', tel: '13900000000', belongerid: 1, belongername: '陈静', remarks: '' },
  Contacts: [nobody],
}

// Presence is checked before format: with the telephone '1' and no person in charge, the missing
// person is reported. A contact with a name needs a valid mobile number.
test.each<[Partial<CustomerInput>, string | undefined]>([
  [{}, undefined],
  [{ number: '', name: '' }, '请填写单据编号'],
  [{ name: '' }, '请选择客户名称'],
  [{ tel: '', belongerid: 0 }, '请填写联系电话'],
  [{ tel: '1', belongerid: 0 }, '请选择负责人'],
  [{ tel: '0571-8800110', Contacts: [{ Name: '苏', Mobile: '' }] }, '联系电话格式不正确'],
  [{ Contacts: [{ Name: '苏', Mobile: '' }] }, '请填写联系人手机'],
  [{ Contacts: [{ Name: '苏', Mobile: '8800110' }] }, '联系人手机号码格式不正确'],
  [{ tel: '16600000000', Contacts: [{ Name: '苏', Mobile: '16600000001' }] }, undefined],
])('what a customer lacks: %o', (change, message) => expect(customerFault({ ...input, ...change })).toBe(message))

test('a stored telephone number may stay, whatever it is', () => {
  const stored = { ...input, tel: '0571-8800110', Contacts: [{ Name: '苏', Mobile: '8800110' }] as [Contact] }
  // The numbers read from the stored customer are exempt from the format check; changing one digit
  // ends the exemption.
  const fault = (change: Partial<CustomerInput>) => customerFault({ ...stored, ...change }, telephonesOf(stored))
  expect(fault({ name: '书屋' })).toBeUndefined()
  expect(fault({ tel: '0571-8800111' })).toBe('联系电话格式不正确')
  expect(fault({ Contacts: [{ Name: '苏', Mobile: '8800111' }] })).toBe('联系人手机号码格式不正确')
})

test('a customer goes out with the contacts that have a name, and a stored one with all that was read', () => {
  const [first, second] = ['甲', '乙'].map((Name) => ({ Name, Mobile: '13900000001' })) as [Contact, Contact]
  const stored = { ...input, id: 3, levelid: 2 }
  // Fields that the form does not know, such as levelid, go back untouched, and the nameless
  // contact is dropped.
  expect(storedBody({ ...stored, Contacts: [nobody, second] })).toEqual({ ...stored, Contacts: [second] })
  expect(storedBody({ ...stored, Contacts: [first, second] })).toEqual({ ...stored, Contacts: [first, second] })
  // A new customer is sent under capitalised keys, and the name of the person in charge stays
  // behind.
  const { number: Number, name: Name, tel: Tel, belongerid: BelongerId, remarks: Remarks } = input
  expect(createBody(input)).toEqual({ Number, Name, Tel, BelongerId, Remarks, Contacts: [] })
})
