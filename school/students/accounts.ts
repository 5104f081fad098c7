/*
 * Gives students sign-in accounts, one at a time through keepAccount or many at once through the
 * bulk route. Both ways open a missing account with openAccount, which writes the user row and the
 * student's link to it, and set the password afterwards, since that needs the user's id. The bulk
 * run picks its students by scope, then counts for each whether an account was updated, created or
 * failed.
 */
import { hasRealNisn } from '../../src/students/status.ts'
import { changeAccount, freeEmail, givePassword, mayOpenAccount } from '../access/account.ts'
import { holderOf, roleId } from '../access/people.ts'
import { action, Refusal, text, type Answer, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Doc, Row } from '../engine/store.ts'
import { office } from './keepers.ts'

const path = 'academic/siswa'
type Student = Row<typeof path>

function openAccount(call: Call, siswa: Student, email: string) {
  const { nama_siswa: full_name } = siswa
  const id = holderOf(siswa)
  // A graduate keeps an active account. Other statuses, such as CALON, start with an inactive one.
  const status = ['AKTIF', 'LULUS'].includes(text(siswa.status)) ? 'ACTIVE' : 'INACTIVE'
  const user = { id, email: freeEmail(call, email), full_name, role_id: roleId('SISWA'), status }
  call.records.put('user', user)
  // Read anew: the same change may have left the former class behind.
  call.records.put(path, { ...siswa, ...call.records.get(path, siswa.id), user_id: id })
  return user
}

type SignIn = { email?: string | null; password?: string | null }

/** An e-mail address opens an account for a student who has none. Its password is made up until somebody sets one. */
export function keepAccount(call: Call, siswa: Student, { email, password }: SignIn) {
  // With an empty SignIn only the name is handed on, and a student without an account then gets
  // none.
  if (changeAccount(call, siswa.user_id, { email, password, full_name: siswa.nama_siswa })) return
  if (email) {
    const { id } = openAccount(call, siswa, email)
    // An empty string counts as no password here, which ?? would let through.
    givePassword(call, id, password || crypto.randomUUID())
  } else if (password) throw new Refusal(409, 'Siswa ini belum memiliki akun. Isi emailnya.')
}

const request = {
  mode: required(is.oneOf('NISN', 'CUSTOM')),
  targetScope: required(is.oneOf('ALL', 'TINGKAT', 'JURUSAN', 'KELAS', 'SELECTED')),
  ...texts('customPassword', 'status', 'tingkat', 'jurusan_id', 'kelas_id'),
  siswa_ids: is.list(is.id),
}

function targetsOf({ records, body }: CallWith<typeof request>) {
  const selected = new Set(body.siswa_ids)
  const classOf = ({ kelas_id }: Student) => records.get('academic/kelas', kelas_id)
  // A scope sent without its value matches nobody. Without the guard, a missing jurusan_id could
  // equal the undefined of a student who has no class.
  const tests = {
    ALL: () => true,
    TINGKAT: (siswa: Student) => !!body.tingkat && text(classOf(siswa)?.tingkat) === body.tingkat,
    JURUSAN: (siswa: Student) => !!body.jurusan_id && classOf(siswa)?.jurusan_id === body.jurusan_id,
    KELAS: ({ kelas_id }: Student) => !!kelas_id && kelas_id === body.kelas_id,
    SELECTED: ({ id }: Student) => selected.has(id),
  }
  // The status filter holds for SELECTED too: a chosen student of another status is left out and
  // not counted in the total.
  return records.find(path, { status: body.status || 'AKTIF' }).filter(tests[body.targetScope])
}

/** Sets many passwords at once. A NISN serves as one only where it is the student's own. */
function setPasswords(call: CallWith<typeof request>): Answer {
  const { records, accounts, body } = call
  const custom = body.mode === 'CUSTOM' && text(body.customPassword)
  // Compared with false, not tested for truth, so that an empty custom password is refused as
  // well.
  if (custom !== false && custom.length < 6) throw new Refusal(422, 'Kata sandi kustom minimal 6 karakter.')
  const targets = targetsOf(call)
  const counts = { total: targets.length, updated: 0, created: 0, failed: 0 }
  // Hashing one password a thousand times would hold up the whole school for a minute.
  let common: Doc | undefined
  for (const siswa of targets) {
    const { nisn } = siswa
    // Two students with the same NISN both fail in NISN mode, as neither can be told to be its
    // owner.
    const ownNisn = hasRealNisn(nisn) && records.find(path, { nisn }).length === 1 && nisn
    const password = custom || ownNisn
    const known = records.get('user', siswa.user_id)
    if (!password || (known && !mayOpenAccount(call, known))) {
      counts.failed += 1
      continue
    }
    const user = known ?? openAccount(call, siswa, `${ownNisn || siswa.id}@siswa.${records.school}.test`)
    accounts.setPassword(records.school, user.id, common ?? password)
    // The first student's login row is kept and handed to setPassword for the rest. In NISN mode
    // common stays undefined, so each student gets a password of their own.
    if (custom) common ??= records.get('login', user.id)
    records.put('user', { ...user, must_change_password: true })
    counts[known ? 'updated' : 'created'] += 1
  }
  call.announce('siswa_update')
  return { ...counts, message: `${counts.updated + counts.created} kata sandi diatur, ${counts.failed} gagal.` }
}

export const studentAccounts: Family = {
  actions: [
    action({ method: 'post', path: `${path}/bulk-generate-accounts`, who: office, body: request, run: setPasswords }),
  ],
}
