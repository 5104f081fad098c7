import { attendancePercent, type RekapGuruBulanan } from '@/attendance/rules'
import { formatJam } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import type { BebanGuru } from '@/curriculum/rules'
import { unwrittenJournals, type ActionHub, type ActionTask } from '@/dashboards/rules'
import type { GradeFillTask } from '@/grades/rules'
import { MINIMUM_JP } from '@/teachers/desk/rules'

// What is not known stays undefined: a zero, or a full mark, would claim something about a person.

/** `06.48 WIB` */
function tapTime(time: string | null) {
  if (!time) return undefined
  const clock = /^\d\d?[:.]\d\d/.exec(time)?.[0].replace(':', '.') ?? formatJam(time)
  return `${clock} ${getTimezoneLabel()}`
}

export function monthFigures(month: RekapGuruBulanan | undefined) {
  if (!month) return {}
  const { HADIR, TERLAMBAT, IZIN, SAKIT, ALPA = 0, JAM_MASUK } = month
  const isCounted = HADIR + TERLAMBAT + IZIN + SAKIT + ALPA > 0
  return {
    kehadiranPersen: isCounted ? attendancePercent({ HADIR, TERLAMBAT, IZIN, SAKIT, ALPA }) : undefined,
    totalHadir: HADIR + TERLAMBAT,
    totalIzin: IZIN + SAKIT,
    // The school counts late days, not their minutes.
    totalTerlambatMenit: TERLAMBAT === 0 && isCounted ? 0 : undefined,
    totalTerlambat: TERLAMBAT,
    avgTapTime: tapTime(JAM_MASUK),
  }
}

const same = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase()

/** The teacher's row in the school's list of teaching loads. */
export const ownLoad = (loads: BebanGuru[], guruId: string, name: string) =>
  loads.find(({ id }) => id === guruId) ?? loads.find(({ nama_guru }) => same(nama_guru, name))

export const loadFigures = (load: BebanGuru | undefined) => ({
  currentJp: load?.total_calculated_jp ?? load?.current_jp,
  targetJp: MINIMUM_JP,
})

const when = { CRITICAL: 'Hari Ini', TODAY: 'Hari Ini', UPCOMING: 'Segera', INFO: '' }

/** What of the open duties the profile reminds of. */
export function alertFigures(hub: ActionHub | undefined) {
  if (!hub) return {}
  const next = (isMeant: (task: ActionTask) => boolean) => when[hub.actions.find(isMeant)?.urgency ?? 'INFO']
  return {
    unfilledJournalsCount: unwrittenJournals(hub),
    upcomingPiketDate: next(({ sourceModule }) => sourceModule.module === 'PIKET'),
  }
}

/** How many of the teacher's grade sheets are complete, as the grade desk counts them. Empty when all are. */
export function gradeFigures(sheets: Pick<GradeFillTask, 'status'>[] | undefined) {
  if (!sheets) return {}
  const done = sheets.filter(({ status }) => status === 'completed').length
  return { gradeDeadlineText: done === sheets.length ? '' : `${done} dari ${sheets.length} Tuntas` }
}
