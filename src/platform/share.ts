import { copy } from './clipboard'
import { onPhone } from './device'
import { toast } from './dialogs'
import { saveFile } from './files'
import { noted } from './told'

export interface Shared {
  title?: string
  text?: string
  picture?: Blob
}

/**
 * Hands a text or a picture to another app, which the user chooses. Resolves also when the user gave up; rejects when
 * the phone can't share. A browser without the means keeps it for the user to pass on.
 */
export async function share({ title, text, picture }: Shared) {
  if (noted('share', { title, text, picture: picture?.type })) return
  const file = picture && new File([picture], `分享.${picture.type.split('/')[1]}`, { type: picture.type })
  try {
    if (onPhone) return await (await import('./filesOnPhone')).share({ title, text }, file)
    const data: ShareData = { title, text, files: file && [file] }
    if (navigator.canShare?.(data)) return await navigator.share(data)
  } catch (problem) {
    const { name, message } = problem as Error
    if (name === 'AbortError' || /cancel/i.test(message)) return
    throw problem
  }
  if (file) await saveFile(file)
  else await copy(text ?? '')
  toast(file ? '图片已保存，可发送给好友' : '内容已复制，可粘贴给好友')
}
