/*
 * Maintains the company's one list of suppliers for either book, where the book decides the route
 * paths and the module of the rights. `read` checks a request and turns it into the stored fields,
 * and `masterTable` combines it with the rules on rights and use into create, edit and delete.
 */
import type { Supplier } from '../../data/money'
import { refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { masterTable } from '../../frame/master'
import { storedFiles } from '../../frame/records'
import { modules, type MoneyBook } from './books'

export function suppliers(company: Company, book: MoneyBook): Area {
  function read(ask: Ask, old?: Supplier): Omit<Supplier, 'id'> {
    // An edit keeps the number given at creation and ignores the one sent. The check for
    // duplicates leaves out `old` by identity, so it has to be the very row of the table;
    // otherwise an edit would clash with its own number.
    const number = old?.number ?? ask.text('number')
    refuseIf(
      [!number, '请填写供应商编号'],
      [company.suppliers.rows.some((row) => row !== old && row.number === number), '该供应商编号已存在'],
      [!ask.text('contacts'), '请填写联系人'],
    )
    return {
      number,
      name: ask.text('name'),
      contacts: ask.text('contacts'),
      tel: ask.text('tel'),
      mobile: ask.text('mobile'),
      qq: ask.text('qq'),
      weixin: ask.text('weixin'),
      fax: ask.text('fax'),
      email: ask.text('email'),
      address: ask.text('address'),
      remarks: ask.text('remarks'),
      files: ask.text('files'),
    }
  }
  const table = masterTable(company, company.suppliers, {
    // trade's forms add a supplier on bookkeeping's page
    right: (operation) => `${modules[book]}.供应商.${operation}${operation === '新建' ? '|进销存.供应商.新建' : ''}`,
    noun: '供应商',
    read,
    // Debts count as use too, void ones included. The side is compared along with the id because a
    // customer may have the same number as a supplier.
    inUse: ({ id }) =>
      company.isUsed('suppliers', id) ||
      company.facts('debt', { withVoided: true }).some((debt) => debt.partner === 'supplier' && debt.partnerid === id),
  })

  return {
    routes: {
      [`POST ${book}/Supplier/list`]: table.list({
        forAll: true,
        row: ({ id, number, name, contacts, mobile }) => ({ id, number, name, contacts, mobile }),
        search: ({ number, contacts }) => [number, contacts],
        // With `searchtype` 1 the oldest come first, otherwise the newest. Equal times are settled
        // by id inside the sign, so one order is the exact reverse of the other.
        order: (a, b, ask) =>
          (ask.int('searchtype') === 1 ? 1 : -1) *
          (a.createddatetime!.localeCompare(b.createddatetime!) || a.id - b.id),
      }),
      [`GET ${book}/Supplier/Views`]: table.view((supplier) => ({
        ...table.shown(supplier),
        files: storedFiles(company, supplier.files),
        updatedatetime: supplier.updateddatetime ?? '',
      })),
      [`POST ${book}/Supplier/create`]: table.create,
      [`POST ${book}/Supplier/Edit`]: table.edit,
      [`POST ${book}/Supplier/delete`]: table.delete('ids'),
    },
  }
}
