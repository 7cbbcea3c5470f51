import dayjs from 'dayjs'
import { seedCustomers, type Contact, type Customer } from '../data/customers'
import { seedPeople } from '../data/demo'
import type { Goods, GoodsType, GoodsUse, Warehouse } from '../data/goods'
import { seedGoods } from '../data/goodsDemo'
import { seedMoney, type Account, type Subject, type Supplier } from '../data/money'
import { holdsRight, idsOf } from '../data/permissions'
import type { Book, Facts } from './facts'
import type { Lookups } from './lookups'
import { findRoute, fold } from './routing'

export interface Row {
  id: number
}
export interface Table<R extends Row> {
  rows: R[]
  add(row: Omit<R, 'id'>): R
  /** The row with this id. Refuses the call if there is none. */
  get(id: number): R
  remove(ids: number[]): void
}
export interface Person extends Row {
  name: string
  number: string
  /** The account, which may belong to several companies. */
  userid: number
  mobile: string
  email: string
  sex: '男' | '女'
  departmentid: number
  position: string
  isadmin: boolean
  /** What the person may do: modules, functions or single operations. */
  rights: string[]
  face?: string
  workingtel?: string
}
export interface Department extends Row {
  pid: number
  name: string
}
export interface Ask {
  me: Person
  /**
   * The query and the body together, with their keys in lower case. Of two keys that differ only in case, the later one
   * counts.
   */
  sent: Record<string, unknown>
  /** A body that isn't JSON. */
  raw: Buffer
  headers: Record<string, string | string[] | undefined>
  /** The part of the path that the "*" of the route stands for. */
  rest: string
  /** These four read a field of `sent`. The case of the key doesn't matter. */
  int(key: string): number
  text(key: string): string
  flag(key: string): boolean
  ids(key: string): number[]
  /** Refuses the call if the user lacks the right. One of several is enough, joined by "|". */
  need(right: string): void
}
type Handle = (ask: Ask) => unknown
export type Shared = 'accounts' | 'subjects' | 'suppliers' | 'customers'
/** What tells somebody of a record. */
export interface Message {
  /** The code of its kind. */
  type: number
  relationid: number
  remarks: string
  createpersonid: number
  time: string
}
export interface Area {
  /** "POST psi/Sales/list": method, and path below /api/, without regard to case. */
  routes: Record<string, Handle>
  /** Answered without a session. "GET /upload/*" lies outside /api/. */
  open?: Record<string, Handle>
  lookups?: Lookups
  facts?: { [K in keyof Facts]?: () => Facts[K][] }
  /** The ids of shared records that the area's documents use. These records can't be deleted. */
  uses?: () => Partial<Record<Shared, number[]>>
  /** The messages that a person has when the demo starts. */
  messages?: (me: Person) => Message[]
  /** Runs after all areas have been made, for demo rows that need the facts of other areas. */
  ready?: () => void
  /** Does what is due by now. Runs before every answer, and in the demo every few seconds. */
  catchUp?: () => void
}
export type MakeArea = (company: Company) => Area

export class Refusal extends Error {
  constructor(
    readonly reply: string | object,
    readonly status = 503,
  ) {
    super(String(reply))
  }
}
/** The service's own address as the caller sees it, also through a proxy that does the encryption. */
export const originOf = ({ headers }: Ask) =>
  `${headers['x-forwarded-proto'] === 'https' ? 'https' : 'http'}://${headers.host}`

/** An answer that isn't JSON. */
export class Reply {
  constructor(
    readonly body: Buffer | string,
    readonly type = 'application/octet-stream',
    readonly status = 200,
  ) {}
}

export const paged = <R>(rows: R[], ask: Ask, from = ask.int('offset')) => {
  return { rows: rows.slice(from, from + (ask.int('pagesize') || 15)), total: rows.length }
}
/** Does any of the texts hold what was searched? */
export const holds = (key: string, ...texts: (string | number | undefined)[]) =>
  !key ||
  texts.some((text) =>
    String(text ?? '')
      .toLowerCase()
      .includes(key.toLowerCase()),
  )

export interface User extends Row {
  mobile: string
  email: string
  password: string
}
export interface World {
  /** The accounts, each of which may belong to several companies. */
  users: User[]
  now(): Date
  /** Stored files by their name, as the file host gives them out. */
  files: Map<string, { name: string; type: string; body: Buffer }>
  /** Sends a message to the phones of these people. Gives the number of phones that it has reached. */
  push(company: Company, staff: number[], payload: object): number
}

