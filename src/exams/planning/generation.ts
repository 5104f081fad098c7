import { toTenantDateTimeString } from '@/core/time'
import { bankNamesJurusan, isBankContributor, isGeneralJurusanScope, type TeachingRow } from '@/exams/bank-duties/rules'
import {
  buildCbtSessionName,
  detectExamKind,
  inferBankTingkat,
  majorsSuffix,
  toRomanTingkat,
} from '@/exams/exam-kinds/rules'
import type {
  BankSoal,
  ExamDay,
  ExamSessionSlot,
  JadwalBody,
  RoomMapping,
  ScheduleMatrix,
  SettingKeamanan,
} from '@/exams/rules'

import { cellKey, isMultiJurusanSlot, parseMultiJurusanSlot } from './cells'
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
  // A teacher's daily test is filed under the event too, as a draft. It never displaces a paper written for the exam.
  const papers = banks.filter(({ status }) => status !== 'DRAFT')
  const candidates = papers.some((bank) => bank.jumlah_soal && (isMajors(bank) || isGeneral(bank))) ? papers : banks
  const own = candidates.filter((bank) => !!guruId && bank.guru_id === guruId)
  const shared = candidates.filter((bank) => isBankContributor({ bank, guruId }))
  return (
    fitting(own) ??
    fitting(shared) ??
    candidates.find(isMajors) ??
    largest(candidates.filter(isGeneral)) ??
    own[0] ??
    shared[0] ??
    candidates.find(resembles) ??
    largest(candidates)
  )
}

const subjectOf = (bank: BankSoal) => bank.Mapel?.nama_mapel || bank.judul

/** The sessions that publishing a timetable makes. The server gives them their tokens. */
export function generateJadwalPayloads(options: GenerationOptions): JadwalBody[] {
  const { eventPrefix, days, matrix, bankList, targetTingkat = [] } = options
  const banks = new Map(bankList.map((bank) => [bank.id, bank]))
  const teachers = new Map(
    options.rawGuruMapel?.toReversed().map((row) => [`${row.kelas_id} ${row.mapel_id}`, row.guru_id]),
  )
  const grades = [...groupByTingkat(options.roomMappings)].filter(
    ([grade]) => !targetTingkat.length || targetTingkat.includes(grade),
  )

  function chooserOf(cell: string, grade: number): (room: RoomMapping) => BankSoal | undefined {
    if (isMultiJurusanSlot(cell)) {
      const assigned = parseMultiJurusanSlot(cell)?.assignments ?? {}
      return (room) => banks.get(assigned[room.jurusan_id ?? ''] || assigned[room.kode_jurusan ?? ''] || '')
    }
    const named = banks.get(cell)
    const subject = named?.mapel_id || cell
    const candidates = bankList.filter(
      (bank) => bank.mapel_id === subject && (inferBankTingkat(bank) ?? grade) === grade,
    )
    return (room) => bankForClass(room, candidates, teachers.get(`${room.kelas_id} ${subject}`)) ?? named
  }

  function sessionsOf(day: ExamDay, slot: ExamSessionSlot, grade: number, rooms: RoomMapping[]) {
    const cell = matrix[cellKey(day.day_index, slot.session_index, grade)]
    if (!cell) return []
    const choose = chooserOf(cell, grade)
    const seated = rooms
      .map((room) => ({ room, bank: choose(room) }))
      .filter((one): one is { room: RoomMapping; bank: BankSoal } => !!one.bank)
    const tanggal_mulai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_mulai}`)
    const tanggal_selesai = toTenantDateTimeString(`${day.tanggal}T${slot.jam_selesai}`)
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
      setting_keamanan: { ...settingsOf(options), nama_sesi_waktu: slot.nama_sesi, ...place },
    })
    if (isMultiJurusanSlot(cell) || options.generationMode === 'per_rombel_ruang') {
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
      const name = `${detectExamKind(eventPrefix)} - ${subjectOf(bank)}${majorsSuffix(bank.jurusan)} (Tingkat ${toRomanTingkat(grade)} - ${slot.nama_sesi})`
      const map = roomMapOf(classes)
      return session(bank, name, classes, { kelas_room_map: map, room_mappings: map, ruang_ujian: 'Multi-Ruang Kelas' })
    })
  }

  return days.flatMap((day) =>
    day.sessions.flatMap((slot) => grades.flatMap(([grade, rooms]) => sessionsOf(day, slot, grade, rooms))),
  )
}

const settingsOf = (options: GenerationOptions): SettingKeamanan => ({
  lock_device: true,
  block_tab_switching: true,
  max_tab_switches: 3,
  shuffle_questions: true,
  shuffle_options: true,
  show_result_instant: false,
  auto_transfer_rapor: false,
  token_refresh_interval: options.tokenRefreshInterval ?? 0,
  strict_browser_guard: options.strictBrowserGuard ?? true,
  event_id: options.eventId,
})
