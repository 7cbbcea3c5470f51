/*
 * Takes uploads, gives stored files out and copies files of the cloud disk to addresses of their
 * own. An upload has two steps: `common/upload` checks the request and issues a ticket, then the
 * form posted to the storage redeems it by its token. A copy is only noted at first and carried
 * out while the client polls for it. All files end up in `world.files` under their key.
 */
import { randomBytes } from 'node:crypto'
import { originOf, Refusal, Reply, type Ask, type Company, type MakeArea, type Person } from '../../frame/company'

/**
 * What was settled when the upload was granted. The later post is checked against it and stored
 * under its key and name.
 */
interface Ticket {
  company: Company
  me: Person
  key: string
  name: string
  size: number
  /** The folder of the cloud disk that the file is for; -1 for none. */
  folder: number
}
/** By the token; the object storage knows nothing else of who uploads. */
const tickets = new Map<string, Ticket>()

/**
 * In megabytes.
 */
const most = 200
/** What a browser may show from this host. Anything else it only saves, so that no stored page runs as the app. */
const shown = /^(image\/(?!svg)|video\/|audio\/|application\/pdf|text\/plain)[\w.+-]*$/
/**
 * Twelve random bytes give 24 hex digits, and only the last extension of the name is kept:
 * "a.tar.gz" ends in ".gz". A name without a short extension gets none.
 */
const keyFor = (name: string) => `upload/${randomBytes(12).toString('hex')}${/\.\w{1,10}$/.exec(name)?.[0] ?? ''}`

async function formOf({ raw, headers }: Ask) {
  const type = String(headers['content-type'])
  try {
    // `Response` does the parsing, for which it needs the original content type with its boundary.
    // The `await` must stay: without it a failed parse would bypass the `catch`.
    return await new Response(new Uint8Array(raw), { headers: { 'content-type': type } }).formData()
  } catch {
    throw new Refusal({ error: 'incomplete form' }, 400)
  }
}

/** The object storage that takes uploads, and the file host that gives stored files out. */
const storage: MakeArea = (company) => {
  const { world } = company
  /** Copies of the cloud disk's files that aren't there yet. */
  const copies = new Map<string, { from: string; name: string; polls: number }>()
  return {
    open: {
      'POST /storage/object': async (ask) => {
        const form = await formOf(ask)
        const ticket = tickets.get(String(form.get('token')))
        const file = form.get('file')
        if (!ticket || ticket.key !== form.get('key')) throw new Refusal({ error: 'bad token' }, 401)
        // A plain text field of that name arrives as a string, not as a `File`.
        if (!(file instanceof File)) throw new Refusal({ error: 'no file' }, 400)
        // The limit is the size announced when the ticket was requested; a smaller file passes.
        if (file.size > ticket.size) throw new Refusal({ error: 'file too large' }, 413)
        const { me, key, name, folder } = ticket
        const type = shown.test(file.type) ? file.type : 'application/octet-stream'
        world.files.set(key, { name, type, body: Buffer.from(await file.arrayBuffer()) })
        // `tickets` is shared by all companies, so the call goes to the company of the ticket, not
        // to the one this area was made for.
        if (folder > 0) ticket.company.call(me, 'PUT CloudStorage/netdisk/file', { dirid: folder, savename: key })
        // Deleted last, so a token works for one successful upload, but a post refused above can
        // be repeated with it.
        tickets.delete(String(form.get('token')))
        return { url: key }
      },
      'GET /upload/*': ({ rest }) => {
        const file = world.files.get(`upload/${rest}`)
        if (!file) throw new Refusal('', 404)
        return new Reply(file.body, file.type)
      },
    },
    routes: {
      'GET common/upload': (ask) => {
        const [name, size, folder] = [ask.text('filename'), ask.int('size'), ask.int('dirid')]
        if (!name) throw new Refusal('文件名不能为空')
        if (size > most * 1024 ** 2) throw new Refusal(`文件不能超过${most}MB`)
        // The right to the folder is checked before a ticket exists, by listing the folder as the
        // person who asks.
        if (folder > 0) {
          const { readwrite } = company.call<{ readwrite: boolean }>(ask.me, 'GET CloudStorage/netdisk/List', {
            id: folder,
          })
          if (!readwrite) throw new Refusal('您没有该文件夹的读写权限')
        }
        // The key becomes part of the file's address, so the permission to upload rests on a
        // separate random token.
        const [uptoken, key] = [randomBytes(24).toString('base64url'), keyFor(name)]
        tickets.set(uptoken, { company, me: ask.me, key, name, size, folder })
        return { host: `${originOf(ask)}/storage/object`, uptoken, key }
      },
      'GET CloudStorage/netdisk/netToWeb': (ask) => {
        const file = company.call<{ name: string; savename: string }>(ask.me, 'GET CloudStorage/netdisk/file', {
          fileid: ask.int('fileid'),
        })
        const path = keyFor(file.name)
        copies.set(path, { from: file.savename, name: file.name, polls: 0 })
        return { name: file.name, path }
      },
      'GET common/Upload/CheckNetToWebFile': (ask) => {
        // Drops whatever stands before "upload/", so a full address and a bare path find the same
        // file.
        const path = ask.text('path').replace(/^.*?(?=upload\/)/, '')
        const copy = copies.get(path)
        // No copy is pending: either it was finished by an earlier poll or the path is unknown.
        if (!copy) return { ok: world.files.has(path) }
        // The first poll raises the count to 1 and is told to wait; the second reaches 2 and makes
        // the copy.
        if (++copy.polls < 2) return { ok: false }
        // Both entries share the same body afterwards, so it must not be changed in place.
        const { type, body } = world.files.get(copy.from)!
        world.files.set(path, { name: copy.name, type, body })
        copies.delete(path)
        return { ok: true }
      },
    },
  }
}
export default storage
