import { ref, shallowRef } from 'vue'
import { appname } from '@/app.config'
import { openOutside } from '@/platform/browser'
import { system } from '@/platform/device'
import { confirm, cover, toast } from '@/platform/dialogs'
import { networkType } from '@/platform/network'
import { encrypted } from '@/platform/phone/encrypted'
import { fetchUpdate, quit, restart, version, type UpdateDownload } from '@/platform/updates'
import { ajaxawait, Failure } from './request'
import { reload } from '@/util/session/session'

/** What the service offers. Status 0: nothing; 1: a new web part, put in place by the app itself; 2: a new app. */
interface Release {
  status: number
  data: { content: string; ver: string; wgturl: string; pkgurl: string }
}
/** Nothing when the app is up to date. A browser has nothing to install: each start brings it the newest app. */
async function ask() {
  if (system === 'web') return
  const release = await ajaxawait<Release | undefined>({
    url: '/api/common/ver/check',
    method: 'get',
    data: { version, platform: system === 'android' ? 0 : 1 },
  })
  if (release?.status === 0) return
  if (!release?.data?.ver) throw Failure.of('请求失败')
  return release
}
const sayLatest = () => toast('当前已经是最新版本')

/** What the update dialog shows; nothing while it is closed. */
export const offer = shallowRef<Release>()
/** In percent, from the moment the download starts. */
export const progress = ref<number>()
let task: AbortController | undefined

/** Asks for a newer version. `showLatest`: the user wants to know in either case. */
export async function check({ showLatest = false } = {}) {
  const release = await ask()
  if (!release) {
    close()
    if (showLatest) sayLatest()
  }
  // the start's own check may be answered late, when the update is already being fetched
  offer.value ??= release
}

export function close() {
  task?.abort()
  task = undefined
  offer.value = undefined
  progress.value = undefined
}

const storeId = import.meta.env.VITE_STORE_ID
/** The app's own page in the App Store. */
export const store: string | undefined =
  storeId && `itms-apps://itunes.apple.com/us/app/${encodeURIComponent(appname)}/id${storeId}?l=zh&ls=1`
async function openNewApp(address: string) {
  openOutside(encrypted(address))
  if (system === 'android') await quit()
}

const networks = { wifi: '', ethernet: '', cellular: '移动', unknown: '未知', none: '无' }
async function maySpendData() {
  const network = networks[await networkType()]
  return !network || confirm(`当前为${network}网络，是否确认下载？`, { title: '提示' })
}

const fetchRelease = ({ status, data }: Release, watch: Pick<UpdateDownload, 'onProgress' | 'signal'>) =>
  fetchUpdate({ url: status === 1 ? data.wgturl : data.pkgurl, whole: status !== 1, ...watch }).catch((problem) => {
    console.warn(problem)
    throw new Error('请检查网络后重试') // phone and browser say why in English
  })
/** Awaited before the app restarts: the service may answer with a new token, which must not get lost. */
const refreshSession = () => reload().catch(() => {})

/** "马上更新" */
export async function submit() {
  const release = offer.value
  if (!release || task) return
  if (release.status === 2) return openNewApp((system === 'ios' && store) || release.data.pkgurl)
  if (!(await maySpendData())) return close()
  if (release !== offer.value || task) return

  const { signal } = (task = new AbortController())
  const onProgress = (percent: number) => {
    if (!signal.aborted) progress.value = percent
  }
  onProgress(0)
  let install
  try {
    install = await fetchRelease(release, { signal, onProgress })
  } catch (problem) {
    if (signal.aborted) return
    toast(`下载失败！\n${(problem as Error).message}`)
    return close()
  }
  if (signal.aborted || !install) return
  try {
    await install()
  } catch (problem) {
    return console.warn('The update was not installed', problem)
  }
  await refreshSession()
  if (signal.aborted) return // the next start brings it
  close()
  await restart()
}

/** The same check with the phone's standard dialogs. No screen runs it at present. */
export const update = {
  async check({ showLatest = false } = {}) {
    const release = await ask()
    if (!release) return showLatest && sayLatest()
    const { content, ver } = release.data
    if ((await confirm(`${content}|||${ver}`, { title: '更新提示' })) && (await maySpendData()))
      await update.download(release)
  },

  async download(release: Release) {
    if (release.status === 2 && system === 'ios') return openNewApp(release.data.pkgurl)
    let done = cover('开始下载')
    const onProgress = (percent: number) => {
      done()
      done = cover(`已下载 ${percent}%`)
    }
    let failed = '下载失败！'
    try {
      const install = await fetchRelease(release, { onProgress, signal: new AbortController().signal }).finally(() =>
        done(),
      )
      if (!install) return
      failed = '安装失败！'
      await install()
      await refreshSession()
      if (release.status === 1) await restart()
      else if (system === 'android') await quit()
    } catch (problem) {
      toast(`${failed}\n${(problem as Error).message}`)
    }
  },
}
