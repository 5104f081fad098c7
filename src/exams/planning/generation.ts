import { toTenantDateTimeString } from '@/core/time'
import {
  bankMatchesJurusan,
  bankNamesJurusan,
  isBankContributor,
  isGeneralJurusanScope,
  writtenFirst,
  type TeachingRow,
} from '@/exams/bank-duties/rules'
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
import { publishedAs } from './republishing'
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
}

const largest = (banks: BankSoal[]) => banks.toSorted((a, b) => b.jumlah_soal - a.jumlah_soal)[0]

const namesClass = ({ kelas_id }: RoomMapping, bank: BankSoal) => !!bank.target_kelas_ids?.includes(kelas_id)

/** Those that name the class, else those that name none. A class that nobody has named is not left without. */
function aimedAt(room: RoomMapping, banks: BankSoal[]) {
  const named = banks.filter((bank) => namesClass(room, bank))
  const open = banks.filter((bank) => !bank.target_kelas_ids?.length)
  return [named, open].find((some) => some.length) ?? banks
}

/** Its own teacher's, else its major's, else one for all majors. Only then a bank that merely comes close. */
function bankForClass(room: RoomMapping, banks: BankSoal[], guruId?: string | null) {
  const code = room.kode_jurusan?.trim().toUpperCase()
  const resembles = ({ jurusan }: BankSoal) => {
    const majors = jurusan?.trim().toUpperCase()
    return !!majors && !!code && (majors.includes(code) || code.includes(majors))
  }
  const isMajors = (bank: BankSoal) => bankNamesJurusan(bank, room.jurusan_id, code)
  const isGeneral = (bank: BankSoal) => isGeneralJurusanScope(bank.jurusan, bank)
  // A teacher may have written one for each major.
  const fitting = (some: BankSoal[]) => some.find(isMajors) ?? some.find(isGeneral)
  // A teacher's daily test is filed under the event too. It never displaces a paper written for the exam.
  const papers = banks.filter((bank) => !isDailyTest(bank))
  const hasPaper = papers.some((bank) => bank.jumlah_soal && (isMajors(bank) || isGeneral(bank)))
  const written = (hasPaper ? papers : banks).toSorted(writtenFirst)
  // A paper that was taken over names last year's classes. It takes none from the teacher who has them now.
  const isOwn = (bank: BankSoal) => !!guruId && bank.guru_id === guruId
  const theirs = aimedAt(
    room,
    written.filter((bank) => isOwn(bank) || isBankContributor({ bank, guruId })),
  )
  const [own, shared] = [theirs.filter(isOwn), theirs.filter((bank) => !isOwn(bank))]
  const candidates = aimedAt(room, written)
  return (
    // Whom a colleague's paper covers does not sit the own one that was left empty.
    [fitting(own), fitting(shared)].flatMap((bank) => bank ?? []).toSorted(writtenFirst)[0] ??
    candidates.find(isMajors) ??
    largest(candidates.filter(isGeneral)) ??
    own[0] ??
    shared[0] ??
    candidates.find(resembles) ??
    largest(candidates)
  )
}

const subjectOf = (bank: BankSoal) => bank.Mapel?.nama_mapel || bank.judul

type Seat = { room: RoomMapping; bank?: BankSoal }

type SeatOptions = Omit<GenerationOptions, 'eventPrefix' | 'generationMode'>

