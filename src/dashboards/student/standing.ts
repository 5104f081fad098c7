/*
 * Works out where a student stands: the record book with its points, and the placement with its
 * attendance. `recordBookOf` merges violations and achievements into one list for display and sums
 * their points. `internshipOf` picks one placement and derives its counts from it, while
 * `isInternOn` answers for a single date, past or future. These functions read no clock; the
 * caller passes today as `YYYY-MM-DD`, since dates are compared as text.
 */
import { currentOf, isWithinPeriod, type Penempatan } from '@/internship/placements/rules'
import type { AchievementRecord, ViolationRecord } from '@/student-affairs/rules'

import { formatShortDate } from './values'

/**
 * An entry is ready for display: `tanggal` is already formatted text, so it can no longer be
 * sorted or compared as a date.
 */
export type BukuCatatanEntry = Record<'id' | 'judul' | 'kategori' | 'pencatat' | 'tanggal' | 'status', string> & {
  type: 'PRESTASI' | 'PELANGGARAN'
  poin?: number
}

/**
 * A missing officer, a null one and an empty name all lead to the same general label.
 */
const recorderOf = (record: object & { Petugas?: { full_name?: string } | null }) =>
  record.Petugas?.full_name || 'Kesiswaan'

/** Semesters begin in July and in January. */
const semesterStart = (today: string) => `${today.slice(0, 4)}-${today.slice(5, 7) >= '07' ? '07' : '01'}-01`

/** The student's violations and achievements, the latest first, and what they come to. */
export function recordBookOf(violations: ViolationRecord[], achievements: AchievementRecord[], today: string) {
  const sum = (records: { poin: number }[]) => records.reduce((total, { poin }) => total + poin, 0)
  const [totalPoinPelanggaran, totalPoinPrestasi] = [sum(violations), sum(achievements)]
  // Sorting has to come before the mapping, which replaces the sortable date with display text.
  // `toSorted` is stable, so on equal dates violations stay ahead of achievements. The presence of
  // `nama_prestasi` tells the two kinds of record apart.
  const entries = [...violations, ...achievements]
    .toSorted((a, b) => b.tanggal.localeCompare(a.tanggal))
    .map((record): BukuCatatanEntry => ({
      id: record.id,
      poin: record.poin,
      tanggal: formatShortDate(record.tanggal),
      pencatat: recorderOf(record),
      ...('nama_prestasi' in record
        ? {
            type: 'PRESTASI',
            judul: record.nama_prestasi,
            kategori: record.Jenis?.kategori || 'Prestasi',
            status: 'Tercatat',
          }
        : {
            type: 'PELANGGARAN',
            judul: record.jenis_pelanggaran,
            kategori: 'Tata Tertib',
            status: record.status.replaceAll('_', ' '),
          }),
    }))
  // For 2026-11-10 this is 2026-07-01, and for 2026-03-02 it is 2026-01-01. Month digits are
  // padded with zeros, so comparing them as text is sound.
  const semester = semesterStart(today)
  // With 10 points earned and 30 lost, the net is -20 and the score 80. Earning more than was lost
  // cannot lift the score above 100, nor can heavy losses take it below 0.
  const netPoin = totalPoinPrestasi - totalPoinPelanggaran
  return {
    bukuCatatanList: entries,
    pelanggaranCount: violations.length,
    prestasiCount: achievements.length,
    /** What counts now. The totals go back to the first day at the school. */
    poinPelanggaranSemester: sum(violations.filter(({ tanggal }) => tanggal >= semester)),
    totalPoinPelanggaran,
    totalPoinPrestasi,
    netPoin,
    currentDisciplineScore: Math.max(0, Math.min(100, 100 + netPoin)),
  }
}

export type RecordBook = ReturnType<typeof recordBookOf>

export type StandingsEntry = { id?: string; nama?: string; hadir?: number; persentase?: number; total_poin?: number }

/**
 * Zero and a missing value both read `+0`; a negative number brings its own sign.
 */
export const signed = (points = 0) => (points < 0 ? String(points) : `+${points}`)

/** The placement that matters today, if the student has any. */
export function internshipOf(placements: Penempatan[], today: string) {
  // Cuts a timestamp down to its day, so that the subtraction of days below starts from midnight
  // on both sides.
  const day = (date?: string | null) => date?.slice(0, 10) || today
  // If no placement is current, the first of the list stands in, so one that is over or yet to
  // come can still be shown. An empty list leaves this undefined.
  const myPenempatan = currentOf(placements, today) ?? placements[0]
  // The placement on show need not be running: it must also be `AKTIF` and have today within its
  // period.
  const running = myPenempatan?.status === 'AKTIF' && isWithinPeriod(myPenempatan, today) ? myPenempatan : undefined
  // Days without a check-in time do not count as attended. This reads the placement on show, so
  // the counts remain after it has stopped running.
  const attended = myPenempatan?.AbsensiPkl.filter(({ jam_masuk }) => jam_masuk) ?? []
  const end = running?.tanggal_selesai
  // From 2026-11-10 to 2026-12-18 there are 38 days left. Without a running placement or a planned
  // end, the number is undefined rather than 0. Journals pending are the attended days not yet
  // verified.
  return {
    myPenempatan,
    isAktifPkl: !!running,
    todayPklAbsensi: running?.AbsensiPkl.find(({ tanggal }) => tanggal.slice(0, 10) === today),
    pklHadir: attended.length,
    pklSisaHari: end ? Math.round((Date.parse(day(end)) - Date.parse(today)) / 86_400_000) : undefined,
    pendingJurnalCount: attended.filter(({ is_verified }) => !is_verified).length,
  }
}

export type Internship = ReturnType<typeof internshipOf>

/**
 * Just the fields that `isInternOn` needs, so a caller can ask without having the attendance at
 * hand.
 */
export type PlacedThen = Pick<Penempatan, 'status' | 'tanggal_mulai' | 'tanggal_selesai'>

/** Who was finished early is back in class, though the planned end stays. */
export const isInternOn = (placements: PlacedThen[], date: string, today: string) =>
  placements.some(
    (one) =>
      one.status !== 'BATAL' &&
      isWithinPeriod(one, date) &&
      (one.status !== 'SELESAI' || date < today || one.tanggal_selesai?.slice(0, 10) === today),
  )
