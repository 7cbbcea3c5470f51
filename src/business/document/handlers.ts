import { permissionId } from '@/util/session/permission'

const modules: Record<string, string> = { 记账: 'FS', 进销存: 'PSI', 固定资产: 'FA' }
/** Where to ask for those within the user's reach who hold a right: they may answer for a document. */
export const handlers = (right: string) =>
  `/api/common/ModuleStaff/GetByModulePermission?ModuleId=${modules[right.split('.')[0]]}&Permission=${permissionId(right)}&IsSubordinates=true`
