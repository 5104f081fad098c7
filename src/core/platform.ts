// The installation's own names, which every page needs; what else is set when it is built stands in `installation`.
const env = import.meta.env as Record<string, string | undefined>

/** Schools have names of their own under this domain. */
export const platformDomain = env.VITE_PLATFORM_DOMAIN || 'kelvora.test'

/** A school's own server is published under this domain. */
export const tunnelBaseDomain = env.VITE_TUNNEL_DOMAIN || `tunnel.${platformDomain}`

/** Asked by a phone that has not been told its school yet. */
export const defaultServer = env.VITE_DEFAULT_SERVER || `app.${platformDomain}`

export const supportEmail = env.VITE_SUPPORT_EMAIL || `bantuan@${platformDomain}`
export const footerNotice = env.VITE_FOOTER_NOTICE || 'Kelvora · Sistem Informasi Sekolah'
