/*
 * Drives the app in a browser and checks where the focus is while pages, drawers, pickers, menus
 * and questions open and close. Each test opens an app of its own, acts by key, wheel or touch,
 * and then asks the browser which element is active. Whatever opened a cover has to get the focus
 * back when the cover closes, from the innermost outwards. The focus may move after the key press
 * has returned, so its return is polled for.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { box, go, isAt, lastTo, sheet, top } from '../steps'

const hasFocus = (it: Locator) => it.evaluate((element) => element === document.activeElement)

/** Presses the Tab key until it has come to that. */
async function tabTo(page: Page, it: Locator) {
  // The check comes before the press, so an element that already has the focus costs no key. After
  // 61 presses in vain `stops` is 61, and the error ends what would otherwise be an endless loop.
  await it.waitFor()
  for (let stops = 0; !(await hasFocus(it)); stops++) {
    if (stops > 60) throw new Error(`the Tab key never comes to ${String(it)}`)
    await page.keyboard.press('Tab')
  }
}

test('an expense with its date is entered by keyboard alone', async () => {
  const app = await openApp({ at: 'pages/fs/paydaily/list/list' })
  const { page } = app
  const press = async (it: Locator, key = 'Enter') => {
    await tabTo(page, it)
    await page.keyboard.press(key)
  }
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last()
  await press(button('新建'))
  await isAt(app, 'fs/paydaily/create/create')
  await press(button('业务日期与经手人'))
  await press(button(/^业务日期/))
  const [month, day] = ['月', '日'].map((name) => sheet(app).getByRole('listbox', { name }))
  // One step up has to leave 04月 selected and one step down has to bring the day to 13, which
  // together make the 2026-04-13 looked for below. The day is turned only once the month has
  // settled.
  await press(month, 'ArrowUp')
  await expect.poll(() => month.getByRole('option', { selected: true }).innerText()).toBe('04月')
  await press(day, 'ArrowDown')
  await press(button('确定'))
  await button(/^业务日期.*2026-04-13/).waitFor()
  await press(button(/^供应商/))
  await press(sheet(app).getByRole('button', { name: '上海晶鼓耗材服务站' }))
  await press(button(/^科目/))
  await press(sheet(app).getByRole('button', { name: '展开管理费用' }))
  await press(sheet(app).getByRole('button', { name: '办公费' }))
  await tabTo(page, box(app, '金额').first())
  await page.keyboard.type('12.5')
  await press(button('结算'))
  await page.getByRole('alertdialog').getByText('是否继续审核').waitFor()
  await press(button('取消'))
  await isAt(app, 'fs/paydaily/list/list')
  await lastTo(app, 'paydaily/create').toMatchObject({ ServiceDate: '2026-04-13', ProjectAmount0: '12.5' })
})

test('the wheels of a date turn with that of the mouse', async () => {
  const app = await openApp({ at: 'pages/apv/create/leave/leave' })
  await top(app)
    .getByRole('button', { name: /^开始时间/ })
    .click()
  const year = sheet(app).getByRole('listbox', { name: '年' })
  // The browser sends wheel events to whatever lies under the mouse, so the pointer has to rest on
  // the year first.
  await year.hover()
  await app.page.mouse.wheel(0, 200)
  await expect.poll(() => year.getByRole('option', { selected: true }).innerText()).toBe('2028年')
})

test('what covers a page takes the focus, and the page below takes no key', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  const { page } = app
  const filter = top(app).getByRole('button', { name: '筛选' })
  await top(app).getByText('服务收入').first().waitFor()
  await filter.focus()
  await page.keyboard.press('Enter')
  for (let stops = 0; stops < 40; stops++) {
    await page.keyboard.press('Tab')
    // `body` is allowed because the focus can leave the elements of the document between two
    // rounds of tabbing. An element of the page below fails here at once.
    expect(await page.evaluate(() => document.activeElement!.matches('body, [role=dialog] *'))).toBe(true)
  }
  await page.keyboard.press('Escape')
  await expect.poll(() => hasFocus(filter)).toBe(true)

  await go(app, 'pages/oa/detail/detail?id=1')
  const picture = top(app)
    .getByRole('button', { name: /图片|\.png|\.jpg/ })
    .first()
  await picture.focus()
  await page.keyboard.press('Enter')
  await expect.poll(() => page.evaluate(() => !!document.activeElement!.closest('.gallery'))).toBe(true)
  await page.keyboard.press('Escape')
  await expect.poll(() => hasFocus(picture)).toBe(true)
})

