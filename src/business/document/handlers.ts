import { uri } from '@/platform/uri'
import { permissionId } from '@/util/session/permission'

const modules: Record<string, string> = { 记账: 'FS', 进销存: 'PSI', 固定资产: 'FA' }
/** The call for the people who hold a right: those that the user may see, or with `everybody` all of them. */
export const handlers = (right: string, { everybody = false } = {}) =>
  uri`/api/common/ModuleStaff/GetByModulePermission?ModuleId=${modules[right.split('.')[0]]}&Permission=${permissionId(right)}` +
  (everybody ? '' : '&IsSubordinates=true')

/** The call for all who use the module. Filters offer them. */
export const anyoneIn = (ModuleId: string) => ({ url: '/api/common/ModuleStaff/List', ModuleId, placeholder: '全部' })
