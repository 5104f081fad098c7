/*
 * Checks the rules behind exam planning on small hand-made data: reading typed times, offering
 * subjects and banks, seating classes in rooms, editing days and slots, and assigning supervisors.
 * Many expectations are joined into a short string or list, so that the order of the result is
 * tested along with its content.
 */
import { expect, test } from 'vitest'

import { cleanBank } from '@/exams/answers'
import { autoPlotPengawas, type AutoPlotOptions } from '@/exams/proctors/autoPlot'
import { withDrafts } from '@/exams/proctors/drafts'
import { MANY_ROOMS, type JadwalUjian } from '@/exams/rules'

import { bankOptionsOf, needsPackage, subjectOptionsOf } from './options'
import { buildDefaultExamDays, buildDefaultRoomMappings, settleTwins, syncRoomMappingsForDesk } from './rules'
import { addDay, readExamTime, removeDay, sessionsOfSlot } from './slotEdits'

/**
 * Builds just the fields these tests need, for one hour from `hour` on; the hour must have two
 * digits to give a valid timestamp. All sessions share one name, so tests can tell them apart only
 * by id, time and settings.
 */
const session = (id: string, hour: number, setting_keamanan: object) =>
  ({
    id,
    nama_sesi: 'PSAS - Matematika (X TKJ 1 - R.01)',
    tanggal_mulai: `2026-11-30T${hour}:00+07:00`,
    tanggal_selesai: `2026-11-30T${hour + 1}:00+07:00`,
    setting_keamanan,
  }) as JadwalUjian

// An impossible time is pulled back to the last minute of the day instead of being refused, and a
// missing hour is read as 7.
test.each([
  ['730', '07:30'],
  ['2460', '23:59'],
  ['7', '07:00'],
  [':15', '07:15'],
])('a typed %s is %s', (typed, time) => {
  expect(readExamTime(typed)).toBe(time)
})

test.each([8, 10, 13])('grade %i is offered its own subjects', (grade) => {
  // All three share the subject name and differ in grade and id, so a match by name alone would
  // return too many.
  const rows = [8, 10, 13].map((tingkat) => ({
    mapel_id: `m${tingkat}`,
    Mapel: { nama_mapel: 'IPA' },
    Kelas: { nama_kelas: 'A', tingkat },
  }))
  expect(subjectOptionsOf(grade, rows, []).map(({ id }) => id)).toEqual([`m${grade}`])
  expect(bankOptionsOf(grade, rows, []).map(({ mapelId }) => mapelId)).toEqual([`m${grade}`])
})

test('a subject of group B is planned by itself where there are no packages', () => {
  const rows = [{ mapel_id: 'seni', Mapel: { nama_mapel: 'Seni Budaya', kelompok_mapel: 'B' }, Kelas: { tingkat: 8 } }]
  // The same row is offered or withheld depending only on the last argument.
  const offered = (hasPackages: boolean) => subjectOptionsOf(8, rows, [], hasPackages).map(({ id }) => id)
  expect([offered(false), offered(true)]).toEqual([['seni'], []])
})

test('what one major learns is no exam of the whole grade, and what all learn is, also in the vocational group', () => {
  const row = (mapel_id: string, jurusan_id: string) => ({
    mapel_id,
    Mapel: { nama_mapel: `Dasar ${mapel_id}` },
    Kelas: { tingkat: 10, jurusan_id },
  })
  // Informatika appears under both majors and is therefore common to the grade, while the other
  // three belong to one major each.
  const rows = [
    row('Akuntansi', 'AKL'),
    row('Kuliner', 'KUL'),
    row('Bahasa Jepang', 'KUL'),
    row('Informatika', 'AKL'),
    row('Informatika', 'KUL'),
  ]
  // Informatika is put in the vocational group like the majors' own subjects, so the group alone
  // cannot decide what is common.
  const banks = rows.map(({ mapel_id, Mapel }) => {
    const kelompok_mapel = `MATA PELAJARAN ${mapel_id === 'Bahasa Jepang' ? 'PILIHAN' : 'KEJURUAN'}`
    return cleanBank({ id: mapel_id, mapel_id, Mapel: { ...Mapel, kelompok_mapel }, tingkat: 'X' })
  })
  const subjects = subjectOptionsOf(10, rows, banks)
  expect(subjects.map(({ id }) => id)).toEqual(['Informatika'])
  // Once all papers are written, the majors' own still wait for their place.
  const needs = (some: typeof banks) => needsPackage(subjects, bankOptionsOf(10, [], some))
  // All banks together include papers of single majors, which need a package. From the fourth on
  // only the two of Informatika remain, which the grade sits together.
  expect([needs(banks), needs(banks.slice(3))]).toEqual([true, false])
})

