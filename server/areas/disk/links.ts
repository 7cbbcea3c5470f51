/*
 * Keeps external links and serves the page behind them. A link stores only ids, so its content is
 * looked up in the shelf at each use. People manage their own links through the routes, and the
 * right to read is checked when a link is made. Visitors come through door, where key, end date
 * and password decide. Companies of one world put their doors into a shared list, and a visit
 * tries them all.
 */
import { randomBytes } from 'node:crypto'
import {
  paged,
  Refusal,
  Reply,
  type Area,
  type Ask,
  type Company,
  type Person,
  type Row,
  type World,
} from '../../frame/company'
import { nameOfAll, type Items, type Shelf } from './shelf'

interface Share extends Row {
  key: string
  pid: number
  dirids: string
  fileids: string
  endtime: string
  pass: string
  staffid: number
}

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
const page = (markup: string, status?: number) =>
  new Reply(
    `<!doctype html><meta name="viewport" content="width=device-width"><title>网盘分享</title>
    <body style="padding: 20vh 24px; font: 16px/2 sans-serif; text-align: center">${markup}`,
    'text/html; charset=utf-8',
    status,
  )

/** A link doesn't tell its company: each of them is asked. */
const doors = new WeakMap<World, ((ask: Ask) => Reply | undefined)[]>()

/** External links: their making by the company's people, and the page that they lead everybody else to. */
export function makeLinks(company: Company, { folders, files, picked, needToRead, pack }: Shelf): Area {
  const shares = company.table<Share>()
  if (company.demo) {
    const share = { staffid: 1, pid: 0, dirids: '', fileids: '' }
    shares.add({ ...share, key: `Kx82hWq${company.id}`, dirids: '5', endtime: company.today(30), pass: '8866' })
    shares.add({ ...share, key: `p7TdM3b${company.id}`, fileids: '1', endtime: '', pass: '' })
  }

  // Ids are matched as whole entries, so 15 doesn't bring in 1. An empty list splits into one
  // empty text, which fits no id.
  const shared = ({ dirids, fileids }: Share): Items => ({
    dirs: folders.rows.filter(({ id }) => dirids.split(',').includes(String(id))),
    files: files.rows.filter(({ id }) => fileids.split(',').includes(String(id))),
  })
  const shareRow = (share: Share) => ({
    id: share.id,
    key: share.key,
    name: nameOfAll(shared(share)),
    endtime: share.endtime || undefined,
    pass: share.pass,
  })
  /** A link ends with the last of what it led to. */
  const living = () => shares.rows.filter((share) => Object.values(shared(share)).flat().length)
  const ownShares = (me: Person) => living().filter(({ staffid }) => staffid === me.id)
  // Another person's link gets the same refusal as a missing one, because only the person's own
  // are searched.
  const ownShare = (me: Person, id: number) => {
    const share = ownShares(me).find((row) => row.id === id)
    if (!share) throw new Refusal('该外链不存在或已取消')
    return share
  }
  function endTime(ask: Ask) {
    const endtime = ask.text('endtime').slice(0, 10)
    if (endtime && endtime < company.today()) throw new Refusal('有效期不能早于今天')
    return endtime
  }

  function door(ask: Ask) {
    const share = living().find(({ key }) => key === ask.rest)
    // Returning nothing lets another company's door answer for the key, while the password form
    // counts as an answer. A link still works on its end date itself.
    if (!share || (share.endtime && share.endtime < company.today())) return
    const given = new URLSearchParams(ask.raw.toString()).get('pass') ?? ''
    if (share.pass && given !== share.pass)
      return page(
        `<form method="post"><input name="pass" type="password" placeholder="请输入提取密码"> <button>提取</button></form>
        ${given && '密码错误'}`,
      )
    const items = shared(share)
    return page(`<p>${escaped(nameOfAll(items))}</p><a href="${escaped(pack(ask, items))}" download>下载</a>`)
  }
  // visit reads this list at each call, so the doors of companies made later are found as well.
  doors.set(company.world, [...(doors.get(company.world) ?? []), door])
  const visit = (ask: Ask) =>
    doors
      .get(company.world)!
      .map((open) => open(ask))
      .find(Boolean) ?? page('该外链不存在或已过期', 404)

  return {
    open: { 'GET /share/*': visit, 'POST /share/*': visit },
    routes: {
      'GET CloudStorage/netdiskshare/check': (ask) => {
        const items = picked(ask)
        needToRead(ask.me, items)
        // The order of ids doesn't matter: 3,1 and 1,3 both become 1,3.
        const same = (one: string, other: string) => one.split(',').sort().join() === other.split(',').sort().join()
        const share = ownShares(ask.me).find(
          ({ dirids, fileids }) => same(dirids, ask.text('dirids')) && same(fileids, ask.text('fileids')),
        )
        return share ? shareRow(share) : { name: nameOfAll(items) }
      },
      'POST CloudStorage/netdiskshare/create': (ask) => {
        needToRead(ask.me, picked(ask))
        // picked has refused an empty choice, so nameOfAll finds a first item for the row. Six
        // random bytes give a key of 8 characters that can stand in an address as they are.
        return shareRow(
          shares.add({
            key: randomBytes(6).toString('base64url'),
            pid: ask.int('id'),
            dirids: ask.text('dirids'),
            fileids: ask.text('fileids'),
            endtime: endTime(ask),
            pass: ask.text('pass'),
            staffid: ask.me.id,
          }),
        )
      },
      'POST CloudStorage/netdiskshare/edit': (ask) => {
        // Both the ownership and the date check throw before anything is assigned. An empty
        // password removes the old one.
        Object.assign(ownShare(ask.me, ask.int('id')), { endtime: endTime(ask), pass: ask.text('pass') })
      },
      'GET CloudStorage/netdiskshare/delete': (ask) => {
        const ids = ask.ids('id')
        if (!ids.length) throw new Refusal('请选择要取消的外链')
        // The ids are all resolved before the removal, so a single one that isn't the person's own
        // stops the whole call.
        shares.remove(ids.map((id) => ownShare(ask.me, id).id))
      },
      'POST CloudStorage/netdiskshare/list': (ask) => paged(ownShares(ask.me).map(shareRow).reverse(), ask),
    },
  }
}
