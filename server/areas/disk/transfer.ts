/*
 * Moves or copies the picked files and folders into a target folder, leaving aside those whose
 * name is already taken there. The answer describes these conflicts, and a later request settles
 * them with repeattackle 1 (take a free name) or 2 (replace the file). In between, the open ones
 * wait in unsettled under the person's id. Both routes share one function and differ by the move
 * flag.
 */
import { Refusal, type Area, type Ask, type Person } from '../../frame/company'
import { freeName, writes, type File, type Folder, type Items, type Shelf } from './shelf'

/** Moving and copying. */
export function transferRoutes(shelf: Shelf): Area['routes'] {
  const { folders, files, line, inside, below, need, needToRead, picked, sizeOf, made } = shelf
  /** What a move or copy has not been told yet, by person. */
  const unsettled = new Map<number, Items>()

  // Goes depth first: the id of the new folder becomes the pid of its files and of the nested
  // copies. made(me) is spread last so that its fields win over the copied ones.
  function copyFolder(me: Person, from: Folder, pid: number, name: string) {
    const content = inside(from.id)
    const { id } = folders.add({ ...from, pid, name, members: [], ...made(me) })
    for (const file of content.files) files.add({ ...file, pid: id, down: [], ...made(me) })
    for (const dir of content.dirs) copyFolder(me, dir, id, dir.name)
  }

  /** Does at once what no name stands against. Answers the conflicts that are still open. */
  const transfer =
    ({ move }: { move: boolean }) =>
    (ask: Ask) => {
      const { me } = ask
      const target = ask.int('toid')
      const [renames, replaces] = [ask.int('repeattackle') === 1, ask.int('repeattackle') === 2]
      const items = picked(ask, ask.int('pid'))
      need(me, writes, target)
      if (move) need(me, writes, ask.int('pid'))
      else needToRead(me, items)
      if (!target && items.files.length) throw new Refusal('文件不能放在“全部”下，请先选择文件夹')
      // Without this a copy into a nested folder would keep finding its own new folders and never
      // end, and a move would hang the folder beneath itself.
      if (items.dirs.some((dir) => line(target).includes(dir)))
        throw new Refusal('目标文件夹不能是所选文件夹或在它之内')

      // If files a and b are open and answer 2 comes for a alone, a is replaced and b stays open.
      // A request with neither answer forgets the earlier conflicts.
      const before = renames || replaces ? unsettled.get(me.id) : undefined
      const open: Items = {
        dirs: (before?.dirs ?? []).filter((dir) => !items.dirs.includes(dir)),
        files: (before?.files ?? []).filter((file) => !items.files.includes(file)),
      }
      const there = inside(target)
      // A moved item is no conflict with itself, but a copy into its own folder is.
      const twinOf = <R extends Folder | File>(item: R, rows: R[]) =>
        rows.find((row) => row.name === item.name && !(move && row === item))

      for (const dir of items.dirs) {
        const twin = twinOf(dir, there.dirs)
        const name = twin ? freeName(dir.name, there.dirs, { isFolder: true }) : dir.name
        // Replacing works for files alone, so a folder stays open until it is renamed. Its members
        // survive a move just when pid already was the target.
        if (twin && !renames) open.dirs.push(dir)
        else if (move) Object.assign(dir, { pid: target, name, members: dir.pid === target ? dir.members : [] })
        else copyFolder(me, dir, target, name)
      }
      for (const file of items.files) {
        const twin = twinOf(file, there.files)
        // Copying a file onto itself with replace does nothing, since removing the twin would
        // remove the source.
        if (twin && !renames && !replaces) open.files.push(file)
        else if (twin !== file || renames) {
          if (twin && replaces) files.remove([twin.id])
          const name = twin && renames ? freeName(file.name, there.files) : file.name
          if (move) Object.assign(file, { pid: target, name })
          else files.add({ ...file, pid: target, name, down: [], ...made(me) })
        }
      }
      unsettled.set(me.id, open)
      const dirSize = (dir: Folder) => sizeOf(below(dir.id).files)
      const conflict = <R extends Folder | File>(item: R, rows: R[], size: (row: R) => string) => {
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
      const now = inside(target)
      return {
        id: target,
        dir: open.dirs.map((dir) => conflict(dir, now.dirs, dirSize)),
        file: open.files.map((file) => conflict(file, now.files, (row) => sizeOf([row]))),
      }
    }
  return {
    'GET CloudStorage/netdisk/move': transfer({ move: true }),
    'GET CloudStorage/netdisk/copy': transfer({ move: false }),
  }
}
