// What the start and the sign-in need of one installation; what else is set when it is built stands in `installation`.
// Each setting is written out, `import.meta.env.VITE_…`: a build puts its value there, and all of them where `env` stands alone.
declare global {
  interface ViteTypeOptions {
    strictImportMetaEnv: unknown
  }
  interface ImportMetaEnv {
    readonly [setting: `VITE_${string}`]: string | undefined
  }
}

/** Schools have names of their own under this domain. */
export const platformDomain = import.meta.env.VITE_PLATFORM_DOMAIN || 'kelvora.test'

/** A school's own server is published under this domain. */
export const tunnelBaseDomain = import.meta.env.VITE_TUNNEL_DOMAIN || `tunnel.${platformDomain}`

/** Asked by a phone that has not been told its school yet. */
export const defaultServer = import.meta.env.VITE_DEFAULT_SERVER || `app.${platformDomain}`

export const supportEmail = import.meta.env.VITE_SUPPORT_EMAIL || `bantuan@${platformDomain}`
export const footerNotice = import.meta.env.VITE_FOOTER_NOTICE || 'Kelvora · Sistem Informasi Sekolah'

/** Stands as an example in the dialog that asks for a school's server. */
export const exampleSchool = import.meta.env.VITE_EXAMPLE_SCHOOL || 'smkcakrawala'

/**
 * For showing the product around: the school whose roles everybody may try. Its server opens them; only with a password
 * can they also be entered like any account, and only with a token the parents' portal.
 */
export const demo = {
  tenantId: import.meta.env.VITE_DEMO_TENANT_ID || 'cakrawala',
  password: import.meta.env.VITE_DEMO_PASSWORD || '',
  parentToken: import.meta.env.VITE_DEMO_PARENT_TOKEN || '',
}
