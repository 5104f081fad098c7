// A duty call that was answered stays away while the tab is open, until its session's status changes.
import type { JadwalUjian } from '@/exams/rules'

const keyOf = ({ id, status, setting_keamanan }: JadwalUjian, eventId?: string) =>
  `cbt_pengawas_dispatch_${eventId || setting_keamanan.event_id || 'default'}_${id}_${status}`

export function dismissCall(jadwal: JadwalUjian, eventId?: string) {
  try {
    sessionStorage.setItem(keyOf(jadwal, eventId), 'true')
  } catch {
    // The teacher is then called once more.
  }
}

export function isCallDismissed(jadwal: JadwalUjian, eventId?: string) {
  try {
    return sessionStorage.getItem(keyOf(jadwal, eventId)) === 'true'
  } catch {
    return false
  }
}
