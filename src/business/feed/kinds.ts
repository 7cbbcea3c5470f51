import type { GlyphName } from '@/components/display/glyphs'

export type Modular = 'share' | 'report' | 'task' | 'directive' | 'schedules' | 'announce'
export interface FeedKind {
  modular: Modular
  label: string
  icon: GlyphName
  /** The pages with its list and its form. */
  page: string
  create: string
  right: string
  createRight: string
  /** The entries of the work tab's filter by what the user has to do with an item. Their positions are sent. */
  searchtypes: string[]
  /** The same entries as tabs of the kind's own list. */
  tabs: string[]
  /** The states in the filter. Their positions are sent. */
  exestates: string[]
  /** It can be shared as a picture. */
  poster?: boolean
}

function kind(
  modular: Modular,
  label: string,
  folder: string,
  own: Pick<FeedKind, 'icon'> & Partial<FeedKind>,
): FeedKind {
  return {
    modular,
    label,
    page: `/pages/oa/list/${folder}/${folder}`,
    create: `/pages/oa/create/${folder}/${folder}`,
    right: `办公协同.${label}.查看`,
    createRight: `办公协同.${label}.新建`,
    searchtypes: [],
    tabs: [],
    exestates: [],
    ...own,
  }
}
const receiptTabs = ['全部', '我发出的', '我收到的', '待我回执的']
const receiptStates = ['全部', '未回执', '已回执']
const workStates = ['全部', '执行中', '已完成', '已取消']

/** In the order of the menu and the hub. */
export const kinds: Record<Modular, FeedKind> = {
  share: kind('share', '分享', 'share', {
    icon: 'iconfenxiang',
    searchtypes: ['全部', '我发出的分享', '我收到的分享', '待我回执的分享'],
    tabs: receiptTabs,
    exestates: receiptStates,
    poster: true,
  }),
  report: kind('report', '报告', 'report', {
    icon: 'iconshouzhikemu1',
    searchtypes: ['全部', '我发出的报告', '我收到的报告', '待我点评的报告'],
    tabs: ['全部', '我发出的', '我收到的', '待我点评的'],
    exestates: ['全部', '未点评', '已点评'],
  }),
  task: kind('task', '任务', 'task', {
    icon: 'iconrenwu1',
    searchtypes: ['全部', '我发出的任务', '我执行的任务', '待我执行的任务', '待我点评的任务'],
    tabs: ['全部', '我发出的', '我执行的', '待我执行中的', '待我点评的'],
    exestates: workStates,
    poster: true,
  }),
  directive: kind('directive', '指令', 'directive', {
    icon: 'iconzhiling',
    searchtypes: ['全部', '我发出的指令', '我收到的指令', '我执行中的指令', '待我点评的指令'],
    tabs: ['全部', '我发出的', '我收到的', '待我执行中的', '待我点评的'],
    exestates: workStates,
  }),
  schedules: kind('schedules', '日程', 'schedule', {
    icon: 'iconricheng',
    searchtypes: ['全部', '未开始', '已开始'],
  }),
  announce: kind('announce', '公告', 'announce', {
    icon: 'icongonggao',
    searchtypes: ['全部', '我发出的公告', '我收到的公告', '待我回执的公告'],
    tabs: receiptTabs,
    exestates: receiptStates,
    poster: true,
  }),
}

export const isWork = (modular?: string) => modular === 'task' || modular === 'directive'
export const asksReceipt = (modular?: string) => modular === 'share' || modular === 'announce'

/** The words for a report's own period, and for the next one. */
export const periodWords = (reporttype: string) =>
  ({ 日报告: ['今日', '明日'], 周报告: ['本周', '下周'] })[reporttype] ?? ['本月', '下月']
