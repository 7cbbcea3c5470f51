/*
 * Checks on one settings page that a switch returns to its old position when its save fails, and
 * that saves made meanwhile keep their own values.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { bend, sentTo } from '../steps'

test('a refused setting is taken back and spoils no later one', async () => {
  const app = await openApp({ at: 'pages/fs/billsetting/billsetting' })
  const { page, service } = app
  service.refuse('billsetting/save', '设置已被锁定')
  const expense = page.getByRole('switch', { name: '支出管理' })
  await expense.click()
  await page.getByText('设置已被锁定').waitFor()
  await expect.poll(() => expense.isChecked()).toBe(true)
  await page.getByRole('switch', { name: '转账审核' }).click()
  await page.getByText('设置成功').waitFor()
  // A save carries the whole record, so a refused value left behind would go out with the next,
  // unrelated change.
  expect(sentTo(app, 'billsetting/save').at(-1)).toMatchObject({
    ...{ id: 1, decimalplaces: 2, incomestatus: true },
    ...{ paystatus: true, transferaccountsstatus: false },
  })

  // moved three times before the first move has failed
  let fail!: () => void
  const failing = new Promise<void>((now) => (fail = now))
  // Holds back the first save alone; it fails when `fail` is called, after all three clicks.
  await bend(page, /BillSetting\/Save/, (route) => failing.then(() => route.abort()), { times: 1 })
  for (let moves = 0; moves < 3; moves++) await expense.click()
  fail()
  // The first two saves are skipped. The clicks go false, true, false, and the first of them never
  // arrives, which leaves true and false.
  await expect
    .poll(() =>
      sentTo(app, 'billsetting/save')
        .map(({ paystatus }) => paystatus)
        .slice(2),
    )
    .toEqual([true, false])
  expect(await expense.isChecked()).toBe(false)
})
