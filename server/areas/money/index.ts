import { holds, paged, Refusal, type Ask, type Company, type MakeArea, type Row } from '../../frame/company'
import { storedFiles, subjectLine, sum, within } from '../../frame/records'
import { lookups } from './lookups'
import { samples } from './samples'

type Kind = 'income' | 'expense'
interface SubjectLine {
  projectid: number
  projectname: string
  projectamount: number
  projectremark: string
}
interface Entry extends Row {
  kind: Kind
  number: string
  servicedate: string
  brokerageid: number
  relationid: number
  remarks: string
  detail: SubjectLine[]
  accounts: { accountid: number; amount: number }[]
  /** The stored names of the attachments. */
  files: string
  ispc?: boolean
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
  rejectcontent?: string
  createpersonid: number
  createddatetime: string
  reviewerid?: number
  reviewertime?: string
}
const states = ['未审核', '已审核', '已驳回', '已作废']
const stateOf = ({ isvoid, isreview, isreject }: Entry) => states[isvoid ? 3 : isreview ? 1 : isreject ? 2 : 0]
const totalOf = ({ detail }: Pick<Entry, 'detail'>) => sum(detail.map((line) => line.projectamount))
const paidOf = ({ accounts }: Pick<Entry, 'accounts'>) => sum(accounts.map((line) => line.amount))

const kinds = {
  income: { entity: 'IncomeDaily', type: '收入管理', partner: 'customer', sign: 1, waits: 'incomestatus' },
  expense: { entity: 'PayDaily', type: '支出管理', partner: 'supplier', sign: -1, waits: 'paystatus' },
} as const

/** Income and expense entries. Balances, unpaid totals and reports are sums over what the reviewed ones tell. */
const money: MakeArea = (company) => {
  const { accounts, subjects } = company
  const entries = company.table<Entry>(company.demo ? demoEntries(company) : [])
  const partnerOf = ({ kind, relationid }: Entry) =>
    company[`${kinds[kind].partner}s`].rows.find(({ id }) => id === relationid)?.name ?? ''

  function family(kind: Kind) {
    const { entity, type, partner, waits } = kinds[kind]
    const right = `记账.${type}`
    const get = (id: number) => {
      const entry = entries.get(id)
      if (entry.kind !== kind) throw new Refusal('数据不存在')
      return entry
    }
    function read(ask: Ask) {
      const sent = ask.sent as unknown as Entry
      const detail = (sent.detail ?? []).map((line, i) => ({
        ...line,
        id: i + 1,
        projectamount: sum([line.projectamount]),
      }))
      const lines = (sent.accounts ?? []).map((line, i) => ({ ...line, id: i + 1, amount: sum([line.amount]) }))
      const known = (rows: Row[], id: unknown) => rows.some((row) => row.id === Number(id))
      const faults: [boolean, string][] = [
        [!ask.text('number'), '请填写单据编号'],
        [!ask.text('servicedate'), '请选择业务日期'],
        [
          !known(company[`${partner}s`].rows, ask.int(`${partner}id`)),
          `请选择${kind === 'income' ? '客户' : '供应商'}`,
        ],
        [!known(company.people.rows, ask.int('brokerageid')), '请选择经手人'],
        [!detail.length || !detail.every((line) => known(subjects.rows, line.projectid)), '请选择科目'],
        [!lines.length || !lines.every((line) => known(accounts.rows, line.accountid)), '请选择结算账户'],
        [
          [...detail.map((line) => line.projectamount), ...lines.map((line) => line.amount)].some(
            (amount) => !isFinite(amount),
          ),
          '金额格式错误',
        ],
      ]
      const fault = faults.find(([wrong]) => wrong)
      if (fault) throw new Refusal(fault[1])
      return {
        number: ask.text('number'),
        servicedate: ask.text('servicedate'),
        brokerageid: ask.int('brokerageid'),
        relationid: ask.int(`${partner}id`),
        remarks: ask.text('remarks'),
        files: ask.text('files'),
        detail,
        accounts: lines,
      }
    }
    const review = ({ me }: Ask) => ({ isreview: true, reviewerid: me.id, reviewertime: company.time() })
    const open = (entry: Entry) => {
      if (stateOf(entry) !== '未审核') throw new Refusal(`该单据${stateOf(entry)}`)
      return entry
    }

    return {
      [`POST FS/${entity}/list`]: (ask: Ask) => {
        ask.need(`${right}.查看`)
        const subject = ask.int('projectids')
        const below = (id: number): boolean =>
          id === subject || subjects.rows.some((row) => row.id === id && row.pid > 0 && below(row.pid))
        const same = (key: string, value: number) => !ask.int(key) || ask.int(key) === value
        return paged(
          entries.rows
            .filter((entry) => entry.kind === kind)
            .filter(({ servicedate }) => within(servicedate, ask.text('servicedate1'), ask.text('servicedate2')))
            .filter(({ createddatetime }) =>
              within(createddatetime, ask.text('createddatetime1'), ask.text('createddatetime2')),
            )
            .filter((entry) => holds(ask.text('key'), entry.number, partnerOf(entry), entry.remarks))
            .filter((entry) => same('relationid', entry.relationid) && same('brokerageid', entry.brokerageid))
            .filter((entry) => same('createperson', entry.createpersonid))
            .filter((entry) => entry.accounts.some(({ accountid }) => same('accountid', accountid)))
            .filter((entry) => !subject || entry.detail.some(({ projectid }) => below(projectid)))
            .filter((entry) => !ask.int('status') || stateOf(entry) === states[ask.int('status') - 1])
            .sort((a, b) => b.servicedate.localeCompare(a.servicedate) || b.id - a.id)
            .map((entry) => ({
              id: entry.id,
              number: entry.number,
              statename: stateOf(entry),
              projects: entry.detail.map(({ projectname }) => projectname.split('/').at(-1)).join('、'),
              ispc: !!entry.ispc,
              relationname: partnerOf(entry),
              servicedate: entry.servicedate,
              payamount: paidOf(entry),
            })),
          ask,
        )
      },
      [`GET fs/${entity}/views`]: (ask: Ask) => {
        ask.need(`${right}.查看`)
        const entry = get(ask.int('id'))
        return {
          data: {
            ...entry,
            relationname: partnerOf(entry),
            brokeragename: company.nameOf(entry.brokerageid),
            accounts: entry.accounts.map((line) => ({ ...line, accountname: accounts.get(line.accountid).name })),
            totalamount: totalOf(entry),
            payamount: paidOf(entry),
            files: storedFiles(company, entry.files),
            createpersonname: company.nameOf(entry.createpersonid),
            reviewername: company.nameOf(entry.reviewerid ?? 0),
          },
        }
      },
      [`POST fs/${entity}/create`]: (ask: Ask) => {
        ask.need(`${right}.新建`)
        const settings = company.call<Record<string, boolean>>(ask.me, 'GET fs/BillSetting')
        const { id, isreview } = entries.add({
          ...read(ask),
          kind,
          isreview: false,
          createpersonid: ask.me.id,
          createddatetime: company.time(),
          ...(!settings[waits] && review(ask)),
        })
        return { id, isreview }
      },
      /** A rejected entry waits for its review again. */
      [`POST fs/${entity}/Edit`]: (ask: Ask) => {
        ask.need(`${right}.编辑`)
        const entry = get(ask.int('id'))
        if (entry.isreview || entry.isvoid) throw new Refusal(`该单据${stateOf(entry)}，不能编辑`)
        Object.assign(entry, read(ask), { isreject: false, rejectcontent: '' })
      },
      [`POST fs/${entity}/Examine`]: (ask: Ask) => {
        ask.need(`${right}.审核`)
        for (const entry of ask.ids('ids').map(get).map(open)) Object.assign(entry, review(ask))
      },
      [`POST fs/${entity}/RejectHandle`]: (ask: Ask) => {
        ask.need(`${right}.驳回`)
        Object.assign(open(get(ask.int('id'))), { isreject: true, rejectcontent: ask.text('content') })
      },
      [`POST fs/${entity}/ToVoid`]: (ask: Ask) => {
        ask.need(`${right}.作废`)
        for (const entry of ask.ids('ids').map(get)) {
          if (stateOf(entry) !== '已审核') throw new Refusal(`该单据${stateOf(entry)}`)
          entry.isvoid = true
        }
      },
    }
  }

  const counted = () => entries.rows.filter((entry) => stateOf(entry) === '已审核')
  return {
    lookups,
    routes: { ...family('income'), ...family('expense'), ...samples(company) },
    facts: {
      money: () =>
        counted().flatMap(({ id, kind, number, servicedate: date, relationid: partnerid, accounts: lines }) =>
          lines.map(({ accountid, amount }) => {
            const { type, sign } = kinds[kind]
            return { accountid, amount: sign * amount, date, type, id, number, partnerid }
          }),
        ),
      debt: () =>
        counted().map((entry) => {
          const { id, kind, number, servicedate: date, relationid: partnerid } = entry
          const { type, partner } = kinds[kind]
          return { partner, partnerid, amount: totalOf(entry), paid: paidOf(entry), date, type, id, number }
        }),
    },
  }
}

