/*
 * Turns an event's timetable into the session records that publishing sends, and tells which
 * classes would go without one. A shared step walks days, slots and grades, reads each filled cell
 * and gives the grade's classes the papers that suit them best, or none. Two checks list classes
 * whose seat lacks a paper or holds one that no session uses yet. The generator makes the same
 * seats into records, either per class and room or per paper and grade.
 */
import { toTenantDateTimeString } from '@/core/time'
import { bankMatchesJurusan, bankNamesJurusan, isBankContributor, type TeachingRow } from '@/exams/bank-duties/rules'
import {
  buildCbtSessionName,
  detectExamKind,
  inferBankTingkat,
  majorsSuffix,
  toRomanTingkat,
} from '@/exams/exam-kinds/rules'
import {
  hasBegun,
  isDailyTest,
  MANY_ROOMS,
  shufflingOf,
  type BankSoal,
  type ExamDay,
  type JadwalBody,
  type JadwalUjian,
  type RoomMapping,
  type ScheduleMatrix,
  type SettingKeamanan,
} from '@/exams/rules'

import { cellKey, isMultiJurusanSlot, parseMultiJurusanSlot, readPlaceholder } from './cells'
import { isTimetabled } from './eventSessions'
import { publishedMode } from './publishing'
import { groupByTingkat, roomMapOf } from './roomRows'

export type GenerationOptions = {
  eventPrefix: string
  days: ExamDay[]
  matrix: ScheduleMatrix
  bankList: BankSoal[]
  rawGuruMapel?: TeachingRow[]
  roomMappings: RoomMapping[]
  activeTpId?: string
  activeSemId?: string
  generationMode: string
  toleransiTerlambatMenit?: number
  tokenRefreshInterval?: number
  strictBrowserGuard?: boolean
  eventId?: string
  targetTingkat?: number[]
  /** The event's sessions that stand already. */
  published?: JadwalUjian[]
}

/** The first of its teacher's papers, else of its major's, else that with the most questions. */
function bankForClass({ kelas_id, jurusan_id, kode_jurusan }: RoomMapping, banks: BankSoal[], guruId?: string | null) {
  const isOwn = (bank: BankSoal) => !!guruId && bank.guru_id === guruId
  const isTheirs = (bank: BankSoal) => isOwn(bank) || isBankContributor({ bank, guruId })
  const isMajors = (bank: BankSoal) => bankNamesJurusan(bank, jurusan_id, kode_jurusan)
  // Size counts only between papers that are neither the teacher's nor the major's. Among those
  // that are, a tie keeps the order of the list, as the sort is stable.
  const sizeOf = (bank: BankSoal) => (isTheirs(bank) || isMajors(bank) ? 0 : bank.jumlah_soal)
  function merit(bank: BankSoal) {
    const classes = bank.target_kelas_ids ?? []
    const isNamed = classes.includes(kelas_id)
    // The first in which two papers differ decides.
    const merits = [
      bankMatchesJurusan(bank, jurusan_id, kode_jurusan),
      !isDailyTest(bank),
      isTheirs(bank),
      isNamed || !classes.length,
      bank.jumlah_soal > 0,
      isNamed,
      isOwn(bank),
      isMajors(bank),
    ]
    // Read as a binary number, an earlier merit outweighs all later ones together. Say neither
    // paper is a daily test and both fit the major without naming it: the teacher's own for all
    // classes, still without questions, gives 11110010 = 242 and beats a colleague's filled one
    // with 11011000 = 216.
    return parseInt(merits.map(Number).join(''), 2)
  }
  // This ranks and does not filter: a paper for another major still wins when it is the only one.
  // An empty list gives undefined.
  return banks.toSorted((a, b) => merit(b) - merit(a) || sizeOf(b) - sizeOf(a))[0]
}

const subjectOf = (bank: BankSoal) => bank.Mapel?.nama_mapel || bank.judul

type Seat = { room: RoomMapping; bank?: BankSoal }

type SeatOptions = Omit<GenerationOptions, 'eventPrefix' | 'generationMode' | 'published'>

