/*
 * Runs the class and subject matrix on a small invented school and checks who is named in each
 * cell, whether it is covered, and the rounded total.
 */
import { expect, test } from 'vitest'

import type { BankSoal } from '@/exams/rules'

import { computeClassSubjectMatrix } from './rules'

/**
 * Names double as ids, so the cell keys read plainly. No grade or major is given, which forces
 * both to be worked out from the class name.
 */
const taught = (guru_id: string, nama_mapel: string, nama_kelas?: string) => ({
  guru_id,
  mapel_id: nama_mapel,
  kelas_id: nama_kelas,
  Mapel: { nama_mapel },
  Kelas: nama_kelas ? { nama_kelas } : null,
})

test('a cell is covered only by questions that its own teacher has a part in, for its major', () => {
  const rawGuruMapel = [
    taught('ani', 'Matematika', 'X TKJ 10'),
    taught('budi', 'Matematika', 'X TKJ 2'),
    taught('ani', 'Matematika', 'X AKL 1'),
    taught('ani', 'Matematika', 'XI AKL 1'),
    taught('cici', 'Matematika'),
    taught('cici', 'Sejarah'),
    taught('dodi', 'KK Jaringan'),
    taught('eka', 'Bimbingan Konseling', 'X AKL 1'),
  ]
  const bankList = [
    { guru_id: 'ani', mapel_id: 'Matematika', tingkat: 'X', jurusan: 'TKJ', jumlah_soal: 30 },
    { guru_id: 'cici', mapel_id: 'Sejarah', tingkat: 'X', jumlah_soal: 0 },
  ] as BankSoal[]
  // XI AKL 1 is of another grade, KK Jaringan counts from grade 11 and counselling is left out, so
  // two subjects over three classes remain.
  const matrix = computeClassSubjectMatrix({ rawGuruMapel, bankList, tingkat: 10 })
  expect(Object.entries(matrix.cellMap).map(([key, cell]) => `${key} ${cell.guruPengampuId} ${cell.status}`)).toEqual([
    'Matematika_X AKL 1 ani MISSING',
    'Matematika_X TKJ 2 budi MISSING',
    'Matematika_X TKJ 10 ani COVERED',
    'Sejarah_X AKL 1 cici MISSING',
    'Sejarah_X TKJ 2 cici MISSING',
    'Sejarah_X TKJ 10 cici MISSING',
  ])
  // One covered cell of six is 16.67, rounded to 17. Grade 12 has no classes, so nothing is
  // required and the result is 100.
  expect(matrix.overallPercentage).toBe(17)
  expect(computeClassSubjectMatrix({ rawGuruMapel, bankList, tingkat: 12 }).overallPercentage).toBe(100)
})
