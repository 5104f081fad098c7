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

const isOpen = ({ target_kelas_ids }: BankSoal) => !target_kelas_ids?.length

/** Its own teacher's, else its major's, else one for all majors. Only then a bank that merely comes close. */
function bankForClass(room: RoomMapping, banks: BankSoal[], guruId?: string | null) {
  const code = room.kode_jurusan?.trim().toUpperCase()
  const resembles = ({ jurusan }: BankSoal) => {
    const majors = jurusan?.trim().toUpperCase()
    return !!majors && !!code && (majors.includes(code) || code.includes(majors))
  }
  const isMajors = (bank: BankSoal) => bankNamesJurusan(bank, room.jurusan_id, code)
  const isGeneral = (bank: BankSoal) => isGeneralJurusanScope(bank.jurusan, bank)
  const isReady = (bank: BankSoal) => !!bank.jumlah_soal && (isMajors(bank) || isGeneral(bank))
  /** Those that name the class, else those that name none, and what is written first. Nobody is left without. */
  function aimedAtIt(some: BankSoal[]) {
    const aimed = [some.filter((bank) => namesClass(room, bank)), some.filter(isOpen)]
    return aimed.find((ones) => ones.some(isReady)) ?? aimed.find((ones) => ones.length) ?? some
  }
  // A teacher may have written one for each major.
  const fitting = (some: BankSoal[]) => some.find(isMajors) ?? some.find(isGeneral)
  // A teacher's daily test is filed under the event too. It never displaces a paper written for the exam.
  const papers = banks.filter((bank) => !isDailyTest(bank))
  const hasPaper = papers.some(isReady)
  const written = (hasPaper ? papers : banks).toSorted(writtenFirst)
  // A paper that was taken over names last year's classes. It takes none from the teacher who has them now.
  const isOwn = (bank: BankSoal) => !!guruId && bank.guru_id === guruId
  const theirs = aimedAtIt(written.filter((bank) => isOwn(bank) || isBankContributor({ bank, guruId })))
  const [own, shared] = [theirs.filter(isOwn), theirs.filter((bank) => !isOwn(bank))]
  const candidates = aimedAtIt(written)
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

type Paper = Required<Seat> & { isNew: boolean }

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
        const subject = chosen?.mapel_id ?? readPlaceholder(id)?.mapelId ?? ''
        // Another major's paper is none.
        const papers = papersOf(subject).filter((bank) => bankMatchesJurusan(bank, room.jurusan_id, room.kode_jurusan))
        const isForIt = (bank: BankSoal) => isOpen(bank) || namesClass(room, bank)
        if (chosen && isForIt(chosen)) {
          // Its author may have left it empty, and written another, or a colleague has for both.
          const { guru_id: guruId } = chosen
          const others = papers.filter((bank) => bank.guru_id === guruId || isBankContributor({ bank, guruId }))
          return { room, bank: [chosen, ...others.filter(isForIt)].toSorted(writtenFirst)[0] }
        }
        // It was planned before it was written, or is for other classes of the major.
        const written = papers.filter((bank) => !chosen || namesClass(room, bank))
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

/** Whether a session waits with an empty paper in place of a written one, or with a colleague's in place of the own one. */
function isStopgap(jadwal: JadwalUjian, { room, bank, isNew }: Paper, { bankList, rawGuruMapel = [] }: SeatOptions) {
  const present = bankList.find(({ id }) => id === jadwal.bank_soal_id)
  const isByHand = publishedAs(jadwal).paper !== jadwal.bank_soal_id
  if (!present || !bank.jumlah_soal || isByHand || !isTimetabled(jadwal) || hasBegun(jadwal)) return false
  const teachers = rawGuruMapel.filter((row) => row.kelas_id === room.kelas_id && row.mapel_id === bank.mapel_id)
  const isTheirs = (one: BankSoal) =>
    teachers.some(({ guru_id: guruId }) => guruId === one.guru_id || isBankContributor({ bank: one, guruId }))
  return !present.jumlah_soal || (isNew && isTheirs(bank) && !isTheirs(present))
}

/**
 * The names of those whose paper has been written since the timetable was published, and who have no session for it yet, or
 * one with a colleague's paper. Who sits nothing else with the grade is away, as on an internship.
 */
export function classesNotCalled(published: JadwalUjian[], options: SeatOptions) {
  const grades = new Map(options.roomMappings.map(({ kelas_id, tingkat }) => [kelas_id, tingkat]))
  // Whoever was taken out may have a session that was made by hand.
  const sat = published.flatMap((jadwal) =>
    jadwal.target_kelas_ids.map((id) => ({ id, grade: grades.get(id), subject: jadwal.BankSoal?.mapel_id, jadwal })),
  )
  if (!published.some(isTimetabled)) return []
  // Where others sit a paper, somebody has taken the class out: not all are taught every subject.
  const used = new Set(published.map(({ bank_soal_id }) => bank_soal_id))
  const names = seatsOf(options).flatMap(({ grade, seats }) => {
    const papers = seats.flatMap(({ room, bank }): Paper[] => (bank ? [{ room, bank, isNew: !used.has(bank.id) }] : []))
    const subjects = new Set(papers.map(({ bank }) => bank.mapel_id))
    const isOther = (one: (typeof sat)[number]) =>
      one.grade === grade && !subjects.has(one.subject!) && isTimetabled(one.jadwal)
    const others = new Set(sat.filter(isOther).map(({ id }) => id))
    return papers
      .filter((paper) => {
        const { room, bank, isNew } = paper
        const own = sat.filter(({ id, subject }) => id === room.kelas_id && subject === bank.mapel_id)
        if (own.length) return own.every(({ jadwal }) => isStopgap(jadwal, paper, options))
        return isNew && (!others.size || others.has(room.kelas_id))
      })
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
