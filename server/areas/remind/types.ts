/*
 * Builds one flat list of reminder types, numbering each group's names upward from its first id,
 * so that 待我审批 is 300 and 审批结果 301.
 */
import { named } from '../../frame/lookups'

const reminders: [from: number, names: string][] = [
  [1, '系统通知'],
  [100, '分享 报告 任务 指令 日程 公告 回复 点赞 @我'],
  [
    200,
    '客户提醒 线索提醒 合同提醒 商机提醒 公海提醒 客户转移 线索转移 合同转移 商机转移 公海分配 客户跟进 线索跟进 合同跟进 商机跟进',
  ],
  [300, '待我审批 审批结果 抄送给我 审批评论'],
  [400, '日常收入 日常支出 账户转账 客户应收 供应商应付 销售单 销售退货 进货单 进货退货'],
  [500, '完善档案 工资条'],
  [600, '收入管理 支出管理 账户转账 客户应收 供应商应付'],
]
export const remindTypes = reminders.flatMap(([from, names]) => named(names, from))
