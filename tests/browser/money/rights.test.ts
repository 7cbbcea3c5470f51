/*
 * Signs in as people with different rights and checks that the pages offer no action they may not
 * take. Missing buttons are counted only after the content has arrived, as an unfinished page
 * would have none either.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { tap } from '../steps'

test('who may only look finds no button that would be refused', async () => {
  const app = await openApp({ as: '13800000004', at: 'pages/fs/fsNavIndex/fsNavIndex' })
  const { page, service, settled } = app
  const main = page.locator('main:visible')
  await main.getByText('收入管理').waitFor()
  expect(await main.getByRole('button').allInnerTexts()).toEqual(['收入管理', '挂单列表'])
  await tap(app, '收入管理')
  await main.getByText('未审核').first().waitFor()
  expect(await page.getByRole('button', { name: '新建' }).count()).toBe(0)
  for (const state of ['未审核', '已审核']) {
    await main.getByText(state).first().click()
    await main.getByText('系统信息').waitFor()
    // The one button left has no text, so none of the named actions is offered on a record in
    // either state.
    expect(await page.getByRole('button').allInnerTexts()).toEqual([''])
    await page.goBack()
  }
  await settled()
  // Every recorded call was answered with 200, so the pages didn't even ask for something this
  // person is refused.
  expect(service.calls.filter(({ answer }) => answer !== 200)).toEqual([])
})

test.each([
  ['13800000002', 1],
  ['13800000010', 0],
])('a chooser offers a new supplier only to who may make one: %s', async (as, buttons) => {
  const app = await openApp({ as, at: 'pages/fs/paydaily/list/list' })
  const { page } = app
  // The same chooser is reached through the form and through the filter, and the rule must hold in
  // both.
  for (const door of ['新建', '筛选']) {
    await tap(app, door)
    await page.getByRole('button', { name: /^供应商/ }).click()
    const chooser = page.getByRole('dialog', { name: '选择供应商' })
    await chooser.getByText('杭州市自来水公司').waitFor()
    expect(await chooser.getByRole('button', { name: '新建供应商' }).count()).toBe(buttons)
    await chooser.getByText('杭州市自来水公司').click()
    await chooser.waitFor({ state: 'detached' })
    if (door === '新建') await tap(app, '返回')
  }
})
