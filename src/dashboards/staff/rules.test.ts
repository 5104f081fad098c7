/*
 * Checks the rules behind the staff home: reminders, the lesson at hand, tabs, badges, tasks and
 * quick links. Most tests build their input with small helpers, call a rule directly and compare
 * plain values, so nothing is rendered. Raw lessons go through `normalizeKbmSession` first, so the
 * rules see the shape they work on. Times are minutes since midnight, as in 420 for 07:00. Two
 * tests touch global state, the stored time zone and the system clock.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { normalizeKbmSession, type RawKbmSession } from '@/attendance/lesson/rules'
import { roleFlagsOf } from '@/core/roles'
import type { SessionUser } from '@/core/session'
import { unwrittenJournals, type ActionTask } from '@/dashboards/rules'

import { roleBadgesOf } from './badges'
import type { StaffFacts } from './facts'
import { furtherLinks, getQuickLinkWeight, groupLinks, type QuickLink, workspaceLinks } from './quickLinks'
import { focusOf, getKbmReminderState, impactOf, minutesNow, untilNextTurn } from './rules'
import { homeTabOf, openedTab, tabsOf } from './tabs'
import { filterTasks, groupTasks, urgentFirst } from './TeacherActionHubWidget'
import { isDue } from './useKbmSessionAlerts'

/**
 * The given fields are spread last, so they win over the default lesson, which runs from minute
 * 420 to minute 510.
 */
const lesson = (raw: Partial<RawKbmSession> = {}) =>
  normalizeKbmSession({ id: 'a', jam_mulai: '07:00', jam_selesai: '08:30', ...raw })

// The tolerance still belongs to START: at 430 the lesson is 10 minutes late, which is not more
// than 10, and at 431 it is 11. With a tolerance of 0, a single minute is enough for LATE.
test.each([
  [419, 10, 'PREPARE'],
  [420, 10, 'START'],
  [430, 10, 'START'],
  [431, 10, 'LATE'],
  [421, 0, 'LATE'],
])('at minute %i, with a tolerance of %i, a lesson at 07:00 is %s', (now, tolerance, phase) => {
  expect(getKbmReminderState(lesson(), now, tolerance).phase).toBe(phase)
})

test("a reminder's hour carries the school's zone", () => {
  localStorage.setItem('active_timezone', 'Asia/Jayapura')
  // Runs even when the expectation fails. A zone left behind would turn the WIB that the next test
  // expects into WIT.
  onTestFinished(() => localStorage.removeItem('active_timezone'))
  expect(getKbmReminderState(lesson(), 420).title).toBe('🔔 Jam KBM Masuk (07:00 WIT)')
})

test('a reminder names the lesson', () => {
  const schedule = lesson({ kelas_nama: 'X RPL 1', mapel_nama: 'Fisika' })
  // 440 - 420 is 20 minutes, past the tolerance of 15, so the phase is LATE and the tolerance
  // itself stands in the text as `(15m)`.
  expect(getKbmReminderState(schedule, 440, 15)).toMatchObject({
    title: '⚠️ Peringatan KBM (07:00 WIB)',
    body: 'X RPL 1 • Fisika : Melewati toleransi waktu (15m)! Segera buka sesi agar tidak dialihkan ke Guru Inval.',
    isLate: true,
  })
})

// Most rows keep minute 431, eleven past the start, so that the changed field alone decides. The
// others probe the edges: 404 is 16 minutes early, one more than `OPENS_BEFORE`, and 511 is one
// past the end. A missing end does not silence the reminder, but a missing start does.
test.each([
  ['nobody opened it', {}, 431, true],
  ['the teacher is marked absent', { guru_status: 'ALPA' }, 431, true],
  ['a substitute has not come yet', { guru_status: 'SAKIT', teacherStatus: 'BELUM_TAP' }, 431, true],
  ['the teacher is there', { guru_status: 'TERLAMBAT' }, 431, false],
  ['it has its photo', { foto_kegiatan: 'a.jpg' }, 431, false],
  ['it is closed', { status: 'SELESAI' }, 431, false],
  ['it is too early', {}, 404, false],
  ['it is over', {}, 511, false],
  ['nobody knows when it begins', { jam_mulai: null }, 431, false],
  ['its end is unknown', { jam_selesai: null }, 510, true],
  ['it is a ceremony', { is_guru_kegiatan_selfie_card: true }, 431, false],
])('whether a lesson calls its teacher: %s', (_, raw, now, due) => {
  expect(isDue(lesson(raw), now)).toBe(due)
})