export type Company = ReturnType<typeof makeCompany>
export function makeCompany(
  world: World,
  { id, name, demo, people: count }: { id: number; name: string; demo?: boolean; people?: number },
) {
  const areas: Area[] = []
  const time = (days = 0, clock?: string) => {
    const at = new Date(world.now())
    at.setDate(at.getDate() + days)
    const two = (part: number) => String(part).padStart(2, '0')
    const day = `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`
    return `${day} ${clock ?? `${two(at.getHours())}:${two(at.getMinutes())}`}`
  }
  function table<R extends Row>(start: Omit<R, 'id'>[] = []): Table<R> {
    const rows: R[] = []
    let last = 0
    const found: Table<R> = {
      rows,
      add(row) {
        const added = { ...row, id: ++last } as R
        rows.push(added)
        return added
      },
      get(id) {
        const row = rows.find((other) => other.id === id)
        if (!row) throw new Refusal('数据不存在')
        return row
      },
      remove(ids) {
        for (const id of ids) rows.splice(rows.indexOf(found.get(id)), 1)
      },
    }
    start.forEach(found.add)
    return found
  }
  const employed = table<Person>()
  /** Those who have left are in no list of colleagues, but their records can still be read. */
  const left: Person[] = []
  const people = {
    ...employed,
    left,
    /** Those who have left, too. */
    everybody: () => [...employed.rows, ...left],
    get: (id: number) => left.find((person) => person.id === id) ?? employed.get(id),
  }
  const company = {
    id,
    name,
    demo: !!demo,
    areas,
    world,
    /** "2026-05-12 09:30", that many days from today. */
    time,
    today: (days = 0) => time(days).slice(0, 10),
    /** A time in the past: that hour of the day, or a minute ago if it would lie in the future. */
    past: (daysAgo: number, clock: string) =>
      [time(-daysAgo, clock), dayjs(world.now()).subtract(1, 'minute').format('YYYY-MM-DD HH:mm')].sort()[0],
    table,
    people,
    departments: table<Department>(),
    customers: table<Customer>(),
    contacts: table<Contact>(),
    suppliers: table<Supplier>(),
    accounts: table<Account>(),
    subjects: table<Subject>(),
    goods: table<Goods>(),
    goodsTypes: table<GoodsType>(),
    warehouses: table<Warehouse>(),
    /** Each area whose records name goods adds a function here. Goods that are used can't be deleted. */
    goodsUses: [] as (() => GoodsUse[])[],
    stockLock: { locked: false },
    nameOf: (staff: number) => people.everybody().find(({ id }) => id === staff)?.name ?? '',
    may: (person: Person, right: string) => holdsRight(person, idsOf(right)[right.split('.').length - 1]),
    /** The facts of a kind, of one book or of all. Those of void documents are left out, unless they are asked for. */
    facts: <K extends keyof Facts>(kind: K, { book, withVoided }: { book?: Book; withVoided?: boolean } = {}) =>
      areas
        .flatMap((area) => (area.facts?.[kind]?.() ?? []) as Facts[K][])
        .filter((fact) => (!book || fact.book === book) && (withVoided || !fact.isvoid)),
    isUsed: (table: Shared, id: number) => areas.some((area) => area.uses?.()[table]?.includes(id)),
    /** The lookup of that name, which one of the areas has declared. */
    lookup<K extends keyof Lookups>(kind: K, name: string | number) {
      const found = areas
        .flatMap(({ lookups }) => Object.entries<unknown>(lookups?.[kind] ?? {}))
        .find(([known]) => known.toLowerCase() === String(name).toLowerCase())
      if (!found) throw new Refusal(`No area declares "${name}" among its ${kind}`, 404)
      return found[1] as NonNullable<Lookups[K]>[string]
    },
    /** Another area's own call, with its checks and effects. */
    call<A>(me: Person, route: string, sent: object = {}): A {
      const found = findRoute(areas, 'routes', route)
      if (!found) throw new Refusal('', 404)
      return found.run(asking(company, me, fold(sent))) as A
    },
    /** To the phones of these people. */
    push: (staff: number[], payload: object) => world.push(company, staff, payload),
  }
  seedPeople(company, count)
  seedCustomers(company)
  seedMoney(company)
  seedGoods(company)
  return company
}

/** Makes what the handler of a route gets. */
export function asking(
  company: Company,
  me: Person,
  sent: Record<string, unknown>,
  more: Partial<Pick<Ask, 'raw' | 'headers' | 'rest'>> = {},
): Ask {
  const value = (key: string) => sent[key.toLowerCase()]
  return {
    me,
    sent,
    raw: Buffer.alloc(0),
    headers: {},
    rest: '',
    ...more,
    int: (key) => Math.trunc(Number(value(key))) || 0,
    text: (key) => String(value(key) ?? ''),
    flag: (key) => value(key) === true || value(key) === 'true' || value(key) === 1,
    ids: (key) =>
      String(value(key) ?? '')
        .split(',')
        .filter(Boolean)
        .map(Number),
    need: (right) => {
      if (!right.split('|').some((one) => company.may(me, one))) throw new Refusal('没有权限')
    },
  }
}
