import dayjs from 'dayjs'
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

interface Remind extends Row {
  staffid: number
  type: number
  relationid: number
  remarks: string
  isread: boolean
  time: string
  createpersonid: number
}
type Named = Row & { by?: number } & Partial<Record<'relationname' | 'customername' | 'suppliername' | 'name', string>>
const modules = ['sys', 'oa', 'crm', 'apv', 'psi', 'hr', 'fs', 'ballot', 'fa']
const moduleOf = ({ type }: Pick<Remind, 'type'>) => modules[Math.floor(type / 100)]

/** Only those concerned may read an approval or an item of the feed, so everybody is told of other ones. */
const ownApprovals = 'CALL apv/Reminded'
const ownItems = 'CALL oa/Reminded'
const isPersonal = (list: string) => [ownApprovals, ownItems].includes(list)

/** What people are told in a day: the reminder's code, who may know, the list that has such records, and the text about one. */
const stories: [type: number, right: string, list: string, text: string][] = [
  [600, '记账.收入管理.查看', 'FS/IncomeDaily/list', '新增了一笔收入：{}，请审核'],
  [100, '办公协同.分享.查看', ownItems, '{}'],
  [200, '客户关系.客户.查看', 'CRM/Customer/list', '提醒您今天回访客户：{}'],
  [405, '进销存.销售单.查看', 'PSI/Sales/list', '提交了销售单（{}），等待出库'],
  [300, '审批.我的.查看待我审批', ownApprovals, '{}'],
  [601, '记账.支出管理.查看', 'FS/PayDaily/list', '登记了一笔支出：{}'],
  [102, '办公协同.任务.查看', ownItems, '{}'],
  [501, '办公协同.value', '', '上月工资条已发放，请查收'],
  [206, '客户关系.线索.查看', 'CRM/Clue/list', '把线索“{}”转移给了您'],
  [407, '进销存.进货单.查看', 'PSI/Stock/list', '进货单已入库，请核对数量：{}'],
  [301, '审批.我的.查看我的申请', ownApprovals, '{}'],
  [602, '记账.账户转账.查看', 'FS/BillTransfer/list', '提交了一笔账户转账，请审核'],
  [105, '办公协同.公告.查看', ownItems, '{}'],
  [202, '客户关系.合同.查看', 'CRM/contract/list', '合同即将到期：{}'],
  [106, '办公协同.value', ownItems, '{}'],
]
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
  const welcomed = new Set<number>()
  const news = broadcasts.map((row, i) => ({ ...row, id: i + 1, createddatetime: company.time(-i, '08:30') }))

  /** A story about one of the records that there are. */
  function tell([type, , list, text]: (typeof stories)[number], i: number, person: Person) {
    const personal = isPersonal(list) ? personalOf(person, list, type) : []
    const { id, by, ...record } = personal[i % personal.length] ?? recordOf(list, i)
    const name = record.relationname ?? record.customername ?? record.suppliername ?? record.name ?? ''
    return { type, relationid: id, remarks: text.replace('{}', name), ...(by && { createpersonid: by }) }
  }
  const personalOf = (person: Person, list: string, type: number) => company.call<Named[]>(person, list, { type })
  function recordOf(list: string, i: number): Named {
    try {
      const { rows } = company.call<{ rows: Named[] }>(company.people.rows[0], `POST ${list}`)
      return rows[i % rows.length] ?? { id: 1 }
    } catch (problem) {
      if (!(problem instanceof Refusal)) throw problem
      return { id: i + 1 }
    }
  }
  const teller = (me: Person, i: number) => company.people.rows[(me.id + (i % 5)) % company.people.rows.length].id
  const mayKnow = (person: Person) =>
    stories.filter(
      ([type, right, list]) =>
        company.may(person, right) && (!isPersonal(list) || personalOf(person, list, type).length),
    )

  /** A few have come this morning, the others in the working hours of the days before. */
  const timeOf = (i: number) =>
    i < 4
      ? dayjs(company.world.now())
          .subtract(3 + i * 25, 'minute')
          .format('YYYY-MM-DD HH:mm')
      : company.time(-Math.ceil((i - 3) / 8), `${String(17 - ((i - 4) % 8)).padStart(2, '0')}:${10 + ((i * 7) % 50)}`)
  /** Everybody of the demo company has a past. */
  function own(me: Person) {
    if (company.demo && !welcomed.has(me.id)) {
      const known = mayKnow(me)
      for (let i = known.length * 9 - 1; i >= 0; i--) {
        table.add({
          createpersonid: teller(me, i),
          ...tell(known[i % known.length], Math.floor(i / known.length), me),
          staffid: me.id,
          isread: i >= known.length,
          time: timeOf(i),
        })
      }
    }
    welcomed.add(me.id)
    return table.rows.filter(({ staffid }) => staffid === me.id).reverse()
  }
  const unread = (me: Person) => own(me).filter(({ isread }) => !isread)
  const countsOf = (me: Person) => {
    const rows = unread(me)
    const count = Object.fromEntries(modules.map((key) => [key, rows.filter((row) => moduleOf(row) === key).length]))
    return { count: { ...count, count: rows.length }, broadcast: news }
  }
  const shown = (row: Remind) => ({
    ...row,
    date: spoken(company, row.time),
    createpersonname: company.nameOf(row.createpersonid),
  })

  function send(from: Person, to: Person, what: Pick<Remind, 'type' | 'relationid' | 'remarks'>) {
    own(to)
    const row = table.add({ createpersonid: from.id, ...what, staffid: to.id, isread: false, time: company.time() })
    company.push([to.id], { type: 'remind', data: shown(row) })
  }
  /** The other phones of the same person learn it, too. */
  function read(me: Person, rows: Remind[]) {
    for (const row of rows) row.isread = true
    company.push([me.id], { type: 'RemindCount', ...countsOf(me) })
  }

  let turn = 0
  return {
    lookups: { enumerations: { RemindType: remindTypes } },
    routes: {
      'GET Remind/GetCount': ({ me }) => countsOf(me),
      'GET Remind/GetRemindsModule': ({ me }) =>
        modules.flatMap((key) => own(me).find((row) => moduleOf(row) === key) ?? []).map(shown),
      'POST Remind/RemindList': (ask) => {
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
      /** Something new for whoever has just signed in to the demo. */
      'CALL Remind/Greet': ({ me }) => {
        const known = mayKnow(me)
        if (!company.demo || !known.length) return
        turn++
        send(company.people.get(teller(me, turn)), me, tell(known[turn % known.length], turn, me))
      },
    },
    open: { 'GET /upload/notice.html': () => new Reply(notice, 'text/html') },
  }

  function ownRow(ask: Ask) {
    const row = table.get(ask.int('id'))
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
