import { sharedNames } from './hosts'
import { isNativeApp, nativeStore } from './phone'
import { defaultServer, platformDomain } from './platform'
import { readSessionKey, rememberMeStorage } from './storage'

/** What the user has chosen on this device stays; what a login has named goes with its session. */
const CHOSEN = 'kelvora_custom_server_domain'
const NAMED = 'kelvora_login_server'
const localHosts = ['localhost', '127.0.0.1', '10.0.2.2']

/** `https://Sekolah/` is the host `sekolah.kelvora.test`. */
export function normalizeSchoolDomain(text: string) {
  const typed = text
    .replace(/\s/g, '') // phones put some in, and a school's name has them
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/[/?#].*$/, '') // copied from a browser, the address names a page, too
  const host = typed && !typed.includes('.') && !typed.startsWith('localhost') ? `${typed}.${platformDomain}` : typed
  const scheme = localHosts.some((local) => host.includes(local)) ? 'http' : 'https'
  const fullUrl = `${scheme}://${host}`
  return { host, fullUrl, apiUrl: `${fullUrl}/api` }
}

/** All schools sign in there. Any other page belongs to one school, and stays with that school's server. */
const sharedHosts = [defaultServer, platformDomain, ...sharedNames.map((name) => `${name}.${platformDomain}`)]

/** The server that was chosen on this device, else the one that the last login named. */
function storedServer() {
  const mayMove = isNativeApp() || sharedHosts.includes(location.hostname)
  const stored = localStorage.getItem(CHOSEN)?.trim() || (mayMove && readSessionKey(NAMED)?.trim())
  const server = normalizeSchoolDomain(stored || '')
  // One that can be no address would leave the login page, where it is changed, unable to open.
  return server.host && isAddress(server) ? server : undefined
}

const isAddress = ({ fullUrl }: { fullUrl: string }) => URL.canParse(fullUrl)

/** In a browser this name stands for the server that the page came from. */
const isDevelopment = ({ host }: { host: string }) => !isNativeApp() && host === `dev.${platformDomain}`

/** A page that comes from this very computer talks to its own server, whatever has been chosen. */
export const isLocalPage = () => !isNativeApp() && ['localhost', '127.0.0.1'].includes(location.hostname)

/** Where the school's server answers. Worked out for every request, so that a new choice takes effect at once. */
export function getServerOrigin() {
  if (isLocalPage()) return location.origin
  const stored = storedServer()
  if (stored) return isDevelopment(stored) ? location.origin : stored.fullUrl
  return isNativeApp() ? normalizeSchoolDomain(defaultServer).fullUrl : location.origin
}

/** The server's name as people know it. */
export function getServerHostLabel() {
  const stored = storedServer()
  if (stored) return isDevelopment(stored) ? 'localhost' : stored.host
  if (isNativeApp()) return defaultServer
  return location.hostname === 'localhost' ? undefined : location.hostname
}

/** Remembers a school's server, even while it cannot be reached: phones are often set up before they are online. */
export async function saveCustomServerDomain(text: string) {
  const server = normalizeSchoolDomain(text)
  const { host, apiUrl } = server
  if (!host) return { success: false, message: 'Domain sekolah tidak boleh kosong.', apiUrl: '' }
  if (!isAddress(server)) return { success: false, message: 'Domain sekolah tidak valid.', apiUrl: '' }
  const answer = await fetch(`${apiUrl}/health`, {
    headers: { Accept: 'application/json' },
    signal: AbortSignal.timeout(8000),
  }).catch(() => undefined)
  localStorage.setItem(CHOSEN, host)
  await nativeStore.set(CHOSEN, host).catch(() => {})
  const message = answer?.ok ? 'Server sekolah berhasil terhubung.' : 'Domain tersimpan. Menghubungkan ke server...'
  return { success: true, message, apiUrl }
}

export async function clearCustomServerDomain() {
  localStorage.removeItem(CHOSEN)
  await nativeStore.remove(CHOSEN).catch(() => {})
}

/** A login with a password leads on to its school's own server. A link never does: anybody may have written it. */
export const rememberServer = (host: string) => rememberMeStorage.setItem(NAMED, normalizeSchoolDomain(host).host)

export const hasChosenServer = () => !!localStorage.getItem(CHOSEN)

/** At start-up on a phone: its own store still knows the school after the web view was cleared. */
export async function restoreServerChoice() {
  const host = await nativeStore.get(CHOSEN).catch(() => null)
  if (host && !localStorage.getItem(CHOSEN)) localStorage.setItem(CHOSEN, host)
}
