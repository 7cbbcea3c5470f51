import { rowCopies } from '@/util/form'
import { emptyAccount, startOnDefault, type AccountLine } from '../../document/accounts'

/**
 * The account lines of an intake or a repair. Their amounts are the user's and never follow the total. Those of a new
 * document start on the module's default account, those added to a stored one on none.
 */
export function useSettlement(form: { Accounts: AccountLine[] }, { isNew }: { isNew: boolean }) {
  if (isNew) form.Accounts = [emptyAccount()]
  return {
    account: isNew ? startOnDefault('/api/fa', form.Accounts) : undefined,
    copies: () => rowCopies(form.Accounts, 'accountid', 'amount'),
  }
}
