import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { beforeAll, expect, test } from 'vitest'
import { openApp } from '../app'
import { answerChooser } from '../steps'

/** The app is built once more, with a form of all pickers in the place of this page. */
const at = 'pages/sys/feedback/create/create'
beforeAll(async () => {
  const outDir = await mkdtemp(join(tmpdir(), 'fields-'))
  const replacement = fileURLToPath(new URL('../fixtures/EveryField.vue', import.meta.url))
  await build({
    logLevel: 'error',
    resolve: { alias: [{ find: `./${at}.vue`, replacement }] },
    build: { outDir, emptyOutDir: true },
  })
  process.env.SITE = outDir
  return () => rm(outDir, { recursive: true })
}, 300_000)

async function openForm({ width = 390, height = 844, people = 0 } = {}) {
  const app = await openApp({ at, people, context: { viewport: { width, height } } })
  const { page } = app
  const picker = page.getByRole('dialog')
  const field = (label: string) => page.locator('.field', { hasText: label })
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().tap()
  const rows = picker.locator('.row:not([inert] *)')
  return {
    ...app,
    ...{ picker, field, tap, rows },
    shown: (label: string) => expect.poll(() => field(label).locator('.value').innerText()),
    output: () => expect.poll(() => page.locator('output').textContent()),
    ticked: () =>
      expect.poll(() => rows.and(page.locator('[aria-pressed=true]')).locator('p:first-child').allInnerTexts()),
    async tick(...names: string[]) {
      for (const name of names) await rows.getByText(name, { exact: true }).tap()
    },
    async backKey() {
      await picker.waitFor()
      await page.goBack()
      await picker.waitFor({ state: 'detached' })
    },
  }
}

test.each([
  { width: 390, height: 844 },
  { width: 360, height: 640 },
])('on $width × $height every picker fills its own field, and the back key loses nothing', async (size) => {
  const { page, picker, field, tap, tick, ticked, shown, backKey, output } = await openForm(size)
  await page.getByPlaceholder('请输入标题').fill('年终盘点')

  await field('发送范围').tap()
  await tick('赵敏', '陈静')
  await picker.getByRole('tab', { name: '部门' }).tap()
  await tick('财务部', '销售部')
  await picker.getByText('已选择：2人,2部门').waitFor()
  await tap('确定')
  await field('抄送范围').tap()
  await tick('王磊')
  await ticked().toEqual(['王磊'])
  await tap('确定')
  await shown('抄送范围').toBe('王磊')

  await field('审批人').tap()
  await tick('冯雪')
  await field('执行人').tap()
  await tick('冯雪', '褚建国')
  await tap('确定')
  await field('执行人').tap()
  await ticked().toEqual(['褚建国', '冯雪'])
  await picker.getByRole('tab', { name: '按部门' }).tap()
  await picker.getByRole('button', { name: /^财务部 ?\(2\)/ }).tap()
  await ticked().toEqual(['褚建国'])
  await tick('陈静')
  await picker.getByText('已选择：3人').waitFor()
  await tap('确定')
  await shown('执行人').toBe('陈静,冯雪,褚建国')

  await field('点评对象').tap()
  await tick('吴国栋', '孙浩然')
  await picker.getByText('已选择：孙浩然,吴国栋').waitFor()
  await tap('确定')
  await field('部门').last().tap()
  for (const name of ['展开总经办', '展开销售部', '华南销售组']) await tap(name)
  await field('所属地区').tap()
  for (const name of ['浙江省', '杭州市', '西湖区', '保存']) await tap(name)

  await tap('添加附件')
  await answerChooser(page, () => tap('照片'), { name: '货架.png', mimeType: 'image/png', buffer: Buffer.from('png') })
  await page.getByText('3B').waitFor()

  // what is changed in a picker counts only when it is confirmed
  for (const [label, name] of [
    ['抄送范围', '陈静'],
    ['执行人', '陈静'],
    ['点评对象', '周雨桐'],
  ]) {
    await field(label).tap()
    await tick(name)
    await backKey()
  }
  for (const label of ['发送范围', '审批人', '部门', '所属地区']) {
    await field(label).last().tap()
    await backKey()
  }
  await tap('添加附件')
  await backKey()

  await tap('提交')
  await output().not.toBe('')
  expect(JSON.parse((await page.locator('output').textContent())!)).toEqual({
    title: '年终盘点',
    send: { staffids: '2,4', departmentids: '2,5', name: '销售部,财务部,陈静,赵敏' },
    copy: { staffids: '3', departmentids: '' },
    approver: 9,
    executors: '2,9,10',
    praised: { staffids: '5,7', staffname: '孙浩然,吴国栋' },
    department: { id: 4, name: '华南销售组' },
    city: { id: 330106, name: '浙江省-杭州市-西湖区' },
    files: expect.stringMatching(/^upload\/\w+\.png$/),
    picture: '',
  })
})

