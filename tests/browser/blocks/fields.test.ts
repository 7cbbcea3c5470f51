/*
 * Drives the fields of the app's forms in a real browser, from pickers of people, regions and
 * departments to option lists, charts and text boxes. Most tests take the same path: openForm
 * opens a page and hands out helpers bound to that one app, a picker is opened from its field, and
 * the choice is confirmed or dropped with the back key. The result is then checked twice, in the
 * text the field shows and in the last request the service received. Answers of the service are
 * bent before the page that asks for them is opened, since a later change would miss the request.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { answerChooser, box, fill, go, halfType, lastTo, pixel, said, sees, sheet, tap, toggle, top } from '../steps'

const directive = 'pages/oa/create/directive/directive'
const task = 'pages/oa/create/task/task'
const newCustomer = 'pages/crm/customer/create/create'
/** The page for a reply to a task that three people have finished. */
const executor = ['孙浩然', '周雨桐', '吴国栋'].map((createpersonname, i) => ({
  createpersonid: 5 + i,
  createpersonname,
  isfinish: true,
  score: 0,
}))
/**
 * The ids of the three people run from 5 to 7 in list order, so picking the first and the last is
 * later sent as 5 and 7.
 */
const finished = { id: 8, modular: 'task', currentstaffid: 1, allowcomment: true, executor }
/**
 * The whole record travels in the address as JSON. Without the encoding its quotes and Chinese
 * names would not survive as one query value.
 */
const reply = `pages/oa/reply/reply?detail=${encodeURIComponent(JSON.stringify(finished))}`

/**
 * Opens the page and returns helpers that share one app. The locators among them are looked up
 * anew at each use, so the same picker and rows serve for every sheet opened later, also after a
 * change of page.
 */
async function openForm(at: string, { width = 390, height = 844, people = 0 } = {}) {
  const app = await openApp({ at, people, context: { viewport: { width, height } } })
  const picker = sheet(app)
  // A field is a button whose name is its label, a space and more text. The space keeps a label
  // from matching a longer one with the same beginning. The label goes into the pattern as it is,
  // so signs special to a regular expression would need escaping.
  const field = (label: string) => top(app).getByRole('button', { name: new RegExp(`^${label} `) })
  // Rows inside an inert part are left out, so that ticking and reading touch just the list the
  // user can reach at the moment.
  const rows = picker.locator('.row:not([inert] *)')
  return {
    ...{ app, picker, field, rows },
    // Returns a polling expectation, which is why callers await the matcher: the text may change a
    // moment after the picker has closed.
    shown: (label: string) => expect.poll(() => field(label).locator('.value').innerText()),
    // Gives the first paragraph of each pressed row, in the order of the list and not in the order
    // of the taps.
    ticked: () =>
      expect.poll(() => rows.and(picker.locator('[aria-pressed=true]')).locator('p:first-child').allInnerTexts()),
    // Taps one after the other. A name that is already ticked is tapped all the same, which the
    // back key tests use to change a choice they then drop.
    async tick(...names: string[]) {
      for (const name of names) await rows.getByText(name, { exact: true }).tap()
    },
    // Waits for the picker first, because going back before it is open would leave the page
    // instead. The wait at the end keeps the next step from acting on a sheet that is still
    // closing.
    async backKey() {
      await picker.waitFor()
      await app.page.goBack()
      await picker.waitFor({ state: 'detached' })
    },
  }
}

const phones = [
  { width: 390, height: 844 },
  { width: 360, height: 640 },
]

