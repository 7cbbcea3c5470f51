/*
 * Serves the pick lists straight from the company's rows, working out each account's balance on
 * request. Accounts that aren't open are left out only if `showopen` is sent. When no account is
 * the default, the answer is an empty one with id 0, so the caller needn't handle a failure.
 */
import { holds, paged, type Area, type Company } from '../../frame/company'
import { choiceTree } from '../../frame/tree'
import { balanceOf } from './balances'

/** What forms choose from: accounts, subjects, suppliers. */
export function choices(company: Company): Area['routes'] {
  const { accounts, subjects, suppliers } = company
  return {
    'POST fs/Account/List': (ask) =>
      paged(
        accounts.rows
          .filter(({ name, isopen }) => holds(ask.text('key'), name) && (isopen || !ask.flag('showopen')))
          .map((account) => ({ ...account, balance: balanceOf(company, account) })),
        ask,
      ),
    'GET fs/Account/GetDefault': () => accounts.rows.find(({ isdefault }) => isdefault) ?? { id: 0, name: '' },
    'GET fs/billproject/GetList': (ask) =>
      choiceTree(subjects.rows.filter(({ accounttype }) => accounttype === ask.int('accounttype'))),
    'POST fs/Supplier/list': (ask) =>
      paged(
        suppliers.rows.filter(({ name, number }) => holds(ask.text('key'), name, number)),
        ask,
      ),
  }
}
