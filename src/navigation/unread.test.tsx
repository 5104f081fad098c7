/*
 * Checks that a failed read of menu figures, meeting times or the summary is told to the user and
 * can be repeated. Each row signs in with one account, has one address refused, opens a page and
 * presses the button that reads again.
 */
import { screen } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { gone, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

const refusal = { body: { message: 'Sedang dirawat.' } }

test.each([
  ['hubin', '/dashboard?tab=hubin&subtab=pengaturan', '/dashboard/hubin/stats', 'Angka menu'],
  ['bkk', '/dashboard?tab=bkk&subtab=mitra', '/hubin/tracer/stats', 'Angka menu'],
  ['guru', '/dashboard?tab=ringkasan&subtab=pengawas_cbt', '/kurikulum/struktur/beban-guru', 'Angka menu'],
  ['guru', '/dashboard?tab=ringkasan', '/academic/sosialisasi/session', 'Jadwal rapat'],
  ['kesiswaan', '/dashboard?tab=ketarunaan&subtab=penilaian', '/attendance/unified-kegiatan/stats', 'Angka menu'],
  ['kurikulum', '/academic/semester', '/academic/stats', 'Ringkasan'],
  ['siswa', '/dashboard?tab=portal', '/academic/sosialisasi/session', 'Jadwal rapat'],
])('%s at %s is told that %s was not read, and can ask again', async (account, address, path, name) => {
  await signIn(`${account}@sekolah.test`)
  // Set up before the visit, so that the page's first read meets the refusal.
  answerOnce('get', path, refusal)
  visit(address)
  await screen.findAllByText(`${name} tidak terbaca.`)
  await pressLabel(`Ulangi membaca ${name.toLowerCase()}`)
  await gone(/tidak terbaca/)
  // More than one request shows that the button really asked again, and did not just hide the
  // message.
  expect(requests('get', path).length).toBeGreaterThan(1)
})
