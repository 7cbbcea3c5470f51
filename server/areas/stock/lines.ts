import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'

/** The lines of a transfer or a stocktaking as they were sent, each with the whole number under `quantityKey`. */
export function sentLines(company: Company, ask: Ask, quantityKey: string) {
  const lines = ((ask.sent.detail ?? []) as Record<string, unknown>[]).map((line) => ({
    goodsid: Number(line.goodsid),
    goodsremark: String(line.goodsremark ?? ''),
    quantity: Number(line[quantityKey]),
  }))
  refuseIf(
    [!lines.length || lines.some(({ goodsid }) => !isKnown(company.goods, goodsid)), '请选择商品'],
    [new Set(lines.map(({ goodsid }) => goodsid)).size < lines.length, '商品不能重复'],
    [lines.some(({ quantity }) => !Number.isInteger(quantity) || quantity < 0), '数量格式错误'],
  )
  return lines
}

/** The id under that key, if it names a warehouse that is in use. */
export function sentWarehouse({ warehouses }: Company, ask: Ask, key: string, label: string) {
  const warehouse = warehouses.rows.find(({ id }) => id === ask.int(key))
  refuseIf([!warehouse, `请选择${label}`], [!warehouse?.isuse, `仓库“${warehouse?.name}”已禁用`])
  return warehouse!.id
}
