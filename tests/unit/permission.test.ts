/*
 * Keeps a session with chosen rights through `keepAccount`, then asks `checkPermission`, which is
 * given only a key and finds the rest in that session. The tree turns a key such as '记账.收入管理.查看'
 * into an id, and the session's `operation` text lists the ids granted. Administrators are judged
 * by the modules that are switched on instead.
 */
import { beforeEach, expect, test } from 'vitest'
import { idsOf, permissionTree } from '../../server/data/permissions'
import { keepAccount, type PermissionNode, type SessionInfo } from '@/util/session/account'
import { checkPermission, permissionId } from '@/util/session/permission'

const tree = permissionTree as unknown as PermissionNode
/**
 * `change` replaces whole fields, so a test that passes `permission` has to bring the tree along
 * with the ids. The promise must be awaited before a check.
 */
const session = (change: Partial<SessionInfo>) =>
  keepAccount({
    token: 't',
    isadmin: false,
    module: { fs: true, crm: true },
    permission: { sys: tree, operation: '' },
    ...change,
  } as SessionInfo)
/**
 * Each id gets a comma in front: 5 and 51 give ',5,51'.
 */
const granted = (...ids: number[]) => ({ sys: tree, operation: ids.map((id) => `,${id}`).join('') })
const view = idsOf('记账.收入管理.查看').at(-1)!

beforeEach(() => session({}))

test('an id is granted as a whole, not as a part of another', async () => {
  await session({ permission: granted(view) })
  expect(checkPermission('记账.收入管理.查看')).toBe(true)
  // Were the id 23, these would be 231 and 123: both contain it as text, and neither may grant it.
  await session({ permission: granted(Number(`${view}1`), Number(`1${view}`)) })
  expect(checkPermission('记账.收入管理.查看')).toBe(false)
})

test.each([
  ['no key', '', true],
  ['every right of an enabled module', '记账.收入管理.作废', true],
  ['a node as a whole', '记账.value', true],
  ['a module that is off', '进销存.销售单.查看', false],
  ['a root without a module of its own', '考勤.我的.查看打卡', true],
  ['a root that the tree lacks', '仓储.入库.查看', false],
])('an administrator: %s', async (_, key, may) => {
  // `operation` stays empty here, so what is allowed comes from `isadmin` and the modules alone.
  await session({ isadmin: true })
  expect(checkPermission(key)).toBe(may)
})

test('a tree without some of the roots still answers for the others', async () => {
  const { 投票: _, 记账, ...rest } = tree
  await session({ permission: { sys: { 考勤: rest.考勤, 记账 }, operation: `,${view}` } })
  expect(checkPermission('记账.收入管理.查看')).toBe(true)
  expect(checkPermission('投票.投票管理.查看')).toBe(false)
  // 0 stands for a name that the tree lacks; the search through the sources below relies on it.
  expect(permissionId('记账.收入管理.没有的')).toBe(0)
})

test('a branch that is null holds no right', async () => {
  // Looking a key up must neither throw at a null branch nor grant anything, although the id
  // itself is in `operation`.
  const sys = { ...tree, 投票: null, 记账: { value: 1, 收入管理: null } } as unknown as PermissionNode
  await session({ permission: { sys, operation: `,${view}` } })
  expect([checkPermission('投票.投票管理.查看'), checkPermission('记账.收入管理.查看')]).toEqual([false, false])
})

test('every right that is written out exists', () => {
  const sources = import.meta.glob<string>('/src/**/*.{ts,vue}', { query: '?raw', import: 'default', eager: true })
  // A right starts behind a quote or a "|", as one text may name several, and may end in "value",
  // as in '记账.收入管理.value'. The roots come from the tree, so a new one is searched for without a
  // change here.
  const right = new RegExp(`(?<=['"|])(${Object.keys(tree).join('|')})\\.[\\p{Script=Han}.]+(value)?`, 'gu')
  const written = Object.values(sources).flatMap((source) => source.match(right) ?? [])
  // Without this, a pattern that finds nothing at all would pass the next check.
  expect(written).toContain('记账.收入管理.查看')
  expect(written.filter((name) => !permissionId(name))).toEqual([])
})

test('nobody signed in: only what needs no right', async () => {
  await keepAccount({} as SessionInfo)
  expect([checkPermission(), checkPermission('记账.value')]).toEqual([true, false])
})
