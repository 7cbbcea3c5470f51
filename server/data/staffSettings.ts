import { named } from '../frame/lookups'

/** What a staff record's ids point to. The same for every company here: they are kept on the desktop. */
export const positions = named(
  '总经理 部门经理 主管 专员 助理 实习生 会计 出纳 销售经理 销售代表 销售顾问 采购经理 仓库管理员 人事主管 行政专员 员工 负责人',
)
export const natures = named('全职 兼职 实习 劳务派遣')
export const nationalities = named('中国 新加坡 马来西亚 日本 韩国 美国 加拿大 其它')

/** What everybody in the company may do. */
export const commonRights = ['办公协同', '审批', '考勤.我的.查看打卡', '通讯录', '网盘', '投票.投票管理.查看']
export const roles = [
  { id: 1, name: '普通员工', rights: commonRights },
  { id: 2, name: '财务', rights: [...commonRights, '记账', '财务审批管理'] },
  { id: 3, name: '销售', rights: [...commonRights, '客户关系', '进销存.销售单'] },
  { id: 4, name: '采购仓储', rights: [...commonRights, '进销存'] },
  { id: 5, name: '人事行政', rights: [...commonRights, '人事', '考勤', '人事审批管理', '固定资产'] },
  { id: 6, name: '管理层', rights: [...commonRights, '记账', '进销存', '客户关系', '人事', '考勤', '固定资产'] },
]
export const moduleNames = ['办公协同', '记账', '进销存', '客户关系', '人事', '固定资产']

export const wageItems = named('基本工资 岗位工资')
/** The amounts stand in the order of the wage items. */
export const wageTemplates = [
  { id: 1, name: '专员', wages: [4200, 1300] },
  { id: 2, name: '主管', wages: [6000, 2200] },
  { id: 3, name: '经理', wages: [7500, 3500] },
  { id: 4, name: '总经理', wages: [12000, 6000] },
]
export const subsidySchemes = [
  { id: 1, name: '餐补', amount: 400 },
  { id: 2, name: '交通补贴', amount: 300 },
  { id: 3, name: '通讯补贴', amount: 100 },
  { id: 4, name: '住房补贴', amount: 800 },
]
export const dailyWageRules = named('按21.75天计薪 按实际工作日计薪')
export const workAgeRules = named('每满一年加50元')
export const socialSchemes = named('杭州五险一金 杭州五险')
