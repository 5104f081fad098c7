import { endAttemptsAbove, nameAttempt } from './attempts'
import { withPlainQuotes } from './format'
import { logger } from './logger'
import { platformDomain } from './platform'
import { getServerOrigin } from './server'
import { readSessionKey, saveTokens, SUPPORT, type Tokens } from './storage'
import { inTurn } from './turns'
import { inSession, sessionSignal } from './work'

type Paging = { page: number; limit?: number; total: number; totalPages: number }

/** What every answer of the server looks like. */
export type Envelope<T> = { success: boolean; data: T; message?: string; pagination?: Paging; meta?: Paging }

type Refusal = { isRefusal: boolean; status: number; code?: string; data?: unknown; details?: unknown }

/** A failure worded for people. The text is empty when the server gave no reason. */
export class Failure extends Error {
  /** The server answered and said no. Otherwise the request itself failed, and may succeed when tried again. */
  readonly isRefusal: boolean
  readonly status: number | undefined
  /** What a refusal brings along, for screens that treat one apart. */
  readonly code: string | undefined
  readonly data: unknown
  readonly details: unknown

  constructor(message: string, answer?: Refusal) {
    super(message)
    this.isRefusal = answer?.isRefusal ?? false
    this.status = answer?.status
    this.code = answer?.code
    this.data = answer?.data
    this.details = answer?.details
  }
}

/** The server has answered, and said no. */
export const isRefusal = (error: unknown): error is Failure => error instanceof Failure && error.isRefusal

export type Method = 'get' | 'post' | 'put' | 'patch' | 'delete'

export type RequestOptions = {
  /** Missing values are left out of the address; empty texts are sent. */
  params?: Record<string, string | number | boolean | null | undefined>
  /** A record, or `FormData` with files. */
  data?: unknown
  headers?: Record<string, string>
  /** `blob` for a file: the answer is then the file itself. */
  responseType?: 'json' | 'blob'
  /** The address may answer without the envelope: its answer then arrives as `data`. A refusal still throws. */
  bare?: boolean
  /** In milliseconds; otherwise a minute, and half an hour for files. */
  timeout?: number
  signal?: AbortSignal
  /** A `post` that sets something, or only reads: sent twice it does no harm, and must not be taken for one request. */
  repeatable?: boolean
  /** A `post` of what may soon happen again, such as a card's tap or a message: minutes later, the same is another one. */
  event?: boolean
  /** What nobody has typed into a `post`, by field: the next free number, the present time. A second try may bring others. */
  proposed?: Record<string, unknown>
  /** Asks in the name of another session, which this request then neither renews nor ends. */
  token?: string
  /** For the parents' portal: asks the page's own origin, and names nobody and no school except by `token`. */
  tokenOnly?: boolean
  /** Is told the whole percentage that has been sent. */
  onUploadProgress?: (percent: number) => void
}

export type Answer<T> = { status: number; headers: Headers; data: Envelope<T> }

/** All that begins like this is answered to everyone, and asked without the session's token. */
const publicPaths = [
  '/public/',
  '/auth/login',
  '/auth/register',
  '/auth/tenant-info',
  '/auth/registration-preset',
  '/auth/dev/tenants',
  '/auth/check-domain',
  '/auth/check-email',
  '/auth/refresh',
  '/auth/verify-email',
  '/auth/resend-verification',
  '/auth/request-password-reset',
  '/auth/confirm-password-reset',
  '/sekolah/lookup-npsn',
]

/** Stands among the open paths, but belongs to the school's staff. */
const PORTAL_MANAGEMENT = '/public/portal/manage/'

export const isPublicApiPath = (method: string, path: string) =>
  (publicPaths.some((start) => path.startsWith(start)) && !path.startsWith(PORTAL_MANAGEMENT)) ||
  (method === 'get' && path.startsWith('/system/config'))

/** `https://sekolah.kelvora.test/api` */
export const getApiBaseUrl = () => `${getServerOrigin()}/api`

