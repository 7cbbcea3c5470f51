import { randomBytes } from 'node:crypto'
import { originOf, Refusal, type Ask, type Company, type Person, type Row } from '../../frame/company'
import { lineage } from '../../frame/tree'
import { mimeTypes } from './documents'
import { zip, type Entry } from './zip'

/** What a member may do in a top folder, and in all that lies below it. */
export const [none, reads, writes] = [0, 1, 2]
export interface Member {
  isdepartment: boolean
  relationid: number
  authority: number
}
export interface Folder extends Row {
  pid: number
  name: string
  remarks: string
  /** Of a top folder. */
  members: Member[]
  createpersonid: number
  createddatetime: string
}
export interface File extends Row {
  pid: number
  name: string
  /** Its bytes in the stored files. */
  savename: string
  createpersonid: number
  createddatetime: string
  down: { staffid: number; date: string }[]
}
export interface Items {
  dirs: Folder[]
  files: File[]
}

export const extension = (name: string) => (name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '')
const sizeText = (bytes: number) => {
  const units = ['B', 'KB', 'MB', 'GB']
  const at = Math.min(3, Math.floor(Math.log2(bytes || 1) / 10))
  return `${Math.round((bytes / 1024 ** at) * 100) / 100}${units[at]}`
}
export const addressOf = (ask: Ask, savename: string) => encodeURI(`${originOf(ask)}/${savename}`)
export const gone = () => new Refusal('所选的文件或文件夹已被移动或删除，请刷新后重试')
/** "合同(1).pdf" where "合同.pdf" is taken, "第2.1版(1)" where that is a folder. */
export function freeName(name: string, taken: { name: string }[], { isFolder = false } = {}) {
  const ext = !isFolder && extension(name) ? `.${extension(name)}` : ''
  const stem = name.slice(0, name.length - ext.length)
  let free = name
  for (let i = 1; taken.some((row) => row.name === free); i++) free = `${stem}(${i})${ext}`
  return free
}
/** "报价单.xlsx", or "报价单.xlsx等3项". */
export const nameOfAll = ({ dirs, files }: Items) => {
  const [first, ...others] = [...dirs, ...files]
  return others.length ? `${first.name}等${others.length + 1}项` : first.name
}

export type Shelf = ReturnType<typeof makeShelf>
/** A company's folders and files, and who may do what with them. */
export function makeShelf(company: Company) {
  const { world } = company
  const folders = company.table<Folder>()
  const files = company.table<File>()

  const folder = (id: number) => folders.rows.find((row) => row.id === id)
  /** From the top folder down to this one. */
  function line(id: number): Folder[] {
    if (!id) return []
    const found = folder(id)
    if (!found) throw new Refusal('该文件夹不存在或已被删除')
    return [...line(found.pid), found]
  }
  const inside = (id: number): Items => ({
    dirs: folders.rows.filter(({ pid }) => pid === id),
    files: files.rows.filter(({ pid }) => pid === id),
  })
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
    const [top] = line(id)
    if (me.isadmin) return writes
    if (!top) return reads
    const departments = lineage(company.departments, me.departmentid).reverse()
    const member =
      top.members.find(({ isdepartment, relationid }) => !isdepartment && relationid === me.id) ??
      departments
        .map(({ id }) => top.members.find(({ isdepartment, relationid }) => isdepartment && relationid === id))
        .find(Boolean)
    return member?.authority ?? none
  }
  function need(me: Person, level: number, ...ids: number[]) {
    if (ids.some((id) => authority(me, id) < level))
      throw new Refusal(level === writes ? '您没有该文件夹的读写权限' : '您没有该文件夹的查看权限')
  }
  const needToRead = (me: Person, { dirs, files }: Items) =>
    need(me, reads, ...dirs.map(({ id }) => id), ...files.map(({ pid }) => pid))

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
  const stored = (file: File) => world.files.get(file.savename)!
  const sizeOf = (items: File[]) => sizeText(items.reduce((sum, file) => sum + stored(file).body.length, 0))
  /** Where the items can be fetched: a single file as it is, anything else as an archive under a name that the user can keep. */
  function pack(ask: Ask, items: Items) {
    if (items.files.length === 1 && !items.dirs.length) return addressOf(ask, items.files[0].savename)
    const entries = ({ dirs, files }: Items, path = ''): Entry[] => [
      ...files.map((one) => ({ name: path + one.name, body: stored(one).body })),
      ...dirs.flatMap((dir) => [
        { name: `${path}${dir.name}/`, body: Buffer.alloc(0) },
        ...entries(inside(dir.id), `${path}${dir.name}/`),
      ]),
    ]
    const packed: Entry[] = [] // favourites from several folders may share a name
    for (const { name, body } of entries(items)) packed.push({ name: freeName(name, packed), body })
    const name = nameOfAll(items)
    const savename = `upload/disk/${randomBytes(8).toString('hex')}/${name.replace(/[#?%&/\\]/g, '_')}.zip`
    world.files.set(savename, { name: `${name}.zip`, type: mimeTypes.zip, body: zip(packed) })
    return addressOf(ask, savename)
  }
  const made = (me: Person) => ({ createpersonid: me.id, createddatetime: company.time() })

  return { folders, files, line, inside, below, authority, need, needToRead, picked, stored, sizeOf, pack, made }
}