test.each([
  [['over', 'late', 'next'], 'next'],
  [['over', 'next', 'live'], 'live'],
  [['waiting', 'next'], 'waiting'],
  [['over'], undefined],
] as const)('of the lessons %o, the one at hand is %s', (ids, expected) => {
  // `focusOf` searches three times, so the kind of lesson outranks its place in the list: `live`
  // wins although `next` stands before it. An overdue lesson drops out of the first and third
  // search, but the second accepts `waiting`, as it asks just for a lesson that can be opened and
  // is not finished.
  const states = {
    over: { isFinished: true },
    late: { isLive: true, isOverdue: true },
    live: { isLive: true },
    /** Late, but it can still be opened. */
    waiting: { isReadyToOpen: true, isOverdue: true },
    next: { isUpcoming: true },
  }
  expect(focusOf(ids.map((id) => lesson({ id, ...states[id] })))?.id).toBe(expected)
})

test('the day is read again when a lesson turns, and a day without students has no rate', () => {
  const opened = lesson({ waktu_mulai: '2026-12-26T07:00:00+07:00', waktu_selesai: '2026-12-26T08:30:00+07:00' })
  // The first lesson also has full timestamps, the second just its hours from the timetable. Both
  // must lead to the same waits.
  for (const item of [opened, lesson()]) {
    const at = (time: string) => untilNextTurn([item], Date.parse(`2026-12-26T${time}:00+07:00`))
    // The turns are at minutes 405, 420 and 510: opening, start and end. From 06:40 it is 5
    // minutes to the first, 300,000 ms, plus the second that `untilNextTurn` adds to land behind
    // the turn. At 08:31 no turn is left, hence undefined.
    expect([at('06:40'), at('06:50'), at('07:10'), at('08:31')]).toEqual([301_000, 601_000, 4_801_000, undefined])
  }
  // No students at all: the rate is 0, where a plain division would give NaN.
  expect(impactOf([lesson()]).attendanceRate).toBe(0)
  // Latecomers count as present: 20 + 3 of 30 is 76.7, rounded to 77. Without them it would be 67.
  expect(impactOf([lesson({ summary: { HADIR: 20, TERLAMBAT: 3, total: 30 } })]).attendanceRate).toBe(77)
})

/**
 * The names of the flags are taken from `roleFlagsOf` itself, so a flag added there starts as
 * false here, too. `staff` lays the facts of a test over these.
 */
const none = Object.fromEntries(Object.keys(roleFlagsOf(null, () => false)).map((flag) => [flag, false]))

/** Somebody with these facts, and these rights. */
const staff = (facts: Partial<StaffFacts> = {}, ...rights: string[]) =>
  ({ ...none, can: (code: string) => rights.includes(code), waliKelasNama: '', ...facts }) as unknown as StaffFacts

const teacher = { isTeacherAccount: true, teaches: true }
const labels = (is: StaffFacts) => tabsOf(is).map(({ label }) => label)

// The expected order is that of the rules in `tabs.ts`. Some flags are there to be overruled: the
// principal's `isKoperasi` brings no cooperative desk, and `isKurikulum` brings a head of
// programme no curriculum desk.
test.each([
  ['a teacher', staff(teacher), ['Beranda Guru', 'Koperasi Saya', 'Profil Guru']],
  [
    'a teacher at the gate',
    staff({ ...teacher, hasGerbangDuty: true }),
    ['Beranda Guru', 'Input Manual', 'Koperasi Saya', 'Pos Satpam & Gerbang', 'Profil Guru'],
  ],
  [
    'the gate staff',
    staff({ isPureGerbangStaff: true, hasGerbangDuty: true, isGerbang: true }),
    ['Scan Gerbang', 'Input Manual', 'Koperasi Saya', 'Pos Keamanan', 'Profil'],
  ],
  [
    'the principal',
    staff({ isKepsek: true, isKurikulum: true, isKoperasi: true }),
    ['Overview Eksekutif', 'Profil Kepala Sekolah'],
  ],
  [
    'a head of programme',
    staff({ ...teacher, isKaprog: true, isKurikulum: true }),
    ['Beranda Guru', 'Dashboard Jurusan', 'Koperasi Saya', 'Profil Guru'],
  ],
])('the tabs of %s', (_, is, expected) => {
  expect(labels(is)).toEqual(expected)
})

