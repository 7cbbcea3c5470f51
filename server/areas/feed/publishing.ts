/*
 * Creates feed items and keeps the schedule that mirrors a memo. create picks the kind by its
 * code, checks the right to it, collects the common fields and those of ownFields, and stores the
 * item. After that it tells the readers, invites those mentioned and turns the chosen reminder
 * names into times. The checks refuse while the item is still being put together, so a bad form
 * stores nothing and tells nobody.
 */
import dayjs from 'dayjs'
import { refuseIf } from '../../frame/checks'
import type { Area, Ask } from '../../frame/company'
import { isEmpty } from '../../frame/ranges'
import {
  blankItem,
  executorOf,
  kindNames,
  messageCode,
  modulars,
  summaryOf,
  type Feed,
  type Item,
  type Modular,
} from './items'

/** The reminders that a task or a schedule may have, and how many minutes before its time each one comes. */
export const remindTimes: Record<string, number> = {
  准时: 0,
  提前5分钟: 5,
  提前15分钟: 15,
  提前30分钟: 30,
  提前1小时: 60,
  提前2小时: 120,
  提前1天: 1440,
}

/** How items come to be. */
export function publishing({ company, items, ranges, talk, audience }: Feed): Pick<Area, 'routes'> {
  // Blank text is refused, but the text is answered as it was sent, with its outer spaces.
  function need(ask: Ask, key: string, message: string) {
    refuseIf([!ask.text(key).trim(), message])
    return ask.text(key)
  }
  // A missing field means no reminders. The array test comes first because some() needs an array.
  function reminders(ask: Ask) {
    const names = (ask.sent.remindtime ?? []) as string[]
    refuseIf([!Array.isArray(names) || names.some((name) => !(name in remindTimes)), '提醒时间不正确'])
    return names
  }
  const named = (ask: Ask) => ranges.members(ranges.asked(ask, 'ExecutorStaff', 'ExecutorDepartment'))
  // The author is left out, so he never owes a receipt for his own post.
  const receivers = (ask: Ask) =>
    named(ask)
      .filter((id) => id !== ask.me.id)
      .map(executorOf)

  // Each entry reads and checks the fields of one kind. Its result is laid over blankItem, so what
  // it leaves out keeps the blank value.
  const ownFields: Record<Modular, (ask: Ask) => Partial<Item>> = {
    share: (ask) => ({ executors: ask.flag('IsReceipt') ? receivers(ask) : [] }),
    report(ask) {
      // Exactly one reviewer is required because the rest of the feed treats the first executor as
      // the reviewer. FinishTime is the period here, a month or a day such as 05月 or 05月03日 after
      // the year.
      refuseIf(
        [!['日报告', '周报告', '月报告'].includes(ask.text('ReportType')), '报告类型不正确'],
        [named(ask).length !== 1, '请选择点评人'],
        [!/^\d{4}年\d\d月(\d\d日)?$/.test(ask.text('FinishTime')), '请选择日期'],
      )
      return {
        summary: need(ask, 'Summary', '请填写工作总结'),
        plan: need(ask, 'Plan', '请填写工作计划'),
        reporttype: ask.text('ReportType'),
        date: ask.text('FinishTime'),
        executors: named(ask).map(executorOf),
      }
    },
    task: (ask) => ({
      title: need(ask, 'Title', '请填写任务标题'),
      // a task for nobody is the author's own
      executors: (named(ask).length ? named(ask) : [ask.me.id]).map(executorOf),
      endtime: ask.text('EndTime'),
      remindtimes: reminders(ask),
    }),
    directive(ask) {
      need(ask, 'ExecutorStaff', '请选择执行人')
      return { executors: named(ask).map(executorOf), endtime: need(ask, 'EndTime', '请选择完成时间') }
    },
    announce: (ask) => ({
      title: need(ask, 'Title', '请填写公示标题'),
      endtime: need(ask, 'EndTime', '请选择公示时间'),
      executors: receivers(ask),
    }),
    schedules: (ask) => ({ time: need(ask, 'FinishTime', '请选择时间'), remindtimes: reminders(ask) }),
  }

  function create(ask: Ask) {
    // A type that is no number or lies outside the list gives undefined, which must be refused
    // before kindNames is read with it.
    const modular = modulars[parseInt(ask.text('type'))]
    refuseIf([!modular, '类型不正确'])
    ask.need(`办公协同.${kindNames[modular]}.新建`)
    const range = ranges.asked(ask, 'SendRangeStaff', 'SendRangeDepartment')
    // An empty range means everybody for an announcement or a share without receipt. For the other
    // kinds it stays empty, and the readers are then the author, the executors and those
    // mentioned.
    const isForAll = isEmpty(range) && (modular === 'announce' || (modular === 'share' && !ask.flag('IsReceipt')))
    // The new row is fully built before add is called, so a refusal from need or ownFields leaves
    // the table as it was. The kind's own fields come last to replace the blank ones.
    const item = items.add({
      ...blankItem(modular, ask.me.id, company.time()),
      remarks: need(ask, 'Remarks', '请填写内容'),
      files: ask.text('Files'),
      range: isForAll ? ranges.everybody() : range,
      ...ownFields[modular](ask),
    })
    // Worked out after adding, since the audience includes the executors that ownFields supplied.
    const readers = ranges.members(audience(item))
    talk.tell(ask.me, readers, messageCode(item), item, `发布了${summaryOf(item)}`)
    talk.invite(ask.me, item, item)

    // A task's deadline concerns those who do it, not everyone who may read it; a schedule reminds
    // all its readers.
    const concerned = modular === 'task' ? item.executors.map(({ createpersonid }) => createpersonid) : readers
    for (const name of item.remindtimes) {
      // 提前2小时 before 18:00 gives 16:00. Times already past are dropped, as the next sendDue would
      // send them at once. A task without an end time gives an invalid date, which is after
      // nothing, so it gets no reminder.
      const time = dayjs(item.time || item.endtime).subtract(remindTimes[name], 'minute')
      if (time.isAfter(company.world.now()))
        item.reminders.push({ time: time.format('YYYY-MM-DD HH:mm'), staff: [ask.me.id, ...concerned] })
    }
  }

  /** A memo that is "同步到日程" has one schedule, which follows its text. */
  function followMemo(ask: Ask) {
    const memorandumid = ask.int('memorandumid')
    const held = items.rows.find((item) => item.memorandumid === memorandumid)
    // Switching the flag off removes the schedule, and does nothing if there was none.
    if (!ask.flag('asyncschedule')) return items.remove(held ? [held.id] : [])
    // A new schedule is set to the present moment. Later calls find it by the memo's id and
    // replace its text, leaving its time alone.
    const item = held ?? items.add({ ...blankItem('schedules', ask.me.id, company.time()), time: company.time() })
    Object.assign(item, { memorandumid, remarks: ask.text('remarks') })
  }

  return { routes: { 'POST oa/create': create, 'CALL oa/FollowMemo': followMemo } }
}
