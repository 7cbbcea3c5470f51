/** Every page's code, by its file. The list is long, so it is loaded only once the first pages stand. */
export default import.meta.glob<{ default: object }>('./pages/**/*.vue')
