/*
 * Gives the shapes exchanged with the server and the rules for labelling and grouping classes by
 * grade. It re-exports the session and exception logic of plan, so other modules can import both
 * from here. The grade helpers build on gradeOf, which gives a class without a grade a default.
 */
import { romanGrade } from '@/academic/rules'

import type { AgendaMode, BackfillException } from './plan'

export * from './plan'

export type StagedSheet = Record<'id' | 'sheet_name' | 'nama_kelas' | 'status', string> &
  Partial<Record<'kelas_id' | 'rentang_tanggal' | 'tahun_pelajaran_nama' | 'last_synced_at', string | null>> &
  Record<'total_siswa' | 'total_matched_siswa', number> & { raw_sheet_data?: { programKeahlian?: string } | null }

/** A row of a staged sheet, with its statuses by session key and the student that it stands for. */
export type StagedRow = {
  no: number
  nama: string
  nis?: string
  marks?: Record<string, string>
  siswa_id?: string | null
  nama_siswa?: string | null
}

export type StagingClassOption = {
  id: string
  nama_kelas: string
  tingkat?: number | null
  jurusan_nama?: string | null
}

export type ExistingMatrix = {
  existingSessionKeysByKelas: Record<string, string[]>
  totalExistingSessions: number
  totalExistingRecords: number
  exceptions: BackfillException[]
}

export type ManualBackfill = {
  file_title?: string
  dates: string[]
  kelas_ids: string[]
  jenis_kegiatan_mode: AgendaMode
  exceptions: BackfillException[]
  direct_sync: boolean
}

type PreviewStudent = { nis: string; studentId?: string; statusMap: Record<string, string> }

export type BackfillPreview = {
  dateList: string[]
  /**
   * In a change, from is null where nothing was recorded before. A student without a studentId
   * matched nobody.
   */
  students: (PreviewStudent & { nama?: string; changes?: { date: string; from: string | null; to: string }[] })[]
  warnings?: string[]
  /** What the template was made for. */
  mapelId?: string | null
  jenisKegiatan?: string | null
}

export type BackfillContext = Partial<
  Record<
    'kelasId' | 'mapelId' | 'guruId' | 'jenisKegiatan' | 'jadwalKegiatanId' | 'tahunPelajaranId' | 'semesterId',
    string
  >
>

export const classLabel = ({ nama_kelas, jurusan_nama }: StagingClassOption) =>
  jurusan_nama ? `${nama_kelas} (${jurusan_nama})` : nama_kelas

/**
 * A grade that is missing, null or 0 counts as 10.
 */
const gradeOf = ({ tingkat }: StagingClassOption) => Number(tingkat) || 10

/**
 * Grouping by gradeOf puts each class in exactly one group, those without a grade under 10. The
 * comparator is needed because a default sort compares as text and would put 10 before 9.
 */
export const byGrade = (classes: StagingClassOption[]) =>
  [...new Set(classes.map(gradeOf))]
    .sort((a, b) => a - b)
    .map((grade) => ({
      label: `Tingkat ${romanGrade(grade)}`,
      classes: classes.filter((one) => gradeOf(one) === grade),
    }))

/** The grade in which the school's students begin: the tenth, unless it has lower ones. */
export const entryGradeOf = (classes: StagingClassOption[]) => Math.min(10, ...classes.map(gradeOf))

/**
 * Compares tingkat itself, not gradeOf, so a class without a grade gets in only by its name. The
 * space after the numeral matters: for grade 10, "X TKJ 1" qualifies and "XI TKJ 1" does not.
 */
export function entryClassesOf(classes: StagingClassOption[]) {
  const grade = entryGradeOf(classes)
  const isNamed = (name: string) => name.toUpperCase().startsWith(`${romanGrade(grade)} `)
  return classes.filter(({ tingkat, nama_kelas }) => tingkat === grade || isNamed(nama_kelas)).map(({ id }) => id)
}
