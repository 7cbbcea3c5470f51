import { ref, shallowRef, watch } from 'vue'
import { underCover } from '@/platform/dialogs'
import { ajaxFail, asFailure, getQuietly, type Failure } from '@/util/request'

export interface WageLine {
  wageid: number
  wagename: string
  /** The amount after the adjustment. */
  changewages: string | number
}

/** The applicant's wage items. A template is shown as chosen only when its amounts have come. */
export function useWageLines(applicant: () => number) {
  /** Undefined until the items of the present applicant have come. */
  const lines = ref<WageLine[]>()
  const template = ref(0)
  /** Why there are no lines. */
  const failure = shallowRef<Failure>()
  let turn = 0

  async function load(TplId: number) {
    const mine = ++turn
    failure.value = undefined
    try {
      const url = '/api/apv/WageAdjus/GetStaffWageInfo'
      const answer = getQuietly<{ data: WageLine[] | null } | null>(url, { staffid: applicant(), TplId })
      const reading = answer.then((found) => found?.data ?? [])
      // the cover keeps the user from typing what the answer would replace
      const rows = await (lines.value ? underCover(reading) : reading)
      if (!rows || mine !== turn) return
      template.value = TplId
      lines.value = rows.map(({ wageid, wagename, changewages }) => ({
        wageid,
        wagename: wagename ?? '',
        changewages: TplId ? (changewages ?? '') : '',
      }))
    } catch (problem) {
      if (mine !== turn) return
      if (lines.value) ajaxFail(asFailure(problem))
      else failure.value = asFailure(problem)
    }
  }
  function reload() {
    lines.value = undefined
    return load(template.value)
  }
  watch(applicant, reload, { immediate: true })

  async function chooseTemplate(id = 0) {
    if (id !== template.value) await load(id)
    else if (lines.value) turn++ // the user has returned to this template: drop the answer for the other one
  }
  return { lines, template, failure, reload, chooseTemplate }
}
