/*
 * Selectors and small actions for tests of the feed. They look at the page on top, so that equal
 * texts on pages beneath it do not match, and leave the general gestures to the shared steps.
 */
import type { App } from '../app'
import { oneLine, take, tap, top } from '../steps'

export const workTab = 'pages/oa/list/list'
export const [owner, 陈静, 王磊, 赵敏] = [1, 2, 3, 4]

/**
 * Cards inside an inert part of the page are left out, since nobody can tap them.
 */
const cards = (app: App) => top(app).locator('.row article:not([inert] *)')
export const card = (app: App, text: string) => cards(app).filter({ hasText: text })
export const cardTexts = async (app: App) => oneLine(await cards(app).allInnerTexts())
export const openCard = (app: App, text: string) => card(app, text).getByRole('link').click()
export const toTab = (app: App, name: string | RegExp) => top(app).getByRole('tab', { name, exact: true }).click()
export const shows = (app: App, text: string) => top(app).getByText(text, { exact: true }).first().waitFor()
export const write = (app: App, placeholder: string, text: string) =>
  top(app).getByPlaceholder(placeholder, { exact: true }).fill(text)

/** Ticks people in the picker that lies on top. */
export async function tick(app: App, ...names: string[]) {
  await take(app, ...names)
  await tap(app, '确定')
}
/**
 * Only the beginning of the field is matched, because its text may go on after the label.
 */
export async function choosePeople(app: App, label: string, ...names: string[]) {
  await tap(app, new RegExp(`^${label}`))
  await tick(app, ...names)
}

/** Sends what stands in the reply box, and waits until the box has closed. */
export async function sendReply(app: App) {
  await tap(app, '发送')
  await top(app).getByRole('button', { name: '发送', exact: true }).waitFor({ state: 'hidden' })
}
