// What stands on a class's login cards.
import { groupsOf } from '@/core/groups'
import { getServerOrigin } from '@/core/server'
import { parseTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import { cellKey, dayNameOfDate, parseMultiJurusanSlot } from '@/exams/planning/rules'
import {
  isFollowUp,
  sessionTimes,
  type BankSoal,
  type ExamDay,
  type JadwalUjian,
  type LoginCardParticipant,
  type RoomMapping,
  type ScheduleMatrix,
} from '@/exams/rules'

/**
 * One paper at one slot. The day is written year first, as 2026-12-01, or empty when no date is
 * known; that form lets it be sorted as text.
 */
type Sitting = { day: string; sesi: string; mapel: string; start: string; end: string }
export type CardScheduleDay = ReturnType<typeof dayOf>

/**
 * Folds the sittings of one day into one entry for the card. It needs at least one sitting,
 * already in order of time, since the span runs from the first start to the last end: 07:30-09:00
 * and 10:00-11:30 become "07:30-11:30". A subject sat twice is listed once.
 */
function dayOf(day: string, sittings: Sitting[]) {
  const [first, last] = [sittings[0]!, sittings.at(-1)!]
  return {
    tanggal: day.split('-').reverse().join('-'),
    hariLabel: dayNameOfDate(day) || 'Hari Ujian',
    mapelList: [...new Set(sittings.map(({ mapel }) => mapel))],
    waktu: `${first.start}-${last.end}`,
    sesi: first.sesi === last.sesi ? first.sesi : `${first.sesi} - ${last.sesi}`,
  }
}

type Sources = {
  /** The event's own. */
  sessions: JadwalUjian[]
  banks: BankSoal[]
  subjectNames: Record<string, string | undefined>
  days: ExamDay[]
  matrix: ScheduleMatrix
}

function published({ kelas_id, tingkat }: RoomMapping, { sessions }: Sources): Sitting[] {
  // A list of classes decides alone. Without one the grade decides, the session's own before its
  // bank's, and where neither can be read the session counts for every grade.
  const isFor = ({ target_kelas_ids: classes, ...jadwal }: JadwalUjian) =>
    classes.length
      ? classes.includes(kelas_id)
      : (parseTingkatNumber(jadwal.tingkat ?? jadwal.BankSoal?.tingkat) ?? tingkat) === tingkat
  return sessions
    .filter((jadwal) => !isFollowUp(jadwal) && isFor(jadwal))
    .map((jadwal) => {
      // Empty times get defaults below, but an empty day stays empty, so that no date is invented.
      const { day, start, end } = sessionTimes(jadwal)
      return {
        day,
        start: start.slice(0, 5) || '07:30',
        end: end.slice(0, 5) || '09:00',
        mapel: jadwal.display_mapel || jadwal.BankSoal?.nama_bank || 'Mata Pelajaran',
        sesi: jadwal.setting_keamanan.nama_sesi_waktu || jadwal.nama_sesi || 'Sesi 1',
      }
    })
}

function planned(room: RoomMapping, { days, matrix, banks, subjectNames }: Sources): Sitting[] {
  // A cell may hold the id of a bank or of a subject. The bank's display name wins, and the same
  // id is looked up among the subjects when there is none.
  const named = (id = '') => banks.find((bank) => bank.id === id)?.display_mapel || subjectNames[id]
  function subjectIn(cell: string | undefined, slot: string) {
    const perMajor = parseMultiJurusanSlot(cell)
    // An empty cell and an id without a name read differently: "Ujian Sesi 2" against "Mapel Sesi
    // 2".
    if (!perMajor) return cell ? named(cell) || `Mapel ${slot}` : `Ujian ${slot}`
    const { assignments, title } = perMajor
    // Assignments may be keyed by the major's code or by its id. A room whose major has neither
    // takes the first assignment, then the slot's title.
    const own = assignments[room.kode_jurusan ?? ''] ?? assignments[room.jurusan_id ?? '']
    return named(own ?? Object.values(assignments)[0]) || title || 'Mapel Kejuruan'
  }
  // A day without slots still yields one sitting, so that its date is not lost from the card.
  return days.flatMap(({ day_index, tanggal: day, sessions }) =>
    sessions.length
      ? sessions.map(({ session_index, nama_sesi: sesi, jam_mulai: start, jam_selesai: end }) => {
          return {
            day,
            sesi,
            start,
            end,
            mapel: subjectIn(matrix[cellKey(day_index, session_index, room.tingkat)], sesi),
          }
        })
      : { day, sesi: 'Sesi 1', start: '07:30', end: '09:00', mapel: 'Ujian CBT' },
  )
}

/** The published sessions, else the planned ones. Those without a date come last, and get none. */
export function buildCardSchedule(room: RoomMapping, sources: Sources) {
  const real = published(room, sources)
  // The "9" stands in for a missing date and sorts behind years that begin with 2.
  const moment = ({ day, start }: Sitting) => `${day || '9'} ${start}`
  // It is all or nothing: one published sitting for the class hides its whole plan. Sorting in
  // place is harmless here, as both sources return new arrays, and dayOf depends on the order.
  const sittings = (real.length ? real : planned(room, sources)).sort((a, b) => moment(a).localeCompare(moment(b)))
  return groupsOf(sittings, ({ day }) => day).map(([day, ofDay]) => dayOf(day, ofDay))
}

const firstNames = ['Adi', 'Bunga', 'Citra', 'Dimas', 'Eka', 'Fajar', 'Gita', 'Hadi']
const lastNames = ['Pratama', 'Lestari', 'Saputra', 'Anggraini', 'Nugroho', 'Wulandari']

/** Made-up people, to judge the layout by. They sign nobody in. */
export const buildSampleParticipants = ({ kelas_id, tingkat }: RoomMapping, count = 28) =>
  Array.from({ length: count }, (_, place): LoginCardParticipant => {
    // Counting starts at 1. For student 1 of grade 10 the first name is (3 + 50) % 8 = 5, "Fajar",
    // the last name (7 + 20) % 6 = 3, "Anggraini", and the nis "25240001". Full names repeat after
    // 24 students.
    const n = place + 1
    const nisn = `007${1_000_000 + 47 * n}`
    return {
      id: `sample-${kelas_id}-${n}`,
      nama_siswa: `${firstNames[(3 * n + 5 * tingkat) % firstNames.length]} ${lastNames[(7 * n + 2 * tingkat) % lastNames.length]}`,
      nis: `${23 + 12 - tingkat}24${String(n).padStart(4, '0')}`,
      nisn,
      username: nisn,
      pin: nisn,
    }
  })

export const sampleSchedule = ({ tingkat }: RoomMapping): CardScheduleDay[] =>
  ['Bahasa Indonesia', 'Matematika', `Kejuruan Tingkat ${toRomanTingkat(tingkat)}`].map((mapel) =>
    dayOf('', [{ day: '', mapel, sesi: 'Sesi 1', start: '07:30', end: '09:30' }]),
  )

/** A link opens from any phone's camera; the bare text only in the login page's own reader. */
export type QrPayloadMode = 'link' | 'json'

export function buildQuickLoginPayload(username: string, pin: string, mode: QrPayloadMode) {
  const card = JSON.stringify({ u: username, p: pin })
  if (mode === 'json') return card
  // btoa throws on characters above 255, so the text becomes UTF-8 bytes first. A reader has to
  // undo the steps in reverse: base64, then UTF-8, then JSON.
  const code = btoa(String.fromCharCode(...new TextEncoder().encode(card)))
  // Base64 may contain "+", which a query string would read as a space, hence the encoding.
  return `${getServerOrigin()}/login?cbtAuth=${encodeURIComponent(code)}`
}
