/*
 * Pins down the arithmetic of lesson hours: default bells by level, making slots and reading them
 * back, finding the shift and day of a class, and giving stored lessons the present bells.
 */
import { expect, test } from 'vitest'

import {
  atPresentBells,
  deriveShiftParams,
  generateJamSlots,
  getDefaultJamSlots,
  slotOfClass,
  type LessonHourConfig,
} from './rules'

// For mi, ten hours of 35 minutes and one break of 20 make 370 minutes, so a day from 07:00 ends
// at 13:10. Case does not matter, as MTs shows.
test.each([
  ['mi', 10, '12:35', '13:10'],
  ['MTs', 10, '13:50', '14:30'],
  [undefined, 12, '16:15', '17:00'],
])('the usual day of %s ends with hour %i', (jenjang, slot, start, end) => {
  expect(getDefaultJamSlots(jenjang).at(-1)).toEqual({ slot, start, end })
})

test('slots wrap past midnight, and a gap is read back as a break', () => {
  expect(generateJamSlots('23:30', 45, null, 2).map(({ end }) => end)).toEqual(['00:15', '01:00'])
  expect(deriveShiftParams(getDefaultJamSlots('SMP'))).toMatchObject({
    start_time: '07:00',
    slot_duration: 40,
    breaks: [
      { afterSlot: 4, duration: 20 },
      { afterSlot: 7, duration: 30 },
    ],
  })
  expect(deriveShiftParams([])).toEqual({ start_time: '07:00', slot_duration: 45, breaks: [] })
})

test.each([
  ['assigned', 'senin', '12:30'],
  ['unassigned', 'senin', '07:00'],
  ['unassigned', 'jumat', '06:30'],
  ['unassigned', 'SABTU', '07:00'],
])('the first hour of an %s class on %s begins at %s', (kelas, day, start) => {
  const from = (start_time: string) => ({ start_time, slots: generateJamSlots(start_time, 45) })
  // Saturday's pattern has no slots, so its 09:00 is passed over for the shift's 07:00. The
  // unassigned class gets pagi although siang is listed first.
  const day_patterns = { JUMAT: from('06:30'), SABTU: { start_time: '09:00', slots: [] } }
  const config: LessonHourConfig = {
    shifts: [
      { id: 'siang', name: 'Siang', ...from('12:30') },
      { id: 'pagi', name: 'Pagi', ...from('07:00'), day_patterns },
    ],
    class_assignments: { assigned: 'siang' },
  }
  expect(slotOfClass(config, kelas, day, 1)?.start).toBe(start)
})

test('a lesson that was written before the bells changed is given when they ring now', () => {
  const ramadan = {
    shifts: [{ id: 'pagi', name: 'Pagi', slots: generateJamSlots('07:30', 30, null, 2) }],
    class_assignments: {},
  }
  const written = (slot_index: number) => ({
    kelas_id: 'x',
    hari: 'SENIN',
    slot_index,
    jam_mulai: '07:45',
    jam_selesai: '08:30',
  })
  // Hour 2 rings at 07:30 plus 30 minutes, hour 3 has no bell, and hour 0 keeps its own known
  // time.
  const now = atPresentBells([written(2), written(3), written(0)], ramadan).map(({ jam_mulai }) => jam_mulai)
  expect(now).toEqual(['08:00', '', '07:45'])
})
