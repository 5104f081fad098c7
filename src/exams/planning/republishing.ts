// What a timetable that is published again leaves as somebody has set it.
import { groupBy } from '@/core/groups'
import { sessionTimes, type ExamDay, type JadwalBody, type JadwalUjian, type RoomMapping } from '@/exams/rules'

import { hasOwnRoom, roomRowOf } from './eventSessions'

export const slotOf = (session: JadwalBody) =>
  [sessionTimes(session).day, session.setting_keamanan?.nama_sesi_waktu].join(' ')
export const placeOf = (session: JadwalBody) => [slotOf(session), session.target_kelas_ids?.toSorted()].join(' ')
export const examOf = (session: JadwalBody) => [session.bank_soal_id, session.target_kelas_ids?.toSorted()].join(' ')

const timeOf = ({ tanggal_mulai, tanggal_selesai }: JadwalUjian) =>
  [tanggal_mulai, tanggal_selesai].map((at) => Date.parse(at)).join()

/**
 * The sessions that somebody has given a time of their own, such as that of a class which was away: most of their grade
 * sits elsewhen, and the timetable has no such slot.
 */
export function heldElsewhen(standing: JadwalUjian[], items: JadwalBody[], days: ExamDay[], rooms: RoomMapping[]) {
  const byExam = new Map(standing.map((jadwal) => [examOf(jadwal), jadwal]))
  const gradeOf = ({ target_kelas_ids: ids = [] }: JadwalBody) => roomRowOf({ target_kelas_ids: ids }, rooms)?.tingkat
  const slots = new Set(
    days.flatMap(({ tanggal, sessions }) =>
      sessions.map(({ nama_sesi, jam_mulai, jam_selesai }) => [tanggal, nama_sesi, jam_mulai, jam_selesai].join()),
    ),
  )
  function isInSlot(jadwal: JadwalUjian) {
    const { day, start, end } = sessionTimes(jadwal)
    return slots.has([day, jadwal.setting_keamanan.nama_sesi_waktu, start, end].join())
  }
  return [...groupBy(items, (item) => `${slotOf(item)} ${gradeOf(item)}`).values()].flatMap((cell) => {
    const held = cell.flatMap((item) => byExam.get(examOf(item)) ?? [])
    const together = [...groupBy(held, timeOf).values()].find(({ length }) => length * 2 > held.length)
    return together ? held.filter((jadwal) => !together.includes(jadwal) && !isInSlot(jadwal)) : []
  })
}

/** Where a session that keeps its own time is held from now on. */
export function roomIn(items: JadwalBody[], jadwal: JadwalUjian): JadwalBody {
  const { nama_sesi, setting_keamanan } = items.find((item) => examOf(item) === examOf(jadwal))!
  const { ruang_ujian, ruang_ujian_nama, kelas_room_map, room_mappings } = setting_keamanan!
  return { nama_sesi, setting_keamanan: { ruang_ujian, ruang_ujian_nama, kelas_room_map, room_mappings } }
}

/** The timetable plans nothing of these. Whoever changes them does so in the session itself. */
const setByHand = ['lock_device', 'max_tab_switches', 'show_result_instant', 'auto_transfer_rapor'] as const
const roomNames = ['ruang_ujian', 'ruang_ujian_nama'] as const

/**
 * To a server the settings are one field: a session that is published again would lose its supervisors, unless it brings
 * them along. One whose day or slot has changed is known by its paper and classes.
 */
export function withSettingsOf(standing: JadwalUjian[], items: JadwalBody[]) {
  const places = new Set(items.map(placeOf))
  const here = new Map(standing.map((jadwal) => [placeOf(jadwal), jadwal]))
  const moved = new Map(
    standing.filter((jadwal) => !places.has(placeOf(jadwal))).map((jadwal) => [examOf(jadwal), jadwal]),
  )
  return items.map((item) => {
    const before = here.get(placeOf(item)) ?? moved.get(examOf(item))
    if (!before) return item
    const { setting_keamanan: settings, toleransi_terlambat_menit } = before
    const kept = hasOwnRoom(before) ? [...setByHand, ...roomNames] : setByHand
    const byHand = Object.fromEntries(kept.flatMap((name) => (name in settings ? [[name, settings[name]]] : [])))
    return {
      ...item,
      toleransi_terlambat_menit,
      setting_keamanan: { ...settings, ...item.setting_keamanan, ...byHand },
    }
  })
}
