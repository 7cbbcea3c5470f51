import { today } from '@/util/date'
import { storedNames } from '@/util/files/file'
import type { FormRule } from '@/util/form'
import { unwrap } from '@/util/request'
import { useRecord } from '@/composables/useRecord'
import { useSave } from '@/composables/useSave'
import type { Call } from '@/business/document/families'
import { suggestNumber } from '@/business/document/proposals'
import { askFor, useUnchanged } from '@/business/document/reviewed'
import type { AssetBill, FormKind, HandledBill } from '../kinds'

/** The fields that all asset forms have. Intake records have neither a number nor attachments. */
export interface Common {
  Number?: string
  Remarks: string
  files?: string
}
export const common = () => ({ Number: '', Remarks: '', files: '' })
export const handled = () => ({ ...common(), ServiceDate: today(), BrokerageId: 0 })
export const storedHandling = (bill: HandledBill) => ({ ServiceDate: bill.servicedate, BrokerageId: bill.brokerageid })
export const handlerRule: FormRule = ['BrokerageId', 'pint', '请选择经手人']

interface Own<Form, Bill> {
  /** The id of the stored document. Undefined for a new one. */
  id?: string
  /** The body as the service wants it, holding a new document's values. Reactive. */
  form: Form
  /** The kind's own fields of the body, from the stored document. */
  stored?(bill: Bill): Partial<Form>
  /** Copies of the lines' fields, which are sent beside the form's own. */
  copies(): object
  /** The rules after that for the number. */
  rules(): FormRule<keyof Form>[]
  /** Runs before a new document is saved, and may refuse it. */
  may?(): Promise<boolean>
  saved?: string
}

/** Runs an asset form: proposes a number or reads the stored document, checks the rules, saves and closes. */
export function useAssetForm<Form extends Common, Bill extends AssetBill & { number?: string }>(
  kind: FormKind & { read?: Call },
  { id, form, stored, copies, rules, may, saved = '保存成功' }: Own<Form, Bill>,
) {
  const isNew = id === undefined
  const numbered = !!kind.numberKind

  const { open, maySave } = useUnchanged(async () => unwrap(await askFor<Bill>(kind.read!, id!, { reads: true })))
  /** The stored document. A new one gets an empty record at once, so that `LoadedView` shows its form. */
  const loaded = useRecord<Partial<Bill>>(async () => {
    const bill = await open()
    const head = {
      Id: bill.id,
      Remarks: bill.remarks ?? '',
      ...(numbered && { Number: bill.number ?? '', files: storedNames(bill.files) }),
    }
    Object.assign(form, head, stored?.(bill))
    return bill
  })
  if (isNew) loaded.record.value = {}
  else void loaded.load() // only once: reading again would undo what was typed
  if (isNew && kind.numberKind) void suggestNumber(form, kind.numberKind)

  const { submit, busy } = useSave({
    url: `${kind.api}/${isNew ? 'create' : 'edit'}`,
    body: () => ({ ...form, ...copies() }),
    rules: () => (numbered ? [['Number', 'notnull', '请填写单据编号'], ...rules()] : rules()),
    may: isNew ? may : maySave,
    done: saved,
  })
  /** The document's handler is chosen among the people who have this right. */
  const right = `${kind.right}.${isNew ? '新建' : '编辑'}`
  return { form, loaded, isNew, right, submit, busy }
}
export type AssetDraft = ReturnType<typeof useAssetForm<Common, AssetBill>>
