/**
 * What a timetable that is published again makes of the sessions that stand.
 *
 * - Each session carries a note of what it was published as (`jadwal_terbit`). Where it differs from its note, somebody has
 *   changed it by hand, and that stays: its time, its hall, who joined it, who was taken out. `publishedAs` alone reads the
 *   note, and knows what to make of sessions without one.
 * - A planned session is the one that stands for the same paper and classes, else its grade's, else its classes' in the same
 *   subject, else the one in its place. That one follows the plan and keeps its settings. What nothing stands for is new.
 * - A class sits a subject once, whichever paper has been written for it by then.
 * - What has begun is never touched. Its classes sit nothing else in its slot, and who comes late gets no session of a slot that is over.
 * - Sessions that wait are replaced, after a question, where all their classes now sit the subject in others: by grades in
 *   place of by classes, or with a colleague's paper. What else stands and is planned no more is not deleted: the committee
 *   is told.
 */
import { groupBy } from '@/core/groups'
import { getServerNow } from '@/core/time'
import {
  hasBegun,
  MANY_ROOMS,
  sessionTimes,
  type BankSoal,
  type JadwalBody,
  type JadwalUjian,
  type RoomMapping,
} from '@/exams/rules'

import { hasOwnRoom, roomRowOf, sessionsInOldRooms } from './eventSessions'
import { roomMapOf } from './roomRows'

/**
 * How a session was published, whatever has become of it since. Older ones have no such note, nor have those of a server that
 * drops settings it does not know: there, only what a single class sits names its door, and others have joined that class.
 */
export function publishedAs({ bank_soal_id, target_kelas_ids = [], setting_keamanan }: JadwalBody) {
  const { jadwal_terbit: note, ruang_ujian_nama } = setting_keamanan ?? {}
  const mode = note?.cara ?? (ruang_ujian_nama ? 'per_rombel_ruang' : 'per_tingkat')
  return {
    mode,
    paper: note?.bank_soal_id ?? bank_soal_id,
    classes: note?.target_kelas_ids ?? (mode === 'per_tingkat' ? target_kelas_ids : target_kelas_ids.slice(0, 1)),
    /** Its time, where that is known. */
    plan: note?.tanggal_mulai ? note : undefined,
  }
}

/** How most classes will sit an event's timetable. Packages are sat by single classes either way. */
export function publishedMode(sessions: JadwalUjian[]) {
  const waiting = sessions.filter((jadwal) => !hasBegun(jadwal))
  // What was postponed by hand stays as it is when the way of publishing changes.
  const onTime = waiting.filter((jadwal) => !isPostponed(jadwal))
  const modes = [onTime, waiting, sessions]
    .find((some) => some.some((jadwal) => publishedAs(jadwal).mode !== 'paket'))
    ?.flatMap((jadwal) => jadwal.target_kelas_ids.map(() => publishedAs(jadwal).mode))
  const [byGrade, byClass] = (['per_tingkat', 'per_rombel_ruang'] as const).map((mode) => {
    return { mode, count: modes?.filter((one) => one === mode).length ?? 0 }
  })
  const most = byGrade!.count >= byClass!.count ? byGrade! : byClass!
  return most.count ? most.mode : undefined
}

const dayOf = (session: JadwalBody) => sessionTimes(session).day
const classesOf = (session: JadwalBody) => publishedAs(session).classes.toSorted().join()
export const slotOf = (session: JadwalBody) => [dayOf(session), session.setting_keamanan?.nama_sesi_waktu].join(' ')
export const placeOf = (session: JadwalBody) => [slotOf(session), classesOf(session)].join(' ')
/** What a class sits. */
const examOf = (session: JadwalBody) => [publishedAs(session).paper, classesOf(session)].join(' ')
/** The same, in its slot. */
export const sittingOf = (session: JadwalBody) => [slotOf(session), examOf(session)].join(' ')