test('after a class has left, a new one gets a free room', () => {
  const [a, b, c] = ['A', 'B', 'C'].map((id) => ({ id, nama_kelas: id }))
  // A held R.01 and B holds R.02. Numbering by position would give C, now second in the list, the
  // room that B keeps; it gets R.03 instead.
  const rows = syncRoomMappingsForDesk([b!, c!], buildDefaultRoomMappings([a!, b!]))
  expect(rows.map(({ slot_ruang }) => slot_ruang)).toEqual(['R.02', 'R.03'])
})

test('a class that two people have moved stays in one room, and nobody is left without', () => {
  const classes = ['A', 'B', 'C', 'D'].map((id) => ({ id, nama_kelas: id }))
  // One letter for each room in order: `CAAD` seats C in R.01, A in both R.02 and R.03, and D in
  // R.04.
  const seated = (ids: string) =>
    buildDefaultRoomMappings(classes).map((room, n) => ({ ...room, kelas_id: ids[n]!, nama_kelas: ids[n]! }))
  // Here A and C have changed places, there A and B.
  const rows = settleTwins(seated('CAAD'), seated('CBAD'), classes)
  // A keeps R.03, where the second list has it, and B, who had dropped out, gets the room this
  // frees.
  expect(rows.map(({ slot_ruang, nama_kelas }) => slot_ruang + nama_kelas)).toEqual([
    'R.01C',
    'R.02B',
    'R.03A',
    'R.04D',
  ])
})

test('a removed day takes its cells along, and the next one gets a number of its own', () => {
  const days = buildDefaultExamDays('2026-11-30', 3)
  // The first number of a key is the day, so only `2_1_10` goes with the second day.
  const left = removeDay({ days, matrix: { '1_1_10': 'a', '2_1_10': 'b', '3_1_10': 'c' } }, days[1]!)
  expect(left.matrix).toEqual({ '1_1_10': 'a', '3_1_10': 'c' })
  // Days 1 and 3 are left, and counting them would give the new day the number 3 again. It gets 4,
  // so it cannot pick up the cells of another day.
  expect(addDay(left.days, '').map(({ day_index }) => day_index)).toEqual([1, 3, 4])
})

test('a slot finds the sessions of single classes, and not those of a longer number', () => {
  // `Sesi 1` is the beginning of `Sesi 10`, so a comparison by prefix would find both.
  const sessions = [
    session('one', 10, { nama_sesi_waktu: 'Sesi 1' }),
    session('ten', 11, { nama_sesi_waktu: 'Sesi 10' }),
  ]
  const days = buildDefaultExamDays('2026-11-30', 2)
  expect(sessionsOfSlot(sessions, 1, days, days[0])).toEqual([sessions[0]])
  // Both sessions are on the first day, so the same slot of the second day has none.
  expect(sessionsOfSlot(sessions, 1, days, days[1])).toEqual([])
})

// Each letter is the supervisor of one of three successive hours in one room: the same throughout,
// a change after two, or taking turns.
test.each([
  ['STAY_ROOM', 'aaa'],
  ['MAX_N_SESSION_PER_ROOM', 'aab'],
  ['ROLLING_SESSION', 'aba'],
] as const)('%s staffs a room with %s', (roomStrategy, order) => {
  const sessions = [10, 11, 12].map((hour) => session(`s${hour}`, hour, { ruang_ujian: 'R.01' }))
  const staff = ['a', 'b'].map((id) => ({ id, nama_guru: id }))
  const { drafts } = autoPlotPengawas(sessions, {}, staff, {
    roomStrategy,
    candidateScope: 'ALL_STAFF',
    onlyUnassigned: true,
  })
  expect(sessions.map(({ id }) => drafts[id]?.pengawas_1_id).join('')).toBe(order)
})

