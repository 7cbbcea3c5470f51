/*
 * Puts the fixed assets area together: the master data first, then the register built on its
 * tables, then the document kinds. All kinds get the same register, so they share its batches, its
 * handlings and its stocktaking lock. Their routes are joined with those of the master data and
 * the intakes.
 */
import type { MakeArea } from '../../frame/company'
import { joined } from '../../frame/joined'
import { named } from '../../frame/lookups'
import { counts } from './counts'
import { issues, lendings } from './handouts'
import { masterData } from './masterData'
import { makeRegister } from './register'
import { transfers } from './transfers'
import { maintenanceChanges, repairs, scraps } from './upkeep'

/** Fixed assets: a register of batches, and the documents that move, look after and count them. */
const assets: MakeArea = (company) => {
  const data = masterData(company)
  const register = makeRegister(company, data)
  // A new kind of document goes in here; it must take the register and return an area.
  const kinds = [issues, lendings, transfers, maintenanceChanges, repairs, scraps, counts]
  return {
    lookups: {
      enumerations: { 'FA.InboundSource': named('购入 自建 租赁 捐赠 调拨 其他') },
      numberKinds: {
        领用退库: 'LY',
        借用归还: 'JY',
        资产调拨: 'DB',
        维保变更: 'WB',
        维修信息: 'WX',
        清理报废: 'BF',
        盘点管理: 'PD',
      },
    },
    ...joined(data, register.family, ...kinds.map((kind) => kind(register))),
  }
}
export default assets
