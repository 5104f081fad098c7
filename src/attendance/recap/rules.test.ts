import { expect, test } from 'vitest'

import { sumSemester } from './rules'

test('late days are summed for the semester ledger, where they have no column', () => {
  const student = { siswa_id: 'a', nama_siswa: 'Ayu', nis: '1', total_poin: 0, dailyMap: {} }
  const month = { ...student, HADIR: 5, TERLAMBAT: 4, IZIN: 0, SAKIT: 0, ALPA: 1 }
  expect(sumSemester([[month], [month]])).toMatchObject([{ hadir: 10, alpa: 2, terlambat: 8 }])
})