const timeOf = ({ tanggal_mulai = '', tanggal_selesai = '', durasi_menit }: JadwalBody) =>
  [Date.parse(tanggal_mulai), Date.parse(tanggal_selesai), durasi_menit].join()

/** The subject of what a session was published with. */
function subjectsIn(banks: BankSoal[]) {
  const subjects = new Map(banks.map(({ id, mapel_id }) => [id, mapel_id]))
  return (session: JadwalBody) => {
    const { paper = '' } = publishedAs(session)
    return subjects.get(paper) || paper
  }
}
type SubjectOf = ReturnType<typeof subjectsIn>

/** Which session stands for each item: its exam's, else its grade's, else the one in its place. */
function counterparts(items: JadwalBody[], standing: JadwalUjian[], subjectOf: SubjectOf) {
  const found = new Map<JadwalBody, JadwalUjian>()
  const free = new Set(standing)
  function pair(find: (item: JadwalBody) => JadwalUjian | undefined) {
    for (const item of items.filter((one) => !found.has(one))) {
      const jadwal = find(item)
      if (!jadwal) continue
      found.set(item, jadwal)
      free.delete(jadwal)
    }
  }
  function pairBy(keyOf: (session: JadwalBody) => string) {
    const known = groupBy([...free], keyOf)
    pair((item) => known.get(keyOf(item))?.shift())
  }
  pairBy(sittingOf)
  pairBy(examOf)
  // A server knows a session by the classes that it has now.
  pairBy((session) => [publishedAs(session).paper, session.target_kelas_ids?.toSorted()].join(' '))
  // One may have joined the grade, or have a paper of its own by now.
  pair((item) => {
    const { mode, paper, classes } = publishedAs(item)
    if (mode !== 'per_tingkat') return undefined
    return [...free].find((jadwal) => {
      const published = publishedAs(jadwal)
      const isSame = published.mode === mode && published.paper === paper
      return isSame && published.classes.some((id) => classes.includes(id))
    })
  })
  pairBy((session) => [subjectOf(session), classesOf(session)].join(' '))
  pairBy(placeOf)
  return [...found]
}

/** Whether a session is held as planned. What has begun keeps its hours when its slot is delayed. */
function isHeldAs(jadwal: JadwalUjian, plan: JadwalBody = {}) {
  const momentOf = hasBegun(jadwal) ? dayOf : timeOf
  return momentOf(jadwal) === momentOf(plan)
}

/** Whether somebody has given it another time than it was published with, as far as that is known. */
function isPostponed(jadwal: JadwalUjian) {
  const { plan } = publishedAs(jadwal)
  return !!plan && !isHeldAs(jadwal, plan)
}

/** The sessions that somebody has given a time of their own, such as that of a class which was away, by their items. */
function heldElsewhen({ standing, items, before }: Omit<Plans, 'rooms' | 'banks'>, subjectOf: SubjectOf) {
  const pairsOf = (plan: JadwalBody[]) =>
    counterparts(plan, standing, subjectOf).filter(([item, jadwal]) => subjectOf(item) === subjectOf(jadwal))
  const pairs = pairsOf(items)
  const [planned, now] = [pairsOf(before), pairs].map((some) => new Map(some.map(([item, jadwal]) => [jadwal, item])))
  const bySlot = new Map(items.map((item) => [placeOf(item), subjectOf(item)]))
  const isAsPlanned = (jadwal: JadwalUjian) => [planned, now].some((plan) => isHeldAs(jadwal, plan!.get(jadwal)))
  const byTime = groupBy([...standing, ...items], timeOf)
  const papersOnTime = new Set(standing.filter(isAsPlanned).map(({ bank_soal_id }) => bank_soal_id))
  return new Map(
    pairs.filter(([, jadwal]) => {
      if (isAsPlanned(jadwal)) return false
      const { plan } = publishedAs(jadwal)
      // Without a note, one is told by having its time to itself, or by other classes that sit the paper as planned.
      if (!plan) return byTime.get(timeOf(jadwal))!.length === 1 || papersOnTime.has(jadwal.bank_soal_id)
      // Hours of its own within its slot end when the class gets another exam there: it would sit both at once.
      const subject = subjectOf(jadwal)
      const isReplaced = dayOf(jadwal) === dayOf(plan) && (bySlot.get(placeOf(jadwal)) ?? subject) !== subject
      return !isHeldAs(jadwal, plan) && !isReplaced
    }),
  )
}

