/*
 * Runs the planning rules on a small school: three classes of grade 10, their default rooms and
 * three exam days, built once and shared by the tests. The generate helper turns a matrix and a
 * list of papers into sessions, whose papers, classes or settings are compared. Other tests feed
 * such sessions back in, to rebuild the timetable or to find who lacks a paper, sits in an old
 * room or has a proctor twice. Shared data is copied before it is altered, so the order of the
 * tests doesn't matter.
 */
import { expect, test } from 'vitest'

import { buildCbtSessionName } from '@/exams/exam-kinds/rules'
import type { BankSoal, JadwalUjian } from '@/exams/rules'

import * as plan from './rules'

const classes = ['TO', 'TOI', 'AKL'].map((kode) => ({
  id: kode,
  nama_kelas: `X ${kode} 1`,
  tingkat: 10,
  Jurusan: { kode, kode_jurusan: kode },
}))
/**
 * The default rows come out as AKL, TO, TOI in R.01 to R.03, not in the order of the list above;
 * the expected arrays below follow the rooms.
 */
const rooms = plan.buildDefaultRoomMappings(classes)
const days = plan.buildDefaultExamDays('2026-11-28', 3)
/**
 * An empty jurusan makes a paper for all majors. The grade is written X here and 10 in the matrix
 * keys, so matching the two is tested along the way.
 */
const bank = (id: string, jumlah_soal: number, jurusan = '', mapel_id = 'mtk') =>
  ({ id, judul: 'Matematika', mapel_id, tingkat: 'X', jumlah_soal, jurusan }) as BankSoal
const generate = (
  bankList: BankSoal[],
  matrix: plan.ScheduleMatrix,
  generationMode = 'per_rombel_ruang',
  examDays = days,
) =>
  plan.generateJadwalPayloads({
    eventPrefix: 'PAS',
    days: examDays,
    matrix,
    bankList,
    roomMappings: rooms,
    generationMode,
  }) as JadwalUjian[]

test('classes change rooms, and rooms stay; Sundays are left out', () => {
  // TOI sat in R.03 and AKL in R.01: the two swap, and the room codes stay in their order.
  const swapped = plan.assignClassToRoomSlot(rooms, 'R.01', 'TOI', classes)
  expect(swapped.map((row) => `${row.slot_ruang} ${row.kode_jurusan}`)).toEqual(['R.01 TOI', 'R.02 TO', 'R.03 AKL'])
  // The first row can't go up, and toBe asks for the very same array, not an equal copy.
  expect(plan.moveRoomMapping(rooms, 0, 'UP')).toBe(rooms)
  // 2026-11-28 is a Saturday, so the second of the three days skips the 29th and falls on Monday.
  expect(days.map((day) => `${day.nama_hari} ${day.tanggal}`)).toEqual([
    'Sabtu 2026-11-28',
    'Senin 2026-11-30',
    'Selasa 2026-12-01',
  ])
})

test("a class gets its own major's bank, else one for all, before any other major's", () => {
  const banks = [bank('toi', 50, 'TOI'), bank('umum', 10)]
  // The key 1_1_10 is day 1, slot 1, grade 10. TOI has its own paper; AKL and TO have none and
  // fall back to the one for all, not to TOI's.
  expect(generate(banks, { '1_1_10': 'mtk' }).map((one) => `${one.nama_sesi} ${one.bank_soal_id}`)).toEqual([
    'PSAS - Matematika (X AKL 1 - R.01) umum',
    'PSAS - Matematika (X TO 1 - R.02) umum',
    'PSAS - Matematika (TOI) (X TOI 1 - R.03) toi',
  ])
  // Grouped, the classes that share a paper share a session: AKL and TO sit umum together, TOI
  // sits apart.
  expect(generate(banks, { '1_1_10': 'mtk' }, 'grouped').map((one) => one.target_kelas_ids)).toEqual([
    ['AKL', 'TO'],
    ['TOI'],
  ])
})

