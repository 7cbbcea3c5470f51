/*
 * Checks what the asset lists ask the service for, and which buttons they and the documents offer.
 * Opening, filtering, cancelling and coming back are each followed by a look at the recorded list
 * requests, compared in full so that a stray field fails. The first three tests share the request
 * parts built by `page` and `month`; the last one compares the buttons left to a person with few
 * rights.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { box, comeBack, filterBy, go, lastTo, pickIn, said, sees, tap, top, wireTo } from '../steps'

const page = { offset: 0, PageSize: 15 }
/**
 * Gives the first and last day of the month under numbered keys: 'BuyDate' makes BuyDate1 and
 * BuyDate2. The days are fixed, so the browser's clock must stand in May 2026.
 */
const month = (key: string) => ({ [`${key}1`]: '2026-05-01', [`${key}2`]: '2026-05-31' })
/**
 * Read once, without waiting, so a caller has to poll or wait for the page first.
 */
const states = (app: App) => top(app).locator('main .state').allInnerTexts()
const buttons = (app: App) => top(app).getByRole('button').allInnerTexts()

test('each list asks in its own words, and its state filter by its own codes', async () => {
  const app = await openApp({ at: 'pages/fa/faNavIndex/faNavIndex' })
  await sees(app, '资产管理')
  const handled = { ...month('ServiceDate'), isok: false }
  const handout = { key: '', ...month('BorrowDate'), isok: false }
  // The same code means different things from list to list: 1 is 已驳回 for handouts, 已借用 for loans
  // and 已审核 for transfers. For repairs it finds both 维修中 and 已完成. The spelling of key and Key
  // matters too, as the requests are compared exactly.
  const lists: [folder: string, first: object, state: string, code: number, found: string[]][] = [
    ['inbound', month('BuyDate'), '已驳回', 2, ['已驳回']],
    ['assetuserecover', handout, '已驳回', 1, ['已驳回']],
    ['borrowrecover', handout, '已借用', 1, ['已借用']],
    ['assetallocation', { key: '', ...handled }, '未审核', 0, ['未审核']],
    ['maintenancechange', { Key: '', ...handled }, '已审核', 1, ['已审核']],
    ['maintenanceregister', { key: '', ...handled }, '已审核', 1, ['维修中', '已完成']],
    ['assetscrap', { key: '', ...handled }, '全部', -1, ['未审核', '已驳回', '已审核']],
  ]
  for (const [folder, first, state, State, found] of lists) {
    await go(app, `pages/fa/${folder}/list/list`)
    await lastTo(app, `${folder}/list`).toEqual({ ...page, ...first })
    await tap(app, '筛选')
    await pickIn(app, '状态', state)
    await tap(app, '确定')
    await lastTo(app, `${folder}/list`).toEqual({ ...page, ...first, State })
    await expect.poll(() => states(app)).toEqual(found)
  }
})

test('what a drawer was left with stays there, and is sent from "确定" on; "全部" sends no days', async () => {
  const app = await openApp({ at: 'pages/fa/inbound/list/list' })
  await sees(app, 'NB260512')
  await tap(app, '筛选')
  await pickIn(app, '区域', '会议室')
  await app.page.getByRole('group', { name: '购入日期' }).getByText('全部').click()
  await tap(app, '取消')
  await top(app).getByText('NB260512').click()
  await sees(app, '结算信息')
  await tap(app, '返回')
  // wireTo does not wait, so the requests have to be through before they are counted.
  await app.settled()
  const first = { ...page, ...month('BuyDate') }
  // One request from opening the list and one from returning to it. Both carry the old filter,
  // although the cancelled drawer holds new choices.
  expect(wireTo(app, 'inbound/list')).toEqual([first, first])
  // Nothing is changed this time, so the area and the missing days in the next request are what
  // the cancelled drawer had kept.
  await filterBy(app, async () => {})
  await sees(app, '会议投影仪')
  await lastTo(app, 'inbound/list').toEqual({ ...page, AssetAreaId: 2 })
})

