/** A button can't hold other buttons, so a row that has some is a link for screen readers. */
export const vRowRole = (row: HTMLElement) => row.setAttribute('role', row.querySelector('button') ? 'link' : 'button')
