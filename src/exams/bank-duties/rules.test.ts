/*
 * Checks which duties come out of a fixed week of lessons and varying lists of banks, then how
 * activities and majors are matched by name. Small builders make rows with just the fields the
 * rules read. Each case of the table pairs a list of banks with the duties expected, shortened to
 * major and status.
 */
import { expect, test } from 'vitest'

import type { BankSoal } from '@/exams/rules'

import { computeTeacherCbtDuties, isNonAcademicActivity, kelasMatchesJurusanTargets } from './rules'

/**
 * The name doubles as the subject id, so lessons with the default name form one subject, to which
 * the default bank belongs.
 */
const lesson = (kode: string, nama_mapel = 'Mapel Pilihan') => ({
  mapel_id: nama_mapel,
  Mapel: { nama_mapel },
  Kelas: { nama_kelas: `X ${kode} 1`, tingkat: 10, Jurusan: { kode } },
})
/**
 * Without `jurusan` the bank is general. `more` is spread last, so it overrides the defaults.
 */
const bank = (more: Partial<BankSoal>) =>
  ({ guru_id: 'me', mapel_id: 'Mapel Pilihan', tingkat: 'X', jumlah_soal: 5, ...more }) as BankSoal
const colleagues = (can_edit_soal: boolean) =>
  bank({ guru_id: 'other', jumlah_soal: 0, Kontributor: [{ guru_id: 'me', can_edit_soal }] })

// In the fourth case the empty bank is listed first, yet the written one must win. In the fifth a
// colleague's TKJ bank, to which the teacher doesn't contribute, still splits the duty by major.
test.each([
  [[], ['TKJ PENDING', 'AKL PENDING']],
  [[bank({})], ['ALL COVERED_OWN']],
  [[bank({ tingkat: 'SEMUA' })], ['ALL COVERED_OWN']],
  [[bank({ jumlah_soal: 0 }), bank({})], ['ALL COVERED_OWN']],
  [
    [bank({}), bank({ guru_id: 'other', jurusan: 'TKJ' })],
    ['TKJ COVERED_OWN', 'AKL COVERED_OWN'],
  ],
  [[colleagues(true)], ['ALL DRAFT_MGMP']],
  [[colleagues(false)], ['TKJ PENDING', 'AKL PENDING']],
])('duties %#', (bankList, duties) => {
  // The third lesson is an activity, so no case may expect a duty for it.
  const jadwalKbmList = [lesson('TKJ'), lesson('AKL'), lesson('TKJ', 'Upacara Bendera')]
  const { items } = computeTeacherCbtDuties({ guruId: 'me', jadwalKbmList, bankList })
  expect(items.map(({ key, status }) => `${key.split('_').at(-1)} ${status}`)).toEqual(duties)
})

test('activities and majors are matched by whole words, and a code beats a keyword', () => {
  expect(['Apel Pagi', 'BP/BK', 'Mapel Pilihan'].map(isNonAcademicActivity)).toEqual([true, true, false])
  // 'TO' is a keyword of both TSM and TKR, so the code has to decide. Without a major, the keyword
  // alone is enough.
  const row = { Kelas: { nama_kelas: 'X TO 1', Jurusan: { kode: 'TSM' } } }
  expect(['TSM', 'TKR'].map((target) => kelasMatchesJurusanTargets(row, [target]))).toEqual([true, false])
  expect(kelasMatchesJurusanTargets({ Kelas: { nama_kelas: 'X TO 1' } }, ['TKR'])).toBe(true)
})
