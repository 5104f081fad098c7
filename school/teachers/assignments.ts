/*
 * Serves the teaching assignments: listing, saving, deleting, importing, clearing, and filling
 * them in from the timetable. The resource does the general work and calls back here when a row is
 * shown, saved or removed. An assignment with a unit that has history is never deleted here, so
 * each path that deletes checks the units before it calls `forget`. Hours are stored only where
 * they differ from the curriculum's; otherwise `saved` stores null and they are worked out on
 * reading. The timetable sync and the seed both turn lessons into assignments through `taught`.
 */
import { activeSemester, periodOf } from '../academic/periods.ts'
import { isStillTaught } from '../academic/seating.ts'
import { insiders, staff } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is } from '../engine/body.ts'
import { resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row, Seed } from '../engine/store.ts'
import { assignmentsAt, assignmentSheet } from './assignmentSheet.ts'
import { hoursOf, loads, plannedHours } from './load.ts'
import { hasHistory, policyOf, saveUnits, sharing, unitsOf, withHistory } from './units.ts'

const path = 'kurikulum/guru-mapel'
const units = 'kurikulum/unit-pengajaran'
const timetable = 'kurikulum/jadwal-kbm'
const right = 'academic.teaching'
/** Whoever registers a teacher says what he teaches. */
const registrars = ['academic.teachers.create', 'academic.teachers.update', 'academic.teachers.manage']

/** The names of what somebody teaches this semester, also in part: assignments of earlier ones are kept. */
export function subjectsNow(records: Pick<Records, 'get' | 'find'>, guru_id: string) {
  // Without an active semester this is null, which then matches the assignments that have no
  // semester.
  const semester_id = activeSemester(records)?.id ?? null
  // A unit is looked up by its own teacher, who need not be the one the assignment names. Inactive
  // units, and units whose assignment is gone, give an empty list and so fall out. The semester is
  // that of the assignment and is compared below.
  const shared = records
    .find(units, { guru_id })
    .flatMap(({ is_active, guru_mapel_id }) => (is_active ? records.get(path, guru_mapel_id) : undefined) ?? [])
  const taught = [
    ...records.find(path, { guru_id, semester_id }),
    ...shared.filter((row) => (row.semester_id ?? null) === semester_id),
  ]
  // Whoever holds an assignment and also teaches one of its units meets the subject twice; the set
  // leaves one name.
  const names = taught.map(({ mapel_id }) => text(records.get('academic/mapel', mapel_id)?.nama_mapel))
  return [...new Set(names)].filter(Boolean)
}

const periodFields = { tahun_pelajaran_id: is.id, semester_id: is.id }

/** Clears a period. What has been taught stays, and the answer says how many that are. */
function clear(call: CallWith<typeof periodFields>) {
  const { records, body } = call
  const { tahun_pelajaran_id, semester_id } = body
  if (!tahun_pelajaran_id && !semester_id) throw new Refusal(422, 'Pilih tahun pelajaran terlebih dahulu.')
  // The semester wins when both are given; the year alone takes in all its semesters.
  const rows = records.find(path, semester_id ? { semester_id } : { tahun_pelajaran_id })
  // One unit with history is enough to keep the whole assignment, its other units included. Of 40
  // assignments with 3 such, 37 are deleted and the answer says that 3 were kept.
  const kept = rows.filter(({ id }) => unitsOf(records, id).some((unit) => hasHistory(records, unit.id)))
  for (const row of rows) if (!kept.includes(row)) forget(call, row)
  const deleted = rows.length - kept.length
  const rest = kept.length ? ` ${kept.length} penugasan dipertahankan karena memiliki riwayat.` : ''
  call.announce('guru_mapel_update', {})
  return { data: { deleted, kept: kept.length }, message: `${deleted} penugasan dihapus.${rest}` }
}

/** What was assigned to a class, major or teacher that is deleted. Units that have been taught stay, and with them theirs. */
export function dropAssignments(
  call: Call,
  match: { kelas_id: string } | { jurusan_id: string } | { guru_id: string },
) {
  const { records } = call
  // The match names no semester, so assignments of earlier ones go as well. Unlike a single
  // deletion, this passes over those with history without refusing.
  for (const row of records.find(path, match)) {
    if (!unitsOf(records, row.id).some(({ id }) => hasHistory(records, id))) forget(call, row)
  }
}

