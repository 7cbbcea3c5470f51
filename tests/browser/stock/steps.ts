import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished } from 'vitest'
import type { App } from '../app'
import { oneLine, sheet, tap, top } from '../steps'

export { box, filterBy, pickIn, rowsOf, said, sheet } from '../steps'

export const isOn = (app: App, path: string) =>
  expect.poll(() => top(app).getAttribute('data-page')).toBe(`pages/psi/${path}`)

export const figuresOf = async (app: App) => oneLine(await top(app).locator('.band').allInnerTexts()).join(' ')

/** An article in the goods chooser, or in its basket if that is open. */
export const article = (app: App, name: string) => sheet(app).getByRole('group', { name, exact: true })

const pixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
/** By its path: handed over as bytes, a large file takes longer than a toast stays. */
export async function addPicture(app: App, bytes = Buffer.from(pixel, 'base64')) {
  const folder = await mkdtemp(join(tmpdir(), 'picture-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const path = join(folder, '商品.png')
  await writeFile(path, bytes)
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), tap(app, '添加图片')])
  await chooser.setFiles(path)
}

/** Leaves the page, and waits until it has gone. */
export async function back(app: App) {
  const pages = app.page.locator('[data-page]')
  const before = await pages.count()
  await tap(app, '返回')
  await expect.poll(() => pages.count()).toBeLessThan(before)
}
