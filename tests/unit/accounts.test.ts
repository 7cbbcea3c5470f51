/*
 * Runs followTotal on a reactive form and checks which amounts still follow the total after a
 * series of edits. Each row gives the starting form, the steps and the amounts expected at the
 * end. A step is a function that changes the form, and the steps run one after the other on the
 * same form.
 */
import { expect, test } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { emptyAccount, followTotal, type AccountLine } from '@/business/document/accounts'

interface Document {
  total: number | ''
  accounts: AccountLine[]
}
type Step = (form: Document) => void
const lines = (amounts: AccountLine['amount'][]) => amounts.map((amount) => ({ ...emptyAccount(), amount }))

const total =
  (amount: number): Step =>
  (form) =>
    (form.total = amount)
/**
 * Positions count from 1, here and in remove.
 */
const type =
  (amount: string, at = 1): Step =>
  (form) =>
    (form.accounts[at - 1].amount = amount)
const add: Step = (form) => (form.accounts = [...form.accounts, emptyAccount()])
const remove =
  (at: number): Step =>
  (form) =>
    (form.accounts = form.accounts.filter((_, i) => i !== at - 1))
/**
 * Accounts and total change within one step, with no tick between them.
 */
const order =
  (amount: number, ...paid: number[]): Step =>
  (form) =>
    Object.assign(form, { accounts: lines(paid), total: amount })

type Start = { of: Document['total']; paid: AccountLine['amount'][]; isReturn?: true }
// A string among the expected amounts is text left as it was typed or stored. With a total of 180,
// a typed '80' stays when the total becomes 175, while '180.00' equals the total and so moves on
// to 175. When the first of 300 and 60 is removed, a return sets the other to its full new total
// of 80; without isReturn, the remaining part stays.
test.each<[string, Start, Step[], AccountLine['amount'][]]>([
  ['a new one pays the total', { of: '', paid: [''] }, [total(1), total(18)], [18]],
  ['also one of nothing', { of: '', paid: [''] }, [total(0)], [0]],
  ['so does a stored one', { of: 380, paid: [380] }, [total(1380), add, remove(2), total(380)], [380]],
  ['opening a document changes nothing', { of: 380, paid: ['380.00'] }, [], ['380.00']],
  ['a stored part stays', { of: 8850, paid: [4430] }, [total(8968), add, remove(2), total(8850)], [4430]],
  ['so does nothing at all', { of: 180, paid: [0] }, [total(175)], [0]],
  ['and a typed part', { of: 180, paid: [180] }, [type('8'), type('80'), total(80), total(175)], ['80']],
  ['also one that was typed before the goods', { of: '', paid: [''] }, [type('50'), total(180)], ['50']],
  ['nothing is also an amount, before there is a total', { of: '', paid: [''] }, [type('0'), total(500)], ['0']],
  ['an emptied box stays empty', { of: 1000, paid: [1000] }, [type(''), total(1200), add, remove(2)], ['']],
  ['the full total is no other amount', { of: 180, paid: [80] }, [type('180.00'), total(175)], [175]],
  ['a text is', { of: 180, paid: [180] }, [type('18o'), total(175)], ['18o']],
  ['several divide the total by hand', { of: 100, paid: [100] }, [add, type('60'), total(120)], ['60', '']],
  ['a part stays without the rest', { of: 10, paid: [10] }, [add, type('6'), type('3', 2), remove(2), total(9)], ['6']],
  ['so does all before the rest', { of: 10, paid: [10] }, [add, total(12), type('2', 2), remove(2), total(13)], [10]],
  ['whichever it is', { of: 1000, paid: [600, 300] }, [remove(1), total(1200)], [300]],
  ['in a return it takes all', { of: 90, paid: [300, 60], isReturn: true }, [remove(1), total(80)], [80]],
  ['but not for an empty one', { of: 90, paid: [90], isReturn: true }, [type('30'), add, remove(2)], ['30']],
  ['another order begins anew', { of: 180, paid: [80], isReturn: true }, [order(90, 40), total(60)], [60]],
])('an account: %s', async (_, { of, paid, isReturn }, steps, expected) => {
  const form = reactive<Document>({ total: of, accounts: lines(paid) })
  const scope = effectScope()
  // Getters are passed because steps replace the accounts array. The scope owns the effects
  // created here outside a component, so that stop can end them.
  scope.run(() => followTotal({ accounts: () => form.accounts, total: () => form.total, isReturn }))
  for (const step of steps) {
    step(form)
    // Vue batches changes made within one tick; without this wait, total(1) and total(18) could be
    // seen as a single change.
    await nextTick()
  }
  expect(form.accounts.map(({ amount }) => amount)).toEqual(expected)
  scope.stop()
})
