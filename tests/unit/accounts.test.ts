import { expect, test } from 'vitest'
import { effectScope, nextTick, reactive } from 'vue'
import { emptyAccount, followTotal, type AccountLine } from '@/business/document/accounts'

interface Document {
  total: number | ''
  accounts: AccountLine[]
  source?: object
}
type Step = (form: Document) => void
const lines = (amounts: AccountLine['amount'][]) => amounts.map((amount) => ({ ...emptyAccount(), amount }))

const total =
  (amount: number): Step =>
  (form) =>
    (form.total = amount)
const type =
  (amount: string, at = 1): Step =>
  (form) =>
    (form.accounts[at - 1].amount = amount)
const add: Step = (form) => (form.accounts = [...form.accounts, emptyAccount()])
const remove =
  (at: number): Step =>
  (form) =>
    (form.accounts = form.accounts.filter((_, i) => i !== at - 1))
const order =
  (amount: number, ...paid: number[]): Step =>
  (form) =>
    Object.assign(form, { accounts: lines(paid), total: amount, source: {} })

test.each<[string, { of: Document['total']; paid: AccountLine['amount'][] }, Step[], AccountLine['amount'][]]>([
  ['a new one pays the total', { of: 0, paid: [''] }, [total(1), total(18)], [18]],
  ['so does a stored one', { of: 380, paid: [380] }, [total(1380), add, remove(2), total(380)], [380]],
  ['opening a document changes nothing', { of: 380, paid: ['380.00'] }, [], ['380.00']],
  ['a stored part stays', { of: 8850, paid: [4430] }, [total(8968), add, remove(2), total(8850)], [4430]],
  ['so does nothing at all', { of: 180, paid: [0] }, [total(175)], [0]],
  ['and a typed part', { of: 180, paid: [180] }, [type('8'), type('80'), total(80), total(175)], ['80']],
  ['also one that was typed before the goods', { of: 0, paid: [''] }, [type('50'), total(180)], ['50']],
  ['nothing is also an amount, before there is a total', { of: '', paid: [''] }, [type('0'), total(500)], ['0']],
  ['an emptied box waits for the next total', { of: 180, paid: [80] }, [type('')], ['']],
  ['and takes it', { of: 180, paid: [80] }, [type(''), total(175)], [175]],
  ['the full total is no other amount', { of: 180, paid: [80] }, [type('180.00'), total(175)], [175]],
  ['neither is a text', { of: 180, paid: [80] }, [type('8o'), total(175)], [175]],
  ['several divide the total by hand', { of: 100, paid: [100] }, [add, type('60'), total(120)], ['60', '']],
  ['the one that remains pays all', { of: 1000, paid: [1000] }, [add, type('600'), remove(2)], [1000]],
  ['whichever it is', { of: 1000, paid: [600, 300] }, [remove(1)], [1000]],
  ['but not after a part', { of: 180, paid: [80] }, [add, type('50'), type('30', 2), remove(2), total(200)], ['50']],
  ['another order begins anew', { of: 180, paid: [80] }, [order(90, 40), total(60)], [60]],
  ['with its several accounts', { of: 180, paid: [80] }, [order(90, 40, 50), total(60), remove(1)], [60]],
])('an account: %s', async (_, { of, paid }, steps, expected) => {
  const form = reactive<Document>({ total: of, accounts: lines(paid) })
  const scope = effectScope()
  scope.run(() => followTotal({ accounts: () => form.accounts, total: () => form.total, source: () => form.source }))
  for (const step of steps) {
    step(form)
    await nextTick()
  }
  expect(form.accounts.map(({ amount }) => amount)).toEqual(expected)
  scope.stop()
})
