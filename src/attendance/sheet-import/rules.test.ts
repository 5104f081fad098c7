/*
 * Checks how recorded exceptions, a user's edit and a repeated check combine into the exceptions
 * sent.
 */
import { expect, test } from 'vitest'

import { exceptionsOf, planSessions, setStatus, withRecorded } from './rules'

test('a backfill cell has one status, and what the user set outlives a new check', () => {
  const student = { siswa_id: 'a', nama_siswa: 'Ani', nis: '1', nama_kelas: 'X' }
  const sessions = planSessions(['2024-08-05', '2024-08-04'], 'AUTO_SIKLUS')
  const recorded = [
    { ...student, status: 'SAKIT', dates: ['2024-08-05'] },
    { ...student, status: 'ALPA', dates: [] },
  ]
  const edited = setStatus(withRecorded({}, recorded), student, ['2024-08-05_PAGI'], 'HADIR')
  // Sunday the 4th has no session. On the 5th the edit clears the morning, and SAKIT, listed
  // before ALPA, keeps the afternoon.
  expect(exceptionsOf(withRecorded(edited, recorded), sessions)).toEqual([
    { ...student, status: 'SAKIT', dates: ['2024-08-05_SORE'] },
  ])
})
