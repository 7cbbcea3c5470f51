/*
 * Drives the app's choosers in a browser: a long list of people, a range of people and
 * departments, a tree in a drawer, and date wheels. Each test opens an app of its own with openApp
 * and then works on locators or through the shared steps. Answers are steered from the test, which
 * refuses a call, holds it until a function is called, or bends it. That has to be set up before
 * the step that sends the call, so the order of lines matters throughout.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { fingerOn } from '../finger'
import { back, bend, go, halfType, hurryTo, isAt, pickIn, sheet, take, tap } from '../steps'

const entry = 'pages/fs/incomedaily/create/create'

test('one of thousands is found by letter, by department and by name, and the form keeps its input', async () => {
  const { page, service } = await openApp({ at: entry, people: 3000 })
  for (const person of service.companies[0].people.rows) person.rights = ['记账']
  const picker = page.getByRole('dialog', { name: '经手人' })
  const rows = picker.locator('.row')
  const field = page.getByRole('button', { name: /^经手人/ })
  const remarks = page.getByPlaceholder('备注')
  // Typed before the picker is first opened, and compared in the last line, after a refusal, a
  // choice and a step back.
  await remarks.fill('先写备注')
  await page.getByRole('button', { name: '业务日期与经手人' }).click()
  // The refusal is used up by one call: the retry below gets the people, although nothing is
  // undone here.
  service.refuse('GetByModulePermission', '人员正在同步，请稍后再试')
  await field.click()
  await picker.getByText('人员正在同步，请稍后再试').waitFor()
  await picker.getByRole('button', { name: '重试' }).click()

  await rows.first().waitFor()
  const letters = (await picker.getByLabel('字母索引').boundingBox())!
  await page.mouse.move(letters.x + 10, letters.y + 2)
  await page.mouse.down()
  // The mouse ends 200 pixels below the index, and the drag must still count as one to the last
  // letter, Z.
  await page.mouse.move(letters.x + 10, letters.y + letters.height + 200)
  await page.mouse.up()
  const last = picker.getByRole('region', { name: 'Z' })
  await expect.poll(async () => Math.round((await last.boundingBox())?.y ?? 0)).toBeLessThan(200)
  await last.locator('.row').first().waitFor()
  // Of 3000 people fewer than 40 may have a row in the document, even after the jump to the end.
  // The list has to draw only what is near the view.
  expect(await rows.count()).toBeLessThan(40)

  // what is found stands at the top, however far the list had been scrolled
  await picker.getByPlaceholder('搜索', { exact: true }).fill('王')
  await picker.getByText('王磊').click()
  await expect.poll(() => field.innerText()).toContain('王磊')
  await field.click()
  await picker.getByPlaceholder('搜索', { exact: true }).fill('王')
  await expect.poll(() => rows.filter({ hasText: '王磊' }).getAttribute('aria-pressed')).toBe('true')

  // the search box is left as the swipe begins: halfway, that could snap the views back
  const swipe = await fingerOn(page)
  await swipe.down({ x: 320, y: 500 })
  // 13 moves, from 300 down to 60. At 240 the finger has gone 80 pixels from where it was put
  // down, and the focus must have left the search box by then.
  for (let x = 300; x > 40; x -= 20) {
    await swipe.move({ x, y: 500 })
    if (x === 240) await expect.poll(() => picker.locator('input:focus').count()).toBe(0)
  }
  await swipe.up()
  await picker.getByRole('tab', { name: '按部门', selected: true }).waitFor()
  await picker.getByRole('button', { name: /^销售部 ?\(\d+\)/ }).click()
  await picker.getByRole('button', { name: /^华东销售组/ }).click()
  const searchHere = picker.getByPlaceholder('搜索当前部门')
  await searchHere.fill('赵敏')
  await picker.getByText('总经办/销售部/华东销售组').waitFor()
  await picker.getByRole('button', { name: '销售部', exact: true }).click()
  await expect.poll(() => picker.getByText('总经办/销售部/华东销售组').count()).toBe(0)
  await searchHere.fill('王磊')
  // Exact, because the path of the sales group begins with the same words and would match as well.
  await picker.getByText('总经办/销售部', { exact: true }).waitFor()
  // One step back closes the whole picker, though a tab and two departments were opened in it, and
  // the field keeps the earlier choice.
  await page.goBack()
  await picker.waitFor({ state: 'detached' })
  expect(await field.innerText()).toContain('王磊')
  expect(await remarks.inputValue()).toBe('先写备注')
})

test('a range keeps its ticks through searches, and shows them when it is opened again', async () => {
  const { page } = await openApp({ at: 'pages/sys/netDisk/files/save/save?pid=0&type=1' })
  const picker = page.getByRole('dialog', { name: '选择范围' })
  const search = picker.getByPlaceholder('搜索员工/部门')
  const confirm = picker.getByRole('button', { name: '确定' })
  const open = () => page.getByRole('button', { name: '添加成员' }).click()
  await open()
  // Looks only in the panel of the people, since the line 已选择 can show the same names.
  const person = (name: string) => picker.getByRole('tabpanel', { name: '员工' }).getByText(name)
  await search.fill('赵敏')
  await person('赵敏').click()
  await search.clear()
  await halfType(page, 'chen')
  await person('陈静').tap() // ends the word, by which she isn't found
  await person('陈静').waitFor({ state: 'detached' })
  await search.fill('销售')
  await picker.getByText('没有更多数据了').first().waitFor()
  await picker.getByRole('tab', { name: '部门' }).click()
  await picker.getByRole('tabpanel', { name: '部门' }).getByText('销售部', { exact: true }).click()
  // The two are 赵敏 from the first search and 陈静 from the tap that ended the word, so that tap has
  // counted although her row went away.
  await picker.getByText('已选择：2人,销售部').waitFor()
  await confirm.click()
  await picker.waitFor({ state: 'detached' })
  await open()
  await picker.getByText('已选择：2人,销售部').waitFor()
  expect(await search.inputValue()).toBe('销售')
  await search.clear()
  await picker.getByRole('tab', { name: '员工' }).click()
  await person('陈静').click()
  // With one person left the line gives the name instead of a number.
  await picker.getByText('已选择：赵敏,销售部').waitFor()
  await page.goBack() // nothing is handed back
  await picker.waitFor({ state: 'detached' })
  // 陈静 was unticked before the step back and must still be in the form, which follows the
  // confirmed choice alone.
  for (const name of ['销售部', '陈静', '赵敏']) await page.locator('main:visible').getByText(name).waitFor()
})

test('a range is not emptied because the people could not be read', async () => {
  const app = await openApp()
  const { page } = app
  // The first start must have stored the directory before it is removed below, or a late answer
  // could put it back.
  await expect.poll(() => page.evaluate(() => localStorage.StaffAndDepartment)).toBeTruthy()
  const comesBack = await bend(page, /DepartmentStaff$/i, (call) => call.abort())
  await page.evaluate(() => localStorage.removeItem('StaffAndDepartment'))
  await page.reload()
  await isAt(app, 'news/news')
  await go(app, 'pages/oa/create/task/task')
  await tap(app, /^执行人/)
  await sheet(app).getByText('数据加载失败').waitFor()
  // Confirming now would hand back a range without anybody in it.
  expect(await sheet(app).getByRole('button', { name: '确定' }).count()).toBe(0)
  comesBack()
  await tap(app, '重试')
  await take(app, '陈静')
  await tap(app, '确定')
  await tap(app, '执行人 陈静')
})

test('whatever names people or departments is complete as soon as the directory has come', async () => {
  const app = await openApp()
  const { page, service } = app
  await expect.poll(() => page.evaluate(() => localStorage.StaffAndDepartment)).toBeTruthy()
  const arrive = service.hold('common/DepartmentStaff')
  await page.evaluate(() => localStorage.removeItem('StaffAndDepartment'))
  await page.reload()
  await isAt(app, 'news/news')
  // Opened while the directory is still held back, and left lying under the next page. The end of
  // the test returns to it and finds the departments.
  await hurryTo(app, 'pages/apv/create/staffadjus/staffadjus')
  await hurryTo(app, 'pages/crm/remind/edit/edit?type=Customer&RelationId=2&id=3')
  await tap(app, /^提醒范围/)
  await sheet(app).getByRole('button', { name: '重试' }).waitFor()
  expect(await sheet(app).getByRole('button', { name: '确定' }).count()).toBe(0) // it would drop who isn't known yet
  arrive()
  // Nobody has pressed 重试: the open sheet fills by itself when the answer comes.
  await sheet(app).getByText('已选择：2人').waitFor()
  await page.goBack()
  await back(app)
  await pickIn(app, '部门', '财务部')
  await tap(app, '部门 财务部')
})

test('a late answer fills the open drawer of a tree, a refused one can be asked for again, the choice is in sight', async () => {
  const { page, service } = await openApp({ at: entry })
  const drawer = page.getByRole('dialog', { name: '选择科目' })
  const letGo = service.hold('billproject/GetList')
  await page.getByRole('button', { name: /^科目/ }).click()
  await drawer.getByText('选择科目').waitFor()
  letGo()
  await drawer.getByText('主营业务收入').waitFor()
  await page.goBack()
  await drawer.waitFor({ state: 'detached' })
  // The drawer asks anew each time it is opened here, so this refusal meets the second opening
  // although the first one got its list.
  service.refuse('billproject/GetList', '科目正在调整')
  await page.getByRole('button', { name: /^科目/ }).click()
  await drawer.getByText('科目正在调整').waitFor()
  await drawer.getByRole('button', { name: '重试' }).click()
  await drawer.getByRole('button', { name: '展开主营业务收入' }).click()
  await drawer.getByRole('button', { name: '服务收入' }).click()
  await page.getByText('主营业务收入/服务收入').click()
  // The item lies inside a branch, which must be unfolded without a tap when the drawer opens
  // again.
  await drawer.getByRole('treeitem', { name: '服务收入', selected: true }).waitFor()
})

test('a wheel that is dragged counts: with animations off, and while it is still turning', async () => {
  const { page } = await openApp({ at: entry })
  const finger = await fingerOn(page)
  /** Beyond the end of the months, so that the speed doesn't matter. */
  async function dragMonths(from: number, to: number) {
    await tap(page, /^业务日期 /)
    // Playwright hovers only over what has stopped moving, so the finger isn't put down while the
    // sheet is still rising.
    await sheet(page).getByText('06月').hover()
    await finger.down({ x: 195, y: from })
    for (let step = 1; step <= 8; step++) await finger.move({ x: 195, y: from + ((to - from) * step) / 8 })
    await finger.up()
  }
  await tap(page, '业务日期与经手人')
  await dragMonths(550, 830)
  await sheet(page).locator('.van-picker-column__item--selected', { hasText: '01月' }).waitFor()
  await tap(page, '取消')

  await page.emulateMedia({ reducedMotion: 'no-preference' })
  // The wheel now needs ten minutes to come to rest, so 确定 is pressed while it turns. The
  // !important lets the rule win over a duration set on the element itself.
  await page.evaluate(() =>
    document.styleSheets[0].insertRule('.van-picker-column__wrapper { transition-duration: 600s !important }'),
  )
  await dragMonths(750, 300)
  await tap(page, '确定')
  await page.getByRole('button', { name: '业务日期 2026-12-12' }).waitFor()
})

test('in the low window of a turned phone the chosen date is in sight', async () => {
  const app = await openApp({ at: 'pages/apv/create/leave/leave', context: { viewport: { width: 740, height: 360 } } })
  await tap(app, /^开始时间/)
  const next = sheet(app).getByRole('button', { name: '下一步' })
  await next.click({ trial: true }) // the sheet has risen
  const chosen = (await sheet(app).getByRole('option', { name: '12日', selected: true }).boundingBox())!
  // The lower edge of the chosen day must lie above the upper edge of the button, in a window only
  // 360 pixels high.
  expect(chosen.y + chosen.height).toBeLessThan((await next.boundingBox())!.y)
})
