/*
 * Drives the settings screens as a user would and checks the requests that leave the app. Several
 * tests write directly through saveSystemConfig or tenantApi while a page is open, playing a
 * colleague; that write is recorded first, so the page's own is then found at index 1. answerOnce
 * replaces a single reply to bring about a delay, a failure or another school's data.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, fillIn, press, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { saveSystemConfig } from '@/core/systemConfig'
import { tenantApi } from '@/core/tenant'

/**
 * Path of the tenant's writes, used both to look up requests and to replace a reply.
 */
const school = '/tenants/cakrawala'

// Edits made on two tabs must leave together in one request.
test('the configuration is saved as a whole, with numbers as numbers', async () => {
  await openApp('/settings?tab=branding')
  await user.upload(
    await screen.findByLabelText('Berkas favicon'),
    new File([Uint8Array.of(0x89, 0x50, 0x4e, 0x47)], 'ikon.png', { type: 'image/png' }),
  )
  // The upload has to finish before the tab changes, or the draft might not hold the new icon yet.
  await screen.findByText('Favicon berhasil diunggah!')
  await press('Keamanan')
  await fillIn('Session Timeout (Menit)', '45')
  // The tab that was left still has its own.
  await user.click(screen.getAllByText('Simpan Konfigurasi').at(-1)!)
  await screen.findByText('Konfigurasi berhasil disimpan')
  const { body } = requests('put', '/system/config')[0]!
  expect(body).toMatchObject({ app_name: 'Kelvora', session_timeout_minutes: 45, parent_app_dashboard_enabled: true })
  // Only the favicon was uploaded, so an address under logo_url would mean that the upload filled
  // the wrong field.
  const { logo_url, favicon_url } = body as Record<string, string>
  expect([!!logo_url, !!favicon_url]).toEqual([false, true])
  // The security tab displays a usual rate limit of 100, but a number that was merely displayed
  // must not be stored.
  expect(body).not.toHaveProperty('api_rate_limit_per_minute')
})

test('the configuration keeps what a colleague has saved since the page was opened', async () => {
  await openApp('/settings?tab=security')
  await fillIn('Session Timeout (Menit)', '45')
  // The second factor is the telling field: the open form began with it as off, and that untouched
  // default must not overwrite the colleague's true.
  const theirs = { tagline: 'Maju bersama', two_factor_enabled: true, date_format: 'YYYY-MM-DD' }
  await saveSystemConfig(theirs)
  await press('Simpan Konfigurasi')
  await screen.findByText('Konfigurasi berhasil disimpan')
  // Index 0 is the colleague's write. The false for login monitoring was stored by nobody; it
  // comes from withSwitches.
  expect(requests('put', '/system/config')[1]!.body).toMatchObject({
    ...theirs,
    session_timeout_minutes: 45,
    login_attempt_monitoring: false,
  })
  // After saving, the forms too must show the colleague's value, not the one read when the page
  // opened.
  await press('Umum')
  expect(await screen.findByLabelText('Format Tanggal')).toHaveProperty('value', theirs.date_format)
})

test('saving is under way from the press on, so a second one sends nothing', async () => {
  await openApp('/settings?tab=security')
  await fillIn('Session Timeout (Menit)', '45')
  // The delay is on the read that precedes the write, so the button must already be busy before
  // any put is sent.
  answerOnce('get', '/system/config', { delay: 300 })
  await press('Simpan Konfigurasi')
  const save = await screen.findByText('Simpan Konfigurasi')
  expect(save.ariaBusy).toBe('true')
  await user.click(save)
  await screen.findByText('Konfigurasi berhasil disimpan')
  // A second click during that read must not queue another write.
  expect(requests('put', '/system/config')).toHaveLength(1)
})

test('the configuration of another school’s host is not saved over the own', async () => {
  await signIn('admin@sekolah2.test')
  // The tenant_id differs from the school of the user who signs in, which is what marks the
  // configuration as foreign.
  const data = { tenant_id: 'cakrawala', app_name: 'Portal Cakrawala', timezone: 'Asia/Jakarta' }
  // Each call replaces one reply only, and the configuration is read again on saving, so several
  // are lined up.
  for (let left = 4; left; left--) answerOnce('get', '/system/config', { status: 200, body: { success: true, data } })
  visit('/settings?tab=security')
  await fillIn('Session Timeout (Menit)', '45')
  await press('Simpan Konfigurasi')
  await screen.findByText('Konfigurasi berhasil disimpan')
  // toEqual is deliberate: neither the other school's name and time zone nor the defaults of the
  // switches may be sent along.
  expect(requests('put', '/system/config')[0]!.body).toEqual({ session_timeout_minutes: 45 })
})

// One tab edits the configuration and the other the school's profile; both depend on the read that
// fails here.
test.each([
  ['general', 'Simpan Konfigurasi'],
  ['school', 'Ubah Profil'],
])('the tab %s offers no saving after a failed read', async (tab, button) => {
  await signIn()
  for (let left = 4; left; left--) answerOnce('get', '/system/config', { body: { message: 'Server sibuk.' } })
  visit(`/settings?tab=${tab}`)
  // Waiting for the error first matters, because the button would also be absent while the page is
  // still loading.
  await screen.findByText('Server sibuk.')
  expect(screen.queryByText(button)).toBeNull()
})

