/*
 * Fills the tables with sample opportunities, contracts, leads, follow-ups and reminders, dated
 * backwards from today so that they look current. The literal rows refer to each other by
 * position, because ids are expected to count up from 1 in the order of adding; a row put in the
 * middle shifts what later ones mean. The first seeding needs customers, contacts, goods and staff
 * to be there. The second needs the sales orders as well and has to run after the first, which
 * notes the creation of each row it finds.
 */
import dayjs from 'dayjs'
import { demoBuyers } from '../../data/customers'
import { sum } from '../../frame/records'
import { actionTypes, clueStates, contractStates, idOf, roles, stages } from './lookups'
import type { GoodsLine, ModuleId, Tables } from './tables'

/** Goods are "id×quantity", joined by blanks. */
type Deal = [customerid: number, name: string, state: string, daysAgo: number, goods: string]
/**
 * Empty goods are allowed: the deal then has no lines, and its sum is made up from its position.
 * Follow-ups of module 4 name these rows by position, counted from 1.
 */
const opportunities: Deal[] = [
  [1, '新办公区家具及设备', '方案报价', 9, '11×40 10×4 19×2'],
  [2, '全年打印耗材', '商务谈判', 20, '7×120 1×200'],
  [19, '秋季开学文具', '初步接洽', 1, ''],
  [6, '员工入职文具礼包', '需求确认', 6, '5×300 3×60'],
  [21, '设计图纸用纸', '初步接洽', 0, '13×60'],
  [7, '厂区档案室改造', '初步接洽', 4, ''],
  [10, '仓库包装耗材', '需求确认', 3, '15×1500'],
  [12, '门店收银计算器', '初步接洽', 8, '9×50'],
  [11, '展厅办公椅更换', '输单', 46, '11×24'],
  [15, '教师办公用品', '方案报价', 5, '16×80 17×600'],
  [8, '行政部季度采购', '需求确认', 2, ''],
  [3, '生产部文件管理用品', '商务谈判', 7, '6×400 12×300'],
]
/**
 * Each has a different number of days, and must, because the contract's number is made from the
 * day. Those that are 未开始 also bring about a won opportunity.
 */
const contracts: Deal[] = [
  [1, '年度办公用纸供货合同', '执行中', 60, '1×80 2×40'],
  [2, '打印机采购合同', '成功结束', 120, '10×6 7×12'],
  [3, '办公文具框架协议', '执行中', 35, '3×100 8×30'],
  [4, '文具批发供货合同', '执行中', 18, '17×400 3×120'],
  [9, '打印设备维保合同', '意外终止', 90, ''],
  [14, '复印纸季度供货合同', '未开始', 1, '2×60'],
  [13, '办公椅采购合同', '未开始', 0, '11×16'],
]
/**
 * Name, contact and state are split at the blanks, so none of the three may contain one.
 */
const clues = [
  '萧山雁坪物流园 周海燕 已联系',
  '滨江区杏廊小学 陈国强 未处理',
  '杭州鹤浔会展中心 郭佳 未处理',
  '余杭麦尖创业园孵化器 韩砚 已联系',
  '西郊苇鹭度假酒店 宋雨欣 未处理',
  '富阳楮浆机械厂 唐建明 关闭',
  '临安笋溪茶庄 许静 已联系',
  '常州铣星精密模具厂 丁浩 已转换',
  '桐庐雀坞产业园 曹斌 未处理',
  '台州蛏港海鲜酒楼 陶建 已转换',
  '金华榴坡汽车城 袁芳 已联系',
  '湖州德清荠田农产品有限公司 潘玉兰 已转换',
  '海宁麂岭皮具商场 董超 关闭',
  '嘉兴檐石建筑设计院 朱伟 已转换',
  '衢州柚林康复医院 于苗 已联系',
  '丽水青田榧渡进口城 余榛 未处理',
  '舟山鲳湾渔业集团 叶霞 已联系',
]
/**
 * The state is stored as text and isn't looked up here, so a misspelt one would go unnoticed,
 * whereas an unknown way goes through idOf.
 */