test('a picker opens where it was left, and what is found stands at its top', async () => {
  const { page, picker, field, rows, backKey } = await openForm({ people: 3000 })
  const search = picker.getByPlaceholder('搜索员工/部门')
  await field('发送范围').tap()
  await picker.getByText('没有更多数据了').scrollIntoViewIfNeeded()
  await rows.getByText('林晓峰').waitFor({ state: 'detached' })
  await search.fill('林') // the first of all stays the first
  await expect
    .poll(() =>
      picker
        .getByRole('tabpanel')
        .first()
        .evaluate(({ scrollTop }) => scrollTop),
    )
    .toBe(0)
  await backKey()
  await field('抄送范围').tap()
  expect(await search.inputValue()).toBe('')
  await backKey()
  await field('发送范围').tap()
  expect(await search.inputValue()).toBe('林')
  await backKey()

  await field('审批人').tap()
  await picker.getByPlaceholder('搜索', { exact: true }).fill('王')
  await picker.getByRole('tab', { name: '按部门' }).tap()
  await picker.getByRole('button', { name: /^财务部/ }).tap()
  await picker.getByPlaceholder('搜索当前部门').fill('褚')
  await backKey()
  await field('审批人').tap()
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('褚建国')])
  await picker.getByRole('tab', { name: '按员工' }).tap()
  expect(await page.getByPlaceholder('搜索', { exact: true }).inputValue()).toBe('王')
})

test('what the page puts into the fields shows in place of an earlier pick, and beside what was attached', async () => {
  const { page, field, tap, tick, shown, output } = await openForm()
  await field('审批人').tap()
  await tick('冯雪')
  await field('抄送范围').tap()
  await tick('赵敏')
  await tap('确定')
  await tap('添加附件')
  await answerChooser(page, () => tap('视频'), { name: '现场.mp4', mimeType: 'video/mp4', buffer: Buffer.from('mp4') })
  await page.getByText('3B').waitFor()

  await tap('模板')
  await shown('审批人').toBe('王磊')
  await shown('抄送范围').toBe('人事行政部,陈静')
  expect(await page.locator('.file').allInnerTexts()).toEqual(['.pdf\n合同\n1.5GB', '.mp4\n现场.mp4\n3B'])
  await tap('提交')
  await output().toMatch(/"files":"upload\/7\.pdf,upload\/\w+\.mp4"/)
  for (const name of ['移除合同', '移除现场.mp4', '提交']) await tap(name)
  await output().toContain('"files":""')
})

