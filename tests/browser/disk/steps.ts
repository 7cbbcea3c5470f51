/*
 * Offers the steps that the disk tests share. Some act on a `Page` as a user would, by the texts
 * and labels on it; `meanwhile` and `putOnDisk` change the disk through the service, which an open
 * page doesn't learn of by itself. The readers don't all wait: `names` takes what is there, so
 * callers poll it, while `offersSaved` polls by itself.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { App } from '../app'
import { asOwner, look, said, tap, top } from '../steps'

export const at = 'pages/sys/netDisk/files/files'

/**
 * Where the text stands more than once, the last one in the document is clicked.
 */
export const tapText = (page: Page, text: string) => top(page).getByText(text, { exact: true }).last().click()

export const names = (page: Page) => top(page).locator('.row .first').allInnerTexts()

/**
 * Opens the item's menu and taps the actions in order: '删除', '确定' deletes and then confirms.
 * Without actions the menu stays open.
 */
export async function act(page: Page, item: string, ...actions: string[]) {
  await tap(page, `${item}的更多操作`)
  for (const action of actions) await tap(page, action)
}

export async function add(page: Page, entry: string) {
  await tap(page, '添加')
  await page.getByRole('menuitem', { name: entry }).click()
}

/**
 * The page stays in the mode for choosing several items; the caller has to leave it before using
 * the rows as usual.
 */
export async function tick(page: Page, ...items: string[]) {
  await tap(page, '多选')
  for (const item of items) await tapText(page, item)
}

/** What the owner does on another phone. */
export const meanwhile = <Answer>(app: Pick<App, 'service'>, route: string, sent: object) =>
  asOwner<Answer>(app, route.replace(' ', ' CloudStorage/netdisk/'), sent)

/** Puts files, and folders whose names end in "/", at a path of the disk. */
export function putOnDisk(app: Pick<App, 'service'>, path: string, items: string[]) {
  // 0 is the root. Each step looks its name up among the folders of the current id and goes on
  // with the id found; a missing folder throws.
  let id = 0
  for (const step of path.split('/'))
    id = meanwhile<{ dir: { id: number; name: string }[] }>(app, 'GET List', { id }).dir.find(
      ({ name }) => name === step,
    )!.id
  for (const name of items) {
    if (name.endsWith('/')) meanwhile(app, 'POST create', { id, name: name.slice(0, -1) })
    else {
      // For 1.txt in a folder with the id 7 this gives `upload/7-1.txt`. The id keeps equal names
      // in different folders apart, and tests can match the pattern to replace the content.
      const savename = `upload/${id}-${name}`
      app.service.companies[0].world.files.set(savename, { name, type: 'text/plain', body: Buffer.from(path) })
      meanwhile(app, 'PUT file', { dirid: id, savename })
    }
  }
}

/**
 * Returns while the message still shows. Without the wait at its start, the next call could take
 * that message for its own.
 */
export async function download(page: Page, file: string) {
  await page.getByText('下载成功。').waitFor({ state: 'detached' }) // that was an earlier one
  await act(page, file, '下载')
  await said(page, '下载成功。')
}

/** Opens "本地文件" until it offers just these: the page reads them only once. */
export const offersSaved = (page: Page, ...files: string[]) =>
  expect
    .poll(() =>
      look(page, 'sys/localUpload/localUpload', () =>
        top(page)
          .getByRole('tabpanel')
          .first()
          .getByRole('checkbox')
          .evaluateAll((rows) => rows.map((row) => row.ariaLabel)),
      ),
    )
    .toEqual(files)