test('each grade keeps its supervisor for the day, also where all sit in many rooms', () => {
  // The first two run at 10 and the others at 12, with both grades at the same time under the same
  // room value. Only the grade can tell which of them belong together.
  const grades = ['VII', 'VIII', 'VII', 'VIII'].map((tingkat, n) => ({
    ...session(`${n}`, n < 2 ? 10 : 12, { ruang_ujian: MANY_ROOMS }),
    BankSoal: { tingkat } as JadwalUjian['BankSoal'],
  }))
  const staff = ['a', 'b'].map((id) => ({ id, nama_guru: id }))
  const stay = { roomStrategy: 'STAY_ROOM', candidateScope: 'ALL_STAFF', onlyUnassigned: true } as const
  const { drafts } = autoPlotPengawas(grades, {}, staff, stay)
  expect(grades.map(({ id }) => drafts[id]?.pengawas_1_id).join('')).toBe('abab')
})

test('who watches over an exam of another event is not free', () => {
  // Both sessions are at 10, and only the first is up for assignment. The other comes in as the
  // last argument and makes `a` busy at that hour.
  const [own, other] = ['', 'a'].map((pengawas_1_id, n) => session(`${n}`, 10, { ruang_ujian: 'R.01', pengawas_1_id }))
  const staff = ['a', 'b'].map((id) => ({ id, nama_guru: id }))
  const stay = { roomStrategy: 'STAY_ROOM', candidateScope: 'ALL_STAFF', onlyUnassigned: true } as const
  expect(autoPlotPengawas([own!], {}, staff, stay, [own!, other!]).drafts[0]?.pengawas_1_id).toBe('b')
})

test('who was taken off the rest of a day, being ill, does not get it back', () => {
  const sessions = [10, 11, 12].map((hour) => session(`${hour}`, hour, { ruang_ujian: 'R.01', pengawas_1_id: 'a' }))
  // The first session is already running and keeps `a`; the drafts below take `a` off the two that
  // follow.
  sessions[0]!.status = 'ACTIVE'
  const drafts = { 11: { pengawas_1_id: '' }, 12: { pengawas_1_id: '' } }
  // Gives `b` three sessions of their own later that day, against the one left to `a`. So `b` is
  // not chosen below for having less to do.
  const busy = [13, 14, 15].map((hour) => session(`${hour}`, hour, { ruang_ujian: 'R.02', pengawas_1_id: 'b' }))
  // Plays the removal in two ways: as drafts still pending, or already applied to the sessions,
  // with the earlier state passed last to show who had been there. The result joins the
  // supervisors of 11 and 12.
  const plot = (ids: string[], isSaved = false, roomStrategy: AutoPlotOptions['roomStrategy'] = 'STAY_ROOM') => {
    const options = { roomStrategy, candidateScope: 'ALL_STAFF', onlyUnassigned: true } as const
    const staff = ids.map((id) => ({ id, nama_guru: id }))
    const plotted = isSaved
      ? autoPlotPengawas([...withDrafts(sessions, drafts), ...busy], {}, staff, options, [], sessions.slice(1)).drafts
      : autoPlotPengawas([...sessions, ...busy], drafts, staff, options).drafts
    return [11, 12].map((id) => plotted[id]?.pengawas_1_id).join('')
  }
  // `a` is passed over as long as somebody else can take the sessions, and gets them back only
  // when there is nobody else.
  expect([plot(['a', 'b']), plot(['a', 'b'], true), plot(['a'])]).toEqual(['bb', 'bb', 'aa'])
  // Taking turns would otherwise be a reason to bring `a` back for one of the two hours.
  expect(plot(['a', 'b'], false, 'ROLLING_SESSION')).toBe('bb')
})
