import { watch } from 'vue'
import { onPhone, system } from './device'
import { followEdgeSwipe } from './edgeSwipe'
import { backKey, topPage } from './pages'

/** The plugin for the keyboard takes away the web view's own way of doing this. */
function keepFieldInSight() {
  const field = document.activeElement
  if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
}

/** The same plugin lets a pinch enlarge the page, and holds its upper left corner fast. */
function forbidPinch() {
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
}

/** The phone's way back, and how its keyboard treats the page on top. */
export async function startPhoneWindow() {
  if (system === 'ios') followEdgeSwipe()
  if (!onPhone) return
  if (system === 'ios') {
    addEventListener('resize', keepFieldInSight)
    forbidPinch()
  }
  const [{ App }, { Keyboard, KeyboardResize }, { phone }] = await Promise.all([
    import('@capacitor/app'),
    import('@capacitor/keyboard'),
    import('./phonePlugin'),
  ])
  await App.addListener('backButton', () => backKey() || App.minimizeApp())
  watch(
    () => topPage.value?.route.window,
    async (page) => {
      const resizes = page?.softinputMode !== 'nothing'
      if (system === 'android') return phone.keyboardResizes({ on: resizes })
      await Keyboard.setResizeMode({ mode: resizes ? KeyboardResize.Native : KeyboardResize.None })
      await Keyboard.setAccessoryBarVisible({ isVisible: page?.softinputNavBar !== 'none' })
    },
    { immediate: true },
  )
}

/** Without the status bar. */
export async function setFullScreen(on: boolean) {
  if (!onPhone) return
  const { StatusBar } = await import('@capacitor/status-bar')
  await (on ? StatusBar.hide() : StatusBar.show())
}
