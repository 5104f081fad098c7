import { expect, test } from 'vitest'

import { sumSemester } from './rules'

test("late days count in the semester ledger's percentage", () => {
  const student = { siswa_id: 'a', nama_siswa: 'Ayu', nis: '1', total_poin: 0, dailyMap: {} }
  const month = { ...student, HADIR: 5, TERLAMBAT: 4, IZIN: 0, SAKIT: 0, ALPA: 1 }
  expect(sumSemester([[month], [month]])).toMatchObject([{ hadir: 10, alpa: 2, persentase: 90 }])
})