/** Who sits what in each cell. Where a class's paper is planned and nobody has written it yet, there is no bank. */
function seatsOf({ days, matrix, bankList, targetTingkat = [], rawGuruMapel, roomMappings }: SeatOptions) {
  const banks = new Map(bankList.map((bank) => [bank.id, bank]))
  // Reversed because a later entry overwrites an earlier one in a Map: so the first row for a
  // class and subject names its teacher.
  const teachers = new Map(rawGuruMapel?.toReversed().map((row) => [`${row.kelas_id} ${row.mapel_id}`, row.guru_id]))
  const grades = [...groupByTingkat(roomMappings)].filter(
    ([grade]) => !targetTingkat.length || targetTingkat.includes(grade),
  )

  function seatsIn(cell: string, grade: number, rooms: RoomMapping[]): Seat[] {
    // A paper whose grade cannot be told counts for whichever grade is asked.
    const papersOf = (subject: string) =>
      bankList.filter((bank) => bank.mapel_id === subject && (inferBankTingkat(bank) ?? grade) === grade)
    const choose = (room: RoomMapping, subject: string, papers: BankSoal[]) =>
      bankForClass(room, papers, teachers.get(`${room.kelas_id} ${subject}`))

    if (isMultiJurusanSlot(cell)) {
      const assigned = parseMultiJurusanSlot(cell)?.assignments ?? {}
      return rooms.flatMap((room) => {
        // Assignments may be keyed by the major's id or its code. A class whose major has neither
        // gets no seat, so it is not reported as lacking a paper either.
        const id = assigned[room.jurusan_id ?? ''] || assigned[room.kode_jurusan ?? '']
        if (!id) return []
        // One that was planned before it was written is found by its subject and major.
        const subject = readPlaceholder(id)?.mapelId ?? ''
        const papers = papersOf(subject).filter((bank) => bankMatchesJurusan(bank, room.jurusan_id, room.kode_jurusan))
        return { room, bank: banks.get(id) ?? choose(room, subject, papers) }
      })
    }
    const named = banks.get(cell)
    // A bank in a plain cell settles only the subject. Each class gets the best of that subject's
    // papers for the grade, and the named bank is the fallback when there are none.
    const subject = named?.mapel_id || cell
    const papers = papersOf(subject)
    return rooms.map((room) => ({ room, bank: choose(room, subject, papers) ?? named }))
  }

  return days.flatMap((day) =>
    day.sessions.flatMap((slot) =>
      grades.flatMap(([grade, rooms]) => {
        const cell = matrix[cellKey(day.day_index, slot.session_index, grade)]
        return cell ? { day, slot, grade, cell, seats: seatsIn(cell, grade, rooms) } : []
      }),
    ),
  )
}

const classNames = (seats: Seat[]) => [...new Set(seats.map(({ room }) => room.nama_kelas))]

/**
 * Keyed by subject rather than by bank, so a second paper in the same subject counts as the same
 * exam.
 */
const examOf = (kelasId: string, bank?: BankSoal | null) => `${kelasId} ${bank?.mapel_id}`
/** What the classes of these sessions sit in them. */
const examsIn = (sessions: JadwalUjian[]) =>
  new Set(sessions.flatMap(({ target_kelas_ids, BankSoal }) => target_kelas_ids.map((id) => examOf(id, BankSoal))))

/** Those for whom a timetable plans a paper that does not exist. */
export const classesWithoutPaper = (options: SeatOptions) =>
  classNames(seatsOf(options).flatMap(({ seats }) => seats.filter(({ bank }) => !bank)))

/** Those who get a paper that was written after the timetable had been published once it is published again. */
export function classesNotCalled(published: JadwalUjian[], options: SeatOptions) {
  if (!published.some(isTimetabled)) return []
  const used = new Set(published.map(({ bank_soal_id }) => bank_soal_id))
  // An exam set by hand or already begun satisfies the class, even with another paper in that
  // subject.
  const settled = examsIn(published.filter((jadwal) => !isTimetabled(jadwal) || hasBegun(jadwal)))
  const isLacking = ({ room, bank }: Seat) => !!bank && !used.has(bank.id) && !settled.has(examOf(room.kelas_id, bank))
  return classNames(seatsOf(options).flatMap(({ seats }) => seats.filter(isLacking)))
}

