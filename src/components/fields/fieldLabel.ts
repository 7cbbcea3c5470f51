import type { InjectionKey } from 'vue'

/** The label of the row that an input is in. It is the input's name for screen readers. */
export const fieldLabel: InjectionKey<() => string> = Symbol('label')
