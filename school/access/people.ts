import { text, type User } from '../engine/action.ts'
import { completed, rightsOfRole } from '../engine/capabilities.ts'
import { today } from '../engine/clock.ts'
import type { Doc, Records, Seed, Seeds, Store } from '../engine/store.ts'
import { demoStaff } from '../seed/staff.ts'

type Reader = Pick<Records, 'get' | 'find'>
type Role = Doc & { name: string; permissions: string[] }

/** The roles of a school: those that all schools share, as far as it has not changed them, and its own. */
export function rolesOf(store: Store, school: string): Role[] {
  const own = school === 'system' ? [] : store.of(school).find('role')
  const roles = new Map([...store.of('system').find('role'), ...own].map((role) => [role.id, role]))
  return [...roles.values()] as Role[]
}

/** Posts belong to an account, or to a person who has none yet: one that is opened later gets the person's id. */
export const holderOf = ({ id, user_id }: Doc) => text(user_id ?? id)

/**
 * Who holds a post in the active school year, or in the one that is named. Where that one names nobody, it is who did so
 * in the latest year before. An appointment for a coming year gives nothing yet.
 */
export function holdersIn(records: Reader, unit: unknown, tahun_pelajaran_id?: string | null) {
  const year = tahun_pelajaran_id
    ? records.get('academic/tahun-pelajaran', tahun_pelajaran_id)
    : records.find('academic/tahun-pelajaran', { is_active: true })[0]
  const now = year?.tahun ?? ''
  const yearOf = (member: Doc) => records.get('academic/tahun-pelajaran', member.tahun_pelajaran_id)?.tahun ?? now
  const soFar = records
    .find('academic/struktur-anggota', { struktur_id: unit })
    .filter((one) => !now || yearOf(one) <= now)
  const latest = soFar.map(yearOf).sort().at(-1)
  return soFar.filter((one) => yearOf(one) === latest && one.is_active !== false)
}

/** Whoever gives up a post has had a last day in it, unless its school year is still to come: then he never held it. */
export function ended(records: Reader, member: Doc): Doc {
  const [running] = records.find('academic/tahun-pelajaran', { is_active: true })
  const year = records.get('academic/tahun-pelajaran', member.tahun_pelajaran_id)
  const isToCome = !!year && year.tahun > (running?.tahun ?? '')
  return { ...member, is_active: false, end_date: isToCome ? null : today() }
}

/** Who holds a post now: it belongs to a school year, and gives nothing in another. */
export function holdersNow(records: Reader, unit: Doc) {
  if (unit.kode === 'WALIKELAS') return holdersIn(records, unit.id)
  const year = records.find('academic/tahun-pelajaran', { is_active: true })[0]?.id
  return records
    .find('academic/struktur-anggota', { struktur_id: unit.id })
    .filter(({ is_active }) => is_active !== false)
    .filter(({ tahun_pelajaran_id: ofYear }) => !year || !ofYear || ofYear === year)
}

/** A student's post ends with leaving the school, a class officer's also with leaving the class. */
export function hasLapsed(records: Reader, member: Doc, unit: Doc) {
  const siswa = records.get('academic/siswa', member.siswa_id)
  return !!siswa && (siswa.status !== 'AKTIF' || (unit.kode === 'PETUGAS_KELAS' && unit.kelas_id !== siswa.kelas_id))
}

/** The posts that somebody holds, with the unit of the organisation structure that each belongs to. */
export const postsOf = (records: Reader, user: string) =>
  records
    .find('academic/struktur-anggota', { user_id: user })
    .map((member) => ({ member, unit: records.get('academic/struktur-organisasi', member.struktur_id) }))
    .filter((post): post is { member: Doc; unit: Doc } => !!post.unit)
    .filter(({ member, unit }) => !hasLapsed(records, member, unit))
    .filter(({ member, unit }) => holdersNow(records, unit).some(({ id }) => id === member.id))

/** The posts that somebody held in another school year; those of now where none is named. */
export function postsIn(records: Reader, user: string, tahun_pelajaran_id: unknown) {
  const year = records.get('academic/tahun-pelajaran', tahun_pelajaran_id)
  if (!year || year.is_active) return postsOf(records, user)
  return records
    .find('academic/struktur-anggota', { user_id: user, tahun_pelajaran_id: year.id })
    .filter(({ is_active }) => is_active !== false)
    .flatMap((member) => {
      const unit = records.get('academic/struktur-organisasi', member.struktur_id)
      return unit ? { member, unit } : []
    })
}

