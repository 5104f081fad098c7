/*
 * Pins down three rules for classes: which are offered for a choice, how grades are laid out in
 * rows, and which names new classes get.
 */
import { expect, test } from 'vitest'

import { gradeTree, isOffered, planClasses, type Kelas } from './rules'

/**
 * The cases below override single fields of this class, so each result hangs on the one change.
 */
const kelas = { tingkat: 13, jurusan_id: 'RPL', is_active: true, status: 'aktif' } as Kelas

// A class is offered only if it meets every condition given: '13' matches 13, and an empty
// `grades` sets no limit.
test.each([
  [{ onlyActive: true }, {}, true],
  [{ onlyActive: true }, { is_active: false }, false],
  [{ onlyActive: true }, { status: 'ARSIP' }, false],
  [{ onlyActive: false }, { is_active: false }, true],
  [{ jurusanId: 'TKJ' }, {}, false],
  [{ tingkat: '13' }, {}, true],
  [{ tingkat: 12 }, {}, false],
  // A fourth year that the school no longer has.
  [{ grades: [10, 11, 12] }, {}, false],
  [{ grades: [] }, {}, true],
])('asked for %j, a class with %j is offered: %s', (choice, changes, offered) => {
  expect(isOffered(choice)({ ...kelas, ...changes })).toBe(offered)
})

/**
 * 'X RPL 2' has grade 0 on purpose: it is still expected under grade 10.
 */
const school = [
  { nama_kelas: 'X RPL 10', tingkat: 10, is_active: true },
  { nama_kelas: 'X RPL 1', tingkat: 10, is_active: false },
  { nama_kelas: 'X RPL 2', tingkat: 0, is_active: true },
  { nama_kelas: 'IX A', tingkat: 9, is_active: true },
] as Kelas[]

test.each([
  [[12, 11, 10], [[10, 11, 12]]],
  [[10, 11, 12, 13], [[10, 11, 12, 13]]],
  [
    [1, 2, 3, 4, 5, 6],
    [
      [1, 2, 3],
      [4, 5, 6],
    ],
  ],
  [[], [[9, 10]]],
])('grades %j stand in rows %j', (grades, rows) => {
  expect(gradeTree(school, grades).map((row) => row.map(({ tingkat }) => tingkat))).toEqual(rows)
})

// 2 comes before 10, which plain text order would reverse; the inactive 'X RPL 1' goes last.
test('within a grade the active classes come first, by number', () => {
  const [tenth] = gradeTree(school, [10]).flat()
  expect(tenth!.classes.map(({ nama_kelas }) => nama_kelas)).toEqual(['X RPL 2', 'X RPL 10', 'X RPL 1'])
})

// Case and hyphens don't free a name: 1 and 3 are taken, leaving 2 and 4. The last wish gets 5
// because names planned earlier in the run count too.
test('new classes take the free names', () => {
  const wanted = [
    { tingkat: 10, jurusan_id: 'RPL', code: 'RPL', count: 2 },
    { tingkat: 7, jurusan_id: '', code: '', count: 2 },
    { tingkat: 10, jurusan_id: 'RPL-GIM', code: 'RPL', count: 1 },
  ]
  const names = planClasses(wanted, ['x rpl 1', 'X-RPL-3', 'VII A']).map(({ nama_kelas }) => nama_kelas)
  expect(names).toEqual(['X RPL 2', 'X RPL 4', 'VII B', 'VII C', 'X RPL 5'])
})
