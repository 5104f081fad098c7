/*
 * Checks the timetable rules through small invented weeks: conflicts, free slots, bells, the
 * joining of hours, grid lines and the audit. Most tests build their rows with `lesson` and change
 * only the fields that matter to the case. `brush`, `place` and the resolver of the usual bells
 * are shared and not altered, so the tests don't depend on their order.
 */
import { expect, test } from 'vitest'

import { generateJamSlots } from '@/schedule/rules'

import {
  auditJpAllocation,
  classTargets,
  findConflict,
  freeSlots,
  getKelasJpStatus,
  gridLines,
  isSameLesson,
  mergeDelegasiBlocks,
  mergeSlotRuns,
  othersTeaching,
  slotTimeResolver,
  teacherRuns,
  timeRange,
  type ScheduleRow,
} from './rules'

/**
 * By default a Monday hour of teacher g and subject m in class A, without times. The id is made
 * from class and slot, so two rows in one cell need an explicit id to be told apart.
 */
const lesson = (slot_index: number, more: Partial<ScheduleRow> = {}): ScheduleRow => ({
  id: `${more.kelas_id ?? 'A'}${slot_index}`,
  kelas_id: 'A',
  guru_id: 'g',
  mapel_id: 'm',
  hari: 'SENIN',
  slot_index,
  jam_mulai: '',
  jam_selesai: '',
  jenis_kegiatan: 'KBM',
  ...more,
})
const brush = { guruId: 'g', mapelId: 'm' }
const place = { day: 'SENIN', slot: 2, kelasId: 'A' }
/**
 * Without a configuration the resolver uses the usual bells, by which slot 2 starts at 07:45.
 */
const resolveSlotTime = slotTimeResolver(null)

// The rows in slot 7 can clash only through their times, as the place is slot 2. An end at 07:55
// shares ten minutes with it and 07:54 only nine, which fixes the limit from both sides. A start
// of "00:00" counts as unknown, however long the lesson seems.
test.each([
  ['the same slot elsewhere', lesson(2, { kelas_id: 'B' }), 'TEACHER'],
  ['ten minutes of another shift', lesson(7, { kelas_id: 'B', jam_mulai: '07:10', jam_selesai: '07:55' }), 'TEACHER'],
  ['what he gives for a colleague', lesson(2, { kelas_id: 'B', guru_id: 'x', guru_pelaksana_id: 'g' }), 'TEACHER'],
  ['what he has handed over', lesson(2, { kelas_id: 'B', guru_pelaksana_id: 'x' }), undefined],
  ['nine minutes', lesson(7, { kelas_id: 'B', jam_mulai: '07:10', jam_selesai: '07:54' }), undefined],
  ['unknown times', lesson(7, { kelas_id: 'B', jam_mulai: '00:00', jam_selesai: '09:00' }), undefined],
  ['another subject of the class', lesson(2, { mapel_id: 'x' }), 'CLASS'],
  ['its own lesson', lesson(2), undefined],
])('painting beside %s', (_, row, type) => {
  expect(findConflict({ rows: [row], resolveSlotTime }, brush, place)?.type).toBe(type)
})

test('a lesson is moved only where teacher and class are both free', () => {
  // Slot 1 is taken in the class by another teacher, in slot 2 the teacher is in class B, and slot
  // 3 already holds the brush's own lesson. That leaves slot 4.
  const rows = [lesson(1, { guru_id: 'x' }), lesson(2, { kelas_id: 'B' }), lesson(3)]
  expect(freeSlots({ rows, resolveSlotTime }, brush, place, [1, 2, 3, 4])).toEqual([
    { slotIndex: 4, jamLabel: '09.35–10.20' },
  ])
})

test('who has left, or only stands in, is listed beside the teachers with what he gives', () => {
  const of = (name: string) => ({ Guru: { id: '', nama_guru: name }, GuruPelaksana: { nama_guru: 'Staf' } })
  // Teacher g is in the given list and so isn't repeated. The second row yields two people, the
  // assigned teacher who is no longer listed and the substitute.
  const rows = [lesson(1, of('Guru')), lesson(2, { ...of('Pensiun'), guru_id: 'left', guru_pelaksana_id: 'staff' })]
  expect(othersTeaching(rows, [{ id: 'g' }])).toEqual([
    { id: 'left', nama_guru: 'Pensiun' },
    { id: 'staff', nama_guru: 'Staf' },
  ])
})

test('an afternoon class is taught by its own bells, and not where it has none', () => {
  const shift = (id: string, start: string, hours: number) => ({
    id,
    name: id,
    slots: generateJamSlots(start, 45, null, hours),
  })
  // Class A is assigned to the afternoon shift, while B has no assignment.
  const config = { shifts: [shift('pagi', '07:00', 10), shift('siang', '13:00', 6)], class_assignments: { A: 'siang' } }
  const resolve = slotTimeResolver(config)
  // The fifth hour starts four lessons of 45 minutes after 13:00, at 16:00, and the sixth ends at
  // 17:30.
  expect(timeRange(resolve, 'A', 'SENIN', [5, 6])).toBe('16.00–17.30')
  // The shift has six hours, so a range that reaches into the seventh has no time at all, not a
  // shortened one.
  expect(timeRange(resolve, 'A', 'SENIN', [6, 7])).toBe('')
  // Slot 0 is the half hour before the first bell.
  expect(resolve('A', 0, 'SENIN')).toMatchObject({ start: '12:30', end: '13:00' })
  // A teacher may be free for either shift.
  expect([resolve('B', 7, 'SENIN'), resolve('', 7, 'SENIN'), resolve('', 11, 'SENIN')].map(Boolean)).toEqual([
    true,
    true,
    false,
  ])
})

