/*
 * Carries the conversation around a post for the feed and the ballots alike. The caller supplies
 * the table of posts, the audience and the naming, while the replies live in a table made here.
 * Access runs through sees and find, and a reply is reached by way of its post, so it is as
 * visible as that post. Messages leave through send; tell puts a filter before it that spares the
 * person acting. Reminders wait on the post until sendDue takes them off and sends them.
 */
import dayjs from 'dayjs'
import { refuseIf } from '../../frame/checks'
import { holds, Refusal, type Ask, type Company, type Person, type Row, type Table } from '../../frame/company'
import type { Range, Ranges } from '../../frame/ranges'
import { newestFirst, storedFiles, within } from '../../frame/records'

/**
 * praise() keeps at most one of these per person on a text.
 */
interface Praise {
  staffid: number
  time: string
}
export interface Written extends Row {
  createpersonid: number
  createddatetime: string
  remarks: string
  /** Of a report. */
  summary?: string
  plan?: string
  files: string
  praises: Praise[]
}
interface Reminder {
  /**
   * Compared as text with company.time(), so it must have the same year-first form down to the
   * minute.
   */
  time: string
  staff: number[]
  /** Who has set it. Absent where it came with the post, for its deadline or its time. */
  by?: number
}
/** What colleagues talk about: an item of the feed, or a ballot. */
export interface Post extends Written {
  followers: number[]
  /** Those who were mentioned in it or in a reply. They may read it, whomever it was sent to. */
  invited: number[]
  reminders: Reminder[]
}
export interface PostReply extends Written {
  postid: number
  /** The reply that it answers; 0 for the post itself. */
  coverid: number
  /**
   * A deleted reply stays in the table, because others may answer it and still need its author.
   */
  isdelete: boolean
}
export const freshPost = (): Pick<Post, 'praises' | 'followers' | 'invited' | 'reminders'> => ({
  praises: [],
  followers: [],
  invited: [],
  reminders: [],
})

/** The keyword and the creation days of a list's filter. */
export const passesFilter = (ask: Ask, post: Post, ...texts: string[]) =>
  holds(ask.text('Key'), post.remarks, ...texts) &&
  within(post.createddatetime, ask.text('CreatedDateTime1'), ask.text('CreatedDateTime2')) &&
  [0, post.createpersonid].includes(ask.int('CreateId'))

/**
 * These names are also the keys by which a messageType function may look up its code.
 */
type Event = 'reply' | 'praise' | 'mention' | 'reminder'

