/*
 * Works the internship pages through the running app, as the office, a supervisor and an intern
 * would, and checks the outcome on the screen, in the records and in the requests sent. Most tests
 * first read the records through the API to choose whom to act on, then act by way of the visible
 * labels, and finally read again. Changes are awaited with waitFor, because a click returns before
 * its request has been answered. Some tests also write through the API, to set up a past placement
 * or to change one behind the open page's back.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, column, fillIn, gone, onPhone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { sekolahApi } from '@/academic/api'
import { addDays } from '@/core/days'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import type { PklRecapRow } from '@/internship/recap/rules'
import { correspondenceApi } from '@/office/api'
import { siswaApi } from '@/students/api'

import { hubinApi } from './api'

/**
 * Keyed by the kind in the table below, so that one test can serve both registers.
 */
const records = {
  lowongan: { path: '/hubin/bkk', read: hubinApi.getLowongan },
  order: { path: '/hubin/tefa', read: hubinApi.getTefaOrders },
}

type Found = { id: string } & Record<string, unknown>

// What is typed and what is stored differ on purpose: the text '7' must arrive as the number 7,
// and a vacancy's closing date must run to 23:59 of its day though the test leaves that field
// alone. The two pages also reach their buttons differently, hence an edit and a remove of their
// own.
test.each([
  {
    kind: 'lowongan' as const,
    named: 'judul_posisi',
    save: 'Simpan Perubahan',
    typed: { 'Judul Posisi': 'Teknisi Jaringan', Kuota: '7' },
    stored: { judul_posisi: 'Teknisi Jaringan', kuota: 7, tanggal_tutup: expect.stringMatching(/T23:59/) },
    edit: (name: string) => pressLabel(`Ubah ${name}`),
    remove: (name: string) => pressLabel(`Hapus ${name}`),
  },
  {
    kind: 'order' as const,
    named: 'nama_proyek',
    save: 'Simpan Perubahan',
    typed: { 'Nama Proyek / Order': 'Aplikasi Kasir', Deskripsi: 'Tahap kedua' },
    stored: { nama_proyek: 'Aplikasi Kasir', deskripsi: 'Tahap kedua' },
    edit: (name: string) => rowAction(name, 'Ubah'),
    remove: (name: string) => rowAction(name, 'Hapus'),
  },
])('of several records ($kind) an edit changes one with all its fields, and a deletion takes one', async (register) => {
  const { path, read } = records[register.kind]
  // Sorted by id, so that index 1 is the same record before and after the edit, whatever order the
  // list comes in.
  const all = async () => (await read<Found>({ limit: 100 })).rows.toSorted((a, b) => a.id.localeCompare(b.id))
  await openApp(path, 'hubin@sekolah.test')
  const before = await all()
  // One that has applicants would only be closed.
  const [second, last] = [before[1]!, before.at(-1)!]
  await register.edit(String(second[register.named]))
  for (const [label, text] of Object.entries(register.typed)) await fillIn(label, text)
  await press(register.save)
  // The old record is spread first and the typed values over it, so a field that the form drops on
  // saving makes this fail.
  await waitFor(async () =>
    expect((await all())[1]).toEqual(expect.objectContaining({ ...second, ...register.stored })),
  )
  // An edit that added a record instead of changing one would show here.
  expect(await all()).toHaveLength(before.length)

  await register.remove(String(last[register.named]))
  await answer('Hapus')
  // Comparing the whole list of ids shows that the right record went and that no other went with
  // it.
  await waitFor(async () =>
    expect((await all()).map(({ id }) => id)).toEqual(before.filter((one) => one !== last).map(({ id }) => id)),
  )
})

