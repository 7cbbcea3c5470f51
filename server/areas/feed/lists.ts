/*
 * Answers the lists of the feed and gathers a person's messages. A list starts from listed, which
 * keeps what the caller may see, is narrowed by a test on each item, cut to a page and only then
 * turned into full rows by shown. The numeric filters work by position: relations and progress
 * each answer an array of conditions for one item, and the number sent by the caller picks one of
 * them. The lists of replies and praise come from talk and are paged here.
 */
import { refuseIf } from '../../frame/checks'
import { paged, type Area, type Ask, type Message, type Person } from '../../frame/company'
import {
  asksReceipt,
  awaits,
  isWork,
  kindNames,
  mayComment,
  messageCode,
  messageCodes,
  partOf,
  stateOf,
  states,
  summaryOf,
  type Feed,
  type Item,
  type Modular,
} from './items'
import { passesFilter } from './talk'

/** The feed itself, the lists of one kind, and what concerns the caller. */
export function lists({ company, talk, shown, listed }: Feed): Pick<Area, 'routes' | 'messages'> {
  // The test runs on plain items before the page is cut, so the total counts every match while
  // shown does its work for the rows of the page alone.
  const page = (ask: Ask, wanted: (item: Item) => unknown) => {
    const { rows, total } = paged(listed(ask.me).filter(wanted), ask)
    return { rows: rows.map((item) => shown(item, ask.me)), total }
  }

  /** Whether the item is among those of each `searchtype`. */
  function relations(item: Item, { me }: Ask) {
    // Schedules have positions 0 to 2: everything, still to come, and past or just now. A higher
    // searchtype finds undefined and so no schedules.
    if (item.modular === 'schedules') return [true, item.time > company.time(), item.time <= company.time()]
    const own = item.createpersonid === me.id
    return [true, own, item.modular === 'task' ? partOf(item, me) : !own, awaits(item, me), mayComment(item, me)]
  }
  /** The same for each `exestate`. */
  function progress(item: Item, { me }: Ask) {
    if (isWork(item)) {
      const state = stateOf(item)
      // Scored directives count as finished here, since scoring comes after the work is done.
      return [
        true,
        state === states.running,
        [states.finished, states.scored].includes(state),
        state === states.cancelled,
      ]
    }
    const own = partOf(item, me)
    // Somebody who was asked sees his own progress, anybody else that of the whole group. If one
    // of three receipts is in, the author finds the item under 1, and the person who gave it finds
    // it under 2.
    const asked = own ? [own] : item.executors
    // The length is checked because every() is true for an empty list, which would show items that
    // ask nothing of anybody as finished.
    return [true, asked.some(({ isfinish }) => !isfinish), asked.length && asked.every(({ isfinish }) => isfinish)]
  }
  /** Given, asked for, and still to be given. */
  const receipts = (item: Item, { me }: Ask) => [
    partOf(item, me)?.isfinish,
    item.createpersonid === me.id && item.executors.some(({ isfinish }) => isfinish),
    awaits(item, me),
  ]

  function list(ask: Ask) {
    const [modular, searchtype] = [ask.text('modular'), ask.int('searchtype')]
    // This is no kind of item, so it must be answered before the check against kindNames would
    // refuse it.
    if (modular === 'myreceipt') return page(ask, (item) => asksReceipt(item) && receipts(item, ask)[searchtype])
    refuseIf([modular && !(modular in kindNames), '类型不正确'])
    // Without a kind no single right is demanded; listed has already left out the kinds that the
    // caller may not view.
    if (modular) ask.need(`办公协同.${kindNames[modular as Modular]}.查看`)
    // a list of what waits for the caller has no further states
    const exestate = searchtype < 3 ? ask.int('exestate') : 0
    // The cheap kind test comes first. A searchtype or exestate beyond its array gives undefined,
    // which leaves the item out.
    return page(
      ask,
      (item) =>
        (!modular || item.modular === modular) &&
        relations(item, ask)[searchtype] &&
        progress(item, ask)[exestate] &&
        passesFilter(ask, item, item.title, item.summary, item.plan),
    )
  }
  const replies = (ask: Ask, which: Parameters<typeof talk.repliesOf>[1]) =>
    talk.repliesOf(ask.me, which).map(({ reply, about }) => ({ ...reply, officeauto: about }))

  /** The items that reached somebody, and the replies to what he has written. */
  const messages = (me: Person): Message[] => [
    ...listed(me).map((item) => ({
      ...{ type: messageCode(item), relationid: item.id, remarks: `发布了${summaryOf(item)}` },
      ...{ createpersonid: item.createpersonid, time: item.createddatetime },
    })),
    ...talk.repliesOf(me, 'received').map(({ reply, about }) => ({
      ...{ type: messageCodes.reply, relationid: about.id, remarks: `回复了${about.typename}：${reply.remarks}` },
      ...{ createpersonid: reply.createpersonid, time: reply.createddatetime },
    })),
  ]

  // Shared by all callers, so successive greetings move on through the items.
  let turn = 0
  return {
    messages,
    routes: {
      /** Something new for whoever has just signed in to the demo: a colleague points to what he has published. */
      'CALL oa/Greet': ({ me }) => {
        const published = listed(me).filter(({ createpersonid }) => createpersonid !== me.id)
        if (!company.demo || !published.length) return
        // The remainder keeps the counter inside the list, whatever its length for this person:
        // with three items the picks run 0, 1, 2, 0.
        const item = published[turn++ % published.length]
        // Dated now, so the sendDue that follows sends it at once; `by` makes the colleague its
        // sender.
        item.reminders.push({ time: company.time(), staff: [me.id], by: item.createpersonid })
        talk.sendDue()
      },
      'POST oa/list': list,
      'POST oa/mycollection': (ask) => page(ask, ({ collectors }) => collectors.has(ask.me.id)),
      'POST oa/myfollow': (ask) => page(ask, ({ followers }) => followers.includes(ask.me.id)),
      'POST oa/myat'(ask) {
        // 0 asks for the items that mention the caller, any other value for the replies that do.
        if (!ask.int('searchtype')) return page(ask, (item) => talk.mentions(item, ask.me))
        const rows = replies(ask, 'mentioning').map((row) => {
          const { createpersonname, typename } = row.officeauto
          return { ...row, typename, title: `在${createpersonname}的${typename}中提到了我` }
        })
        return paged(rows, ask)
      },
      'POST oa/myreply': (ask) => paged(replies(ask, ask.int('searchtype') ? 'sent' : 'received'), ask),
      'POST oa/mypraise': (ask) =>
        paged(
          talk.praisesOf(ask).map(({ postid, ...row }) => ({ ...row, officeautoid: postid })),
          ask,
        ),
    },
  }
}