test("a major sits the first of its papers, and the others the largest of everybody's", () => {
  const banks = [bank('kecil', 5), bank('satu', 5, 'TO'), bank('dua', 9, 'TO'), bank('besar', 9)]
  // TO takes satu, the first of its own, though dua has 9 questions. AKL and TOI have no paper of
  // their own and get besar with 9 instead of kecil with 5.
  expect(generate(banks, { '1_1_10': 'mtk' }).map((one) => one.bank_soal_id)).toEqual(['besar', 'satu', 'besar'])
})

test("a class that was given a colleague's paper is told once its own teacher has written one", () => {
  const [ani, budi] = ['ani', 'budi'].map((guru_id) => ({ ...bank(guru_id, 4), guru_id }))
  const matrix = { '1_1_10': 'mtk' }
  // These sessions stem from a time when only ani's paper existed, so the three classes all have
  // hers.
  const published = generate([ani!], matrix).map((jadwal) => ({ ...jadwal, BankSoal: ani! }))
  const now = { days, matrix, bankList: [ani!, budi!], roomMappings: rooms }
  const rawGuruMapel = [{ kelas_id: 'TO', mapel_id: 'mtk', guru_id: 'budi' }]
  const lacking = (sessions: JadwalUjian[]) => plan.classesNotCalled(sessions, { ...now, rawGuruMapel })
  // Only TO is taught by budi, whose paper is in the list by now; the other classes have no
  // teacher on record and aren't named.
  expect(lacking(published)).toEqual(['X TO 1'])
  // Once the sessions run, nobody is named any more.
  expect(lacking(published.map((jadwal) => ({ ...jadwal, status: 'ACTIVE' })))).toEqual([])
})

test('a session of a slot whose name was emptied still tells its slot', () => {
  // The name is a blank, not an empty string, so a plain test for truth would take it for a name.
  const unnamed = days.map((day) => ({ ...day, sessions: day.sessions.map((slot) => ({ ...slot, nama_sesi: ' ' })) }))
  const [session] = generate([bank('umum', 10)], { '1_2_10': 'mtk' }, 'per_tingkat', unnamed)
  expect(session?.setting_keamanan.nama_sesi_waktu).toBe('Sesi 2')
})

test.each([
  ['own', { status: 'DRAFT' as const }],
  ['shared', { status: 'PUBLISHED' as const, is_shared: true, kode_bank: 'CBT-2026-4711' }],
])("a teacher's %s daily test is not published in place of the exam's paper", (_, facts) => {
  // By its major alone harian would win for AKL, as toi does for TOI further up. The facts of each
  // case must rule it out, so AKL gets umum like the others.
  const banks = [{ ...bank('harian', 5, 'AKL'), ...facts }, bank('umum', 10)]
  expect(generate(banks, { '1_1_10': 'mtk' }).map((one) => one.bank_soal_id)).toEqual(['umum', 'umum', 'umum'])
})

test('a class sits the paper that names it, shuffled as its author has chosen', () => {
  const named = (id: string, kelas: string) => ({ ...bank(id, 5), target_kelas_ids: [kelas] })
  const banks = [{ ...named('satu', 'AKL'), acak_opsi: false }, named('dua', 'TO'), bank('umum', 10)]
  // A paper that says nothing about acak_opsi is shuffled; only an explicit false turns it off.
  // TOI is named by no paper and gets the one for all.
  expect(
    generate(banks, { '1_1_10': 'mtk' }).map((one) => [one.bank_soal_id, one.setting_keamanan.shuffle_options]),
  ).toEqual([
    ['satu', false],
    ['dua', true],
    ['umum', true],
  ])
})

