/*
 * Keeps unfinished income and expense entries in one table until they are sent or deleted. The two
 * kinds have their own create and edit routes, built from the kinds table, while list, get, delete
 * and send serve both and find the kind again through accounttype. Access by id goes through own,
 * which ties a draft to the person who made it.
 */
import { holds, paged, Refusal, type Ask, type MakeArea, type Row } from '../../frame/company'
import { inPeriod, subjectLine, sum } from '../../frame/records'

interface Draft extends Row {
  /** True: an expense. */
  accounttype: boolean
  number: string
  servicedate: string
  brokerageid: number
  relationid: number
  remarks: string
  detail: { projectid: number; projectname: string; projectamount: number; projectremark: string }[]
  accounts: { accountid: number; amount: number }[]
  createpersonid: number
  createddatetime: string
}
const kinds = [
  { accounttype: false, entity: 'IncomeDaily', right: '记账.收入管理', partner: 'customer' },
  { accounttype: true, entity: 'PayDaily', right: '记账.支出管理', partner: 'supplier' },
] as const
/**
 * The position in kinds matters: income must stay at 0 and expense at 1, matching false and true.
 */
const kindOf = ({ accounttype }: Pick<Draft, 'accounttype'>) => kinds[accounttype ? 1 : 0]

/** Entries that were put aside unfinished. Everybody sees their own. */
const drafts: MakeArea = (company) => {
  const { accounts, subjects } = company
  const start = {
    brokerageid: 1,
    createpersonid: 1,
    servicedate: company.today(),
    createddatetime: company.past(0, '08:40'),
  }
  const box = company.table<Draft>(
    company.demo
      ? [
          {
            ...start,
            accounttype: false,
            number: `SR${company.today().replaceAll('-', '')}901`,
            relationid: 16,
            remarks: '等客户确认金额后再结算。',
            detail: [subjectLine(company, 2, 36800)],
            accounts: [{ accountid: 2, amount: 20000 }],
          },
          {
            ...start,
            accounttype: true,
            number: '',
            relationid: 0,
            remarks: '',
            detail: [subjectLine(company, subjects.rows.find(({ name }) => name === '差旅费')!.id, 268.5, '停车费')],
            accounts: [{ accountid: 0, amount: 0 }],
          },
        ]
      : [],
  )
  // Someone else's draft is refused as if it did not exist, so the answer does not reveal it. The
  // key varies because Delete sends its id under ids.
  const own = (ask: Ask, key = 'id') => {
    const draft = box.get(ask.int(key))
    if (draft.createpersonid !== ask.me.id) throw new Refusal('数据不存在')
    return draft
  }
  // The partner decides which field is read, customerid or supplierid, and both end up in
  // relationid. The two lists are merely cast, so their amounts have to pass through sum before
  // they are stored.
  function read(ask: Ask, partner: string) {
    const detail = (ask.sent.detail ?? []) as Draft['detail']
    const lines = (ask.sent.accounts ?? []) as Draft['accounts']
    sum([...detail.map((line) => line.projectamount), ...lines.map((line) => line.amount)]) // refuses what is no number
    return {
      number: ask.text('number'),
      servicedate: ask.text('servicedate'),
      brokerageid: ask.int('brokerageid'),
      relationid: ask.int(`${partner}id`),
      remarks: ask.text('remarks'),
      detail,
      accounts: lines,
    }
  }
  // Names and totals are worked out on each reading and not stored. A relationid that matches no
  // row leaves relationname undefined, and an unknown account becomes null, as with the demo line
  // whose accountid is 0.
  const shown = (draft: Draft) => ({
    ...draft,
    relationname: company[`${kindOf(draft).partner}s`].rows.find(({ id }) => id === draft.relationid)?.name,
    brokeragename: company.nameOf(draft.brokerageid),
    accounts: draft.accounts.map((line) => ({
      ...line,
      account: accounts.rows.find(({ id }) => id === line.accountid) ?? null,
    })),
    totalamount: sum(draft.detail.map((line) => line.projectamount)),
    payamount: sum(draft.accounts.map((line) => line.amount)),
    createpersonname: company.nameOf(draft.createpersonid),
  })

  const writing = kinds.map(({ accounttype, entity, right, partner }) => ({
    [`POST fs/${entity}/DraftCreate`]: (ask: Ask) => {
      ask.need(`${right}.新建`)
      // A draft has no field for attachments, so they are refused openly and not dropped in
      // silence.
      if (ask.text('files')) throw new Refusal('挂单暂不支持附件')
      box.add({ ...read(ask, partner), accounttype, createpersonid: ask.me.id, createddatetime: company.time() })
    },
    // Ownership is checked before the input is read. Since read returns neither accounttype nor
    // the creator and creation time, these survive an edit.
    [`POST fs/${entity}/DraftEdit`]: (ask: Ask) => void Object.assign(own(ask), read(ask, partner)),
  }))
  return {
    routes: {
      ...writing[0],
      ...writing[1],
      'POST FS/DraftBox/List': (ask) => {
        const recent = inPeriod(company, ask.text('timelimit'))
        // The key is tested after shown has run, because the partner's name exists only there.
        const found = box.rows
          .filter((draft) => draft.createpersonid === ask.me.id && recent(draft.createddatetime))
          .map((draft) => ({ id: draft.id, data: shown(draft) }))
          .filter(({ data }) => holds(ask.text('key'), data.number, data.relationname, data.remarks))
        // Puts the latest added first. The filter made a new array, so reversing it leaves the
        // table's order alone.
        return paged(found.reverse(), ask)
      },
      'GET fs/DraftBox/Get': (ask) => ({ id: ask.int('id'), data: shown(own(ask)) }),
      'GET fs/DraftBox/Delete': (ask) => box.remove([own(ask, 'ids').id]),
      /** Becomes an entry, if it is fit to be one. */
      'GET fs/DraftBox/Send': (ask) => {
        // The draft is removed after the create route has accepted it; a refusal thrown there
        // leaves it in the box to be corrected.
        const draft = own(ask)
        const { entity, partner } = kindOf(draft)
        company.call(ask.me, `POST fs/${entity}/create`, { ...draft, [`${partner}id`]: draft.relationid })
        box.remove([draft.id])
      },
    },
  }
}
export default drafts
