/*
 * Checks that readHistory fills in year, semester and class ids when the server tells only their
 * names.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { readHistory } from './history'

test('semesters that are told by their names alone are found with their ids', async () => {
  await signIn('siswa@sekolah.test')
  const told = (tahun: string, nama_semester: string, nama_kelas: string) => ({
    id: `${tahun} ${nama_semester}`,
    status: 'AKTIF',
    tahunPelajaran: { tahun },
    semester: { nama_semester },
    kelas: { nama_kelas },
  })
  // The halves are worded in two ways, "Genap" and "Semester 1". The second must still lead to the
  // ganjil semester of 2026/2027, not to that of another year.
  const data = [told('2025/2026', 'Genap', 'X PPLG 1'), told('2026/2027', 'Semester 1', 'XI PPLG 1')]
  answerOnce('get', '/academic/siswa/siswa-0642/history', { status: 200, body: { success: true, data } })
  expect(await readHistory('siswa-0642')).toMatchObject([
    { tahun_pelajaran_id: 'tp-2025', semester_id: 'tp-2025-genap', kelas_id: 'x-pplg-1', kelas: { tingkat: 10 } },
    { tahun_pelajaran_id: 'tp-2026', semester_id: 'tp-2026-ganjil', kelas_id: 'xi-pplg-1' },
  ])
})
