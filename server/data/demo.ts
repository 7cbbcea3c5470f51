/*
 * Fills the demo company with a department tree and its staff. seedPeople adds the departments
 * first, because each person's department is found by name among the rows already there. The
 * listed people follow, and made-up ones then bring the staff up to the requested number.
 */
import type { Company } from '../frame/company'
import { commonRights } from './staffSettings'

/** The demo company's people: department, position, and what they may do. */
const departments: [name: string, above: string][] = [
  ['总经办', ''],
  ['销售部', '总经办'],
  ['华东销售组', '销售部'],
  ['华南销售组', '销售部'],
  ['财务部', '总经办'],
  ['采购仓储部', '总经办'],
  ['人事行政部', '总经办'],
]
/**
 * The order of the rows matters: the index sets number, userid, mobile and sex, and the first row
 * becomes the administrator.
 */
const people: [name: string, department: string, position: string, rights: string[]][] = [
  ['林晓峰', '总经办', '总经理', []],
  ['陈静', '财务部', '会计', ['记账', '进销存.资金流水', '财务审批管理']],
  ['王磊', '销售部', '销售经理', ['客户关系', '进销存.销售单', '进销存.客户']],
  [
    '赵敏',
    '华东销售组',
    '销售代表',
    ['客户关系.客户.查看', '客户关系.客户.新建', '客户关系.客户.编辑', '客户关系.跟进记录.新建', '记账.收入管理.查看'],
  ],
  ['孙浩然', '华东销售组', '销售代表', ['客户关系.客户.查看']],
  ['周雨桐', '华南销售组', '销售代表', ['客户关系.客户.查看']],
  ['吴国栋', '采购仓储部', '采购经理', ['进销存', '固定资产']],
  ['郑丽', '采购仓储部', '仓库管理员', ['进销存.库存查询', '进销存.库存盘点']],
  ['冯雪', '人事行政部', '人事主管', ['人事', '考勤', '人事审批管理', '固定资产']],
  ['褚建国', '财务部', '出纳', ['记账.收入管理.查看', '记账.支出管理.查看', '记账.支出管理.新建']],
  ['欧阳慧', '人事行政部', '行政专员', ['固定资产.资产入库']],
  ['Alex Chen', '华南销售组', '销售顾问', []],
]
/**
 * Names are picked by string index, so a surname of two characters cannot be added here.
 */
const families =
  '李王张刘陈杨黄赵吴周徐孙马朱胡郭何高林罗郑梁谢宋唐许韩冯邓曹彭曾肖田董袁潘于蒋蔡余杜叶程苏魏吕丁任沈姚卢姜崔钟谭陆汪范金石廖贾夏韦付方白邹孟熊秦邱江尹薛闫段雷侯龙史陶黎贺顾毛郝龚邵万钱严覃武戴莫孔向汤'
const given = '伟芳娜敏静丽强磊军洋勇艳杰娟涛明超秀霞平刚桂英华玉兰建国文斌宇浩凯雪梅婷佳欣怡晨曦思远子涵梓轩'

export function seedPeople(company: Company, count = 0) {
  const { departments: groups, people: staff } = company
  if (!company.demo) return
  // A parent must stand before its children, since pid is looked up among the rows added so far. A
  // name that is not found gives 0, the top level.
  for (const [name, above] of departments)
    groups.add({ name, pid: groups.rows.find((row) => row.name === above)?.id ?? 0 })
  const departmentOf = (name: string) => groups.rows.find((row) => row.name === name)!.id
  for (const [i, [name, department, position, rights]] of people.entries())
    staff.add({
      name,
      position,
      departmentid: departmentOf(department),
      number: String(1001 + i),
      userid: i + 1,
      mobile: `138${String(i + 1).padStart(8, '0')}`,
      email: `staff${i + 1}@example.com`,
      sex: [1, 3, 5, 7, 8, 10].includes(i) ? '女' : '男',
      isadmin: !i,
      rights: [...commonRights, ...rights],
      face: i % 4 === 3 ? undefined : `upload/face/${i + 1}.svg`,
      workingtel: ['0571-08001100', '', '13800005003'][i],
    })
  // `count` is the total headcount, the listed people included; 0 adds nobody. For i = 12 with
  // seven departments, 12 % 7 + 1 gives department 6, so the department ids must run from 1
  // without gaps.
  for (let i = staff.rows.length; i < count; i++)
    staff.add({
      name:
        families[(i * 7) % families.length] +
        given[(i * 11) % given.length] +
        (i % 3 ? given[(i * 5) % given.length] : ''),
      position: '员工',
      departmentid: (i % groups.rows.length) + 1,
      number: String(1001 + i),
      userid: i + 1,
      mobile: `139${String(i).padStart(8, '0')}`,
      email: '',
      sex: i % 2 ? '女' : '男',
      isadmin: false,
      rights: commonRights,
    })
}
