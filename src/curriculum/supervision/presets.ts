/**
 * Offers the ready-made texts, scores and statuses of the supervision forms as pairs of value and
 * label. The value goes into the form and the label is what the user sees. Texts that are shown as
 * they are written and scores with a name are built by two small helpers, while the targets have a
 * shorter label of their own. A chosen text is joined to the field's present text by `withLine`,
 * which leaves the field alone if the line is already in it.
 */
export const SUPERVISI_TARGET_PRESETS = [
  {
    label: '🎯 Pemahaman Konsep',
    value:
      'Siswa mampu memahami konsep dasar, teori kunci, dan menjelaskan kembali dengan bahasa sendiri secara mandiri.',
  },
  {
    label: '🛠️ Praktik & Keterampilan',
    value:
      'Siswa mampu mendemonstrasikan langkah kerja praktik sesuai SOP dengan tertib dan mematuhi keselamatan kerja.',
  },
  {
    label: '💡 Problem-Based Learning',
    value:
      'Siswa mampu menganalisis studi kasus nyata, berdiskusi memecahkan masalah, dan merumuskan solusi bersama kelompok.',
  },
  {
    label: '👥 Diskusi & Presentasi',
    value:
      'Siswa aktif berkolaborasi dalam kelompok serta mempresentasikan hasil tugas dengan percaya diri dan komunikatif.',
  },
]

const asWritten = (...texts: string[]) => texts.map((value) => ({ value, label: value }))
/**
 * Object keys arrive as strings, so the score is turned back into a number for the numeric form
 * fields: 75 with 'Cukup' gives value 75 and label '75 · Cukup'. Whole-number keys come out in
 * ascending order, whatever order they are written in.
 */
const scale = (names: Record<number, string>) =>
  Object.entries(names).map(([score, name]) => ({ value: Number(score), label: `${score} · ${name}` }))

export const SUPERVISI_SELF_NOTE_PRESETS = asWritten(
  '⏱️ Butuh masukan terkait manajemen dan efisiensi waktu KBM.',
  '💡 Mohon umpan balik untuk teknik pertanyaan pemantik & apersepsi.',
  '👥 Karakter kelas sangat aktif dan heterogen.',
  '💻 Pembelajaran memanfaatkan media digital dan presentasi interaktif.',
)

/**
 * The self-assessment form starts at 85, so that score has to remain among these levels.
 */
export const SUPERVISI_READINESS_LEVELS = scale({
  75: 'Cukup Siap',
  85: 'Siap & Terencana',
  90: 'Sangat Siap',
  95: 'Siap Prima',
})
export const SUPERVISI_SCORE_PRESETS = scale({ 75: 'Cukup', 85: 'Baik (Standar)', 90: 'Sangat Baik', 95: 'Unggul' })

export const SUPERVISI_FEEDBACK_PRESETS = asWritten(
  '👏 Apresiasi: Penguasaan materi pembelajaran sangat baik dan interaksi dengan siswa hidup.',
  '⏱️ Saran: Optimalkan alokasi waktu pada fase penutup dan refleksi bersama siswa.',
  '💡 Saran: Berikan variasi pertanyaan pemantik untuk memancing keaktifan siswa yang pasif.',
  '🛠️ Saran: Maksimalkan pemanfaatan alat peraga dan media digital pendukung pembelajaran.',
  '🎯 Rekomendasi: Pembelajaran sudah sesuai modul ajar, lanjutkan ke pengayaan berbasis proyek.',
)

export const STATUS_OPTIONS = [
  { value: 'SCHEDULED', label: 'SCHEDULED (Terjadwal)' },
  { value: 'COMPLETED', label: 'COMPLETED (Selesai)' },
]

/** A preset is added below what was typed, once. */
export const withLine = (text: string, line: string) => (text.includes(line) ? text : `${text.trim()}\n${line}`.trim())