test('a profile save leaves the letterhead and the lesson hours as they are now', async () => {
  await openApp('/settings')
  await press('Ubah Profil')
  await fillIn('Telepon', '022-123')
  // Neither field is edited in this test, so the save must carry these newer values and not those
  // the form opened with.
  const theirs = {
    shift_jam_pelajaran: { shifts: [{ id: 'pagi', name: 'Baru', slots: [] }], class_assignments: {} },
    print_header_lines: ['SMK Baru'],
  }
  await tenantApi.updateTenant('cakrawala', theirs)
  await press('Simpan Perubahan')
  await answer('Ya, Simpan')
  await screen.findByText('Ubah Profil')
  const sent = { ...theirs, phone: '022-123', jenjang: 'SMK', kepala_sekolah_guru_id: null }
  expect(requests('put', school)[1]!.body).toMatchObject(sent)
  // The approval rule belongs to the system configuration, so the same save sends it in a request
  // of its own.
  expect(requests('put', '/system/config')[0]!.body).toMatchObject({ bpbk_summons_require_principal_approval: true })
})

test('the shift model is laid over the lesson hours as they are now', async () => {
  await openApp('/settings')
  // Once the button is there the page has its own, older copy of the school, which the next write
  // makes outdated.
  await screen.findByText('2 Shift (Pagi & Siang)')
  const changed = { shifts: [{ id: 'pagi', name: 'Baru', slots: [] }], class_assignments: { a: 'pagi' } }
  await tenantApi.updateTenant('cakrawala', { shift_jam_pelajaran: changed })
  await press('2 Shift (Pagi & Siang)')
  await screen.findByText('Model operasional sekolah berhasil diubah ke 2 Shift (Pagi & Siang)!')
  // The new shift name and the class assignment survive, and only the mode is added.
  expect(requests('put', school)[1]!.body).toEqual({ shift_jam_pelajaran: { ...changed, operational_mode: 'MULTI' } })
})

test('each shift shows its own bells and classes', async () => {
  await signIn()
  // Builds a shift with a single lesson, so one time range identifies it on the page.
  const shift = (id: string, start: string, end: string) => ({
    id,
    name: `Sesi ${id}`,
    slots: [{ slot: 1, start, end }],
  })
  await tenantApi.updateTenant('cakrawala', {
    shift_jam_pelajaran: {
      operational_mode: 'MULTI',
      shifts: [shift('pagi', '07:00', '07:40'), shift('siang', '12:30', '13:10')],
      class_assignments: { 'x-akl-1': 'siang' },
    },
  })
  visit('/settings')
  await screen.findByText('07:00–07:40')
  // The class is assigned to the shift siang, so the one shown first must not list it.
  expect((await screen.findByText(/^Kelas: /)).textContent).not.toContain('X AKL 1')
  await press('Sesi siang')
  await screen.findByText('12:30–13:10')
  // No comma may follow the name, which proves that it is the last class listed.
  await screen.findByText(/^Kelas: X AKL 1[^,]*$/)
  expect(screen.queryByText('07:00–07:40')).toBeNull()
})

test('a deletion is requested, counted down and taken back', async () => {
  await openApp('/settings')
  await press('Minta Penghapusan Akun')
  await answer('Ajukan Penghapusan')
  // Moments after the request slightly less than 30 days remain, which daysUntilDeletion rounds up
  // to 30.
  await screen.findByText(/dalam 30 hari\.$/, { selector: '[role=alert] p' })
  await press('Batalkan Penghapusan')
  // The page's button and the answer in the dialog have the same wording.
  await answer('Batalkan Penghapusan')
  await screen.findByText('Minta Penghapusan Akun')
  // Asks the server itself, since the page's text alone would not prove that the status was reset.
  expect((await tenantApi.getMyTenant()).data.status).toBe('ACTIVE')
})

test('student affairs save the attendance rules, and only a success is announced', async () => {
  const heard = vi.fn<(rules: unknown) => void>()
  // The listener hears one event at most, so an announcement after the failed save would use it up
  // and be caught below.
  addEventListener('kelvora-tenant-settings-updated', (event) => heard((event as CustomEvent).detail), { once: true })
  await signIn('kesiswaan@sekolah.test')
  // A week unlike the usual one shows whether the form starts from what is stored.
  const hari_sekolah = ['SENIN', 'SELASA', 'RABU']
  await tenantApi.updateTenant('cakrawala', { hari_sekolah })
  visit('/dashboard?tab=kesiswaan&subtab=aturan_absensi')
  await fillIn('Toleransi di Gerbang (menit)', '10')
  await fillIn('Jam Pulang Guru', '15:45')
  answerOnce('put', school, { body: { message: 'Server sibuk.' }, delay: 300 })
  await press('Simpan Aturan')
  // The first put is the preparation above and the second is the save under way. Leaving the page
  // is tried only once that has been sent.
  await waitFor(() => expect(requests('put', school)).toHaveLength(2))
  await press('Beranda Guru')
  await answer('Tetap di sini') // it may yet fail
  await screen.findByText('Server sibuk.')
  expect(heard).not.toHaveBeenCalled()
  await press('Simpan Aturan')
  await screen.findByText('Pengaturan aturan absensi berhasil disimpan')
  // The announced rules mix three sources: the stored school days, the two typed values, and the
  // usual 07:00 for a field left alone.
  expect(heard).toHaveBeenCalledWith(
    expect.objectContaining({
      hari_sekolah,
      toleransi_keterlambatan_menit: 10,
      jam_masuk_default: '07:00',
      jam_pulang_guru_default: '15:45',
    }),
  )
})