test('menus, boxes and pickers in drawers cover what is below them; afterwards the focus is where it was', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  const { page } = app
  const button = (name: string | RegExp) => top(app).getByRole('button', { name }).last()
  /** Presses a button: what opens has that name, and the Tab key never leaves it. */
  async function opens(opener: Locator, name: string) {
    await opener.focus()
    await page.keyboard.press('Enter')
    const cover = page.locator(`.over[aria-label="${name}"]`)
    await cover.waitFor()
    for (let stops = 0; stops < 12; stops++) {
      await page.keyboard.press('Tab')
      // Gives the name of the cover that holds the focus, undefined if the focus is in no cover or
      // layer, and null for a layer without a label. Null is not among the allowed values, so a
      // slip into such a layer is noticed.
      const reached = await page.evaluate(() => document.activeElement!.closest('.over, .layer')?.ariaLabel)
      expect([name, undefined]).toContain(reached) // between two rounds the focus is with the browser
    }
  }
  async function closesTo(place: Locator) {
    await page.keyboard.press('Escape')
    await expect.poll(() => hasFocus(place)).toBe(true)
  }
  await opens(button('筛选'), '筛选')
  await opens(button(/^客户/), '选择客户')
  // The picker was opened from within the drawer, so the first Escape may close the picker alone;
  // the drawer must still be there for the second.
  await closesTo(button(/^客户/))
  await closesTo(button('筛选'))

  await go(app, 'pages/fs/incomedaily/views/views?id=2')
  await opens(button('驳回'), '驳回原因')
  await closesTo(button('驳回'))
  await go(app, 'pages/fs/incomedaily/views/views?id=3')
  await opens(button('更多'), '更多')
  // The item that asks the question goes away with its menu, so the focus has to return to 更多,
  // which opened the menu.
  await page.getByRole('menuitem', { name: '作废' }).press('Enter')
  await page.getByRole('alertdialog').waitFor()
  await closesTo(button('更多'))
})

test('a page that appears is announced, and the way back leads to where the user was, but into no text box', async () => {
  const app = await openApp({ at: 'pages/fs/customer/list/list' })
  const { page } = app
  const title = (name: string) => page.getByRole('heading', { name, exact: true, level: 1 })
  const row = top(app).getByRole('button', { name: /^杭州岚舟贸易有限公司/ })
  await row.focus()
  await page.keyboard.press('Enter')
  await expect.poll(() => hasFocus(title('客户详情'))).toBe(true)
  await page.goBack()
  await expect.poll(() => hasFocus(row)).toBe(true)

  await go(app, 'pages/fs/customer/create/create')
  // The click leaves the focus in a text box. On the way back the heading has to get it instead.
  await box(app, '客户名称').click()
  await go(app, 'pages/fs/customer/views/views?id=2')
  await expect.poll(() => hasFocus(title('客户详情'))).toBe(true)
  await page.goBack()
  await expect.poll(() => hasFocus(title('新增客户'))).toBe(true)
})

test('who types with a thumb and goes back finds no button framed; the Tab key brings the frame', async () => {
  const { page } = await openApp({ at: 'pages/fs/supplier/list/list' })
  const framed = () => page.evaluate(() => getComputedStyle(document.activeElement!).outlineStyle)
  const create = page.getByRole('button', { name: '新建' })
  await create.tap()
  await page.getByRole('textbox', { name: /^供应商名称/ }).tap()
  // Browsers take typing as a sign that the keyboard is in use, and may then frame what a script
  // focuses next.
  await page.keyboard.type('A1')
  await page.goBack()
  // Without this wait `body` could still be active, and the next check would pass for want of any
  // outline there.
  await expect.poll(() => hasFocus(create)).toBe(true)
  expect(await framed()).toBe('none')
  await page.keyboard.press('Tab')
  expect(await framed()).toBe('solid')
})
