import { filehost } from '@/util/request'

/** Where a stored file is fetched from. The service names it by its path, or by its whole address. */
export const storedAddress = (name: string) => (/^https?:/i.test(name) ? name : filehost + name.replace(/^\//, ''))
