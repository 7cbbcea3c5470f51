import { noted } from './told'

/** The browser's own database holds what the app saves. */
function store<T>(mode: IDBTransactionMode, act: (files: IDBObjectStore) => IDBRequest<T>) {
  return new Promise<T>((resolve, reject) => {
    const opening = indexedDB.open('files')
    opening.onupgradeneeded = () => opening.result.createObjectStore('files')
    opening.onerror = () => reject(opening.error)
    opening.onsuccess = () => {
      const transaction = opening.result.transaction('files', mode)
      const request = act(transaction.objectStore('files'))
      transaction.onabort = () => reject(transaction.error)
      transaction.oncomplete = () => {
        opening.result.close()
        resolve(request.result)
      }
    }
  })
}

function download(file: File) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

export async function showFile(file: File) {
  if (noted('show', file.name)) return
  const pdf = /\.pdf$/i.test(file.name) && URL.createObjectURL(new Blob([file], { type: 'application/pdf' }))
  if (!pdf || !window.open(pdf)) download(file)
}

export async function saveToAlbum(picture: Blob) {
  const name = `${Date.now()}.${picture.type.split('/')[1]}`
  if (!noted('album', picture.type)) download(new File([picture], name, { type: picture.type }))
  return true
}

/** Kept for the app's own lists, and handed to the user as any download. */
export async function keepFile(file: File) {
  await store('readwrite', (files) => files.put(file, file.name))
  if (!noted('save', file.name)) download(file)
}
export const savedFiles = async () =>
  (await store<File[]>('readonly', (files) => files.getAll())).map(({ name, size, lastModified }) => ({
    name,
    size,
    date: lastModified,
  }))
export async function readSavedFile(name: string) {
  const file = await store<File | undefined>('readonly', (files) => files.get(name))
  if (!file) throw new Error(`no file ${name}`)
  return file
}
export const removeSavedFile = (name: string) => store('readwrite', (files) => files.delete(name))
