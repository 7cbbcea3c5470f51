/** Until then a tap may be the second of two, meant for what stood in that place before. */
export const doubleTapOver = () => new Promise((later) => setTimeout(later, 400))
