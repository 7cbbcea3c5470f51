/*
 * Keeps folders and files as rows linked by `pid`, while the bytes lie apart in `world.files`
 * under a file's `savename`. A request finds its rows with `picked` or `line`, has `need` compare
 * the person's authority with the level wanted, and then reads or changes the rows. Authority is
 * set on top folders and holds for what lies below, so it is worked out by climbing to the top.
 * Favourites and open conflicts of a move or copy are held in memory by person. The routes are
 * wrapped at the end, where the right to the disk is checked before any of them runs.
 */
import { randomBytes } from 'node:crypto'
import { holds, paged, Refusal, type Ask, type MakeArea, type Person, type Row } from '../company'
import { demoItems, type DemoItem } from '../disk/demo'
import { draw, mimeTypes } from '../disk/documents'
import { zip, type Entry } from '../disk/zip'

/** What a member may do in a top folder, and in all that lies below it. */
const [none, reads, writes] = [0, 1, 2]
/**
 * `relationid` is a department's id or a person's, as `isdepartment` tells; the two can be the
 * same number, so they must be compared together.
 */
interface Member {
  isdepartment: boolean
  relationid: number
  authority: number
}
interface Folder extends Row {
  /**
   * 0 for a top folder, otherwise the id of the folder it lies in.
   */
  pid: number
  name: string
  remarks: string
  /** Of a top folder. */
  members: Member[]
  createpersonid: number
  createddatetime: string
}
interface File extends Row {
  pid: number
  name: string
  /** Its bytes in the stored files. */
  savename: string
  createpersonid: number
  createddatetime: string
  /**
   * Downloads of this file alone, the latest last; being packed in an archive adds nothing here.
   */
  down: { staffid: number; date: string }[]
}
interface Share extends Row {
  key: string
  pid: number
  /**
   * Ids joined by commas, as the request sent them; empty where the share has none of that kind.
   */
  dirids: string
  fileids: string
  /**
   * Empty for a share without an end.
   */
  endtime: string
  pass: string
  staffid: number
}
interface Items {
  dirs: Folder[]
  files: File[]
}

/**
 * Numbers within names compare by value, so "第2章" comes before "第10章".
 */
const order = new Intl.Collator('zh', { numeric: true }).compare
const byName = (one: { name: string }, other: { name: string }) => order(one.name, other.name)
/**
 * Takes what follows the last dot: "a.tar.gz" gives "gz", a name without a dot gives an empty
 * text.
 */
const extension = (name: string) => (name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '')
const sizeText = (bytes: number) => {
  const units = ['B', 'KB', 'MB', 'GB']
  // Each unit is 2^10 of the one before: 1536 bytes have a log2 of about 10.6, so step 1 and
  // "1.5KB". An empty file counts as 1 here, since log2(0) is -Infinity, and still shows "0B".
  // Beyond GB the unit stays GB.
  const at = Math.min(3, Math.floor(Math.log2(bytes || 1) / 10))
  return `${Math.round((bytes / 1024 ** at) * 100) / 100}${units[at]}`
}
const gone = () => new Refusal('所选的文件或文件夹已被移动或删除，请刷新后重试')

/**
 * The company's cloud disk. Two calls are for other areas: "PUT CloudStorage/netdisk/file" files a stored file
 * (`savename`) in the folder `dirid` and refuses what "GET CloudStorage/netdisk/List" of that folder wouldn't call
 * `readwrite`; "GET CloudStorage/netdisk/file" tells name and `savename` of the file `fileid`.
 */