// Two range fields on one page must keep separate choices: the first gets two people and two
// departments, the second one person. They arrive as "2,4" with "2,5", and as "3" with an empty
// department list.
test.each(phones)(
  'on $width × $height each range fills its own field, and the back key loses nothing',
  async (size) => {
    const { app, picker, field, tick, ticked, shown, backKey } = await openForm(task, size)
    await fill(app, { 任务标题: '年终盘点', 内容: '先盘总仓' })
    await field('执行人').click()
    await tick('赵敏', '陈静')
    await picker.getByRole('tab', { name: '部门' }).click()
    await tick('财务部', '销售部')
    await picker.getByText('已选择：2人,2部门').waitFor()
    await tap(app, '确定')
    // Departments come before people, and neither follows the taps: 赵敏 was tapped before 陈静, 财务部
    // before 销售部.
    await shown('执行人').toBe('销售部,财务部,陈静,赵敏')
    await field('抄送范围').click()
    await tick('王磊')
    // Nothing ticked for the first field may show up here, although both fields offer the same
    // people.
    await ticked().toEqual(['王磊'])
    await tap(app, '确定')
    await shown('抄送范围').toBe('王磊')

    for (const [origin, file] of [
      ['照片', { name: '货架.png', mimeType: 'image/png', buffer: pixel }],
      ['视频', { name: '现场.mp4', mimeType: 'video/mp4', buffer: Buffer.from('mp4') }],
    ] as const) {
      await tap(app, '添加附件')
      await answerChooser(app, () => tap(app, origin), file)
    }
    // The sizes are those of the buffers handed over: the three letters "mp4" make 3B.
    await expect
      .poll(() => top(app).locator('.file').allInnerTexts())
      .toEqual(['.png\n货架.png\n67B', '.mp4\n现场.mp4\n3B'])

    // what is changed in a picker counts only when it is confirmed
    await field('抄送范围').click()
    await tick('陈静')
    await backKey()
    // The sheet of sources goes by the back key as well, and both files chosen before must still
    // be sent.
    await tap(app, '添加附件')
    await backKey()

    await tap(app, '确定')
    // The spreads merely group the entries. The paths in Files keep the order of choosing, and as
    // \w takes no Chinese letters, the pattern also shows that the user's file names are not part
    // of them.
    await lastTo(app, 'oa/create').toMatchObject({
      ...{ Title: '年终盘点', ExecutorStaff: '2,4', ExecutorDepartment: '2,5' },
      ...{ SendRangeStaff: '3', SendRangeDepartment: '' },
      Files: expect.stringMatching(/^upload\/\w+\.png,upload\/\w+\.mp4$/),
    })
  },
)

test.each(phones)('on $width × $height people are ticked by name and by department', async (size) => {
  const { app, picker, field, tick, ticked, shown, backKey } = await openForm(directive, size)
  await fill(app, { 内容: '周五前对账' })
  await field('执行人').click()
  await tick('冯雪', '褚建国')
  await tap(app, '确定')
  await field('执行人').click()
  // 冯雪 was tapped first, yet 褚建国 stands first in the list.
  await ticked().toEqual(['褚建国', '冯雪'])
  await picker.getByRole('tab', { name: '按部门' }).click()
  await picker.getByRole('button', { name: /^财务部 ?\(2\)/ }).click()
  // Inside the department just its own people are listed, so 冯雪 is missing here though still
  // chosen. The count of three further down proves that she was kept.
  await ticked().toEqual(['褚建国'])
  await tick('陈静')
  await picker.getByText('已选择：3人').waitFor()
  await tap(app, '确定')
  await shown('执行人').toBe('陈静,冯雪,褚建国')
  await field('执行人').click()
  // 陈静 is chosen already, so this tap would change the choice. As the back key drops it, her id 2
  // is still sent.
  await tick('陈静')
  await backKey()
  await tap(app, '确定')
  await lastTo(app, 'oa/create').toMatchObject({ Remarks: '周五前对账', ExecutorStaff: '2,9,10' })
})

// 吴国栋 is tapped before 孙浩然, but both texts and the ids sent follow the short list. The tick on 周雨桐
// is dropped by the back key, so 6 is absent. Here the ids go out as an array of strings, not as
// one text with commas.
test('those who are scored come out of a short list, in its order', async () => {
  const { app, picker, field, tick, shown, backKey } = await openForm(reply)
  await toggle(app, '点评')
  await field('执行人').click()
  await tick('吴国栋', '孙浩然')
  await picker.getByText('已选择：孙浩然,吴国栋').waitFor()
  await tap(app, '确定')
  await field('执行人').click()
  await tick('周雨桐')
  await backKey()
  await shown('执行人').toBe('孙浩然,吴国栋')
  await tap(app, '确定')
  await lastTo(app, 'oa/reply').toMatchObject({ StaffId: ['5', '7'] })
})

