import { suggest } from '@/util/suggest'
import { defaultAccount } from '@/business/document/proposals'
import type { Book } from './books'

/** Fills in the module's default account, if the user hasn't chosen one meanwhile. */
export const suggestAccount = (form: { AccountId: number; AccountName: string }, book: Book) =>
  suggest(
    form,
    defaultAccount(`/api/${book}`).then(({ accountid, accountname }) => ({
      AccountId: accountid ?? 0,
      AccountName: accountname ?? '',
    })),
  )