test('the office changes one placement, finishes two of three, and deletes one', async () => {
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  // In the order of the list, of which the first page is shown.
  const placed = () => hubinApi.getPenempatan({ limit: 500 })
  const before = await placed()
  // Only active placements qualify, since two of them are to be finished later. Taking the first
  // three keeps them on the page that is shown.
  const ids = before.flatMap(({ id, status }) => (status === 'AKTIF' ? id : [])).slice(0, 3)
  // Looks them up by id and not by status, so that they are still found once they are finished.
  const three = async () => (await placed()).filter(({ id }) => ids.includes(id))
  const [a, b, c] = await three()
  const nameOf = (one = a) => one!.Siswa!.nama_siswa!

  await rowAction(nameOf(b), 'Ubah Penempatan')
  await choose('Mitra Industri', /Percetakan/)
  await press('Simpan Perubahan')
  // The new partner in the row shows that the change has come back to the page, so the records can
  // be read after it.
  await (await row(nameOf(b))).findByText('Percetakan Sinar Jaya Abadi')
  const { siswa_id, pembimbing_id, tanggal_mulai, tanggal_selesai } = b!
  const kept = { siswa_id, pembimbing_id, tanggal_mulai, tanggal_selesai }
  // Only the partner of the middle one may change; its student, supervisor and period stay, and so
  // does the first one's partner.
  expect(await three()).toMatchObject([{ mitra_id: a!.mitra_id }, { mitra_id: 'mitra-8', ...kept }, { id: c!.id }])
  expect(await placed()).toHaveLength(before.length)

  await rowAction(nameOf(c), 'Input Nilai')
  await fillIn(/^Soft Skills/, '80')
  await fillIn(/^Teknis/, '90')
  await fillIn(/^Kedisiplinan/, '70')
  await press('Simpan Nilai')
  await gone('Simpan Nilai')
  // The grades must land on the third placement alone, so those of the other two are compared with
  // what they had before.
  const given = { soft_skills: 80, technical_skills: 90, discipline: 70 }
  expect((await three()).map(({ nilai_json }) => nilai_json)).toEqual([
    a!.nilai_json,
    b!.nilai_json,
    expect.objectContaining(given),
  ])

  // The middle one is left unticked and has to remain AKTIF below.
  for (const one of [a, c]) await pressLabel(`Pilih ${nameOf(one)}`)
  await press('Tandai Selesai')
  await answer('Tandai Selesai')
  await waitFor(async () =>
    expect((await three()).map(({ status }) => status)).toEqual(['SELESAI', 'AKTIF', 'SELESAI']),
  )
  // A finished placement can be deleted too, and the other two must outlast it.
  await rowAction(nameOf(a), 'Hapus Penempatan')
  await answer('Hapus')
  await waitFor(async () => expect((await three()).map(({ id }) => id)).toEqual([b!.id, c!.id]))
})

test('two of a class are placed at one partner at once', async () => {
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  // Name and NIS are joined by a space to match the dialog's labels once their brackets are
  // removed: "Name (123)" becomes "Name 123".
  const at = async () =>
    (await hubinApi.getPenempatan({ limit: 500 })).flatMap(({ mitra_id, Siswa }) =>
      mitra_id === 'mitra-5' ? `${Siswa?.nama_siswa} ${Siswa?.nis}` : [],
    )
  const before = await at()
  await pressLabel('Plotting Massal')
  await choose('Kelas', /^XI AKL 1/)
  // Takes only labels that end in a number in brackets, which leaves out students marked "(PKL
  // kedua)". The selector keeps the search inside the dialog.
  const students = await screen.findAllByLabelText(/\(\d+\)$/, { selector: '[role=dialog] *' })
  // The second and third student, so that a mere choice of the first ones would be noticed.
  const chosen = students.slice(1, 3)
  const names = chosen.map((one) => (one as HTMLInputElement).labels![0]!.textContent.replace(/[()]/g, ''))
  for (const one of chosen) await user.click(one)
  await choose(/^Mitra Industri/, /^Hotel Puri/)
  await press('Tempatkan 2 Siswa')
  // Both sides are sorted because the order of the list is of no concern here. Those who were at
  // the partner before must still be there.
  await waitFor(async () => expect((await at()).toSorted()).toEqual([...before, ...names].toSorted()))
})

test('who is back from a first internship is placed for a second with others', async () => {
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  const [student] = await siswaApi.getAll({ kelas_id: 'xi-akl-1' })
  const siswa_id = student!.id
  // Ran from 60 days ago until yesterday, so it is over by its dates; no status is given.
  const first = { tanggal_mulai: addDays(getTenantToday(), -60), tanggal_selesai: addDays(getTenantToday(), -1) }
  await hubinApi.createPenempatan({ siswa_id, mitra_id: 'mitra-8', ...first })
  await pressLabel('Plotting Massal')
  await choose('Kelas', /^XI AKL 1/)
  // The label has the mark of a second internship, which tells the office why this student is on
  // offer again.
  await user.click(await screen.findByLabelText(`${student!.nama_siswa} (PKL kedua)`))
  await choose(/^Mitra Industri/, /^Hotel Puri/)
  await press('Tempatkan 1 Siswa')
  const own = async () => (await hubinApi.getPenempatan({ limit: 500 })).filter((one) => one.siswa_id === siswa_id)
  // Two placements, because the first must be kept and not overwritten.
  await waitFor(async () => expect(await own()).toHaveLength(2))
})

