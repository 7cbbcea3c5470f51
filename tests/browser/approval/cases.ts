/*
 * Sample data for filing requests, one record per type, under the code that forms.test.ts puts
 * into the form's address. The filing test there runs once per record: it sends the form empty,
 * enters the values in their order, compares what the service got, and then reads the detail page.
 * Expected dates and times rest on the fixed start of the clock in app.ts. The `departure` and
 * `staffadjus` entries are also used by tests of their own, so a change to them reaches further
 * than the filing test.
 */
import { expect } from 'vitest'

/** What is typed into a field; in a list, what is picked; alone, a button. */
export type Entry = [label: string, value: string | string[]] | string

/**
 * The day of `now` in app.ts, in the app's time zone. If that moment moves, this must move along,
 * and so must `minute`, the end of the leave and the dates written out in `rows`.
 */
const day = '2026-05-12'
/**
 * The clock starts at 10:00 but runs on while a form is filled in, so the minutes are left open:
 * "2026-05-12 10:07" passes, while 11:00 on the same day, or a time with seconds, doesn't.
 */
export const minute = expect.stringMatching(/^2026-05-12 10:\d\d$/)
/**
 * For ids whose value doesn't matter here. The type still does: the number 3 passes and the string
 * "3" fails, whereas amounts that were typed in are expected as strings.
 */
const anId = expect.any(Number)
/**
 * `body` is laid over the common fields and compared with `toEqual`, so a posted field that is
 * named in neither place fails the test. What is posted and what is shown can differ: an amount
 * typed as 88.80 is posted as "88.80" and shown as 88.8. Other values change before they are
 * posted: a discount of 20.505 goes out as "20.51", and full-width digits with a zero-width space
 * behind them as "800".
 */
interface Case {
  /** What an empty form is refused with. */
  first: string
  /**
   * The order counts. '添加明细' comes before the second line's values, and the labels repeated after
   * it are meant for that new line: in `floatwageadjus` the second '项目名称' ends up as Name1. A
   * label may also stand twice with different kinds of value: in `officegoods`, ['其他'] is picked
   * from the list first, and '劳保' is then typed into the field of the same name. Several strings
   * in one array are several picks, as with the two subordinates in `staffadjus`.
   */
  entries: Entry[]
  /** All that is posted beside the common fields. */
  body: object
  /** The rows of its detail page, after the applicant. */
  rows: string | RegExp
}
/**
 * For types whose form asks for nothing but a title beside the common fields. `unbind` and
 * `general` share this one object, so a type that gets a field of its own needs a record of its
 * own.
 */
