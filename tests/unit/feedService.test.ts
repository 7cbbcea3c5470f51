/*
 * Runs the feed's routes on a service started afresh for each test, with a clock that the test
 * moves by hand. newTask creates a task, catches its reminders and returns two functions: act
 * sends a request in a person's name, with the task's id filled in, and remindedBy sets the time
 * and lets the service catch up. A test changes the task first and then asks, at ever later times,
 * who is reminded.
 */
import { expect, onTestFinished, test } from 'vitest'
import { startService } from '../../server/service'

/**
 * These are staff ids, and ExecutorStaff in newTask repeats the last three as '2,3,4'.
 */
const [author, 陈静, 王磊, 赵敏] = [1, 2, 3, 4]

/** A task for three, due at noon, with a reminder an hour before. */
async function newTask() {
  // The service's clock reads this variable at each call, so assigning to it moves the time.
  let now = '2026-05-12 10:00'
  const service = await startService({ now: () => new Date(now) })
  onTestFinished(service.stop)
  const [company] = service.companies
  const call = <Answer>(who: number, route: string, sent: object) =>
    company.call<Answer>(company.people.get(who), route, sent)
  // The remarks are also what the push handler below looks for, so both texts change together.
  const task = { Title: '对账', Remarks: '对四月的账', ExecutorStaff: '2,3,4', EndTime: '2026-05-12 12:00' }
  call(author, 'POST oa/create', { ...task, type: 2, RemindTime: ['提前1小时'] })
  // The id is taken from the first row of the list, which relies on the new task standing there.
  const [{ id }] = call<{ rows: { id: number }[] }>(author, 'POST oa/list', { offset: 0, pageSize: 1 }).rows

  let reminded: number[] = []
  // Other pushes are ignored, so the list holds just the reminders of this task.
  company.world.push = (_, staff, payload) =>
    JSON.stringify(payload).includes('提醒您查看任务：对四月的账') ? reminded.push(...staff) : 0
  return {
    act: (who: number, route: string, sent = {}) => call<Record<string, unknown>>(who, route, { id, ...sent }),
    /** Who is reminded of it between now and then. */
    remindedBy(time: string) {
      now = `2026-05-12 ${time}`
      // Emptied at each call, so a reminder that was already sent does not show again.
      reminded = []
      for (const area of company.areas) area.catchUp?.()
      return reminded
    },
  }
}

test('a deadline reminds, once, those who still have the work before them', async () => {
  const { act, remindedBy } = await newTask()
  // After this reply id 2 still counts as an executor but is no longer reminded; the refusal takes
  // id 3 off the list. Noon less one hour is 11:00, when the author and id 4 remain.
  act(陈静, 'POST oa/reply', { ActionType: 8 })
  expect(act(王磊, 'GET oa/Refuse')).toMatchObject({ executorstr: '陈静,赵敏', executorcount: 2, remindlasttime: '' })
  expect(remindedBy('10:59')).toEqual([])
  expect(remindedBy('11:00')).toEqual([author, 赵敏])
  expect(remindedBy('11:01')).toEqual([])
})

test('a task that is called off reminds only who has asked for it', async () => {
  const { act, remindedBy } = await newTask()
  act(陈静, 'POST oa/remind', { type: 2, StaffIds: [] })
  expect(act(author, 'GET oa/cancel')).toMatchObject({ remindlasttime: '' })
  // By 13:00 both the hour before and the deadline have passed, yet the author hears nothing.
  expect(remindedBy('13:00')).toEqual([陈静])
})

test('a share with neither a range nor a receipt reaches everybody', async () => {
  const { act } = await newTask()
  const share = (Remarks: string, more = {}) => act(author, 'POST oa/create', { type: 0, Remarks, ...more })
  share('月饼到了')
  share('请陈静确认', { IsReceipt: true, ExecutorStaff: '2' })
  share('只给陈静', { SendRangeStaff: '2' })
  // Two later shares are meant for id 2, so the first one is the newest that id 4 can see.
  expect(act(赵敏, 'POST oa/list', { pageSize: 1 })).toMatchObject({
    rows: [{ remarks: '月饼到了', sendrangestr: '全公司' }],
  })
})

test('a mention counts wherever it stands in a report, and is quoted from there', async () => {
  const { act } = await newTask()
  const report = { type: 1, ReportType: '日报告', FinishTime: '2026年05月12日', ExecutorStaff: '3' }
  // The mention stands in Plan, while Summary comes first: the list shows the summary, the
  // reminder quotes the plan.
  act(author, 'POST oa/create', { ...report, Summary: '对完了账', Plan: '请@赵敏 核对回款', Remarks: '无' })
  expect(act(赵敏, 'POST oa/myat')).toMatchObject({ rows: [{ summary: '对完了账' }] })
  expect(act(赵敏, 'POST Remind/RemindList', { module: 'oa' })).toMatchObject({
    rows: expect.arrayContaining([expect.objectContaining({ type: 108, remarks: '提到了您：请@赵敏 核对回款' })]),
  })
})
