/*
 * Holds the choices that the approval forms offer and that the readers look up by id.
 */
import { named, type Lookups } from '../../frame/lookups'
import { types } from './types'

/**
 * Readers store the chosen name and not the id, so renaming an entry leaves filed requests as they
 * were. Invoice type 2 is the exception: matters tests its id.
 */
export const lookups = {
  enumerations: {
    'APV.APVType': types.map(({ id, name }) => ({ id, name })),
    'APV.APVDepartureType': named('主动离职 被动离职 退休'),
    'APV.APVGoodsNatureType': named('办公用品 固定资产 其他'),
    'APV.APVInvoiceType': named('增值税普通发票 增值税专用发票 收据'),
  },
  categories: {
    38: named('办公费 招待费 交通费 通讯费 快递费'),
    39: named('火车票 机票 住宿费 市内交通 餐费'),
    40: named('差旅借款 采购备用金 业务招待 个人借款'),
    41: named('货款 房租 服务费 运费 水电费'),
  },
} satisfies Lookups

export const holidays = named('事假 病假 年假 调休 婚假 产假 丧假')
export const departureReasons = named('个人发展 家庭原因 身体原因 合同到期 其他')
export const floatWageItems = [
  { id: 1, name: '绩效奖金', taxtype: '税前', calculationmethod: '增' },
  { id: 2, name: '销售提成', taxtype: '税前', calculationmethod: '增' },
  { id: 3, name: '高温补贴', taxtype: '税后', calculationmethod: '增' },
  { id: 4, name: '物品赔偿', taxtype: '税后', calculationmethod: '减' },
]
