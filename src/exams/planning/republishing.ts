// What a timetable that is published again makes of the sessions that stand.
import { groupBy } from '@/core/groups'
import {
  hasBegun,
  sessionTimes,
  type ExamDay,
  type JadwalBody,
  type JadwalUjian,
  type RoomMapping,
} from '@/exams/rules'

import { hasOwnRoom, sessionsInOldRooms } from './eventSessions'

export const slotOf = (session: JadwalBody) =>
  [sessionTimes(session).day, session.setting_keamanan?.nama_sesi_waktu].join(' ')
export const placeOf = (session: JadwalBody) => [slotOf(session), session.target_kelas_ids?.toSorted()].join(' ')
const examOf = (session: JadwalBody) => [session.bank_soal_id, session.target_kelas_ids?.toSorted()].join(' ')

const timeOf = ({ tanggal_mulai = '', tanggal_selesai = '', durasi_menit }: JadwalBody) =>
  [Date.parse(tanggal_mulai), Date.parse(tanggal_selesai), durasi_menit].join()
const byExam = (items: JadwalBody[]) => new Map(items.map((item) => [examOf(item), item]))

const dayOf = (session: JadwalBody) => sessionTimes(session).day
const hoursKey = (name: string | null | undefined, ...hours: (string | number)[]) => [name, ...hours].join()
function hoursOf(jadwal: JadwalUjian) {
  const { start, end } = sessionTimes(jadwal)
  return hoursKey(jadwal.setting_keamanan.nama_sesi_waktu, start, end, jadwal.durasi_menit)
}

/**
 * The sessions that somebody has given a time of their own, such as that of a class which was away. No server tells, and
 * the plan `before` may have been saved without being published: then what has moved with it still shows the old one.
 */
export function heldElsewhen(standing: JadwalUjian[], items: JadwalBody[], before: JadwalBody[], days: ExamDay[]) {
  const [planned, now] = [byExam(before), byExam(items)]
  const planOf = (jadwal: JadwalUjian) => planned.get(examOf(jadwal)) ?? {}
  const isOnTime = (jadwal: JadwalUjian) => timeOf(jadwal) === timeOf(planOf(jadwal))
  // What has begun before its slot was delayed is no exception.
  const isInPlace = (jadwal: JadwalUjian) =>
    isOnTime(jadwal) || (hasBegun(jadwal) && placeOf(jadwal) === placeOf(planOf(jadwal)))
  const inPlace = new Set(standing.filter(isInPlace).map(examOf))

  const bySlot = groupBy(standing, (jadwal) => timeOf(planOf(jadwal)))
  const byDay = groupBy(standing, (jadwal) => dayOf(planOf(jadwal)))
  const byHours = groupBy(standing, hoursOf)
  /** Whether it is held with its slot: as planned or, where none of the slot is, as the plan once was. */
  function isWithSlot(jadwal: JadwalUjian) {
    const slot = bySlot.get(timeOf(planOf(jadwal)))!
    if (slot.some(isOnTime)) return isOnTime(jadwal)
    const others = byDay.get(dayOf(planOf(jadwal)))!.filter((other) => other !== jadwal)
    if (others.length && !others.some((other) => dayOf(other) === dayOf(jadwal))) return false
    // The only one of its slot may have had these hours to itself. Then the whole day has moved.
    const isOnly = slot.length === 1 && others.length > 0
    return byHours.get(hoursOf(jadwal))!.length > 1 || (isOnly && !others.some(isOnTime))
  }

  const slots = new Set([
    ...standing.filter(isWithSlot).map((jadwal) => `${dayOf(jadwal)} ${hoursOf(jadwal)}`),
    ...days.flatMap(({ tanggal, sessions }) =>
      sessions.map(
        (slot) => `${tanggal} ${hoursKey(slot.nama_sesi, slot.jam_mulai, slot.jam_selesai, slot.durasi_menit)}`,
      ),
    ),
  ])
  // Where other classes sit a paper as planned, it was not the plan that has moved.
  const papersOnTime = new Set(standing.filter(isOnTime).map(({ bank_soal_id }) => bank_soal_id))
  const isInOldSlot = (jadwal: JadwalUjian) =>
    !papersOnTime.has(jadwal.bank_soal_id) && slots.has(`${dayOf(jadwal)} ${hoursOf(jadwal)}`)

  return standing.filter((jadwal) => {
    const exam = examOf(jadwal)
    const isPlanned = planned.has(exam) && now.has(exam)
    const isAsPlanned = inPlace.has(exam) || isWithSlot(jadwal) || timeOf(jadwal) === timeOf(now.get(exam) ?? {})
    return isPlanned && !isAsPlanned && !isInOldSlot(jadwal)
  })
}

/** What goes with a slot that is dropped: not the exam of another one that somebody has postponed into its hours. */
export function withoutGuests(
  sessions: JadwalUjian[],
  standing: JadwalUjian[],
  planned: JadwalBody[],
  days: ExamDay[],
) {
  const places = new Set(planned.map(placeOf))
  const guests = heldElsewhen(standing, planned, planned, days).filter((jadwal) => !places.has(placeOf(jadwal)))
  return sessions.filter((jadwal) => !guests.includes(jadwal))
}

/** Where a session that keeps its own time is held from now on. */
function roomIn(items: JadwalBody[], jadwal: JadwalUjian): JadwalBody {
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
function withSettingsOf(standing: JadwalUjian[], items: JadwalBody[]) {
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

type Plans = {
  standing: JadwalUjian[]
  items: JadwalBody[]
  before: JadwalBody[]
  /** As they are, and as they were before. */
  days: ExamDay[]
  rooms: RoomMapping[]
}

/**
 * What waits follows the timetable, with what was set in it by hand. What has begun stays as it is, and what has a time of
 * its own is told of new rooms only. Neither is sent: not every server would leave it alone.
 */
export function republish({ standing, items, before, days, rooms }: Plans) {
  const elsewhen = heldElsewhen(standing, items, before, days)
  const exams = new Set(elsewhen.map(examOf))
  const there = standing.filter((jadwal) => !elsewhen.includes(jadwal))
  const [begun, waiting] = [true, false].map((is) => there.filter((jadwal) => hasBegun(jadwal) === is))
  const places = new Set(begun!.map(placeOf))
  const planned = items.filter((item) => !exams.has(examOf(item)))
  return {
    planned,
    sent: withSettingsOf(
      waiting!,
      planned.filter((item) => !places.has(placeOf(item))),
    ),
    moved: sessionsInOldRooms(elsewhen, rooms).map((jadwal) => ({ id: jadwal.id, body: roomIn(items, jadwal) })),
    byHand: [...elsewhen, ...waiting!.filter(hasOwnRoom)],
  }
}
