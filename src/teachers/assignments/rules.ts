import { naturalCompare } from '@/core/order'
import { mentions } from '@/core/search'
import type { BebanGuru } from '@/curriculum/rules'
import { DEFAULT_MAX_JP } from '@/teachers/rules'

/** One part of a shared subject, taught by one of several teachers. */
export type UnitPengajaran = {
  id: string
  nama_unit: string
  guru_id: string
  jp_alokasi: number
  /** `sumatif_1` to `sumatif_4`, or whichever is free. */
  target_sumatif_slot: string | null
  urutan: number
  /** Inactive units are kept for their history. */
  is_active: boolean
  Guru: { nama_guru: string; foto?: string | null } | null
  /** Named where units are listed without their assignments. */
  mapel_id?: string | null
  Mapel?: GuruMapel['Mapel']
  _count: { SesiAbsensi: number; JadwalKBM: number; CbtSoal: number }
}

/** A teacher's subject: in the whole school, in one major or in one class. */
export type GuruMapel = {
  id: string
  guru_id: string
  mapel_id: string
  jurusan_id: string | null
  kelas_id: string | null
  tahun_pelajaran_id: string
  semester_id: string
  teaching_mode: 'SINGLE' | 'COLLABORATION'
  total_jam: number | null
  Guru: { id: string; nama_guru: string; nip?: string | null; max_jp?: number | null } | null
  Mapel: { id?: string; nama_mapel: string; kode_mapel?: string | null; jp_per_minggu?: number | null } | null
  Kelas: { id?: string; nama_kelas: string } | null
  Jurusan: { id?: string; nama: string } | null
  UnitPengajaran: UnitPengajaran[]
}

/** Why a teacher has nothing to choose from. */
export const noAssignmentsText = (semester: object | undefined) =>
  semester
    ? 'Belum ada penugasan mengajar pada semester ini.'
    : 'Belum ada semester aktif, sehingga belum ada penugasan mengajar.'

export type GuruMapelFilter = {
  guru_id?: string
  mapel_id?: string
  kelas_id?: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
}

/** What is sent of a new assignment. The server files it in the period at work. */
export type NewGuruMapel = Pick<GuruMapel, 'guru_id' | 'mapel_id'> &
  Partial<Pick<GuruMapel, 'jurusan_id' | 'kelas_id' | 'teaching_mode'>> & { units?: SentUnit[] }

/** Where an assignment holds, in one value: `GLOBAL`, `JURUSAN:id` or `KELAS:id`. */
export type Scope = 'GLOBAL' | `JURUSAN:${string}` | `KELAS:${string}`

type Target = Pick<GuruMapel, 'jurusan_id' | 'kelas_id'>

export function scopeOf({ jurusan_id, kelas_id }: Target): Scope {
  if (kelas_id) return `KELAS:${kelas_id}`
  return jurusan_id ? `JURUSAN:${jurusan_id}` : 'GLOBAL'
}

export function targetOf(scope: Scope): Target {
  const id = scope.slice(scope.indexOf(':') + 1)
  return {
    jurusan_id: scope.startsWith('JURUSAN:') ? id : null,
    kelas_id: scope.startsWith('KELAS:') ? id : null,
  }
}

export function scopeName({ kelas_id, jurusan_id, Kelas, Jurusan }: Target & Pick<GuruMapel, 'Kelas' | 'Jurusan'>) {
  if (kelas_id) return `Kelas ${Kelas?.nama_kelas ?? '-'}`
  return jurusan_id ? `Jurusan ${Jurusan?.nama ?? '-'}` : 'Global (Semua Kelas)'
}

/** Lessons, sessions or exam questions point at the unit: it can only be switched off. */
export const hasHistory = ({ _count }: Pick<UnitPengajaran, '_count'>) => Object.values(_count).some((n) => n > 0)

export const activeUnits = ({ UnitPengajaran }: Pick<GuruMapel, 'UnitPengajaran'>) =>
  UnitPengajaran.filter((unit) => unit.is_active)