/**
 * For pages whose filters appear only after a button is pressed.
 */
const narrowed = async (filter: string, choice: string) => {
  await pressLabel('Saringan')
  await choose(filter, choice)
}

// Each case has a page, the column to watch, the value to narrow to and the page's own way of
// doing so.
test.each([
  [
    '/hubin/penempatan',
    'Status',
    'Periode Berakhir',
    async (text: string) => user.click((await screen.findAllByText(text))[0]!),
  ],
  ['/hubin/mitra', 'Status & Dokumen MoU', 'MoU Aktif', async (text: string) => press(new RegExp(`^${text} \\(`))],
  ['/hubin/tracer', 'Status', 'MENCARI KERJA', async (text: string) => narrowed('Status', text)],
])('%s is narrowed by %s to "%s"', async (path, head, text, narrow) => {
  await openApp(path, 'hubin@sekolah.test')
  // Narrowing has to wait for the list; before that there would be nothing to narrow.
  await waitFor(() => expect(column(head).length).toBeGreaterThan(1))
  await narrow(text)
  // Collects the cells that do not begin with the chosen value, so a failure names the rows that
  // slipped through.
  await waitFor(() => expect(column(head).filter((cell) => !cell.startsWith(text))).toEqual([]))
  // An empty table would pass the check above, so something must be left.
  expect(column(head)).not.toEqual([])
})

test("a student's history has the placements of every year", async () => {
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  const { siswa_id, Siswa } = (await hubinApi.getPenempatan({ limit: 500 })).find(({ id }) => id === 'pkl-1')!
  // Belongs to another school year than the student's present placement, which is what the history
  // must look beyond.
  const past = { tahun_pelajaran_id: 'tp-2025', tanggal_mulai: '2026-04-01', tanggal_selesai: '2026-06-30' }
  await hubinApi.createPenempatan({ siswa_id, mitra_id: 'mitra-1', status: 'SELESAI', ...past })
  await fillIn('Pencarian', Siswa!.nama_siswa!)
  await rowAction(Siswa!.nama_siswa!, 'Riwayat Penempatan')
  // The placement that was there and the one just made.
  expect(await screen.findByText('Total: 2 Data')).toBeTruthy()
})

test("a month's figures are those of all interns", async () => {
  await openApp('/hubin/absensi', 'hubin@sekolah.test')
  await press('Rekap Bulanan')
  const bulan = '2026-11'
  fireEvent.change(await screen.findByLabelText('Bulan'), { target: { value: bulan } })
  const rows = await hubinApi.getRekapBulananPkl<PklRecapRow>({ bulan })
  // Adds up the named counts over all rows: an intern with 2 days SAKIT and 1 day IZIN brings 3 to
  // the joint figure.
  const days = (...kinds: ('SAKIT' | 'IZIN' | 'ALPA')[]) =>
    rows.flatMap((one) => kinds.map((kind) => one[kind])).reduce((sum, count) => sum + count, 0)
  for (const [title, count] of Object.entries({ 'Sakit & Izin': days('SAKIT', 'IZIN'), Alpa: days('ALPA') })) {
    // The title and its figure are separate elements, so the search climbs to the grid that holds
    // both.
    const cell = (await screen.findByText(title)).closest('[class*=grid]')!
    await waitFor(() => expect(cell.textContent).toContain(`${count} hari`))
  }

  // The last month of the year before is still to be had.
  const past = { tahun_pelajaran_id: 'tp-2025', tanggal_mulai: '2026-04-01', tanggal_selesai: '2026-06-30' }
  await hubinApi.createPenempatan({ siswa_id: 'siswa-0001', mitra_id: 'mitra-1', ...past })
  const [intern] = await hubinApi.getRekapBulananPkl<PklRecapRow>({ bulan: '2026-06' })
  fireEvent.change(screen.getByLabelText('Bulan'), { target: { value: '2026-06' } })
  // Finding the row is itself the check, as it waits for the name to appear.
  await row(intern!.nama_siswa)
})

