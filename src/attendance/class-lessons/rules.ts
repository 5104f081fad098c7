/*
 * Holds the rules for the day's sessions, free of React and of requests. `accessOf` is the centre:
 * it combines the state of a session, the server's time and the viewer's role into the rights and
 * the badge of a card, with the help of `guruIdOf` and `officerClassesOf`. The others put sessions
 * in order and prepare and check the form for a new one.
 */
import { canBeOpened, type KbmSessionView } from '@/attendance/lesson/rules'
import { getKbmSessionStatusBadge } from '@/attendance/monitoring/rules'
import { naturalCompare } from '@/core/order'
import type { SessionUser } from '@/core/session'
import { getServerNow } from '@/core/time'

type SesiPhase = 'MENDATANG' | 'BERLANGSUNG' | 'SELESAI'

/**
 * Case and surrounding blanks do not matter, so `' closed '` gives `SELESAI`. Unknown words and
 * values that are not text count as still to come.
 */
export function mapSesiStatus(status?: unknown): SesiPhase {
  const word = typeof status === 'string' ? status.trim().toUpperCase() : ''
  if (['AKTIF', 'BERLANGSUNG', 'LIVE', 'OPEN', 'IN_PROGRESS'].includes(word)) return 'BERLANGSUNG'
  return ['SELESAI', 'FINISHED', 'CLOSED', 'DONE'].includes(word) ? 'SELESAI' : 'MENDATANG'
}

/**
 * A start that does not begin with a digit is treated as midnight, which puts the session at the
 * top of the day.
 */
const startOf = ({ jam_mulai }: KbmSessionView) => (/^\d/.test(jam_mulai) ? jam_mulai : '00:00')

export const byStart = (items: KbmSessionView[]) =>
  items.toSorted((a, b) => startOf(a).localeCompare(startOf(b)) || naturalCompare(a.kelas_nama, b.kelas_nama))

export const guruIdOf = (user?: SessionUser | null) => user?.guru_profile?.id || user?.guru_id || user?.Guru?.id

export type Viewer = {
  user: SessionUser | null
  isAdmin?: boolean
  isPetugasSiswa?: boolean
  isReadOnlyExecutive?: boolean
  managedKelasIds?: string[]
}

/** The classes whose attendance an officer keeps: his own among them. */
export function officerClassesOf({ user, managedKelasIds = [] }: Viewer) {
  const { kelas_id, siswa_profile } = (user ?? {}) as {
    kelas_id?: string
    siswa_profile?: { kelas_id?: string } | null
  }
  // Empty ids are dropped and the rest become strings, because `accessOf` compares them as
  // strings. An own class that is also managed is listed once.
  return [...new Set([...managedKelasIds, kelas_id, siswa_profile?.kelas_id].flatMap((id) => (id ? String(id) : [])))]
}

/** What somebody may do with a session, and how it is shown to him. */
export function accessOf(item: KbmSessionView, viewer: Viewer) {
  const now = Number(getServerNow())
  const isFinished = item.isFinished || mapSesiStatus(item.session.status) === 'SELESAI'
  // A missing end gives `NaN`, and each comparison with it is false, so the time alone does not
  // make such a session past its end.
  const end = Date.parse(item.waktu_selesai ?? '')
  // What was entered after its time still waits for its roll.
  const isEnteredLater = end < now && Date.parse(item.session.created_at ?? '') > end
  // A lesson that ended on 1 January and was entered on 3 January is not past its end, and its
  // teacher can still finish it.
  const isPastEnd = !isEnteredLater && (item.isOverdue || (!isFinished && end < now))
  // A lesson that is overdue but still waits to be opened is what a class officer is there for.
  const isOver = isPastEnd && !canBeOpened(item, now)
  // The end of a lesson locks only officers out; a teacher or an admin may go on marking until it
  // is finished.
  const isReadOnly = !!viewer.isReadOnlyExecutive || isFinished || (!!viewer.isPetugasSiswa && isOver)
  const guruId = guruIdOf(viewer.user)
  // Substitutes count as well. The check of `guruId` comes first, as a missing id would turn into
  // the text "undefined" and match a session without a teacher.
  const isOwn = !!guruId && [item.guru_id, item.guru_pelaksana_id].map(String).includes(String(guruId))
  const isKeeper =
    !!viewer.isAdmin || (!!viewer.isPetugasSiswa && officerClassesOf(viewer).includes(String(item.kelas_id)))
  const canManage = !isReadOnly && (isOwn || isKeeper)
  // The first state that applies wins, so a finished session is shown as finished even if it is
  // also live or overdue.
  const marker = isFinished
    ? 'FINISHED'
    : item.isLive
      ? 'LIVE'
      : item.isOverdue
        ? 'OVERDUE'
        : item.isReadyToOpen
          ? 'READY_TO_OPEN'
          : 'UPCOMING'
  return {
    mode: isOwn ? 'GURU' : isKeeper ? 'PETUGAS' : 'MONITORING',
    canManage,
    canFinish: canManage && !isPastEnd,
    canWriteJournal: !viewer.isReadOnlyExecutive && (isOwn || !!viewer.isAdmin),
    isReportMode: isOver || !canManage,
    badgeProps: getKbmSessionStatusBadge(marker),
  } as const
}

/** The same time of day on another date. */
export const normalizeDateTimeWithTanggal = (tanggal: string, dateTime: string) =>
  tanggal && dateTime ? `${tanggal}T${dateTime.slice(11, 16)}` : dateTime

export type PetugasForm = Record<
  'kelas_id' | 'jenis_kegiatan' | 'tanggal' | 'guru_id' | 'mapel_id' | 'waktu_mulai' | 'waktu_selesai',
  string
>

/** Why a session cannot be made of this form. */
export function problemOf({ kelas_id, jenis_kegiatan, tanggal, waktu_mulai, waktu_selesai }: PetugasForm) {
  // The checks run in this order and the first that fails gives the message, so the later ones can
  // rely on filled fields.
  if (!kelas_id) return 'Kelas wajib dipilih.'
  if (!jenis_kegiatan) return 'Jenis kegiatan wajib dipilih.'
  if (!tanggal || !waktu_mulai || !waktu_selesai) return 'Tanggal, waktu mulai dan waktu selesai wajib diisi.'
  if (!waktu_mulai.startsWith(tanggal)) return 'Waktu mulai harus pada tanggal sesi.'
  // Comparing as text works because date and time have a fixed width, largest unit first: `T09:30`
  // is greater than `T08:00` on the same day.
  return waktu_selesai > waktu_mulai ? undefined : 'Waktu selesai harus setelah waktu mulai.'
}
