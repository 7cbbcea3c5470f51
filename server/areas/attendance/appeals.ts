/*
 * Lets employees appeal against a sign that is missing or not in order. An appeal is started as an
 * approval, and the side of the shift keeps its id, so how it stands can be looked up later. Find
 * locates the side by day and due time, appealable adds the rules for a new appeal, and file
 * starts the approval. For a demo company some past appeals are filed while the area is being
 * built, so approvals must already answer CALL apv/Start by then.
 */
import { refuseIf } from '../../frame/checks'
import { Refusal, type Area, type Ask, type Company, type Person } from '../../frame/company'
import type { Days } from './days'
import { pastAppeals, storied, workdayBefore } from './demo'
import type { States } from './states'

/** An appeal is an approval; how it stands is asked of the approvals each time. */
export function appeals(company: Company, days: Days, states: States): Area['routes'] {
  /** `when` is the day, a blank and the time at which the sign was due. */
  function find(person: Person, when: string) {
    // The pattern has no end, so seconds may follow: 2024-05-06 09:00:00 looks for a side due at
    // 09:00 on 2024-05-06.
    const day = /^\d{4}-\d\d-\d\d \d\d:\d\d/.test(when) && days.of(person, when.slice(0, 10))
    // Goes through the shifts in order, in before out, and takes the first side due at that
    // minute.
    const side =
      day && day.shifts.flatMap((shift) => [shift.in, shift.out]).find(({ time }) => time === when.slice(11, 16))
    if (!day || !side) throw new Refusal('考勤记录不存在')
    // Compares the objects, not the times, so it tells which end was found even if two share a
    // time.
    const issign = day.shifts.some((shift) => shift.in === side)
    const { model = '无', gpsaddress = '', wifiname = '', wifimac = '' } = side.sign ?? {}
    const state = side.sign?.state ?? '缺卡'
    // Uses the time of the sign if there is one, else the due time: a missed one at nine reads
    // 2024-05-06 09:00 签到 缺卡.
    const clockinmsg = `${day.date} ${side.sign?.time ?? side.time} ${issign ? '签到' : '签退'} ${state}`
    const facts = { date: `${day.date} ${side.time}:00`, model, gpsaddress, wifiname, wifimac }
    return { day, side, issign, state, clockinmsg, facts }
  }
  // Used by both the form and the submission, so what changed in between is checked again. A
  // pending or approved appeal blocks a new one, while a rejected one does not. Without a sign, an
  // appeal has to wait until the side counts as missed.
  function appealable(ask: Ask) {
    const found = find(ask.me, ask.text('date'))
    const { day, side } = found
    const sign = states.signOf(day, side)
    const before = states.appealsOf(day, side).map(({ state }) => state)
    refuseIf(
      [before.includes('待审批'), '该打卡已有申诉在审批中'],
      [before.includes('同意') || sign?.state === '正常', '该打卡无需申诉'],
      [!sign && !states.isMissed(day, side), '该班次还可以打卡'],
    )
    return found
  }
  // `modular` and `details` come after the form's fields, so a request cannot replace them with
  // its own.
  function file({ day, side, clockinmsg, facts }: ReturnType<typeof find>, isoutside: boolean, form: object) {
    const details = { clockinmsg, isoutside, ...facts }
    const { id } = company.call<{ id: number }>(day.person, 'CALL apv/Start', {
      ...form,
      modular: 'attendabnormal',
      details,
    })
    // Newest first. The state is not copied here, as it changes with the approval.
    side.appeals.unshift({ id, isoutside })
  }

  // Goes through `find` and not `appealable`, so these are filed without the rules for new
  // appeals. Other companies loop over an empty list.
  for (const person of company.demo ? storied.map(company.people.get) : [])
    for (const { ago, side, state, Remarks } of pastAppeals) {
      const day = days.of(person, workdayBefore(company.today(), ago))
      // Somebody may have no attendance on that day; that appeal is left out.
      if (!day) continue
      const past = { createddatetime: `${day.date} 19:30`, decided: `${day.date} 20:10`, state }
      file(find(person, `${day.date} ${day.shifts[0][side].time}`), false, { Remarks, Approver: 9, past })
    }

  return {
    'GET hr/my/clockin/AbnormalInfo': (ask) => {
      const { day, side, issign, state, facts } = appealable(ask)
      return {
        ...facts,
        issign,
        state,
        clocktime: side.sign?.time ?? '',
        title: `${ask.me.name} ${day.date} ${state}申诉`,
      }
    },
    'POST hr/my/Clockin/Abnormal': (ask) => {
      // ApplyId has to be the asker, because the appeal is filed for `ask.me` whatever the form
      // says.
      refuseIf([ask.int('ApplyId') !== ask.me.id, '只能为自己申诉'])
      file(appealable(ask), ask.flag('isoutside'), ask.sent)
    },
    'GET hr/my/clockin/AbnormalDetails': (ask) => {
      // Uses `find` alone, so appeals can still be viewed when a new one would be refused.
      const { day, side, clockinmsg } = find(ask.me, ask.text('date'))
      return { clockinmsg, list: states.appealsOf(day, side) }
    },
  }
}
