import type { Badge } from './ledger'

/** An article in a warehouse. `id` is that of the article. */
export interface InventoryWarning {
  id: number
  name: string
  warehouseid: number
  warehousename: string
  inventory: number
  unitname: string
  minstock: number | null
  maxstock: number | null
  /** How many days it hasn't been sold. Above 0 it is marked "滞销". */
  warningday: number
}

export function warningOf({ inventory, minstock, maxstock, warningday }: InventoryWarning): Badge {
  const stock = Number(inventory)
  if (stock < (minstock ?? -Infinity)) return { state: '低库存', colour: 'red' }
  if (stock > (maxstock ?? Infinity)) return { state: '高库存', colour: 'red' }
  return warningday > 0 ? { state: '滞销', colour: 'red' } : { state: '正常', colour: 'green' }
}
