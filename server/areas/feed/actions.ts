/*
 * Serves what a reader can do with a feed item: reply, confirm, rate, forward, collect, give a
 * receipt, refuse, cancel or delete. Handlers find the item through talk.find, check the rules
 * with refuseIf, and then change the row in place. Where others are concerned, tell sends them a
 * message. Confirming and rating arrive as replies with an ActionType, so they are checked first
 * and take effect once the reply is stored.
 */
import { askedIds, refuseIf } from '../../frame/checks'
import type { Area, Ask } from '../../frame/company'
import { nameIn, named } from '../../frame/lookups'
import { isEmpty, together } from '../../frame/ranges'
import {
  asksReceipt,
  awaits,
  isWork,
  mayCancel,
  mayComment,
  mayDelete,
  messageCode,
  partOf,
  receiptsOf,
  settleReminders,
  summaryOf,
  type Feed,
  type Item,
} from './items'

/**
 * No grade may have the number 0, since a score of 0 counts as not yet rated.
 */
export const scores = named('优秀 良好 合格 有待改进')
const [confirms, comments] = [8, 11]

/** What readers do with one item. */
export function actions({ company, items, ranges, talk, audience, executorsOf, shown }: Feed): Pick<Area, 'routes'> {
  const asked = (ask: Ask) => talk.find(ask.me, ask.int('id'))
  const done = () => ({ isfinish: true, updatedatetime: company.time() })
  const tell = (ask: Ask, item: Item, staff: number[], did: string) =>
    talk.tell(ask.me, staff, messageCode(item), item, `${did}${summaryOf(item)}`)
  // Adds the newly chosen people to the item's range and tells just the members of that addition,
  // not the whole range.
  function widen(ask: Ask, item: Item) {
    const more = ranges.asked(ask, 'SendRangeStaff', 'SendRangeDepartment')
    item.range = together(item.range, more)
    tell(ask, item, ranges.members(more), '转发了')
  }

  /** These two check what is asked, and hand back how the reply opens and what it changes. */
  function confirmation(ask: Ask, item: Item) {
    // This check also guards the non-null assertion in apply, which needs the person to have a
    // part in the item.
    refuseIf([!isWork(item) || !awaits(item, ask.me), '没有需要您确认的工作'])
    function apply() {
      Object.assign(partOf(item, ask.me)!, done())
      settleReminders(item)
    }
    return { opening: '【确认完成】', apply }
  }
  function comment(ask: Ask, item: Item) {
    const score = ask.int('Score')
    // Executors of a report can be rated again; elsewhere one must have finished and have no score
    // yet. If a task has A finished, B finished with score 1 and C unfinished, choosing A and C
    // rates A alone.
    const due = item.executors.filter((one) => item.modular === 'report' || (one.isfinish && !one.score))
    const scored = due.filter((one) => item.modular !== 'task' || ask.ids('StaffId').includes(one.createpersonid))
    refuseIf(
      [!mayComment(item, ask.me), '您不能点评该内容'],
      [!scored.length, '请选择执行人'],
      [!nameIn(scores, score), '请选择评价'],
    )
    const whom = item.modular === 'task' ? scored.map((one) => company.nameOf(one.createpersonid)).join('、') : ''
    function apply() {
      widen(ask, item)
      // Object.assign ignores false, so whoever had already finished keeps the earlier time.
      for (const one of scored) Object.assign(one, { score }, !one.isfinish && done())
      const authors = scored.map(({ createpersonid }) => createpersonid)
      tell(ask, item, authors, '点评了')
    }
    return { opening: `【点评${whom}：${nameIn(scores, score)}】`, apply }
  }
  // Any ActionType other than these two gives a plain reply. A failed check throws before the
  // reply is stored, so no reply can claim a confirmation that was refused.
  function reply(ask: Ask) {
    const item = asked(ask)
    const action = { [confirms]: confirmation, [comments]: comment }[ask.int('ActionType')]?.(ask, item)
    const files = ['Files', 'Pic', 'Attachment'].map(ask.text).filter(Boolean).join(',')
    talk.reply(ask, item, { remarks: (action?.opening ?? '') + ask.text('Remarks'), files })
    action?.apply()
  }

  return {
    routes: {
      'GET oa/get': (ask) => shown(asked(ask), ask.me),
      'GET oa/GetReply': (ask) => ({ rows: talk.repliesTo(ask) }),
      'POST oa/reply': reply,
      'GET oa/deletereply': (ask) => askedIds(ask, 'ids').forEach((id) => talk.deleteReply(ask.me, id)),
      'GET oa/Praise': talk.praisePost,
      'GET oa/PraiseReply': talk.praiseReply,
      'GET oa/follow': (ask) => talk.follow(ask, 'follow'),
      'POST oa/remind': talk.remind,
      'GET oa/Belonger': talk.readers,
      'GET oa/Receipt'(ask) {
        const item = asked(ask)
        refuseIf([!asksReceipt(item), '该内容不需要回执'], [ask.flag('r') && !partOf(item, ask.me), '您不需要回执'])
        // Without r the route only reads. With it, a person who is no longer awaited keeps the
        // first receipt time.
        if (ask.flag('r') && awaits(item, ask.me)) Object.assign(partOf(item, ask.me)!, done())
        return { ...receiptsOf(item, ask.me), rows: executorsOf(item) }
      },
      'POST oa/forward'(ask) {
        // A forward needs somebody to go to, whereas a rating may pass an empty range to widen.
        refuseIf([isEmpty(ranges.asked(ask, 'SendRangeStaff', 'SendRangeDepartment')), '请选择转发范围'])
        widen(ask, asked(ask))
      },
      'POST oa/getLabel': ({ me }) =>
        [...new Set(items.rows.flatMap(({ collectors }) => collectors.get(me.id) ?? []))].map((name) => ({ name })),
      'GET oa/collection'(ask) {
        const { collectors } = asked(ask)
        if (!ask.flag('collection')) return void collectors.delete(ask.me.id)
        const labels = ask.text('label').split(' ').filter(Boolean)
        // Characters outside printable ASCII count double: 展会2026 is 2×2+4 = 8 wide, and seven
        // Chinese characters make 14, which is too long.
        const width = (label: string) => label.replace(/[^ -~]/g, '..').length
        refuseIf(
          [!labels.length, '请选择标签'],
          [labels.some((label) => width(label) > 12), '单个标签最多12个字符或6个汉字'],
        )
        // Replaces the person's earlier labels; nothing is merged.
        collectors.set(ask.me.id, labels)
      },
      'GET oa/delete'(ask) {
        const ids = askedIds(ask, 'ids')
        // One item that may not be deleted refuses the whole batch, before anything is removed.
        refuseIf([ids.some((id) => !mayDelete(talk.find(ask.me, id), ask.me)), '您不能删除该内容'])
        items.remove(ids)
      },
      'GET oa/cancel'(ask) {
        const item = asked(ask)
        refuseIf([!mayCancel(item, ask.me), '您不能取消该内容'])
        // The row stays, marked as cancelled, so that it can still be shown. The mark is set
        // first, so the steps below work on the cancelled item.
        item.cancelled = true
        settleReminders(item)
        tell(ask, item, ranges.members(audience(item)), '取消了')
        return shown(item, ask.me)
      },
      'GET oa/Refuse'(ask) {
        const item = asked(ask)
        refuseIf([item.modular !== 'task' || !awaits(item, ask.me), '您不能拒绝该任务'])
        // Cancels just this person's part; the task goes on for the other executors, and its
        // creator alone is told.
        partOf(item, ask.me)!.iscancel = true
        settleReminders(item)
        tell(ask, item, [item.createpersonid], '拒绝了')
        return shown(item, ask.me)
      },
    },
  }
}
