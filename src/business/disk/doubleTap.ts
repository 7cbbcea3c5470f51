import { pause } from '@/util/pause'

/** Until then a tap may be the second of two, meant for what stood in that place before. */
export const doubleTapOver = () => pause(400)
