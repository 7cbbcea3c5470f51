/*
 * Puts the stock area together from its parts and gathers their movements into one list of facts,
 * from which stock is summed up.
 */
import { units } from '../../data/goods'
import type { MakeArea } from '../../frame/company'
import { goods, openingMoves } from './goods'
import { goodsTypes } from './goodsTypes'
import { queries } from './queries'
import { stocktakings } from './stocktakings'
import { transfers } from './transfers'
import { warehouses } from './warehouses'
import { warnings } from './warnings'

const stock: MakeArea = (company) => {
  // Made once, so that the routes and the movements below come from the same two objects.
  const [moved, counted] = [transfers(company), stocktakings(company)]
  return {
    lookups: { systemCategories: { 45: units }, numberKinds: { 商品信息: 'SP', 库存调拨: 'DB', 库存盘点: 'PD' } },
    routes: {
      ...goods(company),
      ...goodsTypes(company),
      ...warehouses(company),
      ...moved.routes,
      ...counted.routes,
      ...queries(company),
      ...warnings(company),
    },
    facts: { stock: () => [...openingMoves(company), ...moved.moves(), ...counted.moves()] },
  }
}
export default stock
