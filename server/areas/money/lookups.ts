/*
 * Gives the account types as a lookup, and the letters for each kind of number, alike with or
 * without `记账`.
 */
import { accountTypes } from '../../data/money'
import { named, type Lookups } from '../../frame/lookups'

export const lookups = {
  systemCategories: { AccountType: named(accountTypes.join(' ')) },
  numberKinds: {
    记账收入: 'SR',
    记账支出: 'ZC',
    记账账户转账: 'ZZ',
    记账收回欠款: 'SK',
    记账支付欠款: 'FK',
    收入: 'SR',
    支出: 'ZC',
    账户转账: 'ZZ',
    收回欠款: 'SK',
    支付欠款: 'FK',
    供应商: 'GYS',
  },
} satisfies Lookups
