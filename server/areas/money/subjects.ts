/*
 * Keeps the income and expense subjects as trees in `company.subjects`, one table that both books
 * work on. The book changes just the route paths and the rights asked for. `treeTable` gets `read`
 * and the rules on rivals and use, and provides view, create, edit and delete; the two list routes
 * pick one type before they shape the rows into a tree.
 */
import type { Subject } from '../../data/money'
import { refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { choiceTree, liesUnder, nested, treeTable } from '../../frame/tree'
import type { MoneyBook } from './books'

const rights = { fs: '记账.收支科目管理', psi: '进销存.收支科目' }

/** The two trees of income and expense subjects. Who may change a subject may delete it. */
export function subjects(company: Company, book: MoneyBook): Area {
  const { rows } = company.subjects
  const table = treeTable(company, company.subjects, {
    right: (operation) => `${rights[book]}.${operation === '删除' ? '编辑' : operation}`,
    noun: '科目',
    read(ask, old): Omit<Subject, 'id'> {
      // An edit keeps the type the subject has, whatever is sent, as its children share that type.
      // For a new subject a sent number other than 0 becomes 1.
      const accounttype = old?.accounttype ?? (ask.int('accounttype') ? 1 : 0)
      const pid = ask.int('pid')
      // Refuses a parent from the other tree. A `pid` that no row has passes, as for a subject at
      // the top.
      refuseIf([rows.some((row) => row.id === pid && row.accounttype !== accounttype), '上级科目的类型不一致'])
      return { accounttype, pid, name: ask.text('name'), active: ask.flag('active'), remark: ask.text('remark') }
    },
    rivals: (one, other) => one.accounttype === other.accounttype,
    inUse: ({ id }) => company.isUsed('subjects', id),
  })
  const ofType = (ask: Ask) => rows.filter(({ accounttype }) => accounttype === ask.int('accounttype'))

  // The choices leave out what lies under the asked subject, since a descendant chosen as parent
  // would close the tree into a ring.
  return {
    routes: {
      /** What may be chosen; with an `Id`, as that subject's parent. */
      [`GET ${book}/billproject/GetList`]: (ask) =>
        choiceTree(
          ofType(ask).filter(({ id, active }) => active && !(ask.int('id') && liesUnder(table, id, ask.int('id')))),
        ),
      /** `Active` 1 asks for those in use only. */
      [`GET ${book}/billproject/TableList`]: (ask) =>
        nested(
          ofType(ask).filter(({ active }) => active || ask.int('active') !== 1),
          ({ id, name, active }) => ({ key: id, title: active ? name : `${name}（已停用）`, isactive: active }),
        ),
      [`POST ${book}/billproject/Views`]: table.view((subject) => {
        const { id, pid, name, accounttype, active, remark, pname } = table.shown(subject)
        return { id, pid, pidname: pname || '顶级', name, accounttype, active, remark: remark || null }
      }),
      [`POST ${book}/billproject/create`]: table.create,
      [`POST ${book}/billproject/Edit`]: table.edit,
      [`GET ${book}/billproject/Delete`]: table.delete('id'),
    },
  }
}
