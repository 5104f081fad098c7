import { parseTingkatNumber, placeInName } from '@/exams/exam-kinds/rules'
import {
  eventIdOf,
  hasBegun,
  isFollowUp,
  MANY_ROOMS,
  staffIdsOf,
  type JadwalUjian,
  type RoomMapping,
} from '@/exams/rules'
import { detectDenahNodeTingkat } from '@/facilities/rules'

/** What a teacher has arranged stands beside the timetable. It has no slot, or, as a remedial, that of its exam. */
export const isTimetabled = (jadwal: JadwalUjian) => !!jadwal.setting_keamanan.nama_sesi_waktu && !isFollowUp(jadwal)

/** What publishing may still change. */
export const waitingIn = (sessions: JadwalUjian[]) =>
  sessions.filter((jadwal) => isTimetabled(jadwal) && !hasBegun(jadwal))

/** The row of the first of a session's classes that has a room. */
export const roomRowOf = ({ target_kelas_ids }: Pick<JadwalUjian, 'target_kelas_ids'>, rooms: RoomMapping[]) =>
  target_kelas_ids.map((id) => rooms.find(({ kelas_id }) => kelas_id === id)).find(Boolean)

/** What a session's settings and name tell: `PSAS - Matematika (X TKJ 1 - R.01)`. */
export function parseSessionRoomInfo({ nama_sesi, setting_keamanan, BankSoal }: JadwalUjian) {
  const named = placeInName(nama_sesi)
  const rombel = named.rombel || '-'
  const roomCode =
    setting_keamanan.ruang_ujian?.trim() || named.room || setting_keamanan.ruang_ujian_nama || nama_sesi || 'R.XX'
  const senior = detectDenahNodeTingkat({ label_sub: rombel, catatan: BankSoal?.tingkat })
  const junior = /^(?:(?:kelas|tingkat) )?([ivx]+(?![a-z])|\d{1,2})/i.exec(rombel)?.[1]
  return { roomCode, rombel, tingkat: senior ?? parseTingkatNumber(junior) ?? 10 }
}

/** The regular sessions of an event, in these grades. */
export function filterEventJadwal(
  sessions: JadwalUjian[],
  eventId?: string | null,
  grades: number[] = [],
  rooms: RoomMapping[] = [],
) {
  const gradeOf = (jadwal: JadwalUjian) =>
    roomRowOf(jadwal, rooms)?.tingkat ??
    parseTingkatNumber(jadwal.BankSoal?.tingkat) ??
    parseSessionRoomInfo(jadwal).tingkat
  return sessions.filter(
    (jadwal) =>
      !isFollowUp(jadwal) &&
      (!eventId || eventIdOf(jadwal) === eventId) &&
      (!grades.length || grades.includes(gradeOf(jadwal))),
  )
}

/** Whether somebody has moved a single session, as out of a flooded room, or put classes together in a hall. */
function hasOwnRoom({ nama_sesi, target_kelas_ids, setting_keamanan: { ruang_ujian: room } }: JadwalUjian) {
  if (!room || room === MANY_ROOMS) return false
  // Its name tells where it was published.
  return target_kelas_ids.length > 1 || (/ - [^()]+\)$/.test(nama_sesi) && !nama_sesi.endsWith(` - ${room})`))
}

/** The sessions that still send a class elsewhere than the rooms now say, until they are published again. */
export const sessionsInOldRooms = (sessions: JadwalUjian[], rooms: RoomMapping[]) =>
  waitingIn(sessions).filter((jadwal) => {
    const { kelas_room_map: byClass, ruang_ujian, ruang_ujian_nama } = jadwal.setting_keamanan
    const isMoved = (id: string) => {
      const now = rooms.find(({ kelas_id }) => kelas_id === id)
      // One that was first published with its grade still has the grade's rooms, too.
      const ofGrade = ruang_ujian === MANY_ROOMS ? byClass?.[id] : undefined
      const published = ofGrade ?? { slot_ruang: ruang_ujian, nama_ruang: ruang_ujian_nama }
      // The same number may hang on another door.
      return (['slot_ruang', 'nama_ruang'] as const).some(
        (name) => !!now?.[name] && !!published[name] && now[name] !== published[name],
      )
    }
    return !hasOwnRoom(jadwal) && jadwal.target_kelas_ids.some(isMoved)
  })

/** The ids of those sessions whose supervisor or proctor stands in another at the same time, be it one of the `others`. */
export function findProctorConflicts(sessions: JadwalUjian[], others: JadwalUjian[] = []) {
  const own = new Set(sessions.map(({ id }) => id))
  const duties = new Map<string, { id: string; start: number; end: number }[]>()
  for (const jadwal of [...sessions, ...others.filter((other) => !own.has(other.id) && !isFollowUp(other))]) {
    const duty = { id: jadwal.id, start: Date.parse(jadwal.tanggal_mulai), end: Date.parse(jadwal.tanggal_selesai) }
    for (const guru of staffIdsOf(jadwal)) duties.set(guru, [...(duties.get(guru) ?? []), duty])
  }
  const clashing = [...duties.values()].flatMap((list) =>
    list.filter((a) => list.some((b) => a !== b && a.start < b.end && b.start < a.end)),
  )
  return new Set(clashing.map(({ id }) => id).filter((id) => own.has(id)))
}
