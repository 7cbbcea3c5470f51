/*
 * Keeps each person's memos and categories and answers the routes that list, open, write and
 * delete them. Records addressed by id pass through one lookup that knows only the caller's own
 * rows. A memo refers to its category by id, 0 meaning none, and to records of other modules by
 * links, which are resolved through those modules' list routes when the memo is opened. Creating,
 * editing or deleting a memo also calls oa/FollowMemo with its id, text and schedule flag.
 */
import { holds, paged, Refusal, type Ask, type MakeArea, type Person, type Row } from '../../frame/company'
import { storedFiles } from '../../frame/records'

interface Category extends Row {
  staffid: number
  name: string
  colortype: number
}
/**
 * The Chinese kind name is the key that leads to the list route, and moduletableid is the record
 * looked for there; moduleid only selects the module name shown.
 */
interface Relation {
  moduleid: number
  moduletablename: string
  moduletablenamechn: string
  moduletableid: number
  memorandumid: number
}
/**
 * memorandumtypeid is 0 for a memo without a category. files stays text in the table and is
 * expanded by storedFiles only when the memo is opened.
 */
interface Memo extends Row {
  staffid: number
  memorandumtypeid: number
  title: string
  remarks: string
  files: string
  relations: Relation[]
  asyncschedule: boolean
  createddatetime: string
}

/** Where a linked record is found again, by the name of its kind. */
const lists: Record<string, string> = {
  收入管理: 'FS/IncomeDaily',
  支出管理: 'FS/PayDaily',
  账户转账: 'FS/BillTransfer',
  客户应收: 'FS/Receivable',
  供应商应付: 'FS/Payable',
  销售单: 'PSI/Sales',
  销售退货单: 'PSI/SalesReturn',
  进货单: 'PSI/Stock',
  进货退货单: 'PSI/StockReturn',
  客户: 'CRM/Customer',
  联系人: 'CRM/Contacts',
  线索: 'CRM/Clue',
  商机: 'CRM/opportunity',
  合同: 'CRM/contract',
  任务: 'OA',
  指令: 'OA',
  员工: 'HR/Staff',
}
/**
 * Indexed by moduleid. The empty first entry makes the ids start at 1, so 3 gives CRM and 5 gives
 * HR.
 */
const modules = ['', 'FS', 'PSI', 'CRM', 'OA', 'HR']

const notes = [
  ['周例会要点', '1. 第二季度回款进度\n2. 新品上架时间\n3. 仓库盘点人员安排\n4. 其他事项'],
  ['拜访杭州岚舟贸易', '带上新版报价单和样品，确认年度供货合同的付款方式。'],
  ['办公室绿植每周一、周四浇水，节假日由值班同事负责，注意不要浇到插座和地毯上', '钥匙在前台抽屉。'],
  ['发票抬头', '澄屿商贸有限公司\n税号见财务共享文件夹'],
  ['面试安排', '周三 14:00 会议室二，销售代表两位。'],
] as const

