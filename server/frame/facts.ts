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
  /** The document's line, if it has several. */
  lineid?: number
  remarks?: string
  /** The document is void. Ledgers still show it, but no sum includes it. */
  isvoid?: boolean
}
/** The facts that areas tell about their reviewed documents. All balances, ledgers and debts are sums of them. */
export interface Facts {
  /** A payment through an account. It is negative if money goes out. */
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
    /** The state of an order, if it isn't only reviewed: "全部退货". */
    state?: string
    contactsid?: number
    contactsname?: string
    contractid?: number
    contractname?: string
  }
  /**
   * A movement of goods in a warehouse. It is negative if they go out. `cost` is that of one unit, if the document sets
   * it.
   */
  stock: Source & { goodsid: number; warehouseid: number; quantity: number; cost?: number; partnername?: string }
}
