/*
 * Keeps reminders for records, sends them when they fall due and lists them as messages. `save`
 * stores a reminder unsent, `tellDue` marks it as sent and notifies its people, and from then on
 * `reminded` includes it in their messages. The reminders of all kinds of records share one table,
 * so each route narrows it by `moduleid`.
 */
import { refuseIf } from '../../frame/checks'
import type { Ask, Message, Person } from '../../frame/company'
import type { Named } from '../../frame/master'
import { listIn } from './fields'
import type { Records } from './records'
import { isOf, type Reminder, type Tables } from './tables'

/** By the kind of record, the code of a reminder's message. */
const messageCodes = { 1: 200, 2: 0, 3: 201, 4: 203, 5: 202 }

/** Each reminder whose time has come becomes a message to its people, unless it is done by then. */
export function tellDue({ company, reminders }: Tables) {
  const now = company.time()
  // Times are compared as text, cut to 16 characters, which is date and time to the minute.
  // Without the cut, a time with seconds would sort after a shorter one of the same minute.
  for (const row of reminders.rows.filter(({ sent, remindtime }) => !sent && remindtime.slice(0, 16) <= now)) {
    // Set before the check for completion and before the call, so a row is handled once: neither a
    // completed reminder nor a failed call is tried again by a later run. Only `save` resets it.
    row.sent = true
    if (row.iscomplete) continue
    const { moduleid, relationid, remarks, people: staffid } = row
    const message = { type: messageCodes[moduleid], relationid, remarks, staffid }
    // The call is made in the name of the person who created the reminder.
    company.call(company.people.get(row.createpersonid), 'CALL Remind/Send', message)
  }
}

/** The messages that they have become. */
export const reminded = ({ reminders }: Tables, me: Person): Message[] =>
  reminders.rows
    .filter(({ sent, people }) => sent && people.includes(me.id))
    .map(({ moduleid, relationid, remarks, createpersonid, remindtime }) => ({
      ...{ type: messageCodes[moduleid], relationid, remarks, createpersonid, time: remindtime.slice(0, 16) },
    }))

/** The reminders of the records under `crm/<word>`. */
export function reminderRoutes<R extends Named>({ company, reminders }: Tables, word: string, kind: Records<R>) {
  const { moduleid, right } = kind
  const shown = ({ id, remarks, remindtime, iscomplete, people }: Reminder) => ({
    ...{ id, remarks, remindtime, iscomplete },
    remindpeople: people.map((staffid) => ({ staffid, staffname: company.nameOf(staffid) })),
  })
  // An id from another kind of record is refused even though it exists, since the right checked
  // belongs to this kind only.
  function asked(ask: Ask) {
    const row = reminders.get(ask.int('id'))
    refuseIf([row.moduleid !== moduleid, '数据不存在'])
    return row
  }
  function toChange(ask: Ask) {
    ask.need(`${right}.编辑`)
    return asked(ask)
  }
  function save(ask: Ask) {
    ask.need(`${right}.编辑`)
    // `open` makes sure the record exists and still takes changes before a reminder is attached.
    const relationid = kind.open(ask.int('RelationId')).id
    const people = listIn<unknown>(ask, 'RemindPeopleId').map((id) => company.people.get(Number(id)).id)
    const fields = { remarks: ask.text('Remarks'), remindtime: ask.text('RemindTime'), people }
    refuseIf(
      [!fields.remarks.trim(), '请输入提醒内容'],
      [!people.length, '请选择提醒给谁看'],
      [fields.remindtime < company.time(), '提醒时间不能早于现在'],
    )
    const made = { createpersonid: ask.me.id, createddatetime: company.time() }
    // An edit keeps creator, record and completion. Clearing `sent` lets the reminder go out again
    // at its new time.
    if (ask.int('Id')) Object.assign(asked(ask), fields, { sent: false })
    else reminders.add({ ...fields, ...made, moduleid, relationid, iscomplete: false })
  }

  const path = `crm/${word}/Remind`
  return {
    // `seen` checks the right to view and finds the record before its reminders are listed, latest
    // time first.
    [`GET ${path}/List`]: (ask: Ask) =>
      reminders.rows
        .filter(isOf(moduleid, kind.seen(ask).id))
        .sort((a, b) => b.remindtime.localeCompare(a.remindtime))
        .map(shown),
    [`GET ${path}/Views`]: (ask: Ask) => shown(toChange(ask)),
    [`POST ${path}/Save`]: save,
    [`GET ${path}/SetComplete`]: (ask: Ask) => {
      // Completion leaves `sent` alone, so reopening a reminder that was already handled does not
      // send it again.
      toChange(ask).iscomplete = ask.flag('isComplete')
    },
    [`GET ${path}/delete`]: (ask: Ask) => reminders.remove([toChange(ask).id]),
  }
}
