/*
 * Tests the shell from both ends: whole pages opened through the test helpers, and the plain
 * functions `markOf` and `sopOf` called directly with tables of cases. The page tests sign in
 * first and then act through the session store, the API or the mouse. They share one simulated
 * user, and the session store and query cache are the application's own, so each test sets up the
 * account and answers it depends on.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, hearColleagues, openApp, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { semesterApi } from '@/academic/periods/api'
import { cache } from '@/core/cache'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'

import { markOf } from './ImpersonationBanner'
import ModuleSopTrigger from './ModuleSopTrigger'
import { sopOf } from './sop'

const user = userEvent.setup()

test('an administrator sees as whom they act, and returns', async () => {
  await openApp('/403?reason=Terkunci')
  await screen.findByText('Terkunci')
  // The store is changed from outside React, so `act` lets the resulting updates finish before the
  // banner is looked for.
  await act(() => useAuthStore.getState().impersonateSiswaAction('siswa-0001'))
  const banner = within(await screen.findByRole('complementary', { name: 'Mode impersonasi' }))
  banner.getByText(/NIS: \d+ • X AKL 1/)
  await user.click(banner.getByRole('button', { name: 'Kembali ke Akun Admin' }))
  await screen.findByText(/^Kembali ke sesi Admin/)
  expect(useAuthStore.getState().user?.email).toBe('admin@sekolah.test')
  expect(screen.queryByRole('complementary', { name: 'Mode impersonasi' })).toBeNull()
})

test.each([
  ['Dashboard Walas', '/kurikulum/wali-kelas/struktur/assign', { kelas_id: 'x-akl-1' }],
  ['Dashboard Piket', '/kurikulum/jadwal-piket', { hari: 'SENIN' }],
])('what is given while the page is open brings its desk: %s', async (desk, path, data) => {
  await openApp('/dashboard', 'kurikulum@sekolah.test')
  await hearColleagues()
  // The desk must be missing before the duty is given; otherwise finding it at the end would not
  // show that the post brought it.
  expect(screen.queryByText(desk)).toBeNull()
  const semester = await semesterApi.getActiveSemester()
  await apiRequest('post', path, { data: { guru_id: 'guru-kurikulum', semester_id: semester?.id, ...data } })
  // Waits up to ten seconds instead of the library's usual one, since the new duty has to reach
  // the open page first.
  await screen.findAllByText(desk, {}, { timeout: 10_000 })
})

// A student is marked by number and class, with `Siswa` in place of a missing number; a teacher by
// `nip`; and a record with none of these by the role, in round brackets.
test.each([
  [{ siswa_profile: { nis: '123', nama_kelas: 'X AKL 1' } }, '[NIS: 123 • X AKL 1]'],
  [{ siswa_id: '1', kelas_nama: 'X AKL 1' }, '[Siswa • X AKL 1]'],
  [{ guru_profile: { id: '1', nip: '1987' } }, '[1987]'],
  [{}, '(GURU)'],
])('%j is told from a namesake by %s', (record, mark) => {
  expect(markOf({ id: '1', role: { name: 'GURU' }, ...record })).toBe(mark)
})

// The rows cover both lesson lengths, a level in small letters, and an unknown key, which gets the
// piket procedure.
test.each([
  ['piket', 'SD', 'Jenjang SD • Max 35m', 'dispensasi'],
  ['piket', 'SMP', 'Jenjang SMP • Max 45m', 'dispensasi'],
  ['piket', 'smk', 'Jenjang SMK • Max 45m', 'piket jurusan/bengkel'],
  ['tidak-ada', 'SMK', 'Jenjang SMK • Max 45m', 'piket jurusan/bengkel'],
  ['kbm_absensi', 'SD', 'Sesi KBM • 35m / JP', 'integrasi data Piket'],
])('the procedure %s at an %s', (key, level, badge, words) => {
  const { badgeText, description } = sopOf(key, level)
  expect([badgeText, description]).toEqual([badge, expect.stringContaining(words)])
})

test('the school’s own words replace the built-in ones, and reading them leaves its name on the page', async () => {
  await signIn()
  const data = { app_name: 'Presensi SMKN 7', tagline: 'Rapi', sop_configs: { piket: { moduleName: 'Izin Keluar' } } }
  // The answer is prepared before rendering, so that it is there when the component asks for the
  // configuration.
  answerOnce('get', '/system/config', { body: { success: true, data } })
  render(
    <QueryClientProvider client={cache}>
      <ModuleSopTrigger moduleKey="piket" />
    </QueryClientProvider>,
  )
  await user.click(screen.getByRole('button'))
  const modal = within(await screen.findByRole('dialog', { name: /Izin Keluar/ }))
  // The school's record has no tabs of its own, so the built-in ones must still be there under the
  // new module name.
  await user.click(modal.getByRole('tab', { name: /Guru Piket/ }))
  modal.getByText('Tanggung Jawab Operasional')
  modal.getByText(/Persona: Petugas Piket & Gerbang/)
  expect(document.title).toBe('Presensi SMKN 7 — Rapi')
})
