/*
 * Follows ballots through the lives of several users: one makes a ballot, others vote, and each
 * sees only as much of it as the chosen ranges allow. `become` changes the user within a test, so
 * what one has done is the starting point of the next, and the order of the parts matters.
 * `lastTo` compares the last request to a route with the whole expected body, which also fails on
 * a field too many.
 */
import { expect, test } from 'vitest'
import { become, openApp } from '../app'
import { back, choose, go, lastTo, pickIn, said, tap, top } from '../steps'
import { card, choosePeople, openCard, owner, sendReply, shows, toTab, write } from './steps'
import { 王磊, 赵敏, 陈静 } from './steps'

const list = 'pages/ballot/Index'

test('a ballot is made, given a further option, voted on, and shows its result to those who may see it', async () => {
  const app = await openApp({ at: list })
  const { page } = app
  // A click toggles, so a second call for the same option takes the tick off again.
  const option = (name: string) => page.getByRole('checkbox', { name }).click()
  await tap(app, '新建')
  await shows(app, '1天')
  await write(app, '请输入投票标题', '午饭')
  await tap(app, '确定')
  await said(app, '请填写投票描述')
  await write(app, '投票描述', '周五吃什么')
  await write(app, '1项', '面')
  await write(app, '2项', '饭')
  await tap(app, '新建投票项')
  // With three options, 2 may be allowed. Deleting the third leaves two, and the limit falls to 1,
  // as `SelectOpts` shows below.
  await pickIn(app, '可选项数', '2项')
  await tap(app, '删除第3项')
  await choosePeople(app, '投票人范围', '陈静', '王磊')
  await pickIn(app, '投票结果', '自定义范围')
  await choosePeople(app, '自定义范围', '陈静')
  await tap(app, '确定')
  await openCard(app, '周五吃什么')
  // The spreads only group the fields; they merge into one flat object.
  await lastTo(app, 'Ballot/create').toEqual({
    ...{ Title: '午饭', Remark: '周五吃什么', VotingOptions: [{ option: '面' }, { option: '饭' }], SelectOpts: 1 },
    ...{ TimeLimit: '1', EndTime: '', SecretBallot: false, SendVoterRangeStaff: '2,3', SendVoterRangeDepartment: '' },
    ...{ ResultType: '自定义范围', SendResultRangeStaff: '2', SendReusltRangeDepartment: '' },
    ...{ SendRangeStaff: '', SendRangeDepartment: '', Files: '' },
  })
  await tap(app, '查看详情')
  await tap(app, '增加选项')
  await write(app, '选项内容', '面')
  await tap(app, '确认')
  await said(app, '投票选项不能重复')
  await write(app, '选项内容', '饺子')
  await tap(app, '确认')
  await shows(app, '饺子')
  await lastTo(app, 'Ballot/AddOpts').toEqual({ Option: '饺子', VoteId: 5 })

  await become(app, 王磊, `${list}?type=2`)
  await card(app, '周五吃什么').waitFor()
  // The waiting tab has been read by now. After the vote the card has to leave that loaded list
  // too.
  await toTab(app, '全部')
  await openCard(app, '周五吃什么')
  await tap(app, '查看详情')
  // The limit is checked on voting, not on ticking: two ticks are possible, and the tap is refused
  // until one is taken off.
  await option('面')
  await option('饺子')
  await tap(app, '立即投票')
  await said(app, '最多选择1项')
  await option('面')
  await tap(app, '立即投票')
  await shows(app, '1人已投票')
  // This voter is outside the range for results and learns only how many have voted.
  expect(await top(app).getByRole('button', { name: '查看详情' }).count()).toBe(0)
  await back(app)
  await toTab(app, '待我投票')
  await shows(app, '没有更多数据了')
  await card(app, '周五吃什么').waitFor({ state: 'detached' })

  await become(app, 陈静, 'pages/ballot/ballotDetail/ballotDetail?id=5')
  await option('饺子')
  await tap(app, '立即投票')
  // Both votes went to the same option: 2 of 2 is 100%. This voter is in the range for results and
  // may open an option to see who chose it.
  await tap(app, /^饺子.*2\(100%\)/)
  await shows(app, '王磊')
  await tap(app, /^面/)
  await shows(app, '暂无投票信息')

  await become(app, 赵敏, list)
  // Waiting for a card that must be there shows that the list has loaded; without it, the counts
  // of 0 would prove nothing.
  await card(app, '下次团建').waitFor()
  expect(await card(app, '周五吃什么').count()).toBe(0)
  expect(await top(app).getByRole('button', { name: '新建' }).count()).toBe(0)
})

test('a ballot is talked about, followed and deleted; its list sends a state from the first change of tabs', async () => {
  const app = await openApp({ as: '13800000002', at: list })
  const { page } = app
  const asked = {
    offset: 0,
    pageSize: 10,
    CreateId: 0,
    timeIndex: 0,
    Key: '',
    CreatedDateTime1: '',
    CreatedDateTime2: '',
  }
  // The first request must carry no `exestate`, while both later ones do: 1 for the tab of given
  // votes, 0 for the waiting ones.
  await lastTo(app, 'Ballot/list').toEqual({ ...asked, searchtype: '0', modular: '' })
  await toTab(app, '我投的票')
  await lastTo(app, 'Ballot/list').toEqual({ ...asked, searchtype: '3', modular: 'myvoting', exestate: 1 })
  await toTab(app, '待我投票')
  await lastTo(app, 'Ballot/list').toEqual({ ...asked, searchtype: '2', modular: 'waitvoting', exestate: 0 })

  await openCard(app, '下次团建')
  await tap(app, '点赞')
  await shows(app, '赞(4)')
  await lastTo(app, 'Ballot/Praise').toEqual({ id: '1', praise: 'true' })
  await tap(app, '请输入回复...')
  await write(app, '请输入回复...', '@林晓峰 预算够')
  await sendReply(app)
  await shows(app, '@林晓峰 预算够')
  await tap(app, '赞 2')
  await page.getByRole('button', { name: '赞 3', pressed: true }).waitFor()
  await choose(app, '关注')
  await said(app, '关注成功')
  await go(app, 'pages/ballot/myfollow/myfollow')
  await card(app, '下次团建').waitFor()
  // This list writes `PageSize` with a capital and asks for 5, unlike the main one with its
  // `pageSize` of 10.
  await lastTo(app, 'Ballot/list').toEqual({ offset: 0, PageSize: 5, modular: 'myfollow' })

  await become(app, owner, 'pages/ballot/mypraise/mypraise')
  await card(app, '陈静').getByText('赞了我的投票。').waitFor()
  // One reply shows in both lists, because it answers the owner's ballot and mentions the owner as
  // well.
  for (const mine of ['myreply', 'myat']) {
    await go(app, `pages/ballot/${mine}/${mine}`)
    await card(app, '预算够')
      .getByText(/^回复我的投票：/)
      .waitFor()
  }
  await openCard(app, '预算够')
  await choose(app, '删除')
  await tap(app, '确定')
  await shows(app, '暂无数据')
})