test('a picker opens where it was left, and what is found stands at its top', async () => {
  const { app, picker, field, rows, backKey } = await openForm(task, { people: 3000 })
  const search = picker.getByPlaceholder('搜索员工/部门')
  await field('执行人').click()
  // Reaching the end of 3000 people moves the list far from its first row, which then leaves the
  // document. That makes the next wait proof that the list really has scrolled.
  await picker.getByText('没有更多数据了').scrollIntoViewIfNeeded()
  await rows.getByText('林晓峰').waitFor({ state: 'detached' })
  await search.fill('林') // the first of all stays the first
  const people = picker.getByRole('tabpanel').first()
  // A result shorter than the old scroll position must not be left out of view, so the list has to
  // return to 0.
  await expect.poll(() => people.evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  await backKey()
  await field('抄送范围').click()
  // Each field remembers its own search: the second starts empty, while the first still holds 林
  // after being closed with the back key.
  expect(await search.inputValue()).toBe('')
  await backKey()
  await field('执行人').click()
  expect(await search.inputValue()).toBe('林')
  await backKey()

  await go(app, 'pages/oa/create/report/report')
  await field('点评人').click()
  // The exact match matters, since 搜索 is also the beginning of the placeholder 搜索当前部门.
  await picker.getByPlaceholder('搜索', { exact: true }).fill('王')
  await picker.getByRole('tab', { name: '按部门' }).click()
  await picker.getByRole('button', { name: /^财务部/ }).click()
  await picker.getByPlaceholder('搜索当前部门').fill('褚')
  await backKey()
  await field('点评人').click()
  // Reopened, the picker stands in the department again with its search for 褚 applied, so one row
  // is left. The search for 王 on the other tab is kept apart from it.
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('褚建国')])
  await picker.getByRole('tab', { name: '按员工' }).click()
  expect(await picker.getByPlaceholder('搜索', { exact: true }).inputValue()).toBe('王')
})

test('what the page puts into a field shows in place of an earlier pick', async () => {
  const { app, field, rows, tick, shown } = await openForm('pages/apv/create/staffadjus/staffadjus')
  await field('下属').click()
  await tick('赵敏')
  await tap(app, '确定')
  await shown('下属').toBe('赵敏')
  await field('申请人').click()
  // A single choice takes effect with the tap, without 确定. A new applicant then empties the field
  // for 下属, which falls back to its prompt.
  await rows.getByText('王磊').tap()
  await shown('下属').toBe('请选择下属')
})

test('a list of pictures is offered pictures only', async () => {
  const { app, picker } = await openForm(reply)
  await tap(app, '添加图片')
  // The full list is compared, so that 视频, which the attachments of a task do offer, would be
  // noticed here.
  await expect.poll(() => picker.getByRole('button').allInnerTexts()).toEqual(['本地文件', '企业网盘', '照片', '取消'])
  await tap(app, '本地文件')
  await app.page.getByRole('heading', { name: '我下载的图片' }).waitFor()
  await app.page.goBack()
  for (const name of ['添加图片', '企业网盘', '销售资料', '产品图册']) await tap(app, name)
  await sees(app, '春季新品')
  // A count does not wait. It means something because 春季新品 has been seen before, so the folder has
  // been loaded by now.
  expect(await app.page.getByText('价目表').count()).toBe(0)
  await tap(app, '春季新品')
  await top(app).getByText('白板').tap()
  await sees(app, '已选中:1')
  await tap(app, '确定')
  await top(app)
    .getByRole('button', { name: /白板\.png$/ })
    .first()
    .locator('img')
    .waitFor()
  await tap(app, '确定')
  // A picture from the disk is sent as one full address, unlike uploaded files with their relative
  // paths, and it goes into Pic and not into Attachment.
  await lastTo(app, 'oa/reply').toMatchObject({ Pic: expect.stringMatching(/^http:[^,]+\.png$/), Attachment: '' })
})

