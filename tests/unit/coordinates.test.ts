/*
 * Converts a point in Beijing to the Chinese map grid and back, and checks that Berlin comes out
 * unchanged.
 */
import { expect, test } from 'vitest'
import { fromChineseMap, toChineseMap } from '@/platform/coordinates'

test('positions are bent as Chinese maps are, and back; abroad they stay', () => {
  const beijing = { longitude: 116.404, latitude: 39.915 }
  const bent = toChineseMap(beijing)
  expect(bent.longitude).toBeCloseTo(116.410244, 6)
  expect(bent.latitude).toBeCloseTo(39.916404, 6)
  // Five digits allow an error below 0.000005 degrees, so the inverse may be approximate.
  expect(fromChineseMap(bent).longitude).toBeCloseTo(beijing.longitude, 5)
  const berlin = { longitude: 13.4, latitude: 52.5 }
  expect(toChineseMap(berlin)).toEqual(berlin)
})
