/*
 * Runs ballots: makeBallots sets up the tables, the ranges, the talk around a ballot and the rules
 * on who may vote, edit or see results, and ballotRoutes puts the requests on top of them. Votes
 * are staff ids kept in the option rows, which point to their ballot by ballotid. Who has voted,
 * the counts and the percentages are derived from these rows on each request, so there is no total
 * to keep in step.
 */
import dayjs from 'dayjs'
import { refuseIf } from '../../frame/checks'
import { paged, type Area, type Ask, type Company, type Person, type Row } from '../../frame/company'
import { isEmpty, makeRanges, rangeOf, together, type Range } from '../../frame/ranges'
import { freshPost, makeTalk, passesFilter, type Post } from './talk'

interface Option extends Row {
  ballotid: number
  option: string
  /**
   * A person stands here at most once per option, but may stand in several options of a ballot
   * whose most is above 1.
   */
  voters: number[]
}
export interface Ballot extends Post {
  title: string
  /** The most options that one voter may choose. */
  most: number
  /**
   * Year first and padded with zeros, as isOpen compares it as plain text.
   */
  endtime: string
  secret: boolean
  voters: Range
  resultType: string
  resultRange: Range
  range: Range
}
/**
 * The same words are compared literally in viewers, seesResults, shown and create, so a change
 * here must be made there too.
 */
const resultTypes = ['投票人可见', '仅发出人可见', '自定义范围']

export type Ballots = ReturnType<typeof makeBallots>
export function makeBallots(company: Company) {
  const ballots = company.table<Ballot>()
  const options = company.table<Option>()
  const ranges = makeRanges(company)
  // Only a custom range names viewers. The other two types give an empty range and are settled in
  // seesResults.
  const viewers = ({ resultType, resultRange }: Ballot) => (resultType === '自定义范围' ? resultRange : rangeOf())
  // Joins all three ranges, so that nobody who may vote or see the result is left out of the
  // audience.
  const audience = (ballot: Ballot) => together(ballot.range, ballot.voters, viewers(ballot))
  const talk = makeTalk(company, ranges, {
    posts: ballots,
    audience,
    nameOf: () => '投票',
    // the app has no list for the messages of ballots: only a reminder that somebody has set is sent
    messageType: (event) => (event === 'reminder' ? 700 : undefined),
  })

  const optionsOf = ({ id }: Ballot) => options.rows.filter(({ ballotid }) => ballotid === id)
  // A set, because someone who chose two options is still one voter.
  const voted = (ballot: Ballot) => new Set(optionsOf(ballot).flatMap(({ voters }) => voters))
  const isOpen = ({ endtime }: Ballot) => endtime > company.time()
  // A vote is final: once a person stands in any option, voting is closed to them even if fewer
  // than most were chosen.
  const mayVote = (ballot: Ballot, me: Person) =>
    isOpen(ballot) && ranges.has(ballot.voters, me.id) && !voted(ballot).has(me.id)
  // The author sees the result whatever the type. Voters who may see it need not have voted first.
  const seesResults = (ballot: Ballot, me: Person) =>
    ballot.createpersonid === me.id ||
    ranges.has(ballot.resultType === '投票人可见' ? ballot.voters : viewers(ballot), me.id)
  const mayEdit = (ballot: Ballot, me: Person) => isOpen(ballot) && ballot.createpersonid === me.id

  function shown(ballot: Ballot, me: Person) {
    // Counts votes, not voters. With 8 votes from 6 people, an option with 3 votes gets 37.5,
    // rounded to 38 percent, so the shares may not add up to exactly 100. Before the first vote
    // the divisor is 1, which gives 0 and not NaN.
    const votes = optionsOf(ballot).flatMap(({ voters }) => voters).length
    // In a secret ballot the ids are blank for everybody, the author included, while count and
    // percent remain.
    const result = ({ voters }: Option) => ({
      count: voters.length,
      percent: Math.round((voters.length / (votes || 1)) * 100),
      staffids: ballot.secret ? '' : voters.join(','),
    })
    const [voting, seeresults] = [mayVote(ballot, me), seesResults(ballot, me)]
    return {
      ...talk.head(ballot, me),
      title: ballot.title,
      remark: ballot.remarks,
      start: isOpen(ballot),
      endtime: ballot.endtime,
      options: ballot.most,
      votingoptions: optionsOf(ballot).map((one) => ({
        id: one.id,
        option: one.option,
        ...(seeresults ? result(one) : { staffids: '' }),
      })),
      votercount: voted(ballot).size,
      sendrange: ranges.names(audience(ballot)).map((name) => ({ name })),
      sendrangestr: ranges.short(audience(ballot)),
      voterrangestr: ranges.short(ballot.voters),
      voterresultrangestr: ballot.resultType === '自定义范围' ? ranges.short(ballot.resultRange) : ballot.resultType,
      remindlasttime: talk.nextReminder(ballot, me),
      praisearr: talk.praisers(ballot).map(talk.person),
      praisecur: talk.praisers(ballot).includes(me.id),
      isfollow: ballot.followers.includes(me.id),
      followstaffid: ballot.followers.join(','),
      voting,
      seeresults,
      seeviewbtn: voting || seeresults,
      allowedit: mayEdit(ballot, me),
      allowdelete: ballot.createpersonid === me.id,
    }
  }
  return { company, ballots, options, ranges, talk, optionsOf, voted, mayVote, mayEdit, shown }
}

