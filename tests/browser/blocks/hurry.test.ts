/*
 * Checks what happens when the user is faster than the app: double taps, going back during a
 * request, typing while a form is being saved. Most cases bring the page to the moment in question
 * by holding an answer or an animation, act too early, and then let things run on. They end with a
 * normal step that must still work, which shows that the early one was ignored and the control is
 * not dead.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import {
  agree,
  animations,
  bend,
  box,
  delayAnswer,
  fill,
  firstTap,
  go,
  halfType,
  isAt,
  isOutOfReach,
  leaveEarly,
  middleOf,
  row,
  sees,
  sheet,
  stateIs,
  tap,
  top,
  touchAt,
} from '../steps'

/**
 * Searches the whole page and takes the first match. For a pattern the exact option has no effect,
 * so patterns need their own anchors.
 */
const button = ({ page }: App, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first()

test('a double tap on a button leaves its question open', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=1' })
  // The second tap is handed back as a function, so that it can be made after the question has
  // opened.
  const secondTap = await firstTap(app, button(app, '审核'))
  await sees(app, '确定审核该单据？')
  await secondTap()
  await tap(app, '确定')
  await sees(app, '审核成功')
})

test('a question and a warning take no tap for their first half second', async () => {
  const app = await openApp({ at: 'pages/psi/sales/views/views?id=1' })
  const short = { goodsname: 'A4复印纸', quantity: 1200, unitname: '箱', usablequantity: 965 }
  // Just the first check brings a warning, with 1200 asked for and 965 usable. When the warning is
  // ignored, the next check gets the service's own answer.
  await bend(app, /WarningExamine/, (route) => route.fulfill({ json: { warningdata: [short] } }), { times: 1 })
  const runAnimations = await animations(app)
  for (const [opener, answer] of [
    ['审核', '确定'],
    ['确定', '忽略警告并审核'],
  ]) {
    await middleOf(button(app, opener))
    await runAnimations(0)
    await tap(app, opener)
    // With force the click is made without waiting for the button to be ready. It must do nothing:
    // an answer taken here would close the question that the next step needs.
    await button(app, answer).click({ force: true })
    await runAnimations(1)
  }
  await tap(app, '忽略警告并审核')
  await stateIs(app, '已审核')
})

test('a double tap on "下一步" doesn\'t save the staff record, although "保存" stands there now', async () => {
  const app = await openApp({ at: 'pages/hr/staff/create/create' })
  const secondTap = await firstTap(app, button(app, '下一步'))
  await button(app, '保存').waitFor()
  await secondTap()
  // Proof that the second tap did not save, because saving without a name brings this message. The
  // deliberate tap afterwards shows that it does appear.
  expect(await app.page.getByText('请填写姓名').count()).toBe(0)
  await tap(app, '保存')
  await sees(app, '请填写姓名')
})

test('a double tap on the arrow leaves one page, and the form beneath keeps what was typed', async () => {
  const app = await openApp({ at: 'pages/fs/supplier/create/create' })
  await fill(app, { 供应商名称: '街角纸行' })
  await go(app, 'pages/fs/supplier/list/list')
  const secondTap = await firstTap(app, top(app).getByRole('button', { name: '返回' }))
  await isAt(app, 'fs/supplier/create/create')
  // By now the form is in front. A tap that got through to its arrow would leave it as well.
  await secondTap()
  expect(await box(app, '供应商名称').inputValue()).toBe('街角纸行')
})

test('a double tap deletes one line, also where the phone reports it as two single taps', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/create/create' })
  for (let more = 0; more < 4; more++) await tap(app, '添加科目')
  const lines = top(app).getByRole('region', { name: /^科目明细/ })
  // All touches go to this one place, where the button of the next line moves up after a deletion.
  const place = await middleOf(button(app, '删除'))
  await touchAt(app, place, 0)
  // Five lines at the start: the touches at 0 and 150 count as one and leave four, the one at 600
  // counts anew and leaves three.
  await touchAt(app, place, 150)
  expect(await lines.count()).toBe(4)
  await touchAt(app, place, 600)
  expect(await lines.count()).toBe(3)
})

test('a control that stays gets both taps', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await tap(app, '选择商品')
  // Guarding against double taps must not slow down a button meant for repeated use: two taps give
  // 2.
  await button(app, '增加数量').dblclick()
  expect(await sheet(app).getByRole('textbox', { name: '数量' }).first().inputValue()).toBe('2')
})

test('a double tap into a box leaves its text, also where "清空" appears', async () => {
  const app = await openApp({ at: 'pages/psi/warehouse/edit/edit?id=1' })
  const name = box(app, '仓库名称')
  await expect.poll(() => name.inputValue()).toBe('杭州总仓')
  const { x, y, width, height } = (await name.boundingBox())!
  // The mouse works in coordinates of the page, so the place of the box is added. The first click
  // makes 清空 appear at this right edge, and the second must not press it.
  await app.page.mouse.dblclick(x + width - 8, y + height / 2)
  await button(app, '清空').waitFor()
  expect(await name.inputValue()).toBe('杭州总仓')
})

