import { onPhone } from './device'
import { told } from './told'

/** The phone's own storage, which only Android shows. */
export interface FolderEntry {
  name: string
  path: string
  folder?: boolean
  /** Bytes, for a file. */
  size?: number
}

/** Android hides its own root: the phone's memory begins where the user's files do. */
const memory = '/storage/emulated/0'
const file = (path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`

/** Where the memory card is; undefined when there is none. */
export async function memoryCard(): Promise<string | undefined> {
  if (onPhone) return (await (await import('./phonePlugin')).phone.memoryCard()).path
  return Object.keys(told()?.folders ?? {}).find((path) => path.startsWith('/storage/'))
}

/** "/" is the phone's memory. Rejects when the folder can't be listed. */
export async function readFolder(path: string): Promise<FolderEntry[]> {
  if (!onPhone) {
    const entries = told()?.folders?.[path]
    if (!entries) throw new Error(`no folder ${path}`)
    return entries
  }
  const whole = path === '/' ? memory : path
  await (await import('./phonePlugin')).phone.allowFolders()
  const { Filesystem } = await import('@capacitor/filesystem')
  const { files } = await Filesystem.readdir({ path: file(whole) })
  return files.map(({ name, type, size }) => ({ name, path: `${whole}/${name}`, folder: type === 'directory', size }))
}
export async function readFromFolder({ name, path, size = 0 }: FolderEntry): Promise<File> {
  if (onPhone) return (await import('./filesOnPhone')).readUri(file(path), name)
  return new File([new Uint8Array(size)], name)
}
