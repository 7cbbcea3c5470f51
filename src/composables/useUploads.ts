import { computed, inject, onScopeDispose, shallowReactive, shallowRef } from 'vue'
import { chooseFiles } from '@/platform/chooser'
import { chooseAction, toast } from '@/platform/dialogs'
import { getInfo, startUpload, uploadHandOff, type StoredFile, type UploadSource } from '@/util/file'
import { formUploads } from './useForm'

export interface AttachmentRow extends Pick<StoredFile, 'name' | 'size' | 'ispic' | 'url'> {
  key: number
  /** Empty until the file is stored. */
  savename: string
  progress: number
  failed: boolean
  source?: UploadSource
}
export type FileOrigin = '本地文件' | '企业网盘' | '照片' | '视频'
export type Uploads = ReturnType<typeof useUploads>

let nextKey = 0

/** The attachments of a form or a reply: stored ones, and those on their way. */
export function useUploads({
  stored = [] as StoredFile[],
  /** "img" takes pictures only. */
  accept = '*' as '*' | 'img',
  multiple = true,
} = {}) {
  const rows = shallowRef<AttachmentRow[]>(
    stored.map((file) => ({ ...file, key: nextKey++, progress: 100, failed: false })),
  )

  function send(row: AttachmentRow) {
    row.failed = false
    row.progress = 0
    startUpload([row.source!], {
      onProgress: ({ progress }) => {
        row.progress = Math.max(row.progress, progress)
      },
      onSuccess: ({ realpath }) => {
        row.savename = realpath
      },
      onFail: () => {
        row.failed = true
      },
    })
  }
  function add(sources: UploadSource[]) {
    const fresh = sources.map((source) =>
      shallowReactive<AttachmentRow>({
        key: nextKey++,
        name: source.name,
        size: source.size ?? '',
        ispic: getInfo(source.name).ispic,
        savename: '',
        progress: 0,
        failed: false,
        source,
      }),
    )
    rows.value = [...rows.value, ...fresh]
    fresh.forEach(send)
  }

  const origins: Record<FileOrigin, () => Promise<UploadSource[]>> = {
    本地文件: () => uploadHandOff('/pages/sys/localUpload/localUpload', { accept, multiple }),
    企业网盘: () => uploadHandOff('/pages/sys/netUpload/netUpload', { accept, multiple }),
    照片: () => chooseFiles({ accept: 'image', multiple }),
    视频: () => chooseFiles({ accept: 'video' }),
  }

  /** What stands in the way of sending them. */
  const obstacle = () => {
    if (rows.value.some(({ savename, failed }) => !savename && !failed)) return '请等待文件上传完成。'
    if (rows.value.some(({ failed }) => failed)) return '有文件上传失败，请重试或移除。'
  }
  const form = inject(formUploads, undefined)
  form?.add(obstacle)
  onScopeDispose(() => form?.delete(obstacle))

  return {
    rows,
    /** The stored names, as forms send them. */
    names: computed(() => rows.value.flatMap(({ savename }) => savename || []).join(',')),
    /** Asks where from, if there is a choice. */
    async pick(...from: FileOrigin[]) {
      const chosen = from.length > 1 ? await chooseAction(from) : 0
      if (chosen !== undefined) add(await origins[from[chosen]]())
    },
    retry: send,
    remove: (row: AttachmentRow) => {
      rows.value = rows.value.filter((other) => other !== row)
    },
    clear: () => {
      rows.value = []
    },
    /** For what is sent without `useForm`: false, and a word about it, while a file is on its way. */
    checkupload: () => {
      const text = obstacle()
      if (text) toast(text)
      return !text
    },
  }
}
