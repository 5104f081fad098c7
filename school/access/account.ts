import { heads, smallPosts } from '../academic/posts.ts'
import { administrators, admits, holdersOf, may } from '../engine/access.ts'
import { forbidden, Refusal, text, type Call } from '../engine/action.ts'
import type { Doc } from '../engine/store.ts'
import { postsOf, roleId } from './people.ts'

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

/** The staff office keeps the staff's accounts. */
const accountKeepers = [...heads, holdersOf('TU_KEPALA', 'TU_KEPEGAWAIAN')]

/**
 * Whoever sets how an account signs in can take it over, with all that its posts open: an administrator's and the
 * principal's are left to administrators, those of other office holders to the staff office.
 */
export function mayChangeAccount(call: Call, user: Doc) {
  if (user.id === call.user.id || admits(administrators, call)) return true
  const codes = postsOf(call.records, user.id).map(({ unit }) => text(unit.kode))
  if (user.role_id === roleId('ADMIN') || codes.includes('KEPALA_SEKOLAH')) return false
  return codes.every((code) => smallPosts.includes(code)) || may(accountKeepers, call)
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
  if (!name || !wanted || [name, full_name].includes(text(wanted))) return name
  if (!admits(administrators, call)) {
    throw new Refusal(422, 'Nama akun ini mengikuti data guru atau siswa. Ubah namanya di sana.')
  }
  if (guru) records.put('academic/guru', { ...guru, nama_guru: text(wanted) })
  else if (siswa) records.put('academic/siswa', { ...siswa, nama_siswa: text(wanted) })
  return text(wanted)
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
  const isTouched = !!password || changed.email !== user.email || changed.status !== user.status
  if (isTouched && !mayChangeAccount(call, user)) throw forbidden()
  records.put('user', changed)
  if (password) accounts.setPassword(records.school, user.id, checkPassword(password))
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
  return role
}