/** Who sits what in each cell. Where a class's paper is planned and nobody has written it yet, there is no bank. */
function seatsOf({ days, matrix, bankList, targetTingkat = [], rawGuruMapel, roomMappings }: SeatOptions) {
  const banks = new Map(bankList.map((bank) => [bank.id, bank]))
  const teachers = new Map(rawGuruMapel?.toReversed().map((row) => [`${row.kelas_id} ${row.mapel_id}`, row.guru_id]))
  const grades = [...groupByTingkat(roomMappings)].filter(
    ([grade]) => !targetTingkat.length || targetTingkat.includes(grade),
  )

  function seatsIn(cell: string, grade: number, rooms: RoomMapping[]): Seat[] {
    const papersOf = (subject: string) =>
      bankList.filter((bank) => bank.mapel_id === subject && (inferBankTingkat(bank) ?? grade) === grade)
    const choose = (room: RoomMapping, subject: string, papers: BankSoal[]) =>
      bankForClass(room, papers, teachers.get(`${room.kelas_id} ${subject}`))

    if (isMultiJurusanSlot(cell)) {
      const assigned = parseMultiJurusanSlot(cell)?.assignments ?? {}
      return rooms.flatMap((room) => {
        const id = assigned[room.jurusan_id ?? ''] || assigned[room.kode_jurusan ?? '']
        if (!id) return []
        const chosen = banks.get(id)
        if (chosen && (!chosen.target_kelas_ids?.length || namesClass(room, chosen))) return { room, bank: chosen }
        // It was planned before it was written, or is for other classes of the major. Another major's paper is none.
        const subject = chosen?.mapel_id ?? readPlaceholder(id)?.mapelId ?? ''
        const written = papersOf(subject)
          .filter((bank) => bankMatchesJurusan(bank, room.jurusan_id, room.kode_jurusan))
          .filter((bank) => !chosen || namesClass(room, bank))
        return { room, bank: choose(room, subject, written) ?? chosen }
      })
    }
    const named = banks.get(cell)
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

/** The names of those for whom a timetable plans a paper that does not exist. */
export const classesWithoutPaper = (options: GenerationOptions) => [
  ...new Set(
    seatsOf(options).flatMap(({ seats }) => seats.filter(({ bank }) => !bank).map(({ room }) => room.nama_kelas)),
  ),
]

/** Whether a session waits with a colleague's or an empty paper, and the class's own teacher has written another since. */
function isStopgap(jadwal: JadwalUjian, { room, bank }: Required<Seat>, { bankList, rawGuruMapel = [] }: SeatOptions) {
  const { guru_id: guruId, mapel_id, jumlah_soal } = bank
  const present = bankList.find(({ id }) => id === jadwal.bank_soal_id)
  const isByHand = publishedAs(jadwal).paper !== jadwal.bank_soal_id
  if (!present || !jumlah_soal || isByHand || hasBegun(jadwal)) return false
  const isTheirs = present.guru_id === guruId || isBankContributor({ bank: present, guruId })
  const isOwn = (row: TeachingRow) =>
    row.kelas_id === room.kelas_id && row.mapel_id === mapel_id && row.guru_id === guruId
  return !(isTheirs && present.jumlah_soal) && rawGuruMapel.some(isOwn)
}

/**
 * The names of those whose paper has been written since the timetable was published, and who have no session for it yet, or
 * one with a colleague's paper. Who sits nothing else with the grade is away, as on an internship.
 */
export function classesNotCalled(published: JadwalUjian[], options: SeatOptions) {
  const grades = new Map(options.roomMappings.map(({ kelas_id, tingkat }) => [kelas_id, tingkat]))
  const sat = published
    .filter(isTimetabled)
    .flatMap((jadwal) =>
      jadwal.target_kelas_ids.map((id) => ({ id, grade: grades.get(id), subject: jadwal.BankSoal?.mapel_id, jadwal })),
    )
  if (!sat.length) return []
  // Where others sit a paper, somebody has taken the class out: not all are taught every subject.
  const used = new Set(published.map(({ bank_soal_id }) => bank_soal_id))
  const names = seatsOf(options).flatMap(({ grade, seats }) => {
    const papers = seats.flatMap(({ room, bank }) =>
      bank ? { room, bank, subject: bank.mapel_id, isNew: !used.has(bank.id) } : [],
    )
    const subjects = new Set(papers.map(({ subject }) => subject))
    const others = new Set(sat.flatMap((one) => (one.grade === grade && !subjects.has(one.subject!) ? one.id : [])))
    return papers
      .filter(({ isNew, room }) => isNew && (!others.size || others.has(room.kelas_id)))
      .filter(({ room, bank, subject }) =>
        sat
          .filter((one) => one.id === room.kelas_id && one.subject === subject)
          .every(({ jadwal }) => isStopgap(jadwal, { room, bank }, options)),
      )
      .map(({ room }) => room.nama_kelas)
  })
  return [...new Set(names)]
}

/** The sessions that publishing a timetable makes. The server gives them their tokens. */
export function generateJadwalPayloads(options: GenerationOptions): JadwalBody[] {
  const { eventPrefix } = options
  return seatsOf(options).flatMap(({ day, slot, grade, cell, seats }) => {
    const seated = seats.filter((one): one is Required<Seat> => !!one.bank)
    const tanggal_mulai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_mulai}`)
    const tanggal_selesai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_selesai}`)
    // What has no slot's name counts as made by hand.
    const slotName = slot.nama_sesi.trim() || `Sesi ${slot.session_index}`
    const session = (bank: BankSoal, nama_sesi: string, classes: RoomMapping[], place: SettingKeamanan): JadwalBody => {
      const facts = {
        bank_soal_id: bank.id,
        tanggal_mulai,
        tanggal_selesai,
        durasi_menit: slot.durasi_menit || bank.alokasi_menit || 60,
        target_kelas_ids: classes.map(({ kelas_id }) => kelas_id),
      }
      return {
        ...facts,
        tahun_pelajaran_id: options.activeTpId,
        semester_id: options.activeSemId,
        nama_sesi,
        toleransi_terlambat_menit: options.toleransiTerlambatMenit ?? 15,
        setting_keamanan: {
          ...settingsOf(options),
          ...shufflingOf(bank),
          nama_sesi_waktu: slotName,
          ...place,
          jadwal_terbit: { ...facts, cara },
        },
      }
    }
    const isPackage = isMultiJurusanSlot(cell)
    const isByClass = options.generationMode === 'per_rombel_ruang'
    const cara = isPackage ? 'paket' : isByClass ? 'per_rombel_ruang' : 'per_tingkat'
    if (isPackage || isByClass) {
      return seated.map(({ room, bank }) => {
        const slotRuang = room.slot_ruang || 'R.01'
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
      return session(bank, name, classes, { kelas_room_map: map, room_mappings: map, ruang_ujian: MANY_ROOMS })
    })
  })
}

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
