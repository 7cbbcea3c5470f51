/*
 * Serves the calls of a company's cloud disk. One shelf of folders and files is made per company
 * and handed to the link and transfer routes, so that they work on the same rows; favourites are
 * kept here, in memory. A typical route finds its items, checks the person's rights on the folders
 * concerned, and then changes rows or builds the answer. Those rights come from the top folder
 * that an item lies in. Before a route runs, the wrapper at the end asks for the disk permission;
 * the pages of external links are passed on without it.
 */
import { holds, paged, Refusal, type Ask, type MakeArea, type Person } from '../../frame/company'
import { seedDisk } from './demo'
import { makeLinks } from './links'
import {
  addressOf,
  extension,
  freeName,
  gone,
  makeShelf,
  reads,
  writes,
  type File,
  type Folder,
  type Member,
} from './shelf'
import { transferRoutes } from './transfer'

/**
 * Numbers within names compare by value, so 第2页 comes before 第10页. The download record sorts its
 * dates with this too.
 */
const order = new Intl.Collator('zh', { numeric: true }).compare
const byName = (one: { name: string }, other: { name: string }) => order(one.name, other.name)

/**
 * The company's cloud disk. Two calls are for other areas: "PUT CloudStorage/netdisk/file" files a stored file
 * (`savename`) in the folder `dirid` and refuses what "GET CloudStorage/netdisk/List" of that folder wouldn't call
 * `readwrite`; "GET CloudStorage/netdisk/file" tells name and `savename` of the file `fileid`.
 */
