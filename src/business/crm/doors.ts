import type { GlyphName } from '@/components/display/glyphs'
import type { MenuRow } from '@/components/menus/menu'
import { clueKind, contactKind, contractKind, customerKind, opportunityKind, type CrmKind } from './kinds'

const door = (name: string, icon: GlyphName, right: string, folder: string): MenuRow => ({
  name,
  icon,
  right: `客户关系.${right}`,
  page: `/pages/crm/${folder}/list/list`,
})
/** A menu row for a list. Its "+" creates a record. */
const records = ({ noun, icon }: CrmKind, folder: string): MenuRow => ({
  ...door(noun, icon, `${noun}.查看`, folder),
  create: `/pages/crm/${folder}/create/create`,
  createRight: `客户关系.${noun}.新建`,
})

/** The menu rows of the module. The brief report uses some of them. */
export const doors = {
  customers: records(customerKind, 'customer'),
  pool: door('公海', 'iconkehugonghai', '客户公海.查看', 'sea'),
  contacts: records(contactKind, 'contacts'),
  poolGroups: door('公海管理', 'iconshezhi', '公海管理.value', 'seaManagement'),
  clues: records(clueKind, 'clue'),
  opportunities: records(opportunityKind, 'opportunity'),
  contracts: records(contractKind, 'contract'),
  followUps: door('跟进', 'icongenjin', '跟进记录.value', 'follow'),
}
