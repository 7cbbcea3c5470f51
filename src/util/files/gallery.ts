import { nextTick, watch } from 'vue'
import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/style/base.css'
import 'vant/es/image/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/swipe/index.css'
import 'vant/es/swipe-item/index.css'
import 'vant/es/image-preview/index.css'
import './gallery.css'
import { overWindow } from '@/platform/dialogs'
import { takeFocus } from '@/platform/input/focus'
import { topPage } from '@/platform/pages'

let shown = false
/** Pictures over the whole window, to swipe through and enlarge, until a tap or the back key closes them. */
export async function showGallery(images: string[], startPosition = 0) {
  if (shown) return // a double tap
  shown = true
  let close!: () => void
  const closed = new Promise<void>((done) => {
    close = done
  })
  const leaveWindow = overWindow(close)
  const leave = watch(topPage, close)
  const gallery = showImagePreview({
    images,
    startPosition,
    loop: false,
    showIndex: images.length > 1,
    teleport: '#app',
    className: 'gallery',
    overlayClass: 'gallery',
    closeOnPopstate: false,
    onClose: close,
  })
  await nextTick()
  // the ground behind the pictures is no button of its own
  const ground = document.querySelector('.van-overlay.gallery')!
  ground.removeAttribute('tabindex')
  ground.setAttribute('aria-hidden', 'true')
  const pictures = document.querySelector('.gallery[role=dialog]')!
  pictures.setAttribute('aria-label', '图片')
  takeFocus(pictures)
  await closed
  shown = false
  leave()
  leaveWindow()
  gallery?.close()
}