const disk: MakeArea = (company) => {
  const { world } = company
  const shelf = makeShelf(company)
  const { folders, files, line, inside, below, authority, need, needToRead, picked, stored, sizeOf, pack, made } = shelf
  /** By person: "dir3" or "file3", the latest last. */
  const favourites = new Map<number, Set<string>>()
  if (company.demo) {
    seedDisk(company, shelf)
    favourites.set(1, new Set(['file1', 'dir5', 'file5', 'file18']))
  }
  const links = makeLinks(company, shelf)

  // Hands out the stored set itself, so what callers add or delete lasts.
  const liked = (me: Person) => {
    if (!favourites.has(me.id)) favourites.set(me.id, new Set())
    return favourites.get(me.id)!
  }
  const dirRow = (me: Person, { id, name }: Folder) => ({ id, name, favorite: liked(me).has(`dir${id}`) })
  const fileRow = (me: Person, file: File) => ({
    id: file.id,
    name: file.name,
    ext: extension(file.name),
    size: sizeOf([file]),
    createddatetime: file.createddatetime,
    mimetype: stored(file).type,
    ispic: stored(file).type.startsWith('image/'),
    favorite: liked(me).has(`file${file.id}`),
  })

  function nameFrom(ask: Ask) {
    const name = ask.text('name').trim()
    if (!name) throw new Refusal({ Name: '请输入名称' })
    if ([...name].length > 100) throw new Refusal({ Name: '名称不能超过100个字符' })
    // pack joins folder names with / into archive paths, so a slash within a name would read as
    // another folder.
    if (/[\\/]/.test(name)) throw new Refusal({ Name: '名称不能包含“/”和“\\”' })
    return name
  }
  // authority compares ids with ===, and the list call compares levels the same way, so a sent "2"
  // has to become 2. A call without permissions gives an empty list.
  const membersFrom = (ask: Ask) =>
    ((ask.sent.permissions ?? []) as Member[]).map(({ isdepartment, relationid, authority }) => ({
      isdepartment: !!isdepartment,
      relationid: Number(relationid),
      authority: Number(authority),
    }))
  const permissionsOf = ({ members }: Folder) =>
    members.map((member) => ({
      ...member,
      relation: member.isdepartment
        ? (company.departments.rows.find(({ id }) => id === member.relationid)?.name ?? '')
        : company.nameOf(member.relationid),
    }))

  const routes: Record<string, (ask: Ask) => unknown> = {
    'GET CloudStorage/netdisk/List': (ask) => {
      const id = ask.int('id')
      // line refuses an unknown folder and gives an empty path for id 0. Everybody may read the
      // top level itself, so the folders in it are filtered by their own rights below; deeper down
      // a folder shares the rights of its top folder.
      const path = line(id)
      need(ask.me, reads, id)
      const { dirs, files } = inside(id)
      const found = ({ name }: { name: string }) => holds(ask.text('key').trim(), name)
      return {
        path: path.map((dir) => dir.id),
        dirpath: path.map((dir) => dir.name),
        readwrite: authority(ask.me, id) === writes,
        dir: dirs
          .filter((dir) => found(dir) && authority(ask.me, dir.id) >= reads)
          .sort(byName)
          .map((dir) => dirRow(ask.me, dir)),
        file: files
          .filter(found)
          .sort(byName)
          .map((file) => fileRow(ask.me, file)),
      }
    },
    'PUT CloudStorage/netdisk/file': (ask) => {
      const pid = ask.int('dirid')
      need(ask.me, writes, pid)
      const savename = ask.text('savename')
      // A taken name gets a number instead of a refusal: 合同.pdf becomes 合同(1).pdf. The name is
      // returned because it may differ from the stored one.
      const name = freeName(world.files.get(savename)!.name, inside(pid).files)
      const { id } = files.add({ pid, name, savename, down: [], ...made(ask.me) })
      return { id, name }
    },
    'GET CloudStorage/netdisk/file': (ask) => {
      // picked asks for dirids and fileids, so it gets a copy of ask that answers fileids with
      // fileid and dirids with nothing. It refuses an empty choice, hence files[0] exists below.
      const { files } = picked({ ...ask, ids: (key) => (key === 'fileids' ? ask.ids('fileid') : []) })
      needToRead(ask.me, { dirs: [], files })
      return { name: files[0].name, savename: files[0].savename }
    },
    'GET CloudStorage/NetDisk/ViewUrl': (ask) => ({
      url: addressOf(ask, company.call<File>(ask.me, 'GET CloudStorage/netdisk/file', ask.sent).savename),
    }),
    'GET CloudStorage/netdisk/down': (ask) => {
      const items = picked(ask)
      needToRead(ask.me, items)
      for (const file of [...items.files, ...items.dirs.flatMap((dir) => below(dir.id).files)])
        file.down.push({ staffid: ask.me.id, date: company.time() })
      return { urlorid: pack(ask, items) }
    },
    'GET CloudStorage/netdisk/delete': (ask) => {
      const pid = ask.int('pid')
      line(pid)
      // Given pid, picked refuses items that lie elsewhere, so the one check of writes on pid
      // covers everything chosen.
      const { dirs, files: chosen } = picked(ask, pid)
      need(ask.me, writes, pid)
      // This has to come before the removal: below reaches deeper files through the folder rows,
      // which the next step takes away.
      const within = dirs.map((dir) => below(dir.id))
      folders.remove([...dirs, ...within.flatMap((items) => items.dirs)].map(({ id }) => id))
      files.remove([...chosen, ...within.flatMap((items) => items.files)].map(({ id }) => id))
    },
    'POST CloudStorage/netdisk/create': (ask) => {
      const pid = ask.int('id')
      // Only administrators have writes at the top, so creating a top folder is up to them.
      need(ask.me, writes, pid)
      const name = nameFrom(ask)
      if (inside(pid).dirs.some((dir) => dir.name === name)) throw new Refusal('已存在同名文件夹')
      // authority looks only at the members of the top folder, so a deeper folder is stored
      // without any.
      folders.add({ pid, name, remarks: ask.text('remarks'), members: pid ? [] : membersFrom(ask), ...made(ask.me) })
    },
    'POST CloudStorage/netdisk/edit': (ask) => {
      const isFolder = ask.int('type') === 1
      const item = (isFolder ? folders : files).rows.find(({ id }) => id === ask.int('id'))
      if (!item) throw gone()
      need(ask.me, writes, item.pid)
      // A file keeps its ending whatever name is sent: 合同.pdf renamed to 协议 becomes 协议.pdf.
      const ext = !isFolder && extension(item.name) ? `.${extension(item.name)}` : ''
      const name = nameFrom(ask) + ext
      const { dirs, files: others } = inside(item.pid)
      if ((isFolder ? dirs : others).some((other) => other !== item && other.name === name))
        throw new Refusal(`已存在同名文件${isFolder ? '夹' : ''}`)
      item.name = name
      // Remarks and members are replaced as a whole, so a call without permissions leaves the
      // folder to the administrators.
      if (isFolder && !item.pid) Object.assign(item, { remarks: ask.text('remarks'), members: membersFrom(ask) })
    },
    'GET CloudStorage/netdisk/dirAttr': (ask) => {
      const dir = line(ask.int('id')).at(-1)
      if (!dir) throw gone()
      need(ask.me, reads, dir.id)
      const content = below(dir.id)
      return {
        name: dir.name,
        size: sizeOf(content.files),
        dirnumber: content.dirs.length,
        filenumber: content.files.length,
        createpersonname: company.nameOf(dir.createpersonid),
        createddatetime: dir.createddatetime,
        remarks: dir.remarks,
        permissions: permissionsOf(dir),
      }
    },
    'GET CloudStorage/netdisk/fileAttr': (ask) => {
      const file = files.rows.find(({ id }) => id === ask.int('id'))
      if (!file) throw gone()
      need(ask.me, reads, file.pid)
      return {
        name: file.name,
        size: sizeOf([file]),
        createpersonname: company.nameOf(file.createpersonid),
        createddatetime: file.createddatetime,
        down: file.down.map(({ staffid, date }) => ({ name: company.nameOf(staffid), date })).reverse(),
      }
    },
    'POST CloudStorage/netdisk/downrecord': (ask) => {
      // The empty text for a file that this person hasn't downloaded drops it from the list.
      // Rights are checked again there, as they may have changed since the download.
      const last = (file: File) => file.down.findLast(({ staffid }) => staffid === ask.me.id)?.date ?? ''
      return paged(
        files.rows
          .filter(
            (file) => last(file) && authority(ask.me, file.pid) >= reads && holds(ask.text('key').trim(), file.name),
          )
          .sort((one, other) => order(last(other), last(one)))
          .map((file) => fileRow(ask.me, file)),
        ask,
      )
    },
    'GET CloudStorage/netdiskfavorite/add': (ask) => {
      // Type 1 means a file here, but a folder in the edit route.
      const kind = ask.int('type') === 1 ? 'file' : 'dir'
      needToRead(ask.me, picked({ ...ask, ids: (key) => (key === `${kind}ids` ? ask.ids('id') : []) }))
      liked(ask.me).add(`${kind}${ask.int('id')}`)
    },
    'GET CloudStorage/netdiskfavorite/cancel': (ask) => {
      for (const kind of ['dir', 'file']) ask.ids(`${kind}ids`).forEach((id) => liked(ask.me).delete(`${kind}${id}`))
    },
    'POST CloudStorage/netdiskfavorite/list': (ask) => {
      const rows = [...liked(ask.me)].reverse().flatMap((mark) => {
        const [, kind, id] = /(\D+)(\d+)/.exec(mark)!
        const item = (kind === 'dir' ? folders : files).rows.find((row) => row.id === Number(id))
        // A mark can outlast its item or the right to read it; it is then skipped but stays in the
        // set. The missing item must be tested first, since the rights are looked up through its
        // id or pid.
        if (!item || authority(ask.me, kind === 'dir' ? item.id : item.pid) < reads) return []
        return [kind === 'dir' ? dirRow(ask.me, item as Folder) : fileRow(ask.me, item as File)]
      })
      return paged(
        rows.filter(({ name }) => holds(ask.text('key').trim(), name)),
        ask,
      )
    },
    ...transferRoutes(shelf),
    ...links.routes,
  }
  return {
    open: links.open,
    routes: Object.fromEntries(
      Object.entries(routes).map(([route, run]) => [
        route,
        (ask: Ask) => {
          ask.need('网盘.网盘管理')
          return run(ask)
        },
      ]),
    ),
  }
}
export default disk
