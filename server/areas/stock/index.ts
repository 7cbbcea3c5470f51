import { units } from '../../data/goods'
import type { MakeArea } from '../../frame/company'
import { goods, openingMoves } from './goods'
import { goodsTypes } from './goodsTypes'
import type { InUse } from './master'
import { warehouses } from './warehouses'

const stock: MakeArea = (company) => {
  const inUse: InUse = (test) => company.facts('stock', { withVoided: true }).some(test)
  return {
    lookups: { systemCategories: { 45: units }, numberKinds: { 商品信息: 'SP', 库存调拨: 'DB', 库存盘点: 'PD' } },
    routes: { ...goods(company, inUse), ...goodsTypes(company), ...warehouses(company, inUse) },
    facts: { stock: () => openingMoves(company) },
  }
}
export default stock
