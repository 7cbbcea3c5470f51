/*
 * Makes up the demo company's documents: entries, wages, transfers, daily bills and settlements.
 * Short monthly tables are repeated over three rounds and dated back from today, so the demo looks
 * current on whatever day it starts. States and staff follow from a row's position, not from
 * chance, so moving a row in a table can change the state of others. Settlements come last, as
 * they are derived from the heads that the other documents have left open.
 */
import dayjs from 'dayjs'
import type { Side } from '../../data/debts'
import type { Company } from '../../frame/company'
import { subjectLine, sum } from '../../frame/records'
import { demoHead, demoState, type State } from '../../frame/reviewed'
import type { MoneyBook } from './books'
import type { Kind } from './entries'
import { headsOf } from './heads'

/**
 * Ids of accounts, which have to agree with the demo company's own rows.
 */
const [cash, bank, alipay, wechat] = [1, 2, 3, 4]
/**
 * Ids of people, likewise bound to the demo's staff.
 */
const [accountant, buyer, cashier] = [2, 7, 10]
/**
 * Takes the first subject whose name begins so. A name that no subject has fails at once with an
 * error, so renaming a subject means changing the tables here too.
 */
const subjectCalled = ({ subjects }: Company, start: string) =>
  subjects.rows.find(({ name }) => name.startsWith(start))!.id

/** Three rounds of thirty days, the latest first. Earlier rounds were a little smaller. */
const rounds = <R extends [daysAgo: number, ...rest: unknown[]]>(month: R[]) =>
  [1, 0.95, 0.9].flatMap((size, round) =>
    month.map((row) => ({ row, daysAgo: row[0] + round * 30, sized: (amount: number) => sum([amount * size]) })),
  )

type Line = [subject: string, amount: number, remark: string]
/** `paid` is the share that was paid at once. */
type Booking = [daysAgo: number, partner: number, account: number, paid: number, ...lines: Line[]]
// prettier-ignore
const bookings: Record<Kind, Booking[]> = {
  income: [
    [0, 17, wechat, 1, ['服务收入', 380, '打印机上门维修']],
    [1, 2, bank, 1, ['服务收入', 12800, '办公设备季度维保']],
    [2, 6, bank, 0.6, ['安装调试', 18600, '会议室音视频系统安装'], ['服务收入', 2400, '使用培训']],
    [3, 18, alipay, 1, ['商品销售', 1860, '样品处理']],
    [4, 3, bank, 0.5, ['安装调试', 26000, '车间监控与网络布线']],
    [5, 10, bank, 1, ['租金收入', 6000, '仓库分租']],
    [6, 1, bank, 0.7, ['服务收入', 15400, '文印外包服务']],
    [8, 12, bank, 1, ['安装调试', 9800, '门店收银设备安装']],
    [9, 7, bank, 0.4, ['服务收入', 22000, '档案数字化一期']],
    [10, 17, cash, 1, ['废品处理', 260, '废纸箱']],
    [12, 15, bank, 1, ['租金收入', 8400, '投影仪与一体机租赁']],
    [14, 16, bank, 0.5, ['安装调试', 32000, '新办公区弱电工程'], ['服务收入', 3600, '一年维保']],
    [17, 14, alipay, 1, ['服务收入', 2680, '复印机保养']],
    [20, 11, bank, 0.8, ['安装调试', 14500, '展厅显示屏安装']],
    [21, 8, bank, 1, ['服务收入', 19800, '年度设备维保']],
    [23, 13, bank, 1, ['服务收入', 16800, '文印外包服务']],
    [25, 5, bank, 1, ['安装调试', 12600, '门店安防系统安装']],
    [27, 9, bank, 1, ['服务收入', 5200, '考勤机维护']],
    [11, 2, bank, 1, ['安装调试', 38400, '机房与弱电改造']],
    [16, 10, bank, 1, ['服务收入', 26800, '仓储手持终端维保']],
    [19, 15, bank, 1, ['服务收入', 16600, '文印外包服务']],
  ],
  expense: [
    [0, 4, bank, 0.8, ['包装材料', 4200, '五层纸箱'], ['包装材料', 264.1, '封箱胶带'], ['办公费', 36.2, '标签纸']],
    [1, 12, cash, 1, ['差旅费', 1286.5, '王磊赴苏州拜访客户']],
    [3, 3, bank, 0.5, ['商品采购', 9600, '维保用硒鼓与配件']],
    [4, 6, alipay, 1, ['快递费', 6842, '上月快递月结']],
    [6, 8, bank, 1, ['水电费', 2318.4, '电费']],
    [5, 7, alipay, 1, ['水电费', 186.3, '水费']],
    [7, 9, bank, 1, ['房租', 24000, '办公室、门店与仓库']],
    [9, 5, bank, 0.3, ['商品采购', 13800, '工程用显示设备']],
    [18, 12, cash, 1, ['业务招待', 868, '客户来访工作餐']],
    [22, 11, bank, 1, ['税费', 14860.6, '增值税及附加']],
    [26, 1, bank, 0.6, ['办公费', 1540, '自用办公用品']],
  ],
}

