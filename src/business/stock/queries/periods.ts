import { periodOptions } from '@/util/date'

/**
 * The labels of the totals. For "全部" they are opening and present stock, for other periods the balances at their ends.
 */
export const wordsOf = (period: string) =>
  period === '全部'
    ? ({
        stock: '库存数量',
        start: '期初库存量',
        startKey: 'initinventory',
        ledgerStock: '当前库存量',
        ledgerStart: '期初库存',
      } as const)
    : ({
        stock: '本期结余',
        start: '上期结余',
        startKey: 'lastinventory',
        ledgerStock: '本期结余',
        ledgerStart: '上期结余',
      } as const)

/** The filter by period. The period's name is sent. */
export const periodTypes = { label: '时间范围', from: periodOptions }
