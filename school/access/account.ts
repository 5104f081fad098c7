import { heads, isOfMajor, mayGive } from '../academic/posts.ts'
import { followAccount, followRecord } from '../cooperative/members/access.ts'
import { administrators, admits, holdersOf, may } from '../engine/access.ts'
import { forbidden, Refusal, text, type Call } from '../engine/action.ts'
import { rightsOfRole } from '../engine/capabilities.ts'
import { today } from '../engine/clock.ts'
import { isSameName } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { postsOf, roleId, rolesOf } from './people.ts'

type Changes = { email?: unknown; status?: unknown; password?: unknown; [field: string]: unknown }

/** An address that nobody else signs in with. */
export function freeEmail(
  { store, shared }: Pick<Call, 'store' | 'shared'>,
  wanted: unknown,
  user?: string,
  school?: string,
) {
  const email = text(wanted).trim().toLowerCase()
  if (!/^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(email)) throw new Refusal(422, 'Format email tidak valid.')
  for (const { id } of shared.find('tenant')) {
    const [other] = store.of(id).find('user', { email })
    if (other && !(other.id === user && id === school)) throw new Refusal(409, 'Email sudah digunakan.')
  }
  return email
}

export function checkPassword(password: unknown) {
  if (text(password).length < 8) throw new Refusal(422, 'Kata sandi minimal 8 karakter.')
  return text(password)
}

/** The staff office closes the accounts of those who leave. */
const accountKeepers = [...heads, holdersOf('TU_KEPALA', 'TU_KEPEGAWAIAN')]

/** An administrator's account and the principal's are left to administrators. */
const isHighest = (call: Call, user: Doc) =>
  user.role_id === roleId('ADMIN') || postsOf(call.records, user.id).some(({ unit }) => unit.kode === 'KEPALA_SEKOLAH')

/**
 * Whoever sets how an account signs in can take it over, so it must open no more than he has himself. Only the heads of
 * programmes and workshops, a third of the staff, are left to the staff office, too. A person who has no account yet
 * holds posts all the same: `id` is then the person's.
 */
export function mayOpenAccount(call: Call, user: Doc) {
  if (user.id === call.user.id || admits(administrators, call)) return true
  const own = [user.capabilities ?? []].flat()
  const isKeeper = may(accountKeepers, call)
  return (
    !isHighest(call, user) &&
    postsOf(call.records, user.id).every(({ unit }) => mayGive(call, unit) || (isKeeper && isOfMajor(unit))) &&
    (may(heads, call) || [...own, ...rightsOfOwnRole(call, user.role_id)].every((right) => call.can(text(right))))
  )
}

export const leftToAdministrators = () =>
  new Refusal(403, 'Orang ini memegang jabatan. Akunnya hanya dapat diatur oleh administrator.')

export function mayCloseAccount(call: Call, user: Doc) {
  return mayOpenAccount(call, user) || (!isHighest(call, user) && may(accountKeepers, call))
}

/** The roles that all schools share are everybody's; one that a school has made itself is an office. */
function rightsOfOwnRole({ store, records }: Call, role_id: unknown) {
  const role = rolesOf(store, records.school).find(({ id }) => id === role_id)
  return role && !rightsOfRole[role.name] ? role.permissions : []
}

/**
 * Whoever stands in the register appears under the name there, and under no other. An administrator who corrects the
 * account's name corrects the register.
 */
