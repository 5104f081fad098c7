// What parents are told. Notices are worked out from the records, so a corrected record corrects its notice.
import type { ParentNotification } from '../../src/portal/parents/rules.ts'
import { passagesOf } from '../attendance/passages.ts'
import { text, type Call } from '../engine/action.ts'
import { addDays, clockIn, momentOf, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'

/**
 * A bare date is read as midnight UTC. Formatting it in UTC too keeps the day, where a zone west
 * of it would show the day before.
 */
const longDate = (date: string) => new Date(date).toLocaleDateString('id-ID', { dateStyle: 'long', timeZone: 'UTC' })

/**
 * A record without a time, such as an absence, tells its status instead of an hour and is dated
 * 07:00, so that it can still be sorted. With a time, the hour is shown in the school's zone,
 * 07:05 as `07.05`.
 */
export function tapNotice(name: string, tap: Row<'attendance/gerbang'>, zone: unknown): ParentNotification {
  const isLeaving = tap.arah === 'GERBANG_PULANG'
  // Lateness is told only of an arrival.
  const deed = isLeaving ? 'pulang dari sekolah' : `tiba di sekolah${tap.status === 'TERLAMBAT' ? ' terlambat' : ''}`
  return {
    id: tap.id,
    type: 'ATTENDANCE',
    title: isLeaving ? 'Presensi Pulang' : 'Presensi Masuk',
    message: tap.waktu
      ? `${name} ${deed} pukul ${clockIn(zone, tap.waktu).slice(11).replace(':', '.')}.`
      : `${name} tercatat ${tap.status.toLowerCase()}.`,
    created_at: tap.waktu ?? momentOf(tap.tanggal, '07:00'),
  }
}

/**
 * Waiting and decided leave share one id, so a verdict replaces the earlier notice. `decided_at`
 * then dates it, which moves it up as fresh news.
 */
export function leaveNotice(leave: Row<'kurikulum/wali-kelas/permohonan-izin'>): ParentNotification {
  const verdict = leave.status === 'PENDING' ? 'menunggu persetujuan' : leave.status.toLowerCase()
  const reason = leave.catatan_penolakan ? `\nCatatan wali kelas: ${leave.catatan_penolakan}` : ''
  return {
    id: leave.id,
    type: 'LEAVE_REQUEST',
    title: `Surat izin ${verdict}`,
    message: `Surat izin untuk ${longDate(leave.tanggal_mulai)} ${verdict}.${reason}`,
    created_at: leave.decided_at ?? text(leave.created_at),
  }
}

function summonsNotice(summons: Row<'bpbk/pemanggilan'>): ParentNotification {
  // A missing hour or place is filtered out below, so no stray comma is left.
  const meeting = [longDate(summons.tanggal_pemanggilan), summons.waktu_pertemuan, summons.tempat_pertemuan]
  return {
    id: summons.id,
    type: 'BK_SUMMONS_ISSUED',
    title: 'Pemanggilan Orang Tua',
    message: `Bapak/Ibu dimohon hadir: ${meeting.filter(Boolean).join(', ')}.\nKeperluan: ${summons.alasan}`,
    created_at: summons.created_at ?? summons.tanggal_pemanggilan,
    data: { status: summons.status, keterangan_pertemuan: summons.keterangan_pertemuan },
  }
}

/** The latest first, but before all a meeting that is to come or was missed lately: the gate's notices would bury it. */
export function noticesOf(records: Records, { id: siswa_id, nama_siswa }: Row<'academic/siswa'>, zone: unknown) {
  // A summons is the counsellor's draft until it is sent.
  const summonses = records
    .find('bpbk/pemanggilan', { siswa_id })
    .filter(({ deleted_at, status }) => !deleted_at && status !== 'BARU')
  // Days are compared as text, which works because year, month and day stand in that order. On
  // 2026-01-20 a sent summons counts as awaited if its meeting is on 2026-01-06 or later.
  const since = addDays(today(), -14)
  const awaited = summonses.filter(({ status, tanggal_pemanggilan: day }) => status === 'DIKIRIM' && day >= since)
  // A number, so that the sort can subtract: an awaited summons gives 1 and goes first, and equal
  // ones fall through to the date.
  const isAwaited = ({ id }: ParentNotification) => Number(awaited.some((one) => one.id === id))
  return [
    ...summonses.map(summonsNotice),
    ...records.find('kurikulum/wali-kelas/permohonan-izin', { siswa_id }).map(leaveNotice),
    ...passagesOf(records, { orang_id: siswa_id }).map((tap) => tapNotice(nama_siswa, tap, zone)),
  ].sort((a, b) => isAwaited(b) - isAwaited(a) || Date.parse(b.created_at) - Date.parse(a.created_at))
}

/**
 * Two events, because a school can switch the notices off: the parents' pages then still get
 * `attendance_update`, which carries no text.
 */
export function notifyParents({ announceToParents }: Call, siswa_id: string, notice: ParentNotification) {
  announceToParents(siswa_id, 'attendance_update', {})
  announceToParents(siswa_id, 'notification', { message: notice.message })
}
