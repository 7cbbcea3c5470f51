import { computed, ref, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { chooseFiles } from '@/platform/files'
import { uploadFile } from '@/platform/transfer'
import type { UploadTicket } from '@/util/files/upload'
import { account } from '@/util/session/account'
import { face } from '@/util/people/directory'
import { ajaxawait } from '@/util/request'
import { reload } from '@/util/session/session'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import PictureCropper from '@/components/files/PictureCropper.vue'

/** Uploads a picture. Gives true if the storage has it. */
async function faceUpload(file: File) {
  const { host, uptoken, key } = await ajaxawait<UploadTicket>({
    url: '/api/common/upload/GetFace',
    method: 'get',
    data: { fileName: file.name },
  })
  const { statusCode } = await uploadFile({ url: host, fields: { token: uptoken, key }, file })
  return statusCode === 200
}

/** The user's own picture, and how it is replaced. The new one is cut to a square, except with `whole`. */
export function useOwnFace({ whole = false } = {}) {
  /** The uploaded picture, until the session's record has it. */
  const stored = ref('')
  const underWay = ref('')
  function keep(url: string) {
    URL.revokeObjectURL(stored.value)
    stored.value = url
  }
  watch(
    () => account.face,
    () => keep(''),
  )

  const { act: replace, busy } = useAction(async (file: File) => {
    const url = (underWay.value = URL.createObjectURL(file))
    try {
      if (!(await faceUpload(file))) return toast('头像上传失败，请重试')
      keep(url)
    } finally {
      underWay.value = ''
      if (stored.value !== url) URL.revokeObjectURL(url)
    }
    await reload() // if this fails, the picture comes with the record at the next start
  })

  const pick = usePick()
  /** The button isn't locked while the user chooses a file: older phones don't report that the user has cancelled. */
  async function change() {
    const [chosen] = await chooseFiles({ accept: 'image' })
    const file = chosen && (whole ? chosen : await pick(PictureCropper, { file: chosen }))
    if (file) await replace(file)
  }
  const shown = computed(() => underWay.value || stored.value || face.format(account.face))
  return { shown, change, busy }
}