test.each(phones)('on $width × $height a region is chosen as deep as the user likes', async (size) => {
  const { app, picker, field, shown, backKey } = await openForm('pages/crm/contacts/list/list', size)
  // The pressed buttons of all columns, read in order, give the path from the province down.
  const chosen = () => expect.poll(() => picker.getByRole('button', { pressed: true }).allInnerTexts())
  // Set before the picker opens, so that its first request for the regions fails and the retry has
  // to bring them.
  app.service.lose('Common/City')
  await tap(app, '筛选')
  await field('所属地区').click()
  await tap(app, '网络不给力，点击屏幕重试')
  await picker.getByText('请选择省').waitFor()
  expect(await picker.getByRole('button', { name: '保存' }).isDisabled()).toBe(true)
  for (const name of ['浙江省', '杭州市', '西湖区', '保存']) await tap(app, name)
  await shown('所属地区').toBe('浙江省-杭州市-西湖区')
  await tap(app, '确定')
  // The three names chosen go out as a single id.
  await lastTo(app, 'Contacts/list').toMatchObject({ CityId: 330106 })

  await go(app, newCustomer)
  await field('所属地区').click()
  for (const name of ['江苏省', '苏州市', '姑苏区', '保存']) await tap(app, name)
  await field('所属地区').click()
  await tap(app, '浙江省')
  // The tap on another province was not saved, so the old path of three must be back when the
  // picker is opened again.
  await backKey()
  await field('所属地区').click()
  await chosen().toEqual(['江苏省', '苏州市', '姑苏区'])
  await tap(app, '浙江省') // a new province starts afresh
  await chosen().toEqual(['浙江省'])
  // With the city gone, the column for districts goes too: two headings remain. A province alone
  // can still be saved.
  expect(await picker.getByRole('heading', { level: 2 }).allInnerTexts()).toEqual(['请选择省', '请选择市'])
  await tap(app, '保存')
  await shown('所属地区').toBe('浙江省')
  // One call was lost and one was the retry. The second page asks for nothing more and uses the
  // regions already loaded.
  expect(app.service.calls.filter(({ route }) => route.endsWith('City'))).toHaveLength(2)
})

test('a department is chosen deep in its tree, and stays when the tree is only looked at', async () => {
  const { app, field, shown } = await openForm('pages/psi/index/index')
  await tap(app, '筛选')
  await field('选择部门').click()
  // The branches are opened from the top down, as each step needs the one before it. The tap on
  // the last name chooses it and closes the tree without a confirmation.
  for (const name of ['展开总经办', '展开销售部', '华南销售组']) await tap(app, name)
  await field('选择部门').click()
  await app.page.getByRole('tree').waitFor()
  await app.page.goBack()
  await app.page.getByRole('tree').waitFor({ state: 'detached' })
  await shown('选择部门').toBe('华南销售组')
  await tap(app, '确定')
  // The list may have been asked for several times, so the id is looked for among all calls.
  // String makes a number and a text count alike.
  await expect.poll(() => app.service.calls.map(({ sent }) => String(sent.departmentid))).toContain('4')
})

// In batch mode 耗材 and 纸品 are ticked by hand, while 笔类 arrives ticked. The ids go out as "2,3,4",
// in the order of the tree, although 4 was ticked first and the branch with 2 and 3 is closed by
// then. The parent, 1, is not sent.
test('a tree opens its nodes, or in batch mode ticks them, also inside closed branches', async () => {
  const app = await openApp()
  const children = [
    { key: 2, title: '纸品' },
    { key: 3, title: '笔类', ischecked: true },
  ]
  const json = [
    { key: 1, title: '文具', children },
    { key: 4, title: '耗材', children: [] },
  ]
  await app.page.route(/goodsType\/TableList/i, (route) => route.fulfill({ json }))
  await go(app, 'pages/psi/goodsType/list/list')
  const tick = (name: string) => top(app).getByRole('checkbox', { name }).click()
  await tap(app, '批量删除')
  await tick('耗材')
  await tap(app, '展开文具')
  await tick('纸品')
  await tap(app, '收起文具')
  app.service.refuse('goodsType/Delete', '分类已被使用')
  await tap(app, '删除')
  await tap(app, '确定')
  await said(app, '分类已被使用')
  await lastTo(app, 'goodsType/Delete').toEqual({ id: '2,3,4' })
  // Going back ends batch mode and does not leave the page. After that a tap on a name opens the
  // node again instead of ticking it.
  await app.page.goBack()
  await top(app).getByRole('button', { name: '删除', exact: true }).waitFor({ state: 'detached' })
  await tap(app, '文具')
  await app.page.waitForURL(/goodsType\/edit\/edit\?id=1$/)
})

