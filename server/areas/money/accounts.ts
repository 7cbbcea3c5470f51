/*
 * Builds the account routes of one book on top of records that the books share. A master table
 * does the listing, viewing and saving, and calls the functions given to it here for reading a
 * request, checking use, shaping rows and tidying up after a save. Balances and flows are not
 * stored but summed from money facts on each request.
 */
import { accountTypes, type Account } from '../../data/money'
import { isAsked, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { masterTable } from '../../frame/master'
import { sum } from '../../frame/records'
import { modules, yuan, type MoneyBook } from './books'

const movedThrough = (company: Company, { id }: Account) =>
  company.facts('money').filter(({ accountid }) => accountid === id)

/**
 * An initial amount of 100 with movements of 50 and -20 gives 130; without movements the initial
 * amount is the balance.
 */
export const balanceOf = (company: Company, account: Account) =>
  sum([account.initialamount, ...movedThrough(company, account).map(({ amount }) => amount)])

/** The settlement accounts as one book keeps them: the records are shared, the default is the book's own. */
export function accounts(company: Company, book: MoneyBook): Area {
  const { rows } = company.accounts
  // Gives isfsdefault or ispsidefault. The const type keeps it usable as a key of Account.
  const isDefault = `is${book}default` as const

  function read(ask: Ask, old?: Account): Omit<Account, 'id'> {
    // Taken from the request only on creation; an edit keeps the old amount whatever is sent. With
    // ?? an old amount of 0 is kept as well.
    const initialamount = old?.initialamount ?? sum([ask.text('balance')])
    // The computed key must stay last: it overwrites this book's default flag, while the other
    // book's flag is carried over from the old record.
    const fields = {
      name: ask.text('name'),
      anothername: ask.text('anothername'),
      accounttype: ask.int('accounttype'),
      bankaccount: ask.text('bankaccount'),
      bankname: ask.text('bankname'),
      accountnumber: ask.text('accountnumber'),
      initialamount,
      sort: ask.int('sort'),
      isuse: ask.flag('isuse'),
      isfsdefault: !!old?.isfsdefault,
      ispsidefault: !!old?.ispsidefault,
      [isDefault]: ask.flag(book === 'fs' && !old ? 'isdefault' : isDefault),
    }
    // Types count from 1, so 0 looks up index -1, finds nothing and is refused. Both default flags
    // are tested, because the account may be the default of the other book.
    refuseIf(
      [!accountTypes[fields.accounttype - 1], '请选择账户类型'],
      [!fields.isuse && (fields.isfsdefault || fields.ispsidefault), '默认账户不能停用'],
    )
    return fields
  }
  const table = masterTable(company, company.accounts, {
    right: (operation) => `${operation === '删除' ? '管理中心' : modules[book]}.结算账户.${operation}`,
    noun: '账户',
    read,
    // Voided movements are asked for too, so an account that appears only in voided documents
    // still counts as used.
    inUse: ({ id }) =>
      company.isUsed('accounts', id) ||
      company.facts('money', { withVoided: true }).some((one) => one.accountid === id),
    afterSave(saved) {
      // Compares by identity, so saved has to be the very object held in rows. Saving with the
      // flag off leaves the other accounts alone.
      if (saved[isDefault]) for (const other of rows) other[isDefault] = other === saved
    },
  })

  const row = (account: Account) => ({
    ...table.shown(account),
    accounttypename: accountTypes[account.accounttype - 1],
    initialamount: yuan(account.initialamount),
    balance: yuan(balanceOf(company, account)),
  })
  function view(account: Account) {
    // Movements of 50, 30 and -20 give an inflow of 80 and a net of 60, hence an outflow of 80 -
    // 60 = 20, shown as positive. The last date is that of the latest incoming movement, or empty
    // without one.
    const moved = movedThrough(company, account)
    const received = moved.filter(({ amount }) => amount > 0)
    const inflow = sum(received.map(({ amount }) => amount))
    const net = sum(moved.map(({ amount }) => amount))
    return {
      ...row(account),
      inflowfund: yuan(inflow),
      outflowfunds: yuan(sum([inflow, -net])),
      netinflow: yuan(net),
      lastdatetime: received.reduce((last, { date }) => (date > last ? date : last), ''),
      updatedatetime: account.updateddatetime ?? '',
    }
  }

  // Only fs gets a delete route; for another book the spread value is false, which adds nothing.
  return {
    routes: {
      [`POST ${book}/Account/List`]: table.list({
        forAll: true,
        row,
        search: ({ anothername, accountnumber }) => [anothername, accountnumber],
        // Accounts out of use are listed unless showopen is set.
        where: ({ isuse, accounttype }, ask) =>
          (isuse || !ask.flag('showopen')) && isAsked(ask, 'accounttype', accounttype),
        order: (a, b) => a.sort - b.sort,
      }),
      [`GET ${book}/Account/GetDefault`]: () => {
        // Without a default account the empty object lets the defaults apply, giving id 0 and an
        // empty name.
        const { id = 0, name = '' } = rows.find((account) => account[isDefault]) ?? {}
        return { id, name }
      },
      // The 0 makes an empty table yield 1, where Math.max without arguments would give -Infinity.
      // Sorts of 1, 2 and 7 yield 8.
      [`GET ${book}/Account/GenerateSort`]: () => Math.max(0, ...rows.map(({ sort }) => sort)) + 1,
      [`GET ${book}/Account/views`]: table.view(view),
      [`POST ${book}/Account/create`]: table.create,
      [`POST ${book}/Account/Edit`]: table.edit,
      ...(book === 'fs' && { 'POST fs/Account/delete': table.delete('ids') }),
    },
  }
}
