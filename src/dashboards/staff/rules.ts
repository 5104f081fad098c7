import type { KbmSessionView } from '@/attendance/lesson/rules'
import { getServerNow, getTimezoneLabel, toTenantDateTimeLocal } from '@/core/time'

/** A lesson as reminders read it. */
export type ReminderSchedule = Pick<KbmSessionView, 'jam_mulai' | 'kelas_nama' | 'kegiatan' | 'mapel_nama'>

/** `07:15` in minutes. A lesson whose hour nobody knows reads `??:??`, which is not midnight. */
export function minutesOf(time?: string | null) {
  if (!time || !/^\d+:/.test(time)) return undefined
  const [hours, minutes] = time.split(':').map((part) => Number(part) || 0) as [number, number]
  return hours * 60 + minutes
}

/** On the school's clock, as a lesson's hours are: a device may be set to another zone. */
export const minutesNow = (now = new Date()) => minutesOf(toTenantDateTimeLocal(now).slice(11))!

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
  const turns = items.flatMap(({ waktu_mulai, waktu_selesai }) => {
    const [start, end] = [Date.parse(waktu_mulai ?? ''), Date.parse(waktu_selesai ?? '')]
    return [start - OPENS_BEFORE * 60_000, start, end]
  })
  const next = Math.min(...turns.filter((turn) => turn > now))
  return Number.isFinite(next) ? next - now + 1000 : undefined
}
