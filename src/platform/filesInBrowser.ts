import { toast } from './dialogs'
import { freeName } from './files'
import { owner } from './owner'
import { noted } from './told'

/** The browser's own database holds copies of what the app saves. */
const open = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open('downloads')
    opening.onupgradeneeded = () => opening.result.createObjectStore('files')
    opening.onerror = () => reject(opening.error)
    opening.onsuccess = () => resolve(opening.result)
  })
async function store<T>(mode: IDBTransactionMode, act: (files: IDBObjectStore) => IDBRequest<T>) {
  const database = await open()
  const transaction = database.transaction('files', mode)
  const request = act(transaction.objectStore('files'))
  database.close() // as soon as the transaction has ended
  return new Promise<T>((resolve, reject) => {
    transaction.onabort = () => reject(transaction.error)
    transaction.oncomplete = () => resolve(request.result)
  })
}

/** The browser inside a chat app drops every download without a word. Others that are part of an app can save. */
const dropsDownloads = () => navigator.userAgent.includes('MicroMessenger')

/**
 * Where downloads are dropped, it tells the user what helps, and gives false. `onPage` is for a picture that the user sees.
 */
function download(file: File, { onPage = false } = {}) {
  if (dropsDownloads()) {
    toast(onPage ? '请长按图片保存' : '请点右上角的“…”，选择“在浏览器中打开”', undefined, 4000)
    return false
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}

export async function showFile(file: File) {
  if (noted('show', file.name)) return
  const pdf = /\.pdf$/i.test(file.name) && URL.createObjectURL(new Blob([file], { type: 'application/pdf' }))
  if (!pdf || dropsDownloads() || !window.open(pdf)) download(file)
}

export async function saveToAlbum(picture: Blob) {
  const name = `${Date.now()}.${picture.type.split('/')[1]}`
  return noted('album', picture.type) || download(new File([picture], name, { type: picture.type }), { onPage: true })
}

/** The user gets the file as any download. A copy is kept for the app's own lists, if there is room. */
export async function saveFile(file: File, options?: { onPage: boolean }) {
  const saved = noted('save', file.name) || download(file, options)
  await keepCopy(file).catch((problem) => console.warn(`No copy of ${file.name} was kept`, problem))
  return saved
}

/** Tells all that a list shows, so that no copy has to be read for it. */
type Key = [owner: string, date: number, name: string, size: number]
/** The oldest first. */
const copiesOf = (user: string) =>
  store('readonly', (files) => files.getAllKeys(IDBKeyRange.bound([user], [user, []]))) as Promise<Key[]>

/** When there is no room, the user's oldest copies go, as many as the new one needs. */
async function keepCopy(file: File) {
  const user = owner.value
  if (!user) return
  const held = await copiesOf(user)
  const name = freeName(
    file.name,
    held.map(([, , name]) => name),
  )
  const copy = new File([file], name, { type: file.type })
  const keep = () => store('readwrite', (files) => files.put(copy, [user, Date.now(), name, file.size]))
  await keep().catch(async (problem) => {
    let needed = file.size
    const last = held.find(([, , , size]) => (needed -= size) <= 0)
    if (!last) throw problem
    await store('readwrite', (files) => files.delete(IDBKeyRange.bound(held[0], last)))
    const browser = navigator as { storage?: Partial<StorageManager> }
    await browser.storage?.estimate?.() // until it is asked, Chromium counts the room as taken
    await keep()
  })
}
export const savedFiles = async () =>
  (await copiesOf(owner.value)).map(([, date, name, size]) => ({ name, size, date }))
export async function readSavedFile(name: string) {
  const key = (await copiesOf(owner.value)).find((copy) => copy[2] === name)
  if (!key) throw new Error(`no file ${name}`)
  return store<File>('readonly', (files) => files.get(key))
}
