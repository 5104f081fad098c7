/*
 * Checks how the guard status falls from one address to the next and how a failed report surfaces,
 * with server answers queued per test through `answerOnce`.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { getKegiatanGuardStatus, getKegiatanLaporanTim } from './api'

const guard = '/attendance/unified-kegiatan/guard-status'

test('the server’s own word on an activity ends the asking, also when it is inactive', async () => {
  await signIn('kesiswaan@sekolah.test')
  expect(await getKegiatanGuardStatus({ jenis_kegiatan: 'RENANG' })).toMatchObject({ is_active: false, hari_aktif: [] })
  expect(requests('get', '/kesiswaan/jadwal-kegiatan')).toEqual([])
})

// The days come once as a JSON list and once as comma-separated text, and the active flag once as
// text and once as a boolean. Both rows must give the same two days.
test.each([
  ['["RABU","JUMAT"]', 'false', false],
  ['RABU, JUMAT', true, true],
])('without a guard the schedules decide: days %s, active %s', async (hari, aktif, is_active) => {
  await signIn('kesiswaan@sekolah.test')
  answerOnce('get', guard, { body: { success: true, data: {} } })
  // The first guard answers without `is_active` and this one fails. Both count as no answer, so
  // the schedules are asked, where "DHUHA" is found inside the name.
  answerOnce('get', '/kesiswaan/program-ketarunaan/guard-status', { status: 500 })
  const data = [{ id: 'duha', nama: 'Pembiasaan Dhuha', jenis_kegiatan: 'PEMBIASAAN', hari, aktif }]
  answerOnce('get', '/kesiswaan/jadwal-kegiatan', { body: { success: true, data } })
  expect(await getKegiatanGuardStatus({ jenis_kegiatan: 'dhuha' })).toMatchObject({
    is_active,
    jadwal_kegiatan_id: 'duha',
    hari_aktif: ['RABU', 'JUMAT'],
  })
})

test('a report that could not be read is a failure, not an empty report', async () => {
  await signIn('kesiswaan@sekolah.test')
  answerOnce('get', '/attendance/unified-kegiatan/laporan-tim', { status: 500 })
  await expect(getKegiatanLaporanTim({ jenis_kegiatan: 'Ketarunaan' })).rejects.toMatchObject({ status: 500 })
})
