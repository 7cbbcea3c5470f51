/*
 * Runs the app in a browser as if inside Capacitor's phone shell, with functions of the test
 * standing in for native code. The page posts each plugin call to `toShell`, which looks up an
 * answer by "Plugin.method" and hands the result back through `Capacitor.fromNative`. The plugin
 * list comes from the native sources, so the page sees the methods that these declare. `playShell`
 * has to finish before the page loads the app, because init scripts run only in documents loaded
 * afterwards. The answers of `playFiles` are meant to be passed to it.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { basename, extname } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { site } from '../../../scripts/site'

type Answer = (options: never) => unknown
type Answers = Record<string, Answer>
type System = 'android' | 'ios'
interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: { eventName?: string; callbackId?: string }
}

/** Where the sources of a native half tell its name, and what it offers. */
const signs = {
  android: {
    file: /src\/main\/(java|kotlin)\/.*\.(java|kt)$|^phone.*\.java$/,
    name: /^@CapacitorPlugin(?:\(\s*name = "(\w+)"|[^]*?^(?:public )?class (\w+))/m,
    method: /@PluginMethod(?:\(.*\))?\s[^{]*?(?:void|fun) (\w+)\(/g,
  },
  ios: {
    file: /\/(?!.*Tests\/).*\.(swift|m)$/,
    name: /jsName = "(\w+)"|^CAP_PLUGIN\(\w+, "(\w+)"/m,
    method: /(?:\(name: "|#selector\(|CAP_PLUGIN_METHOD\()(\w+)[),"]+ ?(?:returnType: )?(?:CAPPluginReturn\w+)?/g,
  },
}
function nativeMethods(system: System) {
  // Only `method` has the g flag, which `matchAll` demands; `test` and `exec` would carry a
  // position from one file to the next if the others had it.
  const { file, name, method } = signs[system]
  // The scan finds only methods that a plugin declares itself, so those of the base class are
  // added by hand. Without an `rtype`, Capacitor calls a method with a callback.
  const inherited = [
    ...['addListener', 'removeListener'].map((name) => ({ name })),
    ...['removeAllListeners', 'checkPermissions', 'requestPermissions'].map((name) => ({ name, rtype: 'promise' })),
  ]
  // These paths are relative, so the tests must run from the project's root, and a missing folder
  // throws.
  return ['phone', 'node_modules/@capacitor', 'node_modules/@capacitor-community']
    .concat('node_modules/@capawesome', 'node_modules/@aparajita')
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => `${folder}/${path}`))
    .map((path) => path.replaceAll('\\', '/')) // as Windows lists them
    .filter((path) => file.test(path))
    .flatMap((path) => {
      const source = readFileSync(path, 'utf8')
      const named = name.exec(source)
      // Most helper classes carry no plugin name; an empty list makes `flatMap` drop them.
      if (!named) return []
      const own = [...source.matchAll(method)].map(([text, own]) => ({
        name: own,
        rtype: /CALLBACK|ReturnCallback/.test(text) ? 'callback' : 'promise',
      }))
      return { name: named[1] ?? named[2], methods: [...own, ...inherited] }
    })
}

/** Makes a page take itself for the phone shell. Whatever `answers` doesn't name resolves to nothing. */
export async function playShell(page: Page, answers: Answers, system: System = 'android') {
  const calls: string[] = []
  /** The event that each callback waits for. */
  const listeners = new Map<string, string>()
  const answer = (result: object) =>
    page.evaluate(
      (given) => (globalThis as never as { Capacitor: { fromNative(r: object): void } }).Capacitor.fromNative(given),
      result,
    )
  await page.exposeFunction('toShell', async (text: string) => {
    const { callbackId, pluginId, methodName, options } = JSON.parse(text) as Call
    const name = `${pluginId}.${methodName}`
    // Noted before any answer is sought, so failed calls and `addListener` are listed too.
    calls.push(name)
    // No answer goes back yet: the callback stays open until `tell` names its event, such as
    // "App.backButton".
    if (methodName === 'addListener') return void listeners.set(callbackId, `${pluginId}.${options.eventName}`)
    // The listener to drop is named in the options; the outer `callbackId` belongs to this call
    // itself.
    if (methodName === 'removeListener') return void listeners.delete(options.callbackId!)
    try {
      const data = await answers[name]?.(options as never)
      await answer({ callbackId, success: true, data })
    } catch (problem) {
      // An answer that throws reaches the app as a failed plugin call, not as a failure of the
      // test.
      await answer({ callbackId, success: false, error: { message: String(problem) } })
    }
  })
  // The bridge script tells the system by which of these objects exists. Android posts text and
  // iOS an object, so the latter is turned into JSON for `toShell`.
  await page.addInitScript(
    system === 'android'
      ? `window.androidBridge = { postMessage: (text) => window.toShell(text) }`
      : `window.webkit = { messageHandlers: { bridge: { postMessage: (call) => window.toShell(JSON.stringify(call)) } } }
         window.prompt = () => 'false'`,
  )
  await page.addInitScript({ path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js' })
  // Needs the `window.Capacitor` that the bridge script creates, so it has to come after it.
  await page.addInitScript(`window.Capacitor.PluginHeaders = ${JSON.stringify(nativeMethods(system))}`)
  return {
    calls,
    /** Something happens on the phone, once the app listens for it. */
    async tell(event: string, data: object = {}) {
      // An event sent before the app listens would be lost.
      await expect.poll(() => [...listeners.values()]).toContain(event)
      // Several callbacks may await one event. `save` marks them as still needed, since a listener
      // can be called again.
      for (const [callbackId, awaited] of listeners)
        if (awaited === event) await answer({ callbackId, success: true, save: true, data })
    },
  }
}

/** The app on an origin of its own, as in a phone's web view, with the service's address in its code. */
export async function serveApp(service: string) {
  const folder = process.env.SITE!
  const give = site(folder)
  const server = createServer(async (request, response) => {
    if (!request.url!.endsWith('.js')) return give(request, response)
    const code = await readFile(folder + request.url!, 'utf8')
    response.setHeader('Content-Type', 'text/javascript')
    // The app would otherwise call its own origin, where only its files are served. The address
    // goes in as a quoted string literal.
    response.end(code.replaceAll('location.origin', JSON.stringify(service)))
  })
  onTestFinished(() => void server.close())
  // Port 0 lets the system pick a free port, which can be read only once the server listens.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready))
  return `http://localhost:${(server.address() as AddressInfo).port}/`
}

const types: Record<string, string> = { '.pdf': 'application/pdf', '.txt': 'text/plain', '.png': 'image/png' }

/** The phone's own files, which the web view serves by their names' endings, and what its viewer was given. */
export async function playFiles(page: Page, system: System = 'android') {
  interface Place {
    directory?: string
    path: string
  }
  const stored = new Map<string, Buffer>()
  const shown: { type?: string; size?: number }[] = []
  const uriOf = ({ directory, path }: Place) => (directory ? `file:///${directory}/${encodeURI(path)}` : path)
  await page.route('**/_capacitor_file_/**', (route) => {
    const { pathname } = new URL(route.request().url())
    const ending = extname(pathname)
    return route.fulfill({
      body: stored.get(pathname.replace('/_capacitor_file_', 'file://')),
      contentType: ending ? types[ending] : 'text/html',
    })
  })
  const answers: Answers = {
    'Filesystem.getUri': (place: Place) => ({ uri: uriOf(place) }),
    'Filesystem.writeFile': ({ data, ...place }: Place & { data: string }) => {
      stored.set(uriOf(place), Buffer.from(data, 'base64'))
      return { uri: uriOf(place) }
    },
    'Filesystem.deleteFile': (place: Place) => void stored.delete(uriOf(place)),
    'FileOpener.open': ({ filePath, contentType }: { filePath: string; contentType?: string }) => {
      // On Android, a name with a space or a Chinese character leaves the type unknown unless the
      // app states it: "a b.pdf" fails, "a(1).pdf" passes.
      const canRead = system === 'ios' || /^[\w.()%-]+$/.test(decodeURIComponent(basename(filePath)))
      const type = contentType ?? (canRead ? types[extname(filePath)] : undefined)
      shown.push({ type, size: stored.get(filePath)?.length })
    },
  }
  return { stored, shown, answers }
}
