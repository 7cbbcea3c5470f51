import { onPhone, system } from './device'
import { chooseAction, toast } from './dialogs'
import * as filesInBrowser from './filesInBrowser'
import { noCamera } from './scanner'

const means = async () => (onPhone ? import('./phone/filesOnPhone') : filesInBrowser)

export interface FileWish {
  accept?: 'image' | 'video' | 'any'
  multiple?: boolean
  /** Opens the camera at once, if there is one. */
  camera?: boolean
}
/** Lets the user choose files. Gives an empty list if the user cancels. */
export async function chooseFiles({ accept = 'any', multiple = false, camera = false }: FileWish = {}) {
  if (onPhone && system === 'android' && accept !== 'any' && !camera) {
    // Android's own chooser offers the album only
    const choice = await chooseAction([accept === 'image' ? '拍照' : '拍摄', '从相册选择'])
    if (choice === undefined) return []
    camera = choice === 0
  }
  const input = document.createElement('input')
  input.type = 'file'
  input.multiple = multiple && !camera
  if (accept !== 'any') input.accept = `${accept}/*`
  if (camera) input.capture = 'environment'
  input.hidden = true
  document.body.append(input) // iOS may forget an element that isn't in the page
  const files = await new Promise<File[]>((resolve) => {
    input.onchange = () => resolve([...input.files!])
    input.oncancel = () => resolve([])
    input.click()
  })
  input.remove()
  if (camera && !files.length && onPhone && system === 'android') await sayIfRefused()
  return files
}

/** If the user has forbidden the camera, the web view only says that no picture was taken. */
async function sayIfRefused() {
  const { allowed } = await (await import('./phone/phonePlugin')).phone.cameraAllowed()
  if (!allowed) toast(noCamera)
}

/** Opens a document in the phone's own viewer. */
export const showFile = async (file: File) => (await means()).showFile(file)

/** Puts a picture that stands on the page into the phone's album. If that isn't allowed, it says so and gives false. */
export const saveToAlbum = async (picture: Blob) => (await means()).saveToAlbum(picture)

/** What the app itself has saved for the present user: the downloads. */
export interface SavedFile {
  name: string
  size: number
  /** When it was saved, in milliseconds since 1970. */
  date: number
}
export const savedFiles = async (): Promise<SavedFile[]> => (await means()).savedFiles()
export const readSavedFile = async (name: string): Promise<File> => (await means()).readSavedFile(name)

/**
 * The most characters of a name. Phones allow 255 bytes, and a character may need four. The rest is for a number or a
 * date.
 */
const longest = 56
/**
 * Makes a name that every phone can store: not too long, and without characters that mean a folder or the end of an
 * address.
 */
export function plainName(name: string) {
  const plain = [...name.replace(/^\.+|[\\/:*?"<>|%#]/g, '_')]
  const [ext = ''] = /\.\w{1,10}$/.exec(name) ?? []
  if (plain.length > longest) plain.splice(longest - ext.length, Infinity, ext)
  return plain.join('') || '_'
}

/** A name that is taken gets a number. */
export function freeName(name: string, taken: string[]) {
  const [, stem, ext = ''] = /^(.+?)(\.[^.]*)?$/s.exec(name)!
  for (let n = 1; taken.includes(name); n++) name = `${stem}(${n})${ext}`
  return name
}

/**
 * Hands a file to the user, and keeps it among the saved ones. Where the browser drops downloads, it says what helps and
 * gives false.
 */
export const saveFile = async (file: File) =>
  (await means()).saveFile(new File([file], plainName(file.name), { type: file.type }))
