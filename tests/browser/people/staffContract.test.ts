/*
 * Drives the staff contract pages in a browser: contracts are drawn up, signed, renewed, ended,
 * filtered and read. Each test opens its own app, works the page through the shared steps, and
 * compares what is seen with what wireTo reports as sent to the service. Refused and lost calls
 * are reported as well, so lengths and .at(-1) depend on the order of the steps. The expected
 * dates take 12 May 2026 as today.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { agree, asOwner, back, comeBack, go, liftCover, pickIn, said, sees, sheet, tap, top, wireTo } from '../steps'

const contracts = (staffid: number) => `pages/hr/staff/views/contract/list/list?id=${staffid}`

test('a contract is drawn up, and signed by its owner', async () => {
  const app = await openApp({ as: '13800000009', at: 'pages/hr/staff/views/views?id=9' })
  const { page } = app
  await tap(app, /^签署合同.*1个合同/)
  await tap(app, '签署新合同')
  // No type is chosen yet, so the contract row answers with a request to choose one first.
  await tap(app, /^合同 /)
  await page.getByText('请先选择合同类型').waitFor()
  await pickIn(app, '合同类型', '无固定期限')
  await pickIn(app, '合同 ', '无固定期限劳动合同')
  // Another type drops the contract picked for the old one. The next step proves it, as it finds
  // the row by a name that shows the placeholder again.
  await pickIn(app, '合同类型', '固定期限')
  await pickIn(app, '合同 请选择合同', '劳动合同（通用版）')
  await pickIn(app, '合同年限', '5年')
  // Opening the end date and confirming it untouched must leave the end at 2031-05-12, five years
  // after the start.
  await tap(app, /^合同结束日期/)
  await tap(app, '确定')
  await page.getByRole('textbox', { name: '合同工资' }).fill('8200.5')
  await tap(app, '保存')
  await page.getByText('请输入工作地点', { exact: true }).waitFor()
  // The markup characters must travel and be shown as plain text: the request below and the cell
  // in the signing view both expect them unchanged.
  await page.getByRole('textbox', { name: '工作地点' }).fill('杭州 <b>&')
  await tap(app, '《 劳动合同（通用版） 》')
  await top(app).getByRole('cell', { name: '澄屿商贸有限公司' }).waitFor()
  await tap(app, '返回')
  // The reply to the first save is lost, so the user is told to check before trying again. Only
  // then does the second save go through.
  app.service.lose('StaffContract/Create')
  await tap(app, '保存')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await tap(app, '保存')
  await top(app).getByText('待签署').waitFor()
  // The lost save is on the wire too, hence the last call is the one compared. The wage stays the
  // text that was typed, 8200.5, and is not turned into a number.
  expect(wireTo(app, 'StaffContract/Create').at(-1)).toEqual({
    ...{ StaffId: '9', TypeId: 1, Type: '固定期限', ContractId: 1, ContractName: '劳动合同（通用版）' },
    ...{ StartDate: '2026-05-12', EndDate: '2031-05-12', WorkLocation: '杭州 <b>&', ContractWage: '8200.5' },
  })

  // There was 1 contract at the start, so 2 means that the lost save and its repetition left a
  // single new one.
  await back(app)
  await sees(app, '2个合同')

  await go(app, 'pages/hr/archives/other/contract/contract?id=9')
  await top(app).getByText('待签署').click()
  await top(app).getByRole('cell', { name: '杭州 <b>&' }).waitFor()
  await tap(app, '签署')
  await expect.poll(() => top(app).getByText('已签署').count()).toBe(2)
  // Signing and ending share this call. Only isSign, sent as a text, tells them apart: 'true'
  // here, 'false' where a contract is ended.
  expect(wireTo(app, 'SignAndEnd')).toEqual([{ id: '13', isSign: 'true' }])
})

test('a term begins today, whatever was chosen before; a contract that is opened keeps its dates', async () => {
  const app = await openApp({ as: '13800000009', at: 'pages/hr/staff/views/contract/create/create?staffid=9' })
  // Reads the rows for term, start and end in page order and keeps the second word of each, so a
  // row with its label and "3年" gives "3年". It polls, because the rows may change a moment after
  // the tap.
  const showsDates = (...dates: [age: string, start: string, end: string]) =>
    expect
      .poll(async () => {
        const rows = await top(app)
          .getByRole('button', { name: /^合同(年限|开始|结束)/ })
          .allInnerTexts()
        return rows.map((row) => row.split(/\s+/)[1])
      })
      .toEqual(dates)
  async function choose(date: '开始' | '结束', day: string) {
    await tap(app, new RegExp(`^合同${date}日期`))
    // The click is dispatched to the day itself, without Playwright's checks that it is visible
    // and uncovered.
    await sheet(app).getByText(day).dispatchEvent('click')
    await tap(app, '确定')
  }
  // This text is the placeholder of the term row and also an entry that can be picked to take the
  // term back.
  const none = '请选择合同年限'
  await choose('开始', '20日')
  await choose('结束', '31日')
  await showsDates(none, '2026-05-20', '2026-05-31')
  // A term overrides both dates chosen by hand: 20 May goes back to 12 May 2026, and the end
  // becomes the same day three years on.
  await pickIn(app, '合同年限', '3年')
  await showsDates('3年', '2026-05-12', '2029-05-12')
  // A new start alone moves nothing else, so the end stays at 2029-05-12 although the span is now
  // shorter than three years.
  await choose('开始', '20日')
  await showsDates('3年', '2026-05-20', '2029-05-12')
  // Picking the same term again must count as a choice, or the start would stay at 20 May.
  await pickIn(app, '合同年限', '3年')
  await choose('结束', '31日')
  await showsDates('3年', '2026-05-12', '2029-05-31')
  await pickIn(app, '合同年限', '1年')
  // Without a term the end does not keep the 2027 date of the one-year term but falls back to
  // today, like the start.
  await pickIn(app, '合同年限', none)
  await showsDates(none, '2026-05-12', '2026-05-12')

  // Opening a contract to renew it is no choice of a term, so the old dates stay until one is
  // picked.
  await go(app, 'pages/hr/staff/views/contract/edit/edit?id=5&renew=1')
  await showsDates(none, '2023-05-02', '2026-05-02')
  await pickIn(app, '合同年限', '5年')
  await showsDates('5年', '2026-05-12', '2031-05-12')

  const undated = { id: 5, typeid: 1, type: '固定期限', startdate: null, enddate: null }
  await app.page.route(/StaffContract\/views/, (route) => route.fulfill({ json: undated }))
  await go(app, 'pages/hr/staff/views/contract/edit/edit?id=5')
  await showsDates(none, '请选择', '请选择')
  await pickIn(app, '合同年限', '3年')
  await showsDates('3年', '2026-05-12', '2029-05-12')
})

test('what is signed has been read: a contract that personnel has changed meanwhile is shown first', async () => {
  const app = await openApp({
    as: '13800000012',
    at: 'pages/hr/archives/other/contractview/contractview?id=12&state=1',
  })
  // Edits the contract at the service as the owner, past the page, which therefore learns of it
  // only by reading again.
  const change = (worklocation: string) =>
    asOwner(app, 'POST hr/StaffContract/Edit', {
      ...{ id: 12, typeid: 1, contractid: 1, startdate: '2026-05-01', enddate: '2029-05-01', contractwage: 5000 },
      worklocation,
    })
  const changed = '合同内容已更新，请阅读后再签署'
  await sees(app, '杭州市西湖区')
  // Signing reads the contract first. If that reading is refused, its message is shown and nothing
  // is signed.
  app.service.refuse('StaffContract/views', '合同正在更新')
  await tap(app, '签署')
  await said(app, '合同正在更新')
  // The next reading hangs until reading() is called, and the cover is lifted meanwhile. The late
  // answer must not lead to a signature, which the empty list further down confirms.
  const reading = app.service.hold('StaffContract/views')
  await tap(app, '签署')
  await liftCover(app)
  reading()

  change('苏州')
  await tap(app, '签署')
  await said(app, changed)
  await sees(app, '苏州')

  change('南京')
  await comeBack(app)
  await sees(app, '南京')
  // The first notice has to be gone, or the check after the next tap would be met by the old one.
  await app.page.getByText(changed).waitFor({ state: 'detached' })
  // Coming back has already put the new place on the page, yet the first tap still only gives the
  // notice. The second one signs.
  await tap(app, '签署')
  await said(app, changed)
  expect(wireTo(app, 'SignAndEnd')).toEqual([])
  await tap(app, '签署')
  await expect.poll(() => wireTo(app, 'SignAndEnd')).toHaveLength(1)
})

test('of two expired contracts one is renewed and one is ended', async () => {
  const app = await openApp({ at: contracts(5) })
  const { page, service } = app
  await tap(app, '续签')
  await page.getByRole('heading', { name: '续签合同' }).waitFor()
  await pickIn(app, '合同年限', '3年')
  await tap(app, '保存')
  // The renewed contract waits for a signature again, and opening it leads to editing. Saving
  // there must send IsRenew false, or it would count as another renewal.
  await top(app).getByText('待签署').click()
  await page.getByRole('heading', { name: '编辑合同' }).waitFor()
  await tap(app, '保存')
  const terms = { Id: '5', ContractId: 2, StartDate: '2026-05-12', EndDate: '2029-05-12' }
  await expect
    .poll(() => wireTo(app, 'StaffContract/Edit'))
    .toMatchObject([
      { ...terms, IsRenew: true },
      { ...terms, IsRenew: false },
    ])

  await go(app, contracts(8))
  await tap(app, '终止')
  // Cancelling sends nothing, so the list at the end holds three calls: one refused, one lost, one
  // that succeeds.
  await tap(app, '取消')
  service.refuse('SignAndEnd', '请先办理离职')
  await tap(app, '终止')
  await tap(app, '确定')
  await page.getByText('请先办理离职').waitFor()
  service.lose('SignAndEnd')
  await tap(app, '终止')
  await tap(app, '确定')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await tap(app, '终止')
  await tap(app, '确定')
  await top(app).getByText('已终止').waitFor()
  expect(wireTo(app, 'SignAndEnd')).toEqual(Array(3).fill({ id: '8', isSign: 'false' }))
})

test("the firm's contracts are filtered by type, and only the owner signs", async () => {
  const app = await openApp({ at: 'pages/hr/staffContract/index/index' })
  await tap(app, '筛选')
  await tap(app, '无固定期限')
  await tap(app, '确定')
  await expect.poll(() => top(app).locator('.row').count()).toBe(1)
  expect(wireTo(app, 'StaffContract/list').at(-1)).toEqual({ offset: 0, PageSize: 15, TypeId: 2, DepartmentIds: 0 })
  await top(app).getByText('林晓峰').click()
  await app.page.waitForURL(/staff\/views\/views\?id=1$/)
  // Contract 12 is opened here by somebody other than its owner, and the attempt to sign is
  // answered with a message.
  await go(app, 'pages/hr/archives/other/contractview/contractview?id=12&state=1')
  await tap(app, '签署')
  await app.page.getByText('合同只能由本人签署').waitFor()
})

test("a contract's text keeps the looks that carry its meaning, and none that cover the app or load", async () => {
  // Each markup must be exactly one top-level element, since its index here is also its index
  // among the children of .rich. Lengths are capped to the page: 600pt would be 800px but ends as
  // 179px, and an indent of 2em becomes 32px or half the width, whichever is less.
  const kept: [markup: string, property: string, value: string][] = [
    ['<del>8000</del>', 'text-decoration-line', 'line-through'],
    ['<strike>8000</strike>', 'text-decoration-line', 'line-through'],
    [
      '<span style="text-decoration: line-through red; text-decoration-style: initial">8000</span>',
      'text-decoration-line',
      'line-through',
    ],
    ['<ins>6000</ins>', 'text-decoration-line', 'underline'],
    ['<span style="display:none !important">旧条款</span>', 'display', 'none'],
    ['<img hidden alt="旧章">', 'display', 'none'],
    ['<p style="text-align:right">签字：</p>', 'text-align', 'right'],
    ['<p style="text-indent:2em">工资按月发放。</p>', 'text-indent', 'min(32px, 50%)'],
    ['<p style="margin:0 0 0 600pt">日期：</p>', 'margin-left', '179px'],
    ['<span style="font-weight:bold">甲方</span>', 'font-weight', '700'],
    ['<p style="background:#000;color:#fff">工资</p>', 'background-color', 'rgb(0, 0, 0)'],
    ['<ol type="a"><li>甲方</li></ol>', 'list-style-type', 'lower-alpha'],
    ['<ol style="list-style:upper-roman"><li>甲方</li></ol>', 'list-style-type', 'upper-roman'],
  ]
  // Apart from text-align and a background colour reset to its initial value, none of these
  // declarations may survive. One of them spells "position" with a CSS escape, so comparing raw
  // names would miss it.
  const hostile = `position:fixed;inset:0;z-index:99;width:100vw;height:100vh;margin:-99px;float:left;opacity:0;
    visibility:visible;display:block;transform:scale(9);text-indent:-999px;vertical-align:999px;font-size:99px;
    color:var(--x);background:url(/loaded.png);list-style-image:url(/loaded.png);cursor:url(/loaded.png),auto;
    po\\73ition:absolute;text-align:left`
  const app = await openApp({ at: contracts(1) })
  const asked: string[] = []
  // Listening starts before the contract is opened, so a picture requested while its text is drawn
  // is noticed too.
  app.page.on('request', (request) => asked.push(request.url()))
  // The numbered list and the styled one come last, where they cannot shift the indexes of the
  // kept parts.
  const content = [
    ...kept.map(([markup]) => markup),
    '<ol start="5"><li>第五条</li></ol>',
    `<ul style="${hostile}">`,
  ].join('')
  await app.page.route(/StaffContract\/views/, (route) => route.fulfill({ json: { content } }))
  await top(app).getByText('已签署').click()

  const parts = top(app).locator('.rich > *')
  for (const [i, [markup, property, value]] of kept.entries()) {
    const seen = await parts.nth(i).evaluate((part, name) => getComputedStyle(part).getPropertyValue(name), property)
    expect(seen, markup).toBe(value)
  }
  await top(app).locator('ol[start="5"]').waitFor()
  expect(await top(app).locator('.rich ul').getAttribute('style')).toBe('text-align:left;background-color:initial;')
  expect(asked.filter((url) => url.includes('loaded'))).toEqual([])
})
