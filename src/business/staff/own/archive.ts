import { ajaxawait, aloud, Failure } from '@/util/request'
import { account } from '@/util/session/account'
import { withChanges } from '@/util/wholeRecord'
import { useLeave } from '@/composables/useLeave'
import { useReadOnce } from '@/composables/useRecord'
import { myArchiveSave } from '../record/bodies'
import { readStaff, type Staff } from '../record/record'

/** Sends the whole own record as it is now, with what was changed in it since `before`. */
export async function saveArchive(changed: Staff, before: Staff) {
  const now = await aloud(readStaff(changed.id))
  await ajaxawait({ url: '/api/hr/My/Archives/Save', data: myArchiveSave(withChanges(now, before, changed)) })
}

export const lockedNote = '档案已锁定，如需修改请联系人事'

/**
 * For a page that changes one part of the own record and goes back. The archive hands the record over; a page that was
 * opened by its address reads it. `start` takes from it what the page edits.
 */
export function useArchivePart<Part extends object>(detail: Staff | undefined, start: (staff: Staff) => Part) {
  let staff: Staff
  const part = useReadOnce(async () => {
    staff = detail ?? (await readStaff(account.id))
    if (staff.lockedit) throw Failure.of(lockedNote)
    return start(staff)
  })
  const leave = useLeave()
  return {
    part,
    /** Each try starts from the record as it came, so a failed one leaves nothing behind. */
    async saveAndReturn(change: (staff: Staff) => Partial<Staff>) {
      await saveArchive({ ...staff, ...change(staff) }, staff)
      await leave('保存成功')
    },
  }
}
