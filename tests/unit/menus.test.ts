/*
 * Checks which pages a person finds as tiles and through the menu search, given rights, modules
 * and the administrator flag. signIn stores a session, and the menu functions then read that
 * stored account, so each test signs in before it looks. Both results are compared in full, which
 * means a page too many fails as well.
 */
import { expect, test } from 'vitest'
import { routes } from '@/app.config'
import { shownGroups } from '@/components/menus/menu'
import { shownSections } from '@/business/messages/applications'
import { getArr } from '@/business/messages/searchMenu'
import { keepAccount, type PermissionNode, type SessionInfo } from '@/util/session/account'
import { idsOf, permissionTree } from '../../server/data/permissions'

const on = { fs: true, psi: true, crm: true, oa: true, hr: true, apv: true, ballot: true, cloudstorage: true }
/**
 * Rights are written as paths in the permission tree; idsOf turns them into ids, joined by commas.
 * What is passed in more replaces the defaults.
 */
const signIn = (rights: string[], more: Partial<SessionInfo> = {}) =>
  keepAccount({
    token: 't',
    module: on,
    permission: { sys: permissionTree as unknown as PermissionNode, operation: rights.flatMap(idsOf).join() },
    ...more,
  } as SessionInfo)
/**
 * Maps each section's name to the names of its tiles.
 */
const tiles = () => Object.fromEntries(shownSections().map(({ name, rows }) => [name, rows.map((row) => row.name)]))
const found = () => getArr().map(({ name }) => name)

test('an administrator finds every page, and every page is in the route table', async () => {
  await signIn([], { isadmin: true })
  expect(Object.values(tiles()).map((rows) => rows.length)).toEqual([8, 8, 8, 8, 4, 4, 6])
  expect(found()).toHaveLength(28)
  // Gathers the pages behind the tiles, the sections' own "more" pages where there are any, and
  // those of the search.
  const pages = [
    ...shownSections().flatMap(({ rows, more }) => [more ?? [], ...rows.map(({ page }) => page)]),
    ...getArr().map(({ page }) => page),
  ].flat()
  // Route names have neither the leading slash nor the query, so both are cut off before the
  // lookup.
  expect(pages.filter((page) => !routes.has(page.slice(1).split('?')[0]))).toEqual([])
})

// The payslip needs no right. Any approval right brings the tile, but the search lists approvals
// just for the right on money. A section may show without tiles, and the search may list pages
// that have none, as with 挂单列表.
test.each([
  ['nothing', [], { 其他: ['工资条'] }, ['工资条']],
  ['approvals of any kind', ['审批.我的'], { 其他: ['审批', '工资条'] }, ['工资条']],
  ['approvals of money', ['财务审批管理'], { 其他: ['审批', '工资条'] }, ['审批', '工资条']],
  ['only what has no tile', ['进销存.库存盘点'], { 'PSI·进销存': [], 其他: ['工资条'] }, ['工资条']],
  [
    'the income list',
    ['记账.收入管理.查看'],
    { 'FS·记账': ['收入管理'], 其他: ['工资条'] },
    ['收入管理', '挂单列表', '工资条'],
  ],
  [
    'clocking in, and the feed without its lists',
    ['办公协同.备忘录.新建', '考勤.我的.查看打卡'],
    { 'OA·办公协同': ['我的收藏', '我的关注'], 其他: ['打卡', '工资条'] },
    ['我的回执', '我的回复', '@提到我的', '我的赞', '我的收藏', '我的关注', '打卡', '工资条'],
  ],
])('who may use %s sees no more than that', async (_, rights, sections, pages) => {
  await signIn(rights)
  expect(tiles()).toEqual(sections)
  expect(found()).toEqual(pages)
})

test('a module that is off has no section, also for an administrator', async () => {
  // The modules given here replace the full set, and the administrator flag does not bring them
  // back.
  await signIn([], { isadmin: true, module: { ...on, crm: false, fs: false } })
  expect(Object.keys(tiles())).toEqual(['PSI·进销存', 'OA·办公协同', 'HR·人事管理', '投票', '其他'])
  expect(found()[0]).toBe('分享')
})

test('a menu group shows with the first of its rows, and a row only where all holds', async () => {
  // The one right held is the second alternative of the row 账单.
  await signIn(['记账.客户账单.查看'])
  const row = (name: string, right?: string, when?: () => boolean) => ({
    name,
    page: '',
    icon: 'iconkehu' as const,
    right,
    when,
  })
  // A bar between rights means that either will do. The first group loses both rows and so
  // disappears; in the second, 客户 needs no right but its condition is false.
  const groups = [
    { name: '收支', rows: [row('收入', '记账.收入管理.查看'), row('支出', '记账.支出管理.查看')] },
    { name: '往来', rows: [row('账单', '记账.收入管理.查看|记账.客户账单.查看'), row('客户', '', () => false)] },
  ]
  expect(shownGroups(groups).map(({ name, rows }) => [name, ...rows.map((one) => one.name)])).toEqual([
    ['往来', '账单'],
  ])
})
