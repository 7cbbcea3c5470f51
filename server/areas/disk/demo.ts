/*
 * Fills a demo company's disk from an indented text outline. The outline is first parsed into
 * nested items; seedDisk then walks them depth first, adding rows to the shelf's two tables and
 * putting file bodies into the world's stored files. A folder's row is added before its contents,
 * because its new id becomes their pid. Names given as members must match a department or person
 * that the company already has.
 */
import type { Company } from '../../frame/company'
import { draw } from './documents'
import { extension, type Member, type Shelf } from './shelf'

/**
 * The demo company's disk. A folder at the top names its members and their rights after "|" (1 reads, 2 writes), then
 * its remarks; a file may name its size in KB.
 */
const tree = `
公司制度 | 总经办:1 冯雪:2 | 全体员工适用的现行制度，修订由人事行政部负责。
  员工手册（2026版）.pdf 1843
  考勤管理制度.docx
  差旅费报销标准.xlsx
  印章使用管理办法.docx
  历年版本
    2024
      员工手册.pdf 1620
      考勤管理制度.docx
    2025
      员工手册.pdf 1701
销售资料 | 销售部:2 财务部:1 | 报价、客户往来文件和产品图册
  报价单模板.xlsx
  2026年第二季度华东与华南区域重点客户拜访计划及费用预算说明（含差旅、招待与样品寄送明细，修订第三稿）.docx
  客户资料
    杭州岚舟贸易有限公司
      合同扫描件
        框架协议第1页.png 640
        框架协议第2页.png 612
        框架协议第3页.png 655
      报价单2026-03.xlsx
      拜访记录.txt
    上海栩谷电子科技有限公司
      报价单2026-04.xlsx
    青岛帆之桥国际供应链管理（集团）股份有限公司华东分公司
      合作备忘录.docx
  产品图册
    春季新品
      办公椅.png 380
      文件柜.png 402
      白板.png 356
    价目表.pdf 920
财务 | 财务部:2 | 票据与报表，仅财务部可见
  发票扫描件
    三月
      运费发票.png 240
      电费发票.png 233
    四月
      房租发票.png 251
  月度报表
    2026年3月.xlsx
    2026年4月.xlsx
  开票信息.txt
采购合同 | 采购仓储部:2 财务部:1
  砥墨办公用品批发中心.pdf 512
  浙江桦笺纸业有限公司.pdf 498
  上海晶鼓耗材服务站.pdf 377
市场活动照片 | 总经办:1 王磊:2
  年会
    合影.png 2350
    颁奖.png 2118
    抽奖.png 1980
  春季展会.png 1766
管理层会议纪要 | 陈静:1
  四月经营例会.docx
  三月经营例会.docx
招投标 | 销售部:2 采购仓储部:2
`

interface DemoItem {
  name: string
  /** Absent for a file. */
  inside?: DemoItem[]
  members: [name: string, authority: number][]
  remarks: string
  size?: number
}

function demoItems(): DemoItem[] {
  const top: DemoItem[] = []
  // line[depth] is the list that takes items of that depth, and a folder sets the list one level
  // down. Two spaces make a level, so 2024 under 历年版本 has four spaces, depth 2, and goes into
  // line[2].
  const line = [top]
  for (const text of tree.trim().split('\n')) {
    const depth = text.search(/\S/) / 2
    const [title, members = '', remarks = ''] = text.split('|').map((part) => part.trim())
    const file = /^(.+\.\w+)(?: (\d+))?$/.exec(title)
    const item: DemoItem = {
      name: file?.[1] ?? title,
      inside: file ? undefined : [],
      members: members
        .split(' ')
        .filter(Boolean)
        .map((member) => [member.split(':')[0], Number(member.split(':')[1])]),
      remarks,
      size: Number(file?.[2]) || undefined,
    }
    line[depth].push(item)
    if (item.inside) line[depth + 1] = item.inside
  }
  return top
}

export function seedDisk(company: Company, { folders, files }: Shelf) {
  const staff = company.people.rows
  const memberOf = ([name, authority]: DemoItem['members'][number]): Member => {
    const department = company.departments.rows.find((row) => row.name === name)
    // A department wins over a person of the same name, and a name found in neither list throws
    // here.
    const relationid = (department ?? staff.find((row) => row.name === name))!.id
    return { isdepartment: !!department, relationid, authority }
  }
  let days = 0
  const fill = (pid: number, items: DemoItem[]) => {
    for (const { name, inside, members, remarks, size } of items) {
      // The date, time and creator all hang on days, which grows by 3 per item: the first item
      // gets offset -3, 13:13 and person 4. Hours stay within 10 to 17 and minutes within 10 to
      // 54, so both keep two digits.
      const createddatetime = company.time(-(days += 3) % 200, `${10 + (days % 8)}:${10 + (days % 45)}`)
      const row = { pid, name, createpersonid: (days % 4) + 1, createddatetime }
      if (inside) fill(folders.add({ ...row, remarks, members: members.map(memberOf) }).id, inside)
      else {
        // The row is added further down, so the count plus one is this file's own number.
        const savename = `upload/disk/${company.id}-${files.rows.length + 1}.${extension(name)}`
        company.world.files.set(savename, draw(name, size))
        const down =
          days % 2 ? [] : [1, 2].map((staffid) => ({ staffid, date: company.time(-1 - (days % 20), '14:05') }))
        files.add({ ...row, savename, down })
      }
    }
  }
  fill(0, demoItems())
}
