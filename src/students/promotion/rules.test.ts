import { expect, test } from 'vitest'

import { autoMap, graduatingGrade } from './rules'

const classes = (names: string, tingkat: number) =>
  names.split(',').map((name) => ({ id: name, nama_kelas: name, tingkat, jurusan_id: 'j', graduates: false }))

test.each([
  ['X RPL 1', 'XI PPLG 1,XI PPLG 2', 'XI PPLG 1'],
  ['X AKL A,X AKL B', 'XI AK A,XI AK B', 'XI AK A,XI AK B'],
  ['X TKJ 1,X TKJ 2,X TKJ 3', 'XI TKJ 1,XI TKJ 2', 'XI TKJ 1,XI TKJ 2,XI TKJ 1'],
  ['X TKJ 3,X TKJ 1,X TKJ 2', 'XI TKJ 1,XI TKJ 2', 'XI TKJ 2,XI TKJ 1,XI TKJ 1'],
])('%s with %s go to %s', (sources, pool, targets) => {
  expect(Object.values(autoMap(classes(sources, 10), classes(pool, 11))).join()).toBe(targets)
})

test.each([
  ['4_TAHUN', 12, 13],
  ['', 12, 12],
  [undefined, 9, 9],
])('a major of "%s" in a school up to %i graduates in %i', (length, last, grade) => {
  expect(graduatingGrade(length, last)).toBe(grade)
})
