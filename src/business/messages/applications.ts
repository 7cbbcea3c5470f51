/*
 * Holds the menu of applications as fixed data and cuts it down to what the user may open. `tiles`
 * turns short tuples into menu rows, which are built once at load and grouped into sections. The
 * rights are checked later, at each call of `shownSections`: first the section's own right, then
 * those of its rows. The result consists of new section objects, so the fixed list stays complete
 * for the next call. `feedLists` and `ownLists` are separate constants because the search menu
 * puts the same row objects into its own list.
 */
import type { GlyphName } from '@/components/display/glyphs'
import { mayUse, shownRows, type MenuGroup, type MenuRow } from '@/components/menus/menu'

/**
 * The order of the parts matters, since three of the four are plain texts and the compiler
 * wouldn't notice if two were swapped. `page` has no leading slash and no "/pages/", but may carry
 * a query. `right` is left out where a row names no right of its own, as for "工资条" and the rows of
 * "投票", whose section has one instead.
 */
type Tile = [name: string, page: string, icon: GlyphName, right?: string]
/**
 * The prefix is added here, so "ballot/Index?type=1" becomes "/pages/ballot/Index?type=1". A path
 * that already began with "/pages/" would get it twice. An omitted right arrives as undefined and
 * is passed on so. The order of the arguments is the order of the rows.
 */
export const tiles = (...rows: Tile[]): MenuRow[] =>
  rows.map(([name, page, icon, right]) => ({ name, page: `/pages/${page}`, icon, right }))

/** The lists of the work feed, for everybody's own page and the search, too. */
export const feedLists = tiles(
  ['分享', 'oa/list/share/share', 'iconfenxiang', '办公协同.分享.查看'],
  ['报告', 'oa/list/report/report', 'iconshouzhikemu1', '办公协同.报告.查看'],
  ['任务', 'oa/list/task/task', 'iconrenwu1', '办公协同.任务.查看'],
  ['指令', 'oa/list/directive/directive', 'iconzhiling', '办公协同.指令.查看'],
  ['日程', 'oa/list/schedule/schedule', 'iconricheng', '办公协同.日程.查看'],
  ['公告', 'oa/list/announce/announce', 'icongonggao', '办公协同.公告.查看'],
)
/**
 * These follow the feed lists in the section "OA·办公协同", but are kept apart from them because the
 * search puts other personal pages between the two. Both rows need just the general right of the
 * module, not one for viewing a certain list.
 */
export const ownLists = tiles(
  ['我的收藏', 'oa/my/mycollect/mycollect', 'iconyishoucang', '办公协同.value'],
  ['我的关注', 'oa/my/myfollow/myfollow', 'iconguanzhu1', '办公协同.value'],
)

/**
 * The rows come from `MenuGroup`. Unlike the pages of `tiles`, `more` is written out in full with
 * "/pages/", as nothing here adds it. The section "其他" has neither `right` nor `more`, because its
 * rows belong to different modules and name their own rights.
 */
