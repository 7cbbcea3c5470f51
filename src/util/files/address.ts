import { filehost } from '@/util/request'

/** The address of a stored file. The service sends its path, or the whole address, or null if it has lost the file. */
export const storedAddress = (name: string | null) =>
  name && /^https?:/i.test(name) ? name : filehost + (name ?? '').replace(/^\//, '')