test('each view joins hours by its own measure', () => {
  // The hours differ in the case of the activity, in the substitute and in the teaching unit, so
  // each way of joining shows which of these it heeds.
  const rows = [
    lesson(0),
    lesson(1, { jenis_kegiatan: 'kbm', guru_pelaksana_id: 'x' }),
    lesson(2, { unit_pengajaran_id: 'u' }),
  ]
  // A substitute or another letter case doesn't split a run here, but another teaching unit does.
  expect(mergeSlotRuns([0, 1, 2], (slot) => rows[slot]).map(({ span }) => span)).toEqual([2, 1])
  expect(mergeSlotRuns([0, 1, 2], (slot) => rows[slot], isSameLesson).map(({ span }) => span)).toEqual([3])
  // Handing over is the strictest: hours 0 and 1 differ in their substitute, and hours 1 and 2 in
  // substitute and unit.
  expect(mergeDelegasiBlocks(rows).map(({ jp_count }) => jp_count)).toEqual([1, 1, 1])
  // The middle slot holds two lessons at once, so the single hours on either side don't join it.
  expect(teacherRuns([0, 1, 2], (slot) => (slot === 1 ? [lesson(1), lesson(1)] : [lesson(slot)]))).toHaveLength(3)
})

test('a lesson to hand over ends with the last bell, and one without a bell stands last', () => {
  const times = { jam_mulai: '07:30', jam_selesai: '08:00' }
  // Hour 2 has no bell but follows hour 1, so the block ends in slot 2 and keeps 08:00 as its last
  // known time. Hour 3 is another subject and stays a block of its own.
  const blocks = mergeDelegasiBlocks([lesson(1, times), lesson(2), lesson(3, { mapel_id: 'x' })])
  expect(blocks.map((block) => [block.slot_end, block.jam_selesai])).toEqual([
    [2, '08:00'],
    [3, ''],
  ])
})

test("a class's free hour shows a duty, never another class's lesson, and its groups stand beside each other", () => {
  const group = (slot: number) => lesson(slot, { id: `group${slot}`, guru_id: 'other' })
  // The rest is collected in `more` so that a third line would make the test fail.
  const [first, second, ...more] = gridLines(
    [
      lesson(1, { kelas_id: 'B' }),
      lesson(2, { kelas_id: '', is_piket: true }),
      lesson(3),
      group(3),
      group(4),
      lesson(4),
    ],
    'A',
  )
  const shown = (line?: Map<string, ScheduleRow>) => [...line!].map(([key, { id }]) => `${key} ${id}`)
  // Slot 1 stays empty because its lesson belongs to class B, while the duty in slot 2 belongs to
  // no class and is shown. Its id is just "2", since its class id is empty.
  expect(shown(first)).toEqual(['SENIN-2 2', 'SENIN-3 A3', 'SENIN-4 A4'])
  // Both hours of the second group stay on the same line instead of changing places with the
  // first.
  expect([shown(second), more]).toEqual([['SENIN-3 group3', 'SENIN-4 group4'], []])
})

test('the audit sets a surplus against a shortfall, and lists the empty first', () => {
  // An allocation of 0 counts as not given, so each class falls back to the default of 2 hours.
  const of = { guru_id: 'g', mapel_id: 'm', alokasi_jam: 0, Kelas: { nama_kelas: 'XII TKJ 1' } }
  const audit = auditJpAllocation(
    [
      { ...of, kelas_id: 'A' },
      { ...of, kelas_id: 'B' },
    ],
    [lesson(1), lesson(2), lesson(3)],
  )
  // Class A has 3 hours and B none against a target of 4, which leaves 1 hour and gives 75
  // percent.
  expect(audit).toMatchObject({ overallRemainingJp: 1, completionPercentage: 75 })
  expect(audit.items).toMatchObject([
    { status: 'UNSCHEDULED', tingkat: 12, jurusanKode: 'TKJ' },
    { status: 'OVERALLOCATED' },
  ])
  // A colleague gives a part of the subject.
  const shared = { ...of, kelas_id: 'A', total_jam: 3, UnitPengajaran: [{ guru_id: 'g' }, { guru_id: 'h' }] }
  // Two hours by g and one by h meet the target of 3. Teacher g is both assigned and in the
  // sharing list, so counting him twice would give 5 and fail.
  const { completeCount } = auditJpAllocation([shared], [lesson(1), lesson(2), lesson(3, { guru_id: 'h' })])
  expect(completeCount).toBe(1)
  // Sports are given by whoever is assigned to the whole school.
  const rows = [lesson(1), lesson(2), lesson(3, { mapel_id: 'sports' })]
  const { items } = auditJpAllocation([{ ...of, kelas_id: 'A' }], rows)
  // The one line sets a target of 2 for class A, and the sports hour, which has no line, raises it
  // to 3. Three rows then match it exactly.
  expect(getKelasJpStatus('A', rows, classTargets(items, rows)).status).toBe('PAS')
})