/** The same, of classes that the plan now has in a session with others, or had so: nothing stands for these in it. */
function heldApart({ standing, items }: Pick<Plans, 'standing' | 'items'>, subjectOf: SubjectOf) {
  const postponed = standing.filter(isPostponed)
  if (!postponed.length) return []
  const isSameSubject = (item: JadwalBody, jadwal: JadwalUjian) => subjectOf(item) === subjectOf(jadwal)
  const pairs = counterparts(items, standing, subjectOf).filter((pair) => isSameSubject(...pair))
  const paired = new Set(pairs.map(([, jadwal]) => jadwal))
  return postponed.filter((jadwal) => {
    const isPlanned = (item: JadwalBody) =>
      isSameSubject(item, jadwal) && publishedAs(item).classes.some((id) => jadwal.target_kelas_ids.includes(id))
    return !paired.has(jadwal) && items.some(isPlanned)
  })
}

/** What goes with a slot that is dropped: not the exam of another one that somebody has postponed into its hours. */
export function withoutGuests(
  sessions: JadwalUjian[],
  { standing, items, banks }: Pick<Plans, 'standing' | 'items' | 'banks'>,
) {
  const places = new Set(items.map(placeOf))
  const elsewhen = heldElsewhen({ standing, items, before: items }, subjectsIn(banks))
  const guests = [...elsewhen.values()].filter((jadwal) => !places.has(placeOf(jadwal)))
  return sessions.filter((jadwal) => !guests.includes(jadwal))
}

const without = (classes: string[], others: string[]) => classes.filter((id) => !others.includes(id))

/** The item for some of its classes, none if there are none left. */
function forClasses(item: JadwalBody, target_kelas_ids: string[]): JadwalBody[] {
  const { setting_keamanan } = item
  if (target_kelas_ids.length === publishedAs(item).classes.length) return [item]
  const jadwal_terbit = { ...setting_keamanan?.jadwal_terbit, target_kelas_ids }
  return target_kelas_ids.length
    ? [{ ...item, target_kelas_ids, setting_keamanan: { ...setting_keamanan, jadwal_terbit } }]
    : []
}

/** The classes of a session from now on: those planned, but for whom somebody has put in or taken out. */
function classesNow(
  item: JadwalBody,
  jadwal: JadwalUjian,
  byPaper: Map<string | undefined, JadwalUjian[]>,
  subjectOf: SubjectOf,
) {
  const [now, before] = [publishedAs(item), publishedAs(jadwal)]
  if (subjectOf(item) !== subjectOf(jadwal)) return now.classes
  // Who has sat it alone does not join the others.
  const others = byPaper.get(now.paper)?.filter((other) => other !== jadwal) ?? []
  const elsewhere = others.flatMap(({ target_kelas_ids }) => target_kelas_ids)
  const kept = without(jadwal.target_kelas_ids, without(before.classes, now.classes))
  const added = without(now.classes, [...before.classes, ...kept, ...elsewhere])
  return kept.length ? [...kept, ...added] : now.classes
}

/** Where a session that keeps its own time is held from now on. */
function roomIn(jadwal: JadwalUjian, rooms: RoomMapping[]): JadwalBody {
  const { nama_sesi, target_kelas_ids, setting_keamanan } = jadwal
  const { ruang_ujian: before, kelas_room_map } = setting_keamanan
  if (before === MANY_ROOMS) {
    const map = { ...kelas_room_map, ...roomMapOf(rooms.filter(({ kelas_id }) => target_kelas_ids.includes(kelas_id))) }
    return { setting_keamanan: { kelas_room_map: map, room_mappings: map } }
  }
  const { slot_ruang: ruang_ujian, nama_ruang: ruang_ujian_nama } = roomRowOf(jadwal, rooms)!
  // Its name tells that nobody has moved it by hand.
  const name = nama_sesi.replace(` - ${before})`, ` - ${ruang_ujian})`)
  return { nama_sesi: name, setting_keamanan: { ruang_ujian, ruang_ujian_nama } }
}

