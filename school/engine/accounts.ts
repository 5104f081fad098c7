import { createHash, createHmac, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

import { sessionUser } from '../access/people.ts'
import { Refusal, text, type User } from './action.ts'
import type { Records, Doc, Store } from './store.ts'

export type Accounts = ReturnType<typeof openAccounts>

/** `by` names whoever took the session over, with the school that keeps their account. */
type Claims = { sub: string; tenantId: string; roleName: string; sid: string; exp: number; by?: string }
type Session = Doc & {
  school: string
  user: string
  by?: string
  /** Digests of the refresh tokens that still open it, and how long each does. */
  tokens: { token: string; until: number }[]
  /** Opened with a card: its holder may not know the password. */
  isCard?: boolean
}
type Ticket = Doc & { purpose: string; school: string; user: string; until: number }

const SESSION_MS = 30 * 24 * 60 * 60 * 1000
/** How long a used refresh token goes on: the answer that brought the next one may have been lost. */
const LOST_ANSWER_MS = 2 * 60 * 1000

/** Passwords, tokens and open sessions. Kept apart from users' records, so that no list can show a password. */
export function openAccounts(store: Store, password: string, tokenSeconds: number, onEnd = (_session: string) => {}) {
  const shared = store.of('system')
  const isNew = !shared.get('setting', 'token-secret')
  if (isNew) {
    shared.put('setting', { id: 'token-secret', value: randomBytes(32).toString('hex') })
    // Everybody whom the school opens with has this password.
    shared.put('setting', { id: 'first-password', value: hashOnce(password), pin: pinFrom(password) })
  }
  const key = text(shared.get('setting', 'token-secret')!.value)
  const first = shared.get('setting', 'first-password') as Doc & { value: string; pin: string }

  function issue(session: Session) {
    const now = Date.now()
    const token = `${session.id}.${randomBytes(32).toString('hex')}`
    const tokens = session.tokens.filter(({ until }) => until > now)
    shared.put('session', { ...session, tokens: [...tokens, { token: digest(token), until: now + SESSION_MS }] })
    const user = sessionUser(store, session.school, session.user)!
    const claims = { sub: user.id, tenantId: session.school, roleName: user.role.name, sid: session.id }
    const exp = Math.floor(Date.now() / 1000) + tokenSeconds
    return { token: sign({ ...claims, exp, ...(session.by && { by: session.by }) }, key), refreshToken: token }
  }

  const isActive = (school: string, user: User | undefined): user is User =>
    !!user && user.status !== 'INACTIVE' && isOpen(shared.get('tenant', school))

  const accounts = {
    isNew,
    examPin: first.pin,

    matches(school: string, user: string, typed: string) {
      const own = store.of(school).get('login', user)?.password
      return isSame(typed, text(own ?? first.value))
    },

    /** Takes the password, or the login that somebody else has with the same one. */
    setPassword(school: string, user: string, typed: string | Doc, keep?: string) {
      const records = store.of(school)
      records.put('login', { id: user, password: typeof typed === 'string' ? hash(typed) : typed.password })
      const owner = records.get('user', user)
      if (owner?.must_change_password) records.put('user', { ...owner, must_change_password: false })
      accounts.endSessions(school, user, keep)
      accounts.endLinks(school, user)
    },

    /** Links for a new password that were sent before, perhaps to another address. */
    endLinks(school: string, user: string) {
      for (const { id } of shared.find('ticket', { user, school, purpose: 'reset' })) shared.remove('ticket', id)
    },

    /** Also those that this person has opened in another's name. */
    endSessions(school: string, user: string, keep?: string) {
      const borrowed = shared.find('session', { by: borrower(school, user) })
      for (const { id } of [...shared.find('session', { user, school }), ...borrowed]) {
        if (id === keep) continue
        shared.remove('session', id)
        onEnd(id)
      }
    },

    /** A link's secret, good once and for a day. */
    ticket(purpose: string, school: string, user: string) {
      const token = randomBytes(32).toString('hex')
      shared.put('ticket', { id: digest(token), purpose, school, user, until: Date.now() + 24 * 60 * 60 * 1000 })
      return token
    },

    redeem(purpose: string, token: string) {
      const ticket = shared.get('ticket', digest(token)) as Ticket | undefined
      // Mail programs open a link before its reader does. To have verified twice does no harm.
      if (ticket && ticket.purpose !== 'verify') shared.remove('ticket', ticket.id)
      if (ticket?.purpose !== purpose || ticket.until < Date.now()) {
        throw new Refusal(422, 'Tautan sudah kedaluwarsa atau tidak valid. Silakan ajukan permintaan baru.')
      }
      return ticket
    },

    /** `name` is an e-mail address, a NISN, a NIP or the user name of an exam card, which has a PIN. */
    signIn(name: string, typed: string, schools: string[]) {
      let reason = 'Email atau kata sandi salah.'
      for (const school of schools) {
        const [user, pin] = whoIs(store, school, name.trim())
        const found = user && sessionUser(store, school, user)
        if (!found) continue
        // A student's NISN is also the name on their card, where either secret will do.
        const card = store.of(school).get('cbt/kartu', name.trim())
        const isCards = card?.user_id === user && !!card.pin && same(typed, card.pin)
        if (isCards || (pin ? same(typed, pin === true ? first.pin : pin) : accounts.matches(school, user, typed))) {
          const closed = closedBecause(shared.get('tenant', school), found)
          if (closed) {
            reason = closed
            continue
          }
          noteSignIn(store.of(school), user)
          return { school, ...accounts.open(school, user, undefined, isCards || !!pin) }
        }
      }
      throw new Refusal(401, reason)
    },

    open(school: string, user: string, visitor?: User, isCard = false) {
      const id = crypto.randomUUID()
      const by = visitor && borrower(visitor.tenant_id, visitor.id)
      const tokens = issue({ id, school, user, tokens: [], ...(by && { by }), ...(isCard && { isCard }) })
      const more = { ...(by && { is_impersonated: true }), ...(isCard && { must_change_password: false }) }
      return { user: { ...sessionUser(store, school, user)!, ...more }, ...tokens }
    },

    /** A refresh token works once, or again at once: a stolen one is worthless soon after its owner's next renewal. */
    renew(refreshToken: string) {
      const used = digest(refreshToken)
      const session = shared.get('session', refreshToken.split('.')[0]) as Session | undefined
      const known = session?.tokens.find(({ token, until }) => token === used && until > Date.now())
      if (!session || !known || !isActive(session.school, sessionUser(store, session.school, session.user))) {
        throw new Refusal(401, 'Sesi berakhir.')
      }
      const until = Math.min(known.until, Date.now() + LOST_ANSWER_MS)
      return issue({ ...session, tokens: session.tokens.map((one) => (one === known ? { ...one, until } : one)) })
    },

    /** Where no sign-in is needed, a worthless token is none. */
    visitor(token?: string) {
      try {
        return token ? accounts.bearer(token) : undefined
      } catch {
        return undefined
      }
    },

    /** The school always comes from the token, never from what a request claims. */
    bearer(token = '') {
      const claims = read(token, key)
      // A sign-in that has been ended is over at once, not only when its token runs out.
      const session = claims && (shared.get('session', claims.sid) as Session | undefined)
      const user = session && sessionUser(store, claims.tenantId, claims.sub)
      if (!claims || !isActive(claims.tenantId, user)) throw new Refusal(401, 'Sesi berakhir.')
      const more = {
        ...(claims.by && { is_impersonated: true }),
        ...(session?.isCard && { must_change_password: false }),
      }
      return { school: claims.tenantId, session: claims.sid, user: { ...user, ...more } }
    },
  }
  return accounts
}

const borrower = (school: string, user: string) => `${school}/${user}`

export const isOpen = (tenant: Doc | undefined) => !tenant || !['INACTIVE', 'SUSPENDED'].includes(text(tenant.status))

/** Why the right password opens nothing. Nobody else is told. */
function closedBecause(tenant: Doc | undefined, user: User) {
  if (!isOpen(tenant)) return 'Sekolah Anda sedang ditangguhkan atau tidak aktif. Hubungi pengelola platform.'
  if (user.status === 'INACTIVE') return 'Akun Anda dinonaktifkan. Hubungi administrator sekolah.'
  if (user.email_verified === false) return 'Email Anda belum diverifikasi. Periksa kotak masuk Anda.'
  return undefined
}

/** To the hour, which is as fine as anybody is told. */
function noteSignIn(records: Records, id: string) {
  const user = records.get('user', id)!
  if (Date.now() - Date.parse(text(user.last_login)) < 3_600_000) return
  records.put('user', { ...user, last_login: new Date().toISOString() })
}

/** The user who signs in with this name, and the PIN when it stands on an exam card; `true` is the first one. */
function whoIs(store: Store, school: string, name: string): [user?: string, pin?: string | true] {
  const records = store.of(school)
  const byMail = records.find('user', { email: name.toLowerCase() })[0]
  if (byMail) return [byMail.id]
  const person = records.find('academic/guru', { nip: name })[0] ?? records.find('academic/siswa', { nisn: name })[0]
  if (name && person) return [text(person.user_id)]
  const card = records.get('cbt/kartu', name.toUpperCase())
  return card ? [text(card.user_id), text(card.pin) || true] : []
}

const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url')
const seal = (content: string, key: string) => createHmac('sha256', key).update(content).digest('base64url')

function sign(claims: Claims, key: string) {
  const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ ...claims, jti: crypto.randomUUID() })}`
  return `${content}.${seal(content, key)}`
}

function read(token: string, key: string) {
  const [head, body = '', signature = ''] = token.split('.')
  if (!same(signature, seal(`${head}.${body}`, key))) return undefined
  const claims = JSON.parse(Buffer.from(body, 'base64url').toString()) as Claims
  return claims.exp > Date.now() / 1000 ? claims : undefined
}

/** What is kept in place of a token. */
export const digest = (token: string) => createHash('sha256').update(token).digest('hex')
const same = (a: string, b: string) => timingSafeEqual(Buffer.from(digest(a)), Buffer.from(digest(b)))

function hash(password: string, salt = randomBytes(16).toString('hex')) {
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`
}
const isSame = (password: string, stored: string) => same(hash(password, stored.split(':')[0]), stored)

// Hashing is slow on purpose, and tests open many schools with one password.
let hashed: [password: string, hash: string] | undefined
function hashOnce(password: string) {
  if (hashed?.[0] !== password) hashed = [password, hash(password)]
  return hashed[1]
}

/** The PIN of the exam cards that the school opens with. */
const pinFrom = (password: string) => String((parseInt(digest(password).slice(0, 8), 16) % 900_000) + 100_000)
