/*
 * Holds the choices offered in personnel forms, partly listed here and partly taken from the staff
 * settings. The satisfies clause checks their shape but keeps the exact keys in the type.
 */
import { nationalities, natures, positions } from '../../data/staffSettings'
import { named, type Lookups } from '../../frame/lookups'

export const lookups = {
  enumerations: {
    certificatetype: named('身份证 护照 港澳通行证 台胞证 其它'),
    ethnicgroup: named('汉族 壮族 回族 满族 维吾尔族 苗族 彝族 土家族 藏族 蒙古族 其它'),
    politicalstatus: named('群众 共青团员 中共党员 民主党派'),
    maritalstatus: named('未婚 已婚 离异 丧偶'),
    education: named('小学 初中 高中 中专 大专 本科 硕士 博士'),
    accountnature: named('本地城镇 本地农村 外地城镇 外地农村 其它'),
    yesorno: named('否 是'),
  },
  categories: {
    26: positions,
    27: natures,
    32: named('固定期限 无固定期限 以完成一定工作任务为期限'),
  },
  systemCategories: { 31: nationalities },
} satisfies Lookups
