/*
 * Checks how uploaded sheets of subjects and classes are matched to stored records, and what is
 * created, updated or refused. Each test opens a trial of its own, uploads rows whose header is
 * one of them, and then compares the counts in the answer with the stored records. The tests build
 * on the trial's seeds, such as the subject INF and the majors AKL and DKV.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

// The data rows have no third cell in either case; only the header differs. Without a Tingkat
// column INF keeps its 10, while with the column its empty cell clears the grade to null.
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
  // A dash counts as no code, so the two codeless subjects are stored side by side instead of
  // clashing.
  expect(records.find('academic/mapel', { kode_mapel: null })).toHaveLength(2)
})

test('a subject of another grade, or a short name that two majors share, is never taken for the one that is meant', async () => {
  const { upload, records } = openTrial()
  records.put('academic/mapel', { ...records.get('academic/mapel', 'INF')!, tingkat: 10 })
  const subjects = await upload('admin', 'academic/mapel/import', [
    ['Nama Mata Pelajaran', 'Kode Mapel', 'Tingkat'],
    ['Informatika', '-', '11'],
    ['Informatika', 'INF-11', '11'],
  ])
  // One row makes a subject and the other fails, but neither may reach over to INF, which stays in
  // grade 10.
  expect(subjects.data).toMatchObject({ created: 1, updated: 0, failed: 1 })
  expect(records.get('academic/mapel', 'INF')?.tingkat).toBe(10)
  // The code that is asked for makes a subject of its own, too, where the other grade's has none.
  records.put('academic/mapel', { ...records.get('academic/mapel', 'INF')!, kode_mapel: null })
  const coded = await upload('admin', 'academic/mapel/import', [
    ['Nama Mata Pelajaran', 'Kode Mapel', 'Tingkat'],
    ['Informatika', 'INF-12', '12'],
    ['Informatika', 'INF-10', '10'],
  ])
  expect(coded.data).toMatchObject({ created: 1, updated: 1 })
  // With its code gone, INF can only be found by name and grade: the row for grade 10 updates it
  // and gives it INF-10, while the row for grade 12 becomes a new subject.
  expect(records.get('academic/mapel', 'INF')).toMatchObject({ tingkat: 10, kode_mapel: 'INF-10' })

  // Two majors now share AD and have no code, so the short name alone is ambiguous. The full name
  // still finds DKV, and an empty cell means a class without a major.
  for (const id of ['AKL', 'DKV'])
    records.put('academic/jurusan', { ...records.get('academic/jurusan', id)!, singkatan: 'AD', kode: null })
  const classes = await upload('admin', 'academic/kelas/import', [
    ['Nama Kelas', 'Tingkat', 'Jurusan'],
    ['X AD 8', '10', 'AD'],
    ['X AD 9', '10', records.get('academic/jurusan', 'DKV')!.nama],
    ['X Umum 9', '10', ''],
  ])
  expect(classes.data).toMatchObject({ created: 2, failed: 1 })
  expect(records.find('academic/kelas', { nama_kelas: 'X Umum 9' })[0]?.jurusan_id).toBeFalsy()
  expect(records.find('academic/kelas', { nama_kelas: 'X AD 9' })).toMatchObject([{ jurusan_id: 'DKV' }])
})

test('a school without majors brings back the classes that it exported', async () => {
  const { upload } = openTrial()
  const { data } = await upload('admin@sekolah2.test', 'academic/kelas/import', [
    ['Nama Kelas', 'Tingkat', 'Wali Kelas', 'Jumlah Siswa', 'Status'],
    ['VII Z', '7', '-', '0', 'Aktif'],
  ])
  expect(data).toMatchObject({ created: 1, failed: 0 })
})

test('a list as schools keep it, with a running number and slips of the space bar, doubles no class', async () => {
  const { upload, records } = openTrial()
  const { data } = await upload('admin', 'academic/kelas/import', [
    ['DAFTAR KELAS'],
    [],
    ['No.', 'Nama Kelas', 'Tingkat'],
    [1, 'X  AKL 1', 10],
    [],
    [2, 'X Umum  3', '10'],
  ])
  // The title, the blank rows and the running number are passed over. The double space in the
  // first name still finds the stored class, so only the second row creates one, with its spaces
  // reduced to one.
  expect(data).toMatchObject({ created: 1, failed: 0 })
  expect(records.find('academic/kelas', { nama_kelas: 'X Umum 3' })).toHaveLength(1)
})
