import { expect } from 'vitest'
import type { App } from '../app'
import { tap, top } from '../steps'

export const sheet = ({ page }: App) => page.getByRole('dialog').last()
export const said = ({ page }: App, text: string) => page.getByRole('alert').getByText(text, { exact: true }).waitFor()
export const box = (app: App, name: string) => top(app).getByRole('textbox', { name: new RegExp(`^${name}`) })
export const isOn = (app: App, path: string) =>
  expect.poll(() => top(app).getAttribute('data-page')).toBe(`pages/psi/${path}`)

/** Opens the field with that label and taps an entry of its drawer. */
export async function pickIn(app: App, label: string, entry: string) {
  await tap(app, new RegExp(`^${label}`))
  await sheet(app).getByText(entry, { exact: true }).click()
}
export async function filterBy(app: App, steps: () => Promise<unknown>) {
  await tap(app, '筛选')
  await steps()
  await tap(app, '确定')
}

const oneLine = (texts: string[]) => texts.map((text) => text.replace(/\s+/g, ' ').trim())
export const rowsOf = async (app: App) => oneLine(await top(app).locator('main .row').allInnerTexts())
export const figuresOf = async (app: App) => oneLine(await top(app).locator('.band').allInnerTexts()).join(' ')

/** An article in the goods chooser, or in its basket if that is open. */
export const article = (app: App, name: string) => sheet(app).getByRole('group', { name, exact: true })

const pixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
export async function addPicture(app: App, buffer = Buffer.from(pixel, 'base64')) {
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), tap(app, '添加图片')])
  await chooser.setFiles({ name: '商品.png', mimeType: 'image/png', buffer })
}