/** Sends one request. Whatever is not a success throws a `Failure`, also a refusal under status 200. */
async function request<T>(method: Method, address: string, options: RequestOptions = {}): Promise<Answer<T>> {
  const path = `/${address.replace(/^\/?(api\/)?/, '')}`
  if (/^\/?api\//.test(address)) logger.warn(`Detected double /api prefix in request to ${address}. Auto-fixing.`)
  if (method !== 'post' || options.repeatable || options.responseType === 'blob' || path.startsWith('/auth/')) {
    const answer = await ask<T>(method, path, options)
    if (method !== 'get' && method !== 'post') endAttemptsAbove(path)
    return answer
  }
  const { params, data, proposed, event: isEvent, token = readSessionKey('access_token') ?? '' } = options
  const attempt = nameAttempt({
    path,
    data,
    context: [params, decodeTokenClaims(token)?.sub],
    proposed,
    isEvent,
  })
  // Not a header: between two origins, as in the phone app, browsers refuse those that a server does not list.
  const named = { ...options, data: attempt.data, params: { ...params, attempt: attempt.name } }
  const answer = await ask<T>(method, path, named).catch((error: unknown) => {
    if (isRefusal(error)) attempt.end()
    throw error
  })
  attempt.end()
  endAttemptsAbove(path)
  const recorded = answer.headers.get('x-recorded-at')
  const isAnother = recorded && attempt.mayBeAnother && (await isMeantAgain(new Date(recorded)))
  return isAnother ? request(method, address, options) : answer
}

type Asking = (recorded: Date) => Promise<boolean>

const once: Asking = () => Promise.resolve(false)
let isMeantAgain = once

/** Asks whoever enters again what the server has recorded already, though its answer was lost, whether to record another. */
export const onRecordedBefore = (ask: Asking) => {
  isMeantAgain = ask
  return () => {
    isMeantAgain = once
  }
}

/** Renews a session that has run out meanwhile, and asks once more. */
async function ask<T>(method: Method, path: string, options: RequestOptions): Promise<Answer<T>> {
  const token = readSessionKey('access_token')
  const session = sessionSignal()
  try {
    return await send<T>(method, path, options)
  } catch (error) {
    const isOurs = !isPublicApiPath(method, path) && !options.token && !options.tokenOnly
    if (!(isOurs && error instanceof Failure && error.status === 401)) throw error
    if (token) await renewSession(token)
    const renewed = readSessionKey('access_token')
    // Somebody has emptied the browser's storage.
    if (!token && !renewed) onRefused()
    // Whoever has come since does not finish what another began.
    if (!token || !renewed || session.aborted || !isSameOwner(token, renewed)) throw error
    return send<T>(method, path, options)
  }
}

function isSameOwner(before: string, now: string) {
  const [first, second] = [decodeTokenClaims(before), decodeTokenClaims(now)]
  return !first || !second || first.sub === second.sub
}

/** What arrives after its session is told to nobody. A sign-in, and whatever needs none, belongs to no session. */
function tell<T>(method: Method, path: string, options: RequestOptions = {}): Promise<Answer<T>> {
  const answer = request<T>(method, path, options)
  const isApart = path.startsWith('/auth/') || isPublicApiPath(method, path) || options.token || options.tokenOnly
  return isApart ? answer : inSession(answer)
}

/** Requests to the school's server, with the whole answer. Most callers want `apiRequest`. */
export const apiClient = {
  request: tell,
  get: <T>(path: string, options?: RequestOptions) => tell<T>('get', path, options),
  post: <T>(path: string, data?: unknown, options?: RequestOptions) => tell<T>('post', path, { ...options, data }),
  put: <T>(path: string, data?: unknown, options?: RequestOptions) => tell<T>('put', path, { ...options, data }),
  patch: <T>(path: string, data?: unknown, options?: RequestOptions) => tell<T>('patch', path, { ...options, data }),
  delete: <T>(path: string, options?: RequestOptions) => tell<T>('delete', path, options),
}

const unreachable = 'Tidak dapat terhubung ke server. Periksa koneksi internet Anda.'
/** Nobody knows then whether the server has done what it was asked. */
const unanswered = 'Jawaban server tidak diterima. Data mungkin sudah tersimpan: periksa dahulu sebelum mengirim lagi.'

/** What is said where no answer can be read, if anything is known at all. */
function silence(method: Method, path: string, { repeatable, responseType }: RequestOptions) {
  const mayHaveChanged = method !== 'get' && !repeatable && responseType !== 'blob' && !path.startsWith('/auth/')
  return mayHaveChanged && navigator.onLine ? unanswered : unreachable
}

async function send<T>(method: Method, path: string, options: RequestOptions): Promise<Answer<T>> {
  const { params = {}, data, responseType = 'json', signal, onUploadProgress } = options
  // A scanned paper takes minutes where the network is weak.
  const { timeout = data instanceof FormData ? 30 * 60_000 : 60_000 } = options
  const url = new URL((options.tokenOnly ? `${location.origin}/api` : getApiBaseUrl()) + path)
  for (const [name, value] of Object.entries(params)) {
    if (value === undefined || value === null) continue
    // A phone's keyboard adds a blank to the word that it completes, and names are kept with a plain apostrophe.
    url.searchParams.set(name, /^(search|q)$/.test(name) ? withPlainQuotes(String(value)).trim() : String(value))
  }
  const headers = requestHeaders(method, path, options)
  // The browser itself writes the border between the parts of a form with files.
  if (!(data instanceof FormData)) headers.set('Content-Type', 'application/json')
  const body = data instanceof FormData ? data : data === undefined ? null : JSON.stringify(data)
  const silent = silence(method, path, options)
  const init = { method: method.toUpperCase(), headers, body, signal: eitherOf(AbortSignal.timeout(timeout), signal) }
  const sending = onUploadProgress
    ? upload(url, init, onUploadProgress)
    : fetch(url, { ...init, credentials: 'include' })
  const lost = async (error: unknown): Promise<never> => {
    if (signal?.aborted) throw error
    const changed = await unreadableFileIn(data)
    if (changed === undefined) throw new Failure(silent)
    throw changedFile(changed)
  }
  const response = await sending.catch(lost)
  noteServer(response.headers, responseType)

  const { status, ok } = response
  const file = ok && responseType === 'blob' ? await response.blob().catch(lost) : undefined
  const refusal = file && (await refusalIn(file))
  if (file && !refusal) return { status, headers: response.headers, data: file as never }
  const answer: (Envelope<T> & { code?: string; error?: unknown; details?: unknown }) | null =
    refusal ?? (ok && options.bare ? await enveloped(response) : await response.json().catch(() => null))
  if (ok && answer?.success) return { status, headers: response.headers, data: answer }
  const isRefusal = status < 500 && (answer?.success === false || !ok)
  const isUnread = !isRefusal && (ok || !answer) && silent === unanswered
  const hasSession = headers.has('Authorization')
  const message = wording(status, answer?.message || answer?.error, hasSession) || (isUnread ? silent : '')
  if (status === 403) logger.warn('Access Forbidden (403)', { path, method, message })
  if (status >= 500) logger.error('Server Error (5xx)', { path, status })
  throw new Failure(message, { isRefusal, status, code: answer?.code, data: answer?.data, details: answer?.details })
}

/** Browsers hold on to the file that was chosen: whoever corrects it and tries again has to choose it anew. */
export const changedFile = (name: string) =>
  new Failure(`Berkas "${name}" telah diubah atau dipindahkan sejak dipilih. Pilih berkasnya sekali lagi.`, {
    isRefusal: true,
    status: 0,
  })

/** The name of a file that can no longer be sent. */
async function unreadableFileIn(data: unknown) {
  if (!(data instanceof FormData)) return undefined
  for (const file of data.values()) {
    if (!(file instanceof File)) continue
    const isReadable = await new Response(file.slice(0, 1)).arrayBuffer().then(
      () => true,
      () => false,
    )
    if (!isReadable) return file.name
  }
  return undefined
}

/** A bare answer in the envelope of all others. What is no JSON, such as a proxy's page, stays a failure. */
async function enveloped(response: Response) {
  const body = response.status === 204 ? null : await response.json().catch(() => undefined)
  if (body === undefined) return null
  const hasEnvelope = body?.success === false || (body?.success === true && 'data' in body)
  return hasEnvelope ? body : { success: true, data: body, message: body?.message }
}

/** What the server says in place of a file. A backup is JSON, too, but never so short. */
async function refusalIn(file: Blob) {
  if (!file.type.includes('json') || file.size > 10_000) return undefined
  const answer = await file
    .text()
    .then(JSON.parse)
    .catch(() => null)
  return answer?.success === false ? answer : undefined
}

/** `AbortSignal.any`, which phones of 2023 lack. */
function eitherOf(limit: AbortSignal, signal?: AbortSignal) {
  if (!signal) return limit
  const either = new AbortController()
  for (const one of [limit, signal]) {
    if (one.aborted) either.abort()
    else one.addEventListener('abort', () => either.abort(), { once: true })
  }
  return either.signal
}

/** Only a session can have ended: whoever is signing in was refused for another reason. */
function wording(status: number, message: unknown, hasSession = true) {
  if (typeof message === 'string' && message) {
    return /access denied/i.test(message)
      ? 'Akses ditolak. Anda tidak memiliki izin untuk melakukan aksi ini.'
      : message
  }
  if (status === 401 && hasSession) return 'Sesi login Anda telah berakhir. Silakan login kembali.'
  if (status === 403) {
    return 'Akses ditolak: Anda tidak memiliki wewenang atau lisensi untuk melakukan tindakan ini.'
  }
  return ''
}

/** `fetch` cannot tell how much has been sent. */
function upload(
  url: URL,
  init: { method: string; headers: Headers; body: XMLHttpRequestBodyInit | null; signal: AbortSignal },
  onProgress: (percent: number) => void,
) {
  return new Promise<Response>((resolve, reject) => {
    const sending = new XMLHttpRequest()
    sending.open(init.method, url)
    sending.withCredentials = true
    sending.responseType = 'arraybuffer'
    init.headers.forEach((value, name) => sending.setRequestHeader(name, value))
    sending.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      if (lengthComputable) onProgress(Math.round((loaded * 100) / total))
    }
    sending.onload = () => {
      const lines = sending.getAllResponseHeaders().trim().split(/\r?\n/)
      const headers = lines.map((line): [string, string] => {
        const colon = line.indexOf(':')
        return [line.slice(0, colon), line.slice(colon + 1).trim()]
      })
      resolve(new Response(sending.status === 204 ? null : sending.response, { status: sending.status, headers }))
    }
    sending.onerror = sending.onabort = () => reject(new TypeError('Upload failed'))
    init.signal.addEventListener('abort', () => sending.abort())
    sending.send(init.body)
  })
}

