// What an installation sets for its public pages, when it is built.

/** The school whose public portal is shown when the address names none. */
export const defaultPortalSlug = import.meta.env.VITE_PORTAL_SLUG || 'cakrawala'
/** Stand in where a school has given its portal no picture. */
export const portalPictures = {
  banner: import.meta.env.VITE_PORTAL_BANNER || '/assets/portal/banner.svg',
  portrait: import.meta.env.VITE_PORTAL_PORTRAIT || '/assets/portal/portrait.svg',
  cover: import.meta.env.VITE_PORTAL_COVER || '/assets/portal/cover.svg',
}
/** Offered to a school that has not named its production unit's WhatsApp number. */
export const defaultTefaWhatsapp = import.meta.env.VITE_TEFA_WHATSAPP || ''
/** The WhatsApp number of the platform's sales staff. Without it the landing pages offer the support address. */
export const salesPhone = import.meta.env.VITE_SALES_PHONE || ''
