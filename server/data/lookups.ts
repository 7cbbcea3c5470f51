/**
 * Holds the fixed choices that the app offers, as entries with an id and a name. The ids are not
 * written down: list numbers the words of a text in order, so the place of a word is its id.
 */
interface Named {
  id: number
  name: string
  sysdefault?: boolean
}
/**
 * New names belong at the end, because inserting one shifts the ids of all that follow. A name
 * cannot contain a space.
 */
const list = (names: string, from = 1): Named[] => names.split(' ').map((name, i) => ({ id: i + from, name }))

/**
 * One array stands under both the number and the word, so the two keys cannot drift apart.
 */
const level = list('重点客户 普通客户 潜在客户 非优先客户')
const follow = list('初访 意向 报价 成交 搁置')
/** The enterprise's own categories, by the type that the app asks with. */
export const categories: Record<string, Named[]> = {
  0: list('批发零售 制造业 信息技术 教育培训 餐饮服务 交通物流 建筑工程 其他'),
  1: level,
  customerlevel: level,
  2: follow,
  customerfollowstatus: follow,
  3: list('电话营销 主动来电 客户介绍 网络推广 展会 其他'),
  4: list('20人以下 20-50人 50-200人 200人以上'),
  5: list('广告 搜索引擎 展会 客户介绍 陌生拜访'),
  6: list('老客户 电话营销 网络推广 招投标'),
  7: list('初步接洽 需求确认 方案报价 商务谈判 赢单 输单'),
  8: list('销售合同 服务合同 框架协议'),
  9: list('现金 银行转账 支付宝 微信 支票'),
  13: list('电话 上门拜访 微信 邮件 会议'),
  24: list('未处理 已联系 已转换 关闭'),
  26: list('总经理 部门经理 主管 专员 助理 实习生'),
  27: list('全职 兼职 实习 劳务派遣'),
  32: list('固定期限 无固定期限 以完成一定工作任务为期限'),
  38: list('办公费 差旅费 招待费 交通费 通讯费'),
  39: list('增值税专用发票 增值税普通发票 收据'),
  40: list('事假 病假 年假 婚假 产假 丧假 调休'),
  41: list('个人原因 合同到期 公司辞退 其他'),
}
/** The same for every enterprise. */
export const systemCategories: Record<string, Named[]> = {
  31: list('汉族 壮族 回族 满族 维吾尔族 苗族 彝族 土家族 藏族 蒙古族'),
  42: list('功能建议 操作问题 系统错误 其他'),
  45: list('个 件 箱 盒 台 包 支 千克 米 套'),
  accounttype: list('现金 银行存款 网络支付'),
}
/**
 * Ids count up from the group's start: the fourteen names from 200 end at 213. Names may repeat
 * between groups, as 账户转账 does at 402 and 602, so only the id tells them apart.
 */
const reminders: [from: number, names: string][] = [
  [1, '系统通知'],
  [100, '分享 报告 任务 指令 日程 公告 回复 点赞 @我'],
  [
    200,
    '客户提醒 线索提醒 合同提醒 商机提醒 公海提醒 客户转移 线索转移 合同转移 商机转移 公海分配 客户跟进 线索跟进 合同跟进 商机跟进',
  ],
  [300, '待我审批 审批结果 抄送给我 审批评论'],
  [400, '日常收入 日常支出 账户转账 客户应收 供应商应付 销售单 销售退货 进货单 进货退货'],
  [500, '完善档案 工资条'],
  [600, '收入管理 支出管理 账户转账 客户应收 供应商应付'],
]
/** The service's enumerations, by their names in lower case. */
export const enumerations: Record<string, Named[]> = {
  remindtype: reminders.flatMap(([from, names]) => list(names, from)),
  sex: list('男 女'),
}
/** A proposed number begins with its document's letters. */
export const numberPrefixes: Record<string, string> = {
  记账收入: 'SR',
  记账支出: 'ZC',
}
