import type { Team } from '../../data/customers'
import { askedIds, isKnown, refuseIf } from '../../frame/checks'
import { holds, paged, type Ask, type Company, type Person, type Table } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { masterTable, type Master, type Named } from '../../frame/master'
import { isWithin, newestFirst } from '../../frame/records'
import { lineage } from '../../frame/tree'
import { areAsked } from './fields'
import { modules } from './lookups'
import { isOf, type ModuleId, type Tables } from './tables'

export interface Kind<R extends Named> extends Pick<Master<R>, 'read' | 'rivals' | 'inUse' | 'afterSave'> {
  moduleid: ModuleId
  table: Table<R>
  /** What a record shows beside its own fields: the names of its ids, and what follows from other tables. */
  more(row: R, me: Person): object
  /** The fields of the shown record whose changes are logged, with their labels. */
  logged: Record<string, string>
  /** Why a record takes no more changes. */
  closed?(row: R): string | false
  /** A contact's team is its customer's. */
  team(row: R): Team
  where(row: R, ask: Ask): boolean
  search(row: R): string[]
}

/** Is that person in a department below mine? Everybody is below an administrator. */
export function isBelow(company: Company, me: Person, staff: number) {
  const person = company.people.everybody().find(({ id }) => id === staff)
  if (!person || person === me) return false
  const above = lineage(company.departments, person.departmentid).slice(0, -1)
  return me.isadmin || above.some(({ id }) => id === me.departmentid)
}

/** "我负责的客户", "我下属参与的合同" and their like. */
function inScope(company: Company, ask: Ask, { belongerid, participants }: Team) {
  const scope = ask.text('SearchType')
  const people = scope.includes('参与') ? participants : [belongerid]
  if (scope.startsWith('我下属')) return people.some((id) => isBelow(company, ask.me, id))
  return !scope.startsWith('我') || people.includes(ask.me.id)
}

/** Refuses who may not see that kind of record. Customers are seen in the pool, in bookkeeping and in trade, too. */
export function needView({ company }: Tables, { me }: Ask, moduleid: number) {
  const elsewhere = moduleid === 1 ? ['客户关系.客户公海', '记账.客户', '进销存.客户'] : []
  const rights = [`客户关系.${nameIn(modules, moduleid)}`, ...elsewhere]
  refuseIf([!rights.some((right) => company.may(me, `${right}.查看`)), '没有权限'])
}