/** Two months of entries in every state, one a day; the latest four still wait for their review. */
function demoEntries(company: Company) {
  const { customers, suppliers, subjects, today, time } = company
  return Array.from({ length: 64 }, (_, i): Omit<Entry, 'id'> => {
    const kind = i % 3 ? 'income' : 'expense'
    const chosen = subjects.rows.filter((row) => row.pid && (row.accounttype === 0) === (kind === 'income'))
    const amounts = i % 5 ? [[1280, 99.9, 35600, 420.5, 7.2][i % 5]] : [1234567.89, 300.1, 0.2]
    const total = sum(amounts)
    const handled = i > 4
    return {
      kind,
      number: `${kind === 'income' ? 'SR' : 'ZC'}${today(-i).replaceAll('-', '')}101`,
      servicedate: today(-i),
      brokerageid: (i % 4) + 1,
      relationid: (i % (kind === 'income' ? customers : suppliers).rows.length) + 1,
      remarks: i % 4 ? '' : '按合同约定分两次付清，余款月底前到账。',
      files: '',
      ispc: i % 5 === 4,
      detail: amounts.map((amount, line) =>
        subjectLine(company, chosen[(i + line) % chosen.length].id, amount, line ? '' : '货款'),
      ),
      accounts: [{ accountid: (i % 4) + 1, amount: i % 7 ? total : Math.floor(total * 0.8) }],
      isreview: handled && i % 6 !== 0,
      isreject: handled && i % 6 === 0,
      isvoid: handled && i % 11 === 0 && i % 6 !== 0,
      rejectcontent: i % 12 ? '' : '金额与收据不符，请核对后重新提交',
      createpersonid: 2,
      createddatetime: time(-i, '09:12'),
      reviewerid: 1,
      reviewertime: time(-i, '17:40'),
    }
  })
}
export default money
