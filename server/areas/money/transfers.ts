/*
 * Records transfers between two of the company's accounts as reviewed documents of one book.
 * `read` checks the request, and the reviewed table keeps the transfer and takes it through
 * examining, rejecting and voiding. Once booked, it is told as two `money` facts, one for each
 * account.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { reviewedTable, sourceOf, usualCodes, type Reviewed } from '../../frame/reviewed'
import { accountName, amountOf, modules, yuan, type MoneyBook } from './books'
import { demoTransfers } from './demo'

/**
 * The direction lies in which account is which, as a single amount serves both ends.
 */
export interface Transfer {
  accountoutid: number
  accountinid: number
  amount: number
}

/** Money from one settlement account to another. */
export function transfers(company: Company, book: MoneyBook): Area {
  function read(ask: Ask) {
    const [accountoutid, accountinid] = [ask.int('accountoutid'), ask.int('accountinid')]
    const amount = amountOf(ask, 'amount')
    // With the same account on both sides the two movements would cancel out, and an amount of 0
    // would move nothing.
    refuseIf(
      [!isKnown(company.accounts, accountoutid), '请选择转出账户'],
      [!isKnown(company.accounts, accountinid), '请选择转入账户'],
      [accountoutid === accountinid, '转出账户与转入账户不能相同'],
      [!amount, '转账金额必须大于0'],
    )
    return { accountoutid, accountinid, amount, remarks: ask.text('remark') }
  }
  const table = reviewedTable<Transfer>(company, {
    right: `${modules[book]}.账户转账`,
    setting: { book, key: 'transferaccountsstatus' },
    notice: { type: book === 'fs' ? 602 : 402, text: () => '提交了一笔账户转账，请审核' },
    read,
    demo: () => demoTransfers(company, book),
  })
  // Shapes the list row and the view alike. `remarks` and `reviewername` are taken out of `head`
  // so that they are answered under `remark` and `reviewer` alone, and `amount` has to follow the
  // spread to replace the stored figure.
  function shown(transfer: Reviewed<Transfer>) {
    const { remarks, reviewername, ...head } = table.shown(transfer)
    return {
      ...head,
      accountoutname: accountName(company, transfer.accountoutid),
      accountinname: accountName(company, transfer.accountinid),
      amount: yuan(transfer.amount),
      remark: remarks,
      reviewer: reviewername,
    }
  }

  return {
    routes: {
      [`POST ${book}/BillTransfer/list`]: table.list({
        row: shown,
        states: { key: 'searchtype', codes: usualCodes },
        // The search goes by the names of both accounts, which are looked up from the stored ids.
        search: ({ accountoutid, accountinid }) => [accountoutid, accountinid].map((id) => accountName(company, id)),
        where: ({ accountoutid, accountinid }, ask) =>
          isAsked(ask, 'accountoutid', accountoutid) && isAsked(ask, 'accountinid', accountinid),
      }),
      [`GET ${book}/BillTransfer/views`]: table.view(shown),
      [`POST ${book}/BillTransfer/create`]: table.create,
      [`POST ${book}/BillTransfer/Examine`]: table.examine('ids'),
      [`POST ${book}/BillTransfer/RejectHandle`]: table.reject('id'),
      [`POST ${book}/BillTransfer/ToVoid`]: table.tovoid('ids'),
    },
    facts: {
      // The two amounts add up to 0: moving 300 gives -300 on one account and 300 on the other, so
      // the total over the accounts stays the same.
      money: () =>
        table.booked().flatMap((transfer) => [
          { ...sourceOf(book, '转出金额', transfer), accountid: transfer.accountoutid, amount: -transfer.amount },
          { ...sourceOf(book, '转入金额', transfer), accountid: transfer.accountinid, amount: transfer.amount },
        ]),
    },
    messages: table.messages,
    // Both ends count as used for every transfer in the table, whether booked or not.
    uses: () => ({ accounts: table.rows.flatMap(({ accountoutid, accountinid }) => [accountoutid, accountinid]) }),
  }
}
