/*
 * Keeps the records of students' violations: who may read, enter and change them, which figures
 * are drawn from them, and which examples a seeded school starts with. Requests run through
 * resource, whose hooks fill in the student, the recorder and the date, and check each row on
 * saving. The analytics narrow the rows by the same filters as the list. The seeds take their
 * dates from the attendance history, so that a recorded lateness matches a day on which the
 * student did come late.
 */
import { LATE_ARRIVAL, LATE_FOR_LESSON } from '../../src/student-affairs/rules.ts'
import { lastDayOf, studentsOn } from '../academic/seating.ts'
import { whose } from '../attendance/gateDay.ts'
import { hasHappened } from '../attendance/passages.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { group, own, where } from '../engine/access.ts'
import { forbidden, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Row, Seed } from '../engine/store.ts'
import { isAtWork, internshipsOf } from '../internship/days.ts'
import { lessonsOn } from '../seed/bells.ts'
import { chance, presenceOf } from '../seed/history.ts'
import { pick } from '../seed/names.ts'
import {
  checkStudent,
  classOf,
  dutyStaff,
  narrowed,
  ownMajorStudents,
  pointsField,
  principal,
  studentFilters,
  studentList,
  studentThen,
  sumOfPoints,
  violationsOf,
} from './aboutStudents.ts'

const path = 'kesiswaan/pelanggaran'
type Violation = Row<typeof path>

/** Those who meet the late students in the morning see and close their records, and no others. */
const morningShift = where([...dutyStaff, 'affairs.permits.verify'], (row) =>
  [LATE_ARRIVAL, LATE_FOR_LESSON].some((late) => late.jenis_pelanggaran === row.jenis_pelanggaran),
)

/**
 * May see the records by office or by their tie to the students, and are also the ones who may
 * open the analytics. The morning shift, recorders and students themselves are readers only.
 */
const overseers = [
  'affairs.violations.view.list',
  'kesiswaan.view',
  'bpbk.view',
  principal,
  ownMajorStudents,
  own.homeroomStudents(),
]
/**
 * hasHappened applies on top of every right in the list, so no reader gets a row that fails it.
 */
const readers = where([...overseers, morningShift, own.user('petugas_id'), own.student()], hasHappened)
/**
 * Only these may delete a record or change its student, points or date.
 */
const keepers = ['kesiswaan.manage', 'bpbk.manage']
/** Every teacher notes who comes late to his lesson, unless the school has taken that right back. */
const recorders = [
  'affairs.violations.report',
  ...keepers,
  ...dutyStaff,
  group(({ user }) => user.role.name === 'TENDIK'),
]
const filters = studentFilters('tanggal', 'jenis_pelanggaran', 'keterangan')

function analytics(call: Call) {
  const { records } = call
  const rows = narrowed(call, violationsOf(records), filters)
  const figures = (some: Violation[]) => ({ jumlah: some.length, poin: sumOfPoints(some) })
  const points = new Map<unknown, number>()
  for (const { siswa_id, poin, tanggal } of rows) {
    // The class is the one the student was in on the day of the violation, so his points stay
    // behind when he moves. Points without a known class gather under undefined, which no class in
    // the ranking looks up.
    const kelas = classOf(records, siswa_id, tanggal)?.id
    points.set(kelas, (points.get(kelas) ?? 0) + poin)
  }
  // The classes are judged by who sat in them on this day, which follows the semester in the
  // query.
  const end = lastDayOf(records, records.get('academic/semester', call.query.semester_id))
  // A class whose records are hidden from the reader would look spotless.
  const isKnown = (kelas_id: string) =>
    call.onlyAllowed(studentsOn(records, kelas_id, end).map(({ id }) => ({ siswa_id: id }))).length > 0
  const [year, month] = today().split('-').map(Number) as [number, number]
  // The twelve months end with the current one. Date.UTC counts months from 0 and carries negative
  // ones into the year before: in March 2025, n = 0 gives month -9, which is April 2024, and n =
  // 11 gives month 2, which is March.
  const months = Array.from({ length: 12 }, (_, n) =>
    new Date(Date.UTC(year, month - 12 + n)).toISOString().slice(0, 7),
  )
  // The ranking lists the ten classes with the fewest points, and a class without any records
  // counts as 0. The totals and the monthly trend cover only rows that passed the query's filters,
  // so months outside the chosen period show zero.
  return {
    data: {
      total_kasus: rows.length,
      total_poin: sumOfPoints(rows),
      rombel_disiplin: records
        .find('academic/kelas')
        .filter(({ id }) => isKnown(id))
        .map(({ id, nama_kelas }) => ({ nama_kelas, points: points.get(id) ?? 0 }))
        .sort((a, b) => a.points - b.points)
        .slice(0, 10),
      tren_bulanan: months.map((bulan) => ({ bulan, ...figures(rows.filter((row) => row.tanggal.startsWith(bulan))) })),
      per_jenis: [...new Set(rows.map((row) => row.jenis_pelanggaran))]
        .map((name) => ({ jenis_pelanggaran: name, ...figures(rows.filter((row) => row.jenis_pelanggaran === name)) }))
        .sort((a, b) => b.jumlah - a.jumlah),
    },
  }
}