test("an assignment letter leaves with the register's number, as a colleague has last changed the placement", async () => {
  withoutPictures()
  // Replaced so that no print dialog is called for and the calls can be counted.
  const print = vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  // The post is enough: schools word its rights themselves.
  useAuthStore.setState(({ user }) => ({ user: { ...user!, capabilities: ['hubin.pkl.manage'] } }))
  const [intern] = await hubinApi.getPenempatan({ limit: 1 })
  // The row must be on the page before the update below, so that the page has already read the old
  // end date.
  await row(intern!.Siswa!.nama_siswa!)
  const { siswa_id, mitra_id, tanggal_mulai } = intern!
  const until = { tanggal_mulai: tanggal_mulai!, tanggal_selesai: '2027-04-30' }
  // Goes past the page, as a change by somebody else would. The letter must therefore fetch the
  // placement again and not trust the list.
  await hubinApi.updatePenempatan(intern!.id, { siswa_id, mitra_id, ...until })
  await rowAction(intern!.Siswa!.nama_siswa!, 'Cetak Surat Tugas')
  const button = (await screen.findByText('Cetak Dokumen')).closest('button')!
  // The print button is disabled at first, and a click on it then would do nothing.
  await waitFor(() => expect(button.disabled).toBe(false))
  await user.click(button)
  await waitFor(() => expect(print).toHaveBeenCalledOnce())
  // getByText throws if nothing matches, so this line checks the number without an expect.
  screen.getByText(/^Nomor: 800 \/ \d+ \/ HUBIN \/ \d+$/)
  // It is opened again with the principal of its day.
  const { kepala_sekolah } = await sekolahApi.getProfile()
  // Exactly one letter is registered, and its stored content has the new end date and the
  // principal, from which it can be printed again.
  expect(requests('post', '/correspondence/surat-keluar')).toMatchObject([
    {
      body: {
        siswa_id: intern!.siswa_id,
        dokumen: {
          isi: {
            peserta: [{ periode: expect.stringContaining('30 Apr 2027') }],
            penandatangan: { nama_kepala_sekolah: kepala_sekolah },
          },
        },
      },
    },
  ])
})

test('of a placement that is over, the letter is printed again with the number, date and signer of its day', async () => {
  withoutPictures()
  const print = vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  const { id, siswa_id, mitra_id, Siswa, Mitra } = (await hubinApi.getPenempatan({ limit: 1 }))[0]!
  const name = Siswa!.nama_siswa!
  // The period in the stored letter ends on 30 October, while the placement is changed below to
  // end on 6 November. The two differ so that the source of the printed letter can be told.
  const peserta = [
    { nama: name, nis: Siswa!.nis!, kelas: 'XI', periode: '13 Jul 2026 s/d 30 Okt 2026', pembimbing: '' },
  ]
  const signed = { kota: 'Garut', nama_kepala_sekolah: 'Drs. Asep' }
  await correspondenceApi.createSuratKeluar({
    nomor_surat: '800 / 7 / HUBIN / 2026',
    judul: `Surat Tugas PKL: ${name}`,
    tujuan_surat: Mitra!.nama!,
    tanggal_surat: '2026-07-10',
    isi_ringkas: 'Digenerasikan dari modul Cetak Berkas (hubin). Agenda: -',
    kategori_surat: 'Dinas',
    dokumen: { jenis: 'surat_tugas_pkl', isi: { mitra: Mitra!.nama!, alamat: '', peserta, penandatangan: signed } },
  })
  const period = { tanggal_mulai: '2026-07-13', tanggal_selesai: '2026-11-06' }
  // Finished only after the letter was registered, as it would be in practice.
  await hubinApi.updatePenempatan(id, { siswa_id, mitra_id, ...period, status: 'SELESAI' })
  await rowAction(name, 'Cetak Surat Tugas')
  await screen.findByText('Nomor: 800 / 7 / HUBIN / 2026')
  // Signer, town and date are those of the stored letter, not those of the day of printing.
  for (const text of ['Drs. Asep', /^Garut, 10 Juli 2026/]) expect(screen.getByText(text)).toBeTruthy()
  const button = screen.getByText('Cetak Dokumen').closest('button')!
  await waitFor(() => expect(button.disabled).toBe(false))
  await user.click(button)
  await waitFor(() => expect(print).toHaveBeenCalledOnce())
  // The one request is the letter registered by this test itself; printing it again must not take
  // a new number.
  expect(requests('post', '/correspondence/surat-keluar')).toHaveLength(1)
})