test('a list for one picture is offered pictures only, and takes the last that was tapped', async () => {
  const { page, picker, tap, output } = await openForm()
  await tap('添加图片')
  await expect.poll(() => picker.getByRole('button').allInnerTexts()).toEqual(['本地文件', '企业网盘', '照片', '取消'])
  await tap('本地文件')
  await page.getByRole('heading', { name: '我下载的图片' }).waitFor()
  await page.goBack()
  for (const name of ['添加图片', '企业网盘', '销售资料', '产品图册']) await tap(name)
  await page.getByText('春季新品').waitFor()
  expect(await page.getByText('价目表').count()).toBe(0)
  await tap('春季新品')
  for (const name of ['办公椅', '白板']) await page.getByText(name).tap()
  await page.getByText('已选中:1').waitFor()
  await tap('确定')
  await expect
    .poll(() => page.getByLabel('图片').locator('.file').allInnerTexts())
    .toEqual([expect.stringMatching(/白板\.png\n.*KB/)])
  await tap('提交')
  await output().toMatch(/"files":"","picture":"http:[^,]+\.png"/)
})

test('a region is chosen as deep as the user likes, and a new province starts afresh', async () => {
  const { service, picker, field, tap, shown } = await openForm()
  const chosen = () => expect.poll(() => picker.getByRole('button', { pressed: true }).allInnerTexts())
  service.lose('Common/City')
  await field('所属地区').tap()
  await tap('网络不给力，点击屏幕重试')
  await picker.getByText('请选择省').waitFor()
  expect(await picker.getByRole('button', { name: '保存' }).isDisabled()).toBe(true)
  for (const name of ['江苏省', '苏州市', '姑苏区', '保存']) await tap(name)
  await field('所属地区').tap()
  await chosen().toEqual(['江苏省', '苏州市', '姑苏区'])
  await tap('浙江省')
  await chosen().toEqual(['浙江省'])
  expect(await picker.getByRole('heading', { level: 2 }).allInnerTexts()).toEqual(['请选择省', '请选择市'])
  await tap('保存')
  await shown('所属地区').toBe('浙江省')
  expect(service.calls.filter(({ route }) => route.endsWith('City'))).toHaveLength(2)
})

test('a tree opens its nodes, or in batch mode ticks them, also inside closed branches', async () => {
  const { page, tap, output } = await openForm()
  await tap('税费')
  await output().toBe('open 4')
  for (const name of ['批量', '税费', '展开管理费用', '办公费', '收起管理费用', '删除']) await tap(name)
  await output().toBe('delete 2,3,4')
  await page.goBack()
  await page.getByRole('button', { name: '删除' }).waitFor({ state: 'detached' })
  await tap('管理费用')
  await output().toBe('open 1')
})

test('an option field starts on the default, leaves entries out, and names an id that it is given', async () => {
  const { picker, field, tap, shown } = await openForm()
  await shown('阶段').toBe('初步接洽')
  await shown('性别').toBe('女')
  expect(await field('性别').isDisabled()).toBe(true)
  await field('阶段').tap()
  await expect.poll(() => picker.locator('[aria-pressed]').allInnerTexts()).toEqual(['初步接洽', '方案报价'])
  await tap('取消')
  await field('筛选').tap()
  await picker.getByRole('button', { name: '全部', pressed: true }).waitFor()
})

test('ticks in a paged drawer outlast a search, and the reopening', async () => {
  const { page, picker, field, tap, rows, tick, shown } = await openForm()
  await field('经手人').tap()
  await tap('确定')
  await page.getByText('请选择经手人').waitFor()
  await tick('孙浩然')
  await picker.getByRole('searchbox').fill('周')
  await expect.poll(() => rows.count()).toBe(1)
  await tick('周雨桐')
  await tap('确定')
  await shown('经手人').toBe('孙浩然,周雨桐')
  await field('经手人').tap()
  await tick('孙浩然')
  await tap('确定')
  await shown('经手人').toBe('周雨桐')
})

test('charts draw their parts, and take no name for markup', async () => {
  const { page } = await openForm()
  await page.getByRole('img', { name: '占比' }).getByText('75%').waitFor()
  await page.getByRole('img', { name: '漏斗' }).getByText('<b>报价(2)').waitFor()
})
