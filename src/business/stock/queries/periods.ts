import { periodOptions } from '@/util/date'

/** All time speaks of opening and present stock, any other period of its balances. */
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

/** A period travels as its name. */
export const periodTypes = { label: '时间范围', from: periodOptions }
