/*
 * Keeps the shortcuts of each user as rows of one table, where groups have app 0 and shortcuts
 * name their group in pid. The routes reach existing rows through own, which fills in the default
 * groups when a user has none and hides applications the user has no right to. The fixed list of
 * applications supplies the page, icon and right, so a row stores just the position and a name.
 */
import { Refusal, type Ask, type MakeArea, type Person, type Row } from '../../frame/company'

interface Entry extends Row {
  staffid: number
  pid: number
  name: string
  /** The application's position in the list below, from 1; 0 for a group. */
  app: number
}
const modules = [
  { value: 'fs', name: '记账' },
  { value: 'psi', name: '进销存' },
  { value: 'crm', name: '客户关系' },
  { value: 'oa', name: '办公协同' },
  { value: 'hr', name: '人事' },
  { value: 'fa', name: '固定资产' },
]
/**
 * Ids are positions counted from 1, and stored rows refer to them. Inserting or moving an entry
 * would make existing shortcuts open another application, so new ones belong at the end.
 */
const apps = (
  [
    ['fs', '收入管理', 'fs/incomedaily/list/list', 'iconshouruguanli', 'green', '记账.收入管理.查看'],
    ['fs', '支出管理', 'fs/paydaily/list/list', 'iconzhichuguanli', 'red', '记账.支出管理.查看'],
    ['fs', '账户转账', 'fs/billtransfer/list/list', 'iconzhnaghuzhuanzhang', 'teal', '记账.账户转账.查看'],
    ['fs', '客户应收', 'fs/receivable/list/list', 'iconswipe', 'orange', '记账.客户应收.查看'],
    ['fs', '记账简报', 'fs/briefreport/briefreport', 'icontoupiao', 'blue', '记账.统计报表.记账简报'],
    ['psi', '销售单', 'psi/sales/list/list', 'iconxiaoshoudan', 'green', '进销存.销售单.查看'],
    ['psi', '进货单', 'psi/stock/list/list', 'iconjinhuodan', 'blue', '进销存.进货单.查看'],
    ['psi', '库存查询', 'psi/InventorySearch/list/list', 'iconcangku', 'teal', '进销存.库存查询.查看'],
    ['crm', '客户列表', 'crm/customer/list/list', 'iconkehu', 'blue', '客户关系.客户.查看'],
    ['crm', '线索', 'crm/clue/list/list', 'iconxiansuo', 'yellow', '客户关系.线索.查看'],
    ['crm', '商机', 'crm/opportunity/list/list', 'iconshangji', 'red', '客户关系.商机.查看'],
    ['oa', '任务', 'oa/list/task/task', 'iconrenwu1', 'orange', '办公协同.任务.查看'],
    ['oa', '日程', 'oa/list/schedule/schedule', 'iconricheng', 'purple', '办公协同.日程.查看'],
    ['oa', '备忘录', 'sys/memoRandum/list/list', 'iconbeiwanglu', 'yellow', '办公协同.备忘录.查看'],
    ['hr', '打卡', 'hr/clockIn/clockIn', 'icondingwei', 'teal', '考勤.我的.查看打卡'],
    ['hr', '员工档案', 'hr/staff/list/list', 'iconrenwu', 'purple', '人事.员工档案.查看'],
    ['fa', '固定资产', 'fa/faNavIndex/faNavIndex', 'iconcangkupandian', 'purple', '固定资产.value'],
  ] as const
).map(([module, name, page, appicon, colour, right], i) => ({
  id: i + 1,
  module,
  name,
  appurl: `/pages/${page}`,
  appicon,
  appbgcolor: `bg-${colour}`,
  right,
}))
/**
 * The names must match those in apps exactly, as the seeding below looks them up without a
 * fallback.
 */
const groups: Record<string, string[]> = {
  常用应用: ['打卡', '任务', '收入管理', '支出管理', '备忘录', '客户列表'],
  销售: ['销售单', '线索', '商机'],
  行政: ['固定资产', '员工档案'],
}

/** Each user's own shortcuts, in groups. */
const workingTable: MakeArea = (company) => {
  const table = company.table<Entry>()
  const may = (me: Person, app: (typeof apps)[number]) => company.may(me, app.right)

  // Gives the rows that a user may see. It can also add rows, so even a plain listing may write to
  // the table.
  function own(me: Person) {
    // The test is for having no rows at all, so a user who deletes the last one gets the default
    // groups again.
    if (!table.rows.some(({ staffid }) => staffid === me.id))
      for (const [name, inside] of Object.entries(groups)) {
        // The group is added first because its shortcuts need its id as their pid.
        const { id: pid } = table.add({ staffid: me.id, pid: 0, name, app: 0 })
        // Shortcuts are added without looking at rights. They stay hidden below and appear once
        // the right is granted.
        for (const name of inside)
          table.add({ staffid: me.id, pid, name, app: apps.find((app) => app.name === name)!.id })
      }
    // Groups have app 0 and pass without a right, which also keeps them from being looked up at
    // index -1.
    return table.rows.filter(({ staffid, app }) => staffid === me.id && (!app || may(me, apps[app - 1])))
  }
  const shown = ({ id, pid, name, app }: Entry) => {
    // For a group the lookup finds nothing, and the page, icon and colour become empty strings.
    const { appurl = '', appicon = '', appbgcolor = '' } = apps[app - 1] ?? {}
    return { id, pid, name, appurl, appicon, appbgcolor }
  }
  // Looking through own means that another user's row and a shortcut without its right are refused
  // just like an id that does not exist.
  function ownRow({ me }: Ask, id: number) {
    const row = own(me).find((row) => row.id === id)
    if (!row) throw new Refusal('数据不存在')
    return row
  }

  return {
    routes: {
      'POST sys/WorkingTable/List': ({ me }) => own(me).map(shown),
      'GET sys/WorkingTable/GetMyWorkingTable': (ask) => {
        // The answer starts with the group itself, followed by its visible shortcuts in table
        // order.
        const group = ownRow(ask, ask.int('id'))
        return [group, ...own(ask.me).filter(({ pid }) => pid === group.id)].map(shown)
      },
      'POST sys/WorkingTable/MenuList': ({ me }) => ({
        modules,
        list: apps.filter((app) => may(me, app)).map(({ id, right: _, ...app }) => ({ ...app, permission: id })),
      }),
      'POST sys/WorkingTable/workingTableAdd': (ask) => {
        const group = ownRow(ask, ask.int('pid'))
        const app = apps.find(({ id }) => id === ask.int('id'))
        // An unknown application and one without the right get the same refusal.
        if (!app || !may(ask.me, app)) throw new Refusal('没有权限')
        // The same application may stand in several groups, but not twice in one.
        if (own(ask.me).some((row) => row.pid === group.id && row.app === app.id)) throw new Refusal('该应用已添加')
        table.add({ staffid: ask.me.id, pid: group.id, name: app.name, app: app.id })
      },
      'POST sys/WorkingTable/workingTableDelete': (ask) => table.remove([ownRow(ask, ask.int('id')).id]),
      'POST sys/WorkingTable/dragSort': (ask) => {
        // All ids are checked before anything moves, so one foreign id leaves the order untouched.
        const moved = ask.ids('ids').map((id) => ownRow(ask, id))
        // The moved rows go to the end in the order asked: rows 1, 2, 3, 4 with ids 3, 2 become 1,
        // 4, 3, 2. Other users' rows keep their order among themselves, and the array stays the
        // same object.
        table.rows.splice(0, table.rows.length, ...table.rows.filter((row) => !moved.includes(row)), ...moved)
      },
    },
  }
}
export default workingTable
