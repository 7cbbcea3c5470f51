/*
 * Checks copying and moving where the target already holds the same names, or may not be written
 * to. A first request carries the selection; the questions about folders come before those about
 * files, and the answers decide which requests follow. The tests therefore look both at the names
 * in the list and at the requests sent.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { animations, sentTo, tap, top } from '../steps'
import { at, names, putOnDisk, tapText, tick } from './steps'

test('names that are taken at the target are settled one kind after the other', async () => {
  const app = await openApp({ at })
  const { page } = app
  const toAlbum = async () => {
    await tap(page, '更多')
    await tap(page, '复制到')
    await top(page).getByRole('heading', { name: '复制到' }).waitFor()
    await tapText(page, '销售资料')
    await tapText(page, '产品图册')
    await top(page).getByText('春季新品').waitFor()
    await tap(page, '确定')
  }
  await tapText(page, '市场活动照片')
  await tapText(page, '年会')
  await tick(page, '合影.png', '抽奖.png')
  await toAlbum()
  // the list shows where they went; there they meet themselves
  await expect.poll(() => names(page)).toEqual(['春季新品', '抽奖.png', '合影.png', '价目表.pdf'])
  // Everything now meets itself, so one question about the folder and up to three about files are
  // due.
  await tick(page, '春季新品', '抽奖.png', '合影.png', '价目表.pdf')
  await toAlbum()
  await page.getByText('复制文件夹的位置已经包含了同名的文件夹，请选择您的操作：').waitFor()
  const runAnimations = await animations(page)
  // A trial click only waits until the button could be clicked and presses nothing.
  await page.getByRole('button', { name: '跳过' }).click({ trial: true })
  await runAnimations(0)
  await tap(page, '跳过')
  await page.getByText('复制文件的位置已经包含了同名的文件，请选择您的操作：').waitFor()
  // Forced, because a normal click would wait for the button to come to rest and so never be too
  // early.
  await page.getByRole('button', { name: '替换文件' }).click({ force: true }) // too early to have read it
  await runAnimations(1)
  // Two copies were begun, and the early click has added no third request.
  expect(sentTo(app, 'netdisk/copy')).toHaveLength(2)
  await tap(page, '替换文件')
  // This is the second of three files; the ticked box takes the third along, so both are renamed.
  await page.getByText('为其余的1个重名文件都执行此操作').click()
  await tap(page, '自动重命名')
  await expect
    .poll(() => names(page))
    .toEqual(['春季新品', '抽奖.png', '合影.png', '合影(1).png', '价目表.pdf', '价目表(1).pdf'])
  expect(sentTo(app, 'netdisk/copy').slice(-2)).toMatchObject([{ repeattackle: '2' }, { repeattackle: '1' }])
})

test('a move is seen through: the back key waits for it, and skipping all folders leads on to the files', async () => {
  const app = await openApp({ at, as: '13800000003' })
  const { page, service } = app
  const twins = ['一标段/', '二标段/', '标书.txt', '清单.txt']
  putOnDisk(app, '招投标', [...twins, '归档/', '回执.txt'])
  // Needs 归档 from the line above, since the path is looked up on the disk.
  putOnDisk(app, '招投标/归档', twins)
  await tapText(page, '招投标')
  await top(page).getByText('归档').waitFor()
  await tick(page, '一标段', '二标段', '标书.txt', '清单.txt', '回执.txt')
  await tap(page, '更多')
  await tap(page, '移动到')
  await top(page).getByRole('heading', { name: '移动到' }).waitFor()
  await tapText(page, '公司制度')
  await top(page).getByText('历年版本').waitFor()
  await tap(page, '新建文件夹')
  await page.getByText('无读写权限。').waitFor()
  await tap(page, '确定')
  await page.getByText('您没有该文件夹的读写权限').waitFor()

  for (const step of ['全部', '招投标', '归档']) await tapText(page, step)
  // Waits for the marked step of the path, as the name alone also appears as a row.
  await top(page).locator('[aria-current]').getByText('归档').waitFor()
  const answer = service.hold('netdisk/move')
  await tap(page, '确定')
  // The move is still unanswered here; leaving must not swallow the questions that its answer
  // brings.
  await page.goBack()
  answer()
  await page.getByText('为其余的1个重名文件夹都执行此操作').click()
  await tap(page, '跳过')
  await page.getByText('为其余的1个重名文件都执行此操作').click()
  await tap(page, '替换文件')
  await expect.poll(() => names(page)).toEqual(['二标段', '一标段', '标书.txt', '回执.txt', '清单.txt'])
  // One request replaces both files together, because the box was ticked.
  expect(sentTo(app, 'netdisk/move').slice(2)).toMatchObject([
    { fileids: expect.stringMatching(/^\d+,\d+$/), repeattackle: '2' },
  ])
  await tap(page, '招投标')
  await expect.poll(() => names(page)).toEqual(['二标段', '归档', '一标段'])
})
