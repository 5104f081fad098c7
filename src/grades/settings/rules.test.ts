/*
 * Checks that arranging the subjects of all majors leaves a single major's subject among its
 * neighbours. Each move is numbered and written back to `rows`, so the second move starts from the
 * result of the first.
 */
import { expect, test } from 'vitest'

import { rowsOfMajor, type StrukturKurikulum } from '@/curriculum/structure/rules'

import { moveSubject, numberAll, placeSubjects } from './rules'

test('a subject that only one major is taught keeps its place while those of all majors are arranged', () => {
  // A row for all majors gets an id such as 'PKK undefined', which is what `moveFirst` looks up.
  const row = (nama_mapel: string, jurusan_id?: string) => {
    const id = `${nama_mapel} ${jurusan_id}`
    return { id, mapel_id: nama_mapel, jurusan_id, kelompok: 'Kejuruan', Mapel: { nama_mapel } } as StrukturKurikulum
  }
  const own = [row('Dasar Akuntansi', 'AKL'), row('Dasar Jaringan', 'TKJ'), row('Matematika', 'AKL')]
  let rows = [...own, ...['Matematika', 'Bahasa Inggris', 'PKK'].map((name) => row(name))]
  const cardOf = (major?: string) => placeSubjects(rowsOfMajor(rows, major), 'SMK')
  const moveFirst = (name: string) => {
    const moved = moveSubject(cardOf(), `${name} undefined`, 'Mata Pelajaran Kejuruan', 0)
    const numbers = numberAll(moved, rows, 'SMK')
    rows = rows.map((one) => ({ ...one, urutan: numbers.find((item) => item.row.id === one.id)!.urutan }))
    return ['AKL', 'TKJ'].map((major) => cardOf(major).map((one) => one.row.mapel_id))
  }
  // The two Dasar subjects never share a card, so both can have number 3, with PKK at 4.
  expect(moveFirst('Bahasa Inggris')).toEqual([
    ['Bahasa Inggris', 'Matematika', 'Dasar Akuntansi', 'PKK'],
    ['Bahasa Inggris', 'Matematika', 'Dasar Jaringan', 'PKK'],
  ])
  expect(moveFirst('PKK')).toEqual([
    ['PKK', 'Bahasa Inggris', 'Matematika', 'Dasar Akuntansi'],
    ['PKK', 'Bahasa Inggris', 'Matematika', 'Dasar Jaringan'],
  ])
})
