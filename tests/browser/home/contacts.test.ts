/*
 * Tests the address book from the large list down to a single card, then favourites, departments
 * and the ways to invite or add colleagues. Each test opens an app of its own and often alters the
 * people or the answers of its service directly. The outcome is then read in three places: on the
 * screen, in the calls that the service has noted, and in what has left the phone.
 */
import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { back, bend, go, lastTo, leftThePhone, top } from '../steps'

/** What has left the app: calls, texts, mails, shares. */
const sent = async (page: Page) => (await leftThePhone(page)).filter(([what]) => ['talk', 'share'].includes(what))

test('among 10,000 people a colleague is found by letter, department and name, and called', async () => {
  const app = await openApp({ people: 10_000, phone: {} })
  const { page, service, settled } = app
  const { people } = service.companies[0]
  // The two names are set before the book is opened: one belongs under a Latin letter, the other
  // starts with a digit and so belongs under "#".
  people.get(9000).name = 'Ian Stone'
  people.get(9001).name = '007'
  await page.getByRole('button', { name: '通讯录' }).click()

  const letters = page.getByRole('navigation', { name: '字母索引' })
  await letters.getByText('#').click()
  await page.getByRole('region', { name: '#' }).getByText('007').waitFor()
  await letters.getByText('I', { exact: true }).click()
  await page.getByRole('button', { name: '拨打Ian Stone的电话', exact: true }).click()
  expect(await sent(page)).toEqual([['talk', 'tel:13900008999']])
  // With 10,000 people in the book, only a small part of the rows may stand in the document at one
  // time.
  expect(await page.locator('main:visible .row').count()).toBeLessThan(60)

  const search = page.getByPlaceholder('搜索姓名/电话')
  await search.fill('ian stone')
  await expect.poll(() => page.locator('main:visible .row').count()).toBe(1)
  await page.getByText('Ian Stone').click()
  await page.getByText('13900008999').waitFor()
  await back(app)
  await settled()
  // Opening a card and coming back must lose neither the search text nor its result.
  expect(await search.inputValue()).toBe('ian stone')
  expect(await page.locator('main:visible .row').count()).toBe(1)

  await page.getByRole('button', { name: '公司部门' }).click()
  await page.getByRole('button', { name: /^财务部/ }).click()
  await page.getByPlaceholder('搜索', { exact: true }).fill('stone')
  await expect.poll(() => page.locator('main:visible .row').count()).toBe(1)
  await page.getByRole('button', { name: '总经办', exact: true }).click()
  // Changing the department keeps the key, so the search runs again for the new one.
  await lastTo(app, 'GetAddressList').toEqual({ Key: 'stone', DepartmentId: 1 })
  await settled()
  expect(await page.locator('main:visible .row').count()).toBe(1)
})

test('a department is asked for once, and one that does not come can be tried again', async () => {
  const { page, service } = await openApp({ at: 'pages/addresslist/department/department' })
  const path = page.getByRole('navigation', { name: '部门路径' })
  await path.getByText('总经办').click()
  service.refuse('GetAddressList', '通讯录正在同步')
  await page.getByRole('button', { name: '销售部 (5)' }).click()
  const again = page.getByRole('button', { name: '通讯录正在同步，点击重试' })
  await again.waitFor()
  // The refusal concerns the department just opened. What was on the page before must stay, and
  // stay once.
  expect(await top(page).getByText('林晓峰').count()).toBe(1)
  await again.click()
  await path.getByText('销售部').click()
  await page.getByPlaceholder('搜索').fill('nobody')
  await page.getByText('没有找到相关的人').waitFor()
  // Four calls in all: the start, 销售部 refused, 销售部 again, and the search. Neither the tap on 总经办
  // nor the later one on 销售部 in the path may add another.
  expect(service.calls.filter(({ route }) => route.endsWith('GetAddressList')).map(({ sent }) => sent)).toEqual([
    { key: '', departmentid: 0 },
    { key: '', departmentid: 2 },
    { key: '', departmentid: 2 },
    { key: 'nobody', departmentid: 2 },
  ])
})

