/*
 * Runs the platform's console through its pages as a user would, and checks both what the screen
 * shows and which requests were sent. `openApp` or `signIn` starts each session, `answerOnce`
 * replaces a single coming answer, and `requests` gives back what was sent by method and path.
 * Some tests call the API directly, either to play a second user or to check a rule that no page
 * shows.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { answer, choose, fillIn, gone, press, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { isSupportSession, restoreSupportSession } from '@/core/addressLogin'
import { useAuthStore } from '@/core/session'
import { readSessionKey } from '@/core/storage'
import { superadminBackupsApi } from '@/platform/backups/api'
import type { ReplicationConfig } from '@/platform/backups/rules'
import { getTenantPage } from '@/platform/tenants/api'

const platform = 'superadmin@kelvora.test'
const mirrors = '/admin/backups/replication/config'
/**
 * The text may sit in an element inside the button, while `disabled` can be read only on the
 * button itself.
 */
const button = async (text: string) => (await screen.findByText(text)).closest('button')!

test('a school is added, changed, and deleted only by its exact name', async () => {
  await openApp('/tenants', platform)
  await press(/^Tambah/)
  await fillIn(/^Nama Tenant/, 'SMK Baru')
  await fillIn(/^Subdomain/, 'baru')
  await press('Simpan')
  await rowAction('SMK Baru', 'Edit')
  // Spaces alone must count as no custom domain, hence the `null` in the body below.
  await fillIn('Custom Domain (Opsional)', '  ')
  await press('Update')
  await gone('Edit Tenant')
  expect(requests('put')[0]!.body).toEqual({
    name: 'SMK Baru',
    absensi_mode: 'SIMPLE',
    subdomain: 'baru',
    domain: 'baru',
    custom_domain: null,
    status: 'ACTIVE',
  })

  await rowAction('SMK Baru', 'Hapus')
  // The trailing space makes the name differ, so the button has to stay disabled.
  await fillIn(/untuk konfirmasi/, 'SMK Baru ')
  expect((await button('Hapus Permanen')).disabled).toBe(true)
  await fillIn(/untuk konfirmasi/, 'SMK Baru{Enter}')
  await gone('SMK Baru')
})

test('schools that come without paging fill as many pages as their number', async () => {
  await signIn(platform)
  // The answer bears no paging, so 7 schools at 5 a page must be counted as 2 pages.
  const data = Array.from({ length: 7 }, (_, place) => ({ id: `${place}` }))
  answerOnce('get', '/tenants', { body: { success: true, data } })
  expect(await getTenantPage({ page: 1, limit: 5 })).toMatchObject({ total: 7, pages: 2 })
})

test('the own session is set aside only once the assistance is granted, also without remember-me', async () => {
  await signIn(platform)
  // The last argument leaves remember-me off, so this session is the one that must survive the
  // assistance.
  await useAuthStore.getState().loginAction(platform, 'rahasia', undefined, false)
  const own = readSessionKey('refresh_token')
  visit('/tenants')
  await rowAction('SMA Kencana Nusa', 'Assist Login')
  await answer('Ya, Assist Login')
  await screen.findByText('Sekolah ini belum memiliki administrator aktif.')
  // The assistance was refused, so the own session must not have been set aside.
  expect(isSupportSession()).toBe(false)

  await rowAction('SMP Samudra', 'Assist Login')
  await answer('Ya, Assist Login')
  await waitFor(() => expect(useAuthStore.getState().user?.tenant_id).toBe('samudra'))
  restoreSupportSession()
  // The round trip has to give back the very same token as before the assistance.
  expect(readSessionKey('refresh_token')).toBe(own)
})

test('the home tells a failed count, and still shows the growth', async () => {
  await signIn(platform)
  // Each call covers one request only, so three are lined up to let repeated attempts fail as
  // well.
  for (let left = 3; left; left--) answerOnce('get', '/tenants', { body: { success: false } })
  visit('/superadmin')
  await screen.findByText(/Jumlah sekolah/)
  // One child for each of twelve months, although the count itself failed.
  expect((await screen.findByLabelText('Pendaftaran sekolah per bulan')).children).toHaveLength(12)
})

