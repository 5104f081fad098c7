/*
 * Tests the pure helpers of the rules first, then the whole app as it runs: signing in, opening an
 * address, pressing figures and checking where that leads. The app tests depend on the order of
 * their steps, since each press starts from the screen that the one before left open.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, signIn, visit } from '@tests/app'
import { press } from '@tests/screen'
import { expect, test } from 'vitest'

import { activityCategory, firstHubinPath, initialsOf, titleCase } from './rules'

// The flag for students wins over the rights: the first row holds a right that would open the
// dashboard and still lands on attendance. The last row has no right at all and falls back to the
// general dashboard.
test.each([
  [true, ['dashboard.view.hubin'], '/hubin/absensi'],
  [false, ['hubin.guidance.manage'], '/hubin/penempatan'],
  [false, ['hubin.self.bkk'], '/hubin/bkk'],
  [false, [], '/dashboard'],
])('a student (%s) with %j lands on %s', (isStudent, codes: string[], path) => {
  expect(firstHubinPath(isStudent, (code) => codes.includes(code))).toBe(path)
})

// PKL_NILAI and PKL_ABSENSI also contain PKL, so they prove that the more specific word decides.
test('activities fall into the first category that fits', () => {
  const actions = ['PKL_CREATE', 'PKL_NILAI', 'PKL_ABSENSI', 'MOU_CREATE', 'TEFA_UPDATE', 'LOGIN']
  expect(actions.map(activityCategory)).toEqual(['pkl', 'nilai', 'presensi', 'mitra', 'bkk_tefa', 'other'])
})

// One word gives its first two letters, several give the first letter of the first and the last,
// and an empty name gives placeholders.
test('names are shown in title case, with their initials', () => {
  expect(['teknik/mesin-industri', 'TEKNIK MESIN', ''].map((name) => `${initialsOf(name)} ${titleCase(name)}`)).toEqual(
    ['TE Teknik/Mesin-Industri', 'TM Teknik Mesin', '?? -'],
  )
})

test('figures that cannot be read are no zeros; those that can lead to their section', async () => {
  await signIn('hubin@sekolah.test')
  // Just one request is refused, so pressing retry can succeed.
  answerOnce('get', '/dashboard/hubin/stats', { status: 403 })
  visit('/hubin')
  await screen.findByText('Ringkasan Hubin gagal dimuat')
  await press('Coba lagi')
  await press('8 Rekanan')
  await screen.findByText('Mendekati Berakhir < 30 Hari (1)')
  // The whole query is compared, so the order of its parameters counts too.
  expect(location.pathname + location.search).toBe('/hubin/dashboard?status=ALL&subtab=mitra')
})

test('a student who follows a link to the desk finds the own page', async () => {
  await openApp('/hubin/dashboard', 'petugas@sekolah.test')
  await screen.findByText('Check-In Masuk')
  expect(location.pathname).toBe('/hubin/absensi')
})

test('what waits for the office opens just that, also where its section stands open already', async () => {
  await openApp('/dashboard?tab=hubin&subtab=penempatan', 'hubin@sekolah.test')
  // A title can stand in several places, so this collects the pressed state of each one and the
  // checks ask whether the list contains 'true'.
  const figure = async (title: string) =>
    (await screen.findAllByText(title)).map((one) => one.closest('[aria-pressed]')?.getAttribute('aria-pressed'))
  expect(await figure('Total Penempatan')).toContain('true')
  await press('Ringkasan')
  await press('Siswa siap ditarik')
  // The text may be there before its filter is applied, so the state is polled until it changes.
  await waitFor(async () => expect(await figure('Periode Berakhir')).toContain('true'))
  await press('Ringkasan')
  await press('MoU segera berakhir')
  const isChosen = async (chip: RegExp) =>
    (await screen.findByText(chip)).closest('button')!.getAttribute('aria-pressed') === 'true'
  expect(await isChosen(/^Mendekati Berakhir/)).toBe(true)
  // Both sections know the status AKTIF: the partners, hidden by now, don't follow a link to the interns.
  await press('Ringkasan')
  await press('30 Siswa')
  await waitFor(async () => expect(await figure('Aktif Praktik')).toContain('true'))
  expect(await isChosen(/^MoU Aktif/)).toBe(false)
  await press('Mitra DU-DI')
  expect(await isChosen(/^Semua Mitra/)).toBe(true)
  await press('Ringkasan')
  await press('8 Rekanan')
  // The link carries the status ALL.
  await waitFor(async () => expect(await isChosen(/^Semua Mitra/)).toBe(true))
})