export type Talk<P extends Post> = ReturnType<typeof makeTalk<P>>
/** Replies, praise, mentions, follows and reminders, which are the same for the feed and for ballots. */
export function makeTalk<P extends Post>(
  company: Company,
  ranges: Ranges,
  {
    posts,
    audience,
    nameOf,
    messageType,
  }: {
    posts: Table<P>
    /** Whom it was sent to. */
    audience: (post: P) => Range
    /** "任务", "投票" */
    nameOf: (post: P) => string
    /** The kind of message that tells of it; none for what isn't told. */
    messageType: (event: Event, post: P) => number | undefined
  },
) {
  // Each call of makeTalk has its own table, so a reply's id is valid only within the feed or
  // within the ballots.
  const replies = company.table<PostReply>()
  /** Where somebody is mentioned. */
  const passageOn = ({ name }: Person, { remarks, summary = '', plan = '' }: Written) =>
    [summary, plan, remarks].find((passage) => passage.includes(`@${name}`))
  const mentions = (text: Written, me: Person) => !!passageOn(me, text)
  const mentioned = (text: Written) => company.people.rows.filter((one) => mentions(text, one))
  // The audience is worked out at each check, so a change to a post's range or executors takes
  // effect at once.
  const sees = (post: P, me: Person) =>
    post.createpersonid === me.id || post.invited.includes(me.id) || ranges.has(audience(post), me.id)
  const faceOf = (staff: number) => company.people.get(staff).face ?? ''
  const person = (id: number) => ({ id, name: company.nameOf(id), face: faceOf(id) })
  const praisers = ({ praises }: Written) => praises.map(({ staffid }) => staffid)

  // No type means that nothing is sent. The Set gives one message to somebody who is concerned
  // twice, for example as author and as follower.
  function send(from: Person, staff: number[], type: number | undefined, post: P, remarks: string) {
    if (type)
      company.call(from, 'CALL Remind/Send', { type, relationid: post.id, remarks, staffid: [...new Set(staff)] })
  }
  /** People are not told of their own doings. */
  const tell = (from: Person, staff: number[], type: number | undefined, post: P, remarks: string) =>
    send(
      from,
      staff.filter((id) => id !== from.id),
      type,
      post,
      remarks,
    )
  // Mentioning somebody also lets him read the post, which he needs to open the message. The
  // message quotes the passage that names him. Repeated mentions may list him twice in `invited`,
  // which does no harm to the test in sees.
  function invite(me: Person, post: P, text: Written) {
    for (const person of mentioned(text)) {
      post.invited.push(person.id)
      tell(me, [person.id], messageType('mention', post), post, `提到了您：${passageOn(person, text)}`)
    }
  }
  // A post that doesn't exist and one outside the person's reach are refused with different
  // messages.
  function find(me: Person, id: number) {
    const post = posts.rows.find((row) => row.id === id)
    if (!post) throw new Refusal('该内容不存在或已被删除')
    if (!sees(post, me)) throw new Refusal('您不在该内容的发送范围内')
    return post
  }
  // Going through find applies the post's own check, so losing sight of a post also closes its
  // replies.
  function findReply(me: Person, id: number) {
    const reply = replies.get(id)
    refuseIf([reply.isdelete, '该回复已被删除'])
    return { reply, post: find(me, reply.postid) }
  }
  // The fields that posts and replies have in common; both are Written, so one function serves
  // them.
  const head = (text: Written, me: Person) => ({
    id: text.id,
    createpersonid: text.createpersonid,
    createpersonname: company.nameOf(text.createpersonid),
    face: faceOf(text.createpersonid),
    createddatetime: text.createddatetime,
    files: storedFiles(company, text.files),
    praisecount: text.praises.length,
    praisestaffid: praisers(text).join(','),
    currentstaffid: me.id,
  })
  const coverOf = ({ coverid }: PostReply) => replies.rows.find(({ id }) => id === coverid)
  // The stored remarks survive deletion, so anything that shows a reply should take its text from
  // here.
  const textOf = ({ isdelete, remarks }: PostReply) => (isdelete ? '该回复已被删除' : remarks)
  function shownReply(reply: PostReply, me: Person) {
    const cover = coverOf(reply)
    return {
      ...head(reply, me),
      remarks: textOf(reply),
      isdelete: reply.isdelete,
      allowdelete: reply.createpersonid === me.id,
      praisecur: praisers(reply).includes(me.id),
      coverreplypersonid: cover?.createpersonid ?? 0,
      coverreplypersonname: company.nameOf(cover?.createpersonid ?? 0),
    }
  }
  // Praising twice changes nothing and tells nobody again, and taking praise back is silent.
  // `text` is either the post itself or one of its replies, and that identity decides the wording.
  // The answer carries the new count and people, so the caller needn't load the post again.
  function praise(me: Person, post: P, text: Written, on: boolean) {
    const had = praisers(text).includes(me.id)
    if (!on) text.praises = text.praises.filter(({ staffid }) => staffid !== me.id)
    if (on && !had) {
      text.praises.push({ staffid: me.id, time: company.time() })
      const what = text === post ? nameOf(post) : '回复'
      tell(me, [text.createpersonid], messageType('praise', post), post, `赞了您的${what}`)
    }
    return {
      count: text.praises.length,
      praisestaffid: praisers(text).join(','),
      praisearr: praisers(text).map(person),
    }
  }
  function sendDue() {
    const now = company.time()
    for (const post of posts.rows) {
      // A reminder for this very minute counts as due. The two filters split the list without
      // overlap, and the due ones leave the post before they are sent, so each goes out once.
      const due = post.reminders.filter(({ time }) => time <= now)
      post.reminders = post.reminders.filter(({ time }) => time > now)
      for (const { by = post.createpersonid, staff } of due) {
        const text = `提醒您查看${nameOf(post)}：${post.remarks}`
        // Uses send and not tell, because people may remind themselves. Without a `by`, the post's
        // author is the sender.
        send(company.people.get(by), staff, messageType('reminder', post), post, text)
      }
    }
  }
  const visible = (me: Person) => newestFirst(posts.rows.filter((post) => sees(post, me)))

  return {
    replies,
    head,
    person,
    praisers,
    mentions,
    mentioned,
    find,
    visible,
    tell,
    invite,
    sendDue,
    // The earliest reminder that includes this person, or empty text if there is none. Sorting as
    // text works because the times are written year first.
    nextReminder: (post: P, me: Person) =>
      post.reminders
        .filter(({ staff }) => staff.includes(me.id))
        .map(({ time }) => time)
        .sort()[0] ?? '',
    repliesTo: (ask: Ask) => {
      const post = find(ask.me, ask.int('id'))
      return replies.rows.filter(({ postid }) => postid === post.id).map((reply) => shownReply(reply, ask.me))
    },
    // Expects a post that the caller has already looked up for this person. Only the reply being
    // answered is looked up here.
    reply(ask: Ask, post: P, { remarks, files }: Pick<Written, 'remarks' | 'files'>) {
      // An attachment alone is enough; the message then says [附件] in place of the text.
      refuseIf([!remarks.trim() && !files, '请填写回复内容'])
      const cover = ask.int('ReplyId') ? findReply(ask.me, ask.int('ReplyId')).reply : undefined
      // The answered reply must belong to the same post, or coverid would point into another
      // conversation.
      refuseIf([cover && cover.postid !== post.id, '参数错误'])
      const reply = replies.add({
        postid: post.id,
        coverid: cover?.id ?? 0,
        createpersonid: ask.me.id,
        createddatetime: company.time(),
        remarks,
        files,
        praises: [],
        isdelete: false,
      })
      // Duplicates and the writer himself may stand in this list, as tell and send remove them. If
      // 3 wrote the post and answers a reply by 5, with 5 and 7 following, the message goes to 5
      // and 7.
      const concerned = [post.createpersonid, (cover ?? post).createpersonid, ...post.followers]
      tell(ask.me, concerned, messageType('reply', post), post, `回复了${nameOf(post)}：${remarks || '[附件]'}`)
      invite(ask.me, post, reply)
    },
    deleteReply(me: Person, id: number) {
      const { reply } = findReply(me, id)
      refuseIf([reply.createpersonid !== me.id, '只能删除自己的回复'])
      // Marks the reply and drops its files and praise, so it no longer counts in praisesOf. The
      // row itself stays for the replies that refer to it.
      Object.assign(reply, { isdelete: true, files: '', praises: [] })
    },
    praisePost(ask: Ask) {
      const post = find(ask.me, ask.int('id'))
      return praise(ask.me, post, post, ask.flag('Praise'))
    },
    praiseReply(ask: Ask) {
      const { reply, post } = findReply(ask.me, ask.int('id'))
      return praise(ask.me, post, reply, ask.flag('Praise'))
    },
    /** Answers who follows it now. */
    follow(ask: Ask, key: string) {
      const post = find(ask.me, ask.int('id'))
      // Taking the person out before adding him keeps him in the list once, however often he
      // follows.
      post.followers = post.followers.filter((id) => id !== ask.me.id).concat(ask.flag(key) ? ask.me.id : [])
      return post.followers.join(',')
    },
    /** Who can be reminded of it. */
    readers(ask: Ask) {
      const post = find(ask.me, ask.int('id'))
      return company.people.rows
        .filter((one) => sees(post, one))
        .map(({ id, name, departmentid }) => ({ id, name, department: company.departments.get(departmentid).name }))
    },
    remind(ask: Ask) {
      const post = find(ask.me, ask.int('id'))
      const inHours = (hours: number) => dayjs(company.world.now()).add(hours, 'hour').format('YYYY-MM-DD HH:mm')
      // The position is the `type` sent: 0 is the date given by the user, 1 to 3 are hours from
      // now, 4 and 5 are fixed times on the next day. At 14:20, type 2 gives 17:20.
      const times = [
        ask.text('date'),
        inHours(1),
        inHours(3),
        inHours(5),
        company.time(1, '09:00'),
        company.time(1, '17:00'),
      ]
      const time = times[ask.int('type')]
      const staff = ask.ids('StaffIds')
      // A type beyond the list gives undefined and is refused like an unreadable date. One
      // colleague who can't see the post is enough to refuse the whole request.
      refuseIf(
        [!time || !dayjs(time).isValid(), '请选择提醒时间'],
        [staff.some((id) => !sees(post, company.people.get(id))), '只能提醒发送范围内的同事'],
      )
      // Naming nobody means reminding oneself. `by` marks it as set by hand, so settling a task's
      // deadline leaves it in place.
      post.reminders.push({ time, staff: staff.length ? staff : [ask.me.id], by: ask.me.id })
      // A date that has already come is sent at once instead of waiting for the next round.
      sendDue()
    },
    /** The replies that concern somebody, each with its post. */
    repliesOf(me: Person, which: 'received' | 'sent' | 'mentioning') {
      // Replies under posts that the person can't see find no entry here and drop out, even his
      // own.
      const seen = new Map(visible(me).map((post) => [post.id, post]))
      return newestFirst(replies.rows).flatMap((reply) => {
        const [post, cover] = [seen.get(reply.postid), coverOf(reply)]
        // Received means written by somebody else, under his post or in answer to his reply.
        // Deleted replies still count as sent or received and show the placeholder, but not as
        // mentions, since that search would read the kept remarks.
        const concerns = post && {
          sent: reply.createpersonid === me.id,
          received: reply.createpersonid !== me.id && [post.createpersonid, cover?.createpersonid].includes(me.id),
          mentioning: !reply.isdelete && mentions(reply, me),
        }
        if (!concerns?.[which]) return []
        const coverreply = {
          createpersonid: cover?.createpersonid ?? 0,
          remarks: cover ? textOf(cover) : '',
          isdelete: !!cover?.isdelete,
        }
        const { id, createpersonid, createpersonname } = head(post!, me)
        const about = { id, createpersonid, createpersonname, typename: nameOf(post!), remarks: post!.remarks }
        return { reply: { ...shownReply(reply, me), coverreply }, about }
      })
    },
    /** The praise that somebody has received (`searchtype` 0) or given (1). */
    praisesOf(ask: Ask) {
      // One row for each praise on each visible post and its replies. createpersonid is who
      // praised, coverpraisepersonid whose text it was, and createddatetime the moment of the
      // praise.
      const all = visible(ask.me).flatMap((post) =>
        [post, ...replies.rows.filter(({ postid }) => postid === post.id)].flatMap((text) =>
          text.praises.map(({ staffid, time }) => ({
            postid: post.id,
            createpersonid: staffid,
            createpersonname: company.nameOf(staffid),
            createddatetime: time,
            currentstaffid: ask.me.id,
            coverpraisepersonid: text.createpersonid,
            coverpraisepersonname: company.nameOf(text.createpersonid),
            typename: text === post ? nameOf(post) : '回复',
            remarks: text.remarks,
          })),
        ),
      )
      // Received and given praise come from the same rows; just the column compared with the
      // caller differs.
      const whose = ask.int('searchtype') ? 'createpersonid' : 'coverpraisepersonid'
      return newestFirst(all.filter((row) => row[whose] === ask.me.id))
    },
  }
}
