/*
 * Fills the feed and the ballots with sample content whose times are counted from the company's
 * present, so it looks recent whenever it is loaded. The local helpers post and ballot add a row
 * from defaults plus the given fields, then echo gives it praises, replies and mentions. Rows go
 * straight into the tables without the checks of the routes, so scores, deadlines, reminders and
 * votes must be kept consistent by hand.
 */
import dayjs from 'dayjs'
import type { Company } from '../../frame/company'
import { rangeOf } from '../../frame/ranges'
import type { Ballot, Ballots } from './ballots'
import { blankItem, executorOf, type Executor, type Feed, type Item, type Modular } from './items'
import { demoFiles } from './pictures'
import { freshPost, type Post, type Talk } from './talk'

/**
 * Each name stands for a staff id, 1 to 12 by position, so changing the order would hand the posts
 * to other people.
 */
const [林晓峰, 陈静, 王磊, 赵敏, 孙浩然, 周雨桐, 吴国栋, 郑丽, 冯雪, 褚建国, 欧阳慧, Alex] = Array.from(
  { length: 12 },
  (_, i) => i + 1,
)
/**
 * These ranges hold one department each and no single staff; the ids must match the company's
 * departments.
 */
const [全公司, 销售部, 财务部, 采购仓储部] = [1, 2, 5, 6].map((id) => rangeOf([], [id]))
const salesAndBoss = rangeOf([林晓峰], 销售部.departments)

interface Said {
  by: number
  text: string
  /** The position of the reply that it answers. */
  to?: number
  praised?: number[]
}
interface Echo {
  praised?: number[]
  replies?: Said[]
}
/**
 * Works across midnight: 23:58 plus 5 minutes gives 00:03 on the next day. The format sorts as
 * text.
 */
const later = (time: string, minutes: number) => dayjs(time).add(minutes, 'minute').format('YYYY-MM-DD HH:mm')
const minutesAgo = ({ time }: Company, minutes: number) => later(time(), -minutes)

/** What colleagues made of a post in the minutes after it came. */
function echo<P extends Post>(talk: Talk<P>, post: P, { praised = [], replies = [] }: Echo) {
  // Spaces the praises one minute apart in the order given, starting a minute after the post or
  // reply.
  const praises = (staff: number[], after: string) =>
    staff.map((staffid, i) => ({ staffid, time: later(after, i + 1) }))
  post.praises = praises(praised, post.createddatetime)
  // Turns positions into reply ids. A reply is entered after it is stored, so to may point only to
  // an earlier one.
  const ids: number[] = []
  for (const [i, { by, text, to, praised = [] }] of replies.entries()) {
    // Replies come 6, 13, 20 and 27 minutes after the post, so a post must be old enough for them
    // not to lie in the future.
    const createddatetime = later(post.createddatetime, 6 + i * 7)
    const reply = talk.replies.add({
      postid: post.id,
      coverid: to === undefined ? 0 : ids[to],
      createpersonid: by,
      createddatetime,
      remarks: text,
      files: '',
      praises: praises(praised, createddatetime),
      isdelete: false,
    })
    ids.push(reply.id)
    // Whoever is mentioned in a reply is added to the post's invited list, just like those
    // mentioned in the post itself.
    post.invited.push(...talk.mentioned(reply).map(({ id }) => id))
  }
  post.invited.push(...talk.mentioned(post).map(({ id }) => id))
}

