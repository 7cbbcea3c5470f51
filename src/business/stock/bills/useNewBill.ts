import { reactive } from 'vue'
import { today } from '@/util/date'
import { account } from '@/util/session/account'
import { suggestNumber } from '@/business/document/proposals'
import type { StockLine } from './lines'

/** The form of a new transfer or stocktaking. `kind` is the kind for which a number is proposed. */
export function useNewBill<Own extends object>(kind: string, own: Own) {
  const form = reactive({
    Number: '',
    ServiceDate: today(),
    BrokerageId: account.id,
    Detail: [] as StockLine[],
    Files: '',
    Remarks: '',
  })
  void suggestNumber(form, kind)
  return Object.assign(form, own)
}
