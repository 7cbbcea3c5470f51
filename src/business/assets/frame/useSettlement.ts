import { rowCopies } from '@/util/form'
import { emptyAccount, startOnDefault, type AccountLine } from '@/business/document/accounts'

/**
 * The account lines of an intake or a repair. Their amounts don't follow the total. The lines of a new document start
 * with the module's default account.
 */
export function useSettlement(form: { Accounts: AccountLine[] }, { isNew }: { isNew: boolean }) {
  if (isNew) form.Accounts = [emptyAccount()]
  return {
    account: isNew ? startOnDefault('/api/fa', form.Accounts) : undefined,
    copies: () => rowCopies(form.Accounts, 'accountid', 'amount'),
  }
}
