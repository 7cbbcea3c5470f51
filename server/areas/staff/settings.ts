/*
 * Answers the lists of staff settings that forms choose from. The rows come from fixed data;
 * `list` keeps those whose name matches `key`, cuts them to id and name, and pages the result. The
 * two calls about wage templates demand a right before they read anything.
 */
import { attendanceRules } from '../../data/employment'
import * as known from '../../data/staffSettings'
import { holds, paged, Refusal, type Ask } from '../../frame/company'
import type { LookupEntry } from '../../frame/lookups'

const names = (rows: LookupEntry[]) => rows.map(({ id, name }) => ({ id, name }))
const list = (rows: LookupEntry[]) => (ask: Ask) =>
  paged(names(rows.filter(({ name }) => holds(ask.text('key'), name))), ask)

export const settings = {
  'POST Sys/Roles/list': () => names(known.roles),
  'POST hr/setting/Attendance/List': list(attendanceRules),
  'POST hr/setting/salary/DailyWagesRule/List': list(known.dailyWageRules),
  'POST hr/setting/salary/WorkAgeRule/Select': list(known.workAgeRules),
  'POST hr/setting/salary/SocialSecurityScheme/List': list(known.socialSchemes),
  'POST hr/setting/salary/SubsidyScheme/List': list(known.subsidySchemes),
  'GET hr/setting/salary/Structure/FixedWage': () => known.wageItems,
  'POST HR/Setting/Salary/FixedWageTpl/list': (ask: Ask) => {
    ask.need('人事.薪酬设置.查看薪酬计划')
    return list(known.wageTemplates)(ask)
  },
  'GET HR/Setting/Salary/FixedWageTpl': (ask: Ask) => {
    ask.need('人事.薪酬设置.查看薪酬计划')
    const template = known.wageTemplates.find(({ id }) => id === ask.int('id'))
    if (!template) throw new Refusal('数据不存在')
    // Wages have no ids of their own: the first wage belongs to the first of `wageItems`, and so
    // on. Reordering `wageItems` would put the amounts under other headings.
    return { item: template.wages.map((wage, i) => ({ salarystructureid: known.wageItems[i].id, wage })) }
  },
}
