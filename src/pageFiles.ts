/** The code of each page, by its file. The list is long, so it is loaded after the first pages. */
export default import.meta.glob<{ default: object }>('./pages/**/*.vue')