/** The last ten days of the firm. */
export function seedFeed({ company, items, talk }: Feed) {
  const { time, today, world } = company
  const day = (days: number) => dayjs(today(days)).format('YYYY年MM月DD日')
  // Monday of the previous week. The remainder gives the days since Monday: on a Wednesday (3 + 6)
  // % 7 = 2, plus 7 is 9 days back; on a Sunday it is 6 + 7 = 13.
  const lastMonday = dayjs(today()).subtract(((dayjs(today()).day() + 6) % 7) + 7, 'day')
  const waiting = (...staff: number[]) => staff.map(executorOf)
  // They finish three minutes apart: from 09:30, three people get 09:30, 09:33 and 09:36. A score
  // of 0 means not rated.
  const done = (at: string, staff: number[], score = 0): Executor[] =>
    staff.map((id, i) => ({ ...executorOf(id), isfinish: true, score, updatedatetime: later(at, i * 3) }))
  // The given fields override the blank item, while praised and replies are held back for echo,
  // which needs the stored row.
  function post(modular: Modular, by: number, at: string, { praised, replies, ...own }: Partial<Item> & Echo) {
    echo(talk, items.add({ ...blankItem(modular, by, at), ...own }), { praised, replies })
  }

  // With 45 minutes of age, the last of its four replies lies 18 minutes back.
  post('share', 赵敏, minutesAgo(company, 45), {
    remarks:
      '新品陈列方案在岚舟贸易的门店落地了！端架加试写台，店长说第一天就比平时多卖了三成。@林晓峰 其他门店可以照这个推。',
    files: demoFiles(world, '新品陈列-端架.jpg', '新品陈列-试写台.jpg', '新品陈列-堆头.jpg'),
    range: 全公司,
    praised: [王磊, 陈静, 周雨桐, 孙浩然, 冯雪],
    followers: [林晓峰],
    replies: [
      { by: 王磊, text: '效果很好，周会上给大家讲讲做法。', praised: [赵敏, 孙浩然] },
      { by: 周雨桐, text: '试写台的物料还有吗？华南这边也想要两套。' },
      { by: 郑丽, text: '仓库还有四套，下午给你寄。', to: 1, praised: [周雨桐] },
      { by: 林晓峰, text: '做得好，先在华东推十家。', praised: [赵敏, 王磊] },
    ],
  })
  // Posted 95 minutes ago, with the first three confirmations 80, 77 and 74 minutes ago and four
  // people still awaited.
  post('announce', 陈静, minutesAgo(company, 95), {
    title: '本月报销截止时间',
    remarks: '请各位在月底前提交本月的报销单，发票抬头须为公司全称，逾期的顺延到下月。具体要求见附件。',
    files: demoFiles(world, '报销须知.txt'),
    range: 全公司,
    endtime: today(14),
    executors: [...done(minutesAgo(company, 80), [王磊, 冯雪, 欧阳慧]), ...waiting(林晓峰, 赵敏, 孙浩然, 吴国栋)],
    replies: [
      { by: 孙浩然, text: '电子发票还需要打印吗？' },
      { by: 陈静, text: '不用，上传原文件就可以。', to: 0 },
    ],
  })
  post('report', 王磊, time(-1, '18:20'), {
    reporttype: '日报告',
    date: day(-1),
    summary: '拜访栩谷电子采购部，年度办公用品框架的价格已基本谈妥；跟进钧野机械的回款，对方答应本周内安排。',
    plan: '整理框架协议终稿并提交审批；陪孙浩然拜访穗圆食品。',
    remarks: '大客户更看重送货时效，报价时把次日达写进去比降价管用。',
    executors: waiting(林晓峰),
    praised: [林晓峰],
  })
  // The reminder is worked out by hand: one day before the end on day 3 at 18:00 is day 2 at
  // 18:00. It goes to the author and the two who have not finished. The finishing time of 14:16
  // agrees with the first reply, which echo places 6 minutes after 14:10.
  post('task', 林晓峰, time(-1, '14:10'), {
    title: '整理客户回访记录',
    remarks: '整理本季度的客户回访记录，按客户等级汇总，发给销售部和财务部。',
    executors: [...done(time(-1, '14:16'), [赵敏]), ...waiting(孙浩然, 周雨桐)],
    range: rangeOf([王磊, 陈静]),
    endtime: time(3, '18:00'),
    remindtimes: ['提前1天'],
    reminders: [{ time: time(2, '18:00'), staff: [林晓峰, 孙浩然, 周雨桐] }],
    replies: [
      { by: 赵敏, text: '【确认完成】我负责的18家已经整理好，放在网盘的销售资料里。', praised: [林晓峰] },
      { by: 孙浩然, text: '@林晓峰 有两家客户换了对接人，我重新约了时间，会晚一天。' },
    ],
  })
  // Fifteen minutes before 09:30 gives the reminder at 09:15, for everyone in the range and the
  // author.
  post('schedules', 欧阳慧, time(-1, '11:30'), {
    remarks: '部门负责人例会：回款进度、新品上架时间、仓库盘点安排。地点：大会议室。',
    range: rangeOf([林晓峰, 陈静, 王磊, 吴国栋, 冯雪]),
    time: time(1, '09:30'),
    remindtimes: ['提前15分钟'],
    reminders: [{ time: time(1, '09:15'), staff: [林晓峰, 陈静, 王磊, 吴国栋, 冯雪, 欧阳慧] }],
  })
  post('directive', 林晓峰, time(-1, '09:05'), {
    remarks: '完成办公区和仓库的消防安全检查，过期的灭火器一律更换。',
    executors: waiting(欧阳慧),
    range: rangeOf([冯雪, 吴国栋]),
    endtime: time(2, '17:00'),
    replies: [{ by: 欧阳慧, text: '收到，已经约了物业一起检查。' }],
  })
  post('share', 郑丽, time(-2, '16:45'), {
    remarks: '仓库重新分区完成：纸品在A区，书写工具在B区，每个货位都贴了标签。现在拣一单平均少走一半的路。',
    files: demoFiles(world, '仓库整理后.jpg'),
    range: 全公司,
    praised: [林晓峰, 吴国栋, 王磊, 欧阳慧],
    collectors: new Map([[林晓峰, ['好做法']]]),
    replies: [{ by: 吴国栋, text: '辛苦了，下次盘点能省不少时间。', praised: [郑丽] }],
  })
  post('task', 陈静, time(-2, '10:20'), {
    title: '确认下季度预算',
    remarks: '各部门的预算已经汇总，请确认销售费用和仓库改造两项的额度。',
    executors: waiting(林晓峰),
    range: 财务部,
    endtime: time(2, '12:00'),
  })
  // Its end passed yesterday while the executor has not finished, which gives the feed an overdue
  // task.
  post('task', 吴国栋, time(-3, '15:30'), {
    title: '核对盘点差异',
    remarks: '核对仓库盘点差异，查明原因后给出书面说明。',
    files: demoFiles(world, '盘点差异清单.txt'),
    executors: waiting(郑丽),
    range: rangeOf([林晓峰, 陈静]),
    endtime: time(-1, '18:00'),
    followers: [林晓峰, 陈静],
    replies: [{ by: 郑丽, text: '复印纸的差异是一张调拨单漏登了，中性笔还在查。' }],
  })
  // The executors of a share are those asked for a receipt: three have given it and two are still
  // awaited.
  post('share', 林晓峰, time(-3, '09:15'), {
    remarks:
      '上个月有三家老客户主动给我们介绍了新客户，问下来原因都一样：送货快，出了问题找得到人。价格别人随时可以比我们低，这两点学不走。请各位记住，客户的电话当天必须回，缺货要在客户发现之前先告诉他，答应的时间做不到就提前说。请销售同事看完后回执。',
    range: 全公司,
    executors: [...done(time(-3, '09:30'), [王磊, 赵敏, 周雨桐]), ...waiting(孙浩然, Alex)],
    praised: [王磊, 赵敏, 陈静, 冯雪, 郑丽, 褚建国],
    replies: [
      { by: 王磊, text: '已经把“当天回电”加进销售部的周检查表。' },
      { by: 林晓峰, text: '好，下个月看看效果。', to: 0 },
    ],
  })
  // Finished before its end but without a score, so it can still be rated.
  post('directive', 林晓峰, time(-4, '10:00'), {
    remarks: '汇总各部门提交的下季度预算，列出比本季度增加两成以上的项目。',
    executors: done(time(-2, '10:10'), [陈静]),
    endtime: time(-1, '18:00'),
  })
  // Score 2 has to agree with the grade 良好 in the reply, and 08:56 with the time at which echo
  // places that reply. The date is the Monday one week before lastMonday.
  post('report', 吴国栋, time(-4, '08:50'), {
    reporttype: '周报告',
    date: lastMonday.subtract(7, 'day').format('YYYY年MM月DD日'),
    summary: '1. 复印纸到货200箱，已全部入库\n2. 与桦笺纸业谈定下季度价格不变',
    plan: '1. 配合仓库重新分区\n2. 再找两家耗材供应商比价',
    remarks: '常用品按两周的销量备货，既不断货也不压钱。',
    executors: done(time(-4, '08:56'), [林晓峰], 2),
    range: 采购仓储部,
    replies: [{ by: 林晓峰, text: '【点评：良好】比价的结果出来后发我一份。' }],
  })
  post('schedules', 林晓峰, time(-5, '16:20'), {
    remarks: '周三 14:00 会议室二，销售代表两位。',
    time: time(-5, '16:20'),
    // the owner's memo "面试安排"
    memorandumid: 20,
  })
  // Finished at 09:46, when the first reply confirms it, and rated with score 1, which the second
  // reply writes out as 优秀. The openings copy those that the reply route would put there.
  post('task', 王磊, time(-5, '09:40'), {
    title: '更新报价单',
    remarks: '更新产品报价单',
    executors: done(time(-5, '09:46'), [周雨桐], 1),
    range: salesAndBoss,
    endtime: time(-3, '18:00'),
    replies: [
      { by: 周雨桐, text: '【确认完成】新品和调价的商品都已更新。' },
      { by: 王磊, text: '【点评周雨桐：优秀】又快又仔细。', praised: [周雨桐] },
    ],
  })
  post('share', 周雨桐, time(-6, '19:05'), {
    remarks: '办公用品展第一天，收了六十多张名片，其中八家约了上门。明天继续！',
    files: demoFiles(world, '展位.jpg'),
    range: salesAndBoss,
    praised: [林晓峰, 王磊, Alex],
    collectors: new Map([[林晓峰, ['展会', '销售']]]),
  })
  post('announce', 冯雪, time(-7, '10:00'), {
    title: '年度体检安排',
    remarks: '今年的员工体检从下周开始，分两批进行，当天请空腹并带好身份证。需要调整时间的同事请联系欧阳慧。',
    range: 全公司,
    endtime: today(7),
    executors: done(time(-7, '10:20'), [林晓峰, 陈静, 王磊, 吴国栋]),
    praised: [赵敏, 郑丽],
  })
  // Names the month before the one in which the report was written. Day.js keeps to the end of a
  // shorter month, so from 31 March it still arrives in February.
  post('report', 林晓峰, time(-8, '17:40'), {
    reporttype: '月报告',
    date: dayjs(today(-8)).subtract(1, 'month').format('YYYY年MM月'),
    summary: '销售额完成计划，回款比计划慢一周；新增客户五家。',
    plan: '推新品陈列，压缩三个月以上的应收款。',
    remarks: '增长主要来自老客户复购，服务不能松。',
    executors: waiting(陈静),
    range: rangeOf([王磊, 吴国栋, 冯雪]),
  })
  post('share', 欧阳慧, time(-9, '20:10'), {
    remarks: '登山团建的合影来啦，全员登顶！原图已经放进网盘。',
    files: demoFiles(world, '团建合影.jpg'),
    range: 全公司,
    praised: [林晓峰, 陈静, 王磊, 赵敏, 孙浩然, 郑丽, 冯雪, Alex],
    replies: [{ by: Alex, text: '下次去海边吧。', praised: [赵敏, 孙浩然] }],
  })
}

