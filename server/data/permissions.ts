import type { Person } from '../frame/company'

/** The rights that the app asks for: module, function, operations. */
const rights: Record<string, Record<string, string>> = {
  记账: {
    '收入管理 支出管理': '查看 新建 编辑 审核 驳回 作废',
    '账户转账 客户应收 供应商应付': '查看 新建 审核 驳回 作废',
    '客户 供应商': '查看 新建 编辑 删除',
    '收支科目管理 结算账户': '查看 新建 编辑',
    '资金流水 客户账单 供应商账单': '查看',
    统计报表: '记账简报',
    设置: '参数设置',
  },
  进销存: {
    '销售单 销售退货 进货单 进货退货': '查看 新建 编辑 审核 驳回 作废',
    '日常收入 日常支出 客户应收 供应商应付 账户转账': '查看 新建 审核 驳回 作废',
    库存调拨: '查看 新建 审核 驳回',
    库存盘点: '查看 新建',
    '商品信息 仓库信息 供应商': '查看 新建 编辑 删除',
    '商品分类 收支科目 结算账户': '查看 新建 编辑',
    客户: '查看 新建',
    '商品查询 库存查询 库存预警 资金流水 客户账单 供应商账单': '查看',
    统计报表: '进销存简报',
    设置: '参数设置',
  },
  客户关系: {
    客户: '查看 新建 编辑 删除 合并客户 转移客户给他人 转移至客户公海',
    线索: '查看 新建 编辑 删除 转成客户 转移线索给他人',
    商机: '查看 新建 编辑 删除 转移商机给他人',
    合同: '查看 新建 编辑 删除 生成销售单 转移合同给他人',
    联系人: '查看 新建 编辑 删除',
    客户公海: '查看 领取',
    '公海管理 跟进记录': '新建 删除',
    设置: '统计报表',
  },
  办公协同: { '分享 报告 任务 指令 日程 公告': '查看 新建', 备忘录: '查看 新建 编辑 删除' },
  人事: {
    员工档案: '查看 新建 编辑 批量新建 员工返聘 解绑手机设备',
    薪酬福利: '查看 管理',
    薪酬设置: '查看薪酬计划',
    '电子合同 社保公积金': '查看',
  },
  审批: { 我的: '查看待我审批 查看我的申请 查看抄送给我' },
  财务审批管理: {},
  人事审批管理: {},
  其它审批管理: {},
  固定资产: {
    '资产入库 资产调拨 清理报废 维保信息变更': '查看 新建 编辑 审核 驳回',
    领用退库: '查看 新建 编辑 审核 驳回 退库',
    借用归还: '查看 新建 编辑 审核 驳回 归还',
    维修信息登记: '查看 新建 编辑 审核 驳回 完成',
    盘点管理: '查看 新建',
  },
  投票: { 投票管理: '查看 新建 编辑 删除' },
  通讯录: {},
  网盘: { 网盘管理: '' },
  管理中心: { 结算账户: '删除' },
  考勤: { 我的: '查看打卡 出勤分析' },
}

const words = (text: string) => text.split(' ').filter(Boolean)
let lastId = 100
interface Node {
  [name: string]: Node | number
}
/** The tree as the session carries it: a node's own id under `value`, an operation's as a bare number. */
export const permissionTree: Node = Object.fromEntries(
  Object.entries(rights).map(([module, functions]) => [
    module,
    {
      value: ++lastId,
      ...Object.fromEntries(
        Object.entries(functions).flatMap(([names, operations]) =>
          words(names).map((name) => [
            name,
            { value: ++lastId, ...Object.fromEntries(words(operations).map((operation) => [operation, ++lastId])) },
          ]),
        ),
      ),
    },
  ]),
)

/** The ids of a right, of all below it, and of the nodes above it: "记账" grants the module, "记账.收入管理.查看" one operation. */
export function idsOf(right: string): number[] {
  const above: number[] = []
  let node: Node | number = permissionTree
  for (const name of right.split('.')) {
    if (typeof node === 'number' || !(name in node)) throw new Error(`no right is called ${right}`)
    node = node[name]
    if (typeof node !== 'number') above.push(node.value as number)
  }
  const below = (at: Node | number): number[] => (typeof at === 'number' ? [at] : Object.values(at).flatMap(below))
  return [...above, ...below(node)]
}

/** Administrators hold every right. */
export const holdsRight = ({ isadmin, rights }: Pick<Person, 'isadmin' | 'rights'>, id: number) =>
  isadmin || rights.some((own) => idsOf(own).includes(id))