test('an option field starts on the default, leaves entries out, and names an id that comes without a name', async () => {
  const { app, picker, field, shown } = await openForm('pages/crm/opportunity/create/create')
  await shown('销售阶段').toBe('初步接洽')
  await field('销售阶段').click()
  // The selector takes pressed and unpressed entries alike, but not 取消, which has no such state.
  await expect
    .poll(() => picker.locator('[aria-pressed]').allInnerTexts())
    .toEqual(['初步接洽', '需求确认', '方案报价', '商务谈判', '输单'])
  await tap(app, '取消')

  let levelname = ''
  await app.page.route(/crm\/customer\/(view|edit)/i, async (route) => {
    const record = await (await route.fetch()).json()
    levelname = record.levelname
    // A key that is undefined is dropped from the JSON, so the page gets the id of the level
    // without its name and has to find the name in its own options.
    await route.fulfill({ json: { ...record, levelname: undefined } })
  })
  await go(app, 'pages/crm/customer/edit/edit?id=1')
  await field('客户级别').waitFor()
  // The variable is read once, when toBe is called, and not at each poll. The record must
  // therefore have come through the route before this line.
  await shown('客户级别').toBe(levelname)

  await go(app, 'pages/fs/billproject/edit/edit?id=12')
  await shown('类型').toContain('支出')
  expect(await field('类型').isDisabled()).toBe(true)

  await go(app, 'pages/crm/clue/list/list')
  await tap(app, '筛选')
  await field('线索来源').click()
  await app.page
    .getByRole('dialog', { name: '线索来源' })
    .getByRole('button', { name: '全部', pressed: true })
    .waitFor()
})

test('charts draw their parts, and take no name for markup', async () => {
  const app = await openApp()
  const ring = [{ name: '迟到', value: 61 }]
  // If the stage were taken as markup, the tag would vanish from the drawn text and "<b>报价(2)"
  // could not be found.
  const funnel = [{ stage: '<b>报价', count: 2 }]
  await app.page.route(/AttendanceAnalysis\/ChartData/, (route) => route.fulfill({ json: ring }))
  await app.page.route(/SalesReport\/Funnel/, (route) => route.fulfill({ json: funnel }))
  await go(app, 'pages/hr/attendanceAnalysis/index')
  await app.page.getByRole('img', { name: '考勤统计' }).getByText('61').waitFor()
  await go(app, 'pages/crm/index/index')
  await app.page.getByRole('img', { name: '销售漏斗' }).getByText('<b>报价(2)').waitFor()
})

test('a text is written on where it is tapped, or at its end from the empty place before it', async () => {
  const app = await openApp({ at: 'pages/psi/warehouse/edit/edit?id=1' })
  const name = box(app, '仓库名称')
  await expect.poll(() => name.inputValue()).toBe('杭州总仓')
  // not Chinese: a machine may lack the letters, and draws something narrower in their place
  const text = 'Hangzhou'
  await name.fill(text)
  // The box must be left first, so that the next tap is one that enters it.
  await name.blur()
  const { width, height } = (await name.boundingBox())!
  // Taps at half the height of the box, x pixels from its left edge, and tells where the caret
  // then stands in the text.
  async function caretAt(x: number) {
    await name.tap({ position: { x, y: height / 2 } })
    return name.evaluate((input: HTMLInputElement) => input.selectionEnd)
  }
  // The text stands at the right end of the box, so 60 pixels from that edge lies between two of
  // its letters, while 4 pixels from the left is empty and must give the end, 8.
  const inside = await caretAt(width - 60)
  expect(inside).toBeGreaterThan(0)
  expect(inside).toBeLessThan(text.length)
  expect(await caretAt(4)).toBe(text.length)
  expect(await caretAt(width - 60)).toBe(inside) // entering the box had moved nothing
  await app.page.keyboard.press('End')
  // The tap ends a word that is still being composed. It must stay in the box, with the caret
  // behind it: "Hangzhou", then "zhou", then "1".
  await halfType(app, 'zhou')
  await caretAt(4)
  await app.page.keyboard.type('1')
  expect(await name.inputValue()).toBe(`${text}zhou1`)

  await go(app, 'pages/account/reg/reg')
  const mobile = box(app, '手机号码')
  await mobile.tap()
  await app.page.keyboard.type('3712345678')
  // Here the number begins at the left edge, so the tap puts the caret before its first digit and
  // the missing 1 completes the eleven.
  await mobile.tap({ position: { x: 1, y: height / 2 } })
  await app.page.keyboard.type('1')
  expect(await mobile.inputValue()).toBe('13712345678')
  await app.page.keyboard.type('9') // one too many is not taken, and leaves the caret in its place
  // The caret still stands behind the first 1, so that digit is deleted. Had it jumped to the end,
  // the 8 would be gone instead.
  await app.page.keyboard.press('Backspace')
  expect(await mobile.inputValue()).toBe('3712345678')
  await mobile.clear()
  // Comes in as one piece, like a pasted number. The blanks must not use up the eleven places, or
  // the last digits would be cut off.
  await app.page.keyboard.insertText('137 1234 5679 ')
  await box(app, '企业名称').tap()
  await lastTo(app, 'CheckMobile').toEqual({ Mobile: '13712345679' })
})
