/*
 * Both tests send requests to a trial school of their own and read the answer of the student risk
 * trend. The first plants a sensitive case and a counselling report and compares what two logins
 * get to see of them; the second closes a case and looks for the closing in the timeline.
 */
import { expect, test } from 'vitest'

import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

test('a counselling report and a sensitive case are hidden from the student office, also in the history', async () => {
  const { ask, records } = openTrial()
  const siswa_id = 'siswa-0300'
  await ask('bpbk', 'POST', 'bpbk/cases', { siswa_id, judul: 'Rahasia keluarga', tanggal_kasus: today() })
  const paper = { siswa_id, judul: 'Laporan', file_name: 'a.png', mime_type: 'image/png' }
  const filed = { user_id: 'admin', user_name: 'Admin', created_at: today() }
  records.put('siswa-lampiran', { ...paper, ...filed, id: 'surat', kategori: 'LAINNYA' })
  records.put('siswa-lampiran', { ...paper, ...filed, id: 'laporan', kategori: 'LAPORAN_BK' })
  // The first entry tells whether the case's title occurs anywhere in the trend, the second how
  // deleting the counselling report is answered. The delete takes effect when it is allowed, so
  // the login that is refused has to be asked first.
  const reachedBy = async (who: string) => [
    JSON.stringify(await ask(who, 'GET', `bpbk/reports/student-risk-trend/${siswa_id}`)).includes('Rahasia keluarga'),
    (await ask(who, 'DELETE', `academic/siswa/${siswa_id}/attachments/laporan`)).status,
  ]
  expect(await reachedBy('kesiswaan')).toEqual([false, 403])
  expect(await reachedBy('bpbk')).toEqual([true, 200])
  expect(records.find('siswa-lampiran', { siswa_id }).map(({ id }) => id)).toEqual(['surat'])
})

test('a case that its form finishes is closed in the history, too', async () => {
  const { ask, records } = openTrial()
  // Only the status is sent, no closing date, yet the event expected below carries today's.
  await ask('bpbk', 'PUT', 'bpbk/cases/kasus-1', { status: 'SELESAI' })
  const { siswa_id, judul } = records.get('bpbk/cases', 'kasus-1')!
  const { data } = await ask('bpbk', 'GET', `bpbk/reports/student-risk-trend/${siswa_id}`)
  expect(data.events).toContainEqual(expect.objectContaining({ type: 'CASE_CLOSE', title: judul, date: today() }))
})