/** Tells the server which school is asked, and who asks. A caller cannot speak for another school or person. */
function requestHeaders(method: Method, path: string, options: RequestOptions) {
  const headers = new Headers(options.headers)
  for (const name of ['Authorization', 'X-Tenant-ID', 'X-Skip-Tenant', 'Content-Type']) headers.delete(name)
  if (options.tokenOnly) return new Headers(options.token ? { Authorization: `Bearer ${options.token}` } : {})
  const host = location.hostname
  const token = options.token ?? readSessionKey('access_token')
  const isOpen = isPublicApiPath(method, path)
  const support = supportToken()
  const own = {
    'X-Tenant-Host': host,
    'X-Tenant-Sub': host.endsWith(`.${platformDomain}`) && host.slice(0, -platformDomain.length - 1),
    'X-Tenant-Domain': readSessionKey('tenant_domain'),
    Authorization: !isOpen && token && `Bearer ${token}`,
    'X-Support-Token': support && `Bearer ${support}`,
    'X-Skip-Tenant': !isOpen && token && isPlatformToken(token) && 'true',
    // A file does not say whose it is: its server asks for the school.
    'X-Tenant-ID': options.responseType === 'blob' && readSessionKey('tenant_id'),
  }
  for (const [name, value] of Object.entries(own)) if (value) headers.set(name, value)
  return headers
}

