/*
 * Checks the bell edits, the problems found in a configuration and the sorting of classes into
 * grades and shifts, without rendering a page. Many cases start from day, a school day of three
 * hours and one break; they can share it because an edit returns a new pattern and leaves the old
 * one as it was.
 */
import { expect, test } from 'vitest'

import { generateJamSlots, type DayPattern, type LessonHourConfig } from '@/schedule/rules'

import { addBreak, addSlot, patternOf, removeBreak, setBreakLength, setSlotLength, setSlotTime } from './bells'
import { gradeOf, groupByGrade, shownShift } from './classGroups'
import { addShift, changeShift, problemsOf, removeShift } from './rules'

const pause = { id: 'b', afterSlot: 2, duration: 20 }
/**
 * Gives 07:00-07:40 and 07:40-08:20, then the break of 20 minutes, then 08:40-09:20.
 */
const day = patternOf(generateJamSlots('07:00', 40, [pause], 3), [pause])
const config = (pattern: DayPattern, name = 'Pagi'): LessonHourConfig => ({
  shifts: [{ id: 'pagi', name, ...pattern }],
  class_assignments: {},
})

// Later hours move by the difference: a start 30 minutes earlier moves all three, an end 20
// minutes later moves hours 2 and 3, and a break going from 20 to 30 minutes moves hour 3 by 10.
test.each([
  ['a start', setSlotTime(day, 1, 'start', '06:30'), '06:30-07:10 07:10-07:50 08:10-08:50', [20]],
  ['an end', setSlotTime(day, 1, 'end', '08:00'), '07:00-08:00 08:00-08:40 09:00-09:40', [20]],
  ['a longer break', setBreakLength(day, 'b', 30), '07:00-07:40 07:40-08:20 08:50-09:30', [30]],
  ['a new break', addBreak(day, 1), '07:00-07:40 07:55-08:35 08:55-09:35', [15, 20]],
  ['no break', removeBreak(day, 'b'), '07:00-07:40 07:40-08:20 08:20-09:00', []],
  ['shorter hours', setSlotLength(day, 30), '07:00-07:30 07:30-08:00 08:20-08:50', [20]],
  ['a further hour', addSlot(day), '07:00-07:40 07:40-08:20 08:40-09:20 09:20-10:00', [20]],
])('%s moves what comes later', (_, { slots, breaks }, times, minutes) => {
  expect(slots.map(({ start, end }) => `${start}-${end}`).join(' ')).toBe(times)
  expect(breaks?.map(({ duration }) => duration)).toEqual(minutes)
})

/**
 * addBreak takes two arguments, so the index and the array that reduce also passes are ignored.
 */
const sixBreaks = [1, 2, 3, 4, 5, 6].reduce(addBreak, patternOf(generateJamSlots('07:00', 40)))

// Starting hour 2 at 07:43 leaves a gap of 3 minutes after 07:40, which counts as too short a
// break, while 07:30 overlaps hour 1. Six breaks are refused on the usual day but not in a
// weekday's own pattern.
test.each([
  [config(day), []],
  [config(setSlotTime(day, 2, 'start', '07:43')), ['Pagi: Durasi istirahat minimal 5 menit']],
  [config(setSlotTime(day, 2, 'start', '07:30')), ['Pagi: JP 2 dimulai sebelum JP 1 selesai']],
  [config(setSlotTime(day, 3, 'end', '08:00')), ['Pagi: JP 3 harus selesai setelah jam mulainya']],
  [config(sixBreaks), ['Pagi: Maksimum 5 istirahat per shift']],
  [{ ...config(day), shifts: [{ ...config(day).shifts[0]!, day_patterns: { JUMAT: sixBreaks } }] }, []],
  [config(day, ''), ['Shift tanpa nama: Nama shift wajib diisi']],
  [{ ...config(day), shifts: [] }, ['Harus ada setidaknya 1 shift']],
])('lesson hours %# are refused for %j', (hours, problems) => expect(problemsOf(hours)).toEqual(problems))

// SENIN allowed 3 of 3 hours and rises to 4; SABTU stopped at 2 and stays there.
test('a day that was open for all of its hours is open for a further one, too', () => {
  const limited = { ...config(day), daily_max_jp: { SENIN: 3, SABTU: 2 } }
  const shift = limited.shifts[0]!
  expect(changeShift(limited, shift, { ...shift, ...addSlot(day) }).daily_max_jp).toEqual({ SENIN: 4, SABTU: 2 })
})

test.each([
  ['XI RPL 2', 11],
  ['XIII TKJ 1', 13],
  ['xii tkj', 12],
  ['10 AKL 1', 10],
  ['Vokasi Khusus', 0],
])('%s is of grade %i', (label, grade) => expect(gradeOf({ value: '', label })).toBe(grade))

test('classes stand in natural order, those without a grade last', () => {
  const groups = groupByGrade(['Khusus', 'X TKJ 10', 'X TKJ 2'].map((label) => ({ value: label, label })))
  expect(groups.map(({ classes }) => classes.map(({ label }) => label))).toEqual([['X TKJ 2', 'X TKJ 10'], ['Khusus']])
})

test('the classes of a removed shift return to the usual one', () => {
  const two = { ...addShift(config(day)), class_assignments: { a: 'siang' } }
  // Were the class still assigned to the removed shift, shownShift would find nothing; without an
  // assignment it falls to the usual one.
  expect(shownShift(removeShift(two, 'siang'), 'a')?.id).toBe('pagi')
})
