/*
 * Builds the list of pages for the search once, at load, from its own rows and the shared
 * `feedLists` and `ownLists`. A change to those two therefore shows up in the applications menu as
 * well. Rights play no part until `getArr` is called, which filters the whole list anew each time,
 * so callers should call it again rather than keep an old result.
 */
import { shownRows } from '@/components/menus/menu'
import { feedLists, ownLists, tiles } from './applications'

/**
 * The four personal pages between the shared lists need this right, the same one that the rows of
 * `ownLists` name.
 */
const office = '办公协同.value'
/** The pages that a search finds, in the order of its results. */
const arr = [
  ...tiles(
    ['收入管理', 'fs/incomedaily/list/list', 'iconshouruguanli', '记账.收入管理.查看'],
    ['支出管理', 'fs/paydaily/list/list', 'iconzhichuguanli', '记账.支出管理.查看'],
    ['挂单列表', 'fs/draftbox/list/list', 'iconguadan', '记账.value'],
    ['收支科目管理', 'fs/billproject/list/list', 'icontubiao13', '记账.收支科目管理.查看'],
    ['账户转账', 'fs/billtransfer/list/list', 'iconzhnaghuzhuanzhang', '记账.账户转账.查看'],
    ['客户应收欠款', 'fs/receivable/list/list', 'iconswipe', '记账.客户应收.查看'],
    ['供应商应付欠款', 'fs/payable/list/list', 'iconqiankuan', '记账.供应商应付.查看'],
    ['资金流水', 'fs/fundsflow/list/list', 'iconqiandai1', '记账.资金流水.查看'],
    ['客户列表', 'fs/customer/list/list', 'iconkehu', '记账.客户.查看'],
    ['供应商管理', 'fs/supplier/list/list', 'icongongyingshangyingfu', '记账.供应商.查看'],
    ['结算账户', 'fs/account/list/list', 'iconshouzhiguanli', '记账.结算账户.查看'],
    ['参数设置', 'fs/billsetting/billsetting', 'iconshezhi', '记账.设置.参数设置'],
    ['记账简报', 'fs/briefreport/briefreport', 'icontoupiao', '记账.统计报表.记账简报'],
  ),
  ...feedLists,
  ...tiles(
    ['我的回执', 'oa/my/myreceipt/myreceipt', 'iconyuanquandagou', office],
    ['我的回复', 'oa/my/myreply/myreply', 'iconhuifu-copy', office],
    ['@提到我的', 'oa/my/myat/myat', 'iconaite', office],
    ['我的赞', 'oa/my/mypraise/mypraise', 'icontuijian', office],
  ),
  ...ownLists,
  ...tiles(
    ['审批', 'apv/index/index', 'iconshenpi', '人事审批管理.value|财务审批管理.value|其它审批管理.value'],
    ['打卡', 'hr/clockIn/clockIn', 'icondingwei', '考勤.我的.查看打卡'],
    ['工资条', 'hr/wage/list/list', 'iconziyuan1'],
  ),
]

/** Those that the user may open at present. */
export const getArr = () => shownRows(arr)
