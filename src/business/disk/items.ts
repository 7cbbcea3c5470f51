import { confirm, toast, underCover } from '@/platform/dialogs'
import { down, openFile } from '@/util/files/file'
import { ajaxawait, aloud, getRecord } from '@/util/request'

/** A folder or a file of the cloud disk. */
export interface DiskItem {
  id: number
  name: string
  /** Not sent by the service. The lists set it. */
  isFile: boolean
  /** The user has marked it as a favourite. */
  favorite?: boolean
  mimetype?: string
  ext?: string
  size?: string
  createddatetime?: string
  ispic?: boolean
}
/** A folder and a file may have the same id. */
export const keyOf = (item: DiskItem) => `${item.isFile ? 'file' : 'dir'}${item.id}`

/** The ids of folders and files, as the calls take them. */
export interface ItemIds {
  dirids: string
  fileids: string
}
export function idsOf(items: DiskItem[]): ItemIds {
  const ids = (of: DiskItem[]) => of.map(({ id }) => id).join(',')
  return { dirids: ids(items.filter((item) => !item.isFile)), fileids: ids(items.filter((item) => item.isFile)) }
}

const api = '/api/CloudStorage/'
const change = (path: string, data: object) => ajaxawait({ url: api + path, method: 'get', data, isload: true })

export async function openItem({ id, name, ispic }: Pick<DiskItem, 'id' | 'name' | 'ispic'>) {
  const loading = '加载中...'
  const file = await aloud(underCover(getRecord<{ url: string }>(`${api}NetDisk/ViewUrl`, { fileid: id }), loading))
  if (file) await openFile({ name, url: file.url, ispic: !!ispic }, { loading })
}

/** Downloads a file. Several files or a folder come as one archive. */
export async function download(items: DiskItem[], pid = 0) {
  const single = items.length === 1 && items[0].isFile
  const packing = getRecord<{ urlorid: string }>(`${api}netdisk/down`, { pid, ...idsOf(items) })
  const packed = await aloud(underCover(packing, single ? '下载中...' : '打包中'))
  if (!packed) return
  if (!String(packed.urlorid).includes('//')) return toast('下载失败！')
  await down({ url: packed.urlorid, name: single ? items[0].name : undefined, loading: '下载中...' })
}

/** Deletes items, if the user is sure. Gives false if not. */
export async function remove(items: DiskItem[], pid: number) {
  if (!(await confirm('您确定要删除所选数据？', { title: '' }))) return false
  await change('netdisk/delete', { pid, ...idsOf(items) })
  return true
}

export async function toggleFavorite(item: DiskItem) {
  if (item.favorite) await dropFavorites([item])
  else await change('netdiskfavorite/add', { type: item.isFile ? 1 : 0, id: item.id })
  item.favorite = !item.favorite
  toast(item.favorite ? '收藏成功' : '已取消收藏', 'success')
}
export const dropFavorites = (items: DiskItem[]) => change('netdiskfavorite/cancel', idsOf(items))
