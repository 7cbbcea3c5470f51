import { reactive, shallowRef, watch } from 'vue'
import { owner } from '@/platform/owner'
import { tabBadges } from '@/platform/pages'
import { clearNotifications, setIconBadge } from '@/platform/push'
import { latest } from '@/util/latest'
import { getQuietly } from '@/util/request'

/** The order matters: reminders of the first module have codes below 100, those of the second below 200, and so on. */
const modules = ['sys', 'oa', 'crm', 'apv', 'psi', 'hr', 'fs', 'ballot', 'fa'] as const
export type RemindModule = (typeof modules)[number]
export const moduleOf = (code: number): RemindModule | undefined => modules[Math.max(0, Math.floor(code / 100))]

export interface RemindItem {
  id: number
  /** The code of what has happened. Its hundreds stand for the module. */
  type: number
  /** The id of the record that it is about, or 0. */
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

/** The number of unread reminders in each module, and its latest reminder. */
export const Remind = reactive({ Count: { ...each(() => 0), count: 0 }, Data: noTexts() })
/** The announcements of the service to all its users. */
export const message = shallowRef<BroadcastItem[]>([])

/** The text of a badge, which has no room for more than 99. */
export const badge = (count: number) => (count > 99 ? '...' : count > 0 ? String(count) : undefined)

/** The modules whose reminders count for the total. */
const counted = ['fs', 'psi', 'crm', 'oa', 'hr', 'apv', 'fa'] as const

/** Sets the badges of the tab and of the app's icon. The icon may still show the count of the last start. */
function setTabBarCount() {
  const unread = Remind.Count.count + message.value.length
  tabBadges[0] = badge(unread)
  void setIconBadge(unread)
}

export interface CountAnswer {
  count: Partial<ModuleCounts> | null
  broadcast?: BroadcastItem[]
}
/** Takes over the counts and the announcements of the service. */
export function updatePushMessage({ count, broadcast }: CountAnswer) {
  const now = each(() => 0)
  for (const module of modules) now[module] = Number(count?.[module]) || 0
  Remind.Count = { ...now, count: counted.reduce((total, module) => total + now[module], 0) }
  message.value = broadcast ?? []
  setTabBarCount()
}

/** Adds a new reminder to the counts, and shows it as the latest of its module. */
export function addReminder({ type, remarks, date }: RemindItem) {
  const module = moduleOf(type)
  Remind.Count.count++
  if (module) {
    Remind.Count[module]++
    Remind.Data[module] = { remarks, date }
  }
  setTabBarCount()
}

// the next user must not see the reminders of the last one
watch(
  owner,
  (_, before) => {
    if (before) void clearNotifications()
    Remind.Data = noTexts()
    updatePushMessage({ count: {} })
  },
  { flush: 'sync' },
)

type LatestEntry = LatestRemind & { type: number | string }
/** Takes over the latest reminders. A module that isn't among them has none. */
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
/** Reads the counts and the latest reminders. The caller shows a failure. */
export async function initRemind() {
  await Promise.all([
    askCounts().then((answer) => answer && updatePushMessage(answer)),
    askTexts().then((answer) => answer && updateMessageData(answer)),
  ])
}
