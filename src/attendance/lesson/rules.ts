import { formatTenantTime, getServerNow, getTenantToday, toTenantDateTimeLocal } from '@/core/time'

/** A person in a record that embeds him. */
type Named = {
  id?: string
  nama_guru?: string
  foto?: string | null
  no_hp?: string | null
  telepon?: string | null
  phone?: string | null
}

/** What a teacher's tap in a lesson has left. */
export type AbsenGuru = {
  status?: string
  waktu_tap?: string | null
  foto_bukti?: string | null
  foto_masuk?: string | null
  catatan?: string | null
}

/** What was taught, how far the class got, and what online students need. */
export type ProgresMateri = {
  id?: string
  judul_materi?: string
  deskripsi?: string | null
  pencapaian_persen?: number | null
  kendala?: string | null
  mode_pelaksanaan?: string | null
  instruksi_tugas?: string | null
  perangkat_ajar_id?: string | null
  file_tugas_url?: string | null
  referensi_json?: unknown
  meeting_room_id?: string | null
}

type Flags = {
  isLive?: boolean
  isFinished?: boolean
  isOverdue?: boolean
  isUpcoming?: boolean
  isReadyToOpen?: boolean
  teacherStatus?: string
}

type Counts = {
  HADIR?: number
  TERLAMBAT?: number
  IZIN?: number
  SAKIT?: number
  ALPA?: number
  total?: number
  TOTAL?: number
}
/** The last time that the teacher was reminded by WhatsApp. */
type Reminder = { last_wa_sent_at?: string | null; last_wa_sent_by?: string | null }
type Slot = number | string | null

/** A lesson as the server tells it, whether it was opened or only stands in the timetable. */
export type RawKbmSession = Omit<Flags, 'teacherStatus'> & {
  id: string
  tanggal?: string | null
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  created_at?: string | null
  jam_mulai?: string | null
  jam_selesai?: string | null
  slot_mulai?: Slot
  slotMulai?: Slot
  jam_ke_start?: Slot
  slot_index?: Slot
  slot_selesai?: Slot
  slotSelesai?: Slot
  jam_ke_end?: Slot
  jamLabel?: string | null
  jam_label?: string | null
  slot_kbm?: Slot
  hari?: string | null
  tanggal_formatted?: string | null
  JamPelajaran?: { jam_mulai?: string; guru_id?: string; nama_guru?: string; Guru?: Named | null } | null
  kelas_id?: string | null
  kelas_nama?: string | null
  Kelas?: { id?: string; nama_kelas?: string; tingkat?: number | string | null; jurusan_id?: string | null } | null
  mapel_id?: string | null
  mapel_nama?: string | null
  Mapel?: { id?: string; nama_mapel?: string } | null
  unit_pengajaran_id?: string | null
  unit_nama?: string | null
  UnitPengajaran?: { id?: string; nama_unit?: string; Guru?: Named | null } | null
  kegiatan?: string | null
  jenis_kegiatan?: string | null
  kegiatan_raw?: string | null
  title?: string | null
  JadwalKegiatan?: { nama?: string } | null
  jadwal_kegiatan_id?: string | null
  jadwal_kbm_id?: string | null
  guru_id?: string | null
  guru_nama?: string | null
  nama_guru?: string | null
  guru_foto?: string | null
  guru_no_hp?: string | null
  telepon?: string | null
  phone?: string | null
  Guru?: Named | null
  guru_pengampu_nama?: string | null
  guru_pelaksana_id?: string | null
  guru_pengganti_nama?: string | null
  guru_inval_nama?: string | null
  GuruPelaksana?: Named | null
  GuruInval?: Named | null
  permohonan_izin?: { guru_inval?: Named | null } | null
  is_delegasi?: boolean
  /** How its own teacher is there, or why he is away. */
  guru_status?: string | null
  guru_catatan?: string | null
  /** How whoever has to give it is there: with a substitute, he. */
  teacherStatus?: string
  AbsenGuru?: AbsenGuru[] | null
  absenGuru?: AbsenGuru | null
  waktu_tap_guru?: string | null
  is_guru_kegiatan_selfie_card?: boolean
  wajib_tap_terminal_kegiatan_guru?: boolean
  kegiatan_wajib_guru_beririsan?: boolean
  guru_hadir_kegiatan_beririsan?: boolean
  guru_hadir_kegiatan_nama?: string | null
  jabatan_kegiatan_label?: string | null
  is_synced_ketarunaan?: boolean
  keterangan?: string | null
  catatan?: string | null
  opened_by?: string | null
  opened_by_name?: string | null
  opened_by_petugas?: boolean
  created_by?: string | null
  created_by_user_id?: string | null
  foto_kegiatan?: string | string[] | null
  foto_masuk?: string | null
  foto_bukti_url?: string | null
  attendance_status?: string
  waktu_tap?: string | null
  is_adhoc?: boolean
  ProgresMateri?: ProgresMateri | null
  progres?: ProgresMateri | null
  progres_materi?: ProgresMateri | null
  mode_pelaksanaan?: string | null
  is_pjj_daring?: boolean
  instruksi_tugas?: string | null
  file_tugas_url?: string | null
  perangkat_ajar_id?: string | null
  referensi_json?: unknown
  meeting_room_id?: string | null
  tingkat?: number | string | null
  fase?: string | null
  /** `SELESAI`, or the flags in a record of their own. */
  status?: string | Flags | null
  is_overdue?: boolean
  is_virtual?: boolean
  isVirtual?: boolean
  summary?: (Counts & Flags) | null
  _summary?: (Counts & Flags & { reminder_meta?: Reminder | null; attendance_counts?: Counts }) | null
  reminder_meta?: Reminder | null
  _count?: { AbsenSiswa?: number }
}

