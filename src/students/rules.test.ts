/*
 * Checks which students a choice offers, how namesakes are told apart and how a class under a
 * small-letter key is taken over.
 */
import { expect, test } from 'vitest'

import { cleanSiswa, isOffered, nameAmong, type Siswa } from './rules'

const Kelas = { id: 'x-1', nama_kelas: 'X RPL 1', Jurusan: { id: 'j-1', nama_jurusan: 'Rekayasa Perangkat Lunak' } }
/**
 * With kelas_id null, the class can be found only through the Kelas record.
 */
const siswa = { status: 'AKTIF', kelas_id: null, Kelas } as Siswa

test.each([
  [{ onlyActive: true }, {}, true],
  [{ onlyActive: true }, { status: 'LULUS' }, false],
  [{ onlyActive: true }, { status: 'NAIK' }, true], // waits for the new semester
  [{ kelasId: 'x-1' }, {}, true],
  [{ kelasId: 'x-2' }, {}, false],
  [{ kelasId: 'x-2' }, { Kelas: null }, true], // his class is not known
  [{ jurusanId: 'J-1' }, {}, true],
  [{ jurusanId: 'j-2' }, {}, false],
  [{ jurusanNama: ' perangkat lunak ' }, {}, true],
  [{ jurusanNama: 'Otomotif' }, {}, false],
])('asked for %j, a student with %j is offered: %s', (choice, changes, offered) => {
  expect(isOffered(choice)({ ...siswa, ...changes })).toBe(offered)
})

test('namesakes are told apart by their numbers, whose name is their own by it alone', () => {
  // The second Ayu reveals the shared name, yet the first is labelled too, because all names are
  // gathered before any is given out.
  const students = ['Ayu', 'Budi', 'Ayu'].map((nama_siswa, i) => ({ nama_siswa, nis: `${i + 1}`, Kelas }))
  expect(students.map(nameAmong(students))).toEqual(['Ayu (NIS: 1) - [X RPL 1]', 'Budi', 'Ayu (NIS: 3) - [X RPL 1]'])
})

test('a class in small letters is the student’s class', () => {
  // Besides the record, kelas_id is filled from its id.
  expect(cleanSiswa({ id: 'a', kelas: Kelas })).toMatchObject({ kelas_id: 'x-1', Kelas })
})