function forget({ records }: Call, { id }: Doc) {
  // Units go first, while their assignment still stands, so that none is left pointing at nothing.
  // Nothing is checked here: callers have to rule out history beforehand.
  for (const unit of unitsOf(records, id)) records.remove(units, unit.id)
  records.remove(path, id)
}

/** An assignment is for one class, for those of one major, or for all. */
const holdsFor = (row: Doc, kelas?: Row<'academic/kelas'>) =>
  row.kelas_id ? row.kelas_id === kelas?.id : !row.jurusan_id || row.jurusan_id === kelas?.jurusan_id

/** Adds what the timetable teaches but nobody is assigned to. */
function syncFromTimetable(call: CallWith<typeof periodFields>) {
  const { records, body } = call
  // A semester that is not given or not found falls back to the active one.
  const semester = records.get('academic/semester', body.semester_id) ?? activeSemester(records)
  const lessons = records.find(timetable, { semester_id: semester?.id ?? null }).filter(isStillTaught(records))
  // A lesson counts as assigned when an assignment of its subject and semester holds for its
  // class, and the teacher is named either there or in one of its units. An assignment for the
  // whole school or the class's major is therefore enough, and a shared subject is not added again
  // for its second teacher.
  const missing = taught(lessons).filter(
    ({ guru_id, mapel_id, kelas_id }) =>
      !records
        .find(path, { mapel_id, semester_id: semester?.id })
        .filter((row) => holdsFor(row, records.get('academic/kelas', kelas_id)))
        .some((row) => [row, ...unitsOf(records, row.id)].some((one) => one.guru_id === guru_id)),
  )
  // The id from `taught` names no semester, so the same teacher, subject and class would overwrite
  // an earlier semester's assignment. A fresh id prevents that.
  for (const row of missing) records.put(path, { ...row, id: crypto.randomUUID() })
  call.announce('guru_mapel_update', {})
  return { data: { created: missing.length }, message: `${missing.length} penugasan ditambahkan dari jadwal.` }
}

/** One assignment for each teacher, subject and class of these lessons. */
function taught(lessons: Doc[]): Doc[] {
  const rows = new Map<string, Doc>()
  for (const { guru_id, mapel_id, kelas_id, semester_id, tahun_pelajaran_id } of lessons) {
    // Three lessons of guru-010 in MTK for x-akl-1 become one row, `guru-010-MTK-x-akl-1`, with a
    // `total_jam` of 3. The period is not part of this key and is taken from the last lesson, so
    // the lessons should be of one semester.
    const id = [guru_id, mapel_id, kelas_id].map(text).join('-')
    const total_jam = Number(rows.get(id)?.total_jam ?? 0) + 1
    const period = { semester_id, tahun_pelajaran_id }
    rows.set(id, { id, guru_id, mapel_id, kelas_id, jurusan_id: null, ...period, teaching_mode: 'SINGLE', total_jam })
  }
  return [...rows.values()]
}

