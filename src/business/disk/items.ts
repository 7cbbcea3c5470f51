import { confirm, toast } from '@/platform/dialogs'
import { down, openFile } from '@/util/files/file'
import { ajaxawait, unwrap } from '@/util/request'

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

const get = <Answer extends object>(path: string, data: object, isload: boolean | string = true) =>
  ajaxawait<Answer>({ url: `/api/CloudStorage/${path}`, method: 'get', data, isload })

export async function openItem({ id, name, ispic }: Pick<DiskItem, 'id' | 'name' | 'ispic'>) {
  const { url } = unwrap(await get<{ url: string }>('NetDisk/ViewUrl', { fileid: id }, '加载中...'))
  await openFile({ name, url, ispic: !!ispic }, { loading: '加载中...' })
}

/** Downloads a file. Several files or a folder come as one archive. */
export async function download(items: DiskItem[], pid = 0) {
  const single = items.length === 1 && items[0].isFile
  const { urlorid } = unwrap(
    await get<{ urlorid: string }>('netdisk/down', { pid, ...idsOf(items) }, single ? '下载中...' : '打包中'),
  )
  if (!String(urlorid).includes('//')) return toast('下载失败！')
  await down({ url: urlorid, name: single ? items[0].name : undefined, loading: '下载中...' })
}

/** Deletes items, if the user is sure. Gives false if not. */
export async function remove(items: DiskItem[], pid: number) {
  if (!(await confirm('您确定要删除所选数据？', { title: '' }))) return false
  await get('netdisk/delete', { pid, ...idsOf(items) })
  return true
}

export async function toggleFavorite(item: DiskItem) {
  if (item.favorite) await dropFavorites([item])
  else await get('netdiskfavorite/add', { type: item.isFile ? 1 : 0, id: item.id })
  item.favorite = !item.favorite
  toast(item.favorite ? '收藏成功' : '已取消收藏', 'success')
}
export const dropFavorites = (items: DiskItem[]) => get('netdiskfavorite/cancel', idsOf(items))