export const isShared = (assignment: Pick<GuruMapel, 'teaching_mode' | 'UnitPengajaran'>) =>
  assignment.teaching_mode === 'COLLABORATION' || activeUnits(assignment).length > 1

/** `Pemrograman Web: Maya Sari Dewi (8 JP)` */
export const unitText = ({ nama_unit, Guru, jp_alokasi }: UnitPengajaran) =>
  `${nama_unit || 'Unit'}: ${Guru?.nama_guru.split(',')[0] || '-'} (${jp_alokasi} JP)`

type UnitContent = Pick<UnitPengajaran, 'nama_unit' | 'guru_id' | 'jp_alokasi' | 'target_sumatif_slot'>

/** A unit as the server is sent it. */
export const sentUnit = ({ nama_unit, guru_id, jp_alokasi, target_sumatif_slot }: UnitContent, index: number) => ({
  nama_unit: nama_unit.trim(),
  guru_id,
  jp_alokasi: jp_alokasi || 2,
  target_sumatif_slot: target_sumatif_slot || null,
  urutan: index + 1,
})

/** The units of a new assignment, in their order. */
export const newUnits = (units: UnitContent[]) => units.map(sentUnit)

/** A teacher's week, judged against the most that he should teach. */
export function judgeLoad(load: BebanGuru | undefined, guru: GuruMapel['Guru']) {
  const max = load?.max_jp || guru?.max_jp || DEFAULT_MAX_JP
  const total = load?.total_calculated_jp ?? 0
  const gap = total - max
  return {
    max,
    total,
    lessons: load?.current_jp ?? 0,
    posts: load?.ekuivalen_position_jp ?? 0,
    percent: Math.round((total / max) * 100),
    state: gap === 0 ? 'exact' : gap > 0 ? 'over' : 'under',
    text: `${total}/${max} JP (${gap === 0 ? 'Sesuai' : `${gap > 0 ? '+' : ''}${gap} JP`})`,
  } as const
}

/** Anything else that is typed as a maximum is not meant. */
export const isMaxJp = (hours: number) => hours >= 1 && hours <= 100

export type PlottingFilter = {
  search: string
  mapel_id: string
  /** Shows what is taught in this class: what holds for its major or for the whole school as well. */
  kelas?: { id: string; jurusan_id: string | null }
  order: keyof typeof orders
}

const names = {
  guru: ({ Guru }: GuruMapel) => Guru?.nama_guru ?? '',
  mapel: ({ Mapel }: GuruMapel) => Mapel?.nama_mapel ?? '',
  kelas: (row: GuruMapel) => row.Kelas?.nama_kelas ?? scopeName(row),
}

/** By which names the list is ordered, one after the other. */
const orders = {
  guru: [names.guru, names.mapel, names.kelas],
  mapel: [names.mapel, names.guru, names.kelas],
  kelas: [names.kelas, names.mapel, names.guru],
}

/** The list comes whole: it is searched and ordered here. */
export const viewOf =
  ({ search, mapel_id, kelas, order }: PlottingFilter) =>
  (rows: GuruMapel[]) => {
    const isWanted = (row: GuruMapel) =>
      mentions(
        search,
        row.Guru?.nama_guru,
        row.Mapel?.nama_mapel,
        row.Mapel?.kode_mapel,
        scopeName(row),
        ...activeUnits(row).map(unitText),
      )
    const isTaughtIn = ({ kelas_id, jurusan_id }: GuruMapel) =>
      !kelas || (kelas_id ? kelas_id === kelas.id : !jurusan_id || jurusan_id === kelas.jurusan_id)
    return rows
      .filter((row) => (!mapel_id || row.mapel_id === mapel_id) && isTaughtIn(row) && isWanted(row))
      .sort((a, b) => orders[order].reduce((found, name) => found || naturalCompare(name(a), name(b)), 0))
  }

type SentUnit = ReturnType<typeof sentUnit> & { id?: string; is_active?: boolean }

/** Who teaches an assignment from now on. In the middle of a semester the server asks before it splits one. */
export type ModeChange = Pick<GuruMapel, 'teaching_mode'> & { confirmMidSemesterSplit?: boolean; units?: SentUnit[] }