test('an administrator exports a bundle, and restores from it', async () => {
  const downloads = catchDownloads()
  await openApp('/backup', 'admin@sekolah2.test')
  await press('Hanya Basis Data')
  await press('Unduh Cadangan Basis Data (.kelvora)')
  await screen.findByText('Paket cadangan .kelvora berhasil diunduh!')
  // Attendance belongs to the database, so it stays included while media is left out.
  const sent = {
    tenantId: 'samudra',
    mode: 'DATABASE_ONLY',
    includeDatabase: true,
    includeAttendance: true,
    includeMedia: false,
  }
  expect(requests('post', '/academic/backup/export-async')[0]!.body).toEqual(sent)

  const { file, name } = downloads[0]!
  // The exported bytes are uploaded again under their own name, so the restore reads a bundle that
  // the export really made.
  await user.upload(screen.getByLabelText('Berkas cadangan'), new File([await file.arrayBuffer()], name))
  // The export offers a choice with the same text, so the search is confined to the restore's
  // group.
  await user.click(within(await screen.findByRole('group', { name: 'Mode Pemulihan' })).getByText('Hanya Basis Data'))
  await press('Pulihkan Data')
  await answer('Mulai Pemulihan')
  // Waits for the job's end before the request is examined.
  await (await row('Pemulihan Data (Restore)')).findByText('SELESAI')
  expect(requests('post', '/academic/backup/import-async')[0]!.query).toMatchObject({ restoreMode: 'DATABASE_ONLY' })
})

test('a snapshot is made of the chosen school, restored into the named one, and leaves without photos', async () => {
  const downloads = catchDownloads()
  await openApp('/superadmin/backups', platform)
  await user.click((await screen.findAllByText('Unduh'))[1]!)
  // The first download has to be complete here, as the later count of 2 includes it.
  await waitFor(() => expect(downloads).toHaveLength(1))
  await press('Buat Snapshot')
  await choose(/^Pilih Target/, /^SMP Samudra/)
  await press('Buat Snapshot Sekarang')
  await gone('Buat Snapshot Sekarang')
  await user.click(screen.getAllByText('Pulih')[0]!)
  await fillIn('Target Tenant ID', 'kencana')
  await press('Pulihkan')
  await gone('Pulihkan Snapshot')
  await press('Ekspor Migrasi')
  await choose(/^Pilih Sekolah/, 'SMP Samudra')
  await press('Sertakan Berkas Foto / Media MinIO')
  await press('Unduh Paket .kelvora')
  await waitFor(() => expect(downloads).toHaveLength(2))
  // The list is compared in order and in length: snapshot, restore, export, and no other post.
  expect(requests('post').map(({ body }) => body)).toMatchObject([
    { tenantId: 'samudra' },
    { newTenantId: 'kencana' },
    { tenantId: 'samudra', includeAttendance: true, includeMedia: false },
  ])
})

test('an import in place is offered only once a school is chosen', async () => {
  await openApp('/superadmin/backups', platform)
  // Fetched directly rather than through the page, as only its content matters here.
  const bundle = await (await superadminBackupsApi.downloadBlob('contoh-5')).arrayBuffer()
  await press('Impor Migrasi')
  await user.upload(await screen.findByLabelText('Berkas cadangan'), new File([bundle], 'a.kelvora'))
  // The suggestion comes from the bundle's own subdomain, `samudra`, with `-demo` added.
  expect(await screen.findByLabelText('Subdomain Baru')).toHaveProperty('value', 'samudra-demo')
  expect(screen.queryByText('Pulihkan ke sekolah tujuan')).toBeNull()
  await choose('Sekolah Tujuan', 'SMA Kencana Nusa')
  await press('Mulai Impor')
  await screen.findByText('Sinkronisasi selesai!')
  // Query values travel as text, hence 'false' in quotes.
  expect(requests('post', '/admin/backups/import-bundle')[0]!.query).toMatchObject({
    targetTenantId: 'kencana',
    cloneMode: 'false',
  })
})

test('mirrors cannot be saved over until they are read, and each keeps its own settings', async () => {
  await openApp('/superadmin/backups', platform)
  // Makes the first reading of the settings fail, so the form has nothing to show yet.
  answerOnce('get', '/admin/backups/replication/config', { body: { message: 'Server sibuk.' } })
  await press('Replikasi')
  await screen.findByText('Server sibuk.')
  // Saving now would overwrite the stored settings with defaults, so the button must be absent.
  expect(screen.queryByText('Simpan Replikasi')).toBeNull()
  await press(/Coba lagi/i)
  await press('Sinkronkan Semua')
  await screen.findByText('Online • 3 arsip')
  // The fields come in the order of the tiers, tier 2 first.
  const [near, far] = screen.getAllByLabelText<HTMLInputElement>('Bucket')
  // Noted before the save, to prove that editing tier 3 leaves tier 2 as it was.
  const nearby = near!.value
  await user.clear(far!)
  await user.type(far!, 'awan')
  await press('Simpan Replikasi')
  await screen.findByText('Pengaturan replikasi multi-tier disimpan!')
  expect(requests('post', mirrors)[0]!.body).toMatchObject({ tier2: { bucket: nearby }, tier3: { bucket: 'awan' } })
})

