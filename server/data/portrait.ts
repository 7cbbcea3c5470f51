/** Among the demo company's people. */
const women = [2, 4, 6, 8, 9, 11]
/** A drawn face for people whose photo nobody has taken. */
export function portrait(of: number) {
  // Each remainder picks from one palette, so the same id gets the same face every time. Id 7
  // takes skin 1, hair 3, ground 2 and shirt 3, counted from 0.
  const skin = ['#f4cfae', '#eebc96', '#f8dcc4'][of % 3]
  const hair = ['#2b2b33', '#4a3426', '#20242c', '#6b4a33'][of % 4]
  const ground = ['#bfe6e8', '#ffe0b8', '#d5dcf7', '#f5cfd3', '#d3ecc9'][of % 5]
  const shirt = ['#28868c', '#4c5fa8', '#b2564a', '#55606e'][of % 4]
  // Drawn before the body and face, so that the long hair lies behind them.
  const long = women.includes(of) ? '<path d="M22 46q0-30 28-30t28 30v26H22z" fill="' + hair + '"/>' : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="${ground}"/>${long}<path d="M12 104q4-32 38-32t38 32z" fill="${shirt}"/><path d="M42 60h16v16q-8 6-16 0z" fill="${skin}"/><circle cx="50" cy="46" r="20" fill="${skin}"/><path d="M28 46q-2-26 22-26t22 26q-4-14-14-16-14 6-24 2-5 4-6 14z" fill="${hair}"/></svg>`
}