/** `07:15`, by the school's clock. */
const timeOf = (moment?: string | null) => moment && toTenantDateTimeLocal(moment).slice(11)

/** `Jam ke-3 s/d 4` */
function slotsText(from: Slot | undefined, to: Slot | undefined) {
  if (!from) return undefined
  return `Jam ke-${from}${to && to !== from ? ` s/d ${to}` : ''}`
}

/** Whoever opens a lesson leaves his mark in its note, and his name behind it. */
const OPENED_BY_OFFICER = '[DIBUKA_PETUGAS_KELAS]'
const OPENED_BY_TEACHER = '[DIBUKA_GURU]'

function openerOf({ keterangan, opened_by, opened_by_name, opened_by_petugas }: RawKbmSession) {
  const note = keterangan || ''
  const byOfficer = note.includes(OPENED_BY_OFFICER)
  const byTeacher = note.includes(OPENED_BY_TEACHER)
  const mark = byOfficer ? OPENED_BY_OFFICER : OPENED_BY_TEACHER
  return {
    opened_by: opened_by || (byOfficer ? 'PETUGAS_KELAS' : byTeacher ? 'GURU' : null),
    opened_by_name: opened_by_name || note.replace(mark, '').trim() || null,
    opened_by_petugas: !!opened_by_petugas || opened_by === 'PETUGAS_KELAS' || byOfficer,
  }
}

const firstOf = (given?: ProgresMateri | ProgresMateri[] | null) => (Array.isArray(given) ? given[0] : given)

/** What is written in a lesson's journal, which may arrive as a list of one. */
export const journalOf = ({ ProgresMateri, progres, progres_materi }: RawKbmSession) =>
  firstOf(ProgresMateri || progres || progres_materi) ?? null

/** How the lesson was held, and what its students were given. */
function courseOf(raw: RawKbmSession) {
  const progres = journalOf(raw)
  return {
    ProgresMateri: progres,
    mode_pelaksanaan: raw.mode_pelaksanaan || progres?.mode_pelaksanaan || 'TATAP_MUKA',
    is_pjj_daring: !!raw.is_pjj_daring || isOnline(progres?.mode_pelaksanaan),
    instruksi_tugas: raw.instruksi_tugas || progres?.instruksi_tugas || null,
    file_tugas_url: raw.file_tugas_url || progres?.file_tugas_url || null,
    perangkat_ajar_id: raw.perangkat_ajar_id || progres?.perangkat_ajar_id || null,
    referensi_json: raw.referensi_json || progres?.referensi_json || null,
    meeting_room_id: raw.meeting_room_id || progres?.meeting_room_id || null,
  }
}

export const isOnline = (mode?: string | null) => mode === 'DARING_LIVE' || mode === 'DARING_TUGAS'

/** Whether students find something online: a room, or what was pinned for them. */
export const isHeldOnline = (item: KbmSessionView) =>
  !item.is_virtual && (isOnline(item.mode_pelaksanaan) || !!item.meeting_room_id)

/** Who gives a lesson in its teacher's place. */
export const standInOf = (raw: RawKbmSession) =>
  raw.guru_pengganti_nama ||
  raw.guru_inval_nama ||
  raw.GuruPelaksana?.nama_guru ||
  raw.GuruInval?.nama_guru ||
  raw.permohonan_izin?.guru_inval?.nama_guru ||
  null

