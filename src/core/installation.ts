// What belongs to one installation, set when the application is built. Whatever the start needs stands in `platform`.
const env = import.meta.env as Record<string, string | undefined>

/** The platform's public site. */
export const siteAddress = env.VITE_SITE_URL || ''
/** Without these the help, status, update and page audit services are not offered. */
export const helpAddress = env.VITE_HELP_URL || ''
export const statusAddress = env.VITE_STATUS_URL || ''
export const updateAddress = env.VITE_UPDATE_URL || ''
export const auditAddress = env.VITE_AUDIT_URL || ''
/** Draws a person's initials as a picture. Without it no name leaves the school. */
export const avatarAddress = env.VITE_AVATAR_URL || ''
/** Preselected in a student's address. */
export const defaultProvince = env.VITE_DEFAULT_PROVINCE || 'Jawa Barat'

/** To whom the collective grade list is sent, until the office types another addressee. */
export const educationOffice = {
  head: env.VITE_EDUCATION_OFFICE || `Kepala Cabang Dinas Pendidikan Wilayah VII Provinsi ${defaultProvince}`,
  address: env.VITE_EDUCATION_OFFICE_ADDRESS || 'Jl. Pendidikan No. 1, Bandung',
}

/** Where schools keep grade sheets outside. Only the server reads them; links are checked against these hosts. */
export const driveHost = env.VITE_DRIVE_HOST || 'drive.google.com'
export const sheetsHost = env.VITE_SHEETS_HOST || 'docs.google.com'

/** Renders thumbnails of the photos that interns and their teachers keep in that drive. */
export const driveThumbnailHost = env.VITE_DRIVE_THUMBNAIL_HOST || 'lh3.googleusercontent.com'
/** Stands for a photo that a simulated drive only pretends to have. */
export const photoPlaceholder = env.VITE_PHOTO_PLACEHOLDER_URL || '/photo-placeholder.svg'
/** Opens a recorded position on a map. */
export const mapSearchAddress = env.VITE_MAP_SEARCH_URL || 'https://www.google.com/maps/search/'

const stunServers = (addresses = '') => (addresses.match(/[^\s,]+/g) ?? []).map((urls) => ({ urls }))
/** `stun:` addresses with commas between. Without any, calls reach only as far as the school's own network. */
export const CALL_STUN_SERVERS = stunServers(env.VITE_CALL_STUN_SERVERS)
/** The same for meetings, until the school's server has named its own. */
export const MEETING_STUN_SERVERS = stunServers(env.VITE_MEETING_STUN_SERVERS)
/** The embed page of an online viewer for office files. Without it no document's address leaves the school. */
export const officeViewerAddress = env.VITE_OFFICE_VIEWER_URL || ''

type TileSource = { url: string; label?: string; maxNativeZoom?: number; subdomains?: string }
/** Where maps get their tiles, by the names that floor plans know them under. Without any, no map is offered. */
export const tileSources = JSON.parse(env.VITE_MAP_TILES || '{}') as Record<string, TileSource>
/** Finds places by name. Without it no search is offered. */
export const geocodingAddress = env.VITE_GEOCODING_URL || ''
/** Where a floor plan's map begins. */
export const campus = {
  lat: Number(env.VITE_CAMPUS_LAT || -6.914744),
  lng: Number(env.VITE_CAMPUS_LNG || 107.60981),
  name: env.VITE_CAMPUS_NAME || 'Kampus Sekolah',
}
/** Two members of every curriculum document's team who are not on the staff. Without a name a dotted line is printed. */
export const kospTeamNames = {
  inspector: env.VITE_KOSP_INSPECTOR || '',
  committeeChair: env.VITE_KOSP_COMMITTEE_CHAIR || '',
}

/** The number and date of homeroom decrees that are issued together. `{tahun}` stands for the calendar year. */
export const homeroomDecree = { number: env.VITE_DECREE_NUMBER || '', date: env.VITE_DECREE_DATE || '' }

/** Signs the networking programme's examination papers where the school's chart names no head for it. */
export const defaultHeadOfNetworking = {
  personName: env.VITE_KAPROG_TKJ_NAME || '',
  nip: env.VITE_KAPROG_TKJ_NIP || '',
}

/** Opens WhatsApp with a text, for a chat that the user then chooses. */
export const whatsappHost = env.VITE_WHATSAPP_HOST || 'api.whatsapp.com'

/** The school whose public portal is shown when the address names none. */
export const defaultPortalSlug = env.VITE_PORTAL_SLUG || 'cakrawala'
/** Stand in where a school has given its portal no picture. */
export const portalPictures = {
  banner: env.VITE_PORTAL_BANNER || '/assets/portal/banner.svg',
  portrait: env.VITE_PORTAL_PORTRAIT || '/assets/portal/portrait.svg',
  cover: env.VITE_PORTAL_COVER || '/assets/portal/cover.svg',
}
/** Offered to a school that has not named its production unit's WhatsApp number. */
export const defaultTefaWhatsapp = env.VITE_TEFA_WHATSAPP || ''
/** The WhatsApp number of the platform's sales staff. Without it the landing pages offer the support address. */
export const salesPhone = env.VITE_SALES_PHONE || ''
