/** Tells screen readers that a row is a button. A button can't contain others, so a row with buttons is a link. */
export const vRowRole = (row: HTMLElement) => row.setAttribute('role', row.querySelector('button') ? 'link' : 'button')