/** Only for the server that has issued it. */
function supportToken(): string | undefined {
  const session = localStorage.getItem(SUPPORT)
  try {
    const { server, state } = JSON.parse(session ?? '{}')
    return server === getServerOrigin() ? state?.token : undefined
  } catch (error) {
    logger.error('Failed to parse support_auth_state for X-Support-Token injection:', error)
    return undefined
  }
}

/** Staff of the platform belong to no school. */
function isPlatformToken(token: string) {
  const claims = decodeTokenClaims(token)
  const schools = [readSessionKey('tenant_id'), claims?.tenantId ?? claims?.tenant_id]
  const role = claims?.roleName ?? claims?.role?.name
  return role === 'SUPERADMIN' && schools.some((id) => ['', 'system'].includes((id ?? '').trim().toLowerCase()))
}

export type TokenClaims = {
  /** Whose it is. */
  sub?: string
  exp?: number
  roleName?: string
  role?: { name?: string }
  tenantId?: string
  tenant_id?: string
}

let decoded: { token: string; claims?: TokenClaims } | undefined

/** What a token says about its owner. Only the server can tell whether it is true. */
export function decodeTokenClaims(token: string): TokenClaims | undefined {
  if (decoded?.token === token) return decoded.claims
  decoded = { token }
  const payload = token.split('.')[1]
  if (!payload) return undefined
  try {
    const bytes = Uint8Array.from(atob(payload.replace(/-/g, '+').replace(/_/g, '/')), (c) => c.charCodeAt(0))
    decoded.claims = JSON.parse(new TextDecoder().decode(bytes))
  } catch (error) {
    logger.error('Failed to decode JWT payload for role/tenant detection:', error)
  }
  return decoded.claims
}

