import { computed } from 'vue'
import { confirm, toast, underCover } from '@/platform/dialogs'
import { onPageShow, useOnTop } from '@/platform/pages'
import { uri } from '@/platform/uri'
import { pause } from '@/util/pause'
import { checkPermission } from '@/util/session/permission'
import { ajaxawait, ajaxFail, beforeStoring, Failure, unwrap } from '@/util/request'
import { useAction } from '@/composables/useAction'
import type { useLeave } from '@/composables/useLeave'
import { useRecord } from '@/composables/useRecord'
import type { Call, Review } from './families'

/** Calls the service for one document. `more` is added to the query. A call that only `reads` is quiet. */
export const askFor = <T>({ url, id, method }: Call, value: number | string, { more = '', reads = false } = {}) =>
  ajaxawait<T>({ url: uri`${url}?${id}=${value}` + more, method, quiet: reads, stores: !reads })

/** What list, form and view need to know about a family of documents. */
export interface Family<Bill> extends Review<Bill> {
  read: Call
}
/**
 * What a line says about goods and money, and an attachment about its file. Their other fields, such as the stock, may
 * change by themselves.
 */
const lineFacts = [
  'savename',
  ...['accountid', 'amount', 'projectid', 'projectamount', 'projectremark'],
  ...['goodsid', 'goodsquantity', 'goodsprice', 'goodsremark'],
  ...['inboundid', 'inboundoutid', 'inboundinid', 'batchnumber', 'quantity', 'price'],
]
/** What a document says, to tell whether somebody has changed it. */
const gist = (bill: object) => JSON.stringify(bill, [...Object.keys(bill), ...lineFacts])

/** What the user may do with the document in its present state. */
export interface DocumentPermission {
  edit: boolean
  examine: boolean
  reject: boolean
  tovoid: boolean
}

/** A document and what the user may do with it. It is read each time its page is shown. */
export function useReviewedDocument<Bill extends { id: number }>(
  family: Family<Bill>,
  id: string,
  own: {
    read?: () => Promise<Bill>
    /** Sends the review in a way of its own. Returns false if the user cancels. */
    examine?: () => Promise<boolean>
  } = {},
) {
  const bill = useRecord(own.read ?? (async () => unwrap(await askFor<Bill>(family.read, id, { reads: true }))))
  onPageShow(bill.load)
  const onTop = useOnTop()
  const may = (operation: string, test?: (bill: Bill) => boolean) =>
    !!bill.record.value && !!test?.(bill.record.value) && checkPermission(`${family.right}.${operation}`)
  const permission = computed((): DocumentPermission => ({
    edit: may('编辑', family.can.edit),
    examine: may('审核', family.can.examine),
    reject: may('驳回', family.can.examine),
    tovoid: may('作废', family.can.tovoid),
  }))
  const tellChanged = () => toast('该单据刚被修改过，操作未执行')
  /** Gives the user's answer. If the document was read again meanwhile and has changed, the user is told instead. */
  async function whileUnchanged<Answer>(answer: Promise<Answer>) {
    const asked = gist(bill.record.value!)
    const given = await answer
    const now = given && (await beforeStoring(bill.upToDate()))
    if (!now) return
    if (gist(now) === asked) return given
    tellChanged()
  }
  /**
   * Runs an action: reads the document again, asks the user, sends the action, reads once more and shows a message. Who
   * lifts the cover before the question has called the action off. An action without a question, such as a rejection with
   * its reason, goes on.
   *
   * The question says whether somebody has changed the document; an action without one asks only then. Nothing is sent,
   * and the user is told, if the changed document offers other actions, or if its page was left and nobody can be asked.
   */
  const { act, busy } = useAction(async (question: string, send: () => Promise<unknown>, done: string) => {
    const [offered, seen] = [JSON.stringify(permission.value), gist(bill.record.value!)]
    const reading = bill.load().then(() => bill.record.value!)
    const now = await (question ? underCover(reading) : beforeStoring(reading))
    if (!now) return
    if (bill.failure.value) return ajaxFail(bill.failure.value)
    const changed = gist(now) !== seen
    if (JSON.stringify(permission.value) !== offered || (changed && !onTop())) return tellChanged()
    const asked = changed ? `该单据刚被修改过，请先核对。${question || '是否继续？'}` : question
    if (asked && !(onTop() && (await whileUnchanged(confirm(asked))))) return
    if ((await send()) === false) return
    if (onTop()) await underCover(bill.load())
    toast(done, 'success')
  })
  return {
    ...bill,
    id,
    permission,
    act,
    busy,
    whileUnchanged,
    examine: () => act('确定审核该单据？', own.examine ?? (() => askFor(family.examine, id)), '审核成功'),
    reject: (content: string) =>
      act('', () => askFor(family.reject, id, { more: uri`&Content=${content}` }), '驳回成功'),
    tovoid: () => act('是否作废该单据？', () => askFor(family.tovoid!, id), '作废成功'),
  }
}
export type ReviewedDocument<Bill extends { id: number }> = ReturnType<typeof useReviewedDocument<Bill>>

/**
 * For a form that corrects a document, or takes over another record. `open` reads it; `opened` is for one that was read
 * already. `maySave` reads it again before the form is saved, and asks the user if somebody else has changed it. Who has
 * left the form by then is only told.
 */
export function useUnchanged<Bill extends object>(
  read: () => Promise<Bill>,
  { changed = '该单据打开后已被修改', effect = '保存会覆盖这些修改' } = {},
) {
  const onTop = useOnTop()
  let content = ''
  const opened = (bill: Bill) => {
    content = gist(bill)
    return bill
  }
  return {
    opened,
    open: async () => opened(await read()),
    async maySave() {
      if (gist(await beforeStoring(read())) === content) return true
      if (onTop()) return confirm(`${changed}，${effect}，是否继续？`)
      toast(`${changed}，您填写的内容未保存`)
      return false
    },
  }
}

/** Offers to review a document that was just created, then closes the form, also if that fails: it is saved already. */
export async function reviewAndLeave(
  { right, examine }: Pick<Family<never>, 'right' | 'examine'>,
  { id, isreview }: { id: number; isreview: boolean },
  leave: ReturnType<typeof useLeave>,
) {
  const offered = !isreview && checkPermission(`${right}.审核`) && leave.stayed()
  if (!offered || !(await confirm('是否继续审核？'))) return leave('保存成功')
  try {
    await askFor(examine, id)
  } catch (problem) {
    if (!(problem instanceof Failure)) throw problem
    // "保存成功" would lie over the message, which waits for its "确定"
    if (problem.login || problem.mayHaveArrived) return leave()
    await pause(1500) // time to read the reason
    return leave('保存成功')
  }
  await leave('审核成功')
}