/** The sessions that publishing a timetable makes. The server gives them their tokens. */
export function generateJadwalPayloads(options: GenerationOptions): JadwalBody[] {
  const { eventPrefix, generationMode, published = [] } = options
  // What has begun stays as it was published. Grouped in another way, it would be a second exam.
  const begun = published.filter((jadwal) => isTimetabled(jadwal) && hasBegun(jadwal))
  // If a subject's exam began per grade and the timetable is now published per room, its classes
  // get no new session for it. With the same mode nothing is held back, and the record is made
  // again.
  const settled = examsIn(begun.filter((jadwal) => publishedMode([jadwal]) !== generationMode))
  return seatsOf(options).flatMap(({ day, slot, grade, cell, seats }) => {
    // A package is for each class alone in either way, and a subject may have several.
    const isPackage = isMultiJurusanSlot(cell)
    const seated = seats.filter(
      (one): one is Required<Seat> => !!one.bank && (isPackage || !settled.has(examOf(one.room.kelas_id, one.bank))),
    )
    const tanggal_mulai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_mulai}`)
    const tanggal_selesai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_selesai}`)
    // What has no slot's name counts as made by hand.
    const slotName = slot.nama_sesi.trim() || `Sesi ${slot.session_index}`
    // `place` is spread last so that its room keys win over the general settings. A duration of 0
    // falls through to the paper's and then to 60, whereas a tolerance of 0 minutes is kept.
    const session = (
      bank: BankSoal,
      nama_sesi: string,
      classes: RoomMapping[],
      place: SettingKeamanan,
    ): JadwalBody => ({
      bank_soal_id: bank.id,
      tahun_pelajaran_id: options.activeTpId,
      semester_id: options.activeSemId,
      nama_sesi,
      tanggal_mulai,
      tanggal_selesai,
      durasi_menit: slot.durasi_menit || bank.alokasi_menit || 60,
      toleransi_terlambat_menit: options.toleransiTerlambatMenit ?? 15,
      target_kelas_ids: classes.map(({ kelas_id }) => kelas_id),
      setting_keamanan: { ...settingsOf(options), ...shufflingOf(bank), nama_sesi_waktu: slotName, ...place },
    })
    if (isPackage || generationMode === 'per_rombel_ruang') {
      return seated.map(({ room, bank }) => {
        const slotRuang = room.slot_ruang || 'R.01'
        // The name carries the same room as `ruang_ujian`. `hasOwnRoom` takes a difference between
        // the two as a session moved by hand, so both must come from `slotRuang`.
        const name = buildCbtSessionName({
          eventPrefix,
          mapelName: subjectOf(bank),
          targetJurusan: bank.jurusan,
          namaKelas: room.nama_kelas,
          slotRuang,
        })
        return session(bank, name, [room], { ruang_ujian: slotRuang, ruang_ujian_nama: room.nama_ruang || slotRuang })
      })
    }
    return [...new Set(seated.map(({ bank }) => bank))].map((bank) => {
      const classes = seated.filter((one) => one.bank === bank).map(({ room }) => room)
      const name = `${detectExamKind(eventPrefix)} - ${subjectOf(bank)}${majorsSuffix(bank.jurusan)} (Tingkat ${toRomanTingkat(grade)} - ${slotName})`
      const map = roomMapOf(classes)
      // With `MANY_ROOMS` in place of a single room, readers such as `sessionsInOldRooms` look up
      // each class in `kelas_room_map`.
      return session(bank, name, classes, { kelas_room_map: map, room_mappings: map, ruang_ujian: MANY_ROOMS })
    })
  })
}

/**
 * `??` lets an explicit false or 0 through, so only a missing option gets the default.
 * `strictBrowserGuard` steers two settings at once.
 */
const settingsOf = (options: GenerationOptions): SettingKeamanan => ({
  lock_device: true,
  block_tab_switching: options.strictBrowserGuard ?? true,
  max_tab_switches: 3,
  show_result_instant: false,
  auto_transfer_rapor: false,
  token_refresh_interval: options.tokenRefreshInterval ?? 0,
  strict_browser_guard: options.strictBrowserGuard ?? true,
  event_id: options.eventId,
})
