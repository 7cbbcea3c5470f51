/** In degrees. */
export interface Position {
  longitude: number
  latitude: number
}

/** The ellipsoid that Chinese maps are drawn on. */
const radius = 6378245
const flatness = 0.00669342162296594323

const outsideChina = ({ longitude, latitude }: Position) =>
  longitude < 73.66 || longitude > 135.05 || latitude < 3.86 || latitude > 53.55

const waves = (...parts: [height: number, at: number][]) =>
  (2 / 3) * parts.reduce((sum, [height, at]) => sum + height * Math.sin(at * Math.PI), 0)

/** Turns a position of satellites ("wgs84") into that on Chinese maps ("gcj02"). The law wants them to differ. */
export function toChineseMap(from: Position): Position {
  if (outsideChina(from)) return from
  const x = from.longitude - 105
  const y = from.latitude - 35
  const both = waves([20, 6 * x], [20, 2 * x])
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * Math.sqrt(Math.abs(x)) +
    both +
    waves([20, y], [40, y / 3], [160, y / 12], [320, y / 30])
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * Math.sqrt(Math.abs(x)) +
    both +
    waves([20, x], [40, x / 3], [150, x / 12], [300, x / 30])
  const angle = (from.latitude * Math.PI) / 180
  const bulge = 1 - flatness * Math.sin(angle) ** 2
  const metres = (size: number) => (size * 180) / Math.PI
  return {
    longitude: from.longitude + metres(east) / ((radius / Math.sqrt(bulge)) * Math.cos(angle)),
    latitude: from.latitude + metres(north) / ((radius * (1 - flatness)) / bulge ** 1.5),
  }
}

/** The opposite, exact to one or two metres. */
export function fromChineseMap(position: Position): Position {
  const again = toChineseMap(position)
  return {
    longitude: 2 * position.longitude - again.longitude,
    latitude: 2 * position.latitude - again.latitude,
  }
}
