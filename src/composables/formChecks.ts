import type { InjectionKey, Ref } from 'vue'

/** What a control has against sending its form just now: a message, or nothing. */
type Checks = Set<() => string | undefined>

/** A check for each thing that the form still waits for, such as an upload or a field's first value. */
export const formWaits: InjectionKey<Checks> = Symbol('waits')

/** A check for each field that has one of its own, such as a number box for what is no number. */
export const formFields: InjectionKey<Checks> = Symbol('fields')

/** While a form is being sent, nothing in it can be changed: it would show what is not stored. */
export const formSending: InjectionKey<Readonly<Ref<boolean>>> = Symbol('sending')

export const firstFault = (checks: Checks) => [...checks].map((check) => check()).find(Boolean)
