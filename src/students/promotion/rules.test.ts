/*
 * Checks by tables of examples how classes are mapped, how grades are read from and written into
 * names, and when a major graduates.
 */
import { expect, test } from 'vitest'

import { autoMap, gradeNamed, graduatingGrade, nameInGrade } from './rules'

/**
 * The name doubles as the id, so expected targets can be written as names.
 */
const classes = (names: string, tingkat: number) =>
  names.split(',').map((name) => ({ id: name, nama_kelas: name, tingkat, jurusan_id: 'j', graduates: false }))

// In the last row X TKJ 3 finds no equal name, number or position and takes the last free class,
// XI TKJ 2. X TKJ 2 then finds none free and shares XI TKJ 1.
test.each([
  ['X RPL 1', 'XI PPLG 1,XI PPLG 2', 'XI PPLG 1'],
  ['X AKL A,X AKL B', 'XI AK A,XI AK B', 'XI AK A,XI AK B'],
  ['X TKJ 1,X TKJ 2,X TKJ 3', 'XI TKJ 1,XI TKJ 2', 'XI TKJ 1,XI TKJ 2,XI TKJ 1'],
  ['X TKJ 3,X TKJ 1,X TKJ 2', 'XI TKJ 1,XI TKJ 2', 'XI TKJ 2,XI TKJ 1,XI TKJ 1'],
])('%s with %s go to %s', (sources, pool, targets) => {
  expect(Object.values(autoMap(classes(sources, 10), classes(pool, 11))).join()).toBe(targets)
})

test.each([
  ['X TKJ 1', 10, 'XI TKJ 1'],
  ['XII SIJA', 12, 'XIII SIJA'],
  ['VII A', 7, 'VIII A'],
  ['VII-D', 7, 'VIII-D'],
  ['7C', 7, '8C'],
  ['IXB', 9, 'XB'],
  ['IPA 1', undefined, 'XI IPA 1'],
])('%s is of grade %s, and followed by %s', (name, grade, next) => {
  // A name without a grade is raised as if it were in the tenth.
  expect([gradeNamed(name), nameInGrade(name, (grade ?? 10) + 1)]).toEqual([grade, next])
})

test.each([
  ['4_TAHUN', 12, 13],
  ['', 12, 12],
  [undefined, 9, 9],
])('a major of "%s" in a school up to %i graduates in %i', (length, last, grade) => {
  expect(graduatingGrade(length, last)).toBe(grade)
})
