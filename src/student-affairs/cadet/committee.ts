/*
 * Defines the roles of the cadet committee and works out which role and title a member has. The
 * table of roles is the source for the rest: the type of the codes, the fallback title and the
 * title suggested on a change of role are read from it. Members come either as current assignments
 * or, for another year, from the organisation structure, and both end up in the same shape.
 */
import { nipIn, type StrukturTree } from '@/academic/organisation/rules'
import { mentions } from '@/core/search'

/**
 * `Code` keeps each code as its literal text. With a plain string, `KepanitiaanRole` would widen
 * to any string.
 */
const role = <Code extends string>(code: Code, icon: string, label: string, title: string, description: string) => ({
  code,
  icon,
  label,
  /** What documents call its holder, unless another title is typed. */
  title,
  description,
})

export const KEPANITIAAN_ROLES = [
  role(
    'KETUA',
    '👑',
    'Ketua Pembina Taruna',
    'Ketua Pembina Taruna',
    'Koordinator utama seluruh rangkaian kegiatan Ketarunaan',
  ),
  role(
    'WAKIL_KETUA',
    '⭐',
    'Wakil Ketua / Koordinator Operasional',
    'Wakil Ketua Pembina Taruna',
    'Membantu ketua dalam koordinasi lapangan harian',
  ),
  role(
    'SEKRETARIS',
    '📝',
    'Sekretaris & Administrasi',
    'Sekretaris Kepanitiaan Taruna',
    'Pencatatan data taruna, presensi, sertifikat & surat tugas',
  ),
  role(
    'BENDAHARA',
    '💰',
    'Bendahara & Logistik',
    'Bendahara Kepanitiaan Taruna',
    'Pengelolaan anggaran operasional dan perlengkapan taruna',
  ),
  role(
    'KORLAP',
    '📢',
    'Koordinator Lapangan & Pelatih PBB',
    'Koordinator Pelatih PBB & Lapangan',
    'Memimpin baris-berbaris, apel, tata upacara & instruktur',
  ),
  role(
    'SEKSI_DISIPLIN',
    '🛡️',
    'Seksi Kedisiplinan & Tata Tertib',
    'Seksi Kedisiplinan & Tata Tertib',
    'Pemeriksaan atribut seragam, razia ketertiban & sanksi taruna',
  ),
  role(
    'PENGUJI_FISIK',
    '🏃',
    'Seksi Kesamaptaan & Penguji Fisik',
    'Penguji Kesamaptaan Jasmani',
    'Penguji 4 pilar fisik taruna (lari, push-up, sit-up, pull-up)',
  ),
  role(
    'PEMBINA_POS',
    '🚩',
    'Pembina & Instruktur Posko',
    'Pembina Pos Lapangan Taruna',
    'Pendamping taruna di posko lapangan dan binaan peleton',
  ),
]

export type KepanitiaanRole = (typeof KEPANITIAAN_ROLES)[number]['code']

export type KepanitiaanAssignment = {
  id: string
  /**
   * Empty for members taken from the organisation structure, so it cannot serve as a key there.
   */
  guru_id: string
  nama_guru: string
  nip?: string | null
  assignment_flag?: string | null
  is_leader?: boolean
  custom_title?: string | null
}

const roleNamed = (code?: string | null) => KEPANITIAAN_ROLES.find((one) => one.code === code)

/**
 * Finds a role for every member. A missing or unknown flag falls back on `is_leader`: true gives
 * KETUA, anything else PEMBINA_POS. Both codes must stay in the table, or the result could be
 * undefined.
 */
export const roleOf = ({ assignment_flag, is_leader }: Partial<KepanitiaanAssignment> = {}) =>
  roleNamed(assignment_flag) ?? roleNamed(is_leader ? 'KETUA' : 'PEMBINA_POS')!

/** The committee of another school year, which the organisation structure has kept. */
export const committeeIn = (tree: StrukturTree = {}): KepanitiaanAssignment[] =>
  (tree.KETUA_PEMBINA_TARUNA ?? [])
    .flatMap(({ members }) => members)
    .map(({ name, details, ...member }) => ({ ...member, guru_id: '', nama_guru: name, nip: nipIn(details) }))

/**
 * An empty custom title counts as none, which `??` would let through.
 */
export const titleOf = (member: KepanitiaanAssignment) => member.custom_title || roleOf(member).title

/** A title that the user has typed stays when the role changes. */
export const titleAfterChoosing = (code: KepanitiaanRole, title: string) =>
  !title.trim() || KEPANITIAAN_ROLES.some((one) => one.title === title) ? roleNamed(code)!.title : title

/**
 * The search runs over all teachers before the list is cut to 50, so one further down is found by
 * typing more.
 */
export const offeredTeachers = <Teacher extends { nama_guru: string; nip?: string | null }>(
  all: Teacher[],
  search: string,
) => all.filter(({ nama_guru, nip }) => mentions(search, nama_guru, nip)).slice(0, 50)
