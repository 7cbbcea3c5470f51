import { reactive, shallowRef, watch } from 'vue'
import { tabBadges } from '@/platform/pages'
import { setIconBadge } from '@/platform/push'
import { account } from '@/util/session/account'
import { latest } from '@/util/latest'
import { checkPermission } from '@/util/session/permission'
import { getQuietly } from '@/util/request'

/** By the hundreds of their reminders' codes. */
const modules = ['sys', 'oa', 'crm', 'apv', 'psi', 'hr', 'fs', 'ballot', 'fa'] as const
export type RemindModule = (typeof modules)[number]
export const moduleOf = (code: number): RemindModule | undefined => modules[Math.max(0, Math.floor(code / 100))]

export interface RemindItem {
  id: number
  /** Its hundreds tell the module. */
  type: number
  /** The record that it is about; 0 means none. */
  relationid: number
  remarks: string
  isread?: boolean
  date: string
  createpersonid?: number
  createpersonname?: string
}
export type ModuleCounts = Record<RemindModule | 'count', number>
export interface LatestRemind {
  remarks: string
  date: string
}
export interface BroadcastItem {
  id: number
  title: string
  createddatetime: string
  remarks: string
  url: string
}

const each = <T>(value: () => T) => Object.fromEntries(modules.map((key) => [key, value()])) as Record<RemindModule, T>
const noTexts = () => each((): LatestRemind => ({ remarks: '', date: '' }))

/** Unread reminders by module, and the latest text of each. */
export const Remind = reactive({ Count: { ...each(() => 0), count: 0 }, Data: noTexts() })
/** The service's announcements to all its users. */
export const message = shallowRef<BroadcastItem[]>([])

/** Above 99 a badge tells no number. */
export const badge = (count: number) => (count > 99 ? '...' : count > 0 ? String(count) : undefined)

/** Ballots and the system's own reminders have no part in the total. */
const counted = ['fs', 'psi', 'crm', 'oa', 'hr', 'apv', 'fa'] as const
const sum = (counts: Record<RemindModule, number>, of: readonly RemindModule[]) =>
  of.reduce((total, module) => total + counts[module], 0)

/** Any one of a module's rights is enough. */
const rights: Partial<Record<RemindModule, string[]>> = {
  fs: ['记账'],
  psi: ['进销存'],
  crm: ['客户关系'],
  oa: ['办公协同'],
  hr: ['人事'],
  apv: ['人事审批管理', '财务审批管理', '其它审批管理', '审批'],
}
/** Whether the user is shown a module's reminders. The own payslip and staff record concern everybody. */
export function mayKnow(module: RemindModule) {
  if (module === 'hr' && (Remind.Count.hr || Remind.Data.hr.remarks)) return true
  return rights[module]?.some((root) => checkPermission(`${root}.value`)) ?? true
}

/** Sets the icon's badge even if the count is unchanged: it may still show that of an earlier run. */
function setTabBarCount() {
  // reminders that the user isn't shown could never be marked as read, so they don't count
  const hidden = counted.filter((module) => !mayKnow(module))
  const unread = Remind.Count.count - sum(Remind.Count, hidden) + message.value.length
  tabBadges[0] = badge(unread)
  void setIconBadge(unread)
}

export interface CountAnswer {
  count: Partial<ModuleCounts> | null
  broadcast?: BroadcastItem[]
}
/** Replaces all counts and announcements that are held. */
export function updatePushMessage({ count, broadcast }: CountAnswer) {
  const now = each(() => 0)
  for (const module of modules) now[module] = Number(count?.[module]) || 0
  Remind.Count = { ...now, count: sum(now, counted) }
  message.value = broadcast ?? []
  setTabBarCount()
}

/** Counts one more unread reminder, and keeps it as the latest of its module. */
export function addReminder({ type, remarks, date }: RemindItem) {
  const module = moduleOf(type)
  Remind.Count.count++
  if (module) {
    Remind.Count[module]++
    Remind.Data[module] = { remarks, date }
  }
  setTabBarCount()
}

// what one user was told is not for the next one
watch(
  () => `${account.enterpriseid} ${account.id}`,
  () => {
    Remind.Data = noTexts()
    updatePushMessage({ count: {} })
  },
  { flush: 'sync' },
)

type LatestEntry = LatestRemind & { type: number | string }
/** The latest of every module; one that isn't named has none. */
export function updateMessageData(entries: LatestEntry[]) {
  if (!Array.isArray(entries)) return
  const now = noTexts()
  for (const { type, remarks, date } of entries) {
    const module = Number.isFinite(Number(type)) ? moduleOf(Number(type)) : (type as RemindModule)
    if (module && module in now) now[module] = { remarks: remarks ?? '', date: date ?? '' }
  }
  Remind.Data = now
}

const askCounts = latest(() => getQuietly<CountAnswer>('/api/Remind/GetCount'))
const askTexts = latest(() => getQuietly<LatestEntry[]>('/api/Remind/GetRemindsModule'))
/** Both from the service; each is taken as it comes, and the first failure is the caller's to show. */
export async function initRemind() {
  await Promise.all([
    askCounts().then((answer) => answer && updatePushMessage(answer)),
    askTexts().then((answer) => answer && updateMessageData(answer)),
  ])
}