export const assignments: Family = {
  actions: [
    ...resource(path, {
      search: ['id'],
      all: true,
      filters: {
        guru_id: 'id',
        mapel_id: 'id',
        kelas_id: 'id',
        jurusan_id: 'id',
        tahun_pelajaran_id: 'id',
        semester_id: 'id',
      },
      preset: (call) => periodOf(call),
      one: { Guru: 'academic/guru', Mapel: 'academic/mapel', Kelas: 'academic/kelas', Jurusan: 'academic/jurusan' },
      // Stored hours may be null, so readers get the worked-out number here, along with the units.
      derive: (row, viewer) => ({
        total_jam: hoursOf(viewer.records, row),
        UnitPengajaran: unitsOf(viewer.records, row.id).map((unit) => withHistory(viewer, unit)),
      }),
      defaults: { teaching_mode: 'SINGLE', kelas_id: null, jurusan_id: null },
      required: { guru_id: 'Guru wajib dipilih.', mapel_id: 'Mata pelajaran wajib dipilih.' },
      saved: (call, doc) => {
        const { records, body } = call
        const semester = activeSemester(records)
        const period = { semester_id: semester?.id ?? null, tahun_pelajaran_id: semester?.tahun_pelajaran_id ?? null }
        // The active period only fills in what the document lacks; an assignment of an earlier
        // semester stays there.
        const fields: Doc = { ...period, ...doc }
        // The row's own id is left out, or saving an existing assignment again would clash with
        // itself.
        if (assignmentsAt(records, fields).some(({ id }) => id !== doc.id))
          throw new Refusal(409, 'Guru ini sudah ditugaskan untuk mata pelajaran dan cakupan tersebut.')
        // What the curriculum says goes on following it.
        const isUsual = fields.total_jam === hoursOf(records, { ...fields, total_jam: null })
        // If the curriculum gives 5 and 5 is sent, null is stored and a later change of the
        // curriculum carries over. A 7 is stored as 7 and stays.
        records.put(path, { ...fields, ...(isUsual && { total_jam: null }) })
        // Units come after the row they belong to, and get `fields`, where the hours are still as
        // sent and not yet replaced by null.
        if (body.teaching_mode === 'COLLABORATION') saveUnits(call, fields, body.units ?? [])
      },
      removed: (call, doc) => {
        // A single deletion is refused outright, where clearing would keep the row and report it.
        if (unitsOf(call.records, doc.id).some(({ id }) => hasHistory(call.records, id))) {
          throw new Refusal(409, 'Penugasan ini memiliki riwayat sesi atau jadwal dan tidak dapat dihapus.')
        }
        forget(call, doc)
      },
      sheet: assignmentSheet,
      actions: [
        action({
          method: 'post',
          path: `${path}/sync-from-jadwal`,
          who: `${right}.manage`,
          body: periodFields,
          run: syncFromTimetable,
        }),
        action({ method: 'post', path: `${path}/clear`, who: `${right}.manage`, body: periodFields, run: clear }),
        {
          method: 'get',
          path: `${path}/:id/units`,
          who: staff,
          run: (call) => {
            const { records, id } = call
            // Goes through `show` to get the derived hours and units. The planned hours are sent
            // beside them, since the assignment's own may differ.
            const guru_mapel = show(call, path, found(records.get(path, id)))
            return {
              data: {
                guru_mapel,
                units: guru_mapel.UnitPengajaran,
                struktur_jp_per_minggu: plannedHours(records, guru_mapel),
                policy: { kurikulum_lock_mid_semester_split: policyOf(records).kurikulum_lock_mid_semester_split },
              },
            }
          },
        },
      ],
      fields: {
        ...periodFields,
        ...sharing,
        guru_id: is.id,
        mapel_id: is.id,
        kelas_id: is.id,
        jurusan_id: is.id,
        total_jam: is.number,
      },
      passing: ['units'],
      read: insiders,
      write: right,
      create: [`${right}.manage`, ...registrars],
      delete: [`${right}.manage`, ...registrars],
    }),
    { method: 'get', path: 'kurikulum/struktur/beban-guru', who: staff, run: (call) => ({ data: loads(call) }) },
  ],
  seeds: { cakrawala: { [path]: seedAssignments } },
}

/** What the timetable teaches now, and what was taught in the semester before. */
function seedAssignments(school: Parameters<Seed>[0]): Doc[] {
  const now = taught(school.find(timetable))
  const semester = activeSemester(school)
  // The last listed semester that starts before the active one. Dates written year first compare
  // correctly as text.
  const before = school
    .find('academic/semester')
    .filter(({ tanggal_mulai }) => text(tanggal_mulai) < text(semester?.tanggal_mulai))
    .at(-1)
  // Taken by reference, so the map below changes exactly this row. It gets a fixed id in place of
  // the joined one, while its copy in the earlier semester remains with a single teacher.
  const shared = now.find(({ mapel_id, kelas_id }) => mapel_id === 'K-PPLG' && kelas_id === 'xi-pplg-1')
  return [
    ...now.map((row) => (row === shared ? { ...row, id: 'tugas-kolaborasi', teaching_mode: 'COLLABORATION' } : row)),
    ...(before ? now : []).map((row) => ({
      ...row,
      id: `lalu-${row.id}`,
      semester_id: before!.id,
      tahun_pelajaran_id: before!.tahun_pelajaran_id,
    })),
  ]
}
