/*
 * Checks that the desks, tiles and sections offered to staff fit the person and lead where they
 * should. Most tests open the app at an address as a given account, then look at the text shown or
 * the address reached; one puts the rules for desks and tabs together without drawing anything.
 * Where no ready account fits, the records of a new school are changed first and the login
 * follows, so that the session starts from the changed person.
 */
import { screen, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, signIn, visit } from '@tests/app'
import { onPhone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { roleFlagsOf } from '@/core/roles'
import { useAuthStore, type SessionUser } from '@/core/session'
import { dashboardFactsOf, dashboardsFor } from '@/navigation/dashboards/rules'
import { homePath } from '@/navigation/home/rules'

import type { StaffFacts } from './facts'
import { openedTab, tabsOf } from './tabs'

test.each([
  ['walikelas', true],
  ['toolman', false],
])('%s is offered attendance, recap and grades: %s; the own past lessons always', async (account, isOffered) => {
  await openApp('/dashboard?tab=ringkasan', `${account}@sekolah.test`)
  await screen.findByText('Akses Cepat')
  // These lookups do not wait, so the heading above must have appeared first. A title shown more
  // than once is fine, as only its presence counts.
  const tiles = ['Absensi Kelas', 'Rekap Absensi', 'Input Nilai'].map(
    (title) => screen.queryAllByText(title).length > 0,
  )
  expect(tiles).toEqual([isOffered, isOffered, isOffered])

  // Runs for both accounts: the link to past lessons must be there even for the one who lacks all
  // three tiles.
  visit('/dashboard?tab=kbm')
  await user.click(await screen.findByRole('tab', { name: /Jurnal/ }))
  await screen.findByText('Jurnal 7 hari terakhir')
  await screen.findByRole('link', { name: 'Riwayat Mengajar' })
})

test.each(['bpbk', 'konselor'])('the home of %s leads with the open cases', async (account) => {
  await openApp('/dashboard?tab=ringkasan', `${account}@sekolah.test`)
  await screen.findByText('Kasus Aktif')
  const text = document.getElementById('isi')!.textContent
  // The page's text is one string here, so the patterns test order and not just presence: the
  // cases stand before the tasks, and no teaching agenda does.
  expect(text).toMatch(/Kasus Aktif.*Tugas Saya/)
  expect(text).not.toMatch(/Agenda Mengajar.*Tugas Saya/)
  await press('Kasus Aktif')
  expect(location.search).toBe('?tab=bpbk&subtab=cases')
})

// Each address names a `subtab`. Without one, the principal would get his own first page instead
// of these sections.
test.each([
  ['pengawas_cbt', 'Anda bertugas mengawas'],
  ['sidang_guru', 'Daftar Sidang'],
  ['agenda', 'Akses Cepat'],
])('the principal has the teachers’ sections, too: %s', async (section, title) => {
  await openApp(`/dashboard?tab=ringkasan&subtab=${section}`, 'kepsek@sekolah.test')
  expect(await screen.findByText(new RegExp(title))).toBeDefined()
})

test('a principal who teaches comes back from a section to the lessons', async () => {
  await openApp('/dashboard?tab=ringkasan&subtab=remedial', 'kepsek@sekolah.test')
  await screen.findByText('Supervisi')
  await press('Ringkasan')
  expect(await screen.findByText('Akses Cepat')).toBeTruthy()
})

test('on a phone, a principal who teaches finds his week and his grades', async () => {
  onPhone()
  await openApp('/dashboard?tab=ringkasan&subtab=agenda', 'kepsek@sekolah.test')
  await screen.findByText('Matriks Jadwal Mengajar Guru')
  expect(screen.getByText('Nilai')).toBeTruthy()
})

test('a principal who administers, supervises and examines finds all of it', async () => {
  const records = openNewSchool().store.of('cakrawala')
  // He stays the principal's user but takes the administrator's role, so the desks of both must
  // come together in one account.
  records.put('user', { ...records.get('user', 'kepsek')!, role_id: records.get('user', 'admin')!.role_id })
  const guru = records.get('academic/guru', 'guru-kepsek')!
  records.put('academic/guru', { ...guru, is_pembimbing_pkl: true, active_pkl_count: 2 })
  const intern = records.find('hubin/penempatan', { status: 'AKTIF' })[0]!
  // The examiner is named by the id of the teacher's record, not by that of the user.
  records.put('hubin/penempatan', { ...intern, nilai_json: { penguji_id: guru.id } })
  await useAuthStore.getState().loginAction('kepsek@sekolah.test', 'rahasia')

  visit(homePath(useAuthStore.getState().user))
  await screen.findByText('Integrasi Dapodik')
  // Each pair holds the text to press and the query it must lead to. The home page is visited anew
  // every round, as the press before has left it.
  for (const [row, tab] of [
    ['Dashboard Admin', 'admin'],
    ['Bimbingan PKL Saya', 'pembimbing_pkl'],
    ['Sidang PKL', 'ringkasan&subtab=sidang_guru'],
    ['Dashboard Kesiswaan', 'kesiswaan'],
  ] as const) {
    visit('/dashboard?tab=ringkasan')
    await press(row)
    expect(location.search).toBe(`?tab=${tab}`)
  }
})

test('a principal is told that his own lessons could not be looked up, and finds them by "Coba lagi"', async () => {
  await signIn('kepsek@sekolah.test')
  const loads = '/kurikulum/struktur/beban-guru'
  // The answers are set up before the visit, with the two failures ahead of the success, so that
  // the good one is left for the reload by "Coba lagi".
  answerOnce('get', loads, { status: 500 })
  answerOnce('get', loads, { status: 500 })
  answerOnce('get', loads, { body: { success: true, data: [{ id: 'guru-kepsek', current_jp: 4 }] } })
  visit('/dashboard?tab=ringkasan')
  await screen.findByText(/Beban mengajar Anda gagal dimuat/)
  await press('Coba lagi')
  expect(await screen.findByText('Ruang Mengajar Saya')).toBeTruthy()
})

test('an administrator who teaches finds his grades from his own desk', async () => {
  const records = openNewSchool().store.of('cakrawala')
  // The reverse of the principal's case: a teacher's user gets the administrator's role, while his
  // teacher's record stays untouched.
  records.put('user', { ...records.get('user', 'guru')!, role_id: records.get('user', 'admin')!.role_id })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit(homePath(useAuthStore.getState().user))
  await press('Ruang Mengajar Saya')
  expect(await screen.findByText('Input Nilai')).toBeTruthy()
})

test('the dock leads the principal from his own tasks to a division', async () => {
  await openApp('/dashboard?tab=action_hub', 'kepsek@sekolah.test')
  // The search is kept to the dock, so the same word elsewhere on the page cannot be clicked by
  // mistake.
  const dock = within(await screen.findByLabelText('Navigasi Bawah Seluler'))
  await user.click(await dock.findByText('Sarpras'))
  expect(location.search).not.toContain('action_hub')
})

test.each<[posts: string[], more?: Partial<SessionUser>]>([
  [['TOOLMAN'], { guru_profile: { id: 'g1', jenis_ptk: 'TENAGA_KEPENDIDIKAN' } }],
  [['KABENG']],
  [['TU_KEUANGAN']],
  [['KAPROG', 'PIKET']],
  [['KAPROG', 'KURIKULUM']],
  [['KESISWAAN', 'HUBIN']],
  [['KESISWAAN'], { capabilities: ['curriculum.view'] }],
])('every desk that %j is offered opens', (position_codes, more) => {
  const who: SessionUser = { id: '1', role: { name: 'GURU' }, position_codes, ...more }
  // Rights come only from the capabilities listed in a case, so in most cases this is false for
  // every code.
  const can = (code: string) => !!who.capabilities?.includes(code)
  const facts = dashboardFactsOf(who, roleFlagsOf(who, can), false, can)
  // The cast hides fields that the spread may lack; the tab rules would see those as undefined.
  const staff = { ...facts, isAdmin: false, can } as unknown as StaffFacts
  // Collects the desks that fail to open, rather than a yes or no, so that a failing case names
  // them.
  const closed = dashboardsFor({ ...facts, isPengujiSidang: false }, can).filter(
    ({ tabKey }) => !openedTab(tabKey, tabsOf(staff), staff),
  )
  expect(closed).toEqual([])
})

test.each([
  ['admin', 'Data Master Siswa'],
  ['kepsek', 'Konseling BK'],
  ['kurikulum', 'Perangkat Ajar'],
  ['kesiswaan', 'Pembiasaan Dhuha'],
])('a junior school’s desk "%s" offers nothing for majors, internships and cadets', async (tab, entry) => {
  await openApp(`/dashboard?tab=${tab}`, 'admin@sekolah2.test')
  // Both texts are awaited before the check for absence, which would pass for nothing on a page
  // still loading.
  await screen.findAllByText('Dashboard Kurikulum')
  await screen.findAllByText(entry)
  expect(document.body.textContent).not.toMatch(/Kaprog|Jurusan|Hubin|Ketarunaan/)
})