test('a box is emptied also while the keyboard is composing a word', async () => {
  const app = await openApp({ at: 'pages/fs/supplier/create/create' })
  await fill(app, { 供应商名称: '杭' })
  await halfType(app, 'zhou')
  await tap(app, '清空')
  // Neither the first letter nor the half composed word may come back with the next key.
  await app.page.keyboard.type('A1')
  expect(await box(app, '供应商名称').inputValue()).toBe('A1')
})

test('who goes back while a form is being saved finds its record in the list', async () => {
  const app = await openApp({ at: 'pages/fs/supplier/list/list' })
  await go(app, 'pages/fs/supplier/create/create')
  await fill(app, { 供应商名称: '街角纸行', 联系人: '老周' })
  const answer = app.service.hold('supplier/create')
  await tap(app, '保存')
  // The wait is set up before leaving, or the answer could slip by. This list was read before the
  // record was stored, so the row can appear only if the list is read again after the save.
  const readTooEarly = app.page.waitForResponse(/supplier\/list/i)
  await leaveEarly(app)
  await readTooEarly
  answer()
  await row(app, '街角纸行').waitFor()
})

// Each line gives the page, the call that saves it, the box to type into and what else the form
// needs.
test.each([
  ['fs/supplier/create/create', 'supplier/create', '供应商名称', { 联系人: '老周' }],
  ['fs/customer/create/create', 'customer/create', '客户名称', { 联系电话: '13911112222' }],
  ['hr/archives/edit/edit?field=nativeplace', 'Archives/Save', '籍贯', {}],
  ['hr/archives/detailEdit/detailEdit?field=staffeducation', 'Archives/Save', '学校', {}],
])(
  'a form that is being saved takes nothing more: what it shows is what is stored (%s)',
  async (at, call, name, rest) => {
    const app = await openApp({ at: `pages/${at}` })
    await fill(app, { [name]: '街角纸行', ...rest })
    const { x, y } = await middleOf(box(app, name))
    // Clicks at a fixed place with the bare mouse. A locator would wait for the box to accept
    // input, which is the very thing in question here.
    const type = async (text: string) => {
      await app.page.mouse.click(x, y)
      await app.page.keyboard.type(text)
    }
    app.service.refuse(call, '本月已结账')
    const answer = await delayAnswer(app, call)
    await tap(app, '保存')
    await answer.given
    await app.page.getByText('正在提交...').waitFor()
    await app.page.goBack() // lifts the cover, no more: the answer may be a refusal
    await type('二')
    expect(await box(app, name).inputValue()).toBe('街角纸行')
    // The refusal opens the form again, so 三 is taken, while 二, typed during the wait, has left no
    // trace.
    answer.go()
    await sees(app, '本月已结账')
    await type('三')
    expect(await box(app, name).inputValue()).toBe('街角纸行三')
    // No answer comes at all this time. The form can't know whether the record was stored, so it
    // asks the user to check before trying again.
    app.service.lose(call)
    await tap(app, '保存')
    await agree(app, '没有收到结果，可能已成功，请先核对')
  },
)

test('who gives up waiting for an answer can use the page again, and the one beneath', async () => {
  const app = await openApp({ at: 'pages/crm/customer/views/views?id=1' })
  await button(app, /^跟进状态/).waitFor()
  // The handler does nothing, so the requests stay open until the end.
  await app.page.route('**/api/**', () => {}) // no answer comes
  await tap(app, /^跟进状态/)
  const cover = app.page.getByText('正在加载中...')
  await cover.waitFor()
  // The first step back lifts the cover and the second leaves the page. Neither may be lost to the
  // request that is still open.
  await app.page.goBack()
  await cover.waitFor({ state: 'detached' })
  await isAt(app, 'crm/customer/views/views')
  await app.page.goBack()
  await isAt(app, 'news/news')
})

test.each([
  ['oa/list/list', '企业切换中...'],
  ['enterprisechange/enterprisechange', '正在切换中...'],
])('who changes the enterprise at %s stays there until the answer, then goes on', async (at, waiting) => {
  const app = await openApp({ at: `pages/${at}` })
  const { page, service } = app
  const other = page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' })
  if (at === 'oa/list/list') await tap(app, '澄屿商贸有限公...')
  const answer = service.hold('CurrentStaff/Change')
  await other.click()
  // Back is tried twice, since holding off the first must not use up the protection against the
  // next. Each round first makes sure that the cover is still there.
  for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape'), () => page.goBack()]) {
    await page.getByRole('status').getByText(waiting).waitFor()
    await leave()
  }
  await page.keyboard.press('Tab')
  expect(await page.locator('#app :focus').count()).toBe(0) // nor does a key reach anything
  await isOutOfReach(other)
  await isAt(app, at)
  answer()
  await isAt(app, 'news/news')
})

test('tabs that still scroll when their drawer is closed raise no error', async () => {
  const app = await openApp({ at: 'pages/apv/create/loan/loan' })
  await tap(app, /^抄送范围/)
  // A handle keeps hold of the element itself. A locator would find nothing once the drawer has
  // closed, and the late scroll event could not be sent.
  const views = await sheet(app).locator('.views').elementHandle()
  await tap(app, '确定')
  await views!.waitForElementState('hidden')
  await views!.evaluate((gone) => gone.dispatchEvent(new Event('scroll')))
  expect(await app.page.getByRole('alert').count()).toBe(0)
})