test('an administrator reaches every division', () => {
  const all = labels(staff({ isAdmin: true }))
  expect(all.slice(0, 2)).toEqual(['Dashboard Admin', 'Dashboard Kepala Sekolah'])
  expect(all).toEqual(expect.arrayContaining(['Dashboard Kaprog', 'Dashboard Dhuha', 'Dashboard TU', 'Profil Akun']))
  expect(all).not.toContain('Beranda Staf')
})

test('an administrator finds his lessons and his exam duties', () => {
  // All three are administrators. They differ in whether they teach and whether they have an
  // `activeGuruId`, which an exam duty needs.
  const [teaches, clerk, nobody] = [{ ...teacher, activeGuruId: 'g' }, { activeGuruId: 'g' }, {}].map((facts) =>
    staff({ isAdmin: true, ...facts }),
  )
  const opens = (is = nobody!, section?: string) => !!openedTab('ringkasan', tabsOf(is), is, section)
  expect([teaches, clerk, nobody].map((is) => labels(is!).includes('Presensi KBM'))).toEqual([true, false, false])
  // The home is not among an administrator's tabs, so `admits` decides, and it asks for `teaches`.
  // The clerk fails there, but gets in once the link names a section, because he has an
  // `activeGuruId`.
  expect([opens(teaches), opens(clerk), opens(clerk, 'pengawas_cbt')]).toEqual([true, false, true])
  expect(opens(nobody, 'pengawas_cbt')).toBe(false)
})

// These ids mostly test where a link and the tab list part ways: `bkk` opens for `isHubin` though
// no such tab is offered. `constructor` is a name that plain objects inherit, so a lookup without
// `Object.hasOwn` would take it for a known screen.
test.each([
  ...['kbm', 'action_hub', 'rekap_mapel', 'jadwal', 'presensi-kelas', 'koperasi-saya'].map(
    (tab) => [tab, staff({ isKepsek: true }), true] as const,
  ),
  ['bkk', staff({ isHubin: true }), true] as const,
  ['satpam', staff({ isPureGerbangStaff: true }), true] as const,
  ['kurikulum', staff({ isKaprog: true, isKurikulum: true }), false] as const,
  ['kurikulum', staff({}, 'curriculum.manage'), true] as const,
  ['admin', staff(teacher), false] as const,
  ['constructor', staff(teacher), false] as const,
])('a link to the tab %s', (id, is, isOpen) => {
  expect(!!openedTab(id, tabsOf(is), is)).toBe(isOpen)
})

test('who may not open a tab goes home, or to his first one', () => {
  const tabs = tabsOf(staff(teacher))
  // The second call gets a list without the home tab and so falls back to the first that is left.
  expect([homeTabOf(tabs, 'ringkasan')?.id, homeTabOf(tabs.slice(1), 'ringkasan')?.id]).toEqual([
    'ringkasan',
    'koperasi-saya',
  ])
})

test.each([
  [staff({ isWaliKelas: true, waliKelasNama: 'X RPL 1' }), ['Wali Kelas X RPL 1']],
  [staff({ isFasilitatorP5: true, fasilitatorP5Count: 2 }), ['Fasilitator P5 (2 Projek)']],
  [staff({ isKoperasi: true, isKoperasiFinance: true }), ['Bendahara Koperasi']],
  [staff({ isKoperasi: true }), ['Pengelola Koperasi']],
  [staff({ isTU: true, isTUKeuangan: true }), ['TU Keuangan & SPP']],
  [staff({ isTuStaff: true }), ['Tenaga Kependidikan']],
  [staff({ positionLabel: 'Guru Tahfidz' }), ['Guru Tahfidz']],
])('what somebody is called', (is, expected) => {
  expect(roleBadgesOf(is).map(({ label }) => label)).toEqual(expected)
})

/**
 * Without an order the task has no role group, which puts it under `Tugas Lainnya` when grouped.
 */
const task = (id: string, urgency: ActionTask['urgency'], order?: number): ActionTask => ({
  id,
  title: id,
  urgency,
  roleGroup: order ? { key: `${order}`, label: `Peran ${order}`, order } : undefined,
  sourceModule: { module: 'RAPOR' },
  action: { type: 'NAVIGATE', target: '/' },
})

test('tasks by urgency, and by the role in which they fall', () => {
  const tasks = [task('a', 'INFO'), task('b', 'TODAY', 3), task('c', 'CRITICAL', 1), task('d', 'UPCOMING', 3)]
  // The filter for `UPCOMING` takes in `INFO` as well.
  expect(filterTasks(tasks, 'UPCOMING').map(({ id }) => id)).toEqual(['a', 'd'])
  expect(groupTasks(tasks).map(({ label, items }) => [label, items.length])).toEqual([
    ['Peran 1', 1],
    ['Peran 3', 2],
    ['Tugas Lainnya', 1],
  ])
  expect(urgentFirst(tasks).map(({ urgency }) => urgency)).toEqual(['CRITICAL', 'TODAY', 'UPCOMING', 'INFO'])
})