/**
 * Earlier rounds are always reviewed, since their rows lie 30 days back or more; only the latest
 * round shows mixed states.
 */
export const demoEntries = (company: Company, kind: Kind) =>
  rounds(bookings[kind]).map(({ row: [, relationid, accountid, paid, ...lines], daysAgo, sized }, i) => {
    // Rent stays the same every month, while the rest shrinks with its round: 4200 becomes 3990
    // and then 3780.
    const detail = lines.map(([subject, amount, remark]) =>
      subjectLine(company, subjectCalled(company, subject), subject === '房租' ? amount : sized(amount), remark),
    )
    // Added up from the lines after sizing, so the total agrees with the detail to the cent.
    const total = sum(detail.map(({ projectamount }) => projectamount))
    // A part payment is cut to whole yuan: 0.8 of 4500.30 is 3600.24, so 3600 is paid. A full
    // payment keeps its cents, or a small rest would remain.
    return {
      ...demoHead(company, kind === 'income' ? 'SR' : 'ZC', daysAgo, {
        state: daysAgo < 30 ? demoState(i) : '已审核',
        brokerageid: kind === 'income' ? [3, 4, 5, 6][i % 4] : cashier,
        createpersonid: kind === 'income' ? accountant : cashier,
        ispc: i % 5 === 4,
        remarks: paid < 1 ? '按合同约定分期结算。' : '',
      }),
      relationid,
      detail,
      accounts: [{ accountid, amount: paid < 1 ? Math.floor(total * paid) : total }],
    }
  })

interface Paid {
  month: string
  day: string
  finalpaying: number
  personaltax: number
  sspersonal: number
  sscompany: number
  afpersonal: number
  afcompany: number
}
/** Wages and what goes with them are booked as the payroll has paid them. */
export function demoWages(company: Company) {
  // thousands of payslips take long
  if (!company.demo || company.people.rows.length > 100) return []
  // Asked through the payroll's own call, in the accountant's name, so the entries agree with what
  // it reports as paid.
  const paid = company.call<Paid[]>(company.people.get(accountant), 'CALL hr/Payroll/Paid', { months: 3 })
  return paid.flatMap(({ month, day, ...sums }) => {
    const daysAgo = dayjs(company.today()).diff(day, 'day')
    // One entry for each payee. The personal and the company share are added together, and the two
    // kinds of contribution stay separate lines of the same entry.
    const bookings: [partner: number, subject: string, ...lines: [amount: number, remark: string][]][] = [
      [12, '工资', [sums.finalpaying, `${month}工资`]],
      [
        10,
        '社保',
        [sum([sums.sspersonal, sums.sscompany]), `${month}社保`],
        [sum([sums.afpersonal, sums.afcompany]), `${month}公积金`],
      ],
      [11, '税费', [sums.personaltax, `${month}代扣个人所得税`]],
    ]
    return bookings.map(([relationid, subject, ...lines], i) => {
      const head = demoHead(company, 'ZC', daysAgo, { brokerageid: cashier, createpersonid: accountant })
      // The last three characters of the number become 201, 202 and 203, which keeps the entries
      // of one pay day apart. Each is paid in full from the bank.
      return {
        ...head,
        number: head.number.slice(0, -3) + (201 + i),
        relationid,
        detail: lines.map((line) => subjectLine(company, subjectCalled(company, subject), ...line)),
        accounts: [{ accountid: bank, amount: sum(lines.map(([amount]) => amount)) }],
      }
    })
  })
}

// prettier-ignore
const moves: Record<MoneyBook, [daysAgo: number, from: number, to: number, amount: number, remarks: string][]> = {
  fs: [[1, alipay, bank, 2000, '支付宝余额提现'], [5, bank, cash, 3000, '提取备用金'], [9, wechat, bank, 800, ''], [19, bank, alipay, 2000, '网上缴费备用']],
  psi: [[2, wechat, bank, 600, '门店货款归集'], [7, bank, cash, 1000, '仓库零星采购备用'], [11, alipay, bank, 1200, ''], [24, bank, wechat, 500, '门店找零']],
}
/** The cashier handles the money of both books, and writes in neither. */
const by = (book: MoneyBook) => ({ brokerageid: cashier, createpersonid: book === 'fs' ? accountant : buyer })
/** Few enough documents that one of each state has to be named. */
const stateAt = (i: number): State => (['未审核', '已审核', '已驳回', '已审核', '已作废'] as const)[i] ?? '已审核'

