import { getPositionSlots, getSlotLabel } from '../../src/academic/organisation/positions.ts'
import { postsOf } from '../access/people.ts'
import { administrators, holdersOf, isNamed, may } from '../engine/access.ts'
import { Refusal, text, type Call } from '../engine/action.ts'
import { rightsOfPost } from '../engine/capabilities.ts'
import type { Doc, Kind, Records, Row } from '../engine/store.ts'

const units = 'academic/struktur-organisasi'

/** They alone may give themselves a post, or somebody else one that opens more than they have. */
export const heads = [administrators, holdersOf('KEPALA_SEKOLAH')]

/** Posts that reach no further than one class or club. */
const smallPosts = ['WALIKELAS', 'PEMBINA_ESKUL', 'PETUGAS_KELAS', 'PETUGAS_ABSENSI']
const isSmall = ({ kode }: Doc) => smallPosts.includes(text(kode))

/**
 * A post brings rights, and whoever appoints others may know their passwords: nobody hands on more than he has himself.
 * A small post may be given with what is usual for it.
 */
export function mayGive(call: Call, unit: Doc) {
  if (may(heads, call) || postsOf(call.records, call.user.id).some((held) => held.unit.id === unit.id)) return true
  const usual = rightsOfPost[text(unit.kode)] ?? []
  const rights = [...((unit.permissions ?? []) as string[]), ...usual]
  if (isSmall(unit)) return rights.every((right) => usual.includes(right) || call.can(right))
  return !isNamed(unit.kode) && rights.every((right) => call.can(right))
}

/** A post of one major, such as a programme's or a workshop's head, that opens no more than is usual. */
export const isOfMajor = ({ kode, unit_id, permissions }: Doc) =>
  !!unit_id &&
  text(kode) in ofMajor &&
  ((permissions ?? []) as string[]).every((right) => rightsOfPost[text(kode)]?.includes(right))

export function checkGiving(call: Call, unit: Doc) {
  if (!mayGive(call, unit))
    throw new Refusal(403, 'Jabatan ini hanya dapat diatur oleh kepala sekolah atau administrator.')
}

/** Whoever appoints others does not make themselves principal, counsellor or treasurer by it. */
export function checkTaking(call: Call, unit: Doc) {
  if (may(heads, call) || (isSmall(unit) && mayGive(call, unit))) return
  throw new Refusal(403, 'Penugasan untuk diri sendiri harus dilakukan oleh kepala sekolah atau administrator.')
}

const names: Record<string, string> = {
  KEPALA_SEKOLAH: 'Kepala Sekolah',
  KURIKULUM: 'Waka Bidang Kurikulum',
  KESISWAAN: 'Waka Bidang Kesiswaan',
  HUBIN: 'Hubungan Industri & Masyarakat (HUBIN)',
  SARPRAS: 'Sarana & Prasarana (SARPRAS)',
  TU_KEPALA: 'Kepala Tata Usaha',
  TU_PERSURATAN: 'Tata Usaha Persuratan',
  TU_KEUANGAN: 'Tata Usaha Keuangan',
  TU_KEPEGAWAIAN: 'Tata Usaha Kepegawaian',
  TU_SARPRAS: 'Tata Usaha Sarana & Prasarana',
  BKK: 'Bursa Kerja Khusus (BKK)',
  BPBK: 'Bimbingan & Konseling (BP/BK)',
  GERBANG: 'Petugas Gerbang',
  KETUA_KOPERASI: 'Ketua Koperasi',
  BENDAHARA_KOPERASI: 'Bendahara Koperasi',
  SEKRETARIS_KOPERASI: 'Sekretaris Koperasi',
  MANAJER_TOKO_KOPERASI: 'Manajer Toko Koperasi',
  PENGAWAS_KOPERASI: 'Pengawas Koperasi',
  KETUA_PEMBINA_TARUNA: 'Ketua Pembina Taruna',
  KOORDINATOR_DHUHA: 'Koordinator Pembina Dhuha',
}
const ofMajor = { KAPROG: 'Ketua Program Keahlian', KABENG: 'Kepala Bengkel', TOOLMAN: 'Toolman' }
const ofClass = { WALIKELAS: 'Wali Kelas', PETUGAS_KELAS: 'Petugas Kelas', PETUGAS_ABSENSI: 'Petugas Absensi' }

