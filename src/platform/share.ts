import { copy } from './clipboard'
import { onPhone } from './device'
import { toast } from './dialogs'
import { saveFile } from './filesInBrowser'
import { noted } from './told'

export interface Shared {
  title?: string
  text?: string
  picture?: Blob
}

/** Other apps recognise a picture by the ending of its name. A picture that a phone has downloaded may lack its type. */
function fileOf(picture: Blob) {
  const type = picture.type.startsWith('image/') ? picture.type : 'image/png'
  return new File([picture], `分享.${type.split(/[/+]/)[1]}`, { type })
}

async function handOver({ title, text }: Shared, file?: File) {
  if (onPhone) return (await import('./phone/filesOnPhone')).share({ title, text }, file)
  const data: ShareData = { title, text, files: file && [file] }
  try {
    if (navigator.canShare?.(data)) return await navigator.share(data)
  } catch (problem) {
    // the tap was too long ago, as after a slow download of the picture
    if ((problem as Error).name !== 'NotAllowedError') throw problem
  }
  if (!file) await copy(text ?? '')
  else if (!(await saveFile(file, { onPage: true }))) return
  toast(file ? '图片已保存，可发送给好友' : '内容已复制，可粘贴给好友')
}

/**
 * Lets the user choose another app, and gives it a text or a picture. Resolves also if the user cancels. If the phone
 * can't share, it rejects with a message for the user. A browser that can't share saves the picture or copies the text.
 */
export async function share({ title, text, picture }: Shared) {
  if (noted('share', { title, text, picture: picture?.type })) return
  try {
    await handOver({ title, text }, picture && fileOf(picture))
  } catch (cause) {
    const { name, message } = cause as Error
    if (name !== 'AbortError' && !/cancel/i.test(message)) throw new Error(`分享失败：${message}`, { cause })
  }
}