test('everybody is listed, also where the service does not tell how many there are', async () => {
  const { page, service } = await openApp()
  // The real answer is fetched and rebuilt without any total. The 1500 added people come first, so
  // 林晓峰 can not be among the first 1000 and appears only if the app asks for more.
  await page.route('**/AddressList/List', async (route) => {
    const { rows } = await (await route.fetch()).json()
    const hired = Array.from({ length: 1500 }, (_, i) => ({ ...rows[0], id: 1000 + i, name: '赵云' }))
    await route.fulfill({ json: { rows: [...hired, ...rows].slice(0, route.request().postDataJSON().PageSize) } })
  })
  await page.getByRole('button', { name: '通讯录' }).click()
  await page.getByRole('region', { name: 'L' }).getByText('林晓峰').waitFor()
  await page.getByPlaceholder('搜索姓名/电话').fill('林')
  const sizes = () =>
    service.calls.filter(({ route }) => route.endsWith('AddressList/List')).map(({ sent }) => sent.pagesize)
  // A full answer, 1000 rows for 1000 asked, may not be the end, so 2000 are asked for next. The
  // search then goes out with the size already reached.
  await expect.poll(sizes).toEqual([1000, 2000, 2000])
})

test('the card offers the numbers that there are, and keeps favourites', async () => {
  const { page, service } = await openApp({ phone: {}, at: 'pages/addresslist/personinfo/personinfo?id=1' })
  // Person 4 loses sex, numbers and department, for the checks further down: no icon in the
  // heading, and a message in place of a call.
  Object.assign(service.companies[0].people.get(4), { sex: '', mobile: '', email: '', departmentid: 0 })
  const card = (id: number) =>
    page.evaluate((to) => {
      // A change of the hash moves within the running app, without loading it anew.
      location.hash = to
    }, `/pages/addresslist/personinfo/personinfo?id=${id}`)
  // Returns all the ways the popup offers but takes only the last one, which is why `sent` later
  // holds one entry for each call of this. Going back has to close the popup, or the next button
  // would lie beneath it.
  const reach = async (button: string) => {
    await page.getByRole('button', { name: button }).click()
    const popup = page.getByRole('dialog')
    const ways = await popup.getByRole('button').allTextContents()
    await popup.getByRole('button').last().click()
    await page.goBack()
    await popup.waitFor({ state: 'detached' })
    return ways
  }
  expect(await reach('打电话')).toEqual(['13800000001', '0571-08001100'])
  expect(await reach('发短信')).toEqual(['13800000001'])
  expect(await reach('发邮件')).toEqual(['staff1@example.com'])
  await card(3)
  await top(page).getByText('王磊').waitFor()
  expect(await reach('发短信')).toEqual(['13800000003', '13800005003'])
  await card(5)
  await top(page).getByText('孙浩然').waitFor()
  await page.getByRole('button', { name: '打电话' }).click()
  await page.locator('main:visible').getByText('手机', { exact: true }).click()
  // The landline is shown as 0571-08001100 and dialled without the hyphen. The last two entries
  // come from the button and from the 手机 row of person 5.
  expect((await sent(page)).map(([, address]) => address)).toEqual([
    'tel:057108001100',
    'sms:13800000001',
    'mailto:staff1@example.com',
    'sms:13800005003',
    'tel:13800000005',
    'tel:13800000005',
  ])
  await card(4)
  await top(page).getByText('赵敏').waitFor()
  expect(await top(page).getByRole('heading').locator('svg').count()).toBe(0)
  await page.getByRole('button', { name: '打电话' }).click()
  await page.getByText('未填写手机').waitFor()

  const star = page.getByRole('button', { name: '收藏' })
  // The request does reach the service, but its answer is thrown away: the favourite is stored
  // while the app sees a failure.
  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await bend(page, /staff\/Collection/, loseAnswer, { times: 1 })
  await star.click()
  // In spite of the lost answer the star must end up set. The next tap therefore takes the
  // favourite away, and the one after it adds it again.
  await expect.poll(() => star.getAttribute('aria-pressed')).toBe('true')
  await star.click()
  await page.getByText('取消收藏').waitFor()
  await star.click()
  await page.getByText('收藏成功').waitFor()
  await page.getByRole('button', { name: '返回' }).click()
  service.refuse('AddressList/List', '通讯录正在同步')
  await go(page, 'pages/addresslist/list/list?iscollect=true')
  await page.getByText('通讯录正在同步').waitFor()
  await page.getByRole('button', { name: '重试' }).click()
  await top(page).getByText('赵敏').waitFor()
  const search = page.getByPlaceholder('搜索姓名/电话')
  await search.fill('nobody')
  await page.getByText('没有找到相关的人').waitFor()
  // While the full list is held back, the message of the search must go, but the list must not be
  // called empty either.
  const letGo = service.hold('AddressList/List')
  await search.fill('')
  await page.getByText('没有找到相关的人').waitFor({ state: 'detached' })
  expect(await page.getByText('没有收藏的通讯录').count()).toBe(0) // not known yet
  letGo()
  await top(page).getByText('赵敏').click()
  await page.getByRole('button', { name: '收藏' }).click()
  await page.getByText('取消收藏').waitFor()
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByText('没有收藏的通讯录').waitFor()
})

