// How many lessons a week somebody teaches, and what his posts count for.
import { groupBy } from '../../src/core/groups.ts'
import { periodOf } from '../academic/periods.ts'
import { isHelper } from '../academic/posts.ts'
import { isStillTaught } from '../academic/seating.ts'
import { holderOf, postsIn } from '../access/people.ts'
import { curriculumOf } from '../curriculum/structure.ts'
import { text, type Call } from '../engine/action.ts'
import type { Doc, Records } from '../engine/store.ts'
import { activeTeachers } from './active.ts'
import { unitsOf } from './units.ts'

const path = 'kurikulum/guru-mapel'
const worth: Record<string, number> = { KURIKULUM: 12, KESISWAAN: 12, HUBIN: 12, SARPRAS: 12, KAPROG: 12, WALIKELAS: 2 }

/** The weekly lessons that the curriculum gives to what is assigned, known for a class alone. */
export function plannedHours(records: Records, { kelas_id, mapel_id, tahun_pelajaran_id }: Doc) {
  const kelas = records.get('academic/kelas', kelas_id)
  return (kelas && curriculumOf(records, kelas, mapel_id, tahun_pelajaran_id)?.jp_per_minggu) ?? null
}

/** The weekly lessons of an assignment, unless somebody has given others: the curriculum may be filled in later. */
export const hoursOf = (records: Records, row: Doc) =>
  Number(row.total_jam ?? plannedHours(records, row) ?? records.get('academic/mapel', row.mapel_id)?.jp_per_minggu ?? 2)

/** Whose weekly lessons an assignment is: where teachers share it, each has those of his units. */
function lessonsOf(records: Records, row: Doc) {
  const active = unitsOf(records, row.id).filter((unit) => unit.is_active)
  const isShared = row.teaching_mode === 'COLLABORATION' || active.length > 1
  if (!isShared || !active.length) return [{ guru_id: row.guru_id, jp: hoursOf(records, row) }]
  return active.map((unit) => ({ guru_id: unit.guru_id, jp: Number(unit.jp_alokasi ?? 0) }))
}

/** Every teacher's weekly lessons, with what his posts then count for; also of those who left, until somebody has their lessons. */
export function loads({ records, query }: Pick<Call, 'records' | 'query'>) {
  const period = periodOf({ records, query })
  const year = query.tahun_pelajaran_id || records.get('academic/semester', query.semester_id)?.tahun_pelajaran_id
  const isOpen = isStillTaught(records)
  const lessons = groupBy(
    records
      .find(path, period)
      .filter(isOpen)
      .flatMap((row) => lessonsOf(records, row)),
    ({ guru_id }) => guru_id,
  )
  const here = new Set(activeTeachers(records).map(({ id }) => id))
  return records
    .find('academic/guru')
    .map((guru) => ({ guru, own: lessons.get(guru.id) ?? [] }))
    .filter(({ guru, own }) => here.has(guru.id) || own.length)
    .map(({ guru, own }) => {
      const current_jp = own.reduce((sum, { jp }) => sum + jp, 0)
      const positions = postsIn(records, holderOf(guru), year)
        .filter((post) => !isHelper(post))
        .filter(({ unit }) => isOpen({ ...period, ...unit }))
        .map(({ unit }) => ({ name: unit.nama, ekuivalen_jp: worth[text(unit.kode)] ?? 0 }))
        .filter(({ ekuivalen_jp }) => ekuivalen_jp)
      if (records.find('kurikulum/jadwal-piket', { guru_id: guru.id, ...period }).length)
        positions.push({ name: 'Guru Piket', ekuivalen_jp: 1 })
      const ekuivalen_position_jp = positions.reduce((sum, { ekuivalen_jp }) => sum + ekuivalen_jp, 0)
      return {
        id: guru.id,
        guru_id: guru.id,
        nama_guru: guru.nama_guru,
        nip: guru.nip,
        current_jp,
        ekuivalen_position_jp,
        total_calculated_jp: current_jp + ekuivalen_position_jp,
        total_jp: current_jp,
        max_jp: Number(guru.max_jp ?? 24),
        positions,
      }
    })
}
