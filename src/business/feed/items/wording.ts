import { uri } from '@/platform/uri'
import type { Colour } from '@/components/display/colours'
import { asksReceipt, kinds, periodWords } from '../kinds'
import type { FeedItem } from './item'

const workColours: Record<string, Colour> = { 已过期: 'red', 已完成: 'green', 已点评: 'green', 已取消: 'grey' }

/** The kind and the state of an item. Undefined if the button for a receipt is shown instead. */
export function badgeOf({
  modular,
  receiptstate,
  score,
  statestr,
}: FeedItem): { state: string; colour: Colour } | undefined {
  const { label } = kinds[modular]
  if (modular === 'schedules') return { state: label, colour: 'blue' }
  if (modular === 'report')
    return score ? { state: '报告-已点评', colour: 'green' } : { state: '报告-未点评', colour: 'yellow' }
  if (!asksReceipt(modular)) return { state: `${label}-${statestr}`, colour: workColours[statestr] ?? 'blue' }
  if (!receiptstate) return { state: label, colour: 'blue' }
  if (receiptstate === 1) return { state: `${label}-已回执`, colour: 'green' }
}

interface Body {
  /** A sentence before the text. */
  lead?: string
  title?: string
  /** The parts of a report with their headings. Other items have only their remarks. */
  sections?: [heading: string, text: string][]
  facts: string[]
}
export function bodyOf(item: FeedItem): Body {
  const { title, endtime, finishtime, executorstr, remindtimestr } = item
  const receipts = item.receiptcount > 0 ? [`需${item.receiptcount}人回执，已回执${item.alreadyreceiptcount}人`] : []
  const reminders = `提醒：${remindtimestr || '无提醒'}`
  switch (item.modular) {
    case 'share':
      return { facts: receipts }
    case 'announce':
      return { title, facts: receipts }
    case 'report': {
      const [present, next] = periodWords(item.reporttype)
      return {
        lead: `${item.date}${item.reporttype}，由${item.markpeople}点评。`,
        sections: [
          [`${present}工作总结`, item.summary],
          [`${next}工作计划`, item.plan],
          ['工作心得体会', item.remarks],
        ],
        facts: [],
      }
    }
    case 'task':
      return {
        title,
        facts: [`参与人：${executorstr}`, `截止时间：${endtime || '以后再说'}`, reminders],
      }
    case 'directive':
      return {
        lead:
          item.state === 1 || item.state === 3
            ? `该指令已于${finishtime}完成。`
            : `该指令应于${endtime}前完成，该指令${item.statestr}`,
        facts: [`参与人：${executorstr}`, `截止时间：${endtime}`],
      }
    case 'schedules': {
      const people = item.sendrangestr === '无' ? item.createpersonname : item.sendrangestr
      return { facts: [`参与人：${people}`, `时间：${finishtime}`, reminders] }
    }
  }
}

/**
 * Whether "<name" begins an HTML tag: there is such an element, and the text also closes it. "<Alex>" isn't one, nor is
 * a lone "<title>" in a sentence.
 */
const isTag = (name: string, text: string) =>
  /^(br|hr|img)$/i.test(name) ||
  (new RegExp(`</${name}>`, 'i').test(text) && !(document.createElement(name) instanceof HTMLUnknownElement))

/**
 * The text of a schedule is shown as HTML, but most people type plain text. A "<" that begins no tag and a "&" that
 * begins no character code are therefore escaped. If the schedule was made from a memo, the text leads there.
 */
export function scheduleMarkup({ remarks, memorandumid }: FeedItem) {
  const text = remarks
    .replace(/&(?!(#\d+|#x[\da-f]+|[a-z][a-z\d]*);)/gi, '&amp;')
    .replace(/<(?:\/?([a-z][a-z\d]*)(?=\s*\/?>|\s+[\w-]+=))?/gi, (start, name) =>
      name && isTag(name, remarks) ? start : start.replace('<', '&lt;'),
    )
  return memorandumid > 0 ? `<a href="${uri`/pages/sys/memoRandum/edit/edit?id=${memorandumid}`}">${text}</a>` : text
}