function followRegister(call: Call, { id: user_id, full_name }: Doc, wanted: unknown) {
  const { records } = call
  const [guru] = records.find('academic/guru', { user_id })
  const [siswa] = records.find('academic/siswa', { user_id })
  const name = guru?.nama_guru ?? siswa?.nama_siswa
  if (!wanted || [name, full_name].includes(text(wanted))) return name
  if (!admits(administrators, call)) {
    if (name) throw new Refusal(422, 'Nama akun ini mengikuti data guru atau siswa. Ubah namanya di sana.')
    if (records.find('academic/guru').some(({ nama_guru }) => isSameName(nama_guru, wanted)))
      throw new Refusal(422, 'Nama ini milik guru atau staf lain.')
  }
  if (!name) return undefined
  if (guru) {
    records.put('academic/guru', { ...guru, nama_guru: text(wanted) })
    followRecord(records, { ...guru, nama_guru: text(wanted) })
  } else if (siswa) {
    records.put('academic/siswa', { ...siswa, nama_siswa: text(wanted) })
    followRecord(records, { ...siswa, nama_siswa: text(wanted) })
  }
  return text(wanted)
}

/** Whoever is given a password by somebody else, who knows it then, chooses an own one at the next sign-in. */
export function givePassword({ records, accounts, user }: Call, id: string, password: unknown) {
  accounts.setPassword(records.school, id, checkPassword(password))
  const owner = records.get('user', id)
  if (owner && id !== user.id) records.put('user', { ...owner, must_change_password: true })
}

/** Somebody's own new password. The one that the office has given out is none. */
export function choosePassword({ accounts, user, session }: Call, wanted: unknown) {
  const password = checkPassword(wanted)
  if (accounts.matches(user.tenant_id, user.id, password)) {
    throw new Refusal(422, 'Password baru harus berbeda dari password saat ini.')
  }
  accounts.setPassword(user.tenant_id, user.id, password, session)
}

/** Changes how somebody signs in. What is absent or empty stays. Switching the account off ends its sessions. */
export function changeAccount(call: Call, id: unknown, { email, password, ...more }: Changes): Doc | undefined {
  const { records, accounts } = call
  const user = records.get('user', id)
  if (!user) return undefined
  const name = followRegister(call, user, more.full_name)
  const changed: Doc = {
    ...user,
    ...more,
    ...(name && { full_name: name }),
    ...(email ? { email: freeEmail(call, email, user.id, records.school) } : {}),
  }
  if (user.id === call.user.id && changed.status === 'INACTIVE') {
    throw new Refusal(409, 'Akun sendiri hanya dapat dinonaktifkan oleh administrator lain.')
  }
  if ((!!password || changed.email !== user.email) && !mayOpenAccount(call, user)) throw leftToAdministrators()
  if (changed.status !== user.status && !mayCloseAccount(call, user)) throw leftToAdministrators()
  // The days before go on counting whoever leaves.
  const inactive_since = changed.status === 'INACTIVE' ? (user.inactive_since ?? today()) : null
  records.put('user', changed.status === user.status ? changed : { ...changed, inactive_since })
  followAccount(records, changed)
  if (password) givePassword(call, user.id, password)
  else if (changed.email !== user.email) accounts.endLinks(records.school, user.id)
  // With another role, what was opened by the former one must not go on.
  if (changed.status === 'INACTIVE' || changed.role_id !== user.role_id) accounts.endSessions(records.school, user.id)
  return changed
}

/** Whoever is no administrator hands on only the rights that they have themselves. */
export function checkGranted(call: Call, rights: readonly unknown[], before: unknown) {
  const known = new Set([before].flat())
  if (!admits(administrators, call) && rights.some((right) => !known.has(right) && !call.can(text(right)))) {
    throw new Refusal(403, 'Anda hanya dapat memberikan hak akses yang Anda miliki sendiri.')
  }
}

/** Only the platform's super-administrator gives roles that reach beyond one school, only an administrator that role. */
export function checkRole(call: Call, role: Doc | undefined) {
  if (!role) throw new Refusal(422, 'Role tidak ditemukan.')
  if (/^(SUPERADMIN|PLATFORM_)/.test(text(role.name)) && !call.isSuperAdmin) throw forbidden()
  if (role.name === 'ADMIN' && !admits(administrators, call)) throw forbidden()
  checkGranted(call, rightsOfOwnRole(call, role.id), [])
  return role
}