/** The class that somebody is homeroom teacher of. */
export function homeroomOf(records: Reader, user: string) {
  const all = postsOf(records, user).filter(({ unit }) => unit.kode === 'WALIKELAS')
  const open = all.filter(({ unit }) => records.get('academic/kelas', unit.kelas_id)?.is_active !== false)
  const led = open.length ? open : all
  // A new class comes before the one that he goes on leading until somebody else does.
  const post = led.find(({ member }) => !member.is_carried) ?? led[0]
  const kelas = post && records.get('academic/kelas', post.unit.kelas_id)
  return kelas ? { ...kelas, Jurusan: records.get('academic/jurusan', kelas.jurusan_id) ?? null } : null
}

/** A user as the application knows him: what he may do follows from his role and his posts. */
export function sessionUser(store: Store, school: string, id: string): User | undefined {
  const records = store.of(school)
  const stored = records.get('user', id)
  if (!stored) return undefined
  const role = rolesOf(store, school).find((one) => one.id === stored.role_id)
  const { name = '', permissions = [], ...more } = role ?? {}
  const posts = postsOf(records, id)
  const codes = [...new Set(posts.map(({ unit }) => text(unit.kode)))]
  const guru = records.find('academic/guru', { user_id: id })[0]
  // Whoever is named an examiner may grade: that opens the examination.
  const examines =
    !!guru && records.find('hubin/penempatan').some(({ nilai_json }) => nilai_json?.penguji_id === guru.id)
  const asExaminer = examines ? ['hubin.guidance.manage'] : []
  const granted = [permissions, ...posts.map(({ unit }) => unit.permissions), stored.capabilities, asExaminer]
  const capabilities = completed(granted.flatMap((list) => (list || []) as string[]))
  const siswa = records.find('academic/siswa', { user_id: id })[0]
  return {
    ...stored,
    full_name: text(stored.full_name),
    email: text(stored.email),
    role: { ...more, name, permissions },
    capabilities,
    tenant_id: school,
    tenant: store.of('system').get('tenant', school) ?? null,
    has_completed_onboarding: stored.has_completed_onboarding ?? true,
    position_codes: codes,
    positions: posts.map(({ unit }) => ({ id: unit.id, code: unit.kode, name: unit.nama })),
    ...(guru && teacherFields(records, guru, posts)),
    ...(siswa && studentFields(records, siswa, posts)),
  }
}

function teacherFields(records: Reader, guru: Doc, posts: ReturnType<typeof postsOf>) {
  const kelas = homeroomOf(records, holderOf(guru))
  const led = posts.filter(({ unit }) => unit.kode === 'KAPROG')
  const active_p5_count = records
    .find('rapor/p5/fasilitator', { guru_id: guru.id })
    .map(({ projek_id }) => records.get('rapor/p5/projek', projek_id)?.tahun_pelajaran_id)
    .filter((year) => records.get('academic/tahun-pelajaran', year)?.is_active).length
  const jabatan_list = posts.map(({ unit }) => unit.kode)
  return {
    isTeacher: guru.jenis_ptk !== 'TENAGA_KEPENDIDIKAN',
    guru_id: guru.id,
    guru_profile: {
      ...guru,
      wali_kelas_di: kelas,
      jabatan_list,
      is_fasilitator_p5: active_p5_count > 0,
      active_p5_count,
    },
    ...(kelas && { walikelas_kelas: kelas, kelas_ids: [kelas.id] }),
    ...(led[0] && {
      kaprog_jurusan: records.get('academic/jurusan', led[0].unit.unit_id) ?? null,
      unit_ids: led.map(({ unit }) => unit.unit_id),
    }),
  }
}

/** The posts that the homeroom teacher has given a student. */
export const classRolesOf = (records: Reader, siswa: Doc) =>
  postsOf(records, holderOf(siswa))
    .filter(({ unit }) => unit.kode === 'PETUGAS_KELAS')
    .map(({ member, unit }) => ({
      id: member.id,
      is_leader: member.is_leader === true,
      custom_title: member.custom_title ?? null,
      position_name: 'Petugas Kelas',
      kelas_nama: records.get('academic/kelas', unit.kelas_id)?.nama_kelas ?? null,
      tahun_pelajaran: records.get('academic/tahun-pelajaran', member.tahun_pelajaran_id)?.tahun ?? null,
    }))

