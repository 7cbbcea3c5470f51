import type { InjectionKey } from 'vue'

/** The label of the row that an input stands in. It is the input's name, whatever else the row holds. */
export const fieldLabel: InjectionKey<() => string> = Symbol('label')
