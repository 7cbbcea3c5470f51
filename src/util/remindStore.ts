import { reactive, shallowRef, watch } from 'vue'
import { tabBadges } from '@/platform/pages'
import { setIconBadge } from '@/platform/push'
import { account } from './account'
import { latest } from './latest'
import { ajaxawait } from './request'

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
const noCounts = (): ModuleCounts => ({ ...each(() => 0), count: 0 })
const noTexts = () => each((): LatestRemind => ({ remarks: '', date: '' }))

/** Unread reminders by module, and the latest text of each. */
export const Remind = reactive({ Count: noCounts(), Data: noTexts() })
/** The service's announcements to all its users. */
export const message = shallowRef<BroadcastItem[]>([])

/** Above 99 a badge tells no number. */
export const badge = (count: number) => (count > 99 ? '...' : count > 0 ? String(count) : undefined)

function setTabBarCount(unread: number) {
  tabBadges[0] = badge(unread)
  void setIconBadge(unread)
}
watch(() => Remind.Count.count + message.value.length, setTabBarCount, { flush: 'sync' })

// what one user was told is not for the next one
watch(
  () => `${account.enterpriseid} ${account.id}`,
  () => {
    Object.assign(Remind, { Count: noCounts(), Data: noTexts() })
    message.value = []
  },
  { flush: 'sync' },
)

/** Ballots and the system's own reminders have no part in the total. */
const counted = ['fs', 'psi', 'crm', 'oa', 'hr', 'apv', 'fa'] as const

export interface CountAnswer {
  count: Partial<ModuleCounts>
  broadcast?: BroadcastItem[]
}
/** A count answer replaces all that is held; a reminder adds one, and is the latest of its module. */
export function updatePushMessage(news: CountAnswer | { data: RemindItem }) {
  if ('count' in news) {
    const now = each(() => 0)
    for (const module of modules) now[module] = Number(news.count[module]) || 0
    Remind.Count = { ...now, count: counted.reduce((sum, module) => sum + now[module], 0) }
    message.value = news.broadcast ?? []
    return
  }
  const { type, remarks, date } = news.data
  const module = moduleOf(Number(type))
  Remind.Count.count++
  if (!module) return
  Remind.Count[module]++
  Remind.Data[module] = { remarks, date }
}

type LatestEntry = LatestRemind & { type: number | string }
/** The latest of every module; one that isn't named has none. */
export function updateMessageData(entries: LatestEntry[]) {
  if (!Array.isArray(entries)) return
  const now = noTexts()
  for (const { type, remarks, date } of entries) {
    const module = Number.isFinite(Number(type)) ? moduleOf(Number(type)) : (type as RemindModule)
    if (module && module in now) now[module] = { remarks, date }
  }
  Remind.Data = now
}

const askCounts = latest(() => ajaxawait<CountAnswer>({ url: '/api/Remind/GetCount', method: 'get', quiet: true }))
const askTexts = latest(() =>
  ajaxawait<LatestEntry[]>({ url: '/api/Remind/GetRemindsModule', method: 'get', quiet: true }),
)
/** Both from the service; each is taken as it comes, and the first failure is the caller's to show. */
export async function initRemind() {
  await Promise.all([
    askCounts().then((answer) => answer && updatePushMessage(answer)),
    askTexts().then((answer) => answer && updateMessageData(answer)),
  ])
}