/** One of the five kinds of records: master data with a scope, a log, and follow-ups and reminders that go with it. */
export function records<R extends Named>(crm: Tables, kind: Kind<R>) {
  const { company } = crm
  const { moduleid, table } = kind
  const noun = nameIn(modules, moduleid)
  const right = `客户关系.${noun}`

  function shown(row: R, me: Person) {
    const { belongerid, followers } = kind.team(row)
    return {
      ...row,
      belongername: company.nameOf(belongerid),
      isfouse: followers.includes(me.id),
      createpersonname: company.nameOf(row.createpersonid ?? 0),
      updatepersonname: company.nameOf(row.updatepersonid ?? 0),
      updatedatetime: row.updateddatetime ?? '',
      ...kind.more(row, me),
    }
  }
  /** The record that `key` names, for who may see it. */
  function seen(ask: Ask, key = 'Id') {
    needView(crm, ask, moduleid)
    return table.get(ask.int(key))
  }
  /** The record, unless it is closed. */
  function open(id: number) {
    const row = table.get(id)
    const why = kind.closed?.(row)
    refuseIf([why, String(why)])
    return row
  }
  /** Logs each field that `run` changes; with `inFeed`, the change stands in the feed, too. */
  function change(me: Person, row: R, run: () => void, { comment = `编辑${noun}`, inFeed = false } = {}) {
    const before = new Map(Object.entries(shown(row, me)))
    run()
    const after = new Map(Object.entries(shown(row, me)))
    for (const [key, columnname] of Object.entries({ ...kind.logged, belongername: '负责人' })) {
      const [originalvalue, currentvalue] = [String(before.get(key) ?? ''), String(after.get(key) ?? '')]
      if (originalvalue === currentvalue) continue
      const text = inFeed ? `将${columnname}从“${originalvalue || '无'}”改为“${currentvalue || '无'}”` : ''
      crm.note(me, moduleid, row.id, { comment, columnname, originalvalue, currentvalue, text })
    }
    Object.assign(row, { updatepersonid: me.id, updateddatetime: company.time() })
  }
  const noteCreation = (me: Person, { id }: R, text = `新建了${noun}`) =>
    crm.note(me, moduleid, id, { comment: `新建${noun}`, text })
  /** What went with a record that is gone. */
  function forget(id: number) {
    for (const attached of [crm.followUps, crm.reminders, crm.changes])
      attached.remove(attached.rows.filter(isOf(moduleid, id)).map((row) => row.id))
  }

  /** The handlers that write, under the rights and rules of this module or of another. */
  function writing(rules: Partial<Master<R>> = {}) {
    const master = masterTable(company, table, { ...kind, right, noun, ...rules })
    return {
      create(ask: Ask) {
        const answer = master.create(ask)
        noteCreation(ask.me, table.get(answer.id))
        return answer
      },
      edit: (ask: Ask) => change(ask.me, open(ask.int('Id')), () => master.edit(ask)),
      delete(ask: Ask) {
        master.delete('ids')(ask)
        askedIds(ask, 'ids').forEach(forget)
      },
    }
  }

  /** A page of the records that the usual filters and the kind's own let through. */
  function page(ask: Ask, among: R[]) {
    const found = among.filter(
      (row) =>
        holds(ask.text('key'), row.name, ...kind.search(row)) &&
        inScope(company, ask, kind.team(row)) &&
        areAsked(ask, { ...row, ...kind.team(row) }, 'belongerid', 'createpersonid', 'updatepersonid') &&
        isWithin(ask, 'CreatedDateTime', row.createddatetime) &&
        isWithin(ask, 'UpdateDateTime', row.updateddatetime) &&
        kind.where(row, ask),
    )
    const { rows, total } = paged(found, ask)
    return { rows: rows.map((row) => shown(row, ask.me)), total }
  }

  return {
    ...{ moduleid, table, noun, right, shown, seen, open, change, noteCreation, forget, writing, page },
    ...writing(),
    /** Who may see a customer may see what is listed on its detail. */
    list(ask: Ask) {
      ask.need(ask.int('CustomerId') ? '客户关系.客户.查看' : `${right}.查看`)
      return page(ask, newestFirst(table.rows))
    },
    view: (ask: Ask) => shown(seen(ask), ask.me),
    /** The handler that sets `field` to one of the entries, named by its id under `key`. Whoever sees the record may. */
    setState: (key: string, field: string, entries: { id: number }[]) => (ask: Ask) => {
      ask.need(`${right}.查看`)
      const row = open(ask.int('id'))
      refuseIf([!isKnown({ rows: entries }, ask.int(key)), '参数错误'])
      change(ask.me, row, () => Object.assign(row, { [field]: ask.int(key) }), { comment: '修改状态', inFeed: true })
    },
    /** Adds a record that another one has led to. */
    add(me: Person, fields: Omit<R, 'id'>, text?: string) {
      const row = table.add({ ...fields, createpersonid: me.id, createddatetime: company.time() })
      noteCreation(me, row, text)
      return row
    },
  }
}
export type Records<R extends Named> = ReturnType<typeof records<R>>

/** The team of a new record, or the one that it has: an edit never changes it. */
export function teamFrom({ people }: Company, ask: Ask, old?: Team): Team {
  if (old) return { belongerid: old.belongerid, participants: old.participants, followers: old.followers }
  const belongerid = ask.int('BelongerId')
  refuseIf([!isKnown(people, belongerid), '请选择负责人'])
  return { belongerid, participants: [], followers: [] }
}

/** The people who may see the records under that right, as a staff picker wants them. */
export const staffWith = (company: Company, right: string) =>
  company.people.rows.filter((person) => company.may(person, right)).map(({ id, name }) => ({ id, name }))
