// What a timetable that is published again makes of the sessions that stand.
import { groupBy } from '@/core/groups'
import { hasBegun, MANY_ROOMS, sessionTimes, type JadwalBody, type JadwalUjian, type RoomMapping } from '@/exams/rules'

import { hasOwnRoom, sessionsInOldRooms } from './eventSessions'

const dayOf = (session: JadwalBody) => sessionTimes(session).day
export const slotOf = (session: JadwalBody) => [dayOf(session), session.setting_keamanan?.nama_sesi_waktu].join(' ')
export const placeOf = (session: JadwalBody) => [slotOf(session), session.target_kelas_ids?.toSorted()].join(' ')
/** As published, also where somebody has chosen another one since. */
const paperOf = ({ bank_soal_id, setting_keamanan }: JadwalBody) =>
  setting_keamanan?.jadwal_terbit?.bank_soal_id ?? bank_soal_id
/** What a class sits. */
const examOf = (session: JadwalBody) => [paperOf(session), session.target_kelas_ids?.toSorted()].join(' ')
/** The same, in its slot. */
export const sittingOf = (session: JadwalBody) => [slotOf(session), examOf(session)].join(' ')
const byExam = (items: JadwalBody[]) => new Map(items.map((item) => [examOf(item), item]))

const timeOf = ({ tanggal_mulai = '', tanggal_selesai = '', durasi_menit }: JadwalBody) =>
  [Date.parse(tanggal_mulai), Date.parse(tanggal_selesai), durasi_menit].join()

/**
 * What a grade sits together follows its classes: one may have joined them, or have a paper of its own by now. As another
 * session beside it, the others would sit the exam twice.
 */
export function regrouped(standing: JadwalUjian[], items: JadwalBody[]) {
  // Somebody may have moved all of them into one hall.
  const isOfGrade = ({ setting_keamanan, target_kelas_ids = [] }: JadwalBody) =>
    setting_keamanan?.ruang_ujian === MANY_ROOMS || target_kelas_ids.length > 1
  const [known, planned] = [byExam(standing), byExam(items)]
  const free = new Set(items.filter((item) => isOfGrade(item) && !known.has(examOf(item))))
  return standing.map((jadwal) => {
    if (hasBegun(jadwal) || !isOfGrade(jadwal) || planned.has(examOf(jadwal))) return jadwal
    const isSame = (other: JadwalBody) => other !== jadwal && paperOf(other) === paperOf(jadwal)
    const item = [...free].find(
      (one) => isSame(one) && one.target_kelas_ids?.some((id) => jadwal.target_kelas_ids.includes(id)),
    )
    if (!item) return jadwal
    free.delete(item)
    // A class may have sat it alone.
    const elsewhere = standing.filter(isSame).flatMap(({ target_kelas_ids }) => target_kelas_ids)
    const target_kelas_ids = item.target_kelas_ids!.filter(
      (id) => jadwal.target_kelas_ids.includes(id) || !elsewhere.includes(id),
    )
    return target_kelas_ids.length ? { ...jadwal, target_kelas_ids } : jadwal
  })
}

/** Whether a session is held as planned. What has begun keeps its hours when its slot is delayed. */
function isHeldAs(jadwal: JadwalUjian, plan: JadwalBody = {}) {
  const momentOf = hasBegun(jadwal) ? dayOf : timeOf
  return momentOf(jadwal) === momentOf(plan)
}

/** The sessions that somebody has given a time of their own, such as that of a class which was away. */
export function heldElsewhen(standing: JadwalUjian[], items: JadwalBody[], before: JadwalBody[]) {
  const [planned, now] = [byExam(before), byExam(items)]
  const bySlot = new Map(items.map((item) => [placeOf(item), examOf(item)]))
  const isAsPlanned = (jadwal: JadwalUjian) => [planned, now].some((plan) => isHeldAs(jadwal, plan.get(examOf(jadwal))))
  const byTime = groupBy([...standing, ...items], timeOf)
  const papersOnTime = new Set(standing.filter(isAsPlanned).map(({ bank_soal_id }) => bank_soal_id))
  return standing.filter((jadwal) => {
    const exam = examOf(jadwal)
    if (!now.has(exam) || isAsPlanned(jadwal)) return false
    const { jadwal_terbit: published } = jadwal.setting_keamanan
    // Without a note, one is told by having its time to itself, or by other classes that sit the paper as planned.
    if (!published) return byTime.get(timeOf(jadwal))!.length === 1 || papersOnTime.has(jadwal.bank_soal_id)
    // Hours of its own within its slot end when the class gets another exam there: it would sit both at once.
    const isReplaced = dayOf(jadwal) === dayOf(published) && (bySlot.get(placeOf(jadwal)) ?? exam) !== exam
    return !isHeldAs(jadwal, published) && !isReplaced
  })
}

/** What goes with a slot that is dropped: not the exam of another one that somebody has postponed into its hours. */
export function withoutGuests(sessions: JadwalUjian[], standing: JadwalUjian[], planned: JadwalBody[]) {
  const places = new Set(planned.map(placeOf))
  const guests = heldElsewhen(standing, planned, planned).filter((jadwal) => !places.has(placeOf(jadwal)))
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

/** A server tells what time a session has, not which one it was published with. */
function withNote(item: JadwalBody): JadwalBody {
  const { bank_soal_id, tanggal_mulai, tanggal_selesai, durasi_menit } = item
  const jadwal_terbit = { bank_soal_id, tanggal_mulai, tanggal_selesai, durasi_menit }
  return { ...item, setting_keamanan: { ...item.setting_keamanan, jadwal_terbit } }
}

type Plans = { standing: JadwalUjian[]; items: JadwalBody[]; before: JadwalBody[]; rooms: RoomMapping[] }

/**
 * What waits follows the timetable, with what was set in it by hand. What has begun stays as it is, and what has a time of
 * its own is told of new rooms only. Neither is sent: not every server would leave it alone.
 */
export function republish({ standing, items, before, rooms }: Plans) {
  const elsewhen = heldElsewhen(standing, items, before)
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
    ).map(withNote),
    moved: sessionsInOldRooms(elsewhen, rooms).map((jadwal) => ({ id: jadwal.id, body: roomIn(items, jadwal) })),
    elsewhen,
    byHand: [...elsewhen, ...waiting!.filter(hasOwnRoom)],
  }
}
