import type { KbmSessionView } from '@/attendance/lesson/rules'
import { getServerNow, getTimezoneLabel, toTenantDateTimeLocal } from '@/core/time'

/** A lesson as reminders read it. */
type ReminderSchedule = Pick<KbmSessionView, 'jam_mulai' | 'kelas_nama' | 'kegiatan' | 'mapel_nama'>

/** `07:15` in minutes. A lesson whose hour nobody knows reads `??:??`, which is not midnight. */
export function minutesOf(time?: string | null) {
  if (!time || !/^\d+:/.test(time)) return undefined
  const [hours, minutes] = time.split(':').map((part) => Number(part) || 0) as [number, number]
  return hours * 60 + minutes
}

/** On the school's clock, as a lesson's hours are: a device may have another zone, or a wrong time. */
export const minutesNow = (now = getServerNow()) => minutesOf(toTenantDateTimeLocal(now).slice(11))!

const phases = {
  PREPARE: { title: '⏰ Persiapan KBM', body: () => 'Sesi sudah bisa dibuka dan siap di-tap.', dot: 'bg-amber-solid' },
  START: {
    title: '🔔 Jam KBM Masuk',
    body: () => 'Jam pelajaran dimulai! Silakan buka sesi KBM.',
    dot: 'bg-emerald-solid',
  },
  LATE: {
    title: '⚠️ Peringatan KBM',
    body: (tolerance: number) =>
      `Melewati toleransi waktu (${tolerance}m)! Segera buka sesi agar tidak dialihkan ke Guru Inval.`,
    dot: 'bg-rose-solid',
  },
}

/** What a teacher is told about a lesson that he has not opened yet. */
export function getKbmReminderState(schedule: ReminderSchedule, nowMinutes = minutesNow(), toleranceMinutes = 10) {
  const start = minutesOf(schedule.jam_mulai)
  const late = start === undefined ? -Infinity : nowMinutes - start
  const phase: keyof typeof phases = late > toleranceMinutes ? 'LATE' : late >= 0 ? 'START' : 'PREPARE'
  const { title, body, dot } = phases[phase]
  const lesson = `${schedule.kelas_nama || 'Kelas'} • ${schedule.kegiatan || schedule.mapel_nama || 'KBM'}`
  return {
    title: `${title} (${schedule.jam_mulai} ${getTimezoneLabel()})`,
    body: `${lesson} : ${body(toleranceMinutes)}`,
    phase,
    isBeforeClass: phase === 'PREPARE',
    isLate: phase === 'LATE',
    indicatorColor: dot,
  }
}

/** The lesson at hand: the one that runs or can be opened, else the next. */
export const focusOf = (items: KbmSessionView[]) =>
  items.find((item) => item.isLive && !item.isOverdue) ??
  items.find((item) => item.isReadyToOpen && !item.isFinished) ??
  items.find((item) => !item.isOverdue && !item.isFinished && item.session.status !== 'SELESAI')

/** How the day stands. Who comes late is present. */
export function impactOf(items: KbmSessionView[]) {
  const sum = (field: 'hadir' | 'total') => items.reduce((all, { summary }) => all + summary[field], 0)
  const totalStudents = sum('total')
  return {
    totalStudents,
    totalSessions: items.length,
    attendanceRate: totalStudents ? Math.round((sum('hadir') / totalStudents) * 100) : 0,
  }
}

/** A lesson may be opened so long before it begins. */
export const OPENS_BEFORE = 15

/** How long until a lesson changes its state by the clock alone, which no event announces. */
export function untilNextTurn(items: KbmSessionView[], now = Number(getServerNow())) {
  const passed = minutesNow(new Date(now)) * 60_000 + (now % 60_000)
  // A lesson that nobody has opened may have its hours from the timetable alone.
  const turns = items.flatMap(({ jam_mulai, jam_selesai }) => {
    const [start = NaN, end = NaN] = [minutesOf(jam_mulai), minutesOf(jam_selesai)]
    return [start - OPENS_BEFORE, start, end].map((minute) => minute * 60_000)
  })
  const next = Math.min(...turns.filter((turn) => turn > passed))
  return Number.isFinite(next) ? next - passed + 1000 : undefined
}
