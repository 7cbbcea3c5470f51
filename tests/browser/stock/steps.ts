import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import type { App } from '../app'
import { answerChooser, oneLine, pixel, sheet, tap, top } from '../steps'

export const figuresOf = async (app: App) => oneLine(await top(app).locator('.band').allInnerTexts()).join(' ')

/** An article in the goods chooser, or in its basket if that is open. */
export const article = (app: App, name: string) => sheet(app).getByRole('group', { name, exact: true })

/** By its path: handed over as bytes, a large file takes longer than a toast stays. */
export async function addPicture(app: App, bytes = pixel) {
  const folder = await mkdtemp(join(tmpdir(), 'picture-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const path = join(folder, '商品.png')
  await writeFile(path, bytes)
  await answerChooser(app, () => tap(app, '添加图片'), path)
}
