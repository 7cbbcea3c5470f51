/*
 * Keeps the owner, the participants and the followers of a record, with one set of routes built
 * for whichever kind of record is passed in. Reading goes through `seen`; changes to the
 * participants or the owner ask for a right first and leave a line in the log. A change of owner
 * also sends the new owner a message, and `handedTo` rebuilds such messages from the log, so both
 * depend on the same comment and wording.
 */
import type { Team } from '../../data/customers'
import { askedIds, refuseIf } from '../../frame/checks'
import type { Ask, Message, Person } from '../../frame/company'
import type { Named } from '../../frame/master'
import { staffWith, type Records } from './records'
import type { Tables } from './tables'

/** By the kind of record, the code of the message that tells its new owner. */
const handedOver = { 1: 205, 2: 0, 3: 206, 4: 208, 5: 207 }

/**
 * Written to the log by `changeOwner` and searched for by `handedTo`; lines logged under another
 * wording would no longer be found.
 */
const handover = '转移负责人'
const handoverText = (noun: string, { name }: Named) => `把${noun}“${name}”转移给了您`

/** The records of a kind that others have handed to that person, as their logs tell it. */
export const handedTo = <R extends Named & Team>(crm: Tables, me: Person, { table, noun, moduleid }: Records<R>) =>
  crm.changes.rows
    .filter((change) => change.moduleid === moduleid && change.comment === handover && change.currentvalue === me.name)
    .map(({ relationid, createpersonid, createddatetime: time }): Message => {
      // The log line holds the record's id, so the message shows the name the record has now.
      const remarks = handoverText(noun, table.get(relationid))
      return { type: handedOver[moduleid], relationid, remarks, createpersonid, time }
    })

/** The owner, the participants and the followers of the records under `crm/<word>`. */
export function teamRoutes<R extends Named & Team>(crm: Tables, word: string, kind: Records<R>) {
  const { company } = crm
  const { table, noun, right, moduleid, seen } = kind
  const people = (ids: number[]) => ids.map((id) => ({ id, name: company.nameOf(id) }))
  const followed = (ask: Ask) => seen(ask, moduleid === 1 ? 'customerId' : 'Id')
  const staffOf = (ask: Ask) => company.people.get(ask.int('staffId'))
  const without = (ids: number[], id: number) => ids.filter((other) => other !== id)
  // Serves both as the list to choose from and as the check in `partake`, so the two can't
  // disagree.
  const outsiders = ({ belongerid, participants }: Team) =>
    staffWith(company, '客户关系').filter(({ id }) => id !== belongerid && !participants.includes(id))

  function partake(ask: Ask, joins: boolean) {
    ask.need(`${right}.编辑`)
    const row = table.get(ask.int(`${word}Id`))
    const { id, name } = staffOf(ask)
    refuseIf([joins && !outsiders(row).some((person) => person.id === id), '该员工不能添加为参与人'])
    // Taking the id out before adding it keeps it from standing twice: with [3, 5], 7 joining
    // gives [3, 5, 7] and 5 leaving gives [3].
    row.participants = [...without(row.participants, id), ...(joins ? [id] : [])]
    const comment = joins ? '添加参与人' : '移除参与人'
    // The name goes in as the new value on joining and as the old value on leaving.
    crm.note(ask.me, moduleid, row.id, {
      ...{ comment, columnname: '参与人', text: `${comment}：${name}` },
      [joins ? 'currentvalue' : 'originalvalue']: name,
    })
  }
  /** The former owner stays in the team. */
  function changeOwner(ask: Ask) {
    ask.need(`${right}.转移${noun}给他人`)
    const { id } = staffOf(ask)
    // The records are opened before the first one changes, so if opening one throws, none has
    // changed hands.
    for (const row of askedIds(ask, 'Ids').map(kind.open)) {
      // With participants [3, 5] and owner 2, handing over to 5 leaves [3, 2]. The filter drops
      // the 0 of a record that had no owner.
      const participants = without([...row.participants, row.belongerid], id).filter(Boolean)
      const how = { comment: handover, inFeed: true }
      kind.change(ask.me, row, () => Object.assign(row, { belongerid: id, participants }), how)
      // Whoever takes a record over personally needs no message about it.
      if (id === ask.me.id) continue
      const remarks = handoverText(noun, row)
      company.call(ask.me, 'CALL Remind/Send', { type: handedOver[moduleid], relationid: row.id, staffid: id, remarks })
    }
  }

  const path = `crm/${word}/Participant`
  return {
    [`POST ${path}/List`]: (ask: Ask) => {
      const { belongerid, participants, followers } = seen(ask)
      // The order of the keys is the order of the answer: owner, participants, followers.
      const groups = { 负责人: belongerid ? [belongerid] : [], 参与者: participants, 关注人: followers }
      return Object.entries(groups).flatMap(([identity, ids]) =>
        people(ids).map((person) => ({ ...person, identity, allowcancel: identity === '参与者' })),
      )
    },
    [`GET ${path}/AllowPartake`]: (ask: Ask) => outsiders(seen(ask)),
    [`GET ${path}/Partake`]: (ask: Ask) => partake(ask, true),
    [`GET ${path}/CancelPartake`]: (ask: Ask) => partake(ask, false),
    [`GET ${path}/Follow`]: (ask: Ask) => {
      const row = followed(ask)
      row.followers = [...without(row.followers, ask.me.id), ask.me.id]
    },
    [`GET ${path}/CancelFollow`]: (ask: Ask) => {
      const row = followed(ask)
      // Compares the person objects themselves, so it counts on `people.get` returning the very
      // object that `ask.me` is.
      refuseIf([staffOf(ask) !== ask.me, '只能取消自己的关注'])
      row.followers = without(row.followers, ask.me.id)
    },
    [`GET ${path}/checkPartake`]: (ask: Ask) => seen(ask).participants.length > 0,
    [`GET ${path}/AllPartake`]: (ask: Ask) => people(seen(ask).participants),
    /** An opportunity's form asks it of the customer, too. */
    [`GET ${path}/PartakeStaff`]: (ask: Ask) => {
      ask.need('客户关系')
      const { belongerid, participants } = table.get(ask.int('Id'))
      return people([belongerid, ...participants].filter(Boolean))
    },
    [`GET ${path}/ChangeBelonger`]: changeOwner,
  }
}
