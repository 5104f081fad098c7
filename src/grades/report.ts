// What report cards are made of. Texts that the school does not know are empty, numbers null.
import type { ClassPeriod, SumatifSlot } from './nilai'

export const MODE_CETAK_LABELS = {
  CP_ONLY: 'CP Only',
  SUMATIF_ONLY: 'Sumatif',
  SUMATIF_AND_CP: 'Sumatif + CP',
} as const
export type ModeCetakRapor = keyof typeof MODE_CETAK_LABELS

/** What a school year's report cards need besides the grades. Dates are `YYYY-MM-DD`. */
export type RaporYearSettings = {
  tahun_pelajaran_id: string
  tahun_ajaran: string
  is_active: boolean
  /** Whether anything was saved for this year. */
  is_configured: boolean
  tempat_terbit: string
  tanggal_rapor_ganjil: string
  tanggal_pts_ganjil: string
  tanggal_rapor_genap: string
  tanggal_pleno_genap: string
  /** This and the next two come only with the settings of one semester. */
  tanggal_rapor: string
  tanggal_rapor_p5: string
  genap_semester_id: string
  kepsek_nama: string
  kepsek_nip: string
  ukuran_kertas: string
  mode_cetak_rapor: ModeCetakRapor
}

export const blankRaporSettings: RaporYearSettings = {
  tahun_pelajaran_id: '',
  tahun_ajaran: '',
  is_active: false,
  is_configured: false,
  tempat_terbit: '',
  tanggal_rapor_ganjil: '',
  tanggal_pts_ganjil: '',
  tanggal_rapor_genap: '',
  tanggal_pleno_genap: '',
  tanggal_rapor: '',
  tanggal_rapor_p5: '',
  genap_semester_id: '',
  kepsek_nama: '',
  kepsek_nip: '',
  ukuran_kertas: 'A4',
  mode_cetak_rapor: 'CP_ONLY',
}

export type Absences = { sakit: number; izin: number; alpa: number }
/** Null where nothing was recorded. */
export type KnownAbsences = { [Kind in keyof Absences]: number | null }
export type RaporSigner = { nama: string; nip: string }
export type HomeroomNotes = { catatan_wali: string; catatan_kokurikuler: string; keputusan_transisi: string }

/** What the homeroom teacher records of a student's semester. */
export type RaporSummaryInput = ClassPeriod & Absences & HomeroomNotes & { siswa_id: string }

export type RaporMapel = {
  mapel_id: string
  mapel_name: string
  kode_mapel: string
  kelompok_mapel: string
  /** The place within its group, where the school has set one. */
  urutan: number | null
  kkm: number | null
}

export type RaporMapelRow = RaporMapel &
  Record<SumatifSlot | 'nilai_akhir' | 'rata_rata_sumatif', number | null> & {
    nilai_components: { nilai: number | null }[]
    capaian_kompetensi: string
  }

/** One student's report card for one semester. The class is the one that the student sat in then. */
export type RaporDetail = HomeroomNotes & {
  siswa: Record<'id' | 'nama_siswa' | 'nis' | 'nisn' | 'kelas_id' | 'kelas' | 'kelas_awal', string> &
    Record<'bidang_keahlian' | 'program_keahlian' | 'konsentrasi_keahlian' | 'peminatan', string> & {
      tingkat: number | null
    }
  semester: { id: string; nama_semester: string }
  tahun_pelajaran: { id: string; tahun: string }
  is_genap: boolean
  rapor_settings: RaporYearSettings | null
  nilai_akademik: RaporMapelRow[]
  ekstrakurikuler: { nama: string; predikat: string; keterangan: string }[]
  absensi: KnownAbsences
  wali_kelas: RaporSigner
}

export type RiwayatSemesterEntry = {
  /** Counted through the student's course, from 1. */
  semesterNumber: number
  semesterNama: string
  tingkatLabel: string
  tahunPelajaranTahun: string
  tahunPelajaranId: string
  semesterId: string
  hasNilaiRapor: boolean
  hasNilaiSumatif: boolean
  totalMapelDinilai: number
  /** Why a semester without grades is locked. */
  statusLabel: string
}

export type RaporDokumen = 'rapor_pkl' | 'sertifikat_pkl' | 'sertifikat_ukk' | 'skl' | 'transkrip'
/** A document without an entry may be printed. */
export type DokumenEligibility = Partial<Record<RaporDokumen, { eligible?: boolean; reason?: string | null }>>

export type LegerStudent = KnownAbsences &
  HomeroomNotes &
  Record<'siswa_id' | 'nama_siswa' | 'nis' | 'nisn' | 'sekolah_asal', string> & {
    is_pindahan: boolean
    /** The final values, by `mapel_id`. */
    nilai: Record<string, number | null>
    total: number
    rata_rata: number
    rank: number | null
    referensi_absensi_harian: KnownAbsences
    dokumen_eligibility: DokumenEligibility | null
    riwayat_semester: RiwayatSemesterEntry[]
  }

/** A class's table of grades. A student who asks for it gets only their own row. */
export type Leger = {
  kelas: { id: string; nama_kelas: string; tingkat: number | null; jurusan_id: string; jurusan_nama: string }
  semester: RaporDetail['semester']
  tahun_pelajaran: RaporDetail['tahun_pelajaran']
  wali_kelas: RaporSigner
  mapel: RaporMapel[]
  students: LegerStudent[]
}

/** A student's final values over all semesters, worked out by the server. */
export type TranskripData = {
  siswa: Record<string, unknown>
  headers: { index: number; label: string; sublabel: string }[]
  transkrip: (Omit<RaporMapel, 'urutan' | 'kkm'> & {
    /** By the headers' labels. */
    nilai_per_semester: Record<string, number | null>
    rata_rata_mapel: number | null
  })[]
  ringkasan: {
    rata_rata_ijazah: number | null
    total_mapel: number
    status_kelulusan: string
    nomor_ijazah: string
    nilai_ukk: { nilai_praktik?: number | null; predikat?: string | null } | null
    nilai_pkl: { nilai_akhir?: number | null; predikat?: string | null } | null
  }
}
