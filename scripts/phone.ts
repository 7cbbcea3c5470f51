import { spawnSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { build, loadEnv } from 'vite'
import { version } from '../package.json'

/** Builds the app and makes a whole Android and iOS project around it, with the settings that lie in phone/. */
const settings = loadEnv('production', '.', '')
const stop = (reason: string) => {
  console.error(reason)
  process.exit(1)
}
if (!/^https:\/\/[^/]+\/?$/.test(settings.VITE_WEB_URL ?? ''))
  stop('The phone app needs the address of its service: VITE_WEB_URL=https://… npm run phone')
if (settings.VITE_FILE_HOST && !settings.VITE_FILE_HOST.startsWith('https://'))
  stop('Phones load files over https only: VITE_FILE_HOST=https://…')

/** Android's push service needs this file; that of iOS needs none. */
const pushKey = 'phone/google-services.json'
const androidPush = !!settings.VITE_PUSH && existsSync(pushKey)
process.env.VITE_ANDROID_PUSH = androidPush ? '1' : ''
if (settings.VITE_PUSH && !androidPush)
  console.warn(`Without ${pushKey}, Android gets messages only while the app runs`)

// not by npx, which Windows can't start so
const tool = 'node_modules/@capacitor/cli/bin/capacitor'
function cap(...words: string[]) {
  const { status } = spawnSync(process.execPath, [tool, ...words], { stdio: 'inherit' })
  if (status !== 0) process.exit(1) // it has said why
}
function generate(system: 'android' | 'ios') {
  rmSync(system, { recursive: true, force: true })
  cap('add', system)
}

function edit(file: string, changes: Record<string, string>) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of Object.entries(changes)) {
    if (!text.includes(from)) throw new Error(`${file} holds no "${from}"`)
    text = text.replaceAll(from, to)
  }
  writeFileSync(file, text)
}
/** The last number counts the releases and never starts again, as the stores ask. */
const release = version.split('.').at(-1)!

function finishAndroid() {
  const main = 'android/app/src/main'
  for (const folder of readdirSync(`${main}/res`))
    if (/^(drawable|mipmap)/.test(folder)) rmSync(`${main}/res/${folder}`, { recursive: true })
  rmSync(`${main}/java`, { recursive: true })
  cpSync('phone/android', main, { recursive: true })
  edit('android/variables.gradle', {
    'minSdkVersion = 23': 'minSdkVersion = 26',
    'compileSdkVersion = 35': 'compileSdkVersion = 36',
    'targetSdkVersion = 35': 'targetSdkVersion = 36',
  })
  edit('android/build.gradle', { 'gradle:8.7.2': 'gradle:8.9.1' }) // the first that knows version 36
  edit('android/app/build.gradle', {
    'versionCode 1': `versionCode ${release}`,
    'versionName "1.0"': `versionName "${version}"`,
  })
  if (androidPush) cpSync(pushKey, 'android/app/google-services.json')
}

function finishIos() {
  const app = 'ios/App/App'
  const sources = ['AppDelegate.swift', 'PhonePlugin.swift', 'Info.plist', 'PrivacyInfo.xcprivacy', 'App.entitlements']
  for (const file of sources) cpSync(`phone/ios/${file}`, `${app}/${file}`)
  cpSync('phone/ios/AppIcon.png', `${app}/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`)
  const splash = `${app}/Assets.xcassets/Splash.imageset`
  for (const file of readdirSync(splash)) if (file.endsWith('.png')) cpSync('phone/ios/Splash.png', join(splash, file))

  edit(`${app}/Info.plist`, { 'My App': settings.VITE_APP_NAME })
  edit(`${app}/Base.lproj/Main.storyboard`, {
    'customClass="CAPBridgeViewController" customModule="Capacitor"':
      'customClass="PhoneViewController" customModule="App" customModuleProvider="target"',
  })
  edit('ios/App/Podfile', { "platform :ios, '14.0'": "platform :ios, '15.0'" })

  const project = 'ios/App/App.xcodeproj/project.pbxproj'
  addLike(project, 'AppDelegate.swift', 'PhonePlugin.swift', 'A')
  addLike(project, 'Assets.xcassets', 'PrivacyInfo.xcprivacy', 'B')
  edit(project, {
    'MARKETING_VERSION = 1.0;': `MARKETING_VERSION = ${version};`,
    'CURRENT_PROJECT_VERSION = 1;': `CURRENT_PROJECT_VERSION = ${release};`,
    'IPHONEOS_DEPLOYMENT_TARGET = 14.0;': 'IPHONEOS_DEPLOYMENT_TARGET = 15.0;',
    'TARGETED_DEVICE_FAMILY = "1,2";': 'TARGETED_DEVICE_FAMILY = 1;',
    'developmentRegion = en;': 'developmentRegion = "zh-Hans";',
    '\t\t\t\ten,\n': '\t\t\t\t"zh-Hans",\n',
  })
  if (settings.VITE_PUSH)
    edit(project, {
      'INFOPLIST_FILE = App/Info.plist;':
        'INFOPLIST_FILE = App/Info.plist;\n\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;',
    })
}

/** Xcode's project names each file in four places: a new one stands wherever a known one of its kind does. */
function addLike(project: string, known: string, added: string, mark: string) {
  const lines = readFileSync(project, 'utf8').split('\n')
  const twice = lines.flatMap((line) => {
    if (!line.includes(known)) return line
    const twin = line.replaceAll(known, added).replaceAll('504EC3', `${mark}04EC3`)
    return [line, twin.replace('folder.assetcatalog', 'text.xml')]
  })
  writeFileSync(project, twice.join('\n'))
}

await build({ logLevel: 'warn' })
generate('android')
finishAndroid()
console.log('android/ is ready')

generate('ios') // a Mac without CocoaPods gets no further
finishIos()
cap('update', 'ios') // the pods again, for the iOS version that has changed
console.log('android/ and ios/ are ready: npx cap open android, or on a Mac npx cap open ios')