export function seedBallots({ company, ballots, options, talk }: Ballots) {
  const { time, world } = company
  type Seed = Partial<Ballot> & Pick<Ballot, 'title' | 'remarks' | 'endtime'> & Echo
  // Votes are given as option text with the ids of its voters, and the options are stored in that
  // order. Unless own says otherwise, the whole company votes for one option and voters see the
  // result. Nobody checks that a person stays within most or belongs to the voters, so the lists
  // must.
  function ballot(by: number, at: string, votes: Record<string, number[]>, { praised, replies, ...own }: Seed) {
    const added = ballots.add({
      ...freshPost(),
      ...{ createpersonid: by, createddatetime: at, files: '', most: 1, secret: false },
      ...{ voters: 全公司, range: rangeOf(), resultType: '投票人可见', resultRange: rangeOf() },
      ...own,
    })
    for (const [option, voters] of Object.entries(votes)) options.add({ ballotid: added.id, option, voters })
    echo(talk, added, { praised, replies })
  }

  // Seven votes split 4, 2, 1 and 0, shown as 57, 29, 14 and 0 percent; the last option shows how
  // one without votes looks.
  ballot(
    林晓峰,
    time(-1, '15:00'),
    { 千岛湖两日游: [林晓峰, 王磊, 赵敏, 郑丽], 莫干山徒步: [孙浩然, 吴国栋], 象山海边: [Alex], 市内聚餐: [] },
    {
      title: '下次团建去哪里？',
      remarks: '下次团建安排在下个月的周末，费用由公司承担，可以带家属。有别的想法请在下面回复。',
      endtime: time(6, '15:00'),
      praised: [赵敏, 郑丽, Alex],
      replies: [
        { by: 赵敏, text: '千岛湖可以骑行，强烈推荐！', praised: [林晓峰, 郑丽] },
        { by: 孙浩然, text: '@林晓峰 两天的话能不能周五下午就出发？' },
        { by: 林晓峰, text: '可以，手上的事安排好就行。', to: 1, praised: [孙浩然] },
      ],
    },
  )
  // Two people stand in two options each, which is as many as most allows.
  ballot(
    冯雪,
    time(-2, '10:30'),
    { 商务谈判: [王磊, 赵敏], 表格与数据分析: [陈静, 赵敏, 郑丽], 新品知识: [王磊, 周雨桐], 时间管理: [欧阳慧] },
    {
      title: '下季度想参加哪些培训？',
      remarks: '人事行政部将按得票安排两场内部培训，每人最多选两项。',
      most: 2,
      endtime: time(5, '10:30'),
      followers: [林晓峰],
      praised: [林晓峰],
    },
  )
  // Already closed. Only the sales department could vote, but the custom result range also lets
  // one person outside it see the outcome.
  ballot(
    王磊,
    time(-4, '11:00'),
    { 端架陈列: [赵敏, 孙浩然], 试写台: [周雨桐], 堆头促销: [] },
    {
      title: '新品主推哪种陈列？',
      remarks: '三种方案见图片，选出最容易说服门店的一种。',
      files: demoFiles(world, '新品陈列-端架.jpg', '新品陈列-试写台.jpg', '新品陈列-堆头.jpg'),
      voters: 销售部,
      range: rangeOf([林晓峰]),
      resultType: '自定义范围',
      resultRange: salesAndBoss,
      endtime: time(-2, '11:00'),
    },
  )
  // Closed and secret, with the result for its author alone, who sees counts but no voters.
  ballot(
    冯雪,
    time(-12, '09:30'),
    { 赵敏: [林晓峰, 王磊, 孙浩然, 陈静], 郑丽: [吴国栋, 冯雪, 褚建国], 周雨桐: [Alex] },
    {
      title: '季度优秀员工评选',
      remarks: '候选人由各部门推荐。本次为匿名投票，结果在全员会上公布。',
      secret: true,
      resultType: '仅发出人可见',
      endtime: time(-5, '09:30'),
    },
  )
}
