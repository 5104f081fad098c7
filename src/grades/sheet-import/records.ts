// Class grade sheets that a school keeps outside. The server reads them and holds them until they are synced.

import { romanGrade } from '@/academic/rules'
import { gradeNamed } from '@/students/promotion/rules'

export type RaporStagingSheet = {
  id: string
  nama_kelas: string
  source_url: string
  tahun_pelajaran_nama: string
  semester: string
  jurusan_nama: string
  wali_kelas_nama: string
  total_siswa: number
  total_mapel: number
  /** Anything but `SYNCED` waits. */
  status: string
  last_synced_at: string | null
}

export type StagingErrors = { errors: { error: string }[] }
export type StagingIngestResult = StagingErrors & { created: number; updated: number }

/** The links to take in, and by link the class that the user chose. */
export type StagingIngest = { urls: string[]; kelas_by_url: Record<string, string> }

export const ingestFault = ({ urls }: StagingIngest) =>
  !urls.length ? 'Minimal satu tautan diperlukan' : urls.some(({ length }) => length < 10) && 'Tautan tidak valid'

export function ingestText({ created, updated }: StagingIngestResult) {
  if (created && updated)
    return `Selesai: ${created} berkas baru ditambahkan, ${updated} berkas diperbarui secara idempoten.`
  if (updated) return `Selesai: ${updated} berkas di wadah diperbarui secara idempoten (tanpa duplikasi).`
  return `Berhasil menambahkan ${created} berkas Google Sheet baru ke wadah.`
}

type Maybe<Value> = Value | null | undefined

type StagedScores = Partial<Record<`sumatif_${1 | 2 | 3 | 4}` | 'rata_rata' | 'nilai_akhir', number | null>>
type StagedGrade = { nilai_rapor?: number | null; capaian_kompetensi?: string | null }

export type StagedSumatifRow = {
  no: number
  nis?: string
  nisn?: string
  nama: string
  scores: Record<string, Maybe<StagedScores>>
}
export type StagedReportRow = {
  no: number
  nis?: string
  nama: string
  /** By the subjects' names, as the sheet writes them. */
  mapelGrades: Record<string, Maybe<StagedGrade>>
  kehadiran: { sakit: number; izin: number; alpa: number }
  catatanWali: string
  ekskul: { nama?: string | null; predikat?: string | null }[]
}

export type StagingClassPreview = RaporStagingSheet & {
  sumatif_sheet_data: StagedSumatifRow[]
  cp_sheet_data: StagedReportRow[]
}

export type CandidateClass = {
  id: string
  nama_kelas: string
  jurusanNama?: string | null
  jurusanKode?: string | null
}
type StagedStudent = { nama: string; nis?: string | null; nisn?: string | null }

/** How the server has matched a sheet to the school's records. */
export type StagingPreSyncReport = {
  academicSlots: {
    tahunPelajaran: { isReady: boolean; raw?: string }
    semester: { isReady: boolean; raw?: string }
    kelas: {
      id?: string | null
      isReady: boolean
      raw: string
      jurusanNama?: string | null
      candidateClasses: CandidateClass[]
    }
  }
  studentSlots: { matched: StagedStudent[]; unmatched: StagedStudent[]; unmatchedCount: number }
  subjectSlots: { matched: { raw: string; matchedId: string }[]; unmatched: string[] }
  suggestedMapping?: Record<string, string> | null
  allTenantSubjects: { id: string; kode_mapel?: string | null; nama_mapel: string }[]
  sumberNilaiRapor?: string | null
}

/** In a mapping, for a subject that is not to be stored. */
export const IGNORE_SUBJECT = 'IGNORE'

export const subjectNamesOf = ({ subjectSlots: { matched, unmatched } }: StagingPreSyncReport) => [
  ...new Set([...matched.map(({ raw }) => raw), ...unmatched]),
]

export function classLabelOf(
  { raw, jurusanNama, candidateClasses }: StagingPreSyncReport['academicSlots']['kelas'],
  chosenId: string,
) {
  const chosen = candidateClasses.find(({ id }) => id === chosenId)
  if (chosen) return `${chosen.nama_kelas} (${chosen.jurusanNama || chosen.jurusanKode || 'Umum'})`
  return jurusanNama ? `${raw} (${jurusanNama})` : raw
}

export type SyncChoices = {
  /** Students whom the school does not know are registered in the class. */
  auto_register_siswa: boolean
  subject_mapping: Record<string, string>
  sumber_nilai_rapor: string
  kelas_id?: string
}

export type StagingSyncResult = Partial<
  Record<'totalNilaiSynced' | 'totalRaporSynced' | 'autoProvisionedCount', number | null> & {
    unmappedStudents: unknown[] | null
  }
>

export const syncText = ({
  totalNilaiSynced,
  totalRaporSynced,
  autoProvisionedCount,
  unmappedStudents,
}: StagingSyncResult) =>
  `Sinkronisasi atomik berhasil! ${totalNilaiSynced ?? 0} nilai & ${totalRaporSynced ?? 0} rapor diperbarui.` +
  (autoProvisionedCount ? ` (${autoProvisionedCount} siswa baru otomatis didaftarkan)` : '') +
  (unmappedStudents?.length ? ` (${unmappedStudents.length} siswa dilewati)` : '')

const bandOf = (grade: number) => `Kelas ${romanGrade(grade)}`

/** How sheets are filtered: by the school's grades, and what belongs to none. */
export const gradeBands = (grades: number[]) => [...grades.map(bandOf), 'Lainnya']

export function gradeBandOfClassName(name: Maybe<string>) {
  const grade = gradeNamed((name ?? '').replace(/^\s*kelas\s+/i, ''))
  return grade ? bandOf(grade) : 'Lainnya'
}
