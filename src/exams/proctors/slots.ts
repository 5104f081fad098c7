import { formatHariTanggal } from '@/core/dates'
import { groupsOf } from '@/core/groups'
import { getServerToday, getTimezoneLabel } from '@/core/time'
import { sessionTimes, type JadwalUjian } from '@/exams/rules'

export function hoursOf(jadwal: JadwalUjian) {
  const { start, end } = sessionTimes(jadwal)
  return `${start}–${end} ${getTimezoneLabel()}`
}

export const slotOf = (jadwal: JadwalUjian) =>
  `${jadwal.setting_keamanan.nama_sesi_waktu || 'Sesi'} • ${hoursOf(jadwal)}`

/** The exam days in order, each with its sessions by time. Sessions without a date come last. */
export const daysOf = (sessions: JadwalUjian[]) =>
  groupsOf(
    sessions.toSorted((a, b) => Date.parse(a.tanggal_mulai) - Date.parse(b.tanggal_mulai)),
    (jadwal) => sessionTimes(jadwal).day || 'default-date',
  )
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([id, items]) => ({
      id,
      label: id === 'default-date' ? 'Tanpa tanggal' : formatHariTanggal(items[0].tanggal_mulai),
      items,
    }))

/** The chosen day. Until one is chosen it is today's, also on a page that stays open overnight, or the next exam day. */
export const dayShown = (days: ReturnType<typeof daysOf>, chosen = getServerToday()) =>
  days.find(({ id }) => id >= chosen) ?? days.at(-1)