test("last year's classes on a paper take none from the teacher who has them now", () => {
  const pairs = { AKL: 'citra', TO: 'ani', TOI: 'budi' }
  const papers = Object.entries(pairs).map(([kelas, guru_id]) => {
    return { ...bank(guru_id, 5), guru_id, target_kelas_ids: [kelas] }
  })
  // TOI has no row here, so nothing but the paper's own list speaks for it.
  const rawGuruMapel = [
    { kelas_id: 'AKL', mapel_id: 'mtk', guru_id: 'budi' },
    { kelas_id: 'TO', mapel_id: 'mtk', guru_id: 'citra' },
  ]
  const published = plan.generateJadwalPayloads({
    eventPrefix: 'PAS',
    days,
    matrix: { '1_1_10': 'mtk' },
    bankList: papers,
    rawGuruMapel,
    roomMappings: rooms,
    generationMode: 'per_rombel_ruang',
  })
  // AKL gets budi's paper although that names TOI, and TO gets citra's although that names AKL:
  // the teacher of now outweighs the list. TOI, without a teacher on record, keeps the paper that
  // names it.
  expect(published.map((one) => one.bank_soal_id)).toEqual(['budi', 'citra', 'budi'])
})

test.each([
  ['the same teacher', {}],
  ['a colleague, shared', { guru_id: 'budi', Kontributor: [{ guru_id: 'ani' }] }],
])('an empty paper gives way to one with questions of %s', (_, facts) => {
  const empty = { ...bank('kosong', 0), guru_id: 'ani' }
  // In the second case the filled paper belongs to budi, and ani is tied to it only as a
  // contributor.
  const bankList = [empty, { ...bank('terisi', 4), guru_id: 'ani', ...facts }]
  const published = plan.generateJadwalPayloads({
    eventPrefix: 'PAS',
    days,
    matrix: { '1_1_10': 'mtk' },
    bankList,
    rawGuruMapel: classes.map(({ id }) => ({ kelas_id: id, mapel_id: 'mtk', guru_id: 'ani' })),
    roomMappings: rooms,
    generationMode: 'per_rombel_ruang',
  })
  expect(published.map((one) => one.bank_soal_id)).toEqual(['terisi', 'terisi', 'terisi'])
})

test('once the first of two packages with one subject has begun, the second is still published in another way', () => {
  const banks = [1, 2].map((n) => bank(`paket-${n}`, 5, 'TO'))
  // Both papers have the same subject and major and differ by id alone, so a match by subject
  // would mistake the begun first package for the second.
  const slotOf = (n: number) => plan.encodeMultiJurusanSlot({ title: `Paket ${n}`, assignments: { TO: `paket-${n}` } })
  const matrix = { '1_1_10': slotOf(1), '2_1_10': slotOf(2) }
  const [first, second] = generate(banks, matrix)
  const published = [
    { ...first!, status: 'ACTIVE' as const, BankSoal: banks[0]! },
    { ...second!, BankSoal: banks[1]! },
  ]
  const options = { eventPrefix: 'PAS', days, matrix, bankList: banks, roomMappings: rooms, published }
  const again = plan.generateJadwalPayloads({ ...options, generationMode: 'per_tingkat' })
  expect(again.map((one) => one.bank_soal_id)).toContain('paket-2')
})

test('a package that was planned before its papers is sat with them, and names who still has none', () => {
  // A placeholder holds the subject and major of a paper that doesn't exist yet, and is resolved
  // when sessions are generated.
  const planned = (kode: string) => [kode, plan.placeholderOf('dasar', kode)]
  const assignments = Object.fromEntries(['AKL', 'TO'].map(planned))
  const matrix = { '1_1_10': plan.encodeMultiJurusanSlot({ title: 'DDPK Kejuruan', assignments }) }
  const options = { eventPrefix: 'PAS', days, matrix, roomMappings: rooms, generationMode: 'per_rombel_ruang' }
  const bankList = [bank('toi', 10, 'TOI', 'dasar'), bank('akl', 10, 'AKL', 'dasar')]
  // AKL's paper has been written since, TO's has not. TOI has a paper but no part in the package,
  // so it is neither called nor named as lacking.
  expect(plan.generateJadwalPayloads({ ...options, bankList }).map((one) => one.target_kelas_ids)).toEqual([['AKL']])
  expect(plan.classesWithoutPaper({ ...options, bankList })).toEqual(['X TO 1'])
})