interface Section extends MenuGroup {
  name: string
  /** The right that is needed for the whole section. */
  right?: string
  /** The module's own menu. */
  more?: string
}
/** The sections of the page "应用". */
const sections: Section[] = [
  {
    name: 'FS·记账',
    right: '记账.value',
    more: '/pages/fs/fsNavIndex/fsNavIndex',
    rows: tiles(
      ['记账简报', 'fs/briefreport/briefreport', 'icontoupiao', '记账.统计报表.记账简报'],
      ['收入管理', 'fs/incomedaily/list/list', 'iconshouruguanli', '记账.收入管理.查看'],
      ['支出管理', 'fs/paydaily/list/list', 'iconzhichuguanli', '记账.支出管理.查看'],
      ['账户转账', 'fs/billtransfer/list/list', 'iconzhnaghuzhuanzhang', '记账.账户转账.查看'],
      ['客户应收', 'fs/receivable/list/list', 'iconswipe', '记账.客户应收.查看'],
      ['供应商应付', 'fs/payable/list/list', 'iconqiankuan', '记账.供应商应付.查看'],
      ['资金流水', 'fs/fundsflow/list/list', 'iconqiandai1', '记账.资金流水.查看'],
      ['供应商管理', 'fs/supplier/list/list', 'icongongyingshangyingfu', '记账.供应商.查看'],
    ),
  },
  {
    name: 'PSI·进销存',
    right: '进销存.value',
    more: '/pages/psi/psiNavIndex/psiNavIndex',
    rows: tiles(
      ['进销存简报', 'psi/index/index', 'icontoupiao', '进销存.统计报表.进销存简报'],
      ['销售单', 'psi/sales/list/list', 'iconxiaoshoudan', '进销存.销售单.查看'],
      ['销售退货', 'psi/salesReturn/list/list', 'icontuihuodan', '进销存.销售退货.查看'],
      ['进货单', 'psi/stock/list/list', 'iconjinhuodan', '进销存.进货单.查看'],
      ['进货退货', 'psi/stockReturn/list/list', 'iconjinhuotuihuo', '进销存.进货退货.查看'],
      ['账户转账', 'psi/billtransfer/list/list', 'iconzhnaghuzhuanzhang', '进销存.账户转账.查看'],
      ['客户应收', 'psi/receivable/list/list', 'iconswipe', '进销存.客户应收.查看'],
      ['供应商应付', 'psi/payable/list/list', 'iconqiankuan', '进销存.供应商应付.查看'],
    ),
  },
  {
    name: 'CRM·客户管理',
    right: '客户关系.value',
    more: '/pages/crm/crmNavIndex/crmNavIndex',
    rows: tiles(
      ['客户简报', 'crm/index/index', 'iconicon-test', '客户关系.设置.统计报表'],
      ['客户列表', 'crm/customer/list/list', 'iconkehu', '客户关系.客户.查看'],
      ['公海客户', 'crm/sea/list/list', 'iconkehugonghai', '客户关系.客户公海.查看'],
      ['联系人', 'crm/contacts/list/list', 'iconlianxiren', '客户关系.联系人.查看'],
      ['线索', 'crm/clue/list/list', 'iconxiansuo', '客户关系.线索.查看'],
      ['商机', 'crm/opportunity/list/list', 'iconshangji', '客户关系.商机.查看'],
      ['合同', 'crm/contract/list/list', 'iconhetong', '客户关系.合同.查看'],
      ['跟进', 'crm/follow/list/list', 'icongenjin', '客户关系.跟进记录.value'],
    ),
  },
  {
    name: 'OA·办公协同',
    right: '办公协同.value',
    more: '/pages/oa/oaNavIndex/oaNavIndex',
    rows: [...feedLists, ...ownLists],
  },
  {
    name: 'HR·人事管理',
    right: '人事.value',
    more: '/pages/hr/hrNavIndex/hrNavIndex',
    rows: tiles(
      ['员工档案', 'hr/staff/list/list', 'iconrenwu', '人事.员工档案.查看'],
      ['薪酬福利', 'hr/staffManage/salaryBenefits/list/list', 'iconzhanghuzhuangzhang', '人事.薪酬福利.查看'],
      ['社保公积金', 'hr/staffManage/accumulationFund/list/list', 'iconxiaoshoubaobiao', '人事.社保公积金.查看'],
      ['电子合同', 'hr/staffContract/index/index', 'iconhetong', '人事.电子合同.查看'],
    ),
  },
  {
    name: '投票',
    right: '投票.投票管理.查看',
    more: '/pages/ballot/ballotNavIndex/ballotNavIndex',
    rows: tiles(
      ['全部投票', 'ballot/Index', 'icontoupiao'],
      ['我发起的投票', 'ballot/Index?type=1', 'iconzhiling'],
      ['待我投票', 'ballot/Index?type=2', 'icondaitoupiao'],
      ['我投的票', 'ballot/Index?type=3', 'iconrenwu1'],
    ),
  },
  {
    name: '其他',
    rows: tiles(
      ['网盘', 'sys/netDisk/files/files', 'iconwangpan', '网盘.网盘管理.value'],
      ['备忘录', 'sys/memoRandum/list/list', 'iconbeiwanglu', '办公协同.备忘录.查看'],
      ['审批', 'apv/index/index', 'iconshenpi', '人事审批管理.value|财务审批管理.value|其它审批管理.value|审批.value'],
      ['打卡', 'hr/clockIn/clockIn', 'icondingwei', '考勤.我的.查看打卡'],
      ['工资条', 'hr/wage/list/list', 'iconziyuan1'],
      ['出勤分析', 'hr/attendanceAnalysis/index', 'iconchuqin', '考勤.我的.出勤分析'],
    ),
  },
]

/** A section is shown even if it has no tiles: its heading leads to the module's menu. */
export const shownSections = () =>
  sections.filter(({ right }) => mayUse(right)).map((section) => ({ ...section, rows: shownRows(section.rows) }))
