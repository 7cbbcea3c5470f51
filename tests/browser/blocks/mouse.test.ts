/*
 * Drives the app by mouse in a desktop window without touch, and checks that pulling a list,
 * turning a wheel and paging pictures work there, while clicks and text selection keep their
 * meaning. Most of it rests on drag, which takes a starting point and a distance, not an end
 * point. The starting points are measured from a bounding box or fixed for the window of 1440 by
 * 900, so another window size would make the fixed ones miss.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { answerChooser, fill, go, pickIn, pixel, said, sheet, tap, top } from '../steps'

const desk = { viewport: { width: 1440, height: 900 }, hasTouch: false, isMobile: false }

async function drag(page: Page, [x, y]: [number, number], [right, down]: [number, number]) {
  await page.mouse.move(x, y)
  await page.mouse.down()
  // Eight moves on the way give the page a movement to follow; a single jump would be one event
  // only.
  await page.mouse.move(x + right, y + down, { steps: 8 })
  await page.mouse.up()
}

test('a mouse pulls a list without opening its rows, and still selects text', async () => {
  const app = await openApp({ context: desk })
  const { page, service } = app
  await go(app, 'pages/fs/incomedaily/list/list')
  await top(app).locator('.row').first().waitFor()
  const rereads = () => service.calls.filter(({ route }) => /IncomeDaily\/list$/i.test(route)).length
  expect(rereads()).toBe(1)
  // Pulled down by 250 pixels, the list is read once more, so the count goes from 1 to 2. The row
  // under the pointer must not open when the button is let go.
  await drag(page, [720, 300], [0, 250])
  await expect.poll(rereads).toBe(2)

  await top(app).locator('.row').first().click()
  const number = top(app).getByText(/^SR\d+$/)
  const { x, y, width, height } = (await number.boundingBox())!
  // Runs from one pixel inside the left edge to one before the right edge: x + 1 + width - 2 is x
  // + width - 1.
  await drag(page, [x + 1, y + height / 2], [width - 2, 0])
  expect(await page.evaluate(() => String(getSelection()))).toBe(await number.innerText())
})

test('a leave request with a picture, by mouse alone: wheels turn, pictures are paged, and a click closes them', async () => {
  const app = await openApp({ context: desk })
  const { page } = app
  await go(app, 'pages/apv/create/leave/leave')
  await pickIn(app, '请假类型', '病假')
  await tap(app, /^结束时间/)
  await page.getByRole('tab', { name: '时间' }).click()
  const hours = (await sheet(app).locator('.van-picker-column:visible').first().boundingBox())!
  // A pull of 1000 pixels upwards goes far past the end, so the wheel stops at its last hour, 23,
  // whatever it showed before.
  await drag(page, [hours.x + hours.width / 2, hours.y + hours.height / 2], [0, -1000])
  await tap(app, '确定')
  await top(app)
    .getByRole('button', { name: /^结束时间 2026-05-12 23:/ })
    .waitFor()
  await fill(app, { 情况说明: '感冒' })
  await tap(app, '添加附件')
  const pictures = ['病假条.png', '发票.png'].map((name) => ({ name, mimeType: 'image/png', buffer: pixel }))
  await answerChooser(app, () => tap(app, '照片'), pictures)
  await expect.poll(() => top(app).getByText('67B').count()).toBe(2) // both have been uploaded
  await pickIn(app, '审批人', '陈静')
  await tap(app, '确定')
  await said(app, '提交成功')

  await go(app, 'pages/apv/index/index')
  await top(app).getByText('我的申请').click()
  await top(app).getByText('感冒').first().click()
  await tap(app, /病假条/)
  const count = page.locator('.gallery .van-image-preview__index')
  await count.getByText('1 / 2').waitFor()
  await page.locator('.gallery img').first().hover() // once it has come to rest
  await drag(page, [850, 450], [-280, 0])
  await count.getByText('2 / 2').waitFor()
  await page.mouse.click(720, 450)
  await count.waitFor({ state: 'hidden' })
})
