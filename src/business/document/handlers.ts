import { uri } from '@/platform/uri'
import { permissionId } from '@/util/session/permission'

const modules: Record<string, string> = { 记账: 'FS', 进销存: 'PSI', 固定资产: 'FA' }
/** Where to ask for those who hold a right, and so may answer for a document: within the user's reach, or `everybody`. */
export const handlers = (right: string, { everybody = false } = {}) =>
  uri`/api/common/ModuleStaff/GetByModulePermission?ModuleId=${modules[right.split('.')[0]]}&Permission=${permissionId(right)}` +
  (everybody ? '' : '&IsSubordinates=true')

/** For the chooser of a filter: all who use the module. */
export const anyoneIn = (ModuleId: string) => ({ url: '/api/common/ModuleStaff/List', ModuleId, placeholder: '全部' })