/** What a colleague gives in a teacher's place is no lesson of his: neither does it wait for him, nor is it in his book. */
export const isHandedOver = ({ guru_pelaksana_id }: Pick<RawKbmSession, 'guru_pelaksana_id'>, guruId?: string) =>
  !!guru_pelaksana_id && guru_pelaksana_id !== guruId

function peopleOf(raw: RawKbmSession) {
  const { Guru, UnitPengajaran } = raw
  const phone = raw.guru_no_hp || raw.telepon || raw.phone || null
  return {
    guru_id: raw.guru_id,
    guru_nama: Guru?.nama_guru || raw.guru_nama || '-',
    guru_foto: raw.guru_foto || Guru?.foto || UnitPengajaran?.Guru?.foto || null,
    guru_no_hp: Guru?.no_hp || phone,
    Guru: Guru || { nama_guru: raw.guru_nama || '-', no_hp: phone },
    guru_pengganti_nama: standInOf(raw),
    guru_pengampu_nama: raw.guru_pengampu_nama || Guru?.nama_guru || raw.guru_nama || null,
    guru_pelaksana_id: raw.guru_pelaksana_id || null,
    is_delegasi: !!(raw.is_delegasi || raw.guru_pelaksana_id || raw.guru_pengganti_nama || raw.guru_inval_nama),
  }
}

function placeOf(raw: RawKbmSession) {
  const mapel = raw.Mapel?.nama_mapel || raw.mapel_nama || raw.jenis_kegiatan
  const slot_mulai = raw.slot_mulai ?? raw.slotMulai ?? raw.jam_ke_start ?? raw.slot_index
  const slot_selesai = raw.slot_selesai ?? raw.slotSelesai ?? raw.jam_ke_end ?? slot_mulai
  const { UnitPengajaran: unit } = raw
  return {
    tanggal: raw.tanggal,
    waktu_mulai: raw.waktu_mulai,
    waktu_selesai: raw.waktu_selesai,
    jam_mulai: timeOf(raw.waktu_mulai) || raw.jam_mulai || '??:??',
    jam_selesai: timeOf(raw.waktu_selesai) || raw.jam_selesai || '??:??',
    slot_mulai,
    slot_selesai,
    jamLabel: raw.jamLabel || slotsText(slot_mulai, slot_selesai),
    kelas_id: raw.kelas_id,
    kelas_nama: raw.Kelas?.nama_kelas || raw.kelas_nama || '-',
    Kelas: raw.Kelas || { nama_kelas: raw.kelas_nama || '-' },
    tingkat: raw.tingkat,
    fase: raw.fase,
    mapel_id: raw.mapel_id,
    mapel_nama: mapel || '-',
    Mapel: raw.Mapel || { nama_mapel: raw.mapel_nama || raw.jenis_kegiatan || '-' },
    unit_pengajaran_id: raw.unit_pengajaran_id || unit?.id || null,
    unit_nama: raw.unit_nama || unit?.nama_unit || null,
    UnitPengajaran: unit || null,
    kegiatan: mapel || raw.kegiatan || '-',
    jenis_kegiatan: raw.jenis_kegiatan || 'KBM',
    jadwal_kegiatan_id: raw.jadwal_kegiatan_id || null,
    jadwal_kbm_id: raw.jadwal_kbm_id || null,
  }
}

const countNames = ['HADIR', 'TERLAMBAT', 'IZIN', 'SAKIT', 'ALPA', 'total', 'TOTAL'] as const

/** The first of these records that counts students. */
export const countedIn = (...records: (Counts | null | undefined)[]) =>
  records.find((counts) => countNames.some((name) => counts?.[name] !== undefined))