type Post = { member: Doc; unit: Doc }

/** A division bears its leader's title. Whoever is there beside him has a part of the work. */
export const isHelper = ({ member, unit }: Post) =>
  !member.is_leader && (getPositionSlots(text(unit.kode)).length > 0 || unit.kode === 'KETUA_PEMBINA_TARUNA')

/** What somebody is called who holds a post. */
export function titleOf({ member, unit }: Post) {
  const name = text(unit.nama)
  if (!isHelper({ member, unit })) return name
  const own = text(member.custom_title) || getSlotLabel(text(unit.kode), text(member.assignment_flag))
  return own || `Staf ${name.replace(/^(Waka Bidang|Kepala|Ketua) /, '')}`
}

/** One entry for each kind of post, without the major, class or club that a single one belongs to. */
export function kindsOfPost(records: Pick<Records, 'find'>) {
  const shared: Record<string, string> = { ...ofMajor, ...ofClass, PEMBINA_ESKUL: 'Pembina Ekstrakurikuler' }
  const titles = new Map<string, string>()
  for (const { kode, nama } of records.find(units)) {
    const code = text(kode)
    if (!titles.has(code)) titles.set(code, shared[code] ?? text(nama))
  }
  return [...titles].map(([code, name]) => ({ code, name }))
}

const post = (id: string, kode: string, nama: string, bound = {}): Doc => {
  return { id: id.toLowerCase(), kode, nama, is_active: true, permissions: rightsOfPost[kode] ?? [], ...bound }
}

/** The units of the organisation structure that every school has. Their ids tell the schools apart. */
export const postsOfSchool = (school?: string) =>
  Object.entries(names).map(([kode, nama]) => post(school ? `${kode}-${school}` : kode, kode, nama))

export const postsOfMajor = ({ id, singkatan, nama }: Doc) =>
  Object.entries(ofMajor).map(([kode, title]) =>
    post(`${kode}-${id}`, kode, `${title} ${text(singkatan || nama)}`, { unit_id: id }),
  )

export const postsOfClass = ({ id, nama_kelas }: Doc) =>
  Object.entries(ofClass).map(([kode, title]) =>
    post(`${kode}-${id}`, kode, `${title} ${text(nama_kelas)}`, { kelas_id: id }),
  )

export const postsOfActivity = ({ id, nama }: Doc) =>
  post(`pembina-${id}`, 'PEMBINA_ESKUL', `Pembina ${text(nama)}`, { jenis_kegiatan_id: id })

/** Opens the posts of a new major or club, or gives them its new name. */
export function keepPosts(records: Records, posts: Doc[]) {
  for (const { nama, ...unit } of posts) records.put(units, { ...unit, ...records.get(units, unit.id), nama })
}

export const chatOfClass = ({ id, nama_kelas }: Doc): Row<'messenger/thread'> => ({
  id: `kelas-${id}`,
  type: 'GROUP',
  title: `Kelas ${text(nama_kelas)}`,
  kelas_id: id,
  member_ids: [],
})

/** Opens the posts and the chat of a new class, or gives them its new name. */
export function keepClass(records: Records, kelas: Doc) {
  keepPosts(records, postsOfClass(kelas))
  records.put('messenger/thread', chatOfClass(kelas))
}

/** Removes what belongs to a record that is deleted: of each kind, the rows that name it. */
export function dropRows(records: Records, kinds: readonly Kind[], match: Record<string, string>) {
  for (const kind of kinds) for (const { id } of records.find(kind, match)) records.remove(kind, id)
}

/** Refuses a deletion after which these would name nobody. The kinds are looked at only then: some are long. */
export function refuseWhileNamed(records: Records, named: Partial<Record<Kind, string>>, match: object) {
  for (const [kind, message] of Object.entries(named))
    if (records.find(kind as Kind, match).length) throw new Refusal(409, message)
}

export function closePosts({ records }: Call, posts: Doc[]) {
  for (const { id } of posts) {
    for (const member of records.find('academic/struktur-anggota', { struktur_id: id })) {
      records.remove('academic/struktur-anggota', member.id)
    }
    records.remove(units, id)
  }
}
