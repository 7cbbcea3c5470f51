import { told } from './told'

/** The phone's own storage, as far as Android shows it. */
export interface FolderEntry {
  name: string
  path: string
  folder?: boolean
  /** Bytes, for a file. */
  size?: number
}

/** Where the memory card is; undefined when there is none. */
export async function memoryCard(): Promise<string | undefined> {
  return Object.keys(told()?.folders ?? {}).find((path) => path.startsWith('/storage/'))
}
/** Rejects when the folder can't be listed. */
export async function readFolder(path: string): Promise<FolderEntry[]> {
  const entries = told()?.folders?.[path]
  if (!entries) throw new Error(`no folder ${path}`)
  return entries
}
export async function readFromFolder({ name, size = 0 }: FolderEntry): Promise<File> {
  return new File([new Uint8Array(size)], name)
}