export const violations: Family = {
  actions: resource(path, {
    search: ['jenis_pelanggaran'],
    filters: { siswa_id: 'id', status: 'text', jenis_pelanggaran: 'text', ...filters },
    one: { Siswa: 'academic/siswa' },
    // The type is looked up by its name, as the record holds no id of it. If no type bears that
    // name, the record is still shown, with null in its place.
    derive: (row, viewer) => ({
      Siswa: studentThen(viewer, row),
      JenisPelanggaran:
        viewer.records.find('kesiswaan/jenis-pelanggaran', { nama_pelanggaran: row.jenis_pelanggaran })[0] ?? null,
    }),
    latest: 'tanggal',
    required: { jenis_pelanggaran: 'Jenis pelanggaran wajib dipilih.' },
    defaults: { status: 'BARU', poin: 0 },
    fields: {
      ...texts('jenis_pelanggaran', 'keterangan'),
      status: is.oneOf('BARU', 'PERLU_PEMBINAAN', 'DITINDAK', 'SELESAI'),
      siswa_id: is.id,
      poin: pointsField,
      tanggal: is.date,
    },
    // The recorder is whoever is signed in, not somebody named in the body. Without a date the
    // record is for today.
    stamp: ({ records, user, body }) => ({
      // Terminals name the student by the code that they have read.
      siswa_id: whose(records, text(body.siswa_id)).siswa?.id,
      petugas_id: user.id,
      tanggal: (body.tanggal ?? today()).slice(0, 10),
    }),
    // The morning shift may update a record, but only to handle it, for example to set its status
    // or remark. Changing whom it concerns, its points or its day takes a keeper. A new record has
    // no former state and skips this test.
    saved: (call, row, before) => {
      checkStudent(call, row)
      const isRewritten = before && (['siswa_id', 'poin', 'tanggal'] as const).some((key) => row[key] !== before[key])
      if (isRewritten && !call.can(...keepers)) throw forbidden()
    },
    actions: [studentList(path, readers), { method: 'get', path: `${path}/analytics`, who: overseers, run: analytics }],
    read: readers,
    create: recorders,
    update: [...keepers, morningShift],
    write: keepers,
  }),
  seeds: { cakrawala: { [path]: seedViolations } },
}

/** The last day before a date on which somebody was at school, or came late. */
function lastDayAt(isExpected: (date: string) => boolean, siswa_id: string, before: string, status?: 'TERLAMBAT') {
  // The given date itself is tried first, then up to 59 days before it. The list runs backwards,
  // so the first match is the latest day; if none fits, the result is undefined.
  const dates = Array.from({ length: 60 }, (_, n) => addDays(before, -n)).filter(isExpected)
  return dates.find((date) => {
    const day = presenceOf(siswa_id, date)
    return status ? day.status === status : day.at
  })
}

/** Most students have none, some a few, and one class well over 200. This morning's late arrivals wait for coaching. */
function seedViolations(school: Parameters<Seed>[0]): Violation[] {
  const types = school.find('kesiswaan/jenis-pelanggaran')
  const day = today()
  const isSchoolDay = schoolDays(school)
  // Whoever looks in the night finds some of them at once.
  const isMoved = lessonsOn(day, isSchoolDay(day)).moved !== 0
  return school.find('academic/siswa', { status: 'AKTIF' }).flatMap(({ id: siswa_id, kelas_id, user_id }) => {
    const mark = chance(siswa_id, 'pelanggaran')
    const usual = mark < 15 ? 5 : mark < 60 ? 3 : mark < 220 ? 1 : 0
    // A mark of 37 gives 3 records in most classes, but 4 + 37 % 7 = 6 in xi-tkro-1, where nobody
    // has fewer than 4 drawn. The student with the login "siswa" gets 2, unless he is in that
    // class.
    const count = kelas_id === 'xi-tkro-1' ? 4 + (mark % 7) : user_id === 'siswa' ? 2 : usual
    const placements = internshipsOf(school, siswa_id)
    // Days spent at an internship do not count, as the student was not at school to break a rule.
    const isExpected = (date: string) => isSchoolDay(date) && !isAtWork(placements, date)
    const past = Array.from({ length: count }, (_, n): Violation | undefined => {
      const luck = chance(siswa_id, String(n))
      // A luck of 100 hands pick the number 2, one of 945 the number 7: the last three numbers
      // come up only from 940 on.
      const type = pick(types, luck < 940 ? luck % 7 : 7 + (luck % 3))
      // Classes that begin with "x-" reach back 150 days at most, the others 330. lastDayAt may
      // then settle on a somewhat earlier day.
      const about = addDays(day, -1 - (chance(String(n), siswa_id) % (text(kelas_id).startsWith('x-') ? 150 : 330)))
      const isForLateness = type.nama_pelanggaran === LATE_ARRIVAL.jenis_pelanggaran
      const tanggal = lastDayAt(isExpected, siswa_id, about, isForLateness ? 'TERLAMBAT' : undefined)
      // Without a fitting day the record is dropped, so a student can end up with fewer than his
      // count.
      if (!tanggal) return undefined
      return {
        id: `pelanggaran-${siswa_id}-${n + 1}`,
        siswa_id,
        jenis_pelanggaran: type.nama_pelanggaran,
        poin: type.poin,
        keterangan: pick(['Ditemukan saat pemeriksaan pagi.', 'Dilaporkan guru mata pelajaran.', ''], luck),
        tanggal,
        status: tanggal > addDays(day, -14) ? 'BARU' : pick(['SELESAI', 'SELESAI', 'DITINDAK'] as const, luck),
        petugas_id: 'kesiswaan',
      }
    }).filter((row) => !!row)
    const tap = school.get('attendance/gerbang', `tap-${siswa_id}-${day}`)
    // Today's record exists only where the gate has a late tap for the student, so the two agree.
    if (tap?.status !== 'TERLAMBAT') return past
    const id = `terlambat-${siswa_id}-${day}`
    return [
      ...past,
      { id, siswa_id, ...LATE_ARRIVAL, tanggal: day, waktu: isMoved ? null : tap.waktu, petugas_id: 'gerbang' },
    ]
  })
}