function studentFields(records: Reader, siswa: Doc, posts: ReturnType<typeof postsOf>) {
  // A graduate's record may still name the last class, in which others sit by now.
  const kelas_id = siswa.status === 'LULUS' ? null : siswa.kelas_id
  const kelas = records.get('academic/kelas', kelas_id)
  const managed = posts.filter(({ unit }) => unit.kode === 'PETUGAS_KELAS').map(({ unit }) => unit.kelas_id)
  return {
    isStudent: true,
    siswa_id: siswa.id,
    nis: siswa.nis,
    assignments: classRolesOf(records, siswa),
    kelas_nama: kelas?.nama_kelas ?? null,
    siswa_profile: { ...siswa, kelas_id, nama_kelas: kelas?.nama_kelas ?? null, Kelas: kelas ?? null },
    ...(managed.length && { kelas_ids: managed }),
  }
}

const roleNames: Record<string, string> = {
  SUPERADMIN: 'Super-administrator platform',
  PLATFORM_SUPPORT: 'Dukungan platform',
  ADMIN: 'Administrator sekolah',
  GURU: 'Guru',
  TENDIK: 'Tenaga kependidikan',
  SISWA: 'Siswa',
  ORANG_TUA: 'Orang tua atau wali',
  ANGGOTA_KOPERASI_EXTERNAL: 'Anggota koperasi dari luar sekolah',
}

export const roleId = (name: string) => `role-${name.toLowerCase()}`

const seedRoles: Seed = () =>
  Object.entries(roleNames).map(([name, description]) => {
    return { id: roleId(name), name, description, permissions: rightsOfRole[name] ?? [] }
  })

const account = (id: string, email: string, full_name: string, role: string, more = {}): Doc => {
  return { id, email, full_name, role_id: roleId(role), status: 'ACTIVE', ...more }
}

/** Everybody of the first school has an account; some were switched off. */
const seedUsers: Seed = (school) => {
  const demo = demoStaff.map(({ login, name, role, capabilities }) =>
    account(login, `${login}@sekolah.test`, name, role, capabilities && { capabilities }),
  )
  const named = new Set(demo.map(({ id }) => id))
  const staff = school.find('academic/guru').filter(({ user_id }) => !named.has(text(user_id)))
  const pupils = school.find('academic/siswa')
  return [
    ...demo,
    ...staff.map(({ user_id, nama_guru, jenis_ptk }) =>
      account(
        text(user_id),
        `${text(user_id)}@sekolah.test`,
        text(nama_guru),
        isOffice(jenis_ptk) ? 'TENDIK' : 'GURU',
        { status: haveLeft.includes(text(user_id)) ? 'INACTIVE' : 'ACTIVE' },
      ),
    ),
    ...pupils.map(({ user_id, nama_siswa, nisn, status }) => {
      const isDemo = ['siswa', 'petugas', 'alumni'].includes(text(user_id))
      const isOwn = !!nisn && school.find('academic/siswa', { nisn }).length === 1
      const email = isDemo ? `${user_id}@sekolah.test` : `${text(isOwn ? nisn : user_id)}@siswa.sekolah.test`
      const isHere = status === 'AKTIF' || isDemo
      return account(text(user_id), email, text(nama_siswa), 'SISWA', { status: isHere ? 'ACTIVE' : 'INACTIVE' })
    }),
  ]
}

/** They have no lessons and no posts. */
const haveLeft = ['guru-079', 'guru-080', 'staf-009']

const isOffice = (jenis_ptk: unknown) => jenis_ptk === 'TENAGA_KEPENDIDIKAN'

export const peopleSeeds: Seeds = {
  cakrawala: { user: seedUsers },
  samudra: { user: () => [account('admin-samudra', 'admin@sekolah2.test', 'Yohana Wanggai, S.Pd.', 'ADMIN')] },
  system: {
    role: seedRoles,
    user: () => [
      account('superadmin', 'superadmin@kelvora.test', 'Rangga Aditya', 'SUPERADMIN'),
      account('support', 'support@kelvora.test', 'Andini Larasati', 'PLATFORM_SUPPORT'),
    ],
  },
}
