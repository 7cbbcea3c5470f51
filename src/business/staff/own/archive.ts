import { ajaxawait, aloud, beforeStoring, Failure } from '@/util/request'
import { account } from '@/util/session/account'
import { withChanges } from '@/util/wholeRecord'
import { useLeave } from '@/composables/useLeave'
import { useReadOnce } from '@/composables/useRecord'
import { ownRecordBody } from '../record/bodies'
import { readStaff, type Staff } from '../record/record'

/** Saves the user's own record. It is read again, and gets the changes that were made since `before`. */
export async function saveArchive(changed: Staff, before: Staff, { stores = false } = {}) {
  const now = await (stores ? beforeStoring : aloud)(readStaff(changed.id))
  await ajaxawait({
    url: '/api/hr/My/Archives/Save',
    data: ownRecordBody(withChanges(now, before, changed)),
    stores,
  })
}

export const lockedNote = '档案已锁定，如需修改请联系人事'

/**
 * For a page that changes a part of the user's own record. If it wasn't given that record, it is read here. `start`
 * takes the part out of the record.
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
    /**
     * Saves the part and closes the page. `change` puts it into the record. If saving fails, the record stays as it
     * was.
     */
    async saveAndReturn(change: (staff: Staff) => Partial<Staff>) {
      await saveArchive({ ...staff, ...change(staff) }, staff, { stores: true })
      await leave('保存成功')
    },
  }
}