export function ballotRoutes(held: Ballots): Pick<Area, 'routes'> {
  const { company, ballots, options, ranges, talk, optionsOf, voted, mayVote, mayEdit, shown } = held
  // The id comes under VoteId when an option is added, and under id elsewhere.
  const asked = (ask: Ask, key = 'id') => talk.find(ask.me, ask.int(key))

  function list(ask: Ask) {
    ask.need('投票.投票管理.查看')
    const { me } = ask
    const wanted = {
      '': () => true,
      // Ballots that the person started, whereas myvoting holds those in which they have voted.
      myvote: (ballot: Ballot) => ballot.createpersonid === me.id,
      waitvoting: (ballot: Ballot) => mayVote(ballot, me),
      myvoting: (ballot: Ballot) => voted(ballot).has(me.id),
      myfollow: (ballot: Ballot) => ballot.followers.includes(me.id),
    }[ask.text('modular')]
    // An unknown modular finds no filter and is refused here, which makes the non-null assertion
    // below hold.
    refuseIf([!wanted, '类型不正确'])
    const { rows, total } = paged(
      talk.visible(me).filter((ballot) => wanted!(ballot) && passesFilter(ask, ballot, ballot.title)),
      ask,
    )
    return { rows: rows.map((ballot) => shown(ballot, me)), total }
  }
  function create(ask: Ask) {
    ask.need('投票.投票管理.新建')
    // Trimmed before the checks, so that options differing just in outer spaces count as
    // duplicates and blank ones are noticed.
    const texts = ((ask.sent.votingoptions ?? []) as { option?: string }[]).map(({ option = '' }) => option.trim())
    const [days, most, resultType] = [ask.int('TimeLimit'), ask.int('SelectOpts'), ask.text('ResultType')]
    // A number of days wins over a chosen date, which runs to the end of its day.
    const endtime = days ? company.time(days) : `${ask.text('EndTime')} 23:59`
    const resultRange = ranges.asked(ask, 'SendResultRangeStaff', 'SendReusltRangeDepartment')
    // With three options most may be 1 or 2, never 3, as choosing everything would decide nothing.
    // The end is tested as "not after now" because an invalid date compares false and is thus
    // refused as well.
    refuseIf(
      [!ask.text('Title').trim(), '请填写标题'],
      [!ask.text('Remark').trim(), '请填写投票描述'],
      [texts.length < 2 || texts.includes(''), '请填写投票选项'],
      [new Set(texts).size < texts.length, '投票选项不能重复'],
      [most < 1 || most >= texts.length, '可选项数不正确'],
      [!dayjs(endtime).isAfter(company.world.now()), '请选择截止时间'],
      [!resultTypes.includes(resultType), '请选择投票结果'],
      [resultType === '自定义范围' && isEmpty(resultRange), '请选择投票结果范围'],
    )
    const range = ranges.asked(ask, 'SendRangeStaff', 'SendRangeDepartment')
    const voters = ranges.asked(ask, 'SendVoterRangeStaff', 'SendVoterRangeDepartment')
    const ballot = ballots.add({
      ...freshPost(),
      ...{ most, endtime, resultType, resultRange, range },
      createpersonid: ask.me.id,
      createddatetime: company.time(),
      title: ask.text('Title'),
      remarks: ask.text('Remark'),
      files: ask.text('Files'),
      secret: ask.flag('SecretBallot'),
      // where no voters are named, those vote who get it; where nobody is named, everybody
      voters: [voters, range].find((named) => !isEmpty(named)) ?? ranges.everybody(),
    })
    // The options need the new ballot's id, so they follow it. Each gets its own array, since vote
    // pushes into it.
    for (const option of texts) options.add({ ballotid: ballot.id, option, voters: [] })
    talk.invite(ask.me, ballot, ballot)
  }
  function vote(ask: Ask) {
    const ballot = asked(ask)
    // Starting from the ballot's own options drops ids that belong to other ballots and counts a
    // repeated id once.
    const chosen = optionsOf(ballot).filter(({ id }) => ask.ids('options').includes(id))
    // Having voted is tested separately to give its own message, although mayVote covers it too.
    refuseIf(
      [voted(ballot).has(ask.me.id), '您已经投过票了'],
      [!mayVote(ballot, ask.me), '投票已结束，或您不在投票人范围内'],
      [!chosen.length, '请选择投票选项'],
      [chosen.length > ballot.most, `最多选择${ballot.most}项`],
    )
    for (const { voters } of chosen) voters.push(ask.me.id)
  }
  // Options can be added while voting is under way; votes already given stay as they are, and so
  // does most.
  function addOption(ask: Ask) {
    const ballot = asked(ask, 'VoteId')
    const option = ask.text('Option').trim()
    refuseIf(
      [!mayEdit(ballot, ask.me), '您不能增加选项'],
      [!option, '请填写选项内容'],
      [optionsOf(ballot).some((one) => one.option === option), '投票选项不能重复'],
    )
    options.add({ ballotid: ballot.id, option, voters: [] })
  }

  return {
    routes: {
      'POST Ballot/list': list,
      'POST Ballot/create': create,
      'GET Ballot/get': (ask) => shown(asked(ask), ask.me),
      'POST Ballot/Voting': vote,
      'POST Ballot/AddOpts': addOption,
      'POST Ballot/StaffDetails': (ask) => ask.ids('ids').map(talk.person),
      'POST Ballot/Delete'(ask) {
        refuseIf([asked(ask).createpersonid !== ask.me.id, '只能删除自己发起的投票'])
        ballots.remove([ask.int('id')])
      },
      'GET Ballot/GetReply': talk.repliesTo,
      'POST Ballot/Reply': (ask) =>
        talk.reply(ask, asked(ask), { remarks: ask.text('Remarks'), files: ask.text('Files') }),
      'POST Ballot/ReplyDelete': (ask) => talk.deleteReply(ask.me, ask.int('id')),
      'POST Ballot/Praise': talk.praisePost,
      'POST Ballot/PraiseReply': talk.praiseReply,
      'POST Ballot/Follow': (ask) => talk.follow(ask, 'isfollow'),
      'POST Ballot/remind': talk.remind,
      'GET Ballot/Belonger': talk.readers,
      'POST Ballot/MyReply'(ask) {
        // The value myat takes precedence over searchtype; otherwise a nonzero searchtype asks for
        // the replies sent.
        const which = ask.text('modular') === 'myat' ? 'mentioning' : ask.int('searchtype') ? 'sent' : 'received'
        const rows = talk.repliesOf(ask.me, which).map(({ reply, about }) => ({ ...reply, vote: about }))
        return paged(rows, ask)
      },
      'POST Ballot/mypraise': (ask) =>
        paged(
          talk.praisesOf(ask).map(({ postid, ...row }) => ({ ...row, voteid: postid })),
          ask,
        ),
    },
  }
}
