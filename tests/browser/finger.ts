import type { Page } from 'playwright-core'

interface Point {
  x: number
  y: number
}

/** A finger on the glass, for what is dragged and swiped. */
export async function fingerOn(page: Page) {
  const phone = await page.context().newCDPSession(page)
  async function touch(type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...touchPoints: Point[]) {
    await phone.send('Input.dispatchTouchEvent', { type, touchPoints })
    await phone.send('Runtime.evaluate', { expression: 'new Promise(requestAnimationFrame)', awaitPromise: true })
  }
  return {
    async down(at: Point) {
      // a touch meets what was last drawn, which may lag behind the document; a picture of it makes it catch up
      await phone.send('Page.captureScreenshot', { format: 'jpeg', quality: 0 })
      await touch('touchStart', at)
    },
    move: (to: Point) => touch('touchMove', to),
    up: () => touch('touchEnd'),
    /** The phone takes the finger over, for a gesture of its own. */
    lose: () => touch('touchCancel'),
  }
}

/** From right to left at that height, over most of the screen. */
export async function swipeLeft(page: Page, y: number) {
  const finger = await fingerOn(page)
  await finger.down({ x: 320, y })
  for (let x = 300; x > 40; x -= 20) await finger.move({ x, y })
  await finger.up()
}

/** From the upper part of the page down, far enough to refresh it. */
export async function pullDown(page: Page) {
  const finger = await fingerOn(page)
  await finger.down({ x: 200, y: 300 })
  for (let y = 320; y <= 520; y += 20) await finger.move({ x: 200, y })
  await finger.up()
}