/** One lesson in the flat form that cards and timelines read. The raw record stays within reach under `session`. */
export function normalizeKbmSession(raw: RawKbmSession) {
  const told = raw._summary ?? raw.summary ?? {}
  const counts = { ...told, ...countedIn(told, raw._summary?.attendance_counts, raw.summary) }
  const nested: Flags = typeof raw.status === 'object' && raw.status ? raw.status : {}
  const flag = (name: 'isLive' | 'isFinished' | 'isOverdue' | 'isUpcoming' | 'isReadyToOpen') =>
    raw[name] ?? counts[name] ?? nested[name]
  const isOverdue = raw.isOverdue ?? raw.is_overdue ?? flag('isOverdue') ?? false
  const flags = {
    isLive: flag('isLive') ?? false,
    isReadyToOpen: flag('isReadyToOpen') ?? false,
    isFinished: flag('isFinished') ?? raw.status === 'SELESAI',
    isOverdue,
    isUpcoming: flag('isUpcoming') ?? false,
  }
  const absen = raw.AbsenGuru?.[0]
  const teacherStatus = raw.teacherStatus ?? counts.teacherStatus ?? raw.guru_status ?? absen?.status ?? 'BELUM_TAP'
  const isMissed = flags.isFinished || isOverdue
  const is_virtual = !!(raw.is_virtual ?? raw.isVirtual ?? /^(sched|keg_virtual)_/.test(raw.id))
  const summary = {
    HADIR: 0,
    TERLAMBAT: 0,
    IZIN: 0,
    SAKIT: 0,
    ALPA: 0,
    ...counts,
    // Who comes late is present.
    hadir: (counts.HADIR ?? 0) + (counts.TERLAMBAT ?? 0),
    total: counts.total ?? counts.TOTAL ?? 0,
  }
  return {
    id: raw.id,
    ...placeOf(raw),
    ...peopleOf(raw),
    ...openerOf(raw),
    ...courseOf(raw),
    guru_status: raw.guru_status || absen?.status || teacherStatus || (isMissed ? 'ALPA' : 'BELUM_TAP'),
    is_guru_kegiatan_selfie_card: !!raw.is_guru_kegiatan_selfie_card,
    wajib_tap_terminal_kegiatan_guru: raw.wajib_tap_terminal_kegiatan_guru !== false,
    kegiatan_wajib_guru_beririsan: raw.kegiatan_wajib_guru_beririsan !== false,
    guru_hadir_kegiatan_beririsan: !!raw.guru_hadir_kegiatan_beririsan,
    guru_hadir_kegiatan_nama: raw.guru_hadir_kegiatan_nama || null,
    jabatan_kegiatan_label: raw.jabatan_kegiatan_label || null,
    keterangan: raw.keterangan || null,
    created_by: raw.created_by || null,
    created_by_user_id: raw.created_by_user_id || null,
    AbsenGuru: raw.AbsenGuru ?? null,
    foto_kegiatan: raw.foto_kegiatan || absen?.foto_bukti || null,
    attendance_status: raw.attendance_status,
    waktu_tap: raw.waktu_tap,
    is_adhoc: raw.is_adhoc,
    ...flags,
    is_overdue: isOverdue,
    status: { ...flags, teacherStatus },
    /** It stands in the timetable, and nobody has opened it. */
    is_virtual,
    isVirtual: is_virtual,
    summary,
    _summary: { ...summary, ...flags, isVirtual: is_virtual, is_virtual, teacherStatus },
    session: raw,
    _raw: raw,
  }
}

export type KbmSessionView = ReturnType<typeof normalizeKbmSession>

function dayOfLesson({ waktu_mulai, tanggal }: Pick<RawKbmSession, 'waktu_mulai' | 'tanggal'>) {
  const at = new Date(waktu_mulai || tanggal || '')
  return Number.isNaN(at.getTime()) ? '' : getTenantToday(at)
}

/** Whether a lesson can still be opened. Once its teacher is late, it may count as overdue. */
export function canBeOpened(item: KbmSessionView, now: Date | number = getServerNow()) {
  const { is_virtual, isReadyToOpen, isOverdue, isFinished, jam_selesai } = item
  const [today, time] = toTenantDateTimeLocal(now).split('T') as [string, string]
  const isLate =
    isOverdue && !isFinished && dayOfLesson(item) === today && /^\d/.test(jam_selesai) && time < jam_selesai
  return is_virtual && (isReadyToOpen || isLate)
}

export const inOrder = (lessons: KbmSessionView[]) =>
  lessons
    .map((item) => ({ item, start: `${dayOfLesson(item)} ${item.jam_mulai}` }))
    .sort((a, b) => a.start.localeCompare(b.start))
    .map(({ item }) => item)

/** Who stands before the class. */
export const taughtBy = (item: KbmSessionView) =>
  item.guru_pengganti_nama || (isHandedOver(item, item.guru_id ?? item.Guru.id) ? 'Guru pengganti' : item.guru_nama)

/** The photo that proves a lesson. */
export function photoOf({ session, foto_kegiatan, AbsenGuru }: KbmSessionView) {
  const [own] = AbsenGuru ?? []
  const photos = [
    session.foto_kegiatan,
    foto_kegiatan,
    session.foto_masuk,
    session.foto_bukti_url,
    own?.foto_bukti,
    own?.foto_masuk,
  ]
  return photos.flat().find((photo) => !!photo)
}

