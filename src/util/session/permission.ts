import { account, type ModuleCode, type PermissionNode } from './account'

/** The roots of the permission tree. Most belong to a module, which the enterprise can switch off. */
const roots: [root: string, module?: ModuleCode][] = [
  ['记账', 'fs'],
  ['进销存', 'psi'],
  ['客户关系', 'crm'],
  ['办公协同', 'oa'],
  ['人事', 'hr'],
  ['财务审批管理', 'apv'],
  ['人事审批管理', 'apv'],
  ['其它审批管理', 'apv'],
  ['审批', 'apv'],
  ['投票', 'ballot'],
  ['固定资产', 'fa'],
  ['通讯录'],
  ['网盘', 'cloudstorage'],
  ['管理中心'],
  ['考勤'],
]

type Node = PermissionNode[string]
const valueOf = (node: Node) => (typeof node === 'object' ? node?.value : node)
const tree = (): PermissionNode => account.permission?.sys ?? {}

/** Whether the module of a right is switched on. Its root is found by the id, because several roots may share one. */
function checkModule(key: string) {
  const value = valueOf(tree()[key.split('.')[0]])
  if (value === undefined || value === null) return false
  if (value === '') return true
  const root = roots.find(([name]) => valueOf(tree()[name]) === value)
  return !!root && (!root[1] || !!account.module?.[root[1]])
}

/** The service's id of a right. 0 if the tree doesn't have it. */
export function permissionId(key: string) {
  const node = key.split('.').reduce<Node>((at, name) => (typeof at === 'object' ? at?.[name] : undefined), tree())
  return Number(valueOf(node)) || 0
}

/** Whether the user has a right, such as "记账.收入管理.查看". "记账.value" is the right to the whole of "记账". */
export function checkPermission(key?: string): boolean {
  if (!key) return true
  if (!checkModule(key)) return false
  // administrators may do everything, so a misspelt right would go unnoticed
  if (import.meta.env.DEV && account.isadmin && !permissionId(key)) console.error(`No right is called ${key}`)
  if (account.isadmin) return true
  const id = permissionId(key)
  return !!id && (account.permission?.operation ?? '').split(',').includes(String(id))
}
