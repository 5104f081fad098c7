/*
 * Holds the choices for level and field, and works out an achievement's level from its stored
 * value or, failing that, its words.
 */
import type { AchievementRecord } from '@/student-affairs/rules'

/**
 * 'ALL' must stay first: the form cuts it off by position, as it is a filter choice and not a
 * level.
 */
export const ACHIEVEMENT_LEVELS = [
  { value: 'ALL', label: 'Semua Tingkat' },
  { value: 'SEKOLAH', label: 'Sekolah / Internal' },
  { value: 'KECAMATAN', label: 'Kecamatan' },
  { value: 'KOTA', label: 'Kota / Kab' },
  { value: 'PROVINSI', label: 'Provinsi' },
  { value: 'NASIONAL', label: 'Nasional' },
  { value: 'INTERNASIONAL', label: 'Internasional' },
]

export const ACHIEVEMENT_FIELDS = [
  { value: 'ALL', label: 'Semua Bidang' },
  { value: 'AKADEMIK', label: 'Akademik' },
  { value: 'NON-AKADEMIK', label: 'Non-Akademik' },
  { value: 'KEJURUAN', label: 'Kejuruan / Vokasi' },
  { value: 'ORGANISASI', label: 'Keorganisasian' },
]

/**
 * The first match wins, so a text naming both "nasional" and "kota" is NASIONAL. The word
 * boundaries keep "internasional" from counting as "nasional".
 */
const levelWords = Object.entries({
  INTERNASIONAL: /\binternasional\b/i,
  NASIONAL: /\bnasional\b/i,
  PROVINSI: /\bprovinsi\b/i,
  KOTA: /\b(kota|kab|kabupaten)\b/i,
  KECAMATAN: /\bkecamatan\b/i,
  SEKOLAH: /\b(sekolah|internal)\b/i,
})

/** The level as it was recorded. Older records only name it in their title, or in their note. */
export function levelOf(record: Pick<AchievementRecord, 'tingkat_prestasi' | 'nama_prestasi' | 'keterangan'>) {
  // Each text is judged separately and in this order, so a lower level in the title still beats a
  // higher one in the note.
  const named = [record.tingkat_prestasi, record.nama_prestasi, record.keterangan].map(
    (text) => levelWords.find(([, word]) => word.test(text ?? ''))?.[0],
  )
  return named.find(Boolean) ?? 'SEKOLAH'
}

/**
 * The lookup cannot fail while every key of `levelWords` is also listed in `ACHIEVEMENT_LEVELS`; a
 * new level has to be added to both.
 */
export const levelLabelOf = (record: AchievementRecord) =>
  ACHIEVEMENT_LEVELS.find(({ value }) => value === levelOf(record))!.label
