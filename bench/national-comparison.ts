/*
 * Times the comparison of national student rows with the school's own, where ten times the rows
 * may take 15 times as long, but not the 100 times of comparing each with each.
 */
import { compare } from '../school/students/dapodikComparison.ts'
import type { Benchmark } from './harness/measure.ts'

const comparing = (length: number) => () => {
  const students = Array.from({ length }, (_, n) => ({
    id: `${n}`,
    nama: `Siswa ${n}`,
    nisn: `${n}`,
    nipd: `${n}`,
    nik: `${n}`,
    nama_rombel: 'X TJKT 1',
    jenis_kelamin: 'L',
    tempat_lahir: 'Garut',
    tanggal_lahir: '2010-01-01',
  }))
  // Only the class is written differently.
  const national = students.map((one) => ({ ...one, nama_rombel: '10 TKJ 1' }))
  return () => compare(national, students, {})
}

export default {
  title: 'Comparing 1,300 national rows',
  goal: 15,
  against: '130 rows',
  ours: comparing(1300),
  reference: comparing(130),
} satisfies Benchmark
