/*
 * Ranks teachers for one month by points, built from the lessons they held, the journals they
 * wrote and the days they arrived at the gate. Each day is first tallied for the teachers who had
 * sessions on it, then those tallies are summed per teacher, turned into rates and sorted, highest
 * points first. The result is worked out anew on each request and nothing is stored.
 */
import { daysOfMonth } from '../../src/core/days.ts'
import { staff } from '../engine/access.ts'
import { text, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { teachersSince } from '../teachers/active.ts'
import { askedMonth } from './asked.ts'
import { monthOf, type School } from './days.ts'
import { schoolDays } from './schoolDays.ts'
import { isGiven, isPlanned, sessionsOf, teacherOf } from './sessionsOfDay.ts'

type Score = { held: number; total: number; journals: number }

/** What each teacher has held and written down on a day. */
function scoresOf(records: Records, date: string) {
  const scores = new Map<string, Score>()
  for (const session of sessionsOf(records, date)) {
    const isPast = session.status === 'SELESAI'
    // A lesson that was handed over counts for whoever had to hold it.
    const guru = text(teacherOf(session))
    const score = scores.get(guru) ?? { held: 0, total: 0, journals: 0 }
    const isExcused = ['SAKIT', 'IZIN', 'PENUGASAN'].includes(text(session.guru_status))
    const isHeld = isGiven(session)
    // A planned lesson that is not finished yet counts neither for nor against anyone. An excused
    // teacher loses nothing by a lesson not held.
    if (isHeld || ((isPast || !isPlanned(session)) && !isExcused)) score.total += 1
    if (isHeld) score.held += 1
    if (isHeld && session.ProgresMateri) score.journals += 1
    scores.set(guru, score)
  }
  return scores
}

/** The teachers by their points. What share of their lessons they held counts, not how many they have. */
function standings(school: School, month: string) {
  const { records } = school
  const isSchoolDay = schoolDays(records)
  // Future days are dropped. Today stays in even without school, since lessons may have been held
  // regardless.
  const days = daysOfMonth(month).filter((date) => date === today() || (date < today() && isSchoolDay(date)))
  const scores = days.map((date) => scoresOf(records, date))
  // Without lessons the rate is 0 rather than a division by zero.
  const rate = (count: number, total: number) => (total ? Math.round((count / total) * 100) : 0)
  return teachersSince(records, days.at(-1) ?? today())
    .map(({ id, nama_guru, foto }) => {
      const own = scores.flatMap((day) => day.get(id) ?? [])
      const sum = (field: keyof Score) => own.reduce((all, score) => all + score[field], 0)
      const [held, total, journals] = [sum('held'), sum('total'), sum('journals')]
      const atGate = monthOf(school, id, month).filter(({ arrived }) => arrived).length
      // Held 18 of 20 lessons, 9 journals and 15 arrivals give 90 * 6 + 50 * 4 + 15 * 10 = 890
      // points.
      return {
        id,
        nama: nama_guru,
        foto,
        points: rate(held, total) * 6 + rate(journals, held) * 4 + atGate * 10,
        status_keaktifan: held ? 'AKTIF' : total ? 'BELUM_HADIR' : 'BELUM_ADA_SESI',
        hadir_count: held,
        kbm_count: held,
        kbm_total: total,
        kbm_rate: rate(held, total),
        jurnal_count: journals,
        jurnal_rate: rate(journals, held),
        gerbang_count: atGate,
      }
    })
    .toSorted((a, b) => b.points - a.points)
}

export const teacherStandings: Family = {
  actions: [
    {
      method: 'get',
      path: 'attendance/leaderboard/guru',
      who: staff,
      run: (call) => ({ data: standings(call, askedMonth(call)) }),
    },
  ],
}
