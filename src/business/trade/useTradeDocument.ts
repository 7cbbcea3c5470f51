import { cover } from '@/platform/dialogs'
import { uri } from '@/platform/uri'
import { sumMoney } from '@/util/numbers'
import { unwrap } from '@/util/request'
import { askFor, useReviewedDocument } from '@/business/document/reviewed'
import type { TradeKind } from './kinds'
import type { TradeDocument, Warned } from './records'
import { useWarnings } from './useWarnings'

/** A document in which the lines and totals have the same names for all kinds. */
export interface ShownDocument extends TradeDocument {
  goodsTotal: number
  total: number
}

async function read(kind: TradeKind, id: string): Promise<ShownDocument> {
  const answer = await askFor<TradeDocument>(kind.read, id, { reads: true })
  const record = unwrap(answer)
  const goodsTotal = (kind.key === 'salesReturn' ? record.totalgoodsamount : record.totalamount) ?? 0
  // a sales order shows its total with the fee
  return kind.key === 'sales'
    ? { ...record, detail: record.goods ?? [], goodsTotal, total: answer.totalamount }
    : { ...record, goodsTotal, total: sumMoney([goodsTotal, record.otherexpenses]) }
}

export function useTradeDocument(kind: TradeKind, id: string) {
  const mayIgnore = useWarnings('审核')
  /** Reviews a sales order. If the user ignores the warnings, only the order's state tells whether it was reviewed. */
  async function examineSale({ ignore = false } = {}): Promise<boolean> {
    const answer = await askFor<Warned | undefined>(kind.examine, id, { more: uri`&IgnoreWarning=${ignore}` })
    if (!answer?.warningdata) return true
    if (ignore) {
      const now = await document.load().then(document.upToDate).finally(cover())
      if (now?.state !== '未审核') return now?.state === '已审核'
    }
    const goOn = await document.whileUnchanged(mayIgnore(answer.warningdata))
    return !!goOn && examineSale({ ignore: true })
  }
  const document = useReviewedDocument<ShownDocument>(kind, id, {
    read: () => read(kind, id),
    examine: kind.key === 'sales' ? examineSale : undefined,
  })
  return document
}
