import type { UkkCompetencyUnit } from './schemes'

/** The exam of one major in one school year. */
export type Exam = { jurusanId: string; jurusanNama: string; year: string }

type Texts<Name extends string> = Partial<Record<Name, string | null>>

export type UkkSettings = Texts<'tahun_ajaran' | 'edisi_pedoman' | 'skema_sertifikasi'> &
  Texts<'judul_penugasan_id' | 'judul_penugasan_en'> &
  Texts<'ttd_asesor_internal' | 'ttd_asesor_eksternal' | 'ttd_kepala_sekolah'> & {
    unit_kompetensi?: UkkCompetencyUnit[] | null
  }

export type UkkSettingsSummary = Texts<'edisi_pedoman' | 'skema_sertifikasi' | 'judul_penugasan_id' | 'updated_at'> & {
  tahun_ajaran: string
  unit_kompetensi_count: number
}

export const UKK_RECAP_YEARS = ['2023/2024', '2024/2025', '2025/2026', '2026/2027']

/** A row for each listed year and the one in view, stored or not. */
export const recapOf = (stored: UkkSettingsSummary[], inView: string): UkkSettingsSummary[] =>
  [...new Set([...UKK_RECAP_YEARS, inView])].map(
    (year) => stored.find((row) => row.tahun_ajaran === year) ?? { tahun_ajaran: year, unit_kompetensi_count: 0 },
  )

export function yearStatusLabel(year: string, activeYear: string) {
  if (year === activeYear) return 'Aktif Berjalan'
  return Number.parseInt(year, 10) > new Date().getFullYear() ? 'Mendatang' : 'Arsip Historis'
}

/** Adopted units follow those that are there; a code that is there keeps its title. */
export const joinUnits = (present: UkkCompetencyUnit[], adopted: UkkCompetencyUnit[]) => [
  ...present,
  ...adopted.filter(({ kode_unit }) => !present.some((unit) => unit.kode_unit === kode_unit)),
]
