/*
 * Holds the wording and order of the choices in the settings, and turns a year's grading scheme
 * into text. Tables and forms read the same lists, so a value must match the one that is stored.
 * `modeName` and `sharesOf` serve both the recap and the read-only dialog: a `DUDI_SIDANG` scheme
 * of 60, 0 and 40 reads 60%, a dash and 40%.
 */
import type { PklGradingScheme } from '@/internship/grading/rules'

/**
 * Looked up by the stored mode, so each `VisitCycleMode` needs an entry; the recap reads its label
 * and colour without a fallback.
 */
export const VISIT_CYCLE_MODES = {
  THREE_CYCLE: {
    label: '3 Siklus Standar Kemendikbud',
    description: 'Siklus 1: Antar/Orientasi • Siklus 2: Monitoring Tengah • Siklus 3: Jemput/Penarikan',
    colour: 'indigo',
  },
  FOUR_CYCLE: {
    label: '4 Siklus Intensif Vokasi',
    description: 'Siklus 1: Antar • Siklus 2: Monitoring Tengah • Siklus 3: Verifikasi Laporan • Siklus 4: Jemput',
    colour: 'purple',
  },
  CUSTOM: {
    label: 'Fleksibel / Kustom',
    description: 'Frekuensi kunjungan disesuaikan dengan kebutuhan DUDI mitra',
    colour: 'amber',
  },
} as const

/**
 * The longer wording for choosing a mode. Each `target` equals what `withDefaults` assumes when no
 * number is stored: 4 for `FOUR_CYCLE` and 3 for the other two.
 */
export const VISIT_CYCLE_OPTIONS = [
  {
    value: 'THREE_CYCLE',
    title: '3 Siklus Standar Kemendikbudristek (Rekomendasi Vokasi)',
    description:
      '1. Penyerahan/Antar Siswa & Orientasi DUDI • 2. Monitoring Tengah/Evaluasi Progres • 3. Penjemputan/Penarikan Siswa.',
    target: 3,
  },
  {
    value: 'FOUR_CYCLE',
    title: '4 Siklus Intensif Vokasi (Khusus Industri Berbobot Tinggi)',
    description:
      '1. Penyerahan • 2. Monitoring Tengah • 3. Verifikasi Draf Laporan & Pra-Sidang • 4. Penjemputan & Evaluasi Nilai DUDI.',
    target: 4,
  },
  {
    value: 'CUSTOM',
    title: 'Fleksibel / Kustom Bebas',
    description: 'Jumlah kunjungan dapat ditentukan bebas berdasarkan kesepakatan MoU sekolah dengan mitra DUDI.',
    target: 3,
  },
] as const

/**
 * `field` names a yes-or-no setting of `VisitCycle`. The recap uses it to read the year and shows
 * the label where the value is true.
 */
export const VISIT_EVIDENCE = [
  { field: 'visitRequirePhoto', label: 'Foto GPS', hint: 'Kunjungan disertai foto dengan titik lokasi.' },
  { field: 'visitRequireSignature', label: 'TTD Industri', hint: 'Pihak DUDI menandatangani lembar kunjungan.' },
  { field: 'visitRequireJournal', label: 'Cek Jurnal', hint: 'Pembimbing memeriksa jurnal siswa.' },
] as const

/**
 * The form shows its cards in this order.
 */
export const ASSESSMENT_MODES = [
  { value: 'DUDI_ONLY', title: 'DUDI Tunggal (100%)', description: 'Nilai akhir adalah rata-rata nilai industri.' },
  { value: 'DUDI_SIDANG', title: 'DUDI + Sidang (2 Unsur)', description: 'Nilai industri dan nilai sidang.' },
  { value: 'COMPOSITE', title: 'Komposit (3 Unsur)', description: 'Nilai industri, laporan, dan sidang.' },
] as const

/**
 * Each `AssessmentMode` must be listed above: for one that is not, `find` gives undefined and
 * reading its title throws.
 */
export const modeName = ({ assessmentMode }: PklGradingScheme) =>
  ASSESSMENT_MODES.find(({ value }) => value === assessmentMode)!.title

/** What each part counts, and a dash for one that does not. */
export const sharesOf = ({ assessmentMode: mode, weightDudi, weightLaporan, weightSidang }: PklGradingScheme) => ({
  DUDI: `${mode === 'DUDI_ONLY' ? 100 : weightDudi}%`,
  Laporan: mode === 'COMPOSITE' ? `${weightLaporan}%` : '—',
  Sidang: mode === 'DUDI_ONLY' ? '—' : `${weightSidang}%`,
})

/**
 * `simulated` is also what `withDefaults` fills in for a year without a stored mode, so it has to
 * remain among the options.
 */
export const STORAGE_MODE_OPTIONS = [
  { value: 'simulated', label: 'Simulasi Berkas Internal (Local Storage)' },
  { value: 'google_drive', label: 'Google Drive Cloud Storage Direct' },
]