/** One student in a lesson, or its teacher. */
export type SesiAttendance = {
  id: string
  nis?: string | null
  nama_siswa?: string
  nama?: string
  guru_id?: string | null
  is_guru?: boolean
  _type?: string
  Guru?: Named | null
  siswa_id?: string | null
  siswa_akademik_id?: string | null
  Siswa?: {
    id?: string
    nis?: string | null
    nisn?: string | null
    nama_siswa?: string
    no_rfid?: string | null
    foto?: string | null
  } | null
  status?: string | null
  is_terlambat?: boolean
  menit_keterlambatan?: number
  waktu_tap?: string | null
  /** When he first came. It stays when his status changes. */
  original_waktu_tap?: string | null
  /** False when he is in class without having tapped at the gate. */
  asal_gerbang?: boolean
  catatan?: string | null
}

export const rowKeyOf = ({ siswa_akademik_id, siswa_id, guru_id, id }: SesiAttendance) =>
  siswa_akademik_id || siswa_id || guru_id || id
export const rowNameOf = ({ Siswa, nama_siswa, nama, Guru }: SesiAttendance) =>
  Siswa?.nama_siswa || nama_siswa || nama || Guru?.nama_guru || 'Siswa'

export const isTeacherRow = ({ is_guru, Guru, guru_id, _type }: SesiAttendance) =>
  !!(is_guru || Guru || guru_id || _type === 'guru')

/** Who is marked present again keeps the time at which he came. */
export const firstPresenceOf = ({ original_waktu_tap, status, waktu_tap }: SesiAttendance) =>
  original_waktu_tap || (status === 'HADIR' && waktu_tap) || undefined

/** `07:05`, from a moment or from whatever stands for a time. One without a zone is the school's. */
export function presenceTimeText(value?: string | null) {
  if (!value || ['-', 'null', 'undefined'].includes(value)) return '--:--'
  const atSchool = /T.*(Z|[+-]\d\d:?\d\d)$/.test(value) && formatTenantTime(value)
  const [, hour, minute] = value.slice(value.indexOf('T') + 1).match(/(\d{1,2})[:.](\d\d)/) ?? []
  return atSchool || (hour ? `${hour.padStart(2, '0')}:${minute}` : value)
}

/** Whether a teacher still has to come into the class. */
export const isAwaited = (status?: string | null) => !status || ['BELUM_TAP', 'BELUM_HADIR', 'ALPA'].includes(status)

/** Where a lesson's class meets online. */
export const meetingRoomOf = (sesiId: string) => `meet-kbm-${sesiId}`

export type TeacherStatusChange = {
  status: string
  /** Who stands in; null takes the lesson back from whoever did. */
  guru_inval_id?: string | null
  waktu_tap?: string
  catatan?: string
}

/** Somebody has yet to say whether this student is there. */
export const isUncounted = ({ status }: SesiAttendance) => !status || status === 'BELUM_TAP'

/** The student whom a scanned code names: by number or id. */
export const rowByCode = (rows: SesiAttendance[], code: string) =>
  rows.find(({ nis, Siswa, siswa_id, id }) => [nis, Siswa?.nis, siswa_id, id].includes(code))

/** Records a student in a lesson, by whatever names him. */
export type StudentTap = {
  siswa_id?: string
  siswa_akademik_id?: string
  rfid?: string
  status: string
  waktu_tap?: string
  catatan?: string
}

/** How the school has recorded him. It alone decides whether he is late. */
export type TapAnswer = {
  siswa_id?: string
  status?: string
  is_terlambat?: boolean
  menit_keterlambatan?: number
  /** The gate has already noted this late arrival. */
  terlambat_di_gerbang?: boolean
}

/** What became of a scanned card. */
export type ScanResult = 'HADIR' | 'TERLAMBAT' | 'DITOLAK'

/** What opens a lesson. Times may lack their seconds and their zone. */
export type NewSesi = {
  jadwal_kbm_id?: string
  kelas_id?: string | null
  mapel_id?: string | null
  guru_id?: string
  jenis_kegiatan: string
  /** `2026-12-26` */
  tanggal: string
  /** `2026-12-26T07:00` */
  waktu_mulai: string
  waktu_selesai?: string
  foto_kegiatan?: string
  /** The class works by itself, since its teacher cannot come. */
  mode_penugasan?: boolean
  catatan_inval?: string
}
