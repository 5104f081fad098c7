/*
 * Computes a person's score and open issues from four checks, and derives everything shown about
 * readiness from the result. `complianceBand` holds the limits, and the grade colours and the band
 * counts both go through it. Login age is measured in one helper whose NaN marks a missing or
 * unreadable date, and callers must handle that. Functions that depend on the time accept `now`,
 * so a caller can fix the clock. Sorting and statistics read the rows without changing them.
 */
import { formatTanggal } from '@/core/dates'
import { percentOf } from '@/core/percent'

// How ready somebody is for the platform's daily use: a card, a WhatsApp number, an account and a recent login.

type Rated = {
  id: string
  nama: string
  rfidEnrolled: boolean
  hasUserAccount: boolean
  lastLogin?: string | null
  /**
   * `computeComplianceScore` yields 30 to 100, in steps of ten.
   */
  complianceScore: number
  issues?: string[]
}

export type TeacherComplianceRow = Rated & Partial<Record<'nip' | 'jabatan' | 'mapel' | 'noWa', string | null>>
export type StudentComplianceRow = Rated & Partial<Record<'nisn' | 'kelas' | 'noWaOrtu', string | null>>

const HOUR = 3_600_000

/** Not a number for no login, and for one that cannot be read. */
const hoursSince = (lastLogin: Rated['lastLogin'], now: number) => (now - Date.parse(lastLogin ?? '')) / HOUR

type Person = Pick<Rated, 'rfidEnrolled' | 'hasUserAccount' | 'lastLogin'> &
  Record<'rfidMissingMsg' | 'waMissingMsg' | 'accountMissingMsg', string> & { noWa?: string | null }

/**
 * Everybody starts at 30, and the four checks add up to 70 more. A card and a number alone give 30
 * + 30 + 20 = 80, already ACTIVE; without a card the most is 70, which is PASSIVE.
 */
export function computeComplianceScore(person: Person, now = Date.now()) {
  const days = hoursSince(person.lastLogin, now) / 24
  // The day count is rounded down, so a login 14.5 days old fails the check and reads 'lebih dari
  // 14 hari'.
  const loginIssue = Number.isNaN(days)
    ? 'Belum pernah login ke portal aplikasi Kelvora.'
    : `Aktivitas login terakhir sudah lebih dari ${Math.floor(days)} hari.`
  // The order here is the order of the issues. With no login `days` is NaN, and `NaN <= 14` is
  // false, so that check fails without a test of its own. The number is judged by its digits
  // alone: '0812-3456' has eight and passes.
  const checks = [
    { isMet: person.rfidEnrolled, points: 30, issue: person.rfidMissingMsg },
    { isMet: (person.noWa ?? '').replace(/\D/g, '').length >= 8, points: 20, issue: person.waMissingMsg },
    { isMet: person.hasUserAccount, points: 10, issue: person.accountMissingMsg },
    { isMet: days <= 14, points: 10, issue: loginIssue },
  ]
  return {
    complianceScore: checks.reduce((sum, { isMet, points }) => sum + (isMet ? points : 0), 30),
    issues: checks.filter(({ isMet }) => !isMet).map(({ issue }) => issue),
  }
}

export function formatLastLogin(lastLogin: Rated['lastLogin'], now = Date.now()) {
  const hours = hoursSince(lastLogin, now)
  if (Number.isNaN(hours)) return { text: 'Belum Pernah', isRecent: false }
  // At least 1 is shown, so half an hour reads '1 jam lalu', and so does a time slightly in the
  // future.
  if (hours < 24) return { text: `${Math.max(1, Math.floor(hours))} jam lalu`, isRecent: true }
  const days = Math.floor(hours / 24)
  // `days` is already rounded down, so a login stays recent until eight full days have passed.
  return days <= 7 ? { text: `${days} hari lalu`, isRecent: true } : { text: formatTanggal(lastLogin), isRecent: false }
}

type ComplianceBand = 'ACTIVE' | 'PASSIVE' | 'DORMANT'

/**
 * Both limits belong to the higher band: 80 is ACTIVE, 79 and 50 are PASSIVE, 49 is DORMANT.
 */
export const complianceBand = (score: number): ComplianceBand =>
  score >= 80 ? 'ACTIVE' : score >= 50 ? 'PASSIVE' : 'DORMANT'

