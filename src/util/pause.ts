export const pause = (milliseconds: number) => new Promise((later) => setTimeout(later, milliseconds))