test('an unwritten journal counts as one, also among older ones that stand together', () => {
  // The first journal has no `count` and stands for one, the second bundles 26: 27 in all. The
  // task added below belongs to another module and must not be counted.
  const journals = [{}, { count: 26 }].map((rest) => ({
    ...task('', 'INFO'),
    sourceModule: { module: 'JURNAL' },
    ...rest,
  }))
  const summary = { total: 3, critical: 0, today: 0, upcoming: 0 }
  expect(unwrittenJournals({ summary, actions: [...journals, task('', 'TODAY')] })).toBe(27)
})

test('a homeroom teacher finds his own class among the links', () => {
  const menu = (...paths: string[]) => [
    {
      label: 'Presensi',
      hubId: 'ABSENSI',
      items: paths.map((path) => ({ id: path, name: 'Halaman', path })),
    },
  ]
  const links = (...paths: string[]) =>
    workspaceLinks(menu(...paths), { id: 'a', role: { name: 'GURU' } }, 'WALIKELAS_WORKSPACE').map(
      ({ title, path }) => `${title} ${path}`,
    )
  // The menu grants no page under `/attendance/ops`, so `workspaceLinks` puts its own entry in
  // front, ahead of the sorted pages.
  expect(links('/attendance/rekap')).toEqual(['Belum Hadir /attendance/ops?tab=manual', 'Halaman /attendance/rekap'])
  // Here the page is granted, so it is renamed and not added again. It matches no weight and gets
  // 99, behind the violations with 25.
  expect(links('/attendance/ops', '/kesiswaan/pelanggaran')).toEqual([
    'Pelanggaran Rombel /kesiswaan/pelanggaran?context=walikelas',
    'Belum Hadir /attendance/ops?tab=manual',
  ])
  // The path fits nothing, so the title decides, whatever its case.
  expect(getQuickLinkWeight({ title: 'Rekap Absensi Rombel', path: '/lain' })).toBe(15)
})

test("a post's own pages lead, and no page stands twice", () => {
  // The group is part of the path, so the two `Input Nilai` links have different paths and are
  // recognised as one by title alone. `Rapor` then has no link left and vanishes as a heading.
  const link = (title: string, group?: string) => ({ id: title, title, path: `/${group}/${title}`, group }) as QuickLink
  const division = [link('Kelas', 'Akademik'), link('Input Nilai', 'Rapor'), link('Jadwal', 'Kurikulum')]
  const groups = groupLinks([link('Input Nilai')], division, 'KURIKULUM_WORKSPACE')
  expect(groups.map(([name, links]) => `${name}: ${links.map(({ title }) => title).join()}`)).toEqual([
    'Kurikulum: Jadwal',
    'Sehari-hari: Input Nilai',
    'Akademik: Kelas',
  ])
})

test('whoever has two posts finds the pages of both, and those of no post last', () => {
  const group = (label: string, path: string) => ({ label, hubId: '', items: [{ name: path, path }] })
  const menu = [group('Pesan', '/messages'), group('Ujian CBT', '/cbt/jadwal'), group('Rapor', '/rapor/cetak')]
  const who: SessionUser = {
    id: '1',
    role: { name: 'GURU' },
    position_codes: ['WALIKELAS'],
    capabilities: ['cbt.exam.manage'],
  }
  // The tiles of the homeroom workspace already show `/rapor/cetak`, so it is left out.
  // `/messages` comes first in the menu, yet last here, as it belongs to no post.
  const further = furtherLinks(menu, who, workspaceLinks(menu, who, 'WALIKELAS_WORKSPACE'))
  expect(further.map(([name, links]) => `${name}: ${links.map(({ path }) => path).join()}`)).toEqual([
    'Ujian CBT: /cbt/jadwal',
    'Menu Anda: /messages',
  ])
})

test("a lesson's hour has come by the school's clock, whatever zone the device is set to", () => {
  vi.setSystemTime('2026-11-10T07:05:30+07:00')
  // The same instant is 00:05 on the device's clock and 07:05 at school: 7 * 60 + 5 is 425, with
  // the 30 seconds dropped.
  expect([new Date().getHours(), minutesNow()]).toEqual([0, 425])
})
