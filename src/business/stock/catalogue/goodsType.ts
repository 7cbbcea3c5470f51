/*
 * Gives the starting values of a goods category and reads a stored one for the same form.
 */
import { getRecord } from '@/util/request'

export const newGoodsType = () => ({ pid: 0, pname: '顶级', name: '', remark: '', isdefault: false })
export type GoodsTypeFields = ReturnType<typeof newGoodsType>
export interface GoodsType extends GoodsTypeFields {
  id: number
}
/**
 * A category with `pid` 0 has no parent and is shown under "顶级", whatever name is stored. A null
 * remark becomes "".
 */
export async function readGoodsType(id: number | string): Promise<GoodsType> {
  const stored = await getRecord<GoodsType>('/api/psi/goodsType/Views', { id })
  return { ...stored, remark: stored.remark ?? '', pname: stored.pid ? stored.pname : '顶级' }
}
