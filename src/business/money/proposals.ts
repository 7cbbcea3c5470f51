import { suggest } from '@/util/suggest'
import { readDefault } from '@/business/document/proposals'
import type { Book } from './books'

/** Fills in the module's default account, if the user hasn't chosen one meanwhile. */
export const suggestAccount = (form: { AccountId: number; AccountName: string }, book: Book) =>
  suggest(
    form,
    readDefault(`/api/${book}/Account/GetDefault`).then(({ id, name }) => ({
      AccountId: id ?? 0,
      AccountName: name ?? '',
    })),
  )
