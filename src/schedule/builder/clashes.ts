/*
 * Decides whether a brush, meaning a subject with its teacher, fits a place in the week, and which
 * teachers or slots are free instead. All the checks rest on two lookups: `lessonsBeside` for
 * other classes at the same time and `lessonsAt` for the class's own cell. `freeSlots` is stricter
 * than `findConflict`, as it also refuses a cell that already holds the brush's own lesson.
 * Nothing here changes the rows it is given.
 */
import { isKnownTime, LEAST_OVERLAP, teacherOf, timeToMinutes } from '@/schedule/rules'

import { timeRange, type ResolveSlotTime, type ScheduleRow, type SlotTime } from './slots'

export type Place = { day: string; slot: number; kelasId: string }
type Brush = { mapelId: string; guruId: string; guruName?: string }

/** The lessons of a period, and the bells that they follow. */
export type Week = { rows: ScheduleRow[]; resolveSlotTime: ResolveSlotTime }

export type SlotConflict =
  | { type: 'CLASS'; message: string }
  | {
      type: 'TEACHER'
      message: string
      guruName: string
      kelasName: string
      mapelName: string
      ruanganName: string
      waktu: string
    }

export type ClashResolutionState = {
  day: string
  slotIndex: number
  waktu: string
  guruName: string
  targetKelasName: string
  targetKelasId: string
  mapelName: string
  conflictKelasName: string
  ruanganName: string
  mapelId: string
  guruId: string
}

/**
 * Measures the shared minutes as the earlier end minus the later start. A lesson of 07:10–07:55
 * beside a slot that starts at 07:45 shares 10 minutes, which is enough, while one that ends at
 * 07:54 isn't. Nothing in common gives a negative number, and one unknown time means no overlap.
 */
function overlaps({ jam_mulai, jam_selesai }: ScheduleRow, { start, end }: Partial<SlotTime> = {}) {
  if (![jam_mulai, jam_selesai, start, end].every(isKnownTime)) return false
  const until = Math.min(timeToMinutes(jam_selesai), timeToMinutes(end))
  return until - Math.max(timeToMinutes(jam_mulai), timeToMinutes(start)) >= LEAST_OVERLAP
}

/** What other classes are taught at the time of this place. */
function lessonsBeside({ rows, resolveSlotTime }: Week, { day, slot, kelasId }: Place) {
  // The bells are those of the class at this place, as classes may follow different shifts. Hence
  // other lessons are matched by time as well as by slot number, and if no time is found the slot
  // number alone decides.
  const time = resolveSlotTime(kelasId, slot, day)
  return rows.filter(
    (row) => row.hari === day && row.kelas_id !== kelasId && (row.slot_index === slot || overlaps(row, time)),
  )
}

export const lessonsAt = (rows: ScheduleRow[], { day, slot, kelasId }: Place) =>
  rows.filter((row) => row.kelas_id === kelasId && row.hari === day && row.slot_index === slot)

export const isOfBrush = (row: ScheduleRow, brush: Brush) =>
  row.guru_id === brush.guruId && row.mapel_id === brush.mapelId

/**
 * The teacher is checked before the class, so when both clash only the TEACHER conflict is
 * reported. Undefined means that the brush can be applied.
 */
export function findConflict(week: Week, brush: Brush, place: Place): SlotConflict | undefined {
  // Compares whoever actually gives the lesson: a substitute is busy with what he took over, and
  // the teacher who handed it on is not.
  const elsewhere = lessonsBeside(week, place).find((row) => teacherOf(row) === brush.guruId)
  if (elsewhere) {
    const kelas = elsewhere.Kelas?.nama_kelas
    const ruanganName = elsewhere.MasterRuangan?.nama_ruangan ?? ''
    const waktu = `${elsewhere.jam_mulai} - ${elsewhere.jam_selesai}`
    const room = ruanganName && ` (${ruanganName})`
    return {
      type: 'TEACHER',
      message: `Guru ${brush.guruName ?? ''} sudah mengajar di kelas ${kelas || 'lain'}${room} pada jam ${waktu}.`,
      guruName: brush.guruName || 'Guru',
      kelasName: kelas || 'Lain',
      mapelName: elsewhere.Mapel?.nama_mapel ?? '',
      ruanganName,
      waktu,
    }
  }
  // A cell that already holds the same teacher and subject is no conflict, so painting over one's
  // own lesson passes.
  const taken = lessonsAt(week.rows, place).find((row) => !isOfBrush(row, brush))
  if (!taken) return undefined
  const name = taken.Mapel?.nama_mapel || 'lain'
  return { type: 'CLASS', message: `Kelas ini sudah diisi oleh pelajaran ${name}. Tap untuk menimpa.` }
}

/** Who could take the hour: first those who teach the subject somewhere. */
export function freeTeachers<Guru extends { id: string }>(week: Week, teachers: Guru[], place: Place, mapelId: string) {
  const busy = new Set(lessonsBeside(week, place).map(teacherOf))
  // Goes by the assigned teacher, not the substitute, so standing in for a lesson doesn't make
  // someone an expert in its subject.
  const experts = new Set(week.rows.filter((row) => row.mapel_id === mapelId).map((row) => row.guru_id))
  // Filtering first makes a new array, so the sort leaves the caller's list alone. Being stable,
  // it keeps the given order within each of the two groups.
  return teachers
    .filter(({ id }) => !busy.has(id))
    .sort((a, b) => Number(experts.has(b.id)) - Number(experts.has(a.id)))
}

/** The hours of the day that are free for teacher and class alike, so that moving there replaces nothing. */
export const freeSlots = (week: Week, brush: Brush, place: Place, slots: number[]) =>
  slots
    .filter(
      (slot) => !lessonsAt(week.rows, { ...place, slot }).length && !findConflict(week, brush, { ...place, slot }),
    )
    .map((slotIndex) => ({
      slotIndex,
      jamLabel: timeRange(week.resolveSlotTime, place.kelasId, place.day, [slotIndex]),
    }))
