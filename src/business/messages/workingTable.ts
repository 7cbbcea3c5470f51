import { orEmpty } from '@/util/empty'
import { ajaxawait, getQuietly } from '@/util/request'

/** A row of the user's own shortcuts: a group, or an application in one. */
export interface WorkingTableItem {
  id: number
  /** The group; 0 for a group itself. */
  pid: number
  name: string
  appurl: string | null
  appicon: string
  appbgcolor: string
}
export interface WorkingTableGroup extends WorkingTableItem {
  child: WorkingTableItem[]
}

const groupsOf = (rows: WorkingTableItem[]): WorkingTableGroup[] =>
  rows.filter(({ pid }) => !pid).map((group) => ({ ...group, child: rows.filter(({ pid }) => pid === group.id) }))

export async function getWorkingTable() {
  const rows = await ajaxawait<WorkingTableItem[]>({ url: '/api/sys/WorkingTable/List', quiet: true })
  return groupsOf(rows ?? []).filter(({ child }) => child.length)
}

/** An application that may be added to a group. */
export interface WorkingTableApp {
  module: string
  /** Names the application to the service. */
  permission: string | number
  name: string
  appicon: string
  appbgcolor: string
}
interface MenuList {
  modules: { value: string; name: string }[]
  list: WorkingTableApp[]
}
/** The group; none when the service knows no such. */
export async function getGroup(Id: string | number) {
  const url = '/api/sys/WorkingTable/GetMyWorkingTable'
  const rows = await getQuietly<WorkingTableItem[]>(url, { Id })
  return { group: groupsOf(rows ?? []).at(0) }
}
/** What could be added to a group, by module. */
export async function getApps() {
  const url = '/api/sys/WorkingTable/MenuList'
  const menu = await ajaxawait<MenuList>({ url, isload: true, quiet: true })
  const { modules, list } = orEmpty(menu, { modules: [], list: [] })
  return modules
    .map((module) => ({ ...module, apps: list.filter((app) => app.module === module.value) }))
    .filter(({ apps }) => apps.length)
}
