/** A phone loads nothing that isn't encrypted, while the service may still name files by an `http:` address. */
export function encrypted(url: string) {
  const address = new URL(url) // which also escapes what iOS takes for no address
  address.protocol = 'https:'
  return address.href
}

/** The same for what the web view itself loads and sends, such as pictures and uploads. */
export function loadEncrypted() {
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = 'upgrade-insecure-requests'
  document.head.append(policy)
}
