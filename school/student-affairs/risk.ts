/*
 * Scores a student's risk on a given day and serves it as a trend of seven snapshots with a
 * timeline, as a list of active students above the lowest level, and as figures for a dashboard.
 * All of them rest on riskOn, which works the score out from the records at every request; nothing
 * is stored. Counselling records enter the score and the timeline only as far as the reader may
 * see them, so two readers can get different scores for the same student.
 */
import { openOnes, type RiskEvent, type RiskPoint } from '../../src/student-affairs/counselling/cases.ts'
import { countsOf, daysOf } from '../attendance/days.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { addDays, clockHere, today } from '../engine/clock.ts'
import { embedded } from '../engine/resource.ts'
import type { Doc, Kind } from '../engine/store.ts'
import { sumOfPoints, violationsOf } from './aboutStudents.ts'

const counsellors = ['bpbk.view', 'bpbk.manage']
/**
 * A moment with a time part goes through clockHere before it is cut to its date; a bare date is
 * only cut. The results are compared as strings, which works because year, month and day stand in
 * that order.
 */
const dayOf = (moment: unknown) => (text(moment).includes('T') ? clockHere(text(moment)) : text(moment)).slice(0, 10)
/**
 * Newest first: for 2024-07-30 it runs back to 2024-07-01. riskOn takes the first entry as its
 * date, so the order matters.
 */
const monthUntil = (day: string) => Array.from({ length: 30 }, (_, back) => addDays(day, -back))

/** What the reader may not see of counselling is neither told nor counted. */
const readable = (call: Call, kind: Kind, siswa_id: string) =>
  (call.records.find(kind, { siswa_id }) as Doc[]).filter((row) => !row.deleted_at && embedded(call, kind, row.id))

/**
 * Must stay sorted from the highest floor down, because the first floor that the score reaches
 * wins: 80 misses 120, reaches 75 and is HIGH.
 */
const levels = [
  [120, 'CRITICAL'],
  [75, 'HIGH'],
  [40, 'MEDIUM'],
  [0, 'LOW'],
] as const

/** A student's risk on the first of these 30 days. Points count for half a year. */
function riskOn(call: Call, siswa_id: string, month: string[]): RiskPoint & { points: number } {
  const [date = ''] = month
  const since = addDays(date, -180)
  // The day 180 days back is left out and the date itself counts, which makes 180 days. Later rows
  // are left out too, so that an older snapshot does not know what came after it.
  const pointsIn = (rows: { tanggal: string; poin: number }[]) =>
    sumOfPoints(rows.filter(({ tanggal }) => since < dayOf(tanggal) && dayOf(tanggal) <= date))
  // Rebuilds whether a case was open on that date, whatever it is now. A case closed on the 10th
  // counts up to the 9th.
  const wasOpen = ({ tanggal_kasus, status, closed_at }: Doc) =>
    dayOf(tanggal_kasus) <= date && (status !== 'SELESAI' || dayOf(closed_at) > date)

  const points = pointsIn(violationsOf(call.records, { siswa_id }))
  const violations_score = points * 1.5
  const achievement_score = pointsIn(call.records.find('kesiswaan/prestasi', { siswa_id })) * 0.5
  // Absences count over the 30 days of the month only, unlike the points.
  const alpa_count = countsOf(daysOf(call, siswa_id, month)).ALPA
  const active_cases = readable(call, 'bpbk/cases', siswa_id).filter(wasOpen).length
  // With 20 violation points, 10 achievement points, 2 ALPA days and 1 open case: 30 + 10 + 10 - 5
  // = 45, which is MEDIUM. Without the floor of 0, many achievements could push the score below
  // every level, and the lookup after this would find nothing.
  const risk_score = Math.max(0, Math.round(violations_score + alpa_count * 5 + active_cases * 10 - achievement_score))
  const [, risk_level] = levels.find(([least]) => risk_score >= least)!
  return { date, risk_level, risk_score, violations_score, achievement_score, alpa_count, active_cases, points }
}

