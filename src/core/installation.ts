// What belongs to one installation, set when the application is built. Whatever the start needs stands in `platform`.

/** The platform's public site. */
export const siteAddress = import.meta.env.VITE_SITE_URL || ''
/** Without these the help, status, update and page audit services are not offered. */
export const helpAddress = import.meta.env.VITE_HELP_URL || ''
export const statusAddress = import.meta.env.VITE_STATUS_URL || ''
export const updateAddress = import.meta.env.VITE_UPDATE_URL || ''
export const auditAddress = import.meta.env.VITE_AUDIT_URL || ''
/** Draws a person's initials as a picture. Without it no name leaves the school. */
export const avatarAddress = import.meta.env.VITE_AVATAR_URL || ''
/** Preselected in a student's address. */
export const defaultProvince = import.meta.env.VITE_DEFAULT_PROVINCE || 'Jawa Barat'

/** To whom the collective grade list is sent, until the office types another addressee. */
export const educationOffice = {
  head:
    import.meta.env.VITE_EDUCATION_OFFICE || `Kepala Cabang Dinas Pendidikan Wilayah VII Provinsi ${defaultProvince}`,
  address: import.meta.env.VITE_EDUCATION_OFFICE_ADDRESS || 'Jl. Pendidikan No. 1, Bandung',
}

/** Where schools keep grade sheets outside. Only the server reads them; links are checked against these hosts. */
export const driveHost = import.meta.env.VITE_DRIVE_HOST || 'drive.google.com'
export const sheetsHost = import.meta.env.VITE_SHEETS_HOST || 'docs.google.com'

/** Renders thumbnails of the photos that interns and their teachers keep in that drive. */
export const driveThumbnailHost = import.meta.env.VITE_DRIVE_THUMBNAIL_HOST || 'lh3.googleusercontent.com'
/** Stands for a photo that a simulated drive only pretends to have. */
export const photoPlaceholder = import.meta.env.VITE_PHOTO_PLACEHOLDER_URL || '/photo-placeholder.svg'
/** Opens a recorded position on a map. */
export const mapSearchAddress = import.meta.env.VITE_MAP_SEARCH_URL || 'https://www.google.com/maps/search/'

const stunServers = (addresses = '') => (addresses.match(/[^\s,]+/g) ?? []).map((urls) => ({ urls }))
/** `stun:` addresses with commas between. Without any, calls reach only as far as the school's own network. */
export const CALL_STUN_SERVERS = stunServers(import.meta.env.VITE_CALL_STUN_SERVERS)
/** The same for meetings, until the school's server has named its own. */
export const MEETING_STUN_SERVERS = stunServers(import.meta.env.VITE_MEETING_STUN_SERVERS)
/** The embed page of an online viewer for office files. Without it no document's address leaves the school. */
export const officeViewerAddress = import.meta.env.VITE_OFFICE_VIEWER_URL || ''

/** Finds places by name. Without it no search is offered. */
export const geocodingAddress = import.meta.env.VITE_GEOCODING_URL || ''
/** Two members of every curriculum document's team who are not on the staff. Without a name a dotted line is printed. */
export const kospTeamNames = {
  inspector: import.meta.env.VITE_KOSP_INSPECTOR || '',
  committeeChair: import.meta.env.VITE_KOSP_COMMITTEE_CHAIR || '',
}

/** The number and date of homeroom decrees that are issued together. `{tahun}` stands for the year in which the school year begins. */
export const homeroomDecree = {
  number: import.meta.env.VITE_DECREE_NUMBER || '',
  date: import.meta.env.VITE_DECREE_DATE || '',
}

/** Signs the networking programme's examination papers where the school's chart names no head for it. */
export const defaultHeadOfNetworking = {
  personName: import.meta.env.VITE_KAPROG_TKJ_NAME || '',
  nip: import.meta.env.VITE_KAPROG_TKJ_NIP || '',
}

/** Opens WhatsApp with a text, for a chat that the user then chooses. */
export const whatsappHost = import.meta.env.VITE_WHATSAPP_HOST || 'api.whatsapp.com'
