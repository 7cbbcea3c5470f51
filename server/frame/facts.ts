/** Bookkeeping and purchase–sales–stock: they share the accounts, but each has its own debts and ledgers. */
export type Book = 'fs' | 'psi'
/** The document that a fact comes from, as a ledger names it. */
export interface Source {
  book: Book
  /** The name by which a ledger's row leads to the document: "收入管理", "销售单出货". */
  type: string
  id: number
  number: string
  date: string
  /** The handler. */
  brokerageid?: number
  /** Which of the document's lines, where it has several. */
  lineid?: number
  remarks?: string
  /** Ledgers still list it; no sum counts it. */
  isvoid?: boolean
}
/** What areas tell each other of their reviewed documents: balances, ledgers and unpaid totals are sums over it. */
export interface Facts {
  /** Money through an account; what goes out is negative. */
  money: Source & { accountid: number; amount: number; partnerid?: number; partnername?: string }
  /**
   * What a partner owes us (customers) or we owe a partner (suppliers), and what was paid with it. A return has both
   * amounts negative; a collection or a payment has its discount as a negative `amount`.
   */
  debt: Source & {
    partner: 'customer' | 'supplier'
    partnerid: number
    amount: number
    paid: number
    /** The entry or order that a return, a collection or a payment belongs to. */
    sourceid?: number
    /** Of an order, where it says more than that it is reviewed: "全部退货". */
    state?: string
    contactsid?: number
    contactsname?: string
    contractid?: number
    contractname?: string
  }
  /** Goods into a warehouse; what goes out is negative. `cost` is that of one unit, where the document sets it. */
  stock: Source & { goodsid: number; warehouseid: number; quantity: number; cost?: number; partnername?: string }
}
