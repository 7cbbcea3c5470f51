import { suggest } from '@/util/suggest'
import { defaultAccount, nextNumber } from '../document/proposals'
import type { Book } from './books'

/** The next free number of that kind, unless the user has typed one meanwhile. */
export const suggestNumber = (form: { Number: string }, kind: string) =>
  suggest(
    form,
    nextNumber(kind).then((number) => ({ Number: number ?? '' })),
  )

/** The book's default account, unless the user has chosen one meanwhile. */
export const suggestAccount = (form: { AccountId: number; AccountName: string }, book: Book) =>
  suggest(
    form,
    defaultAccount(`/api/${book}`).then(({ accountid, accountname }) => ({
      AccountId: accountid ?? 0,
      AccountName: accountname ?? '',
    })),
  )
