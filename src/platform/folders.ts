import { onPhone } from './device'
import { told } from './told'

/** A file or folder in the phone's storage. Only Android shows them. */
export interface FolderEntry {
  name: string
  path: string
  folder?: boolean
  /** Bytes, for a file. */
  size?: number
}

/** Where the user's files begin. Android doesn't show the folders above. */
const memory = '/storage/emulated/0'
const file = (path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`

/** The path of the memory card. Undefined without one. */
export async function memoryCard(): Promise<string | undefined> {
  if (onPhone) return (await (await import('./phone/phonePlugin')).phone.memoryCard()).path
  return Object.keys(told()?.folders ?? {}).find((path) => path.startsWith('/storage/'))
}

/** What a folder holds; "/" stands for the phone's memory. Rejects if the folder can't be read. */
export async function readFolder(path: string): Promise<FolderEntry[]> {
  if (!onPhone) {
    const entries = told()?.folders?.[path]
    if (!entries) throw new Error(`no folder ${path}`)
    return entries
  }
  const whole = path === '/' ? memory : path
  await (await import('./phone/phonePlugin')).phone.allowFolders()
  const { Filesystem } = await import('@capacitor/filesystem')
  const { files } = await Filesystem.readdir({ path: file(whole) })
  return files.map(({ name, type, size }) => ({ name, path: `${whole}/${name}`, folder: type === 'directory', size }))
}
export async function readFromFolder({ name, path, size = 0 }: FolderEntry): Promise<File> {
  if (onPhone) return (await import('./phone/filesOnPhone')).readUri(file(path), name)
  return new File([new Uint8Array(size)], name)
}
