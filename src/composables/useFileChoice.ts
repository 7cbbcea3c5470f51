import { computed } from 'vue'
import { toast, underCover } from '@/platform/dialogs'
import { back, useOnTop } from '@/platform/pages'
import { uploadClaim, type UploadSource } from '@/util/files/file'
import { useAction } from './useAction'
import { useTicks } from './useTicks'

export type FileChoice = ReturnType<typeof useFileChoice>

/** A page that was opened for choosing files: its ticks, and the way back with them. */
export function useFileChoice<Entry extends object>({
  entries,
  read,
  keyOf = (entry) => entry,
  pages = 1,
}: {
  /** The files that the page shows. A tick on a file that is no longer shown doesn't count. */
  entries: () => Entry[]
  read: (entry: Entry) => UploadSource | Promise<UploadSource>
  /** What tells the files apart, where a list that is read again brings them as new objects. */
  keyOf?: (entry: Entry) => unknown
  /** How many pages to go back to the form that asked for the files. */
  pages?: number
}) {
  const { multiple, take } = uploadClaim()
  const ticks = useTicks(() => [...new Set(entries())], { keyOf })
  const chosen = ticks.picked

  const onTop = useOnTop()
  async function handOver(files: UploadSource[]) {
    if (!onTop()) return // left while they were read: going back now would close the form
    if (!take) return toast('原页面已关闭，请重新打开后再添加文件')
    take(files)
    await back(pages)
  }
  const { act: confirm } = useAction(async () => {
    if (!chosen.value.length) return toast('请选择要上传的文件。')
    const files = await underCover(Promise.all(chosen.value.map(read))).catch((problem) => {
      console.warn(problem)
      toast('文件读取失败，请重新选择')
    })
    if (files) await handOver(files)
  })
  return {
    count: computed(() => chosen.value.length),
    has: ticks.has,
    toggle: (entry: Entry) => (multiple ? ticks.toggle(entry) : ticks.set([entry])),
    confirm,
    handOver,
  }
}
