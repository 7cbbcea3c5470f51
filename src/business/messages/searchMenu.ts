import type { GlyphName } from '@/components/display/glyphs'
import { shownRows, type MenuRow } from '@/components/page/menu'

const office = '办公协同.value'
const rows: [name: string, url: string, icon: GlyphName, permission: string][] = [
  ['收入管理', '/pages/fs/incomedaily/list/list', 'iconshouruguanli', '记账.收入管理.查看'],
  ['支出管理', '/pages/fs/paydaily/list/list', 'iconzhichuguanli', '记账.支出管理.查看'],
  ['挂单列表', '/pages/fs/draftbox/list/list', 'iconguadan', '记账.value'],
  ['收支科目管理', '/pages/fs/billproject/list/list', 'icontubiao13', '记账.收支科目管理.查看'],
  ['账户转账', '/pages/fs/billtransfer/list/list', 'iconzhnaghuzhuanzhang', '记账.账户转账.查看'],
  ['客户应收欠款', '/pages/fs/receivable/list/list', 'iconswipe', '记账.客户应收.查看'],
  ['供应商应付欠款', '/pages/fs/payable/list/list', 'iconqiankuan', '记账.供应商应付.查看'],
  ['资金流水', '/pages/fs/fundsflow/list/list', 'iconqiandai1', '记账.资金流水.查看'],
  ['客户列表', '/pages/fs/customer/list/list', 'iconkehu', '记账.客户.查看'],
  ['供应商管理', '/pages/fs/supplier/list/list', 'icongongyingshangyingfu', '记账.供应商.查看'],
  ['结算账户', '/pages/fs/account/list/list', 'iconshouzhiguanli', '记账.结算账户.查看'],
  ['参数设置', '/pages/fs/billsetting/billsetting', 'iconshezhi', '记账.设置.参数设置'],
  ['记账简报', '/pages/fs/briefreport/briefreport', 'icontoupiao', '记账.统计报表.记账简报'],
  ['分享', '/pages/oa/list/share/share', 'iconfenxiang', '办公协同.分享.查看'],
  ['报告', '/pages/oa/list/report/report', 'iconshouzhikemu1', '办公协同.报告.查看'],
  ['任务', '/pages/oa/list/task/task', 'iconrenwu1', '办公协同.任务.查看'],
  ['指令', '/pages/oa/list/directive/directive', 'iconzhiling', '办公协同.指令.查看'],
  ['日程', '/pages/oa/list/schedule/schedule', 'iconricheng', '办公协同.日程.查看'],
  ['公告', '/pages/oa/list/announce/announce', 'icongonggao', '办公协同.公告.查看'],
  ['我的回执', '/pages/oa/my/myreceipt/myreceipt', 'iconyuanquandagou', office],
  ['我的回复', '/pages/oa/my/myreply/myreply', 'iconhuifu-copy', office],
  ['@提到我的', '/pages/oa/my/myat/myat', 'iconaite', office],
  ['我的赞', '/pages/oa/my/mypraise/mypraise', 'icontuijian', office],
  ['我的收藏', '/pages/oa/my/mycollect/mycollect', 'iconyishoucang', office],
  ['我的关注', '/pages/oa/my/myfollow/myfollow', 'iconguanzhu1', office],
  ['审批', '/pages/apv/index/index', 'iconshenpi', '人事审批管理.value|财务审批管理.value|其它审批管理.value'],
  ['打卡', '/pages/hr/clockIn/clockIn', 'icondingwei', '考勤.我的.查看打卡'],
  ['工资条', '/pages/hr/wage/list/list', 'iconziyuan1', ''],
]
/** The pages that a search finds, in the order of its results. */
const arr = rows.map(([name, page, icon, right]): MenuRow => ({ name, page, icon, right }))

/** Those that the user may open at present. */
export const getArr = () => shownRows(arr)
