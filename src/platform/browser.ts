/** Opens a web address outside the app. */
export const openOutside = (url: string) => void window.open(url, '_blank', 'noopener')