const withPaper = ({ setting_keamanan: { jadwal_terbit } }: JadwalUjian, bank_soal_id?: string): JadwalBody => ({
  bank_soal_id,
  ...(jadwal_terbit && { setting_keamanan: { jadwal_terbit: { ...jadwal_terbit, bank_soal_id } } }),
})

/** The paper that such a session gets, where another has been written since and nobody has chosen one by hand. */
function paperIn({ bank_soal_id }: JadwalBody, jadwal: JadwalUjian): JadwalBody | undefined {
  const isByHand = publishedAs(jadwal).paper !== jadwal.bank_soal_id
  if (isByHand || hasBegun(jadwal) || bank_soal_id === jadwal.bank_soal_id) return undefined
  return withPaper(jadwal, bank_soal_id)
}

/** The timetable plans nothing of these. Whoever changes them does so in the session itself. */
const setByHand = ['lock_device', 'max_tab_switches', 'show_result_instant', 'auto_transfer_rapor'] as const
const roomNames = ['ruang_ujian', 'ruang_ujian_nama'] as const

/** To a server the settings are one field: a session that is published again would lose its supervisors without them. */
function withSettingsOf(before: JadwalUjian, item: JadwalBody): JadwalBody {
  const { setting_keamanan: settings, toleransi_terlambat_menit } = before
  const kept = hasOwnRoom(before) ? [...setByHand, ...roomNames] : setByHand
  const byHand = Object.fromEntries(kept.flatMap((name) => (name in settings ? [[name, settings[name]]] : [])))
  return {
    ...item,
    toleransi_terlambat_menit,
    setting_keamanan: { ...settings, ...item.setting_keamanan, ...byHand },
  }
}

type Plans = {
  standing: JadwalUjian[]
  items: JadwalBody[]
  before: JadwalBody[]
  rooms: RoomMapping[]
  banks: BankSoal[]
}

