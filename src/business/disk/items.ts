import { confirm, toast } from '@/platform/dialogs'
import { down, openFile } from '@/util/files/file'
import { ajaxawait, unwrap } from '@/util/request'

/** A folder or a file of the cloud disk. */
export interface DiskItem {
  id: number
  name: string
  /** Set by the list that the row came in: a file without a `mimetype` is a file all the same. */
  isFile: boolean
  /** Of the user's own. */
  favorite?: boolean
  mimetype?: string
  ext?: string
  size?: string
  createddatetime?: string
  ispic?: boolean
}
/** Folders and files are numbered apart. */
export const keyOf = (item: DiskItem) => `${item.isFile ? 'file' : 'dir'}${item.id}`

/** As the service wants to be told what an action is about. */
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

/** Several files, or a folder, come as one archive. */
export async function download(items: DiskItem[], pid = 0) {
  const single = items.length === 1 && items[0].isFile
  const { urlorid } = unwrap(
    await get<{ urlorid: string }>('netdisk/down', { pid, ...idsOf(items) }, single ? '下载中...' : '打包中'),
  )
  if (!String(urlorid).includes('//')) return toast('下载失败！')
  await down({ url: urlorid, name: single ? items[0].name : undefined, loading: '下载中...' })
}

/** False when the user thought better of it. */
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
