/*
 * Checks the period rules as plain functions, and the page through the running app with some
 * requests answered by the test itself. The table tests pin the limits of a period and the order
 * of its problems. The screen tests cover the day on which a period starts for the school, and one
 * long run of editing, switching off and deleting whose steps build on each other.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, row } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { cbtApi } from '@/exams/api'

import { periodProblem, periodState, type PeriodeBody } from './rules'

const path = '/kurikulum/periode-kbm'
const dates = { tanggal_mulai: '2026-08-03', tanggal_selesai: '2026-08-03' }

// Both ends count as inside: with start and end on 3 August, 2 August is before, 3 August is
// running and 4 August is over.
test.each([
  ['2026-08-02', true, 'Terjadwal'],
  ['2026-08-03', true, 'Sedang Berjalan'],
  ['2026-08-04', true, 'Selesai'],
  ['2026-08-03', false, undefined],
])('on %s a one-day period (active: %s) is %s', (today, aktif, state) => {
  expect(periodState({ ...dates, aktif }, today)).toBe(state)
})

// Each change is laid over a valid period. The second row breaks two rules and expects the message
// about the name, since the first problem found is returned.
test.each([
  [{}, undefined],
  [{ nama: '', tanggal_mulai: '' }, 'Nama periode wajib diisi'],
  [{ tanggal_selesai: '' }, 'Tanggal mulai dan selesai wajib diisi'],
  [{ tanggal_selesai: '2026-08-02' }, 'Tanggal selesai tidak boleh lebih awal dari tanggal mulai'],
  [{ target_semua_kelas: false }, 'Centang minimal satu tingkat atau kelas peserta'],
])('a period with %j: %s', (change, problem) => {
  const period = { nama: 'PKL', ...dates, target_semua_kelas: true, target_kelas_ids: [] as string[], ...change }
  expect(periodProblem(period as PeriodeBody)).toBe(problem)
})

test("a period runs from the school's midnight, not from Greenwich's", async () => {
  // At 18:00 UTC it is 01:00 of the next day at UTC+7. So `day` is one later than the UTC date,
  // and a page that took today from UTC would show the period as still to come.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setUTCHours(18) })
  onTestFinished(() => void vi.useRealTimers())
  const day = new Date(Date.now() + 7 * 3600_000).toISOString().slice(0, 10)
  await openApp(path, 'guru@sekolah.test')
  const data = [{ id: 'p', nama: 'Sehari', aktif: true, tanggal_mulai: day, tanggal_selesai: `${day}T00:00:00Z` }]
  answerOnce('get', path, { body: { success: true, data } })
  const line = await row('Sehari')
  line.getByText('Sedang Berjalan')
  expect(line.queryByRole('button')).toBeNull()
})

test('a period is changed class by class, switched off and deleted', async () => {
  await signIn('kurikulum@sekolah.test')
  await cbtApi.upsertEvent({ id: 'event-aktif', suspend_kbm_during_exam: true })
  visit(path)
  await screen.findByText('Hari Ujian Aktif')
  await pressLabel('Edit periode PKL Tingkat 12')
  await fillIn('Nama Periode', ' Blok Umum ')
  await choose('Jenis Periode', 'KBM Sistem Blok')
  await choose('Yang Diajarkan', 'Mata pelajaran umum')
  await pressLabel('Tingkat 12')
  ;(await screen.findByTitle('Atur rincian kelas Tingkat 10')).click()
  await press('X AKL 1')
  expect(screen.getByLabelText('Tingkat 10').getAttribute('aria-checked')).toBe('mixed')

  answerOnce('put', `${path}/pkl-12`, { body: { message: 'Periode bertumpuk.' } })
  await press('Simpan Periode')
  await screen.findByText('Periode bertumpuk.')
  await press('Simpan Periode')
  await gone('Simpan Periode')
  ;(await row('Blok Umum')).getByText(/^1 rombel · /)
  // Index 1 is the second save: the first was answered with a message and left the form open. The
  // name has lost its outer spaces.
  const sent = { nama: 'Blok Umum', kelompok_aktif: 'UMUM', target_kelas_ids: ['x-akl-1'], keterangan: null }
  expect(requests('put')[1]?.body).toMatchObject(sent)
  expect(requests('get', path).filter(({ query }) => !query.tahun_pelajaran_id)).toEqual([])

  await pressLabel('Aktifkan Blok Umum')
  await screen.findByText('Periode "Blok Umum" dinonaktifkan')
  expect(requests('put')[2]?.body).toEqual({ aktif: false })
  await pressLabel('Hapus periode Blok Umum')
  await answer('Ya, Hapus')
  await gone('Blok Umum')
})
