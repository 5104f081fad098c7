// The statistics of an activity: sums of one row for each student and meeting.
import { groupsOf } from '../../src/core/groups.ts'
import type { TarunaRankingEntry } from '../../src/student-affairs/programmes/attendance.ts'
import { lastDayOf, semesterOn, studentsOn } from '../academic/seating.ts'
import { text, type Call } from '../engine/action.ts'
import { addDays, today, toMinutes, weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import {
  classesAt,
  classesOf,
  companionsOf,
  isOfKind,
  isThere,
  kindOf,
  pastMeetings,
  runningOn,
  schedulesOf,
  studentsOf,
  type Meeting,
} from './meetings.ts'

/**
 * Rounds to one decimal: 66.666 becomes 66.7.
 */
const tenths = (value: number) => Math.round(value * 10) / 10

/**
 * Two present out of three give 66.7. An empty list gives 0, where the division would give NaN.
 */
export function shareOf(people: { status: string }[]) {
  const hadir = people.filter(isThere).length
  return { total: people.length, hadir, persen: people.length ? tenths((100 * hadir) / people.length) : 0 }
}

/**
 * Joins each student's status with the meeting, the class and the major, so that the sums below
 * can group by any of them without another look into the store. The same student has as many rows
 * as he had meetings, and the class is the one under which he was listed for that meeting.
 */
const rowsOf = (records: Records, meeting: Meeting) =>
  classesAt(records, meeting).flatMap((kelas) =>
    studentsOf(records, meeting, kelas.id).map((row) => ({
      ...row,
      meeting,
      kelas,
      jurusan: records.get('academic/jurusan', kelas.jurusan_id),
    })),
  )

type Attendance = ReturnType<typeof rowsOf>[number]

/** Sums the rows up by a key, in the order in which the keys first occur. */
function groups<Row, Sum>(rows: Row[], key: (row: Row) => unknown, sum: (first: Row, all: Row[]) => Sum) {
  // The first row supplies the labels of a group and all its rows supply the numbers. A student
  // whose rows name different classes is therefore labelled with that of his first row.
  return groupsOf(rows, key).map(([, all]) => sum(all[0], all))
}

/**
 * Takes several statuses because some columns join two of them, such as 'ALPA' with 'BELUM_TAP'.
 */
const count = (rows: Attendance[], ...statuses: string[]) =>
  rows.filter(({ status }) => statuses.includes(status)).length

/**
 * Turns all rows of one student into his line in the ranking. The score starts from the percentage
 * of attendance and loses 1 for each late arrival and 2 for each absence: 85 percent with two late
 * arrivals and one absence gives 85 - 2 - 2 = 81. It does not fall below 0.
 */
function cadetOf({ siswa, kelas, jurusan }: Attendance, rows: Attendance[]) {
  const { total, hadir, persen } = shareOf(rows)
  // Minutes late run from the start of the meeting: a tap at 07:05 for one that began at 06:30
  // adds 35.
  const late = rows.filter(({ status }) => status === 'TERLAMBAT')
  // Meetings of another kind than the drill itself. A student who had none gets no percentage for
  // them, which differs from 0 percent.
  const rollCalls = rows.filter(({ meeting }) => kindOf(meeting.schedule.nama) !== 'KETARUNAAN')
  // Whoever did not tap at all counts as absent and loses the same two points.
  const alpa = count(rows, 'ALPA', 'BELUM_TAP')
  return {
    siswa_id: siswa.id,
    nama_siswa: siswa.nama_siswa,
    nis: siswa.nis,
    foto: siswa.foto,
    kelas_id: kelas.id,
    nama_kelas: kelas.nama_kelas,
    jurusan_id: jurusan?.id,
    nama_jurusan: jurusan?.nama,
    persen_hadir: persen,
    hadir,
    total_sesi: total,
    persen_apel_pendukung: rollCalls.length ? shareOf(rollCalls).persen : undefined,
    terlambat: late.length,
    // What was entered afterwards has no time.
    total_menit_terlambat: late.reduce(
      (sum, { waktu_tap, meeting }) =>
        waktu_tap ? sum + toMinutes(waktu_tap.slice(11)) - toMinutes(meeting.from) : sum,
      0,
    ),
    dispensasi: count(rows, 'DISPEN', 'DISPENSASI'),
    sakit: count(rows, 'SAKIT'),
    izin: count(rows, 'IZIN'),
    alpa,
    skor_disiplin: tenths(Math.max(0, persen - late.length - 2 * alpa)),
  } satisfies TarunaRankingEntry
}

type Cadet = ReturnType<typeof cadetOf>

/** Equal scores share a place. */
const ranked = (cadets: Cadet[]) =>
  groups(
    cadets.toSorted((a, b) => b.skor_disiplin - a.skor_disiplin || a.nama_siswa.localeCompare(b.nama_siswa, 'id')),
    ({ skor_disiplin }) => skor_disiplin,
    (_, tied) => tied,
  ).flatMap((tied, place) =>
    tied.map((cadet) => ({ ...cadet, rank: place + 1, is_tied: tied.length > 1, tied_count: tied.length })),
  )

/**
 * Ranks number the distinct scores, not the people: 90, 90 and 80 take the places 1, 1 and 2. The
 * cut therefore looks up the rank of the tenth person and keeps everyone up to it, so a list can
 * be longer than ten. With fewer than ten people nobody is cut.
 */
const TOP = 10

/** The first ten, and whoever shares the place of the last of them. */
const topWithTies = (list: ReturnType<typeof ranked>) =>
  list.filter(({ rank }) => rank <= (list[TOP - 1]?.rank ?? Infinity))

/**
 * Expects one entry per student. Places are worked out anew inside each class and each major, so
 * the same student may be first in his class and fifth in the school.
 */
function ranking(cadets: Cadet[]) {
  const by = (field: 'kelas_id' | 'jurusan_id') =>
    Object.fromEntries(
      groups(
        cadets,
        (cadet) => cadet[field],
        (first, all) => [text(first[field]), topWithTies(ranked(all))] as const,
      ),
    )
  // Kept because the lists are needed twice: whole, and for the best of each group. Among equals
  // at the top, the best is the one whose name sorts first.
  const [top_by_kelas, top_by_jurusan] = [by('kelas_id'), by('jurusan_id')]
  // `top_global` stops at ten people even in the middle of a tie, while `all_tied_global` lets the
  // tie run on.
  return {
    ranking_metadata: {
      total_dinilai: cadets.length,
      kriteria: 'Skor adalah persentase hadir, dikurangi 1 tiap terlambat dan 2 tiap alpa.',
    },
    top_global: ranked(cadets).slice(0, TOP),
    all_tied_global: topWithTies(ranked(cadets)),
    best_per_kelas: Object.values(top_by_kelas).map(([best]) => best),
    best_per_jurusan: Object.values(top_by_jurusan).map(([best]) => best),
    top_by_kelas,
    top_by_jurusan,
  }
}

/**
 * Mixes two bases: the breakdowns by status, agenda, weekday and major count rows, one per student
 * and meeting, whereas the students at risk, the barometer and the ranking count students.
 */
function cadetBreakdowns(rows: Attendance[]) {
  const cadets = groups(rows, ({ siswa }) => siswa.id, cadetOf)
  // The lower bound belongs to the band and the upper does not, so the three bands of the
  // barometer meet without overlap: 75 is in the middle one, 85 in the highest. The percentages
  // are already rounded, so 74.96 counts as 75. Infinity lets 100 in.
  const attending = (from: number, below: number) =>
    cadets.filter(({ persen_hadir }) => from <= persen_hadir && persen_hadir < below)
  return {
    status_breakdown: {
      total: rows.length,
      HADIR: shareOf(rows).hadir,
      SAKIT: count(rows, 'SAKIT'),
      IZIN: count(rows, 'IZIN'),
      ALPA: count(rows, 'ALPA', 'BELUM_TAP'),
      DISPENSASI: count(rows, 'DISPEN', 'DISPENSASI'),
    },
    agenda_breakdown: groups(
      rows,
      ({ meeting }) => meeting.schedule.nama,
      ({ meeting }, all) => ({ nama: meeting.schedule.nama, persen_hadir: shareOf(all).persen }),
    ),
    pola_hari: groups(
      rows,
      ({ meeting }) => weekdayOf(meeting.tanggal),
      ({ meeting }, all) => ({ hari: weekdayOf(meeting.tanggal), avg_persen: shareOf(all).persen }),
    ),
    by_jurusan: groups(
      rows,
      ({ jurusan }) => jurusan?.id,
      ({ jurusan }, all) => ({ jurusan_id: jurusan?.id, nama_jurusan: jurusan?.nama, ...shareOf(all) }),
    ),
    at_risk_students: attending(0, 75).sort((a, b) => a.persen_hadir - b.persen_hadir),
    barometer_sertifikasi: {
      layak: attending(85, Infinity).length,
      perlu_pembinaan: attending(75, 85).length,
      belum_layak: attending(0, 75).length,
    },
    taruna_ranking: ranking(cadets),
  }
}

/** Whether a day lies in the school year and the semester with these ids. What is not named does not narrow. */
export function inPeriod(records: Records, yearId?: string, semesterId?: string) {
  // Looked up once, before the test runs over many meetings. An id that finds no record narrows as
  // little as a missing one.
  const year = records.get('academic/tahun-pelajaran', yearId)
  const semester = records.get('academic/semester', semesterId)
  return ({ tanggal }: Meeting) => {
    // A day that lies in no semester fails the test as soon as a year or a semester is named.
    const then = semesterOn(records, tanggal)
    return (!year || then?.tahun_pelajaran_id === year.id) && (!semester || then?.id === semester.id)
  }
}

/**
 * Narrows in steps: from the schedules asked for to their past meetings of the school year, then
 * to the period and the limit. Students and teachers are read last, for the meetings that remain.
 */
export function stats({ records, query }: Call) {
  const { scope_periode: scope, bulan_ym: month = 'latest_30d' } = query
  // A query that names no activity is taken to mean the drill.
  const isCadet = kindOf(query.jenis_kegiatan || 'KETARUNAAN') === 'KETARUNAAN'
  const asked = schedulesOf(records, query, {})
  const isWhole = !isCadet || query.mode_agenda === 'SEMUA_SIKLUS'
  // For the drill, other schedules are set aside unless the whole cycle is asked for. If no drill
  // is left, all the schedules asked for are used instead.
  const drills = isWhole ? [] : asked.filter((one) => isOfKind(one, 'KETARUNAAN'))
  const schedules = drills.length ? drills : asked
  // Numbered before the narrower filters, so a meeting keeps its number in whichever period it is
  // shown. Of forty meetings with a limit of ten, the trend shows numbers 31 to 40.
  const ofYear = pastMeetings(records, schedules)
    .filter(inPeriod(records, query.tahun_pelajaran_id))
    .map((meeting, n) => ({ ...meeting, sesi_ke: n + 1 }))
  // Counted back from the last meeting, not from today, so that holidays do not empty the chart.
  // If the last was on 2026-06-20, this is 2026-05-21, and meetings from the 22nd on are taken.
  const since = addDays(ofYear.at(-1)?.tanggal ?? today(), -30)
  // A limit that is missing or 0 becomes Infinity, and `slice(-Infinity)` keeps the whole list.
  // Meetings with `isEntered` set list no teachers, so their share is 0 of 0.
  const meetings = ofYear
    .filter(inPeriod(records, undefined, scope === '1_semester' ? query.semester_id : undefined))
    .filter(
      ({ tanggal }) => scope !== '1_bulan' || (month === 'latest_30d' ? tanggal > since : tanggal.startsWith(month)),
    )
    .slice(-(Number(query.limit) || Infinity))
    .map((meeting) => ({
      ...meeting,
      students: rowsOf(records, meeting),
      teachers: meeting.isEntered ? [] : companionsOf(records, meeting),
    }))
  // Runs parallel to `meetings`: the trend reads both by the same index, so neither may be
  // filtered or sorted alone.
  const shares = meetings.map(({ students, teachers }) => ({ siswa: shareOf(students), guru: shareOf(teachers) }))
  // The averages of the period are taken over these rows, so a large meeting weighs more than a
  // small one.
  const rows = meetings.flatMap(({ students }) => students)
  const end = lastDayOf(records, records.get('academic/semester', query.semester_id))
  const running = runningOn(schedules, end)
  // A class named by two schedules is counted once. If no schedule runs on the last day, the
  // classes of all of them are taken.
  const classes = [
    ...new Set(
      (running.length ? running : schedules).flatMap((schedule) => classesOf(records, schedule).map(({ id }) => id)),
    ),
  ]
  // Undefined when no meeting remains, and then `latest` is too.
  const last = shares.at(-1)
  return {
    data: {
      trend: shares.map(({ siswa, guru }, n) => ({
        sesi_ke: meetings[n]!.sesi_ke,
        tanggal: meetings[n]!.tanggal,
        hadir_siswa: siswa.hadir,
        total_siswa: siswa.total,
        persen_hadir_siswa: siswa.persen,
        delta_siswa: n ? tenths(siswa.persen - shares[n - 1]!.siswa.persen) : 0,
        persen_hadir_guru: guru.persen,
      })),
      latest: last && {
        total_siswa: last.siswa.total,
        hadir_siswa: last.siswa.hadir,
        persen_hadir_siswa: last.siswa.persen,
        total_pendamping: last.guru.total,
        hadir_pendamping: last.guru.hadir,
        persen_hadir_pendamping: last.guru.persen,
      },
      by_tingkat: groups(
        rows,
        ({ kelas }) => kelas.tingkat,
        ({ kelas }, all) => ({ tingkat: kelas.tingkat, ...shareOf(all) }),
      ),
      by_kelas: groups(
        rows,
        ({ kelas }) => kelas.id,
        ({ kelas }, all) => ({ kelas_id: kelas.id, nama_kelas: kelas.nama_kelas, ...shareOf(all) }),
      ),
      ringkasan_periode: {
        total_sesi: meetings.length,
        avg_persen_siswa: shareOf(rows).persen,
        total_hadir_siswa: shareOf(rows).hadir,
        avg_persen_guru: shareOf(meetings.flatMap(({ teachers }) => teachers)).persen,
      },
      total_siswa_master: classes.flatMap((kelas_id) => studentsOn(records, kelas_id, end)).length,
      available_months: [...new Set(ofYear.map(({ tanggal }) => tanggal.slice(0, 7)))].reverse(),
      ...(isCadet && cadetBreakdowns(rows)),
    },
  }
}
