/*
 * Describes settlement accounts, subjects of income and expense, and suppliers, and gives a
 * company its first ones. seedMoney adds accounts and then subjects for every company, and
 * suppliers for the demo company alone. The subjects are the same for both, whereas a real company
 * starts with a single cash account that holds nothing.
 */
import type { Company } from '../frame/company'
import type { Named } from '../frame/master'
import type { Branch } from '../frame/tree'

/** A settlement account; its balance is the opening amount and all that has moved since, in every book. */
export interface Account extends Named {
  anothername: string
  /**
   * The place in `accountTypes`, counted from 1: cash is 1, a bank deposit 2.
   */
  accounttype: number
  /** The bank. */
  bankaccount: string
  /** The holder. */
  bankname: string
  accountnumber: string
  initialamount: number
  sort: number
  isuse: boolean
  /**
   * This default and the next are independent: the demo company sets them on two different
   * accounts, a real one sets both on its cash account.
   */
  isfsdefault: boolean
  ispsidefault: boolean
}
/** A subject of income (0) or expense (1). */
export interface Subject extends Branch {
  /**
   * Counted from 0, unlike the field of the same name in an account, which means something else.
   */
  accounttype: 0 | 1
  active: boolean
  remark: string
}
export interface Supplier extends Named {
  number: string
  /** The contact person's name. */
  contacts: string
  tel: string
  mobile: string
  qq: string
  weixin: string
  fax: string
  email: string
  address: string
  remarks: string
  /** The stored names of the attachments. */
  files: string
}

/**
 * The order decides the stored number. `accounttype` in lookups.ts lists the same names in the
 * same order, so the two must change together.
 */
export const accountTypes = ['现金', '银行存款', '网络支付']

// prettier-ignore
const accounts: [name: string, type: string, initialamount: number, more?: Partial<Account>][] = [
  ['现金', '现金', 5000, { anothername: '财务室备用金', isfsdefault: true }],
  ['工商银行基本户', '银行存款', 286400.5, { bankaccount: '中国工商银行杭州文三路支行', accountnumber: '1202000000000012345', ispsidefault: true }],
  ['支付宝', '网络支付', 12800, { accountnumber: 'finance@example.com' }],
  ['微信收款', '网络支付', 3260.8, { anothername: '门店收款码' }],
  ['建设银行一般户', '银行存款', 0, { bankaccount: '中国建设银行杭州高新支行', accountnumber: '33050000000000005678', isuse: false }],
]
/** The first five sell goods. */
// prettier-ignore
const suppliers: [name: string, contacts: string, address: string, remarks?: string][] = [
  ['砥墨办公用品批发中心', '何志强', '杭州市上城区柚灯路 601 号 2 区 118 室', '月结 30 天，满 2000 元免运费。'],
  ['浙江桦笺纸业有限公司', '沈丽华', '杭州市富阳区春江街道楮纸路 28 号', '整车发货，需提前三天下单。'],
  ['上海晶鼓耗材服务站', '顾晓东', '上海市徐汇区梧月路 41 号'],
  ['苏州唯亭棱箱包装材料厂', '陆建明', '苏州工业园区唯亭镇菱歌大道 568 号'],
  ['广东榄岸电器销售公司', '梁嘉欣', '佛山市顺德区桑蚕大道 6 号'],
  ['隼羽速运杭州分部', '方俊', '杭州市西湖区茶烟路 738 号', '月结客户，每月 5 日出账单。'],
  ['杭州市自来水公司', '客服中心', ''],
  ['国网杭州供电公司', '客服中心', ''],
  ['杭州榆浦科创园物业管理有限公司', '姚敏', '杭州市西湖区竹露路 998 号'],
  ['杭州市社会保险管理服务中心', '征缴窗口', ''],
  ['杭州市西湖区税务局', '办税服务厅', ''],
  ['本公司员工', '陈静', '', '工资、福利与报销记在此名下。'],
]
/** Income and expense subjects, with those below them. */
const subjects: [type: 0 | 1, name: string, below: string][] = [
  [0, '主营业务收入', '商品销售收入 服务收入 安装调试收入'],
  [0, '其他业务收入', '废品处理收入 租金收入'],
  [0, '利息收入', ''],
  [1, '采购成本', '商品采购 包装材料'],
  [1, '管理费用', '办公费 差旅费 业务招待费 房租及物业管理费用（含停车费与公共能耗分摊） 水电费 快递费'],
  [1, '人工成本', '工资 社保公积金 员工福利'],
  [1, '税费', ''],
]

/** A new company gets the account and the subjects that its first entry needs. */
export function seedMoney(company: Company) {
  // Who entered a record, and when. The demo company's are dated back by the given number of days
  // and entered by person 2; elsewhere the argument has no effect and the time is now.
  const made = (daysAgo: number) => ({
    createpersonid: company.demo ? 2 : 1,
    createddatetime: company.demo ? company.time(-daysAgo, '10:20') : company.time(),
  })
  const first: typeof accounts = [['现金', '现金', 0, { isfsdefault: true, ispsidefault: true }]]
  // `more` is spread last so that it overrides the defaults before it, such as isuse: false for an
  // account no longer in use. A type missing from `accountTypes` would be stored as 0.
  for (const [i, [name, type, initialamount, more]] of (company.demo ? accounts : first).entries())
    company.accounts.add({
      name,
      anothername: '',
      accounttype: accountTypes.indexOf(type) + 1,
      bankaccount: '',
      bankname: type === '现金' ? '' : company.name,
      accountnumber: '',
      initialamount,
      sort: i + 1,
      isuse: true,
      isfsdefault: false,
      ispsidefault: false,
      ...made(240),
      ...more,
    })
  // The upper subject is added first because those below need its id as their pid. They share its
  // accounttype, so a branch never mixes income and expense.
  for (const [accounttype, name, below] of subjects) {
    const subject = { accounttype, active: true, remark: '', ...made(240) }
    const { id } = company.subjects.add({ ...subject, name, pid: 0 })
    for (const inner of below.split(' ').filter(Boolean)) company.subjects.add({ ...subject, name: inner, pid: id })
  }
  if (!company.demo) return
  // The position sets the number, the telephone and the age of the record: the first supplier is
  // GYS1001 and 210 days old, the fifth 226 days, and from the sixth on all are 240 days old and
  // have no e-mail address. An empty address also leaves the mobile number empty.
  for (const [i, [name, contacts, address, remarks = '']] of suppliers.entries())
    company.suppliers.add({
      number: `GYS${1001 + i}`,
      name,
      contacts,
      tel: `0571-0${6234567 + i * 11111}`,
      mobile: address ? `1380000${3001 + i}` : '',
      qq: '',
      weixin: '',
      fax: '',
      email: i < 5 ? `sales${i + 1}@example.com` : '',
      address,
      remarks,
      files: '',
      ...made(i < 5 ? 210 + i * 4 : 240),
    })
}
