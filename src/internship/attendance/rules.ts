/*
 * Decides what the attendance screens say and allow: whether check-in is open, how a note carries
 * its reason, how a day is summed up, and which interns a management list shows. Days are compared
 * as text with the year first, whose order is that of the calendar, and today is taken from the
 * school's time. The rules for distance and journal are passed on from here too.
 */
import { formatPukul } from '@/core/dates'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { type Penempatan, classIdOf, classNameOf, type AbsensiPkl, matchesSearch } from '@/internship/placements/rules'
import { formatTimeHHmm } from '@/internship/rules'

import { isFeedback, journalEntries } from './journal'

export * from './distance'
export * from './journal'

/**
 * The labels are written into the note itself, so rewording one leaves earlier notes as they were.
 * composeNote does not write the label of `LAINNYA`.
 */
export const PKL_ATTENDANCE_REASONS = {
  DINAS_LUAR: 'Tugas Lapangan / Luar',
  KENDALA_GPS: 'Sinyal GPS Lemah di Gedung',
  WFH: 'Bekerja Daring / WFH',
  LAINNYA: 'Lainnya',
}

/** Why an intern is not at the partner's. */
export type Reason = { code: string; detail: string }

/**
 * Puts the reason in brackets before the typed text: `WFH` without detail or text gives `[Alasan
 * Presensi: Bekerja Daring / WFH]`. The last trim drops the space that is left when nothing was
 * typed.
 */
export function composeNote(typed: string, reason?: Reason) {
  if (!reason) return typed.trim()
  const detail = reason.detail.trim()
  // The cast allows a lookup by any string; a code that is not listed gets the general label.
  const label = (PKL_ATTENDANCE_REASONS as Record<string, string>)[reason.code] ?? 'Tugas Luar'
  const why = reason.code === 'LAINNYA' ? detail || 'Luar Radius' : `${label}${detail && ` - ${detail}`}`
  return `[Alasan Presensi: ${why}] ${typed.trim()}`.trim()
}

/**
 * Any number is labelled as outside the radius, so the caller has to know that it is. 1234 gives
 * `1.2 KM (Luar Radius)`, and null, where there is no distance, the selfie label.
 */
export function formatDistanceLabel(distance: number | null) {
  if (distance === null) return 'Presensi Foto Selfie'
  return `${distance >= 1000 ? `${(distance / 1000).toFixed(1)} KM` : `${Math.round(distance)} M`} (Luar Radius)`
}

/** Why an intern cannot check in today, if so. */
export function closedBecause({ status, tanggal_mulai, tanggal_selesai }: Penempatan, today: string) {
  if (status !== 'AKTIF') return 'Penempatan PKL sudah tidak aktif'
  if (today < dayOf(tanggal_mulai)) return 'Periode PKL belum dimulai'
  // The first and the last day both still count, and a placement without a last day does not run
  // out.
  return tanggal_selesai && today > dayOf(tanggal_selesai) ? 'Periode PKL telah berakhir' : undefined
}

/**
 * A day without an arrival time is told by its remark. While the departure is open, `…` stands in
 * its place, and the supervisor's notes are not counted as activities.
 */
export function daySummary({ jam_masuk, jam_pulang, kegiatan, keterangan }: AbsensiPkl) {
  if (!jam_masuk) return keterangan || 'Tidak ada catatan'
  const count = journalEntries(kegiatan).filter((entry) => !isFeedback(entry)).length
  return `${formatPukul(formatTimeHHmm(jam_masuk), formatTimeHHmm(jam_pulang) || '…')}, ${count} kegiatan`
}

/** Leave may be recorded ahead: days to come are nobody's latest. */
export const latestDay = ({ AbsensiPkl: days }: Penempatan, today = getTenantToday()) =>
  days.find(({ tanggal }) => dayOf(tanggal) <= today)

/** "ALL" is no restriction. Partner, supervisor and class are named by id or by name. */
export type ManagementFilter = { scope: 'MY_GUIDANCE' | 'ALL' } & Record<
  'search' | 'attendance' | 'mitra' | 'pembimbing' | 'kelas',
  string
>

type ManagementViewer = { guruId?: string; boundClassId?: string }

const isNamed = (wanted: string, ...names: unknown[]) => wanted === 'ALL' || names.includes(wanted)

export function matchesManagementFilters(row: Penempatan, filter: ManagementFilter, viewer: ManagementViewer) {
  const isOwn = filter.scope === 'MY_GUIDANCE'
  const today = getTenantToday()
  // The days must come newest first, since the first one that is not ahead is taken.
  const latest = latestDay(row, today)
  const isAttendedToday = !!latest?.tanggal?.startsWith(today)
  // "ALL" is not a key here, so the lookup below falls back to true. It needs `??`, as `||` would
  // turn a false into a match.
  const attendance: Record<string, boolean> = {
    NEEDS_VERIFICATION: !!latest && !latest.is_verified,
    ATTENDED_TODAY: isAttendedToday,
    NOT_ATTENDED_TODAY: !isAttendedToday,
  }
  // The viewer's bound class counts only outside their own guidance: a supervisor may guide
  // interns of other classes. The class filter is left out for the same scope.
  const isInView = isOwn
    ? !viewer.guruId || row.pembimbing_id === viewer.guruId
    : !viewer.boundClassId || classIdOf(row) === viewer.boundClassId
  return (
    isInView &&
    matchesSearch(row, filter.search) &&
    (attendance[filter.attendance] ?? true) &&
    isNamed(filter.mitra, row.mitra_id, row.Mitra?.nama) &&
    isNamed(filter.pembimbing, row.pembimbing_id, row.Pembimbing?.nama_guru) &&
    (isOwn || isNamed(filter.kelas, classIdOf(row), classNameOf(row)))
  )
}

/** A filter's choices: each name that occurs, once. */
export const choicesOf = (all: string, names: (string | null | undefined)[]) => [
  { value: 'ALL', label: all },
  ...[...new Set(names)]
    .filter((name): name is string => !!name)
    .sort((a, b) => a.localeCompare(b))
    .map((name) => ({ value: name, label: name })),
]
