/*
 * Checks which requests the filter sheets of two lists and of the brief send, and what the pages
 * show afterwards. Each test works a sheet in a freshly opened app and compares the recorded
 * requests with exact bodies, so an extra field fails as well as a missing one.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { comeBack, go, input, sees, sentTo, sheet, tap, top, wireTo } from '../steps'
import { pickRow } from './steps'

test('a list asks for this month until it is narrowed; its totals follow', async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/list/list' })
  const month = { ServiceDate1: '2026-05-01', ServiceDate2: '2026-05-31' }
  await tap(app, '筛选')
  await tap(app, '确定')
  await expect
    .poll(() => wireTo(app, 'SalesReturn/list'))
    .toEqual([
      { offset: 0, PageSize: 15, ...month },
      { offset: 0, PageSize: 15, ...month, key: '', RetrunAllField: true, isok: true },
    ])

  await go(app, 'pages/psi/stock/list/list')
  await tap(app, '筛选')
  await input(app, '关键字').fill('JH20260512')
  // 全部 occurs more than once in the sheet; after the second is chosen, the request below carries
  // no dates.
  await sheet(app).getByText('全部', { exact: true }).nth(1).click()
  await tap(app, '确定')
  // The row count is awaited first, so that the totals read below belong to the narrowed list.
  await expect.poll(() => top(app).locator('.row').count()).toBe(1)
  expect(wireTo(app, 'Stock/list').at(-1)).toEqual({ offset: 0, PageSize: 10, key: '', Key: 'JH20260512', isok: true })
  expect(await top(app).locator('dd').allInnerTexts()).toEqual(['18045', '1590', '18045'])
})

test('the brief names the period of its figures, and offers what the user may write', async () => {
  const app = await openApp({ at: 'pages/psi/index/index' })
  await top(app).locator('.brief strong').getByText(/\d/).waitFor()
  await tap(app, '筛选')
  await sheet(app).getByText('上月').click()
  // Cancelling applies nothing: the second request, after coming back, still asks for 本月. The
  // sheet keeps 上月 as a draft, though, and the next confirmation sends it along with the
  // department.
  await tap(app, '取消')
  await comeBack(app)
  await expect.poll(() => sentTo(app, 'GetInAndOutData').map(({ term }) => term)).toEqual(['本月', '本月'])
  await sees(app, '本月营业额（元）')
  await tap(app, '筛选')
  await pickRow(app, '选择部门', '总经办')
  await tap(app, '确定')
  await sees(app, '上月营业额（元）')
  expect(wireTo(app, 'GetInAndOutData').at(-1)).toEqual({ term: '上月', DepartmentId: '1' })

  const seller = await openApp({ as: '13800000003', at: 'pages/psi/index/index' })
  await tap(seller, '开单')
  expect(await sheet(seller).getByRole('button').allInnerTexts()).toEqual(['销售单'])
})
