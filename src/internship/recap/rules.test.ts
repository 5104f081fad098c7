/*
 * Pins how a missing percentage is carried into text and mean, and whose name the supervisor's
 * signature bears.
 */
import { expect, test } from 'vitest'

import { cleanRecapRow, meanPercent, percentText, recapSignatureDefaults } from './rules'

test('an internship that has not begun has no percentage, and does not lower that of the others', () => {
  // The third row has no days, so its percentage is null. The mean is (90 + 0) / 2 = 45, not 90 /
  // 3 = 30.
  const rows = [{ dailyMap: { 1: 'H' }, persentase: 90 }, { dailyMap: { 1: 'A' }, persentase: 0 }, {}].map(
    cleanRecapRow,
  )
  expect(rows.map(percentText)).toEqual(['90%', '0%', '–'])
  expect([meanPercent(rows), meanPercent([])]).toEqual([45, null])
})

test('a supervisor signs the recap of his own interns, and nobody that of several supervisors', () => {
  const nobody = { isAssigned: false, name: '', nip: '', jabatan: '' }
  const signers = { kepsek: nobody, wakasekHubin: nobody, kaprog: nobody } as never
  const teachers = [{ id: 'a', nama_guru: 'Adi', nip: '1' }]
  const signerOf = (...supervisors: string[]) =>
    recapSignatureDefaults(
      { signers, teachers, rows: supervisors.map((pembimbing_id) => cleanRecapRow({ pembimbing_id })) },
      'PEMBIMBING',
    ).second.nama
  // The rows carry ids only, so the name comes from the teacher list.
  expect([signerOf('a', 'a'), signerOf('a', 'b')]).toEqual(['Adi', ''])
})