test('what a colleague has made of the mirrors stays, also when a save fails, and is replaced only on request', async () => {
  await openApp('/superadmin/backups', platform)
  await press('Replikasi')
  const [region] = await screen.findAllByLabelText('Region')
  await user.type(region!, '-baru')
  const { data } = await superadminBackupsApi.getReplicationConfig()
  // Saves around the page, as another user would: the stored settings with some fields of tier 2
  // replaced.
  const colleague = (tier2: object) =>
    superadminBackupsApi.saveReplicationConfig({ ...data, tier2: { ...data!.tier2, ...tier2 } } as ReplicationConfig)
  // Touches another field than the one typed in, so both changes can be kept.
  await colleague({ bucket: 'milik-rekan' })
  // The first save fails, and the second must still bring both changes together.
  answerOnce('post', mirrors, { status: 500, body: { message: 'Server sibuk.' } })
  await press('Simpan Replikasi')
  await screen.findByText('Server sibuk.')
  await press('Simpan Replikasi')
  await screen.findByText('Pengaturan replikasi multi-tier disimpan!')
  // The bucket is the colleague's, the region the user's own.
  const sent = { bucket: 'milik-rekan', region: 'us-east-1-baru' }
  expect(requests('post', mirrors).at(-1)!.body).toMatchObject({ tier2: sent })

  // Typing into a disabled field has no effect, so the test waits until the form is open again.
  await waitFor(() => expect(screen.getAllByLabelText('Region')[0]!.matches(':disabled')).toBe(false))
  await user.type(screen.getAllByLabelText('Region')[0]!, '-2')
  // Now both have changed the same field, which cannot be merged and has to be asked about.
  await colleague({ ...sent, region: 'lain' })
  await press('Simpan Replikasi')
  await screen.findByText(/“lain”/)
  // The colleague's saves are posts to the same path, so only the increase counts.
  const before = requests('post', mirrors).length
  await answer('Ganti dan simpan')
  await waitFor(() => expect(requests('post', mirrors)).toHaveLength(before + 1))
  expect(requests('post', mirrors).at(-1)!.body).toMatchObject({ tier2: { ...sent, region: 'us-east-1-baru-2' } })
})

test('a bundle’s download may take ten minutes, and a failed job ends the wait', async () => {
  await signIn(platform)
  const timeout = vi.spyOn(AbortSignal, 'timeout')
  // Restores the spy even if an expectation fails, so later tests get the real `timeout`.
  onTestFinished(() => timeout.mockRestore())
  await superadminBackupsApi.downloadBlob('contoh-5')
  // 600,000 ms are ten minutes.
  expect(timeout).toHaveBeenLastCalledWith(600_000)
  answerOnce('get', '/academic/backup/jobs/1/status', { body: { success: true, data: { status: 'FAILED' } } })
  await expect(superadminBackupsApi.pollJobUntilDone('1')).rejects.toThrow('Pekerjaan background gagal.')
})

test('after a restart the page waits until the server answers', async () => {
  await openApp('/settings/system-update', platform)
  await press('Paksa Restart')
  await answer('Ya, Restart Layanan')
  await screen.findByText('Perintah restart telah dikirim ke PM2.')
  await screen.findByText('Menunggu server menjawab kembali...')
  await screen.findByText('Semua layanan berjalan.')
  // More than one request shows that the page kept asking until the server answered.
  expect(requests('get', '/system/update/status').length).toBeGreaterThan(1)
})

test.each([
  ['/settings/backup', 'kurikulum'],
  ['/superadmin/backups', 'admin'],
  ['/settings/system-update', 'admin'],
])('%s is closed to %s', async (path, who) => {
  await openApp(path, `${who}@sekolah.test`)
  // `findAllByText` allows for the text appearing more than once.
  expect(await screen.findAllByText('Access Denied')).not.toEqual([])
})
