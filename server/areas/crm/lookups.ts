/*
 * Holds the fixed choice lists of customer relations and the map under which they are offered as
 * `lookups`. Each list is built from one string of names separated by spaces, and records store
 * the id of an entry rather than its name. The other files import the same lists to turn ids back
 * into names and to check what a form sends.
 */
import { named, type Lookups } from '../../frame/lookups'

/** A form starts on the first entry; the one named `system` is set by the service, not by hand. */
const category = (names: string, system = '') =>
  named(names).map((entry, i) => ({ ...entry, isdefault: !i, sysdefault: entry.name === system, active: true }))

export const industries = category('批发零售 制造业 信息技术 教育培训 餐饮服务 交通物流 建筑工程 其他')
export const levels = category('重点客户 普通客户 潜在客户 非优先客户')
/**
 * The second argument must equal one of the names exactly, otherwise no entry is marked
 * `sysdefault`.
 */
export const customerStates = category('初访 意向 报价 成交 搁置', '成交')
export const customerSources = category('电话营销 主动来电 客户介绍 网络推广 展会 其他')
export const staffSizes = category('20人以下 20-50人 50-200人 200人以上')
export const clueSources = category('广告 搜索引擎 展会 客户介绍 陌生拜访')
export const clueStates = category('未处理 已联系 已转换 关闭', '已转换')
export const opportunitySources = category('老客户 电话营销 网络推广 招投标')
export const stages = category('初步接洽 需求确认 方案报价 商务谈判 赢单 输单', '赢单')
export const contractTypes = category('销售合同 服务合同 框架协议')
export const settlements = category('银行转账 现金 支付宝 微信 支票')
export const actionTypes = category('电话 上门拜访 微信 邮件 会议')
export const contractStates = named('未开始 执行中 成功结束 销售单未审核 完成未结清 意外终止')
export const roles = named('决策人 普通联系人 采购经办人 使用人 财务联系人')
/**
 * Module ids follow this order: 1 is 客户 and 4 is 商机. `records` takes both its noun and its right
 * from here, so moving or renaming an entry also changes which right is checked.
 */
export const modules = named('客户 联系人 线索 商机 合同')

/**
 * The name must exist; an unknown one throws when `id` is read.
 */
export const idOf = (entries: { id: number; name: string }[], name: string) =>
  entries.find((entry) => entry.name === name)!.id

/**
 * Levels and customer states each stand under a number and under a word, with the same list behind
 * both keys.
 */
export const lookups = {
  categories: {
    0: industries,
    1: levels,
    CustomerLevel: levels,
    2: customerStates,
    CustomerFollowStatus: customerStates,
    3: customerSources,
    4: staffSizes,
    5: clueSources,
    6: opportunitySources,
    7: stages,
    8: contractTypes,
    9: settlements,
    13: actionTypes,
    24: clueStates,
  },
  enumerations: { ContractStatus: contractStates, ContactsRole: roles, CustomerModule: modules },
  numberKinds: { 客户: 'KH' },
} satisfies Lookups