/**
 * Amounts aren't sized by round here. With four moves a round, the first round shows three of the
 * states, and the voided transfer is the first of the second round.
 */
export const demoTransfers = (company: Company, book: MoneyBook) =>
  rounds(moves[book]).map(({ row: [, accountoutid, accountinid, amount, remarks], daysAgo }, i) => ({
    ...demoHead(company, 'ZZ', daysAgo, { ...by(book), state: stateAt(i), remarks, ispc: i % 3 === 1 }),
    accountoutid,
    accountinid,
    amount,
  }))

// prettier-ignore
const dailies: [daysAgo: number, subject: string, account: number, amount: number, remarks: string][] = [
  [0, '服务收入', wechat, 120, '加急送货费'],
  [0, '快递费', alipay, 86, '补发客户漏件'],
  [2, '废品处理', cash, 340, '仓库废纸箱'],
  [3, '包装材料', cash, 260, '缠绕膜'],
  [4, '安装调试', wechat, 600, '文件柜上门安装'],
  [6, '差旅费', cash, 180, '送货过路费'],
  [8, '租金收入', bank, 1500, '货架短租'],
  [10, '办公费', alipay, 95.5, '仓库标签纸'],
  [16, '服务收入', wechat, 240, '同城配送费'],
  [21, '员工福利', cash, 320, '盘点加班餐'],
]
export const demoDaily = (company: Company) =>
  rounds(dailies).map(({ row: [, subject, accountid, amount, remarks], daysAgo, sized }, i) => {
    const projectid = subjectCalled(company, subject)
    // Read from the subject, so that a demo bill keeps the rule that `read` enforces for real
    // ones.
    const accounttype = !!company.subjects.get(projectid).accounttype
    // Each state covers two rows: 0 and 1 are unreviewed, 4 and 5 rejected, 8 and 9 voided. The
    // ten rows of the latest round use them up, so older bills are all reviewed.
    const own = { state: stateAt(Math.floor(i / 2)), brokerageid: 7, remarks, ispc: i % 5 === 3 }
    return {
      ...demoHead(company, accounttype ? 'ZC' : 'SR', daysAgo, own),
      accounttype,
      projectid,
      accountid,
      amount: sized(amount),
    }
  })

/** What became of the debts, the oldest first: each share is of what the document left unpaid. */
const courses: [share: number, state: State, discount?: number][][] = [
  [[1, '已审核']],
  [[0.5, '已审核']],
  [
    [0.5, '已驳回'],
    [0.4, '已审核'],
    [0.6, '已审核', 20],
  ],
  [
    [0.5, '已作废'],
    [0.3, '已审核'],
    [0.2, '未审核'],
  ],
  [],
]
/** A step a week, as far as the weeks have passed. */
export function demoSettlements(company: Company, book: MoneyBook, side: Side) {
  if (!company.demo) return []
  // Oldest first, since the position picks the course. Leaving out small debts keeps the payment
  // above 0 in the step with a discount of 20.
  const heads = headsOf(company, book, side)
    .filter(({ origin, unpaid }) => !origin.isvoid && unpaid > 100)
    .sort((a, b) => a.origin.date.localeCompare(b.origin.date))
  // Runs on across all heads, starting with 101, so that no two settlements made in this call end
  // in the same serial.
  let serial = 100
  return heads.flatMap(({ origin, unpaid }, i) => {
    const age = Math.round((Date.parse(company.today()) - Date.parse(origin.date)) / 86_400_000)
    let left = unpaid
    // Step by step, a week apart: a debt 15 days old gets two steps, dated 8 days and 1 day ago.
    // One younger than a week gets none, so nothing is dated in the future.
    return courses[i % courses.length].slice(0, Math.floor(age / 7)).map(([share, state, discountamount = 0], step) => {
      const debtamount = left
      // The share is of the debt at the start, not of what is left, and is capped at the rest. In
      // the third course a debt of 1000 has 500 rejected, then 400 reviewed, which leaves 600; the
      // last step covers that with 580 paid and 20 discount.
      const covered = Math.min(sum([unpaid * share]), left)
      // Only a reviewed step lowers the rest. A rejected, voided or unreviewed one leaves the next
      // step with the same `debtamount`.
      if (state === '已审核') left = sum([left, -covered])
      const head = demoHead(company, side === 'customer' ? 'SK' : 'FK', age - 7 * (step + 1), {
        state,
        ...by(book),
      })
      return {
        ...head,
        number: head.number.slice(0, -3) + ++serial,
        headid: origin.id,
        partnerid: origin.partnerid,
        accountid: bank,
        payamount: sum([covered, -discountamount]),
        discountamount,
        debtamount,
      }
    })
  })
}
