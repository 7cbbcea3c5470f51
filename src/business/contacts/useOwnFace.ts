import { computed, ref, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { chooseFiles } from '@/platform/files'
import { uploadFile } from '@/platform/transfer'
import { account } from '@/util/account'
import { ajaxawait, Failure } from '@/util/request'
import { reload } from '@/util/session'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import PictureCropper from '@/components/PictureCropper.vue'

interface UploadTicket {
  host: string
  uptoken: string
  key: string
}
/** True once the storage has the picture. */
async function faceUpload(file: File) {
  const { host, uptoken, key } = await ajaxawait<UploadTicket>({
    url: '/api/common/upload/GetFace',
    method: 'get',
    data: { fileName: file.name },
  })
  const { statusCode } = await uploadFile({ url: host, fields: { token: uptoken, key }, file })
  return statusCode === 200
}

/** The user's own picture, and how it is replaced. */
export function useOwnFace() {
  const pick = usePick()
  /** The new picture, until the session knows it. */
  const fresh = ref('')
  function forget() {
    URL.revokeObjectURL(fresh.value)
    fresh.value = ''
  }
  watch(() => account.face, forget)

  const { act: change, busy } = useAction(async () => {
    const [chosen] = await chooseFiles({ accept: 'image' })
    const file = chosen && (await pick(PictureCropper, { file: chosen }))
    if (!file) return
    fresh.value = URL.createObjectURL(file)
    const stored = await faceUpload(file).catch((problem) => {
      forget()
      throw problem
    })
    if (!stored) {
      forget()
      return toast('头像上传失败，请重试')
    }
    // the picture is in place; without an answer now, the next start brings the record that has it
    await reload().catch((problem) => {
      if (!(problem instanceof Failure)) throw problem
    })
  })
  return { shown: computed(() => fresh.value || account.face || '/static/images/userpic.png'), change, busy }
}
