import { units } from '../../data/goods'
import type { MakeArea } from '../../frame/company'
import { goods, openingMoves } from './goods'
import { goodsTypes } from './goodsTypes'
import type { InUse } from './master'
import { queries } from './queries'
import { stocktakings } from './stocktakings'
import { transfers } from './transfers'
import { warehouses } from './warehouses'
import { warnings } from './warnings'

const stock: MakeArea = (company) => {
  const [moved, counted] = [transfers(company), stocktakings(company)]
  const inUse: InUse = (test) =>
    [...company.facts('stock', { withVoided: true }), ...moved.uses(), ...counted.uses()].some(test)
  return {
    lookups: { systemCategories: { 45: units }, numberKinds: { 商品信息: 'SP', 库存调拨: 'DB', 库存盘点: 'PD' } },
    routes: {
      ...goods(company, inUse),
      ...goodsTypes(company),
      ...warehouses(company, inUse),
      ...moved.routes,
      ...counted.routes,
      ...queries(company),
      ...warnings(company),
    },
    facts: { stock: () => [...openingMoves(company), ...moved.moves(), ...counted.moves()] },
  }
}
export default stock
