import { attended } from '../academic/classes.ts'
import { activeSemester } from '../academic/periods.ts'
import { general } from '../academic/subjects.ts'
import { text } from '../engine/action.ts'
import type { Row, Seed } from '../engine/store.ts'
import { scatter } from './names.ts'

type School = Parameters<Seed>[0]
type Lesson = { kelas: string; mapel: string; guru: string; length: number }

const days = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT'] as const
const lengthOf = (day: number) => (days[day] === 'JUMAT' ? 6 : 10)

const everyHour = days.flatMap((_, day) => Array.from({ length: lengthOf(day) }, (_, n) => ({ day, slot: n + 1 })))

/** Who of the demo accounts teaches what; the others share the rest. */
const demo: Record<string, string[]> = {
  MTK: ['guru-guru'],
  BIN: ['guru-walikelas'],
  BIG: ['guru-kurikulum'],
  PAI: ['guru-piket'],
  PJOK: ['guru-kesiswaan'],
  PPLG: ['guru-kaprog', 'guru-pembimbing'],
  TPM: ['guru-hubin'],
  TITL: ['guru-sarpras'],
}

/** The first demo teacher has lessons early, in the middle and late on every day, and one more. */
const spread = [
  ...days.flatMap((name, day) => (name === 'JUMAT' ? [1, 3, 5] : [1, 5, 9]).map((slot) => ({ day, slot }))),
  { day: 0, slot: 3 },
]

/** A week of lessons for all classes, in which nobody is in two places at once. */
export function planWeek(school: School): Row<'kurikulum/jadwal-kbm'>[] {
  const lessons = lessonsOf(school)
  const busy = new Set<string>()
  const placed: { lesson: Lesson; day: number; slot: number }[] = []
  const keys = ({ kelas, guru }: Lesson, day: number, slot: number) => [
    `${kelas} ${day} ${slot}`,
    `${guru} ${day} ${slot}`,
  ]
  const fits = (lesson: Lesson, day: number, slot: number) =>
    slot + lesson.length - 1 <= lengthOf(day) &&
    Array.from({ length: lesson.length }, (_, n) => keys(lesson, day, slot + n)).every((hour) =>
      hour.every((key) => !busy.has(key)),
    )
  function place(lesson: Lesson, day: number, slot: number) {
    for (let n = 0; n < lesson.length; n++) keys(lesson, day, slot + n).forEach((key) => busy.add(key))
    placed.push({ lesson, day, slot })
  }

  const first = lessons.filter(({ guru }) => guru === 'guru-guru')
  // Each class has him twice; every other lesson lies half a week later.
  spread.forEach(({ day, slot }, n) => {
    const lesson = first[(n % 8) * 2 + Math.floor(n / 8)]
    if (lesson) place(lesson, day, slot)
  })
  const begun = new Set(placed.map(({ lesson }) => lesson))
  const open = new Map<string, Lesson[]>()
  for (const lesson of lessons) {
    if (!begun.has(lesson)) open.set(lesson.kelas, [...(open.get(lesson.kelas) ?? []), lesson])
  }
  for (let day = 0; day < days.length; day++) {
    for (let slot = 1; slot <= lengthOf(day); slot++) {
      for (const left of open.values()) {
        const next = left.findIndex((lesson) => fits(lesson, day, slot))
        if (next >= 0) place(left.splice(next, 1)[0]!, day, slot)
      }
    }
  }

  // What found no room in one piece fills the gaps, hour by hour.
  for (const { length, ...lesson } of [...open.values()].flat()) {
    for (let n = 0; n < length; n++) {
      const hour = { ...lesson, length: 1 }
      const free = everyHour.find(({ day, slot }) => fits(hour, day, slot))
      if (free) place(hour, free.day, free.slot)
    }
  }

  const semester = activeSemester(school)
  return placed.flatMap(({ lesson: { kelas, mapel, guru, length }, day, slot }) =>
    Array.from({ length }, (_, n) => ({
      id: `jadwal-${kelas}-${day + 1}-${slot + n}`,
      kelas_id: kelas,
      mapel_id: mapel,
      guru_id: guru,
      hari: days[day]!,
      slot_index: slot + n,
      jenis_kegiatan: 'KBM',
      // The first half of a subject that two teachers share.
      unit_pengajaran_id: mapel === 'K-PPLG' && kelas === 'xi-pplg-1' && slot + n <= 4 ? 'unit-1' : null,
      guru_pelaksana_id: null,
      is_locked: false,
      semester_id: semester?.id ?? null,
      tahun_pelajaran_id: semester?.tahun_pelajaran_id ?? null,
    })),
  )
}

/** What every class needs in a week, the longest lessons first, each with the teacher who has least to do. */
function lessonsOf(school: School): Lesson[] {
  const teachers = school
    .find('academic/guru', { jenis_ptk: 'PENDIDIK' })
    .map(({ id }) => id)
    .filter((id) => /\d$/.test(id))
  const pools = new Map<string, string[]>()
  const load = new Map<string, number>()
  const classes = attended(school)
  const needs = classes.flatMap(({ id, tingkat, jurusan_id }) => {
    const major = text(jurusan_id)
    const common = general.map(([code, , tenth, later]) => [code, code, tingkat === 10 ? tenth : later] as const)
    const own = tingkat === 10 ? ([`D-${major}`, major, 10] as const) : ([`K-${major}`, major, 16] as const)
    return [...common, own].filter(([, , hours]) => hours).map(([mapel, pool, hours]) => ({ id, mapel, pool, hours }))
  })
  for (const pool of new Set(needs.map((need) => need.pool))) {
    const hours = needs.filter((need) => need.pool === pool).reduce((sum, need) => sum + need.hours, 0)
    const known = demo[pool] ?? []
    pools.set(pool, [...known, ...teachers.splice(0, Math.max(1, Math.ceil(hours / 22) - known.length))])
  }
  return needs
    .flatMap(({ id, mapel, pool, hours }) => {
      const most = (guru: string) => (guru === 'guru-guru' ? 32 : 40)
      const free = pools.get(pool)!.filter((guru) => (load.get(guru) ?? 0) + hours <= most(guru))
      const guru = (free.length ? free : pools.get(pool)!).reduce((a, b) =>
        b !== 'guru-guru' && (a === 'guru-guru' || (load.get(a) ?? 0) <= (load.get(b) ?? 0)) ? a : b,
      )
      load.set(guru, (load.get(guru) ?? 0) + hours)
      return split(hours).map((length) => ({ kelas: id, mapel, guru, length }))
    })
    .sort(
      (a, b) =>
        b.length - a.length || scatter(a.kelas.length + a.mapel.length) - scatter(b.kelas.length + b.mapel.length),
    )
}

/** 16 lessons are four times four, 5 are three and two, 4 are twice two. */
function split(hours: number): number[] {
  if (hours <= 3) return [hours]
  if (hours === 4) return [2, 2]
  const length = hours > 9 ? 4 : 3
  return [length, ...split(hours - length)]
}
