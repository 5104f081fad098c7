import { formatTanggal } from '@/core/dates'
import { formatDecimal } from '@/core/format'
import { groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import { getServerNow, getTenantToday, getTimezoneLabel } from '@/core/time'
import { detectExamKind, placeInName } from '@/exams/exam-kinds/rules'
import {
  isOwnTest,
  sessionTimes,
  staffIdsOf,
  type CbtEvent,
  type ExamParticipant,
  type JadwalUjian,
} from '@/exams/rules'
import { SUMATIF_SLOTS } from '@/grades/rules'

/** The report's columns that an exam's scores can go to. */
export const RAPOR_SLOT_OPTIONS = SUMATIF_SLOTS.map(({ key, short, title, meaning }) => ({
  key,
  shortLabel: short,
  title,
  desc: meaning,
}))

export const slotChoices = RAPOR_SLOT_OPTIONS.map(({ key, title, desc }) => ({
  value: key,
  label: `${title} - ${desc}`,
}))
export const slotLabelOf = (slot?: string | null) => RAPOR_SLOT_OPTIONS.find(({ key }) => key === slot)?.shortLabel

/**
 * Where a session's scores go unless somebody says otherwise. Those of a mid-term would stay in the final exam's column
 * wherever that turned out worse.
 */
export function usualSlotOf(jadwal: JadwalUjian, event?: CbtEvent) {
  const { target_rapor_slot } = jadwal.setting_keamanan
  if (target_rapor_slot) return target_rapor_slot
  if (isOwnTest(jadwal, event)) return 'sumatif_1'
  const kind = event ? detectExamKind(event.nama_event, event.kode_event) : detectExamKind(jadwal.nama_sesi)
  return kind === 'PSTS' ? 'sumatif_2' : 'sumatif_akhir'
}

/** The session that a remedial follows. Of several, one that says where its scores go. */
export function mainSessionOf({ setting_keamanan: settings }: JadwalUjian, sessions: JadwalUjian[]) {
  const { parent_jadwal_id, parent_bank_soal_id } = settings
  const followed = sessions.filter(
    (one) =>
      one.id === parent_jadwal_id || (one.bank_soal_id === parent_bank_soal_id && !one.setting_keamanan.is_remedial),
  )
  return followed.find((one) => one.setting_keamanan.target_rapor_slot) ?? followed[0]
}

export const sessionStates = {
  DRAFT: { label: 'Belum Aktif', variant: 'neutral' },
  ACTIVE: { label: 'Berlangsung', variant: 'success' },
  PAUSED: { label: 'Dijeda', variant: 'warning' },
  COMPLETED: { label: 'Ditutup', variant: 'outline' },
} as const

/** A pause closes the door. Supervisors who need it for a power cut have to know that no clock stops. */
export const pauseTexts = {
  done: 'Sesi ujian dijeda: siswa lain belum dapat masuk, waktu siswa yang sedang mengerjakan tetap berjalan',
  failed: 'Gagal menjeda sesi ujian',
}

export type SessionRoomLabels = { roomCode: string; rombel: string; mapel: string }

export function getSessionRoomLabels(jadwal?: JadwalUjian | null): SessionRoomLabels {
  if (!jadwal) return { roomCode: 'Ruang Ujian', rombel: '', mapel: 'Mata Pelajaran' }
  const { ruang_ujian, ruang_ujian_nama } = jadwal.setting_keamanan
  const { rombel, room } = placeInName(jadwal.nama_sesi)
  return {
    roomCode: ruang_ujian?.trim() || room || ruang_ujian_nama || 'R.XX',
    rombel,
    mapel: jadwal.BankSoal?.Mapel?.nama_mapel || jadwal.BankSoal?.judul || 'Mata Pelajaran',
  }
}

function classIn({ setting_keamanan, nama_sesi }: JadwalUjian, bracket: 0 | -1) {
  const { rombel_nama, kelas_nama } = setting_keamanan as Partial<Record<'rombel_nama' | 'kelas_nama', string>>
  return rombel_nama || kelas_nama || placeInName(nama_sesi, bracket).rombel
}

export const classLabelOf = (jadwal: JadwalUjian) =>
  classIn(jadwal, -1) || (jadwal.BankSoal?.tingkat ? `Kelas ${jadwal.BankSoal.tingkat}` : '')

/** `07:30 - 09:00 WIB` on the school's clock; empty without a start. */
export function timeSpanOf(jadwal: JadwalUjian, dash = ' - ') {
  const { start, end } = sessionTimes(jadwal)
  return start && `${start}${end && dash + end} ${getTimezoneLabel()}`
}

export type SessionRow = JadwalUjian & { _childCount?: number; _isExpanded?: boolean; _isChildRow?: boolean }

/** Folds remedial and make-up sessions under the session that they follow. */
export function groupFollowUpSessions(sessions: JadwalUjian[], expanded: string[], isTeacherScope: boolean) {
  const follows = (jadwal: JadwalUjian) =>
    !!jadwal.setting_keamanan.is_remedial || jadwal.nama_sesi.startsWith('[REMEDIAL]')
  const followUps = sessions.filter(follows)
  const regular = sessions.filter((jadwal) => !follows(jadwal))
  const parents = new Map<JadwalUjian, JadwalUjian | undefined>()
  for (const child of followUps) {
    const name = child.nama_sesi.replace(/^\[REMEDIAL\]\s*/i, '')
    // Only a regular session takes children: under a folded one they could never be shown.
    parents.set(
      child,
      regular.find(({ id }) => id === child.setting_keamanan.parent_jadwal_id) ??
        regular.find((one) => one.nama_sesi === name || one.bank_soal_id === child.bank_soal_id),
    )
  }
  const subjectOf = ({ BankSoal }: JadwalUjian) =>
    BankSoal?.Mapel?.nama_mapel || BankSoal?.judul || 'Mata Pelajaran Lainnya'
  const byClass = (a: JadwalUjian, b: JadwalUjian) =>
    naturalCompare(classIn(a, 0) || a.nama_sesi, classIn(b, 0) || b.nama_sesi)
  const mains = sessions.filter((jadwal) => !parents.get(jadwal))
  if (isTeacherScope) mains.sort((a, b) => naturalCompare(subjectOf(a), subjectOf(b)) || byClass(a, b))
  const rows = mains.flatMap((main): SessionRow[] => {
    const children = followUps.filter((child) => parents.get(child) === main)
    if (isTeacherScope) children.sort(byClass)
    const _isExpanded = expanded.includes(main.id)
    return [
      { ...main, _childCount: children.length, _isExpanded },
      ...(_isExpanded ? children : []).map((child) => ({ ...child, _isChildRow: true })),
    ]
  })
  return { rows, mainCount: mains.length, followUpCount: followUps.length }
}

export const ownsSession = ({ BankSoal, setting_keamanan }: JadwalUjian, guruId: string) =>
  !!guruId && [BankSoal?.guru_id, setting_keamanan.created_by_guru_id].includes(guruId)

/** Whose scores they are: the makers of the session or of its questions. Who only watches over the room has no part. */
export const gradesSession = (jadwal: JadwalUjian, guruId: string) =>
  ownsSession(jadwal, guruId) ||
  (!!guruId &&
    (jadwal.setting_keamanan.guru_mapel_id === guruId ||
      !!jadwal.BankSoal?.Kontributor?.some(({ guru_id }) => guru_id === guruId)))

export type SessionViewer = {
  guruId: string
  userId: string
  isManager: boolean
  isTeacherScope: boolean
  isLocked: boolean
  readOnly?: boolean
  /** The sessions that the school lists as theirs: also those that their classes have sat with a colleague's paper. */
  ownIds?: string[]
}

export function sessionRights(row: SessionRow, viewer: SessionViewer) {
  const { guruId, userId, isManager, isTeacherScope, isLocked, readOnly, ownIds = [] } = viewer
  const isOwner = ownsSession(row, guruId)
  const isAssigned = staffIdsOf(row).some((id) => id === guruId || id === userId)
  const isStarted = row.status !== 'DRAFT'
  const handlesScores = !readOnly && (isManager || gradesSession(row, guruId))
  const teachesClass = isTeacherScope && ownIds.includes(row.id)
  const isMain = !row._isChildRow && !row.setting_keamanan.is_remedial
  const isSat = ['ACTIVE', 'COMPLETED'].includes(row.status) && row._count.Peserta > 0
  return {
    monitor: isManager || isAssigned || isOwner || isStarted,
    transfer: (handlesScores || teachesClass) && isStarted,
    remedial: (handlesScores || (teachesClass && !readOnly)) && isMain && isSat,
    control: !readOnly && isManager && !isTeacherScope,
    edit: !readOnly && (isManager || (isOwner && !isLocked && !isStarted)),
  }
}

const isWithin = ({ tanggal_mulai, tanggal_selesai }: JadwalUjian, now: number, early = 0) =>
  Date.parse(tanggal_mulai) - early <= now && now <= Date.parse(tanggal_selesai)

/** Its time has come, and nobody has activated it. */
export const isSessionDue = (jadwal: JadwalUjian, now: number) => jadwal.status === 'DRAFT' && isWithin(jadwal, now)

/** Some sessions are never closed: after the end nobody is called to them any more. */
export const isSessionLive = ({ status, tanggal_selesai }: JadwalUjian, now: number) =>
  ['ACTIVE', 'PAUSED'].includes(status) && !(Date.parse(tanggal_selesai) < now)

export const mayActivateNow = (jadwal: JadwalUjian) => isWithin(jadwal, Number(getServerNow()), 30 * 60_000)

/** A proctor's sessions by day and room. */
export function groupProctorSchedule(sessions: JadwalUjian[]) {
  const startOf = ({ tanggal_mulai }: JadwalUjian) => Date.parse(tanggal_mulai) || 0
  const numberOf = (code: string) => Number(code.replace(/\D/g, '')) || 9999
  return groupsOf(
    sessions.toSorted((a, b) => startOf(a) - startOf(b)),
    (jadwal) => sessionTimes(jadwal).day || 'NO_DATE',
  )
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([dateKey, ofDay]) => ({
      dateKey,
      dateFormatted:
        dateKey === 'NO_DATE'
          ? dateKey
          : formatTanggal(ofDay[0]!.tanggal_mulai, { weekday: 'long', day: 'numeric', month: 'long' }),
      isToday: dateKey === getTenantToday(),
      totalSessions: ofDay.length,
      rooms: groupsOf(ofDay, (jadwal) => getSessionRoomLabels(jadwal).roomCode)
        .sort(([a], [b]) => numberOf(a) - numberOf(b) || a.localeCompare(b))
        .map(([roomCode, inRoom]) => ({ roomCode, sessions: inRoom })),
    }))
}

export const answeredCountOf = ({ jawaban_json }: ExamParticipant) =>
  jawaban_json.filter(({ jawaban_siswa }) => jawaban_siswa).length

export const hasSat = ({ status }: ExamParticipant) => status === 'FINISHED' || status === 'DISQUALIFIED'

/** What counts: a disqualified student's answers are kept, and earn nothing. */
export const countedScoreOf = ({ status, nilai_akhir }: ExamParticipant) =>
  status === 'DISQUALIFIED' ? 0 : status === 'FINISHED' ? nilai_akhir : null

/** `78,0` */
export function scoreText(peserta: ExamParticipant) {
  const score = countedScoreOf(peserta)
  return score === null ? '-' : formatDecimal(score)
}

/** What a transfer would do to a report card's value. */
export function transferChange(score: number, current: number | null | undefined) {
  if (current === null || current === undefined) return score ? 'Baru' : 'Dilewati'
  if (score > current) return `▲ +${(score - current).toLocaleString('id-ID', { maximumFractionDigits: 1 })}`
  return score === current ? 'Tetap' : score ? '—' : 'Dilewati'
}
