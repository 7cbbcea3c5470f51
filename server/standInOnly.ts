/** The app asks the stand-in for everything, also where this machine's settings or a `.env.local` name the real service. */
export function standInOnly() {
  for (const place of ['WEB_URL', 'FILE_HOST', 'SITE_URL', 'QRCODE_URL', 'HELP_URL']) process.env[`VITE_${place}`] = ''
}
