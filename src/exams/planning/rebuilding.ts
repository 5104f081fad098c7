/*
 * Turns published sessions back into a timetable that can be edited: a matrix of cells by day,
 * slot and grade, and the days with their slots. Sessions are first given a date, a grade and a
 * major, then the days are completed and numbered, and only then are cells filled. The sittings
 * that meet in one cell become a single subject or bank, or a text that assigns a bank to each
 * major.
 */
import { inferBankTingkat, parseTingkatNumber } from '@/exams/exam-kinds/rules'
import {
  sessionTimes,
  type BankSoal,
  type ExamDay,
  type JadwalUjian,
  type RoomMapping,
  type ScheduleMatrix,
} from '@/exams/rules'

import { cellKey, dayNameOfDate, encodeMultiJurusanSlot } from './cells'
import { roomRowOf } from './eventSessions'

/** The slot of this day that a session lies in, with the session's times. One that is lacking is added. */
function slotFor(day: ExamDay, jadwal: JadwalUjian) {
  const { start, end } = sessionTimes(jadwal)
  const name = jadwal.setting_keamanan.nama_sesi_waktu
  const times = { jam_mulai: start, jam_selesai: end || '09:00' }
  // The name goes before the time, so a session whose hours were changed still finds its slot. The
  // slot then takes over its times, and of several sessions the last one decides.
  const known =
    day.sessions.find((slot) => slot.nama_sesi === name) ?? day.sessions.find((slot) => slot.jam_mulai === start)
  if (known) return Object.assign(known, times, { durasi_menit: jadwal.durasi_menit || known.durasi_menit || 60 })
  // Without a number this is NaN, which is falsy and lets the next source have its turn.
  const numberIn = (text?: string | null) => Number(/Sesi\s*(\d+)/i.exec(text ?? '')?.[1])
  let session_index = numberIn(name) || numberIn(jadwal.nama_sesi) || day.sessions.length + 1
  const taken = new Set(day.sessions.map((slot) => slot.session_index))
  // With 1 and 2 taken, an unknown "Sesi 2" gets index 3 but keeps its name.
  while (taken.has(session_index)) session_index += 1
  const slot = {
    session_index,
    nama_sesi: name || `Sesi ${session_index}`,
    ...times,
    durasi_menit: jadwal.durasi_menit || 60,
  }
  day.sessions = [...day.sessions, slot].sort((a, b) => a.session_index - b.session_index)
  return slot
}

type Sitting = { bankId: string; subject?: string; major: string }

function cellOf(sittings: Sitting[], grade: number) {
  const first = sittings[0]!
  const isOneSubject = sittings.every(
    ({ bankId, subject }) => bankId === first.bankId || (subject && subject === first.subject),
  )
  if (isOneSubject) return first.subject || first.bankId
  return encodeMultiJurusanSlot({
    title: grade === 10 ? 'DDPK Kejuruan' : 'DDPK / Produktif Kejuruan',
    assignments: Object.fromEntries(sittings.filter(({ major }) => major).map(({ major, bankId }) => [major, bankId])),
  })
}

/** The timetable that published sessions stand for. */
export function rebuildMatrixFromJadwal(
  sessions: JadwalUjian[] | null | undefined,
  givenDays: ExamDay[] = [],
  bankList: BankSoal[] = [],
  rooms: RoomMapping[] = [],
): { matrix: ScheduleMatrix; days: ExamDay[] } {
  const placed = (sessions ?? []).flatMap((jadwal) => {
    const bank = bankList.find(({ id }) => id === jadwal.bank_soal_id)
    const room = roomRowOf(jadwal, rooms)
    const grade = room?.tingkat ?? inferBankTingkat(bank) ?? parseTingkatNumber(jadwal.BankSoal?.tingkat)
    const date = sessionTimes(jadwal).day
    const subject = bank?.mapel_id || jadwal.BankSoal?.mapel_id
    const sitting = {
      bankId: jadwal.bank_soal_id,
      subject,
      major: room?.jurusan_id || room?.kode_jurusan || bank?.jurusan || '',
    }
    // A session without a bank, a date or a grade has no cell and is passed over.
    return jadwal.bank_soal_id && date && grade ? [{ jadwal, date, grade, sitting }] : []
  })

  // All days first: a cell's key holds the final number of its day.
  let days = structuredClone(givenDays)
  const lacking = [...new Set(placed.map(({ date }) => date))].filter(
    (date) => !days.some(({ tanggal }) => tanggal === date),
  )
  if (lacking.length) {
    // Numbers shift when a day comes in between: with 30 November and 2 December given as 1 and 2,
    // a session on 1 December makes the latter day 3. If no day is lacking, the given numbers
    // stay.
    days = [...days, ...lacking.map((tanggal) => ({ tanggal, nama_hari: dayNameOfDate(tanggal), sessions: [] }))]
      .sort((a, b) => a.tanggal.localeCompare(b.tanggal))
      .map((day, n) => ({ ...day, day_index: n + 1 }))
  }

  const cells = new Map<string, { grade: number; sittings: Sitting[] }>()
  for (const { jadwal, date, grade, sitting } of placed) {
    const day = days.find(({ tanggal }) => tanggal === date)!
    // slotFor may add to the day or change its slot, which touches the clone and not the caller's
    // days.
    const key = cellKey(day.day_index, slotFor(day, jadwal).session_index, grade)
    cells.set(key, { grade, sittings: [...(cells.get(key)?.sittings ?? []), sitting] })
  }
  return {
    matrix: Object.fromEntries([...cells].map(([key, { sittings, grade }]) => [key, cellOf(sittings, grade)])),
    days,
  }
}
