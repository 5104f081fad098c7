/*
 * Tests the cooperative's board on two levels. The rules behind profiles, rights, tiles and ratios
 * are called directly, while whole pages are opened as a signed-in account and checked by their
 * Indonesian text. The page tests lean on the records that the test app serves, so counts such as
 * two waiting loans change with that data. A one-off answer has to be queued before the visit or
 * press that sends its request.
 */
import { render, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { ticketApi } from '@/cooperative/portal/api'

import { CoopExecutiveKpiCards } from './CoopExecutiveKpiCards'
import { CoopRatReadinessBanner } from './notices'
import { boardAccess, liquidityOf, resolveCoopOfficerProfile } from './rules'
import { kpiCells, ownFirst, quickActions } from './tiles'

const stats = '/cooperative/dashboard/stats'

// The first row holds two posts, yet the chair's profile wins alone. In the second no chair is
// among them, so the shared profile lists both names, in the order of the table of positions.
test.each([
  [{ isKoperasiHead: true, isKoperasiFinance: true }, 'KETUA KOP', /^Pengawasan/],
  [{ isKoperasiFinance: true, isKoperasiSecretary: true }, 'KOPERASI', /^Bendahara Koperasi • Sekretaris Koperasi$/],
  [{ isKoperasiAuditor: true }, 'PENGAWAS', /Baca Saja/],
  [{}, 'KOPERASI', /^Simpan Pinjam, Kasir/],
])('the officer %j', (flags, sidebarCode, subtitle) => {
  expect(resolveCoopOfficerProfile(flags)).toMatchObject({ sidebarCode, subtitle: expect.stringMatching(subtitle) })
})

// A pattern stands for a set of rights: a code counts as held when it matches. The first matches
// every code, the last a right to the catalogue, one to the store's sales and those of the
// meeting.
test.each([
  [/./, 'anggota simpanan pinjaman pos', 10],
  [/tickets/, 'tiket', 1],
  [/catalog|transactions|rat\./, 'produk produk rat', 2],
])('rights like %s give the cells %s', (held, opened, actions) => {
  const may = boardAccess((code) => held.test(code))
  expect(
    kpiCells({}, may)
      .map(({ opens }) => opens)
      .join(' '),
  ).toBe(opened)
  expect(quickActions({}, may)).toHaveLength(actions)
})

// The posts are the `sidebarCode` values of the officer profiles. For the store, 'pos' moves from
// last to first and the others keep their order; for the chair nothing moves.
test("a post's home leads with its own figures", () => {
  const cells = kpiCells({}, boardAccess())
  const ledBy = (post: string) => ownFirst(post, cells, ({ opens }) => opens).map(({ opens }) => opens)
  expect(ledBy('TOKO KOP')).toEqual(['pos', 'anggota', 'simpanan', 'pinjaman'])
  expect(ledBy('KETUA KOP')).toEqual(['anggota', 'simpanan', 'pinjaman', 'pos'])
})

// Without savings there is nothing to divide by, hence 0. Loans of '10' on savings of '5' come to
// 200 and are capped at 100, whereas a ratio that is handed over ready-made passes uncapped.
test.each([
  [{ totalLoans: 5 }, 0],
  [{ totalLoans: '10', totalSavings: '5' }, 100],
  [{ cashLiquidity: { loanToDepositRatio: 130 } }, 130],
])('the loan ratio of %j is %i', (figures, ratio) => expect(liquidityOf(figures).ratio).toBe(ratio))

// Both components get no figures at all. The banner must then show a dash for the member count and
// for the quorum that is derived from it.
test('missing figures are not made up', () => {
  const { container } = render(
    <MemoryRouter>
      <CoopExecutiveKpiCards stats={{}} />
      <CoopRatReadinessBanner fiscalYear={2026} />
    </MemoryRouter>,
  )
  expect(container.textContent).not.toContain('Lunas')
  expect(container.textContent).toContain('- Anggota Aktif terdaftar • Ambang Sah: - Suara')
})

test('a failed read shows no zeros, and a failed refresh no success', async () => {
  await signIn('ketuakoperasi@sekolah.test')
  answerOnce('get', stats, { status: 422, body: { message: 'Buku terkunci.' } })
  visit('/cooperative/dashboard')
  await screen.findByText('Ringkasan koperasi gagal dimuat')
  // This may only follow the wait for the failure message; earlier, the zeros could be missing
  // just because nothing had been drawn yet.
  expect(screen.queryByText('0 Orang')).toBeNull()
  await press('Coba lagi')
  await screen.findByText('2 Pengajuan Pinjaman')
  // Only the announcements are refused this time, which is enough for the whole refresh to be
  // reported as failed.
  answerOnce('get', '/cooperative/announcements', { status: 422, body: {} })
  await pressLabel('Segarkan Data')
  await screen.findByText('Gagal memperbarui data')
  expect(screen.queryByText('Data Koperasi berhasil diperbarui')).toBeNull()
})

test('an administrator without a post finds every page on the desk, an officer those that are no section', async () => {
  await openApp('/cooperative/dashboard', 'admin@sekolah.test')
  await screen.findByRole('link', { name: 'Anggota Koperasi' })
  await openApp('/cooperative/dashboard', 'koperasi@sekolah.test')
  const others = await screen.findByRole('navigation', { name: 'Halaman Lainnya' })
  expect(others.textContent).toMatch(/Kas & Bank/)
  expect(others.textContent).not.toMatch(/Anggota|Simpanan/)
})

// The number of rows is polled, because the table fills some time after the click.
test.each([
  ['Tinjau', 2],
  ['Verifikasi', 1],
])('"%s" opens just the %i that wait', async (step, count) => {
  await openApp('/cooperative/dashboard', 'ketuakoperasi@sekolah.test')
  await user.click(await screen.findByRole('link', { name: step }))
  await waitFor(() => expect(document.querySelectorAll('main tbody tr').length).toBe(count))
})

test('an officer is told only of the requests that are theirs to decide', async () => {
  await openApp('/cooperative/dashboard', 'koperasi@sekolah.test')
  await press('Eksekutif')
  await screen.findByText('Sisa Hasil Usaha', { selector: 'nav a' })
  screen.getByText('1 Pendaftar Baru')
  // The registrants' notice has been found by now, so the missing loans are not merely late. The
  // pattern ends in `$` to match any count in front of the words.
  expect(screen.queryByText(/Pengajuan Pinjaman$/)).toBeNull()
})

test('a member from outside gets the portal, and raises a ticket behind the dock’s link', async () => {
  await openApp('/cooperative/dashboard', 'anggota@sekolah.test')
  await screen.findByText('Jadwal Angsuran')
  // The portal must not even ask for the officers' figures.
  expect(requests('get', stats)).toEqual([])
  visit('/dashboard?tab=koperasi-saya&subtab=bantuan')
  await user.click(await screen.findByRole('button', { name: 'Tambah Aduan' }))
  await fillIn('Subjek', 'Kartu hilang')
  await fillIn('Isi Aduan', 'Mohon diganti.')
  await press('Kirim Aduan')
  await screen.findByText('Kartu hilang')
  expect(screen.queryByText('Pengirim')).toBeNull()
  // The real ticket is fetched before the one-off answer is queued, or this call would use that
  // answer up. With `isOwn` taken out, the page has to allow a reply without knowing whose ticket
  // it is.
  const ticket = { ...(await ticketApi.get('tiket-1')), isOwn: undefined }
  answerOnce('get', '/cooperative/tickets/tiket-1', { body: { success: true, data: ticket } })
  visit('/cooperative/tickets/tiket-1')
  await press('Kirim')
  await screen.findByText('Pesan balasan tidak boleh kosong')
  await fillIn('Balasan', 'Ada kabar?')
  await press('Kirim')
  await screen.findByText('Ada kabar?')
})

// The address asks for the savings, which somebody who is no member must not get.
test('who is no member sees the banner, and of the sections the catalogue', async () => {
  await openApp('/dashboard?tab=koperasi&subtab=simpanan', 'petugas@sekolah.test')
  await screen.findByText('Anda belum terdaftar sebagai anggota koperasi')
  screen.getByText('Katalog Toko')
  expect(screen.queryByText('Simpanan Saya')).toBeNull()
})

test('an officer’s edit changes an announcement and adds none', async () => {
  await openApp('/dashboard?tab=koperasi&subtab=pengumuman', 'koperasi@sekolah.test')
  await pressLabel('Ubah Jam layanan loket')
  await fillIn('Judul', 'Loket tutup')
  await press('Simpan Perubahan')
  await screen.findByText('Loket tutup')
  expect(screen.queryByText('Jam layanan loket')).toBeNull()
  await user.click(screen.getAllByText('Penting')[0]!) // the tab, above the badges
  // The edited notice has to go while the annual meeting's stays, which shows that the tab filters
  // the list and doesn't just empty it.
  await gone('Loket tutup')
  screen.getByText('Rapat Anggota Tahunan')
})

test('an officer answers one of several tickets, and takes it in hand', async () => {
  await signIn('ketuakoperasi@sekolah.test')
  const before = await ticketApi.list('manage')
  // The last open ticket is taken, so a page that acts on the first one whatever was clicked would
  // fail where several are open.
  const { id, subject } = before.filter(({ status }) => status === 'OPEN').at(-1)!
  visit('/cooperative/tickets')
  await user.click((await row(subject)).getByText('Lihat Percakapan'))
  await fillIn('Balasan', 'Kami periksa.')
  await press('Kirim')
  await screen.findByText('Kami periksa.')
  await choose('Status tiket', 'Diproses')
  await waitFor(async () => expect((await ticketApi.get(id)).status).toBe('IN_PROGRESS'))
  // All other tickets are compared with their state from before the reply, so a status written to
  // the wrong one would show up here.
  const others = (tickets: typeof before) => tickets.filter((one) => one.id !== id)
  expect(others(await ticketApi.list('manage'))).toEqual(others(before))
})
