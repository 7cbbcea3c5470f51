import { fileStore } from './fileStore'
import { noted } from './told'

export interface FileChoice {
  accept?: 'image' | 'video' | 'any'
  multiple?: boolean
  /** Straight to the camera, where there is one. */
  camera?: boolean
}

/** The files that the user chooses; none when the user gave up. */
export function chooseFiles({ accept = 'any', multiple = false, camera = false }: FileChoice = {}) {
  const input = document.createElement('input')
  input.type = 'file'
  input.multiple = multiple
  if (accept !== 'any') input.accept = `${accept}/*`
  if (camera) input.capture = 'environment'
  return new Promise<File[]>((resolve) => {
    input.onchange = () => resolve([...input.files!])
    input.oncancel = () => resolve([])
    input.click()
  })
}

function download(file: File) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** Opens a document in the phone's own viewer. */
export async function showFile(file: File) {
  if (noted('show', file.name)) return
  const pdf = /\.pdf$/i.test(file.name) && URL.createObjectURL(new Blob([file], { type: 'application/pdf' }))
  if (!pdf || !window.open(pdf)) download(file)
}

/** Puts a picture into the phone's album, and says when that isn't allowed. True once it is there. */
export async function saveToAlbum(picture: Blob) {
  const name = `${Date.now()}.${picture.type.split('/')[1]}`
  if (!noted('album', picture.type)) download(new File([picture], name, { type: picture.type }))
  return true
}

/** What the app itself has saved on the phone: the user's downloads. */
export interface SavedFile {
  name: string
  size: number
  /** When it was saved, in milliseconds since 1970. */
  date: number
}

/** Keeps a file for the user. A name that is taken gets a number. */
export async function saveFile(file: File) {
  const name = freeName(file.name, new Set((await savedFiles()).map((saved) => saved.name)))
  const kept = new File([file], name, { type: file.type })
  await fileStore.write(kept)
  if (!noted('save', name)) download(kept)
}
export function freeName(name: string, taken: Set<string>) {
  const [, stem, ext = ''] = /^(.+?)(\.[^.]*)?$/s.exec(name)!
  let free = name
  for (let n = 1; taken.has(free); n++) free = `${stem}(${n})${ext}`
  return free
}
export const savedFiles = async (): Promise<SavedFile[]> =>
  (await fileStore.list()).map(({ name, size, lastModified }) => ({ name, size, date: lastModified }))
export async function readSavedFile(name: string) {
  const file = await fileStore.read(name)
  if (!file) throw new Error(`no file ${name}`)
  return file
}
export const removeSavedFile = async (name: string) => void (await fileStore.remove(name))
