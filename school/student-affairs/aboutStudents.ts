// What violations, achievements and counselling records have in common: each is about one student, on one day.
import { z } from 'zod'

import { MOST_POINTS } from '../../src/student-affairs/rules.ts'
import { classOn, semesterOn } from '../academic/seating.ts'
import { hasHappened } from '../attendance/passages.ts'
import { group, holdersOf, where, type Viewer, type Who } from '../engine/access.ts'
import { Refusal, text, type Action, type Call } from '../engine/action.ts'
import { embedded, listOf } from '../engine/resource.ts'
import type { Doc, Kind, Match, Records } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>
type Test = (row: Doc, wanted: string, records: Records) => boolean
type Dated = { siswa_id: string; tanggal: string }

/** Teachers who stand in the duty roster, or hold the post. */
export const dutyStaff = [
  holdersOf('PIKET'),
  group(({ user }) => !!(user.guru_profile as Doc | undefined)?.is_piket_guru),
]

export const principal = holdersOf('KEPALA_SEKOLAH')

/** The class in which a student sits, or sat on the day of a record. */
export function classOf(records: Reader, siswa_id: unknown, date?: string) {
  const siswa = records.get('academic/siswa', siswa_id)
  return date ? classOn(records, siswa, date.slice(0, 10)) : records.get('academic/kelas', siswa?.kelas_id)
}

/** Records about a student show him in the class of their day. They are found by today's, as points go on. */
export function studentThen(viewer: Viewer, { siswa_id, tanggal }: Dated) {
  const siswa = viewer.records.get('academic/siswa', siswa_id)
  const kelas_id = classOf(viewer.records, siswa_id, tanggal)?.id ?? null
  return siswa ? embedded(viewer, 'academic/siswa', { ...siswa, kelas_id }) : null
}

/** Whoever has left belongs to the major in which he was on the day of the record. */
const majorOf = (records: Reader, siswa_id: unknown, date: string) =>
  (classOf(records, siswa_id) ?? classOf(records, siswa_id, date))?.jurusan_id

/** Heads of programme, for the students of their major. */
export const ownMajorStudents = where(holdersOf('KAPROG'), ({ siswa_id, tanggal }, { records, user }) =>
  [user.unit_ids].flat().includes(majorOf(records, siswa_id, text(tanggal))),
)

export function checkStudent({ records }: Pick<Call, 'records'>, { siswa_id }: { siswa_id?: unknown }) {
  if (!records.get('academic/siswa', siswa_id)) throw new Refusal(422, 'Siswa tidak ditemukan.')
}

export const pointsField = z.number().min(0).max(MOST_POINTS).optional()

export const sumOfPoints = (rows: readonly { poin: number }[]) => rows.reduce((sum, { poin }) => sum + poin, 0)

/** What has been noted so far: the seeds know the whole morning's late arrivals from its beginning. */
export const violationsOf = (records: Pick<Records, 'find'>, match?: Match<'kesiswaan/pelanggaran'>) =>
  records.find('kesiswaan/pelanggaran', match).filter(hasHappened)

export const pointsOf = (records: Reader, siswa_id: string) => ({
  poin_pelanggaran: sumOfPoints(violationsOf(records, { siswa_id })),
  poin_prestasi: sumOfPoints(records.find('kesiswaan/prestasi', { siswa_id })),
})

/** The filters of such a list. `cari` looks into the student's name and number, and into the fields named. */
export function studentFilters(dateField: string, ...searched: string[]) {
  const dayOf = (row: Doc) => text(row[dateField]).slice(0, 10)
  return {
    kelas_id: (row, id, records) => classOf(records, row.siswa_id)?.id === id,
    jurusan_id: (row, id, records) => majorOf(records, row.siswa_id, dayOf(row)) === id,
    startDate: (row, day) => dayOf(row) >= day,
    endDate: (row, day) => dayOf(row) <= day,
    tahun_pelajaran_id: (row, id, records) => semesterOn(records, dayOf(row))?.tahun_pelajaran_id === id,
    semester_id: (row, id, records) => semesterOn(records, dayOf(row))?.id === id,
    cari: (row, wanted, records) => {
      const siswa = records.get('academic/siswa', row.siswa_id)
      const values = [siswa?.nama_siswa, siswa?.nis, ...searched.map((field) => row[field])]
      return values.some((value) => text(value).toLowerCase().includes(wanted.trim().toLowerCase()))
    },
  } satisfies Record<string, Test>
}

/** The rows that the user may read and the query's filters let pass, for sums. */
export const narrowed = <Row extends Doc>(call: Call, rows: Row[], filters: Record<string, Test>) =>
  call
    .onlyAllowed(rows)
    .filter((row) =>
      Object.entries(filters).every(([name, test]) => !call.query[name] || test(row, call.query[name], call.records)),
    )

/** Their list, which stands in `data.list`. */
export const studentList = (path: Kind, who: Who): Action => ({
  method: 'get',
  path,
  who,
  run: (call) => {
    const { search = '', ...query } = call.query
    const { data: list, pagination } = listOf({ ...call, query: { ...query, cari: search } }, path, call.records)
    return { data: { list, pagination } }
  },
})
