import { askedIds, refuseIf } from './checks'
import { holds, paged, type Ask, type Company, type Row, type Table } from './company'

/** Who made a record and who changed it last. Seeded rows may lack them. */
export interface Stamps {
  createpersonid?: number
  createddatetime?: string
  updatepersonid?: number
  updateddatetime?: string
}
export interface Named extends Row, Stamps {
  name: string
}

export interface Master<R extends Named> {
  /** Module and function, "进销存.仓库信息", or the whole right for each operation. */
  right: string | ((operation: '查看' | '新建' | '编辑' | '删除') => string)
  /** What a record is called in refusals: "仓库". */
  noun: string
  /** Reads the fields of a new or changed record. Refuses the call if one is wrong. */
  read(ask: Ask, old?: R): Omit<R, 'id'>
  /** Whether two records may not have the same name. Without it, no two may. */
  rivals?(one: Omit<R, 'id'>, other: R): boolean
  inUse?(row: R): boolean
  /** Runs after saving. It may take the default from the other records. */
  afterSave?(row: R, ask: Ask): void
}

interface Listing<R> {
  row?(row: R): object
  /** The texts that the keyword is searched in, besides the name. */
  search?(row: R): (string | undefined)[]
  where?(row: R, ask: Ask): boolean
  order?(a: R, b: R, ask: Ask): number
  /** Choosers in other modules' forms read it too: no right is needed. */
  forAll?: boolean
}

/**
 * Handlers for master data over a table, the company's or an area's own. Two modules that keep the same records make
 * one each, with their own right.
 */
export function masterTable<R extends Named>(company: Company, table: Table<R>, master: Master<R>) {
  const { right, noun, rivals = () => true } = master
  const need = (ask: Ask, operation: '查看' | '新建' | '编辑' | '删除') =>
    ask.need(typeof right === 'string' ? `${right}.${operation}` : right(operation))

  function read(ask: Ask, old?: R) {
    const fields = master.read(ask, old)
    const name = (fields as Omit<Named, 'id'>).name.trim()
    refuseIf(
      [!name, `请填写${noun}名称`],
      [table.rows.some((row) => row !== old && row.name === name && rivals(fields, row)), `该${noun}名称已存在`],
    )
    return { ...fields, name }
  }
  /** The record with the names of who made and changed it. */
  const shown = (row: R) => ({
    ...row,
    createpersonname: company.nameOf(row.createpersonid ?? 1),
    updatepersonname: company.nameOf(row.updatepersonid ?? 0),
  })

  return {
    ...table,
    shown,
    list:
      ({ row = shown, search, where, order, forAll }: Listing<R> = {}) =>
      (ask: Ask) => {
        if (!forAll) need(ask, '查看')
        const found = table.rows
          .filter((one) => holds(ask.text('key'), one.name, ...(search?.(one) ?? [])) && (where?.(one, ask) ?? true))
          .sort((a, b) => order?.(a, b, ask) ?? 0)
        const { rows, total } = paged(found, ask)
        return { rows: rows.map((one) => row(one)), total }
      },
    view:
      (answer: (row: R) => object = shown, key = 'id') =>
      (ask: Ask) => {
        need(ask, '查看')
        return answer(table.get(ask.int(key)))
      },
    create(ask: Ask) {
      need(ask, '新建')
      const row = table.add({ ...read(ask), createpersonid: ask.me.id, createddatetime: company.time() })
      master.afterSave?.(row, ask)
      return { id: row.id }
    },
    edit(ask: Ask) {
      need(ask, '编辑')
      const row = table.get(ask.int('id'))
      Object.assign(row, read(ask, row), { updatepersonid: ask.me.id, updateddatetime: company.time() })
      master.afterSave?.(row, ask)
    },
    /** Deletes all records that the call names, or none if one can't be deleted. */
    delete: (key: string) => (ask: Ask) => {
      need(ask, '删除')
      const ids = [...new Set(askedIds(ask, key))]
      for (const row of ids.map(table.get)) refuseIf([master.inUse?.(row), `${noun}“${row.name}”已被使用，不能删除`])
      table.remove(ids)
    },
  }
}
