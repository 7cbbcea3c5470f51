import { named, type Lookups } from '../../frame/lookups'

const level = named('重点客户 普通客户 潜在客户 非优先客户')
const follow = named('初访 意向 报价 成交 搁置')

export const lookups = {
  categories: {
    0: named('批发零售 制造业 信息技术 教育培训 餐饮服务 交通物流 建筑工程 其他'),
    1: level,
    CustomerLevel: level,
    2: follow,
    CustomerFollowStatus: follow,
    3: named('电话营销 主动来电 客户介绍 网络推广 展会 其他'),
    4: named('20人以下 20-50人 50-200人 200人以上'),
    5: named('广告 搜索引擎 展会 客户介绍 陌生拜访'),
    6: named('老客户 电话营销 网络推广 招投标'),
    7: named('初步接洽 需求确认 方案报价 商务谈判 赢单 输单'),
    8: named('销售合同 服务合同 框架协议'),
    9: named('现金 银行转账 支付宝 微信 支票'),
    13: named('电话 上门拜访 微信 邮件 会议'),
    24: named('未处理 已联系 已转换 关闭'),
  },
} satisfies Lookups