const disk: MakeArea = (company) => {
  const { world } = company
  const folders = company.table<Folder>()
  const files = company.table<File>()
  const shares = company.table<Share>()
  /** By person: "dir3" or "file3", the latest last. */
  const favourites = new Map<number, Set<string>>()
  /** What a move or copy has not been told yet, by person. */
  const unsettled = new Map<number, { dirs: Folder[]; files: File[] }>()

  const folder = (id: number) => folders.rows.find((row) => row.id === id)
  /** From the top folder down to this one. */
  function line(id: number): Folder[] {
    // Id 0 stands for the top itself, which has no row; this also ends the climb.
    if (!id) return []
    const found = folder(id)
    if (!found) throw new Refusal('该文件夹不存在或已被删除')
    return [...line(found.pid), found]
  }
  const inside = (id: number): Items => ({
    dirs: folders.rows.filter(({ pid }) => pid === id),
    files: files.rows.filter(({ pid }) => pid === id),
  })
  // Gathers the content at any depth, without the folder itself.
  const below = (id: number): Items => {
    const { dirs, files } = inside(id)
    const deeper = dirs.map((dir) => below(dir.id))
    return {
      dirs: [...dirs, ...deeper.flatMap((items) => items.dirs)],
      files: [...files, ...deeper.flatMap((items) => items.files)],
    }
  }

  /** A person's own entry counts before the one of the nearest department. The top belongs to the administrators. */
  function authority(me: Person, id: number) {
    // Comes before the test for administrators, so a folder that is gone is refused to them as
    // well.
    const [top] = line(id)
    if (me.isadmin) return writes
    // Everyone may look at the top level; writing there takes an administrator.
    if (!top) return reads
    // Reversed so that the nearest department comes first: a path of "1,4,9" is tried as 9, 4, 1.
    const departments = company.pathOf(me.departmentid).split(',').reverse().map(Number)
    // The first entry found decides, even if it grants less: a personal 0 shuts someone out
    // although the department has 2.
    const member =
      top.members.find(({ isdepartment, relationid }) => !isdepartment && relationid === me.id) ??
      departments
        .map((id) => top.members.find(({ isdepartment, relationid }) => isdepartment && relationid === id))
        .find(Boolean)
    return member?.authority ?? none
  }
  // A single id below the level refuses the whole request, so a mixed choice is never carried out
  // in part.
  function need(me: Person, level: number, ...ids: number[]) {
    if (ids.some((id) => authority(me, id) < level))
      throw new Refusal(level === writes ? '您没有该文件夹的读写权限' : '您没有该文件夹的查看权限')
  }
  // A folder is judged by its own id, a file by the folder it lies in.
  const needToRead = (me: Person, { dirs, files }: Items) =>
    need(me, reads, ...dirs.map(({ id }) => id), ...files.map(({ pid }) => pid))

  // Finds the chosen rows. With `from`, they must also lie directly in that folder, which catches
  // a page that is out of date. `from` may be 0 for the top, hence the comparison with undefined.
  function picked(ask: Ask, from?: number): Items {
    const items = {
      dirs: ask.ids('dirids').map((id) => folder(id)),
      files: ask.ids('fileids').map((id) => files.rows.find((row) => row.id === id)),
    }
    const all = [...items.dirs, ...items.files]
    if (!all.length) throw new Refusal('请选择文件或文件夹')
    if (all.some((item) => !item || (from !== undefined && item.pid !== from))) throw gone()
    return items as Items
  }
  // Copies of a file carry the same `savename`, so several rows may lead to the same bytes.
  const stored = (file: File) => world.files.get(file.savename)!
  const sizeOf = (items: File[]) => sizeText(items.reduce((sum, file) => sum + stored(file).body.length, 0))
  const addressOf = (ask: Ask, savename: string) => encodeURI(`http://${ask.headers.host}/${savename}`)
  /** Under a name that the user can keep. */
  function storeArchive(name: string, entries: Entry[]) {
    // The random folder keeps archives of the same name apart. Characters such as # and ? are
    // replaced because encodeURI leaves them as they are, and they would cut the address short.
    const savename = `upload/disk/${randomBytes(8).toString('hex')}/${name.replace(/[#?%&/\\]/g, '_')}.zip`
    world.files.set(savename, { name: `${name}.zip`, type: mimeTypes.zip, body: zip(entries) })
    return savename
  }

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

  /** "合同(1).pdf" where "合同.pdf" is taken, "第2.1版(1)" where that is a folder. */
  function freeName(name: string, taken: { name: string }[], isFolder = false) {
    const ext = !isFolder && extension(name) ? `.${extension(name)}` : ''
    // Cut by length, so without an extension the stem is the whole name.
    const stem = name.slice(0, name.length - ext.length)
    let free = name
    // Counts up until the name is free: with "合同.pdf" and "合同(1).pdf" taken, the answer is
    // "合同(2).pdf".
    for (let i = 1; taken.some((row) => row.name === free); i++) free = `${stem}(${i})${ext}`
    return free
  }
  function nameFrom(ask: Ask) {
    const name = ask.text('name').trim()
    if (!name) throw new Refusal({ Name: '请输入名称' })
    // Spreading counts code points, so a character outside the basic plane counts as one, not two.
    if ([...name].length > 100) throw new Refusal({ Name: '名称不能超过100个字符' })
    if (/[\\/]/.test(name)) throw new Refusal({ Name: '名称不能包含“/”和“\\”' })
    return name
  }
  // Brings what was sent to the types that `authority` compares with ===; a relationid left as
  // text would never match.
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
  const made = (me: Person) => ({ createpersonid: me.id, createddatetime: company.time() })

  function copyFolder(me: Person, from: Folder, pid: number, name: string) {
    // Read before the new folder is added, so a copy placed in the same folder isn't taken for
    // part of the content.
    const content = inside(from.id)
    // Members count on top folders alone and aren't copied. A copy made at the top is therefore
    // open to administrators only until its members are set.
    const { id } = folders.add({ ...from, pid, name, members: [], ...made(me) })
    for (const file of content.files) files.add({ ...file, pid: id, down: [], ...made(me) })
    for (const dir of content.dirs) copyFolder(me, dir, id, dir.name)
  }

  /** Does at once what no name stands against. Answers the conflicts that are still open. */
  const transfer = (move: boolean) => (ask: Ask) => {
    const { me } = ask
    const target = ask.int('toid')
    // 1 keeps both under a new name, 2 replaces the file that is there; with another value a
    // conflict is left open and reported.
    const [renames, replaces] = [ask.int('repeattackle') === 1, ask.int('repeattackle') === 2]
    const items = picked(ask, ask.int('pid'))
    need(me, writes, target)
    // A move takes something away from the source and needs writing there; a copy only needs
    // reading.
    if (move) need(me, writes, ask.int('pid'))
    else needToRead(me, items)
    if (!target && items.files.length) throw new Refusal('文件不能放在“全部”下，请先选择文件夹')
    // A folder moved into its own branch would form a ring that `line` climbs forever, and copying
    // it into a subfolder would keep finding its own new copies.
    if (items.dirs.some((dir) => line(target).includes(dir))) throw new Refusal('目标文件夹不能是所选文件夹或在它之内')

    // Earlier conflicts are carried on only when this call answers one; a fresh move or copy
    // starts with none.
    const before = renames || replaces ? unsettled.get(me.id) : undefined
    // What is chosen now leaves the open list and returns to it below if it still conflicts.
    const open: Items = {
      dirs: (before?.dirs ?? []).filter((dir) => !items.dirs.includes(dir)),
      files: (before?.files ?? []).filter((file) => !items.files.includes(file)),
    }
    const there = inside(target)
    // When moving within the same folder, an item isn't in its own way. When copying there it is,
    // and so counts as a conflict.
    const twinOf = <R extends Folder | File>(item: R, rows: R[]) =>
      rows.find((row) => row.name === item.name && !(move && row === item))

    for (const dir of items.dirs) {
      const twin = twinOf(dir, there.dirs)
      const name = twin ? freeName(dir.name, there.dirs, true) : dir.name
      // Folders are never replaced: with choice 2 a folder whose name is taken stays open. A moved
      // folder keeps its members only if its parent stays the same.
      if (twin && !renames) open.dirs.push(dir)
      else if (move) Object.assign(dir, { pid: target, name, members: dir.pid === target ? dir.members : [] })
      else copyFolder(me, dir, target, name)
    }
    for (const file of items.files) {
      const twin = twinOf(file, there.files)
      if (twin && !renames && !replaces) open.files.push(file)
      else if (twin !== file || renames) {
        // The condition above passes over a file copied onto itself with choice 2; otherwise this
        // would remove the very file being copied.
        if (twin && replaces) files.remove([twin.id])
        const name = twin && renames ? freeName(file.name, there.files) : file.name
        if (move) Object.assign(file, { pid: target, name })
        else files.add({ ...file, pid: target, name, down: [], ...made(me) })
      }
    }
    // Kept for the next call, which may settle one conflict and must still report the others.
    unsettled.set(me.id, open)
    const dirSize = (dir: Folder) => sizeOf(below(dir.id).files)
    const conflict = <R extends Folder | File>(item: R, rows: R[], size: (row: R) => string) => {
      // `name`, `size` and `date` describe what is in the target, the fields with `to` what is
      // coming in. If the twin is no longer there, the item stands in for it.
      const twin = twinOf(item, rows) ?? item
      return {
        id: item.id,
        name: twin.name,
        size: size(twin),
        date: twin.createddatetime,
        toname: item.name,
        tosize: size(item),
        todate: item.createddatetime,
      }
    }
    // Read again because the loops above have changed the target.
    const now = inside(target)
    return {
      id: target,
      dir: open.dirs.map((dir) => conflict(dir, now.dirs, dirSize)),
      file: open.files.map((file) => conflict(file, now.files, (row) => sizeOf([row]))),
    }
  }

  // Folders come before files: a folder "合同" with two files gives "合同等3项". At least one item is
  // needed, which `picked` and `ownShares` see to.
  const shareName = ({ dirs, files }: Items) => {
    const [first, ...others] = [...dirs, ...files]
    return others.length ? `${first.name}等${others.length + 1}项` : first.name
  }
  // Splitting first makes ids match whole, so "12" doesn't bring in 1. Items deleted since simply
  // drop out.
  const shared = ({ dirids, fileids }: Share): Items => ({
    dirs: folders.rows.filter(({ id }) => dirids.split(',').includes(String(id))),
    files: files.rows.filter(({ id }) => fileids.split(',').includes(String(id))),
  })
  const shareRow = (share: Share) => ({
    id: share.id,
    key: share.key,
    name: shareName(shared(share)),
    endtime: share.endtime || undefined,
    pass: share.pass,
  })
  /** A link ends with the last of what it led to. */
  const ownShares = (me: Person) =>
    shares.rows.filter((share) => {
      const { dirs, files } = shared(share)
      return share.staffid === me.id && dirs.length + files.length
    })
  // Someone else's share is refused in the same words as one that doesn't exist.
  const ownShare = (me: Person, id: number) => {
    const share = ownShares(me).find((row) => row.id === id)
    if (!share) throw new Refusal('该外链不存在或已取消')
    return share
  }
  function endTime(ask: Ask) {
    const endtime = ask.text('endtime').slice(0, 10)
    // Both are dates written year first, so comparing them as text follows the calendar. Today is
    // still allowed, and an empty end passes.
    if (endtime && endtime < company.today()) throw new Refusal('有效期不能早于今天')
    return endtime
  }

  // Must stand below the tables and `favourites`, which `seed` uses at once; the function itself
  // is hoisted.
  if (company.demo) seed()
  function seed() {
    const staff = company.people.rows
    // A name is looked up among the departments first, then among the people; one found in neither
    // throws.
    const memberOf = ([name, authority]: DemoItem['members'][number]): Member => {
      const department = company.departments.rows.find((row) => row.name === name)
      const relationid = (department ?? staff.find((row) => row.name === name))!.id
      return { isdepartment: !!department, relationid, authority }
    }
    let days = 0
    const fill = (pid: number, items: DemoItem[]) => {
      for (const { name, inside, members, remarks, size } of items) {
        // `days` grows by 3 with each item, so the dates differ but are the same in each run. The
        // first item gets -3 and 13:13, the second -6 and 16:16. Adding 10 keeps hours and minutes
        // at two digits.
        const createddatetime = company.time(-(days += 3) % 200, `${10 + (days % 8)}:${10 + (days % 45)}`)
        const row = { pid, name, createpersonid: (days % 4) + 1, createddatetime }
        if (inside) fill(folders.add({ ...row, remarks, members: members.map(memberOf) }).id, inside)
        else {
          // The company's id keeps the demo files of several companies apart in the shared store.
          const savename = `upload/disk/${company.id}-${files.rows.length + 1}.${extension(name)}`
          world.files.set(savename, draw(name, size))
          const down =
            days % 2 ? [] : [1, 2].map((staffid) => ({ staffid, date: company.time(-1 - (days % 20), '14:05') }))
          files.add({ ...row, savename, down })
        }
      }
    }
    fill(0, demoItems())
    // These marks, like the shares below, name seeded rows by id, so a change in the order of the
    // demo items can make them point to others.
    favourites.set(1, new Set(['file1', 'dir5', 'file5', 'file18']))
    const share = { staffid: 1, pid: 0, dirids: '', fileids: '' }
    shares.add({ ...share, key: 'Kx82hWq0', dirids: '5', endtime: company.today(30), pass: '8866' })
    shares.add({ ...share, key: 'p7TdM3bZ', fileids: '1', endtime: '', pass: '' })
  }

  const routes: Record<string, (ask: Ask) => unknown> = {
    'GET CloudStorage/netdisk/List': (ask) => {
      const id = ask.int('id')
      // Refuses a folder that is gone before anything else is read.
      const path = line(id)
      need(ask.me, reads, id)
      const { dirs, files } = inside(id)
      // The search covers the folder's direct content, not what lies deeper. Filtering by
      // authority matters at the top, where the folders have members of their own.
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
      // A name already taken gets a number instead of a refusal, so callers should use the name in
      // the answer.
      const name = freeName(world.files.get(savename)!.name, inside(pid).files)
      const { id } = files.add({ pid, name, savename, down: [], ...made(ask.me) })
      return { id, name }
    },
    'GET CloudStorage/netdisk/file': (ask) => {
      // Hands `picked` a request in which `fileid` plays the part of `fileids` and no folder is
      // chosen, so its refusals apply here too.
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
      const [file, ...others] = items.files
      // A single file is handed out as stored and noted as downloaded; anything else is packed
      // into an archive.
      if (file && !others.length && !items.dirs.length) {
        file.down.push({ staffid: ask.me.id, date: company.time() })
        return { urlorid: addressOf(ask, file.savename) }
      }
      // Names carry the path from the chosen folder down, such as "合同/2024/a.pdf". A folder
      // without files leaves no entry.
      const entries = ({ dirs, files }: Items, path = ''): Entry[] => [
        ...files.map((one) => ({ name: path + one.name, body: stored(one).body })),
        ...dirs.flatMap((dir) => entries(inside(dir.id), `${path}${dir.name}/`)),
      ]
      return { urlorid: addressOf(ask, storeArchive(shareName(items), entries(items))) }
    },
    'GET CloudStorage/netdisk/delete': (ask) => {
      const pid = ask.int('pid')
      line(pid)
      const { dirs, files: chosen } = picked(ask, pid)
      need(ask.me, writes, pid)
      // Collected before the folders are removed, because the content is found through their rows.
      const within = dirs.map((dir) => below(dir.id))
      folders.remove([...dirs, ...within.flatMap((items) => items.dirs)].map(({ id }) => id))
      // Only rows go; the bytes stay in `world.files`, where a copy may still need them.
      files.remove([...chosen, ...within.flatMap((items) => items.files)].map(({ id }) => id))
    },
    'POST CloudStorage/netdisk/create': (ask) => {
      const pid = ask.int('id')
      need(ask.me, writes, pid)
      const name = nameFrom(ask)
      if (inside(pid).dirs.some((dir) => dir.name === name)) throw new Refusal('已存在同名文件夹')
      // Members sent for a folder below the top are dropped, since the top folder's decide there.
      folders.add({ pid, name, remarks: ask.text('remarks'), members: pid ? [] : membersFrom(ask), ...made(ask.me) })
    },
    'POST CloudStorage/netdisk/edit': (ask) => {
      const isFolder = ask.int('type') === 1
      const item = (isFolder ? folders : files).rows.find(({ id }) => id === ask.int('id'))
      if (!item) throw gone()
      need(ask.me, writes, item.pid)
      // The user sends the name without the extension, which is put back: "a.pdf" renamed to "b"
      // becomes "b.pdf".
      const ext = !isFolder && extension(item.name) ? `.${extension(item.name)}` : ''
      const name = nameFrom(ask) + ext
      const { dirs, files: others } = inside(item.pid)
      // The item itself is left out, so saving with the name unchanged isn't refused.
      if ((isFolder ? dirs : others).some((other) => other !== item && other.name === name))
        throw new Refusal(`已存在同名文件${isFolder ? '夹' : ''}`)
      item.name = name
      if (isFolder && !item.pid) Object.assign(item, { remarks: ask.text('remarks'), members: membersFrom(ask) })
    },
    'GET CloudStorage/netdisk/dirAttr': (ask) => {
      // Id 0 gives an empty line and so no folder: the top has no properties to show.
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
    'GET CloudStorage/netdisk/move': transfer(true),
    'GET CloudStorage/netdisk/copy': transfer(false),
    'POST CloudStorage/netdisk/downrecord': (ask) => {
      // The date of this person's latest download serves as the test, empty meaning none, and as
      // the key for sorting the newest first.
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
      const kind = ask.int('type') === 1 ? 'file' : 'dir'
      needToRead(ask.me, picked({ ...ask, ids: (key) => (key === `${kind}ids` ? ask.ids('id') : []) }))
      // Marking something twice changes nothing, not even its place in the list.
      liked(ask.me).add(`${kind}${ask.int('id')}`)
    },
    'GET CloudStorage/netdiskfavorite/cancel': (ask) => {
      for (const kind of ['dir', 'file']) ask.ids(`${kind}ids`).forEach((id) => liked(ask.me).delete(`${kind}${id}`))
    },
    'POST CloudStorage/netdiskfavorite/list': (ask) => {
      const rows = [...liked(ask.me)].reverse().flatMap((mark) => {
        const [, kind, id] = /(\D+)(\d+)/.exec(mark)!
        const item = (kind === 'dir' ? folders : files).rows.find((row) => row.id === Number(id))
        // Marks of deleted or unreadable items are passed over but kept, so an item shows again
        // once the person may read it.
        if (!item || authority(ask.me, kind === 'dir' ? item.id : item.pid) < reads) return []
        return [kind === 'dir' ? dirRow(ask.me, item as Folder) : fileRow(ask.me, item as File)]
      })
      return paged(
        rows.filter(({ name }) => holds(ask.text('key').trim(), name)),
        ask,
      )
    },
    'GET CloudStorage/netdiskshare/check': (ask) => {
      const items = picked(ask)
      needToRead(ask.me, items)
      // Sorted on both sides, so the order of choosing doesn't matter: "3,5" is the same as "5,3".
      const same = (one: string, other: string) => one.split(',').sort().join() === other.split(',').sort().join()
      const share = ownShares(ask.me).find(
        ({ dirids, fileids }) => same(dirids, ask.text('dirids')) && same(fileids, ask.text('fileids')),
      )
      return share ? shareRow(share) : { name: shareName(items) }
    },
    'POST CloudStorage/netdiskshare/create': (ask) => {
      needToRead(ask.me, picked(ask))
      return shareRow(
        shares.add({
          key: randomBytes(6).toString('base64url'),
          pid: ask.int('id'),
          dirids: ask.text('dirids'),
          fileids: ask.text('fileids'),
          endtime: endTime(ask),
          pass: ask.text('pass').trim(),
          staffid: ask.me.id,
        }),
      )
    },
    'POST CloudStorage/netdiskshare/edit': (ask) => {
      // Both checks run before the assignment, so a refused date leaves the share as it was.
      Object.assign(ownShare(ask.me, ask.int('id')), { endtime: endTime(ask), pass: ask.text('pass').trim() })
    },
    'GET CloudStorage/netdiskshare/delete': (ask) => {
      const ids = ask.ids('id')
      if (!ids.length) throw new Refusal('请选择要取消的外链')
      // Each id is checked before anything is removed, so one that isn't the person's own cancels
      // the whole request.
      shares.remove(ids.map((id) => ownShare(ask.me, id).id))
    },
    'POST CloudStorage/netdiskshare/list': (ask) => paged(ownShares(ask.me).map(shareRow).reverse(), ask),
  }
  return {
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
