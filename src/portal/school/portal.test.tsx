/*
 * Runs the school portal and its management page through the screen, against answers that the test
 * helpers give and record. Each screen test opens a school or signs in, queues failures with
 * answerOnce before the step that triggers the request, acts as a user would, and then checks both
 * the screen and the recorded requests. A few tests call the rules and the API directly. The
 * visitor cache is one object for the whole module, so it is emptied before every test.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { beforeEach, expect, test } from 'vitest'

import { visitorCache } from '@/portal/state'

import { publicPortalApi } from './api'
import { toICalendar } from './iCalendar'
import { slugOf, toDocumentFile } from './rules'

beforeEach(() => visitorCache.clear())

const at = (name: string) => `/public/portal/cakrawala/${name}`

// The query wins over the host, a subdomain wins over the default, and a host outside the
// platform's domain gets the default.
test.each([
  ['sekolah=xyz', 'abc.kelvora.test', 'xyz'],
  ['', 'cakrawala2.kelvora.test', 'cakrawala2'],
  ['', 'localhost', 'cakrawala'],
])('?%s on %s is the school %s', (query, host, slug) => {
  expect(slugOf(new URLSearchParams(query), host, 'kelvora.test', 'cakrawala')).toBe(slug)
})

test('saved files have their names, and no text breaks a line of the calendar', () => {
  const event = {
    id: 'a',
    judul: 'Libur\r\nPanjang',
    jenis: '',
    tanggal_mulai: '2026-12-29',
    tanggal_selesai: '2026-12-31',
  }
  const { name, text } = toICalendar([event], 'SMK Negeri 2   Kota', 'kelvora.test')
  // The three spaces before Kota become a single hyphen.
  expect(name).toBe('Kalender-Akademik-SMK-Negeri-2-Kota.ics')
  // The line break in the title must turn into a space, since a raw one would end the SUMMARY line
  // early.
  expect(text).toContain('DTEND;VALUE=DATE:20270101\r\nSUMMARY:Libur Panjang\r\nEND:VEVENT')
  // The dot and the slash each become an underscore, so the number cannot name a folder.
  expect(toDocumentFile({ nomor_dokumen: '421.5/082', judul: '', kategori: '', tanggal_publikasi: '' }).name).toBe(
    '421_5_082.txt',
  )
})

test('no slug leads to another path', async () => {
  openNewSchool()
  for (const slug of ['../../auth/login', '..', 'manage'])
    await expect(publicPortalApi.getProfile(slug)).rejects.toBeInstanceOf(Error)
  // All three slugs are rejected, but one request is recorded: the slashes of the first are
  // encoded and stay inside one path segment, while '..' and 'manage' are refused before anything
  // is sent.
  expect(requests().map(({ path }) => path)).toEqual(['/public/portal/..%2F..%2Fauth%2Flogin/profile'])
})

test('a visitor signs the guest book and tracks a ticket, although the pulse has failed and lessons cannot be shown', async () => {
  openNewSchool()
  answerOnce('get', at('live-pulse'), { status: 500 })
  // A grade without label or subjects, and projects that are null: the page has to open all the
  // same.
  answerOnce('get', at('curriculum-p5'), { body: { success: true, data: { struktur: [{}], p5: null } } })
  visit('/portal/cakrawala')
  await press('Buku Tamu PTSP')
  // Pins how many public requests the opened portal makes, so a section that starts to read
  // something more has to change this number.
  expect(requests().filter(({ path }) => path.startsWith('/public/'))).toHaveLength(13)
  expect(screen.queryByText('Live School Pulse')).toBeNull()
  await fillIn(/^Nama Lengkap/, ' Budi ')
  await fillIn(/^Keperluan/, 'Legalisir')
  await press('Kirim')
  // The code is read off the receipt because the test cannot know it beforehand.
  const code = (await screen.findByText(/^PTSP-\d+/)).textContent
  // The spaces around the name are gone, and the institution left blank has been filled with the
  // general public.
  expect(requests('post')[0]!.body).toMatchObject({ nama_tamu: 'Budi', instansi_tamu: 'Masyarakat Umum / Wali Siswa' })
  await pressLabel('Tutup')
  await user.click(screen.getByText('Layanan', { selector: 'button' }))
  await press('Lacak Tiket')
  // Typed in lower case, the code must still find its ticket.
  await fillIn(/^Masukkan Nomor Tiket/, code.toLowerCase())
  await press('Lacak')
  await screen.findByText('Budi')
  answerOnce('get', at('track-ticket/SRA-20261109-DEMO'), { status: 502 })
  await press('SRA-20261109-DEMO')
  await screen.findByText(/tidak dapat dihubungi/)
  // A failed second question must also take the first answer away, or Budi's ticket would seem to
  // belong to the new number.
  expect(screen.queryByText('Budi')).toBeNull()
})

test('a visitor reads another class, checks a certificate and sends a wish', async () => {
  openNewSchool()
  visit('/portal/cakrawala')
  // Looks the timetable up again on every call, so the comparison below sees the present text and
  // not an old element.
  const lessons = async () => (await screen.findByLabelText('Jadwal seminggu')).textContent
  const first = await lessons()
  await choose('Kelas', 'XII TKRO 1')
  // The new class is read after the choice, so the text is polled until it differs.
  await waitFor(async () => expect(await lessons()).not.toBe(first))
  expect(requests('get', at('class-schedule')).at(-1)!.query).toEqual({ kelas_id: 'xii-tkro-1' })

  const service = async (name: string) => {
    await user.click(screen.getByText('Layanan', { selector: 'button' }))
    await press(name)
  }
  await service('Verifikasi Dokumen')
  await press(/^Sertifikat Uji Kompetensi/)
  await fillIn(/^Nomor Dokumen/, 'ukk-1')
  await press('Cek')
  await screen.findByText('Verifikasi Gagal')
  // The kind of document chosen on screen travels as its own path segment, before the number.
  expect(requests().at(-1)!.path).toBe(at('verify/UKK/ukk-1'))
  await pressLabel('Tutup')

  await service('Kirim Aspirasi')
  await choose('Perihal', 'Sarana Sekolah')
  await fillIn(/^Isi Aspirasi/, 'Tambah keran air')
  await press('Kirim')
  await screen.findByText(/sudah tercatat/)
  expect(requests('post').at(-1)!.body).toMatchObject({ kategori: 'Sarana Sekolah', pesan: 'Tambah keran air' })
})

test('a failed staff read fails the portal', async () => {
  openNewSchool()
  // The staff read is one that the portal cannot do without, unlike the pulse in the guest book
  // test.
  answerOnce('get', at('staff'), { status: 500 })
  visit('/portal/cakrawala')
  await screen.findByText('Portal Tidak Ditemukan')
  expect(screen.queryByText('Buku Tamu PTSP')).toBeNull()
})

test('an article is published without losing unsaved settings, and runs nothing', async () => {
  await openApp('/management/web-sekolah')
  await fillIn('Judul Spanduk', 'Halo')
  // Pressed before the article is written, so that the switch too must survive the publishing.
  await press('Pengumuman kelulusan aktif')
  await press('Warta')
  await press('Tulis Warta')
  await fillIn('Judul', 'Uji Coba')
  await fillIn('Ringkasan', 'Singkat')
  await fillIn('Isi Warta (HTML)', '<p onclick="x()">Isi</p><script>x()</script>')
  await press('Terbitkan')
  await screen.findByLabelText('Ubah Uji Coba')
  await press('Simpan Pengaturan')
  await screen.findByText(/^Pengaturan Web Sekolah berhasil/)
  // The article goes out first and the settings second. Switches travel as the texts 'true' and
  // 'false', and an article without a picture sends null.
  expect(requests('post').map(({ body }) => body)).toMatchObject([
    { excerpt: 'Singkat', cover_image: null, author_name: 'Humas Sekolah' },
    {
      web_hero_title: 'Halo',
      web_ppdb_active: 'true',
      web_graduation_announce_active: 'false',
      web_misi: [],
    },
  ])
  visit('/portal/cakrawala/berita/uji-coba')
  // The markup must match exactly: the paragraph stays, while its onclick and the script element
  // are gone.
  expect((await screen.findByText('Isi')).parentElement!.innerHTML).toBe('<p>Isi</p>')
})

test('an article is changed in its place, and deleted', async () => {
  await openApp('/management/web-sekolah')
  const titles = async () => (await publicPortalApi.getArticles('cakrawala')).data!.map(({ title }) => title)
  const before = await titles()
  await press('Warta')
  await pressLabel('Ubah Tim PPLG Juara Lomba Kompetensi Siswa')
  await fillIn('Judul', 'Tim PPLG ke Tingkat Nasional')
  await press('Simpan Perubahan')
  await pressLabel('Hapus Tim PPLG ke Tingkat Nasional')
  expect(requests('put')).toMatchObject([{ body: { category: 'PRESTASI', content: expect.stringContaining('<h2>') } }])
  const others = before.filter((title) => title !== 'Tim PPLG Juara Lomba Kompetensi Siswa')
  // The question has been raised but not answered, so the article must still be there under its
  // new title. Both lists are sorted because its position is not what is checked.
  expect((await titles()).toSorted()).toEqual([...others, 'Tim PPLG ke Tingkat Nasional'].toSorted())
  await answer('Ya, Hapus')
  await gone('Tim PPLG ke Tingkat Nasional')
  expect(await titles()).toEqual(others)
  // Changing an article must go through put alone. A post would have created a second one.
  expect(requests('post')).toEqual([])
})

test("without the production unit's number, no link orders from a stranger", async () => {
  await signIn()
  await publicPortalApi.saveWebConfig({ web_tefa_whatsapp: '' })
  visit('/portal/cakrawala')
  // Waits until the production unit's section is drawn. Before that, the missing link would prove
  // nothing.
  await screen.findAllByText('LAYANAN TEFA TERSEDIA')
  expect(screen.queryByText('Pesan Jasa / Produk')).toBeNull()
})

test("the platform's staff write for the school that they have chosen", async () => {
  await openApp('/management/web-sekolah', 'superadmin@kelvora.test')
  await choose('Sekolah', /Cakrawala/)
  await fillIn('Judul Spanduk', 'Halo')
  await press('Simpan Pengaturan')
  await screen.findByText(/^Pengaturan Web Sekolah berhasil/)
  // Read back through the public profile, where the field typed on the form appears as hero_title.
  expect((await publicPortalApi.getProfile('cakrawala')).data?.web_config?.hero_title).toBe('Halo')
})

test('settings that could not be read cannot be saved', async () => {
  await signIn()
  answerOnce('get', at('profile'), { status: 500 })
  visit('/management/web-sekolah')
  await screen.findByText('Pengaturan gagal dimuat')
  // Without the stored settings the form would start empty, and saving it could overwrite them.
  expect(screen.queryByText('Simpan Pengaturan')).toBeNull()
})
