/*
 * Prepares activity records for a week view: which days get a column, what stands in each and
 * clashes there, the totals, and short labels for classes and times of day. The functions are
 * independent of each other except for the labels, where `targetText` builds on `gradeLabel` and
 * that on `gradeOf`. Days, times and class ids are read through the helpers in `./records`, so
 * gaps in a record are treated alike.
 */
import { ALL_DAY_CODES, SCHOOL_DAY_CODES } from '@/core/dates'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'

import { classIdsOf, daysOf, isExtracurricular, minutesOf, overlap, shareAClass, timesOf, timeText } from './records'

export type TargetClass = { id: string; tingkat?: number | string | null; nama_kelas?: string; nama?: string }

export const isClub = (record: JadwalKegiatan) => record.jenis_kegiatan === 'ESKUL'

export const weekColumns = (records: JadwalKegiatan[]) =>
  records.some((record) => daysOf(record).includes('MINGGU')) ? ALL_DAY_CODES : SCHOOL_DAY_CODES

/** A day's records by their start, each with those that claim the same classes at the same time. */
export function dayColumn(records: JadwalKegiatan[], day: string) {
  // `filter` makes a new array, so sorting leaves the caller's records in place. Without a start,
  // a record comes first.
  const ofDay = records
    .filter((record) => daysOf(record).includes(day))
    .sort((a, b) => (a.waktu_mulai ?? '').localeCompare(b.waktu_mulai ?? ''))
  // Clubs and inactive records keep their card but neither have clashes nor cause them.
  const binding = ofDay.filter((record) => isJadwalKegiatanActive(record) && !isExtracurricular(record))
  return ofDay.map((record) => ({
    record,
    clashes: (binding.includes(record) ? binding : [])
      .filter(
        (other) => other.id !== record.id && overlap(timesOf(record), timesOf(other)) && shareAClass(record, other),
      )
      .map((other) => `${other.nama} (${timeText(timesOf(other), '–')})`),
  }))
}

export function weekTotals(records: JadwalKegiatan[]) {
  // Counts a record once for each of its days: half an hour on Monday and Tuesday is 2 slots and 1
  // hour.
  const sum = (each: (record: JadwalKegiatan) => number) =>
    records.reduce((total, record) => total + each(record) * daysOf(record).length, 0)
  const clubs = records.filter(isClub).length
  const hours = sum((record) => minutesOf(record.waktu_mulai, record.waktu_selesai)) / 60
  return {
    slots: sum(() => 1),
    hours: hours.toLocaleString('id-ID', { maximumFractionDigits: 1 }),
    habituations: records.length - clubs,
    clubs,
  }
}

/**
 * The order here is the order of the names in a label.
 */
const grades = [
  ['X', '10'],
  ['XI', '11'],
  ['XII', '12'],
  ['XIII', '13'],
]

function gradeOf({ tingkat, nama_kelas, nama }: TargetClass) {
  const [grade, name] = [tingkat, nama_kelas || nama].map((text) =>
    String(text ?? '')
      .trim()
      .toUpperCase(),
  )
  // The space after the word matters: without it `XI AKL 1` would also start with `X`. A number
  // such as 10 was made a text above, so it equals `10`.
  return grades.find((words) => words.some((word) => grade === word || name!.startsWith(`${word} `)))
}

export function gradeLabel(record: JadwalKegiatan, classes: TargetClass[]) {
  const ids = classIdsOf(record)
  if (record.target_semua_kelas || !ids.length) return ''
  // `gradeOf` returns the very pair from `grades`, which is why `includes` finds it below. Classes
  // without a known grade give `undefined` and are passed over.
  const found = classes.filter(({ id }) => ids.includes(id)).map(gradeOf)
  const names = grades.filter((grade) => found.includes(grade)).map(([roman]) => roman)
  // If no grade is recognised, the count of ids stands in: `3 Kls`.
  return names.length ? `Kls ${names.join(', ')}` : `${ids.length} Kls`
}

export function targetText(record: JadwalKegiatan, classes: TargetClass[]) {
  if (record.target_semua_kelas) return 'Seluruh Kelas'
  // Three classes of two grades read `Kls X, XI (3 Rombel)`; without any ids it is `0 Rombel`.
  const [label, count] = [gradeLabel(record, classes), `${classIdsOf(record).length} Rombel`]
  return label ? `${label} (${count})` : count
}

export function timeBand(start: string | null | undefined) {
  // Reading stops at the colon, so `15:30` gives 15. A missing time gives `NaN`, which fails both
  // comparisons and ends as `PAGI`.
  const hour = Number.parseInt(start ?? '', 10)
  return hour >= 15 ? 'SORE' : hour >= 11 ? 'SIANG' : 'PAGI'
}
