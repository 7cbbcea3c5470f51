import { reactive } from 'vue'
import { rowCopies } from '@/util/form'
import { suggest } from '@/util/suggest'
import type { AccountLine } from '../../document/accounts'
import { defaultAccount } from '../../document/proposals'

/**
 * The account lines of an intake or a repair. Their amounts are the user's and never follow the total. Those of a new
 * document start on the module's default account, those added to a stored one on none.
 */
export function useSettlement(form: { Accounts: AccountLine[] }, { isNew }: { isNew: boolean }) {
  const usual = reactive({ accountid: 0, accountname: '' })
  const fresh = (): AccountLine => ({ ...usual, amount: '' })
  if (isNew) {
    form.Accounts = [fresh()]
    const account = defaultAccount('/api/fa')
    void suggest(usual, account)
    void suggest(form.Accounts[0], account)
  }
  return { fresh, copies: () => rowCopies(form.Accounts, 'accountid', 'amount') }
}