const followUps: [ModuleId, relationid: number, daysAgo: number, way: string, state: string, text: string][] = [
  [1, 1, 32, '电话', '成交', '回访上一批复印纸的使用情况，客户反馈良好，提到年内要搬新办公区。'],
  [5, 1, 14, '微信', '执行中', '已和张经理确认下一批送货时间，周二上午送到前台。'],
  [1, 2, 12, '邮件', '成交', '发送了最新的耗材价目表，对方要求补充原装硒鼓的授权证明。'],
  [4, 2, 6, '会议', '商务谈判', '客户希望账期延长到60天，需要和财务确认。'],
  [4, 1, 5, '上门拜访', '方案报价', '实地测量了新办公区，共40个工位，周五前给出正式报价。'],
  [3, 4, 4, '电话', '已联系', '园区有三十多家入驻企业，可以谈集中采购。'],
  [1, 1, 2, '上门拜访', '成交', '带样品拜访，张经理对网布办公椅比较满意，价格还要向陆总请示。'],
  [3, 1, 1, '电话', '已联系', '对方每月用纸约50箱，现有供应商合同年底到期，约了下周面谈。'],
  [1, 22, 6, '电话', '初访', '暂时没有采购计划，三个月后再联系。'],
]

export function seed(crm: Tables) {
  const { company, customers, contacts, nextLineId } = crm
  const { time, past, today } = company
  // Rows made today get an early hour, and older ones the afternoon.
  const made = (createpersonid: number, daysAgo: number) => ({
    createpersonid,
    createddatetime: past(daysAgo, daysAgo ? '14:30' : '08:45'),
  })
  // The participant is the other one of staff 1 and 3, so the owner doesn't take part twice.
  const team = (belongerid: number, followers: number[] = []) => ({
    ...{ belongerid, followers },
    participants: [belongerid === 3 ? 1 : 3],
  })
  const contactsOf = (id: number) => contacts.rows.filter(({ customerid }) => customerid === id)

  // Makes the fields that opportunities and contracts share, and their sum. The state is skipped,
  // as each caller looks it up in its own list.
  function deal([customerid, name, , daysAgo, lines]: Deal, i: number) {
    const owner = i % 2 ? 3 : 1
    const goods = lines
      .split(' ')
      .filter(Boolean)
      .map((line) => {
        // '7×120 1×200' becomes 120 pieces of goods 7 and 200 of goods 1. The price is the goods'
        // retail price at the time of seeding.
        const [goodsid, goodsquantity] = line.split('×').map(Number)
        const goodsprice = company.goods.get(goodsid).retailprice
        return { id: nextLineId(), goodsid, goodsquantity, goodsprice, goodsremark: '' }
      })
    // With no lines the sum is 0 and the fallback steps in: the third opportunity, at index 2,
    // gets 6000 + 2 × 500 = 7000.
    const total = sum(goods.map((line) => line.goodsprice * line.goodsquantity)) || 6000 + i * 500
    return [
      { customerid, name, goods, remarks: '', ...team(owner, i % 5 ? [] : [1]), ...made(owner, daysAgo) },
      total,
    ] as const
  }
  // An open opportunity is expected to close 30 days after it was made: 9 days old means 21 days
  // from now. One with a contract closed on the day it was made. Up to two of the customer's
  // contacts are linked, each with a role of its own.
  const addOpportunity = (row: Deal, i: number, contractid = 0) => {
    const [fields, salesvolume] = deal(row, i)
    crm.opportunities.add({
      ...{ ...fields, salesvolume, contractid, stageid: idOf(stages, row[2]), sourceid: 1 + (i % 4) },
      estimatedtime: today(contractid ? -row[3] : 30 - row[3]),
      links: contactsOf(row[0])
        .slice(0, 2)
        .map(({ id }, at) => ({ id: nextLineId(), contactsid: id, roleid: roles[at ? 4 : 2].name })),
    })
  }
  // The arrow is needed: forEach passes the whole array as a third argument, which would land in
  // contractid.
  opportunities.forEach((row, i) => addOpportunity(row, i))
  for (const [i, row] of contracts.entries()) {
    const [customerid, name, state, daysAgo, goods] = row
    const [fields, amount] = deal(row, i)
    // The customer must have a contact, as its id, name and mobile are read below.
    const [contact] = contactsOf(customerid)
    // The first contract runs for a year and the others for 92 days, counted from signing. Signed
    // 60 days ago, the first started 57 days ago and ends in 305; the second, signed 120 days ago,
    // ended 28 days ago, which suits its state.
    const { id } = crm.contracts.add({
      ...{ ...fields, amount, number: `HT${today(-daysAgo).replaceAll('-', '')}`, contactsid: contact.id },
      ...{ typeid: name.includes('框架') ? 3 : goods ? 1 : 2, statusid: idOf(contractStates, state) },
      ...{ signdate: today(-daysAgo), starttime: today(3 - daysAgo), endtime: today((i ? 92 : 365) - daysAgo) },
      ...{ partya: fields.belongerid, partyb: contact.name, partybmobil: contact.mobile },
      ...{ settlementmethodid: 1, files: '' },
    })
    // The opportunity is a day older than its contract and can be added only now, when the
    // contract has an id.
    if (state === '未开始') addOpportunity([customerid, name.replace('合同', ''), '赢单', daysAgo + 1, goods], i, id)
  }

  for (const [i, text] of clues.entries()) {
    const [name, contact, state] = text.split(' ')
    const owner = i % 3 === 1 ? 3 : 1
    const istransfer = state === '已转换'
    // The age grows with the square of the position: 0 days at index 1, 15 at index 4, 255 at
    // index 16. Index 0 would come out at -1, in the future, and gets 3 instead.
    crm.clues.add({
      ...{ name, contact, istransfer, followstatusid: idOf(clueStates, state), sourceid: 1 + (i % 5) },
      ...{ mobile: `1380000${2001 + i}`, informationprovider: i % 5 === 3 ? '张建华' : '' },
      ...{ position: '', tel: '', email: '', website: '', address: '', remarks: '' },
      ...{ ...team(owner, i === 3 ? [1] : []), ...made(owner, i ? i * i - 1 : 3) },
    })
  }

  const rules = { recoverydealday: 0, reminddealday: 0, recoveryfollowday: 0, remindfollowday: 0, ...made(1, 200) }
  const group = { ...rules, members: [1, 3], obtaincount: 5, continuouscount: 7, customerrecoveryruleid: 0 }
  crm.groups.add({ ...group, name: '浙江公海', customerrecoveryruleid: 2, recoveryfollowday: 30, remindfollowday: 3 })
  crm.groups.add({ ...group, name: '省外公海', obtaincount: 10 })
  // Customers from this position on get one of the two groups just added, by their city. The first
  // of them has been received and keeps its owner; the others lose owner and participants, which
  // is what puts them in the pool.
  for (const [i, row] of customers.rows.slice(demoBuyers + 2).entries()) {
    Object.assign(row, { seaid: row.cityid > 330000 ? 1 : 2, toseatime: time(-4 - i, '18:00') })
    Object.assign(row, i ? { belongerid: 0, participants: [] } : { receivetime: time(-2, '09:10') })
  }

  // The order of the keys is the module's number, from 1 for customers to 5 for contracts. This
  // has to run after the rows above are added, or they would have no first entry in their feed.
  const kinds = { 客户: customers, 联系人: contacts, 线索: crm.clues, 商机: crm.opportunities, 合同: crm.contracts }
  for (const [i, [noun, { rows }]] of Object.entries(kinds).entries())
    for (const { id, createpersonid, createddatetime } of rows) {
      const change = { comment: `新建${noun}`, text: `新建了${noun}`, createddatetime }
      crm.note(company.people.get(createpersonid!), (i + 1) as ModuleId, id, change)
    }
  const raised = { columnname: '客户级别', originalvalue: '普通客户', currentvalue: '重点客户' }
  crm.note(company.people.get(3), 1, 1, { comment: '编辑客户', ...raised, ...made(3, 60) })

  for (const [moduleid, relationid, daysAgo, way, followstatusname, remarks] of followUps) {
    // Both entries are worked out for each row, whatever its module, hence the "?.": customer 22
    // has no opportunity at that position. Leads and contracts find no customer here, so their
    // follow-ups name no contacts.
    const customerid = { 1: relationid, 4: crm.opportunities.rows[relationid - 1]?.customerid }[moduleid as 1 | 4]
    const stamps = made(relationid === 2 ? 3 : 1, daysAgo)
    crm.followUps.add({
      ...{ moduleid, relationid, followstatusname, remarks, files: '', ...stamps },
      ...{ followtime: stamps.createddatetime, revisittime: time(7 - daysAgo, '10:00') },
      actiontypeid: idOf(actionTypes, way),
      contactsids: contactsOf(customerid)
        .slice(0, 1)
        .map(({ id }) => id),
    })
  }
  const reminders: [ModuleId, relationid: number, by: number, days: number, remarks: string][] = [
    [1, 1, 1, -2, '带办公椅样品上门'],
    [1, 1, 1, 3, '问张经理报价的审批结果'],
    [1, 2, 3, 0, '今天回访上海栩谷电子，带上硒鼓的授权证明'],
    [5, 3, 3, -3, '框架协议两个月后到期，约客户谈续签'],
  ]
  for (const [moduleid, relationid, by, days, remarks] of reminders) {
    const remindtime = time(days, '08:30:00')
    // Texts of the same format compare like times. The reminder for day 0 counts as sent once the
    // demo is seeded after half past eight.
    const sent = remindtime < time()
    crm.reminders.add({
      ...{ moduleid, relationid, remarks, people: [1, 3], iscomplete: days < 0, remindtime, sent, ...made(by, 10) },
    })
  }

  // the sales manager has found this lead, and handed it on
  const lead = crm.clues.get(3)
  // Lead 3 was made 3 days ago, so the handover 2 days ago comes after it. Its owner is 1.
  const [from, to] = [3, lead.belongerid].map(company.people.get)
  crm.note(from, 3, lead.id, {
    ...{ comment: '转移负责人', columnname: '负责人', originalvalue: from.name, currentvalue: to.name },
    ...{ text: `将负责人从“${from.name}”改为“${to.name}”`, createddatetime: time(-2, '15:20') },
  })
}