test('published sessions give their timetable back, in whatever order they come', () => {
  const banks = [bank('umum', 10), bank('a', 5, 'AKL', 'akl'), bank('t', 5, 'TO', 'to')]
  const matrix = {
    '1_1_10': plan.encodeMultiJurusanSlot({ title: 'DDPK Kejuruan', assignments: { AKL: 'a', TO: 't' } }),
    '2_2_10': 'mtk',
  }
  // Sorting by falling start puts day 2 first, so the rebuilding can't lean on the order of
  // arrival to number days and slots.
  const latestFirst = generate(banks, matrix).sort((a, b) => b.tanggal_mulai.localeCompare(a.tanggal_mulai))
  expect(plan.rebuildMatrixFromJadwal(latestFirst, [], banks, rooms).matrix).toEqual(matrix)
})

test.each(['per_rombel_ruang', 'grouped'])(
  'who is sent to another room or door than was published is told of (%s)',
  (mode) => {
    const sessions = generate([bank('umum', 10)], { '1_1_10': 'mtk' }, mode)
    const countAfter = (change: object) =>
      plan.sessionsInOldRooms(sessions, [{ ...rooms[0]!, ...change }, ...rooms.slice(1)]).length
    // Only the first room is altered: no change gives 0, a new code or a new door name gives 1
    // each.
    expect([{}, { slot_ruang: 'R.09' }, { nama_ruang: 'Aula' }].map(countAfter)).toEqual([0, 1, 1])
  },
)

test('classes that were put together in one hall need no publishing again', () => {
  const [first, second] = generate([bank('umum', 10)], { '1_1_10': 'mtk' }, 'per_rombel_ruang')
  // The first session now calls two classes while keeping its one room, which differs from the
  // second class's own row.
  const target_kelas_ids = [first!, second!].flatMap((one) => one.target_kelas_ids)
  expect(plan.sessionsInOldRooms([{ ...first!, target_kelas_ids }], rooms)).toEqual([])
})

test.each([
  ['VII A', 7],
  ['9B', 9],
  ['XI TKJ 1', 11],
  ['IPA 1', 10],
  ['VIII - A', 8],
  ['XII TBSM (Honda)', 12],
])('%s is told by its session, in grade %s, also with a paper for all', (namaKelas, tingkat) => {
  const nama_sesi = buildCbtSessionName({ mapelName: 'PJOK', targetJurusan: 'TKJ', namaKelas, slotRuang: 'R.01' })
  const jadwal = { nama_sesi, setting_keamanan: {}, BankSoal: { tingkat: 'SEMUA' } } as JadwalUjian
  // With empty settings and a paper for SEMUA, everything must be read from the session's name.
  // IPA 1 tells no grade and falls to 10; a dash or brackets inside the class name must not cut it
  // short.
  expect(plan.parseSessionRoomInfo(jadwal)).toEqual({ rombel: namaKelas, roomCode: 'R.01', tingkat })
})

test('sessions that only touch do not clash', () => {
  const session = (id: string, from: string, to: string) =>
    ({
      id,
      tanggal_mulai: `2026-11-30T${from}Z`,
      tanggal_selesai: `2026-11-30T${to}Z`,
      setting_keamanan: { pengawas_1_id: 'g' },
    }) as JadwalUjian
  const touching = [session('a', '07:30', '09:00'), session('b', '09:00', '10:30')]
  // Both have the proctor g, and one ends at 09:00 as the other begins, which counts as no
  // overlap.
  expect(plan.buildPengawasPhaseScore({ effectiveJadwalList: touching }).badgeLabel).toBe('100% Aman')
  // The new session from 10:00 meets b until 10:30, while a was over at 09:00.
  expect([...plan.findProctorConflicts(touching, [session('c', '10:00', '11:00')])]).toEqual(['b'])
})
