import { orEmpty } from './empty'
import { getQuietly } from './request'

export interface Region {
  id: number
  name: string
}
export interface Regions {
  province: (Region & { city: Region[] })[]
  /** The districts. `pid` is the city. */
  area: (Region & { pid: number })[]
}
async function ask(): Promise<Regions> {
  const { province, area } = orEmpty(await getQuietly<Regions | null>('/api/Common/City'), { province: [], area: [] })
  return { province: province.map((one) => orEmpty(one, { city: [] })), area }
}
let asked: Promise<Regions> | undefined
/** Reads the regions only once. */
export async function readRegions() {
  asked ??= ask()
  try {
    return await asked
  } catch (problem) {
    asked = undefined
    throw problem
  }
}

/** The province, the city and the district of an id, which may be that of any of them. */
export function regionsOf({ province, area }: Regions, id: number): Region[] {
  const district = area.find((row) => row.id === id)
  for (const above of province) {
    if (above.id === id) return [above]
    const city = above.city.find((row) => row.id === (district?.pid ?? id))
    if (city) return district ? [above, city, district] : [above, city]
  }
  return []
}