interface Order {
  customerid: number
  servicedate: string
  goods: GoodsLine[]
}
/** By the id of the demo's sales order: one that is paid, one that is paid in part. */
const ordered = { 3: '车间办公用品供货合同', 5: '门店补货合同' }

/** The contracts that have become sales orders, each made to fit its order. */
export function seedOrdered(crm: Tables) {
  const { company, contacts, nextLineId } = crm
  const manager = company.people.get(3)
  for (const [id, name] of Object.entries(ordered)) {
    // Customer, goods and sum are taken from the order itself, so contract and order can't
    // disagree.
    const order = company.call<{ data: Order; totalamount: number }>(manager, 'GET psi/Sales/GetSalesData', { id })
    const { customerid, servicedate, goods } = order.data
    const contact = contacts.rows.find((row) => row.customerid === customerid)!
    // Days are counted from the order's date, not from today: signed two days before it, started
    // on it and ended 30 days later.
    const day = (days: number) => dayjs(servicedate).add(days, 'day').format('YYYY-MM-DD')
    const createddatetime = `${day(-2)} 15:10`
    // The stored state is 执行中, but once the order is linked the contract shows what the order's
    // payments say.
    const contract = crm.contracts.add({
      ...{ name, customerid, contactsid: contact.id, amount: order.totalamount, remarks: '', files: '' },
      ...{ number: `HT${day(-2).replaceAll('-', '')}`, signdate: day(-2), starttime: day(0), endtime: day(30) },
      ...{ typeid: 1, settlementmethodid: 1, statusid: idOf(contractStates, '执行中') },
      ...{ partya: manager.id, partyb: contact.name, partybmobil: contact.mobile },
      ...{ belongerid: manager.id, participants: [1], followers: [], createpersonid: manager.id, createddatetime },
      goods: goods.map(({ goodsid, goodsquantity, goodsprice }) => ({
        id: nextLineId(),
        goodsid,
        goodsquantity,
        goodsprice,
        goodsremark: '',
      })),
    })
    // Noted here by hand, because the loop in seed has already run.
    crm.note(manager, 5, contract.id, { comment: '新建合同', text: '新建了合同', createddatetime })
    // Comes last, since the order can be given its contract only when that has an id.
    company.call(manager, 'CALL psi/Sales/SetContract', { id, contractid: contract.id })
  }
}
