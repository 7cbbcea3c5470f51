import { named, type Lookups } from '../../frame/lookups'

export const lookups = {
  categories: {
    26: named('总经理 部门经理 主管 专员 助理 实习生'),
    27: named('全职 兼职 实习 劳务派遣'),
    32: named('固定期限 无固定期限 以完成一定工作任务为期限'),
  },
  systemCategories: {
    31: named('汉族 壮族 回族 满族 维吾尔族 苗族 彝族 土家族 藏族 蒙古族'),
  },
} satisfies Lookups
