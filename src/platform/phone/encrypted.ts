/** Phones load only encrypted addresses, but the service may give an "http:" address for a file. */
export function encrypted(url: string) {
  const address = new URL(url) // this also escapes characters that iOS doesn't accept
  if (address.protocol === 'http:') address.protocol = 'https:' // a store's address has a protocol of its own
  return address.href
}

/** The same for everything that the web view loads or sends by itself, such as pictures and uploads. */
export function loadEncrypted() {
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = 'upgrade-insecure-requests'
  document.head.append(policy)
}