/**
 * `satisfies` makes a missing band a type error while keeping the exact shape of the entries.
 */
const grades = {
  ACTIVE: { grade: 'Lengkap', bg: 'bg-success-soft', color: 'text-success-ink', border: 'border-success-line' },
  PASSIVE: { grade: 'Sebagian', bg: 'bg-warning-soft', color: 'text-warning-ink', border: 'border-warning-line' },
  DORMANT: { grade: 'Belum Lengkap', bg: 'bg-danger-soft', color: 'text-danger-ink', border: 'border-danger-line' },
} satisfies Record<ComplianceBand, object>

export const getComplianceGrade = (score: number) => grades[complianceBand(score)]

/** The lists and the statistics count characters, the score digits. */
export const looksLikeNumber = (noWa?: string | null) => (noWa?.length ?? 0) >= 8

type AnyRow = TeacherComplianceRow & StudentComplianceRow

const byName = new Intl.Collator('id')
/**
 * No login, or an unreadable one, becomes 0 and so sorts as the oldest. Without `|| 0` the
 * comparison would return NaN and the order would be unreliable.
 */
const loginTime = ({ lastLogin }: Rated) => Date.parse(lastLogin ?? '') || 0

/** Rows that compare equal keep their order, in both directions. */
export function sortComplianceRows<Row extends AnyRow>(
  rows: readonly Row[],
  sortBy: string,
  sortOrder: 'asc' | 'desc',
) {
  function compare(a: Row, b: Row) {
    if (sortBy === 'complianceScore' || sortBy === 'rfidEnrolled' || sortBy === 'hasUserAccount')
      return Number(a[sortBy]) - Number(b[sortBy])
    if (sortBy === 'lastLogin') return loginTime(a) - loginTime(b)
    // A number column that neither row has falls through to the name, as does an unknown `sortBy`.
    if ((sortBy === 'noWa' || sortBy === 'noWaOrtu') && (sortBy in a || sortBy in b))
      return (a[sortBy] ?? '').localeCompare(b[sortBy] ?? '')
    return byName.compare(a.nama, b.nama)
  }
  // Descending swaps the arguments; reversing the sorted result would also reverse ties.
  // `toSorted` returns a new array, so the caller's rows stay as they were.
  return rows.toSorted((a, b) => (sortOrder === 'desc' ? compare(b, a) : compare(a, b)))
}

function figuresOf(rows: readonly AnyRow[]) {
  const count = (test: (row: AnyRow) => unknown) => rows.filter(test).length
  const percent = (test: (row: AnyRow) => unknown) => percentOf(count(test), rows.length)
  const inBand = (band: ComplianceBand) => count(({ complianceScore }) => complianceBand(complianceScore) === band)
  // `login` counts any login, however old, unlike the score, which wants one within 14 days. For
  // `wa` the parent's number is used only where `noWa` is null or undefined; an empty `noWa`
  // counts as lacking.
  return {
    rfid: percent(({ rfidEnrolled }) => rfidEnrolled),
    wa: percent(({ noWa, noWaOrtu }) => looksLikeNumber(noWa ?? noWaOrtu)),
    login: percent(({ lastLogin }) => lastLogin),
    active: inBand('ACTIVE'),
    passive: inBand('PASSIVE'),
    dormant: inBand('DORMANT'),
  }
}

/** Over all rows of both lists, not the page on screen. */
export function computeComplianceStats(
  teachers: readonly TeacherComplianceRow[],
  students: readonly StudentComplianceRow[],
) {
  // Each score falls in exactly one band, so a group's three band counts add up to its total.
  const [guru, siswa] = [figuresOf(teachers), figuresOf(students)]
  return {
    totalGuru: teachers.length,
    totalSiswa: students.length,
    teacherRfidPct: guru.rfid,
    teacherWaPct: guru.wa,
    teacherLoginPct: guru.login,
    studentRfidPct: siswa.rfid,
    studentWaPct: siswa.wa,
    studentLoginPct: siswa.login,
    guruActiveCount: guru.active,
    guruPassiveCount: guru.passive,
    guruDormantCount: guru.dormant,
    siswaActiveCount: siswa.active,
    siswaPassiveCount: siswa.passive,
    siswaDormantCount: siswa.dormant,
  }
}

export type ComplianceStats = ReturnType<typeof computeComplianceStats>
