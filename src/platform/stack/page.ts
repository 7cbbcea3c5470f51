import type { Component } from 'vue'
import type { Route } from '@/app.config'

/** What a page is told by whoever opens it: texts and numbers, or whole records. */
export type Query = Record<string, string | number | boolean | object | undefined>
export type Run = () => unknown
export interface Show {
  /** The user was on this page already, and has returned to the app. Whatever was set on the page stays. */
  inPlace: boolean
}
export type ShowRun = (show: Show) => unknown

/** Something open on a page that the back key closes. */
export interface Layer {
  close: () => void
  /** It lies over the page, which is inert meanwhile. */
  overPage?: boolean
}
/** A drawer, a sheet or a dialog that is drawn over the page. */
export interface Overlay extends Layer {
  key: number
  view: Component
  props: object
}
export interface Page {
  key: number
  route: Route
  address: string
  view: Component
  props: Record<string, unknown>
  /** The whole records among its props. */
  given: object
  /** The last one was opened last. */
  closers: Layer[]
  overlays: Overlay[]
  /** What runs whenever the page is shown. */
  shows: Set<ShowRun>
  pullDowns: Set<Run>
  /** How many changes were begun on it, and how many have ended. */
  begun: number
  ended: number
  /** It was read while a change was running, or a change has failed. When the change ends, it is read again. */
  outdated?: boolean
  /** The user has left it with the back key. */
  abandoned?: boolean
}