/** Which node of the server answered, and how far this device's clock is from the server's. */
function noteServer(headers: Headers, responseType: RequestOptions['responseType']) {
  const page = globalThis as { __BACKEND_NODE_ID__?: string; __SERVER_TIME_OFFSET__?: number }
  const node = headers.get('x-backend-node')
  if (node) {
    page.__BACKEND_NODE_ID__ = node
    dispatchEvent(new CustomEvent('kelvora:backend-node', { detail: node }))
  }
  const at = Date.parse(headers.get('date') ?? '')
  // A file may come from the browser's own store, with the date on which it was first read.
  if (!Number.isNaN(at) && responseType !== 'blob') page.__SERVER_TIME_OFFSET__ = Date.now() - at
}

let onRefused = () => {}

/** Told when the server will not renew the session any more. */
export const onSessionEnd = (listener: () => void) => {
  onRefused = listener
}

const renewals = new Map<string, Promise<void>>()

/**
 * Gets a new token in place of a refused one. All that were refused together share one renewal. A refresh token works
 * once, so a tab waits while another renews, and then finds the new one.
 */
export async function renewSession(refused: string): Promise<void> {
  if (isRenewed(refused)) return
  const renewal =
    renewals.get(refused) ??
    inTurn('kelvora_renewal', () => renew(refused)).finally(() => {
      renewals.delete(refused)
    })
  renewals.set(refused, renewal)
  return renewal
}

const isRenewed = (refused: string) => ![null, refused].includes(readSessionKey('access_token'))

async function renew(refused: string) {
  if (isRenewed(refused)) return
  const refreshToken = readSessionKey('refresh_token')
  try {
    if (!refreshToken) throw new Failure(wording(401, ''), { isRefusal: true, status: 401 })
    const { data } = await send<Tokens>('post', '/auth/refresh', { data: { refreshToken }, timeout: 30_000 })
    if (!data.data?.token) throw new Failure(wording(401, ''), { isRefusal: true, status: 401 })
    // Whoever has signed out or become someone else meanwhile stays so.
    if (readSessionKey('refresh_token') === refreshToken) saveTokens(data.data, true)
  } catch (error) {
    // A server out of reach or too busy has not ended the session: the next request tries again.
    if (!isRefusal(error) || error.status === 429) throw error
    // Another page of the browser may have renewed it without waiting for its turn: the new one is on its way here.
    await new Promise((resolve) => setTimeout(resolve, 1000))
    if (isRenewed(refused)) return
    if (readSessionKey('access_token') === refused) onRefused()
    throw error
  }
}
