import { test } from 'vitest'
import { openApp, type App } from '../app'
import { go, input, isAt, lastTo, pickIn, sheet, tap, top } from '../steps'
import { foot } from '../trade/steps'

/** From now on the service reads this out of that record. */
const readsOut = ({ page }: App, route: RegExp, facts: object) =>
  page.route(route, async (call) => {
    const answer = await (await call.fetch()).json()
    Object.assign(answer.data ?? answer, facts)
    await call.fulfill({ json: answer })
  })

/** Taps the first box of that label, which marks its figure, and types over it as a person does: key by key. */
async function retype(app: App, label: string, ...keys: string[]) {
  await top(app).getByRole('textbox', { name: label, exact: true }).first().click()
  for (const key of keys) await app.page.keyboard.press(key)
}
/** Opens the first line of goods, taps there, and closes it. */
async function onLine(app: App, button: string) {
  await top(app).locator('.goods').first().click()
  await tap(app, button)
  await tap(app, '确定')
  await sheet(app).waitFor({ state: 'detached' })
}
async function moreAndLess(app: App) {
  await onLine(app, '增加数量')
  await onLine(app, '减少数量')
}

test.each<[what: string, address: string, steps: (app: App) => Promise<unknown>, sent: object]>([
  [
    'the amount of an income, typed again',
    'fs/incomedaily/edit/edit?id=14',
    (app) => retype(app, '金额（元）', ...'14500'),
    { Accounts: [{ amount: 11600 }] },
  ],
  [
    'a digit in the amount of an expense, taken back',
    'fs/paydaily/edit/edit?id=1',
    (app) => retype(app, '金额（元）', 'End', '5', 'Backspace'),
    { Accounts: [{ amount: 3600 }] },
  ],
  [
    'the fee of a sale, typed again',
    'psi/sales/edit/edit?id=13',
    (app) => retype(app, '优惠金额', ...'20'),
    { accounts: [{ amount: 230 }], otherexpenses: '20' },
  ],
  [
    'another type of a fee that is more than the goods are worth',
    'psi/sales/edit/edit?id=13',
    async (app) => {
      await pickIn(app, '费用类型', '其他')
      await retype(app, '其他金额', ...'900')
      await pickIn(app, '费用类型', '优惠')
      await foot(app).toMatch('合计:472')
      await pickIn(app, '费用类型', '其他')
      await foot(app).toMatch('合计:1372')
      await retype(app, '其他金额', ...'20')
      await pickIn(app, '费用类型', '优惠')
    },
    { accounts: [{ amount: 230 }], otherexpenses: '20' },
  ],
  [
    'a piece more of a sale that is paid, and its amount, typed again',
    'psi/sales/edit/edit?id=2',
    async (app) => {
      await moreAndLess(app)
      await retype(app, '金额（元）', ...(await input(app, '金额（元）').inputValue()))
    },
    { noticedatetime: '', noticestaffid: 0 },
  ],
  ['a piece more of a purchase', 'psi/stock/edit/edit?id=2', moreAndLess, { accounts: [{ amount: 1500 }] }],
])('a figure that passes by changes nothing that is stored: %s', async (_, address, steps, sent) => {
  const app = await openApp({ at: `pages/${address}` })
  await foot(app).toMatch(/\d/)
  await steps(app)
  await tap(app, '保存')
  await lastTo(app, '/edit').toMatchObject(sent)
})

test('an account that is left alone takes a total that has changed; warnings are ignored only when one says so', async () => {
  const app = await openApp({ at: 'pages/psi/sales/list/list' })
  await isAt(app, 'psi/sales/list/list')
  const accounts = [60, 40].map((amount, i) => ({ accountid: i + 1, accountname: `账户${i}`, amount }))
  await readsOut(app, /GetSalesData/, { accounts, ignorewarning: true })
  await go(app, 'pages/psi/sales/edit/edit?id=1')
  await foot(app).toMatch('实收:100')
  await onLine(app, '增加数量')
  await top(app).getByRole('button', { name: '删除' }).last().click()
  const total = await top(app).locator('footer strong').innerText()
  await tap(app, '保存')
  await lastTo(app, 'Sales/Edit').toMatchObject({
    accounts: [{ accountid: 1, amount: Number(total.split(':')[1]) }],
    ignorewarning: false,
  })
})

test.each<[what: string, address: string, route: RegExp, stored: object, steps: (app: App) => unknown, sent: object]>([
  [
    'an employment contract without an end',
    'hr/staff/views/contract/edit/edit?id=5',
    /StaffContract\/views/,
    { enddate: null },
    (app) => tap(app, '保存'),
    { EndDate: '' },
  ],
  [
    'a day before those that are offered',
    'fa/inbound/edit/edit?id=1',
    /Inbound\/views/i,
    { buydate: '2009-05-06' },
    async (app) => {
      await tap(app, '购入时间 2009-05-06')
      await tap(app, '确定')
      await tap(app, '结算')
    },
    { BuyDate: '2009-05-06' },
  ],
  [
    'a state with the id 0',
    'crm/contract/edit/edit?id=1',
    /contract\/view/,
    { statusid: 0, status: '草拟' },
    async (app) => {
      await top(app).getByRole('button', { name: '合同状态 草拟' }).waitFor()
      await tap(app, '保存')
    },
    { State: 0 },
  ],
])('what is opened and saved again stays as it was stored: %s', async (_, address, route, stored, steps, sent) => {
  const app = await openApp({ at: 'pages/news/news' })
  await isAt(app, 'news/news')
  await readsOut(app, route, stored)
  await go(app, `pages/${address}`)
  await steps(app)
  await lastTo(app, '/edit').toMatchObject(sent)
})
