import { watch } from 'vue'
import { onPhone, system } from '../device'
import { followEdgeSwipe } from '../input/edgeSwipe'
import { backKey, topPage } from '../pages'

/** The web view would do this itself, but the keyboard plugin prevents it. */
function keepFieldInSight() {
  const field = document.activeElement
  if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
}

/** Because of the same plugin, a pinch enlarges the page, which then can't be moved. */
function forbidPinch() {
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'
}

/** Connects the phone's back key, and sets how the keyboard changes the page on top. */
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

/** Hides the status bar. */
export async function setFullScreen(on: boolean) {
  if (!onPhone) return
  const { StatusBar } = await import('@capacitor/status-bar')
  await (on ? StatusBar.hide() : StatusBar.show())
}