test("a supervisor's letter names all at the partner", async () => {
  withoutPictures()
  await signIn('pembimbing@sekolah.test')
  const own = (await hubinApi.getMyPenempatan()).filter(({ status }) => status === 'AKTIF')
  // Keeps those who are not the first at their partner. With partners m1, m2, m1 that is the
  // third, so the partner surely has two interns.
  const together = own.filter((one, _, all) => all.find(({ mitra_id }) => mitra_id === one.mitra_id) !== one)[0]!
  const [first] = own.filter(({ mitra_id }) => mitra_id === together.mitra_id)
  // The general placement list is made to answer with nothing, so a letter that drew its names
  // from there would lack the second intern.
  const none = { body: { success: true, data: [] } }
  answerOnce('get', '/hubin/penempatan', none)
  visit('/dashboard?tab=pembimbing_pkl&subtab=bimbingan')
  await row(first!.Siswa!.nama_siswa!)
  answerOnce('get', '/hubin/penempatan', none)
  await rowAction(first!.Siswa!.nama_siswa!, 'Cetak Surat Tugas Kolektif')
  // Only a table cell inside the dialog counts, since the same name may stand in the list behind
  // it.
  expect(await screen.findByText(together.Siswa!.nama_siswa!, { selector: '[role=dialog] td' })).toBeTruthy()
})

test('an intern checks in and out at the partner, and hands in a sick note', async () => {
  const here = { latitude: -6.9501, longitude: 107.6302 }
  // Reports a fixed position at once, with no question to the user. It is configurable because it
  // could not be deleted afterwards otherwise.
  Object.defineProperty(navigator, 'geolocation', {
    configurable: true,
    value: { getCurrentPosition: (found: (at: object) => void) => found({ coords: here }) },
  })
  // Registered before the first step, so the fake position is removed even when the test fails.
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'geolocation'))
  await openApp('/hubin/absensi', 'petugas@sekolah.test')
  await screen.findByText(/Dalam Radius/)
  const presence = { siswaPklId: 'pkl-1', ...here, is_dinas_luar: false }
  // The order matters: checking out comes after checking in, on the same day's record.
  for (const [button, path] of [
    ['Check-In Masuk', 'check-in'],
    ['Check-Out Pulang', 'check-out'],
  ] as const) {
    await press(button)
    await press('Lanjutkan Tanpa Foto')
    await waitFor(() => expect(requests('post', `/hubin/absensi/${path}`)).toMatchObject([{ body: presence }]))
    // The button must be gone before the next round begins, which shows that the page has taken in
    // the answer.
    await waitFor(() => expect(screen.queryByText(button, { selector: 'button' })).toBeNull())
  }
  // The newest record comes first, and it must have both times in one entry.
  const [today] = await hubinApi.getAbsensi('pkl-1')
  expect(today).toMatchObject({
    jam_masuk: expect.any(String),
    jam_pulang: expect.any(String),
    is_outside_radius: false,
  })

  await press('Izin / Sakit')
  await user.click(await screen.findByText('Izin Keperluan'))
  await fillIn('Tanggal Mulai', '2026-12-28')
  await fillIn('Tanggal Selesai', '2026-12-29')
  await fillIn('Alasan / Keterangan', 'Tes beasiswa')
  await press('Kirim Permohonan')
  await screen.findByText(/2 hari/)
  // Leaves out today's attendance from above. Dates written year first can be compared as text.
  const days = (await hubinApi.getAbsensi('pkl-1')).filter(({ tanggal }) => tanggal.slice(0, 10) > getTenantToday())
  // Both the first and the last day of the leave count, so 28 to 29 December makes two entries,
  // the later one first.
  expect(days.map(({ tanggal, status, keterangan }) => [tanggal.slice(0, 10), status, keterangan])).toEqual([
    ['2026-12-29', 'IZIN', 'Tes beasiswa'],
    ['2026-12-28', 'IZIN', 'Tes beasiswa'],
  ])
})

test.each([
  ['/hubin/mitra', 'CV Cipta Digital Kreasi Nusantara'],
  ['/hubin/monitoring', 'Aisyah Bintang Wardana'],
  ['/hubin/tefa', 'Desain Kemasan Produk'],
])("on a phone, a tap on a card of %s opens that card's record", async (path, name) => {
  // The phone layout is set before the app opens, so that the page is drawn with cards from the
  // start.
  onPhone()
  await openApp(path, 'hubin@sekolah.test')
  await press(name)
  const dialog = await screen.findByRole('dialog')
  // The record may show the name as text or in an input. queryByText gives null when it finds
  // nothing, so the second search gets its turn, and that one throws if the name is missing too.
  expect(within(dialog).queryByText(name) ?? within(dialog).getByDisplayValue(name)).toBeTruthy()
})
