import { named, type Lookups } from '../../frame/lookups'

export const lookups = {
  categories: {
    38: named('办公费 差旅费 招待费 交通费 通讯费'),
    39: named('增值税专用发票 增值税普通发票 收据'),
    40: named('事假 病假 年假 婚假 产假 丧假 调休'),
    41: named('个人原因 合同到期 公司辞退 其他'),
  },
} satisfies Lookups
