import { named, type Lookups } from '../../frame/lookups'

export const lookups = {
  systemCategories: { AccountType: named('现金 银行存款 网络支付') },
  numberKinds: { 记账收入: 'SR', 记账支出: 'ZC' },
} satisfies Lookups
