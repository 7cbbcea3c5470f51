/*
 * Prepares the draft that a staff form edits, either blank or from a stored record. Both ways end
 * in the same StaffDraft shape, with the modules read separately from the record.
 */
import { getQuietly } from '@/util/request'
import type { StaffDraft, StaffModule } from '../record/bodies'
import { monthOf, newStaff, readStaff } from '../record/record'

const readModules = async (StaffId?: number) =>
  (await getQuietly<StaffModule[] | null>('/api/hr/staff/GetModuleData', { StaffId })) ?? []

export async function newDraft(): Promise<StaffDraft> {
  // Neither request needs the other's answer, so they run together. If one fails, no draft is
  // made.
  const [modules, items] = await Promise.all([
    readModules(),
    getQuietly<{ id: number; name: string }[] | null>('/api/hr/setting/salary/Structure/FixedWage'),
  ])
  const wages = (items ?? []).map(({ id, name }) => ({ wageid: id, name, amount: 0 }))
  return { ...newStaff(), isopen: true, taxcalculation: false, subsidies: [], modules, wages }
}

export async function draftOf(id: string): Promise<StaffDraft> {
  const staff = await readStaff(id)
  // The later keys replace those of the record: null flags become undefined, and "3,7" in
  // subsidyschemeids becomes ["3", "7"].
  return {
    ...staff,
    benefiestime: staff.benefiestime && monthOf(staff.benefiestime),
    taxcalculation: staff.taxcalculation ?? undefined,
    isopen: staff.isopen ?? undefined,
    subsidies: String(staff.subsidyschemeids).split(','),
    modules: await readModules(staff.id),
  }
}
