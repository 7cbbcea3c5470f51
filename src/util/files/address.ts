import { filehost } from '@/util/request'

/** The address of a stored file. The service sends its path, or the whole address. */
export const storedAddress = (name: string) => (/^https?:/i.test(name) ? name : filehost + name.replace(/^\//, ''))
