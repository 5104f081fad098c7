import { expect, test } from 'vitest'

import { isOffered, type Kelas } from './rules'

const kelas = { tingkat: 13, jurusan_id: 'RPL', is_active: true, status: 'aktif' } as Kelas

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
