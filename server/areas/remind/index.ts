/*
 * Keeps the reminders of each person, counts the unread ones by module, and pushes new messages
 * and changed counts to the phones. Reading goes through own, which gives a person of the demo
 * company a history on first use and returns the messages newest first. Other areas send through
 * the Send call and withdraw a request through Done, which finds its messages again by type and
 * relationid. Marking as read always ends in a push of the new counts.
 */
import {
  paged,
  Refusal,
  Reply,
  type Ask,
  type Company,
  type MakeArea,
  type Person,
  type Row,
} from '../../frame/company'
import { remindTypes } from './types'

/**
 * staffid is the receiver and createpersonid the sender. Together with type, relationid tells what
 * the message is about.
 */
interface Remind extends Row {
  staffid: number
  type: number
  relationid: number
  remarks: string
  isread: boolean
  time: string
  createpersonid: number
}
const modules = ['sys', 'oa', 'crm', 'apv', 'psi', 'hr', 'fs', 'ballot', 'fa']
/**
 * The hundreds of a type choose the module: 301 gives index 3, which is apv. The order of modules
 * must therefore fit the numbers in the reminder types.
 */
const moduleOf = ({ type }: Pick<Remind, 'type'>) => modules[Math.floor(type / 100)]

const broadcasts = [
  {
    title: '新版本上线：记账简报更清楚了',
    remarks:
      '<p>本次更新：</p><ul><li>记账简报按<b>账户</b>和<b>科目</b>分开统计；</li><li>客户应收可以直接核销；</li><li>修复了若干问题。</li></ul>',
    url: '',
  },
  {
    title: '周末客服值班安排',
    remarks: '<p>周末及节假日在线客服照常值班，服务时间为每天 9:00–18:00。</p>',
    url: '/upload/notice.html',
  },
]
const notice = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>周末客服值班安排</title><body style="margin:0;padding:20px;font:16px/1.7 sans-serif"><h2>周末客服值班安排</h2>
<p>周末及节假日在线客服照常值班，服务时间为每天 9:00–18:00。</p><p>紧急问题请拨打服务热线。</p></body></html>`

/** What is new for everybody, pushed to their phones as it comes. */
const remind: MakeArea = (company) => {
  const table = company.table<Remind>()
  // Divides the history from what happens while the service runs. Later events arrive through
  // send, and taking them from the areas as well would show them twice.
  const started = company.time()
  const welcomed = new Set<number>()
  const news = broadcasts.map((row, i) => ({ ...row, id: i + 1, createddatetime: company.past(i, '08:30') }))

  /** Everybody of the demo company has a past. The latest message of each kind is still unread. */
  function own(me: Person) {
    // Runs once for each person; without the check, every read would add the history again.
    if (company.demo && !welcomed.has(me.id)) {
      const past = company.areas
        .flatMap(({ messages }) => messages?.(me) ?? [])
        .filter(({ createpersonid, time }) => createpersonid !== me.id && time < started)
        .sort((a, b) => a.time.localeCompare(b.time))
      // A Map keeps the last value for a key, and past is sorted by time, so the newest message of
      // each type remains. The loop compares by identity and leaves just that one unread.
      const latest = new Map(past.map((message) => [message.type, message]))
      for (const message of past)
        table.add({ ...message, staffid: me.id, isread: latest.get(message.type) !== message })
    }
    welcomed.add(me.id)
    return table.rows.filter(({ staffid }) => staffid === me.id).reverse()
  }
  const unread = (me: Person) => own(me).filter(({ isread }) => !isread)
  const countsOf = (me: Person) => {
    const rows = unread(me)
    // Modules without unread messages are listed with 0. The total is added under the name count,
    // beside the module keys.
    const count = Object.fromEntries(modules.map((key) => [key, rows.filter((row) => moduleOf(row) === key).length]))
    return { count: { ...count, count: rows.length }, broadcast: news }
  }
  const shown = (row: Remind) => ({
    ...row,
    date: spoken(company, row.time),
    createpersonname: company.nameOf(row.createpersonid),
  })

  function send(from: Person, to: Person, what: Pick<Remind, 'type' | 'relationid' | 'remarks'>) {
    // Called for its side effect: the receiver's history must be in the table before this message.
    // Otherwise it would be added later and, as own reverses the order of adding, stand above the
    // new one.
    own(to)
    const row = table.add({ createpersonid: from.id, ...what, staffid: to.id, isread: false, time: company.time() })
    company.push([to.id], { type: 'remind', data: shown(row) })
  }
  /** The other phones of the same person learn it, too. */
  function read(me: Person, rows: Remind[]) {
    // Changes the rows in place, so it needs those of the table and not the copies that shown
    // makes. The counts pushed next already take the change into account.
    for (const row of rows) row.isread = true
    company.push([me.id], { type: 'RemindCount', ...countsOf(me) })
  }

  return {
    lookups: { enumerations: { RemindType: remindTypes } },
    routes: {
      'GET Remind/GetCount': ({ me }) => countsOf(me),
      'GET Remind/GetRemindsModule': ({ me }) =>
        modules.flatMap((key) => own(me).find((row) => moduleOf(row) === key) ?? []).map(shown),
      'POST Remind/RemindList': (ask) => {
        // A kind of 0 or less stands for all kinds, and a type of 2 asks for unread messages
        // alone.
        const kind = ask.int('remindtypeid')
        const rows = (ask.int('type') === 2 ? unread(ask.me) : own(ask.me))
          .filter((row) => moduleOf(row) === ask.text('module'))
          .filter(({ type }) => kind <= 0 || type === kind)
        return paged(rows.map(shown), ask)
      },
      'GET Remind/SetRead': (ask) => read(ask.me, [ownRow(ask)]),
      'GET Remind/setModularRead': (ask) =>
        read(
          ask.me,
          unread(ask.me).filter((row) => moduleOf(row) === ask.text('modular')),
        ),
      /** For other areas: no phone can call it. */
      'CALL Remind/Send': (ask) => {
        const row = { type: ask.int('type'), relationid: ask.int('relationid'), remarks: ask.text('remarks') }
        for (const id of ask.ids('staffid')) send(ask.me, company.people.get(id), row)
      },
      /** What these messages asked for is done: nobody has to read them any more. */
      'CALL Remind/Done': (ask) => {
        // The list is complete before the first read, because read calls own, which may add rows
        // to this table. Each receiver gets a push with their own counts.
        const done = table.rows.filter(
          ({ isread, type, relationid }) => !isread && type === ask.int('type') && relationid === ask.int('relationid'),
        )
        for (const row of done) read(company.people.get(row.staffid), [row])
      },
    },
    open: { 'GET /upload/notice.html': () => new Reply(notice, 'text/html') },
  }

  function ownRow(ask: Ask) {
    const row = table.get(ask.int('id'))
    // Somebody else's message is answered as if it didn't exist.
    if (row.staffid !== ask.me.id) throw new Refusal('数据不存在')
    return row
  }
}

/** As people say it: "09:30", "昨天 09:30", "05-08 09:30". */
function spoken(company: Company, time: string) {
  const [day, clock] = time.split(' ')
  if (day === company.today()) return clock
  return day === company.today(-1) ? `昨天 ${clock}` : `${day.slice(5)} ${clock}`
}
export default remind
