import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test.each([
  ['lacks keeps its stored value', [], 10],
  ['leaves empty makes a subject one for all grades', ['Tingkat'], null],
])('a grade that the file %s', async (_, more, tingkat) => {
  const { upload, records } = openTrial()
  await upload('admin', 'academic/mapel/import', [
    ['Nama Mata Pelajaran', 'Kode Mapel', ...more],
    ['Informatika Dasar', 'INF'],
    ['Bahasa Jepang', '-'],
    ['Bahasa Jerman', '-'],
  ])
  expect(records.get('academic/mapel', 'INF')).toMatchObject({ nama_mapel: 'Informatika Dasar', tingkat })
  expect(records.find('academic/mapel', { kode_mapel: null })).toHaveLength(2)
})
