import { orEmpty } from '@/util/empty'
import { ajaxawait, getQuietly } from '@/util/request'

/** One of the user's shortcuts, or a group of them. */
export interface WorkingTableItem {
  id: number
  /** The id of its group. 0 if it is a group itself. */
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
  /** The service's id of the application. */
  permission: string | number
  name: string
  appicon: string
  appbgcolor: string
}
interface MenuList {
  modules: { value: string; name: string }[]
  list: WorkingTableApp[]
}
/** Reads a group. Gives undefined if there is none. */
export async function getGroup(Id: string | number) {
  const url = '/api/sys/WorkingTable/GetMyWorkingTable'
  const rows = await getQuietly<WorkingTableItem[]>(url, { Id })
  return { group: groupsOf(rows ?? []).at(0) }
}
/** The applications that can be added to a group, by module. */
export async function getApps() {
  const url = '/api/sys/WorkingTable/MenuList'
  const menu = await ajaxawait<MenuList>({ url, isload: true, quiet: true })
  const { modules, list } = orEmpty(menu, { modules: [], list: [] })
  return modules
    .map((module) => ({ ...module, apps: list.filter((app) => app.module === module.value) }))
    .filter(({ apps }) => apps.length)
}
