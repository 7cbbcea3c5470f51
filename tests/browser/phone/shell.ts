import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'

type Answer = (options: never) => unknown
interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: { eventName?: string }
}

/** What the native halves offer, as their sources tell. */
function nativeMethods() {
  const sources = ['phone', 'node_modules/@capacitor', 'node_modules/@capacitor-community']
    .concat('node_modules/@capawesome', 'node_modules/@aparajita')
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`))
    .filter((file) => /src\/main\/(java|kotlin)\/.*\.(java|kt)$|^phone.*\.java$/.test(file))
    .map((file) => readFileSync(file, 'utf8'))
    .filter((source) => /^@CapacitorPlugin/m.test(source))
  const inherited = [
    ...['addListener', 'removeListener'].map((name) => ({ name })),
    ...['removeAllListeners', 'checkPermissions', 'requestPermissions'].map((name) => ({ name, rtype: 'promise' })),
  ]
  return sources.map((source) => {
    const own = [...source.matchAll(/@PluginMethod(\(.*\))?\s[^{]*?(?:void|fun) (\w+)\(/g)].map(
      ([, kind = '', name]) => ({
        name,
        rtype: /CALLBACK/.test(kind) ? 'callback' : 'promise',
      }),
    )
    const name = /^@CapacitorPlugin\(\s*name = "(\w+)"/m.exec(source) ?? /^(?:public )?class (\w+)/m.exec(source)!
    return { name: name[1], methods: [...own, ...inherited] }
  })
}

/** Makes a page take itself for the Android shell. Whatever `answers` doesn't name resolves to nothing. */
export async function playShell(page: Page, answers: Record<string, Answer>) {
  const calls: string[] = []
  const listeners = new Map<string, string>()
  const answer = (result: object) =>
    page.evaluate(
      (given) => (globalThis as never as { Capacitor: { fromNative(r: object): void } }).Capacitor.fromNative(given),
      result,
    )
  await page.exposeFunction('toShell', async (text: string) => {
    const { callbackId, pluginId, methodName, options } = JSON.parse(text) as Call
    const name = `${pluginId}.${methodName}`
    calls.push(name)
    if (methodName === 'addListener') return void listeners.set(`${pluginId}.${options.eventName}`, callbackId)
    try {
      const data = await answers[name]?.(options as never)
      await answer({ callbackId, success: true, data })
    } catch (problem) {
      await answer({ callbackId, success: false, error: { message: String(problem) } })
    }
  })
  await page.addInitScript(`window.androidBridge = { postMessage: (text) => window.toShell(text) }`)
  await page.addInitScript({ path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js' })
  await page.addInitScript(`window.Capacitor.PluginHeaders = ${JSON.stringify(nativeMethods())}`)
  return {
    calls,
    /** Something happens on the phone, once the app listens for it. */
    async tell(event: string, data: object = {}) {
      await expect.poll(() => listeners.get(event)).toBeTruthy()
      await answer({ callbackId: listeners.get(event), success: true, save: true, data })
    },
  }
}
