/*
 * Checks the functions behind the pickers for people, departments, tree nodes and regions. They
 * work on plain rows, and two small lists, `department` and `staff`, serve several of the tests;
 * their order matters, because names and ids come back in the order of the rows and not in that of
 * the choice. A directory has to be kept before a range can be named, as `rangeName` is given ids
 * only.
 */
import { expect, test } from 'vitest'
import { useNamedTicks } from '@/composables/useTicks'
import { keepDirectory } from '@/util/people/directory'
import { ancestry, headcounts, rangeName, search } from '@/util/people/people'
import { byLetter, initial } from '@/util/people/pinyin'
import { regionsOf } from '@/util/regions'
import { flatten, toggleBranch, visible, type TreeNode } from '@/util/tree'

// Some surnames are read differently from the same character elsewhere: 单 is Shan and not dan, 仇
// is Qiu and not chou, 解 is Xie and not jie. The usual reading would put them under the wrong
// letter.
test.each([
  ['B', '白 鲍 毕 卞 薄'],
  ['C', '陈 蔡 曹 成 晁'],
  ['E', '鄂'],
  ['L', '李 刘 林 吕 律'],
  ['M', '马 毛 孟 麻 缪'],
  ['O', '欧阳 区'],
  ['Q', '钱 秦 仇 覃'],
  ['S', '孙 宋 单 沈'],
  ['W', '王 吴 卫 万'],
  ['X', '徐 许 解 冼'],
  ['Y', '杨 叶 乐 尹'],
  ['Z', '张 赵 曾 查 翟 祝'],
  ['A', 'alex Äida Ａnna 安'],
  ['#', '8号 _ , 😀 の Жанна'],
])('under %s stand %s', (letter, names) => {
  // Compares the names that fail with an empty list, so that a failure shows which ones they are.
  expect(names.split(' ').filter((name) => initial(name) !== letter)).toEqual([])
})
test('people stand under the letters that have any, "#" last, within a letter as they came', () => {
  // The ids are the places in this list. The blank before 李四 doesn't count, and an empty name goes
  // under "#" with the one that begins with a digit.
  const people = ['3组', ' 李四', '', '安娜', '刘一'].map((name, id) => ({ id, name }))
  const found = byLetter(people).map(({ letter, rows }) => [letter, ...rows.map(({ id }) => id)])
  expect(found).toEqual([
    ['A', 3],
    ['L', 1, 4],
    ['#', 0, 2],
  ])
})

/**
 * 23 begins with the digit of 2, so '1,2' is also the beginning of '1,23'; comparing paths as bare
 * texts would mix the two up.
 */
const department = [
  { id: 1, pid: 0, name: '总部', path: '1' },
  { id: 23, pid: 1, name: '仓库', path: '1,23' },
  { id: 2, pid: 1, name: '销售', path: '1,2' },
  { id: 5, pid: 2, name: '华东', path: '1,2,5' },
]
const staff = [
  { id: 12, name: '赵敏', departmentid: 5, path: ',1,2,5,' },
  { id: 1, name: '王磊', departmentid: 2, path: ',1,2,' },
  { id: 2, name: 'Alex', departmentid: 23, path: ',1,23,' },
].map((row) => ({ ...row, paths: '' }))

test('a department counts those below it, and 1,2 does not hold 1,23', () => {
  // 赵敏 in department 5 counts for 5, 2 and 1, so 2 has two people with 王磊, and 1 has all three.
  // Sorted, as the order of the map is of no concern.
  expect([...headcounts(staff)].sort(([a], [b]) => a - b)).toEqual([
    [1, 3],
    [2, 2],
    [5, 1],
    [23, 1],
  ])
  expect(ancestry(department, department[3]).map(({ name }) => name)).toEqual(['总部', '销售', '华东'])
})
test('a range is named by its departments, then its people, in the order of the directory', () => {
  keepDirectory({ staff, department })
  // 仓库 comes first although 5 was named before 23, because that is how the directory lists them.
  expect(rangeName({ departmentids: '5,23', staffids: '2,12' })).toBe('仓库,华东,赵敏,Alex')
  expect(rangeName({})).toBe('')
})
test('ticks survive a search, and come back in the order of the rows', () => {
  const ticks = useNamedTicks(() => staff, '2,99')
  ticks.toggle(search(staff, 'aLE')[0])
  // Alex was ticked from the start, so the toggle takes the 2 away. The 99, which no row has, is
  // gone as well.
  expect(ticks.ids.value).toBe('')
  for (const name of ['王', '赵']) ticks.toggle(search(staff, name)[0])
  expect([ticks.ids.value, ticks.names.value]).toEqual(['12,1', '赵敏,王磊'])
})
test('ticks find their rows also where the ids came as texts', () => {
  const ticks = useNamedTicks(() => JSON.parse('[{ "id": "12", "name": "赵敏" }, { "id": "1", "name": "王磊" }]'), '12')
  expect(ticks.names.value).toBe('赵敏')
})

test('a tree opens level by level, and closes with all below', () => {
  // Nodes may name their id `id` or `key`, and their text `text`, `title` or `name`. An empty id
  // or text gives way to the next name, as in the last node, but an id of 0 is kept. Null and
  // empty children both make a leaf.
  const nodes: TreeNode[] = [
    { id: 0, text: '全部' },
    { key: 7, title: '费用', children: [{ id: 8, name: '办公', children: [{ id: 9, text: '纸张', children: [] }] }] },
    { id: '', key: 'x', text: '', title: '其他', children: null },
  ]
  const rows = flatten(nodes)
  expect(rows.map(({ id, fullName, rank, lastRank }) => [id, fullName, rank, lastRank])).toEqual([
    [0, '全部', 0, true],
    [7, '费用', 0, false],
    [8, '费用/办公', 1, false],
    [9, '费用/办公/纸张', 2, true],
    ['x', '其他', 0, true],
  ])
  let open: ReadonlySet<number | string> = new Set()
  const shown = (tap?: number) => {
    // Without a tap it only looks. An id of 0 would count as no tap too.
    if (tap)
      open = toggleBranch(
        rows,
        open,
        rows.find(({ id }) => id === tap)!,
      )
    return visible(rows, open).map(({ id }) => id)
  }
  expect(shown()).toEqual([0, 7, 'x'])
  expect(shown(7)).toEqual([0, 7, 8, 'x'])
  expect(shown(8)).toEqual([0, 7, 8, 9, 'x'])
  expect(shown(7)).toEqual([0, 7, 'x'])
  // Closing 7 has also closed 8, so 9 stays hidden when 7 is opened again.
  expect(shown(7)).toEqual([0, 7, 8, 'x'])
})

test('a place is known by its id, with those above it', () => {
  // Cities are nested in their province, while areas form a flat list that points to its city
  // through `pid`; the way up from 330106 goes through both.
  const regions = {
    province: [{ id: 33, name: '浙江省', city: [{ id: 3301, name: '杭州市' }] }],
    area: [{ id: 330106, pid: 3301, name: '西湖区' }],
  }
  const named = (id: number) =>
    regionsOf(regions, id)
      .map(({ name }) => name)
      .join('-')
  expect([33, 3301, 330106, 0].map(named)).toEqual(['浙江省', '浙江省-杭州市', '浙江省-杭州市-西湖区', ''])
})
