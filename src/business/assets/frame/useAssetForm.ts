import { today } from '@/util/date'
import { storedNames } from '@/util/files/file'
import type { FormRule } from '@/util/form'
import { unwrap } from '@/util/request'
import { useRecord } from '@/composables/useRecord'
import { useSave } from '@/composables/useSave'
import type { Call } from '../../document/families'
import { suggestNumber } from '../../document/proposals'
import { call, correction } from '../../document/reviewed'
import type { AssetBill, FormKind, HandledBill } from '../kinds'

/** What the frame itself fills in and shows. Intake records have neither number nor attachments. */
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
  /** Of the document that is edited; absent for a new one. */
  id?: string
  /** The body as the service wants it, holding a new document's values. Reactive. */
  form: Form
  /** The kind's own fields of the body, from the stored document. */
  stored?(bill: Bill): Partial<Form>
  /** What is sent beside the form's fields, or in their place: the copies of its lines' fields. */
  copies(): object
  /** They follow the rule for the number. */
  rules(): FormRule<keyof Form>[]
  saved?: string
}

/** The way of every asset form: proposed number or stored document, rules, saving, and back. */
export function useAssetForm<Form extends Common, Bill extends AssetBill & { number?: string }>(
  kind: FormKind & { read?: Call },
  { id, form, stored, copies, rules, saved = '保存成功' }: Own<Form, Bill>,
) {
  const isNew = id === undefined
  const numbered = !!kind.numberKind

  const { open, mayReplace } = correction(async () => unwrap(await call<Bill>(kind.read!, id!, { quiet: true })))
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
  else void loaded.load() // once: coming back from another page must not undo what was typed
  if (isNew && kind.numberKind) void suggestNumber(form, kind.numberKind)

  const { submit, busy } = useSave({
    url: `${kind.api}/${isNew ? 'create' : 'edit'}`,
    body: () => ({ ...form, ...copies() }),
    rules: () => (numbered ? [['Number', 'notnull', '请填写单据编号'], ...rules()] : rules()),
    may: isNew ? undefined : mayReplace,
    done: saved,
  })
  /** Who holds it may be the document's person. */
  const right = `${kind.right}.${isNew ? '新建' : '编辑'}`
  return { form, loaded, isNew, right, submit, busy }
}
export type AssetDraft = ReturnType<typeof useAssetForm<Common, AssetBill>>
