/*
 * Drives the brief report through answers that get lost or are refused. Each failure is queued on
 * the service before the tap that triggers the request, and the page is then read for its message
 * and its period heading. The heading has to follow the figures on show, not the period last asked
 * for.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { sentTo, tap } from '../steps'

test('the brief report names the period that it shows', async () => {
  const app = await openApp({ at: 'pages/fs/fsNavIndex/fsNavIndex' })
  const { page, service } = app
  service.lose('briefreport/getinandoutdata')
  service.lose('briefreport/getaccounttotal')
  await tap(app, '记账简报')
  await page.getByText('网络不给力，点击屏幕重试').click()
  await page.getByRole('button', { name: /^账户总额 ?\d/ }).waitFor()
  const choose = async (period: string) => {
    await tap(app, '更多')
    await page.getByRole('menuitem', { name: period }).click()
  }
  await page.getByText('本月利润').waitFor()
  await app.settled()
  service.refuse('briefreport/getinandoutdata', '报表正在生成')
  await choose('上月')
  await page.getByText('报表正在生成').waitFor()
  // The refused switch to 上月 leaves this month's figures in place, so their heading has to stay
  // too.
  expect(await page.getByText('本月利润').isVisible()).toBe(true)
  await choose('上季度')
  await page.getByText('上季度利润').waitFor()
  await tap(app, '记一笔')
  await page.getByRole('button', { name: '供应商应付欠款' }).waitFor()
  // Queued before going back, because returning to the report loads it again.
  service.refuse('briefreport/getinandoutdata', '账套正在结转')
  await tap(app, '返回')
  await page.getByText('账套正在结转').waitFor()
  expect(await page.getByText('上季度利润').isVisible()).toBe(true)
})

test('a refused brief report says so once, and an entry can still be made', async () => {
  const app = await openApp({ at: 'pages/fs/fsNavIndex/fsNavIndex' })
  const { page, service } = app
  service.refuse('briefreport/getinandoutdata', '账套正在结转')
  service.refuse('briefreport/getaccounttotal', '账套正在结转')
  await tap(app, '记账简报')
  await page.getByRole('button', { name: '账套正在结转，点击重试' }).waitFor()
  // Counting waits until traffic has ended, so a late second request or message would be caught.
  await app.settled()
  expect(sentTo(app, 'getaccounttotal')).toHaveLength(1)
  expect(await page.getByText('账套正在结转').count()).toBe(1)
  await tap(app, '记一笔')
  await page.getByRole('button', { name: '供应商应付欠款' }).waitFor()
})
