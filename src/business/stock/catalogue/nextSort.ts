import { ajaxawait } from '@/util/request'

/** The sort number that the service proposes for a new record. */
export const nextSort = async (url: string) => ({ sort: (await ajaxawait<number | null>({ url, method: 'get' })) ?? 0 })
