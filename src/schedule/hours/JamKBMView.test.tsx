/*
 * Drives the whole lesson hours page as an editor and as a teacher, and judges it by what is on
 * screen, by the requests sent and by what the tenant record holds afterwards. The helper stored
 * reads that record through the API, and save goes through the confirming dialog.
 */
import { fireEvent, screen } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { answer, column, fillIn, gone, press, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { tenantApi } from '@/core/tenant'
import { lessonHoursOf } from '@/schedule/rules'

const stored = async () => lessonHoursOf((await tenantApi.getMyTenant()).data)!

async function save() {
  await press('Simpan')
  await answer('Ya, Simpan')
}

test('edits wait for "Simpan", outlast a failure, and spare what a colleague has changed', async () => {
  await openApp('/kurikulum/jam-kbm', 'kurikulum@sekolah.test')
  fireEvent.change(await screen.findByLabelText('Jam mulai JP 1'), { target: { value: '06:45' } })
  await pressLabel('Tambah istirahat setelah JP 2')
  expect(screen.queryByLabelText(/setelah JP (2|4|10)$/)).toBeNull()
  await press('Batas JP')
  await fillIn('Maksimum JP hari Jumat', '5')
  expect(requests('put')).toEqual([])

  const class_assignments = { 'x-akl-1': 'pagi' }
  // Plays a colleague's write while the page holds unsaved edits. The failing answer is set up
  // after it, so that it meets the page's own first save.
  await tenantApi.updateTenant('cakrawala', { shift_jam_pelajaran: { ...(await stored()), class_assignments } })
  answerOnce('put', '/tenants/cakrawala', { body: { message: 'Server sibuk.' } })
  await save()
  await screen.findByText('Server sibuk.')
  await save()
  await gone('Belum disimpan')

  const hours = await stored()
  expect(hours).toMatchObject({ class_assignments, daily_max_jp: { JUMAT: 5, SENIN: 10 } })
  // 06:45 and two hours of 45 minutes give 08:15; the new break of 15 minutes puts JP 3 at 08:30.
  expect(hours.shifts[0]?.slots[2]).toEqual({ slot: 3, start: '08:30', end: '09:15' })
})

test('whole grades move to the afternoon, one after the other', async () => {
  await openApp('/kurikulum/jam-kbm', 'kurikulum@sekolah.test')
  await press('Tambah Shift')
  await press('Shift Kelas')
  for (const grade of ['X', 'XI'])
    fireEvent.click(await screen.findByTitle(`Alokasikan semua kelas TINGKAT ${grade} ke Shift Siang`))
  await save()
  await gone('Belum disimpan')
  expect(requests('get', '/kurikulum/jadwal-kbm')[0]?.query).toHaveProperty('semester_id', 'tp-2026-ganjil')
  const { operational_mode, class_assignments } = await stored()
  expect(operational_mode).toBe('MULTI')
  expect(class_assignments).toMatchObject({ 'x-akl-1': 'siang', 'xi-akl-1': 'siang' })
  // The pattern takes x- and xi- but not xii-, so an assigned class of the next grade would fail
  // here.
  expect(Object.keys(class_assignments).every((id) => /^xi?-/.test(id))).toBe(true)
})

test('a teacher only reads the bells', async () => {
  await openApp('/kurikulum/jam-kbm', 'guru@sekolah.test')
  await screen.findByText('Sesi')
  // JP 4 starts at 09:15, the break at 10:00 and JP 5 at 10:15, as breaks have rows of their own.
  expect(column('Mulai').slice(3, 6)).toEqual(['09:15', '10:00', '10:15'])
  expect(screen.queryByText('Aksi')).toBeNull()
})
