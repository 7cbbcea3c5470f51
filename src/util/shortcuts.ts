import { openPage } from '@/platform/pages'
import { sessionPage } from '@/util/session/account'
import { scancode } from './scan'

const shortcuts = {
  clock: () => openPage('/pages/hr/clockIn/clockIn'),
  wage: () => openPage('/pages/hr/wage/list/list'),
  memo: () => openPage('/pages/sys/memoRandum/list/list'),
  saoma: scancode,
}

/** Opens what a home-screen shortcut stands for, once the user is signed in and the first page is there. */
export async function openShortcut(type: string) {
  if (!(type in shortcuts)) return console.warn(`No shortcut "${type}"`)
  await sessionPage()
  await shortcuts[type as keyof typeof shortcuts]()
}
