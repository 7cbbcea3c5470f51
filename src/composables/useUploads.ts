import { computed, inject, onScopeDispose, shallowReactive, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { chooseAction, toast } from '@/platform/dialogs'
import { chooseFiles } from '@/platform/files'
import { getInfo, startUpload, uploadHandOff, type StoredFile, type UploadSource } from '@/util/files/file'
import { formWaits } from './formChecks'

export interface AttachmentRow extends Pick<StoredFile, 'name' | 'size' | 'ispic' | 'url' | 'ext'> {
  key: number
  /** Empty until the file is stored. */
  savename: string
  progress: number
  failed?: boolean
  /** The service's reason for the failure, if it gave one. */
  reason?: string
  source?: UploadSource
  /** Starts the upload, or tries it again after a failure. */
  send?: () => void
  stop?: () => void
}
export type FileOrigin = '本地文件' | '企业网盘' | '照片' | '视频'
export type Uploads = ReturnType<typeof useUploads>

let nextKey = 0
const storedRows = (files?: StoredFile[] | null): AttachmentRow[] =>
  files?.map((file) => ({
    ...file,
    ext: file.ext || getInfo(getInfo(file.savename).name).ext,
    key: nextKey++,
    progress: 100,
  })) ?? []
export const isOnTheWay = ({ savename, failed }: AttachmentRow) => !savename && !failed

/** The attachments of a form or a reply, both stored ones and those that are being uploaded. */
export function useUploads({
  stored,
  accept = '*',
  multiple = true,
  folder = -1,
  onStored,
}: {
  stored?: StoredFile[] | null
  /** "img" takes pictures only. */
  accept?: '*' | 'img'
  multiple?: boolean
  /** The folder of the cloud disk that they are for. */
  folder?: MaybeRefOrGetter<number>
  /** For a page that lists the stored files itself. It runs after each upload, and the file's row is removed. */
  onStored?: () => unknown
} = {}) {
  const rows = shallowRef(storedRows(stored))
  const remove = (row: AttachmentRow) => {
    row.stop?.()
    rows.value = rows.value.filter((other) => other !== row)
  }

  function add(sources: UploadSource[]) {
    const target = toValue(folder)
    const fresh = sources.map((source) => {
      const row: AttachmentRow = shallowReactive({
        key: nextKey++,
        name: source.name,
        size: source.size ?? '',
        ispic: getInfo(source.name).ispic,
        savename: '',
        progress: 0,
        source,
        send() {
          const sending = new AbortController()
          Object.assign(row, { failed: false, progress: 0, stop: () => sending.abort() })
          startUpload([source], {
            folder: target,
            signal: sending.signal,
            onProgress({ progress }) {
              row.progress = Math.max(row.progress, progress)
            },
            onSuccess({ realpath }) {
              row.savename = realpath
              if (!onStored) return
              remove(row)
              onStored()
            },
            onFail(_, reason) {
              Object.assign(row, { failed: true, reason })
            },
          })
        },
      })
      return row
    })
    rows.value = [...rows.value, ...fresh]
    for (const { send } of fresh) send!()
  }

  const wish = { picturesOnly: accept === 'img', multiple }
  const origins: Record<FileOrigin, () => Promise<UploadSource[]>> = {
    本地文件: () => uploadHandOff('/pages/sys/localUpload/localUpload', wish),
    企业网盘: () => uploadHandOff('/pages/sys/netUpload/netUpload', wish),
    照片: () => chooseFiles({ accept: 'image', multiple }),
    视频: () => chooseFiles({ accept: 'video' }),
  }

  /** Why the form can't be sent yet. */
  const obstacle = () => {
    if (rows.value.some(isOnTheWay)) return '请等待文件上传完成。'
    if (rows.value.some(({ failed }) => failed)) return '有文件上传失败，请重试或移除。'
  }
  const form = inject(formWaits, undefined)
  form?.add(obstacle)
  onScopeDispose(() => {
    form?.delete(obstacle)
    if (!onStored) for (const { stop } of rows.value) stop?.() // nobody will send them any more
  })

  return {
    rows,
    remove,
    /** The stored names, as forms send them. */
    names: computed(() => rows.value.flatMap(({ savename }) => savename || []).join(',')),
    /** Adds files. If there are several sources, the user chooses one. */
    async pick(...from: FileOrigin[]) {
      const chosen = from.length > 1 ? await chooseAction(from) : 0
      if (chosen !== undefined) add(await origins[from[chosen]]())
    },
    clear: () => rows.value.forEach(remove),
    /** For a form without `useForm`: shows a message and gives false if a file isn't ready. */
    checkupload: () => {
      const text = obstacle()
      if (text) toast(text)
      return !text
    },
  }
}