/** What is to be `sent`, after the sessions whose classes have changed are `regrouped`, and some are `rewritten`. */
export function republish({ rooms, banks, ...plans }: Plans) {
  const { standing, items } = plans
  const subjectOf = subjectsIn(banks)
  const elsewhen = heldElsewhen(plans, subjectOf)
  const apart = heldApart(plans, subjectOf)
  const own = new Set([...elsewhen.values(), ...apart])
  const there = standing.filter((jadwal) => !own.has(jadwal))
  const begun = groupBy(there.filter(hasBegun), slotOf)
  const waiting = there.filter((jadwal) => !hasBegun(jadwal))
  /** Whose paper was written after the grade's session had been given another time sits it at that time. */
  function withItsGrade(item: JadwalBody) {
    const host = [...elsewhen].find(([planned, jadwal]) => {
      const published = publishedAs(jadwal).classes.filter((id) => jadwal.target_kelas_ids.includes(id))
      const leaving = without(published, publishedAs(planned).classes)
      return subjectOf(jadwal) === subjectOf(item) && !without(publishedAs(item).classes, leaving).length
    })?.[1]
    if (!host) return item
    const { tanggal_mulai, tanggal_selesai, durasi_menit } = host
    return hasBegun(host) ? [] : { ...item, tanggal_mulai, tanggal_selesai, durasi_menit }
  }
  function withoutThose(item: JadwalBody) {
    const ofSubject = apart.filter((jadwal) => subjectOf(jadwal) === subjectOf(item))
    const seated = ofSubject.flatMap(({ target_kelas_ids }) => target_kelas_ids)
    return forClasses(item, without(publishedAs(item).classes, seated))
  }
  const planned = items
    .filter((item) => !elsewhen.has(item))
    .flatMap(withItsGrade)
    .flatMap(withoutThose)
  const open = planned.flatMap((item) => {
    const sitting = begun.get(slotOf(item)) ?? []
    const busy = sitting.flatMap((jadwal) => [...publishedAs(jadwal).classes, ...jadwal.target_kelas_ids])
    return forClasses(item, without(publishedAs(item).classes, busy))
  })
  const found = new Map(counterparts(open, waiting, subjectOf))

  // Who was put into another one's session sits there.
  const pairs = [...elsewhen, ...found]
  const guests = groupBy(
    pairs
      .filter(([item, jadwal]) => subjectOf(item) === subjectOf(jadwal))
      .flatMap(([item, jadwal]) =>
        without(jadwal.target_kelas_ids, publishedAs(jadwal).classes).map((id) => ({ id, slot: slotOf(item) })),
      ),
    ({ slot }) => slot,
  )
  const now = getServerNow().getTime()
  const isLate = (item: JadwalBody) => begun.has(slotOf(item)) && Date.parse(item.tanggal_selesai!) < now
  const fresh = open
    .filter((item) => !found.has(item))
    .flatMap((item) => {
      const seated = guests.get(slotOf(item))?.map(({ id }) => id) ?? []
      return forClasses(item, without(publishedAs(item).classes, seated))
    })
  const byPaper = groupBy(standing, (jadwal) => publishedAs(jadwal).paper)
  const known = [...found].map(([item, jadwal]) => {
    const target_kelas_ids = classesNow(item, jadwal, byPaper, subjectOf)
    return withSettingsOf(jadwal, { ...item, target_kelas_ids })
  })
  const settled = pairs.map(([item, jadwal]) => {
    const target_kelas_ids = hasBegun(jadwal) ? jadwal.target_kelas_ids : classesNow(item, jadwal, byPaper, subjectOf)
    return { item, jadwal, target_kelas_ids }
  })
  const sent = [...known, ...fresh.filter((item) => !isLate(item))]
  const paired = new Set(found.values())
  /** What its classes now sit by grade in place of by class, the other way round, or with those whose paper they share. */
  const replaced = waiting.filter((jadwal) => {
    const others = sent.filter((item) => subjectOf(item) === subjectOf(jadwal))
    const isCovered = !without(
      jadwal.target_kelas_ids,
      others.flatMap(({ target_kelas_ids = [] }) => target_kelas_ids),
    ).length
    return isCovered && !paired.has(jadwal) && !isPostponed(jadwal)
  })
  const moved = [...own].flatMap((jadwal) => {
    const pair = settled.find((one) => one.jadwal === jadwal)
    const now = { ...jadwal, target_kelas_ids: pair?.target_kelas_ids ?? jadwal.target_kelas_ids }
    const place = sessionsInOldRooms([now], rooms).length ? roomIn(now, rooms) : undefined
    const paper = pair && paperIn(pair.item, jadwal)
    const setting_keamanan = { ...place?.setting_keamanan, ...paper?.setting_keamanan }
    return place || paper ? { id: jadwal.id, body: { ...place, ...paper, setting_keamanan } } : []
  })
  return {
    planned,
    regrouped: settled.filter(
      ({ jadwal, target_kelas_ids }) =>
        without(target_kelas_ids, jadwal.target_kelas_ids).length ||
        without(jadwal.target_kelas_ids, target_kelas_ids).length,
    ),
    /** A server would know them neither by their slot nor by their paper. */
    rewritten: [...found].flatMap(([item, jadwal]) =>
      publishedAs(item).paper !== publishedAs(jadwal).paper && slotOf(item) !== slotOf(jadwal)
        ? { id: jadwal.id, body: withPaper(jadwal, item.bank_soal_id) }
        : [],
    ),
    sent,
    replaced,
    late: fresh.filter(isLate),
    moved,
    elsewhen: [...own],
    byHand: [...own, ...waiting.filter(hasOwnRoom)],
  }
}