test('colleagues are invited by text, and taken over from the phone with whatever their names hold', async () => {
  // The names hold characters with a meaning in addresses and in markup. The first number needs
  // its +86 and hyphens removed, the second is missing, and the third is too short.
  const contacts = [
    { name: '钱多&多=#1 100%', mobile: '+861370-000-0001' },
    { name: '不相干', mobile: '' },
    { name: 'Zoë "Z"', mobile: '137' },
  ]
  const { page, service } = await openApp({
    as: '13800000009',
    at: 'pages/addresslist/inviation/inviation',
    phone: { contacts },
  })
  const text = `冯雪邀请你加入澄屿商贸有限公司${service.url}/InviteStaff?I=1`
  await page.getByRole('button', { name: '微信邀请' }).click()
  await page.getByRole('button', { name: '短信邀请' }).click()
  expect(await sent(page)).toMatchObject([
    ['share', { text }],
    ['talk', `sms:?&body=${encodeURIComponent(text)}`],
  ])

  await page.getByRole('button', { name: '从手机通讯录' }).click()
  // Filling in the second name replaces the first search, yet 确认(2) expects both people to be
  // still selected.
  for (const name of ['钱多', 'Zo']) {
    await page.getByPlaceholder('搜索姓名').fill(name)
    await page.getByRole('dialog').locator('.row').click()
  }
  await page.getByRole('button', { name: '确认(2)' }).click()
  await page.getByText('通讯录导入').waitFor()
  // The people taken over must not travel in the address of the page.
  expect(page.url()).not.toContain('137')

  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('Zoë "Z"：手机格式不正确').waitFor()
  await page.getByPlaceholder('请输入手机').last().fill('13700000002')
  await page.getByText('请选择部门').last().click()
  await page.getByRole('dialog').getByText('总经办').click()
  // A double click must save only once: the answers below are one 503 for the short number and a
  // single 200.
  await page.getByRole('button', { name: '保存' }).dblclick()
  await page.getByText('添加成功').waitFor()
  await page.getByText('邀请成员加入').waitFor()
  const batches = service.calls.filter(({ route }) => route.endsWith('BatchCreate'))
  expect(batches.map(({ answer }) => answer)).toEqual([503, 200])
  const rest = { checked: true, number: '', employmentdate: '2026-05-12' }
  // Whoever was given no department goes out with id 0 and an empty name.
  expect(batches[1].sent.staff).toEqual([
    { ...contacts[0], ...rest, mobile: '13700000001', departmentid: 0, departmentname: '' },
    { ...contacts[2], ...rest, mobile: '13700000002', departmentid: 1, departmentname: '总经办' },
  ])
  await page.evaluate(() => {
    location.hash = '/pages/addresslist/addresslist'
  })
  await page.getByPlaceholder('搜索姓名/电话').fill('zoë')
  await page.locator('.row', { hasText: contacts[2].name }).getByText('总经办').waitFor()
})

test('who may not add staff can only invite', async () => {
  const { page } = await openApp({ as: '13800000004', at: 'pages/addresslist/inviation/inviation' })
  // Waits for something that this page does show, so that the count of 0 is not taken from a page
  // still loading.
  await page.getByText('80001').waitFor()
  expect(await page.getByText('直接添加成员').count()).toBe(0)
})