/** Everybody's own notes and their categories. */
const memo: MakeArea = (company) => {
  const categories = company.table<Category>()
  const memos = company.table<Memo>()
  if (company.demo)
    for (const { id: staffid } of company.people.rows.slice(0, 12)) {
      // Keeps only the first of the four categories. The memos below reach the others by adding to
      // its id, which relies on the four being added one after another with consecutive ids: i = 5
      // gives work.id + 1, while i = 6 gives 0.
      const [work] = ['工作', '客户', '学习', '生活'].map((name, i) =>
        categories.add({ staffid, name, colortype: [0, 2, 4, 5][i] }),
      )
      // Counts down so that the oldest memo is added first and the list's reverse shows the newest
      // on top. Person 1 gets 24 memos with offsets from -47 up to -1, the others five each.
      for (let i = staffid === 1 ? 23 : 4; i >= 0; i--) {
        const [title, remarks] = notes[i % notes.length]
        memos.add({
          staffid,
          title,
          remarks,
          memorandumtypeid: i % 3 ? work.id + (i % 4) : 0,
          files: '',
          relations: staffid === 1 && i % 5 === 1 ? [link(3, 'Customer', '客户', 1), link(5, 'Staff', '员工', 3)] : [],
          asyncschedule: i % 5 === 4,
          createddatetime: company.time(-i * 2 - 1, '16:20'),
        })
      }
    }
  const own = <R extends Row & { staffid: number }>(rows: R[], ask: Ask) =>
    rows.filter(({ staffid }) => staffid === ask.me.id)
  // An unknown id and another person's id end in the same refusal, so the answer does not tell
  // whether the record exists.
  const one = <R extends Row & { staffid: number }>(rows: R[], ask: Ask, id: number) => {
    const row = own(rows, ask).find((other) => other.id === id)
    if (!row) throw new Refusal('数据不存在')
    return row
  }
  // Searches all categories, since written has already checked that the id belongs to the memo's
  // owner. With no match the result is undefined, which the caller shows as an empty name.
  const categoryOf = ({ memorandumtypeid }: Memo) => categories.rows.find(({ id }) => id === memorandumtypeid)

  /** What a link shows; less when the record has gone or the person may not see it. */
  function summary(me: Person, { moduleid, moduletablenamechn, moduletableid }: Relation) {
    // The record is fetched in the name of me through its module's list route, so that route's own
    // checks apply: 员工 leads to POST HR/Staff/list.
    const modulename = modules[moduleid]
    try {
      // The record is looked for within one answer, hence the very large page size; a row outside
      // that page would seem to be gone. modular is undefined for kinds other than the two that
      // share the OA list.
      const { rows } = company.call<{ rows: Row[] }>(me, `POST ${lists[moduletablenamechn]}/list`, {
        pagesize: 100_000,
        modular: { 任务: 'task', 指令: 'directive' }[moduletablenamechn],
      })
      // Spreading undefined adds nothing, so a vanished record leaves just the module name. That
      // name comes last and wins over a field of the same name in the row.
      return { ...rows.find(({ id }) => id === moduletableid), modulename }
    } catch (problem) {
      // A refusal costs only the details of this one link. Other errors are passed on, so that a
      // real failure does not look like a missing record.
      if (problem instanceof Refusal) return { modulename }
      throw problem
    }
  }
  function written(ask: Ask) {
    const title = ask.text('title').trim()
    const remarks = ask.text('remarks').trim()
    if (!title) throw new Refusal({ Title: '标题不能为空' })
    if (!remarks) throw new Refusal({ Remarks: '备忘录内容不能为空' })
    // Called for its refusal alone, to keep a memo out of somebody else's category; 0 skips the
    // check.
    if (ask.int('memorandumtypeid')) one(categories.rows, ask, ask.int('memorandumtypeid'))
    return {
      title,
      remarks,
      memorandumtypeid: ask.int('memorandumtypeid'),
      files: ask.text('files'),
      relations: (ask.sent.relations ?? []) as Relation[],
      asyncschedule: ask.flag('asyncschedule'),
    }
  }
  const tellFeed = ({ me }: Ask, { id, remarks, asyncschedule }: Memo) =>
    void company.call(me, 'CALL oa/FollowMemo', { memorandumid: id, remarks, asyncschedule })
  // Leaves out staffid, so assigning the result to an existing category on edit cannot change its
  // owner.
  function category(ask: Ask) {
    const name = ask.text('name').trim()
    if (!name) throw new Refusal({ Name: '分类名称不能为空' })
    return { name, colortype: ask.int('colortype') }
  }

  return {
    routes: {
      'GET mark/MemorandumType/list': (ask) => own(categories.rows, ask),
      'POST mark/MemorandumType/create': (ask) => void categories.add({ staffid: ask.me.id, ...category(ask) }),
      'POST mark/MemorandumType/edit': (ask) =>
        void Object.assign(one(categories.rows, ask, ask.int('id')), category(ask)),
      // the memos of a deleted category stay, without one
      'GET mark/MemorandumType/delete': (ask) => {
        // All ids are checked before anything is removed, so one foreign id refuses the whole
        // batch.
        const ids = ask.ids('ids').map((id) => one(categories.rows, ask, id).id)
        categories.remove(ids)
        for (const row of memos.rows) if (ids.includes(row.memorandumtypeid)) row.memorandumtypeid = 0
      },
      'POST mark/Memorandum/list': (ask) => {
        ask.need('办公协同.备忘录.查看')
        // A typeid of 0 switches the category filter off. The key is compared with the title only.
        const type = ask.int('typeid')
        return paged(
          own(memos.rows, ask)
            .filter((row) => (!type || row.memorandumtypeid === type) && holds(ask.text('key'), row.title))
            .map(({ id, title, remarks, createddatetime, asyncschedule }) => ({
              id,
              title,
              remarks,
              createddatetime,
              asyncschedule,
            }))
            .reverse(),
          ask,
        )
      },
      'GET mark/Memorandum/Views': (ask) => {
        ask.need('办公协同.备忘录.查看')
        const row = one(memos.rows, ask, ask.int('id'))
        return {
          ...row,
          memorandumtypename: categoryOf(row)?.name ?? '',
          files: storedFiles(company, row.files),
          relations: row.relations.map((relation) => ({ ...relation, info: summary(ask.me, relation) })),
        }
      },
      'POST mark/Memorandum/create': (ask) => {
        ask.need('办公协同.备忘录.新建')
        // Owner and creation time are set here and not in written, so that an edit keeps both.
        tellFeed(ask, memos.add({ staffid: ask.me.id, createddatetime: company.time(), ...written(ask) }))
      },
      'POST mark/Memorandum/edit': (ask) => {
        ask.need('办公协同.备忘录.编辑')
        // written runs to its end before the assignment begins, so a refused edit leaves the
        // stored memo unchanged.
        tellFeed(ask, Object.assign(one(memos.rows, ask, ask.int('id')), written(ask)))
      },
      'GET mark/Memorandum/delete': (ask) => {
        ask.need('办公协同.备忘录.删除')
        // Holds on to the rows and not just their ids, because the calls after the removal still
        // need id and text.
        const gone = ask.ids('ids').map((id) => one(memos.rows, ask, id))
        memos.remove(gone.map(({ id }) => id))
        // The flag is switched off on a copy, which reports the memo as no longer scheduled
        // whatever it was before.
        for (const row of gone) tellFeed(ask, { ...row, asyncschedule: false })
      },
    },
  }
}
/**
 * Used further up, inside memo, which works because memo is exported after this line and so cannot
 * be called before it has run.
 */
const link = (moduleid: number, moduletablename: string, moduletablenamechn: string, moduletableid: number) => ({
  moduleid,
  moduletablename,
  moduletablenamechn,
  moduletableid,
  memorandumid: 0,
})

export default memo