const titled: Case = {
  first: '请输入标题',
  entries: [['申请标题', '换手机']],
  body: { Title: '换手机' },
  rows: '申请标题 换手机',
}
/** How each type's form is filled in, by the type's code, and what must come of it. */
export const cases: Record<string, Case> = {
  leave: {
    first: '请选择请假类型',
    entries: [['请假类型', ['病假']]],
    body: { HolidayTypeId: 2, BeginTime: minute, EndTime: expect.stringMatching(/^2026-05-12 11:\d\d$/) },
    rows: '请假类型 病假 请假时长 1小时 请假时间 2026-05-12 10:',
  },
  businesstrip: {
    first: '请填写出差地点',
    entries: [['出差地点', '苏州']],
    body: { Place: '苏州', BeginTime: minute, EndTime: minute },
    rows: '出差地点 苏州 出差时长 1天 出差时间 2026-05-12 10:',
  },
  recruitment: {
    first: '请选择招聘职位',
    entries: [
      ['招聘职位', ['总经理']],
      ['招聘人数', '2'],
      ['现有人数', '0'],
      ['工资标准(元/月)', '6500.5'],
    ],
    body: { PositionId: anId, NumberOfApplicants: '2', CurrentPopulation: '0', WageStandard: '6500.5', Date: day },
    rows: `现有人数 0 招聘人数 2 工资标准 6500.5 到岗日期 ${day} 招聘职位 总经理`,
  },
  departure: {
    first: '请选择离职类型',
    entries: [
      ['离职类型', ['退休']],
      ['离职原因', ['家庭原因']],
    ],
    body: { Type: 3, ReasonId: 2, EndTime: day },
    rows: /离职类型 退休 入职日期 [\d-]{10} 离职日期 2026-05-12 所属岗位 总经理 离职原因 家庭原因/,
  },
  staffadjus: {
    first: '请选择职位',
    entries: [
      ['所属职位', ['总经理']],
      ['员工性质', ['兼职']],
      ['部门', ['销售部']],
      ['下属', ['赵敏', '孙浩然']],
    ],
    body: { positionid: anId, staffnatureid: 2, departmentid: 2, SuperiorId: 0, subordinatesid: [4, 5] },
    rows: '林晓峰 职位 总经理 员工性质 兼职 部门 销售部 所属上级 下属 赵敏、孙浩然',
  },
  wageadjus: {
    first: '请输入基本工资',
    entries: [
      ['基本工资', '13000'],
      ['岗位工资', '0.5'],
    ],
    body: {
      ...{ wageid1: '13000', wageid2: '0.5' },
      wageadjus: [
        { wageid: 1, wagename: '基本工资', changewages: '13000' },
        { wageid: 2, wagename: '岗位工资', changewages: '0.5' },
      ],
    },
    rows: /基本工资 调整前 \d+ 调整后 13000 岗位工资 调整前 \d+ 调整后 0.5 合计 调整前 \d+ 调整后 13000.5/,
  },
  floatwageadjus: {
    first: '请输入明细名称',
    entries: [
      ['项目名称', ['销售提成']],
      ['金额(元)', '８０0\u200b'], // from a Chinese keyboard, and copied
      '添加明细',
      ['项目名称', ['物品赔偿']],
      ['金额(元)', '50'],
      ['备注', '鼠标'],
    ],
    body: {
      ...{ EffectiveDate: day, Name0: '销售提成', Amount0: '800', Name1: '物品赔偿', Amount1: '50' },
      Details: [
        { Name: '销售提成', Amount: '800', Note: '', WageId: 2 },
        { Name: '物品赔偿', Amount: '50', Note: '鼠标', WageId: 4 },
      ],
    },
    rows: `生效日期 ${day} 明细表 项目 销售提成 类型 税前增 金额 800 说明 明细表1 项目 物品赔偿 类型 税后减 金额 50 说明 鼠标`,
  },
  employed: {
    first: '请选择转正职位',
    entries: [
      ['转正职位', ['总经理']],
      ['对本岗位的理解', '甲'],
      ['试用期工作总结', '乙'],
      ['对公司的意见建议', '丙'],
    ],
    body: {
      EmploymentDate: expect.stringMatching(/^[\d-]{10}$/),
      QualifyingPeriodDate: day,
      PositionId: anId,
      Savvy: '甲',
      WorkSummary: '乙',
      Idea: '丙',
    },
    rows: `转正日期 ${day} 职位 总经理 对本岗位的理解 甲 试用期工作总结 乙 对公司意见建议 丙`,
  },
  unbind: titled,
  expensereimb: {
    first: '请选择明细报销类型',
    entries: [
      ['报销类别', ['招待费']],
      ['报销金额(元)', '88.80'],
      ['费用说明', '午餐'],
    ],
    body: {
      TypeId0: 2,
      Amount0: '88.80',
      Note0: '午餐',
      Details: [{ TypeId: 2, TypeName: '招待费', Amount: '88.80', Note: '午餐' }],
    },
    rows: '明细表 报销类型 招待费 报销金额(元) 88.8 费用说明 午餐',
  },
  businesstripreimb: {
    first: '请输入出发地',
    entries: [
      ['出发地', '杭州'],
      ['目的地', '苏州'],
      ['报销类别', ['火车票']],
      ['报销金额(元)', '110'],
      ['费用说明', '高铁'],
    ],
    body: {
      ...{
        BeginTime: minute,
        EndTime: minute,
        Origin: '杭州',
        Destination: '苏州',
        TypeId0: 1,
        Amount0: '110',
        Note0: '高铁',
      },
      Details: [{ TypeId: 1, TypeName: '火车票', Amount: '110', Note: '高铁' }],
    },
    rows: /出发地 杭州 目的地 苏州 差旅时间 2026.* 明细表 报销类别 火车票 报销金额\(元\) 110 费用说明 高铁/,
  },
  loan: {
    first: '请输入借款金额',
    entries: [
      ['借款金额(元)', '3000'],
      ['借款用途', ['业务招待']],
    ],
    body: { Amount: '3000', Date: day, TypeId: 3 },
    rows: `借款金额 3000 借款用途 业务招待 还款日期 ${day}`,
  },
  payment: {
    first: '请输入合同/订单号',
    entries: [
      ['合同/订单号', 'HT7'],
      ['付款金额', '900'],
      ['收款单位', '物业'],
      ['收款银行', '工行'],
      ['收款账号', '0622'],
      ['付款类型', ['房租']],
    ],
    body: {
      ContractNum: 'HT7',
      Amount: '900',
      Date: day,
      ReceiptUnit: '物业',
      BankName: '工行',
      Bankbook: '0622',
      TypeId: 2,
    },
    rows: `合同/订单号 HT7 付款金额 900 付款时间 ${day} 收款单位 物业 收款银行 工行 收款账号 0622 收款类型 房租`,
  },
  invoice: {
    first: '请选择开票类型',
    entries: [
      ['开票类型', ['增值税专用发票']],
      ['本次开票金额', '50'],
      ['合同金额', '100'],
      ['开票内容', '文具'],
      ['开票抬头', '岚舟'],
      ['纳税识别号', '91X'],
      ['开户银行', '招行'],
      ['开户账号', '121'],
      ['注册场所地址', '上海'],
      ['公司注册电话', '021'],
    ],
    body: {
      ...{
        TypeId: 2,
        Amount: '50',
        ContractAmount: '100',
        Date: day,
        Content: '文具',
        InvoiceTitel: '岚舟',
        Number: '91X',
      },
      ...{ BankOfDeposit: '招行', BankAccount: '121', RegisterAddress: '上海', RegisterPhone: '021' },
    },
    rows: `票据类型 增值税专用发票 合同总额（元） 100 本次票据金额（元） 50 票据日期 ${day} 开票内容 文具 开票抬头 岚舟 纳税识别号 91X 开户银行 招行 开户账号 121 注册场所地址 上海 公司注册电话 021`,
  },
  general: titled,
  officegoods: {
    first: '请选择物品性质',
    entries: [
      ['物品性质', ['其他']],
      ['物品性质', '劳保'],
      ['物品名称', '手套'],
      ['物品数量', '4'],
      ['物品用途', '搬货'],
    ],
    body: {
      GoodsNature: 3,
      OtherName: '劳保',
      GoodsName0: '手套',
      Num0: '4',
      GoodsUse0: '搬货',
      Details: [{ GoodsName: '手套', Num: '4', GoodsUse: '搬货' }],
    },
    rows: '物品性质 劳保 明细表1 物品名称 手套 物品数量 4 物品用途 搬货',
  },
  procurement: {
    first: '请选择物品性质',
    entries: [
      ['采购类型', ['办公用品']],
      ['采购预算(元)', '10'],
      ['名称', '笔'],
      ['规格', '黑'],
      ['单位', '支'],
      ['数量', '3'],
      ['单价', '1.1'],
    ],
    body: {
      ...{
        GoodsNature: 1,
        OtherName: '',
        Budget: '10',
        Date: day,
        Name0: '笔',
        Specification0: '黑',
        Unit0: '支',
        Num0: '3',
        Price0: '1.1',
      },
      Details: [{ Name: '笔', Specification: '黑', Unit: '支', Num: '3', Price: '1.1', total: 3.3 }],
    },
    rows: `采购类型 办公用品 采购预算 10 期望交付日期 ${day} 明细表 名称 笔 规格 黑 单位 支 数量 3 单价 1.1 费用合计 3.3 合计 3.3`,
  },
  discount: {
    first: '请填写原金额',
    entries: [
      ['原金额', '100'],
      ['优惠金额', '20.505'],
    ],
    body: { SourceAmount: '100', DiscountAmount: '20.51', Date: day, CompanyName: '' },
    rows: `原金额(元) 100 优惠金额 20.51 有限期 ${day} 公司名称`,
  },
}
