import { groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import {
  hasBegun,
  isFollowUp,
  MANY_ROOMS,
  schoolDayAndTime,
  staffIdsOf,
  supervisorIdOf,
  type JadwalUjian,
} from '@/exams/rules'

import { draftOf, isOfficeStaff, placeOf, type Drafts, type Staff } from './drafts'

export type AutoPlotOptions = {
  roomStrategy: 'STAY_ROOM' | 'MAX_N_SESSION_PER_ROOM' | 'ROLLING_SESSION'
  maxSessionsPerRoom?: number
  /** 0: no limit. */
  maxSessionsPerDay?: number
  candidateScope: 'WHITELIST_ONLY' | 'WHITELIST_PENDIDIK' | 'WHITELIST_TU' | 'ALL_PENDIDIK' | 'ALL_STAFF'
  onlyUnassigned: boolean
}

const teaching = (staff: Staff[]) => staff.filter((one) => !isOfficeStaff(one))

export const poolsOf = (staff: Staff[], candidates: Staff[]) => ({
  WHITELIST_ONLY: candidates,
  WHITELIST_PENDIDIK: teaching(candidates),
  WHITELIST_TU: candidates.filter(isOfficeStaff),
  ALL_PENDIDIK: teaching(staff).length ? teaching(staff) : staff,
  ALL_STAFF: [...teaching(staff), ...staff.filter(isOfficeStaff)],
})

type Time = ReturnType<typeof timeOf>
type Duty = Time & { jadwal: JadwalUjian; day: string; room: string; place: string }

function timeOf({ tanggal_mulai, tanggal_selesai }: JadwalUjian) {
  const [start, end] = [Date.parse(tanggal_mulai), Date.parse(tanggal_selesai)]
  const [first, last] = [Math.floor(start / 86_400_000), Math.floor(end / 86_400_000)]
  /** The 24-hour spans that it touches. Clashes are looked for only among the duties of those. */
  const spans = Array.from({ length: last - first + 1 }, (_, n) => first + n)
  return { start, end, spans }
}

/**
 * Fewest duties first, and nobody in two rooms at once. A session that has begun, or for which nobody is free, keeps
 * what it had.
 */
export function autoPlotPengawas(
  sessions: JadwalUjian[],
  given: Drafts,
  candidates: Staff[],
  options: AutoPlotOptions,
  /** Further sessions, whose supervisors are not free for these. */
  others: JadwalUjian[] = [],
  /** Sessions as they were before somebody was taken off them, and that was saved. */
  former: JadwalUjian[] = [],
) {
  const { roomStrategy, maxSessionsPerRoom = 2, maxSessionsPerDay, onlyUnassigned } = options
  const drafts = { ...given }
  const people = candidates.map(({ id }) => ({
    id,
    total: 0,
    perDay: new Map<string, number>(),
    busy: new Map<number, Time[]>(),
  }))
  type Person = (typeof people)[number]
  const onDay = (person: Person, { day }: Duty) => person.perDay.get(day) ?? 0
  const occupy = (person: Person | undefined, duty: Time) => {
    for (const n of duty.spans) person?.busy.set(n, [...(person.busy.get(n) ?? []), duty])
  }
  const charge = (person: Person, duty: Duty) => {
    person.total++
    person.perDay.set(duty.day, onDay(person, duty) + 1)
    occupy(person, duty)
  }
  const ifFree = (person: Person | undefined, duty: Duty) =>
    person &&
    (!maxSessionsPerDay || onDay(person, duty) < maxSessionsPerDay) &&
    !duty.spans.some((n) => person.busy.get(n)?.some(({ start, end }) => duty.start < end && start < duty.end))
      ? person
      : undefined
  const dayOf = ({ tanggal_mulai }: JadwalUjian) => schoolDayAndTime(tanggal_mulai).day
  /** On each day, who was taken off a room here, and who still has one: who is ill has none left. */
  const taken = new Set(former.map((jadwal) => `${dayOf(jadwal)} ${supervisorIdOf(jadwal)}`))
  const kept = new Set<string>()
  const isAway = ({ id }: Person, { day }: Duty) => taken.has(`${day} ${id}`) && !kept.has(`${day} ${id}`)
  function best(duty: Duty, except?: Person, isLastResort = !onlyUnassigned): Person | undefined {
    let found: Person | undefined
    for (const person of people) {
      // Going through somebody's duties is the slow part, and only done for who would come first.
      const isAhead = !found || (person.total - found.total || onDay(person, duty) - onDay(found, duty)) < 0
      if (isAhead && person !== except && (isLastResort || !isAway(person, duty)) && ifFree(person, duty))
        found = person
    }
    // Whoever is passed over for a change comes before who is ill.
    return found ?? (isLastResort || except ? undefined : best(duty, undefined, true))
  }

  // The rooms of a slot begin together, and reading the school's clock is slow.
  const starts = new Set(sessions.map(({ tanggal_mulai }) => tanggal_mulai))
  const days = new Map([...starts].map((at) => [at, schoolDayAndTime(at).day]))
  const open: Duty[] = []
  for (const jadwal of sessions) {
    const { ruang_ujian, pengawas_1_id, proktor_id } = draftOf(jadwal, given)
    const room = ruang_ujian || 'R.01'
    const duty = {
      jadwal,
      day: days.get(jadwal.tanggal_mulai) || 'default_date',
      room,
      place: room === MANY_ROOMS ? placeOf(jadwal) : room,
      ...timeOf(jadwal),
    }
    const { pengawas_1_id: saved } = draftOf(jadwal, {})
    if (saved !== pengawas_1_id) taken.add(`${duty.day} ${saved}`)
    if (!hasBegun(jadwal)) kept.add(`${duty.day} ${pengawas_1_id}`)
    occupy(
      people.find(({ id }) => id === proktor_id),
      duty,
    )
    const supervisor = people.find(({ id }) => id === pengawas_1_id)
    if (!hasBegun(jadwal) && (!onlyUnassigned || !pengawas_1_id)) open.push(duty)
    else if (supervisor) charge(supervisor, duty)
  }

  const own = new Set(sessions.map(({ id }) => id))
  for (const jadwal of others.filter((other) => !own.has(other.id) && !isFollowUp(other))) {
    const ids = staffIdsOf(jadwal)
    for (const person of people.filter(({ id }) => ids.includes(id))) occupy(person, timeOf(jadwal))
  }

  let assigned = 0
  const lastIn = new Map<string, Person>()
  function assign(duty: Duty, person?: Person) {
    if (!person) return
    // A room that the session has may still be changed by whoever plots rooms: only one that it lacks is drafted.
    const place = !draftOf(duty.jadwal, given).ruang_ujian && { ruang_ujian: duty.room }
    drafts[duty.jadwal.id] = { ...given[duty.jadwal.id], ...place, pengawas_1_id: person.id }
    charge(person, duty)
    lastIn.set(duty.place, person)
    assigned++
  }

  const longestRun = roomStrategy === 'STAY_ROOM' ? Infinity : Math.max(1, maxSessionsPerRoom)
  function fillRoom(duties: Duty[]) {
    let current: Person | undefined
    let run = 0
    for (const duty of duties) {
      const staying = ifFree(current, duty)
      const next = (run < longestRun ? staying : undefined) ?? best(duty, current) ?? staying ?? best(duty)
      if (!next) continue
      run = next === current ? run + 1 : 1
      current = next
      assign(duty, next)
    }
  }

  open.sort((a, b) => a.day.localeCompare(b.day) || a.start - b.start)
  for (const [, ofDay] of groupsOf(open, ({ day }) => day)) {
    if (roomStrategy === 'ROLLING_SESSION') {
      for (const duty of ofDay) assign(duty, best(duty, lastIn.get(duty.place)) ?? best(duty))
    } else {
      for (const [, duties] of groupsOf(ofDay, ({ place }) => place).sort(([a], [b]) => naturalCompare(a, b)))
        fillRoom(duties)
    }
  }
  return { drafts, assigned }
}