function eventsOf(call: Call, siswa_id: string): RiskEvent[] {
  const event = (type: string, date: unknown, title: unknown, description: unknown) => ({
    type,
    date: dayOf(date),
    title: text(title),
    description: text(description),
  })
  const scored = ({ poin, keterangan }: Doc) => [`${Number(poin)} poin`, text(keterangan)].filter(Boolean).join(' • ')
  const kept = (name: 'cases' | 'konseling' | 'pemanggilan' | 'home-visit') => readable(call, `bpbk/${name}`, siswa_id)
  return [
    ...violationsOf(call.records, { siswa_id }).map((row) =>
      event('VIOLATION', row.tanggal, row.jenis_pelanggaran, scored(row)),
    ),
    ...call.records
      .find('kesiswaan/prestasi', { siswa_id })
      .map((row) => event('ACHIEVEMENT', row.tanggal, row.nama_prestasi, scored(row))),
    ...kept('konseling').map((row) => event('COUNSELING', row.tanggal, row.masalah, row.solusi)),
    ...kept('pemanggilan').map((row) => event('SUMMONS', row.tanggal_pemanggilan, row.alasan, row.tempat_pertemuan)),
    ...kept('home-visit').map((row) => event('HOMEVISIT', row.tanggal, row.alasan, row.hasil)),
    ...kept('cases').flatMap((row) => [
      event('CASE_OPEN', row.tanggal_kasus, row.judul, row.keterangan),
      ...(row.closed_at ? [event('CASE_CLOSE', row.closed_at, row.judul, row.catatan_selesai)] : []),
    ]),
  ]
}

function trend(call: Call) {
  const { id } = found(call.records.get('academic/siswa', call.id))
  const events = eventsOf(call, id)
  // Place 0 ends 180 days ago and place 6 today. The windows of 30 days adjoin without
  // overlapping, so an event falls into one snapshot at most; older ones appear only in the full
  // list of events.
  const snapshots = Array.from({ length: 7 }, (_, place) => {
    const month = monthUntil(addDays(today(), -30 * (6 - place)))
    return { ...riskOn(call, id, month), events: events.filter(({ date = '' }) => month.includes(date)) }
  })
  return { data: { snapshots, events } }
}

/** Everybody above the lowest level, the highest first. */
function earlyWarning(call: Call) {
  const month = monthUntil(today())
  return call.records
    .find('academic/siswa', { status: 'AKTIF' })
    .map(({ id, nama_siswa, nis, kelas_id }) => {
      const {
        risk_level: riskLevel,
        risk_score: riskScore,
        points: violations,
        alpa_count: alpaCount,
      } = riskOn(call, id, month)
      const kelas = call.records.get('academic/kelas', kelas_id)?.nama_kelas ?? '-'
      return { id, nama_siswa, nis, kelas, riskLevel, riskScore, violations, alpaCount }
    })
    .filter(({ riskLevel }) => riskLevel !== 'LOW')
    .sort((a, b) => b.riskScore - a.riskScore)
}

function stats(call: Call) {
  const count = (kind: 'bpbk/cases' | 'bpbk/konseling' | 'bpbk/pemanggilan') =>
    openOnes((call.records.find(kind) as Doc[]).filter((row) => !row.deleted_at)).length
  // The early warning has already dropped LOW, so leaving out MEDIUM counts HIGH and CRITICAL
  // together.
  return {
    data: {
      criticalStudentsCount: earlyWarning(call).filter(({ riskLevel }) => riskLevel !== 'MEDIUM').length,
      activeCasesCount: count('bpbk/cases'),
      activeCounselingCount: count('bpbk/konseling'),
      pendingCallsCount: count('bpbk/pemanggilan'),
    },
  }
}

/** Who is at risk, worked out from points, absences and open cases. */
export const risk: Family = {
  actions: [
    {
      method: 'get',
      path: 'bpbk/reports/student-risk-trend/:id',
      who: [...counsellors, 'kesiswaan.view', 'affairs.violations.view.list'],
      run: trend,
    },
    {
      method: 'get',
      path: 'bpbk/reports',
      who: [...counsellors, 'dashboard.view.kepsek'],
      run: (call) => ({ data: { ews: earlyWarning(call) } }),
    },
    { method: 'get', path: 'bpbk/dashboard-stats', who: [...counsellors, 'dashboard.view.kepsek'], run: stats },
  ],
}
