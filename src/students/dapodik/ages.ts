/*
 * Works out ages and grade groups from Dapodik rows and counts them for reports. `computeAgeStats`
 * takes each student's birth date through `ageAt` and class through `tingkatGroupOf`, then adds to
 * an age bucket and a grade row; `gradeTable` turns the grade rows into text. Dates are handled as
 * year, month and day parts, so ages do not depend on a time zone once the reference day is given.
 */
import { romanGrade, romanGrades } from '@/academic/rules'
import { formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'

import { formatCount, type DapodikComparisonRow } from './comparison'

/**
 * The order matters: `computeAgeStats` picks a bucket by its place, and the table columns follow
 * the same order.
 */
export const AGE_BUCKETS = [
  { key: 'under15', label: 'Dibawah 15 Tahun', shortLabel: '< 15 Th' },
  { key: 'age15', label: '15 Tahun', shortLabel: '15 Th' },
  { key: 'age16', label: '16 Tahun', shortLabel: '16 Th' },
  { key: 'age17', label: '17 Tahun', shortLabel: '17 Th' },
  { key: 'age18', label: '18 Tahun', shortLabel: '18 Th' },
  { key: 'over18', label: 'Diatas 18 Tahun', shortLabel: '> 18 Th' },
] as const

/**
 * Grade n stands at place n - 1, which `tingkatGroupOf` relies on, and the catch-all comes last.
 */
const GRADE_GROUPS = [...romanGrades.map((grade) => `Kelas ${grade}`), 'Lainnya']

/** What a school with these grades can look for. */
export const gradeGroupsAt = (grades: number[]) => [
  ...(grades.includes(10) ? [10, 11, 12, 13] : grades).map((grade) => `Kelas ${romanGrade(grade)}`),
  'Lainnya',
]

export const todayIso = () => getTenantToday()

/** The day is not checked against its month. */
export function parseIsoDateParts(text: string | null | undefined) {
  // The first item of a match is the whole text and is skipped. Without a match the parts stay 0
  // and fail the range check below.
  const [, year = 0, month = 0, day = 0] = /^(\d{4})-(\d\d?)-(\d\d?)(?:T|$)/.exec(text?.trim() ?? '')?.map(Number) ?? []
  return year && month >= 1 && month <= 12 && day >= 1 && day <= 31 ? { year, month, day } : undefined
}

function longDate(iso: string | null | undefined, options?: Intl.DateTimeFormatOptions) {
  // A missing or unreadable date gives today's. As the day is not checked against its month,
  // 2010-02-31 rolls over to 3 March.
  const { year, month, day } = parseIsoDateParts(iso) ?? parseIsoDateParts(todayIso())!
  return formatTenantDateTime(new Date(Date.UTC(year, month - 1, day)), options)
}
export const formatLongDateId = (iso?: string | null) => longDate(iso)
export const formatLongDateWithWeekdayId = (iso?: string | null) => longDate(iso, { weekday: 'long' })

export function ageAt(birthDate: string | null | undefined, referenceDate: string) {
  const born = parseIsoDateParts(birthDate)
  if (!born) return undefined
  const on = parseIsoDateParts(referenceDate) ?? parseIsoDateParts(todayIso())!
  const isBeforeBirthday = on.month < born.month || (on.month === born.month && on.day < born.day)
  // Someone born on 2009-08-17 is 14 on 2024-07-15: 2024 - 2009 = 15, less 1 as the birthday is
  // still to come.
  const age = on.year - born.year - Number(isBeforeBirthday)
  // A birth after the reference day, or an age of 120 and more, counts as unknown.
  return age >= 0 && age < 120 ? age : undefined
}

/**
 * The word boundary keeps "X" from matching "XIII" and "1" from matching "10 A".
 */
const gradeWords = romanGrades.map((grade, place) => new RegExp(`^(${grade}|${place + 1})\\b`))

export function tingkatGroupOf({ dapodikRaw, rombel }: DapodikComparisonRow) {
  // "8" gives place 7, Kelas VIII. An empty id gives -1 and a missing one NaN; neither finds a
  // group, so the class name decides.
  const byNumber = Number(dapodikRaw?.tingkat_pendidikan_id) - 1
  const name = (dapodikRaw?.nama_rombel || dapodikRaw?.rombel || rombel || '').trim().toUpperCase()
  return GRADE_GROUPS[byNumber] ?? GRADE_GROUPS[gradeWords.findIndex((word) => word.test(name))] ?? 'Lainnya'
}

/** Dapodik's students by the age groups of the regional government's report. An unknown gender counts as male. */
export function computeAgeStats(rows: DapodikComparisonRow[], referenceDate = todayIso()) {
  const students = rows.filter(({ dapodikRaw, status }) => dapodikRaw && status !== 'KELVORA_ONLY')
  const buckets = AGE_BUCKETS.map((bucket) => ({ ...bucket, total: 0, male: 0, female: 0 }))
  const none = { under15: 0, age15: 0, age16: 0, age17: 0, age18: 0, over18: 0, unknown: 0, total: 0 }
  const grades = GRADE_GROUPS.map((tingkat) => ({ tingkat, ...none }))
  let totalFemale = 0
  for (const row of students) {
    const isFemale = /^\s*p/i.test(row.dapodikRaw?.jenis_kelamin || row.jenis_kelamin || '')
    const age = ageAt(row.dapodikRaw?.tanggal_lahir || row.tanggal_lahir, referenceDate)
    // Ages 15 to 18 land on places 1 to 4. Age 12 gives -2 and is raised to 0, while 21 gives 7
    // and is lowered to 5.
    const bucket = age === undefined ? undefined : buckets[Math.min(5, Math.max(0, age - 14))]
    const grade = grades[GRADE_GROUPS.indexOf(tingkatGroupOf(row))]!
    totalFemale += Number(isFemale)
    // Students of unknown age count in the grade's total but in no bucket, so a total can exceed
    // the sum of its age columns.
    grade.total += 1
    grade[bucket?.key ?? 'unknown'] += 1
    if (!bucket) continue
    bucket.total += 1
    bucket[isFemale ? 'female' : 'male'] += 1
  }
  const missingBirthDateCount = grades.reduce((sum, { unknown }) => sum + unknown, 0)
  return {
    referenceDate,
    totalDapodikStudents: students.length,
    validBirthDateCount: students.length - missingBirthDateCount,
    missingBirthDateCount,
    totalMale: students.length - totalFemale,
    totalFemale,
    buckets,
    byTingkat: grades.filter(({ total }) => total),
  }
}
export type AgeStats = ReturnType<typeof computeAgeStats>

/** The ages of each grade, as the recap and the minutes show them. */
export const gradeTable = ({ byTingkat }: AgeStats) => ({
  head: ['Tingkat', ...AGE_BUCKETS.map(({ shortLabel }) => shortLabel), 'Jumlah'],
  body: byTingkat.map((grade) => [
    grade.tingkat,
    ...[...AGE_BUCKETS.map(({ key }) => grade[key]), grade.total].map(formatCount),
  ]),
})