test('counts are filtered only while confirmed; the lock turns when the service has agreed', async () => {
  const app = await openApp({ at: 'pages/fa/assetcheck/list/list' })
  const idle = { ...page, ...month('ServiceDate') }
  await sees(app, '无盈亏')
  await lastTo(app, 'AssetCheck/list').toEqual(idle)
  await tap(app, '筛选')
  await box(app, '关键字').fill('办公椅')
  await pickIn(app, '状态', '有盈亏')
  await tap(app, '确定')
  await top(app).locator('main').getByText('无盈亏').waitFor({ state: 'detached' })
  // Confirming turns isok to true and adds the search fields to the usual ones.
  const confirmed = { ...idle, key: '办公椅', SearchType: 2, RetrunAllField: true, isok: true }
  await lastTo(app, 'AssetCheck/list').toEqual(confirmed)
  await tap(app, '筛选')
  await box(app, '关键字').fill('投影仪')
  await app.page.goBack()
  // Forgets the earlier requests, so that the next check can be met just by the one that coming
  // back makes. It must carry 办公椅, not the 投影仪 typed into the dismissed drawer.
  app.service.calls.length = 0
  await comeBack(app)
  await lastTo(app, 'AssetCheck/list').toEqual(confirmed)
  await tap(app, '筛选')
  await tap(app, '取消')

  const add = top(app).getByRole('button', { name: '新建' })
  // The first attempt is refused and the second goes through. The button for a new count must
  // still be there before each, which shows that the refusal did not turn the lock.
  app.service.refuse('LockToggle', '正在结账')
  for (const answer of ['正在结账', '锁定成功']) {
    expect(await add.count()).toBe(1)
    await tap(app, '锁定')
    await tap(app, '确定')
    await said(app, answer)
  }
  expect(await add.count()).toBe(0)
  await lastTo(app, 'LockToggle').toEqual({ isLock: 'true' })
  await lastTo(app, 'AssetCheck/list').toEqual(idle)

  await go(app, 'pages/fa/assetscrap/views/views?id=1')
  await tap(app, '审核')
  await tap(app, '确定')
  // While counts are locked, reviewing a scrap document is refused, as it would move stock.
  await said(app, '资产盘点锁定中，无法进行出入库操作')
  await go(app, 'pages/fa/assetcheck/list/list')
  await tap(app, '解锁')
  await app.page.getByText('解锁后无法进行盘点，是否继续？').waitFor()
  await tap(app, '确定')
  await add.waitFor()
})

test('who may only look finds no button that would be refused', async () => {
  const app = await openApp()
  const [company] = app.service.companies
  // Set before the change of person, so the new session starts with these rights. Two of them
  // allow looking only.
  company.people.get(12).rights = ['固定资产.领用退库.查看', '固定资产.维修信息登记.查看', '固定资产.借用归还']
  await become(app, 12)
  await go(app, 'pages/fa/faNavIndex/faNavIndex')
  expect(await buttons(app)).toEqual(['', '资产领用/退库', '资产借用/归还', '', '维修信息登记'])
  await tap(app, '资产领用/退库')
  await sees(app, '已领用')
  expect(await top(app).getByRole('button', { name: '新建' }).count()).toBe(0)
  for (const [folder, id, state] of [
    ['assetuserecover', 1, '未审核'],
    ['assetuserecover', 2, '已领用'],
    ['maintenanceregister', 2, '维修中'],
    ['maintenanceregister', 3, '已驳回'],
  ] as const) {
    await go(app, `pages/fa/${folder}/views/views?id=${id}`)
    // The buttons are read once, so the state has to be on the page first. Otherwise a page still
    // loading would pass for one without actions.
    await top(app).getByRole('region', { name: '概要' }).getByText(state).waitFor()
    expect(await buttons(app)).toEqual([''])
  }
  expect(await top(app).getByText('驳回原因').count()).toBe(0) // a repair tells none
})
