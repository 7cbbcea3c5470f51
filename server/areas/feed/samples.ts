/*
 * Answers sample tasks or directives for a demo company and none for another.
 */
import type { Ask, Company } from '../../frame/company'
import { sampleList } from '../../frame/samples'

export function samples(company: Company) {
  // Returns a function, so the dates are reckoned at each call; later texts count further days
  // back.
  const work =
    (...texts: string[]) =>
    () =>
      company.demo
        ? texts.map((remarks, i) => ({ id: i + 1, remarks, createddatetime: company.time(-i - 1, '09:30') }))
        : []
  const tasks = sampleList(
    '办公协同.任务',
    work('整理第二季度客户回访记录', '核对仓库盘点差异，周五前给出说明', '更新产品报价单'),
  )
  const directives = sampleList('办公协同.指令', work('本周五下班前完成办公区安全检查', '各部门提交下季度预算'))
  return {
    'POST OA/list': (ask: Ask) => (ask.text('modular') === 'task' ? tasks : directives)(ask),
  }
}
