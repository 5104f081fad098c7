/*
 * Tests the objectives tab through the running app, and the matrix PDF by reading its text back.
 * The app tests sign in, open the tab, fill a partner's slot from the template and look at the
 * request or the screen that results. `answerOnce` replaces single answers of the server, so it
 * has to be called before the request it is meant for. The last two tests call the text and PDF
 * functions without the app.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { answer, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache, dataChanged } from '@/core/cache'
import { hubinApi } from '@/internship/api'
import { hubinQueries } from '@/internship/queries'
import { resolveLetterhead } from '@/print/letterhead/rules'

import { generatePdfMatriksTP } from './generatePdfMatriksTP'
import { standardObjective } from './rules'

// The order is the point: the slot is filled before last year's texts are copied, and must still
// hold the template's words afterwards. The other text that appears shows that the copying did
// take place.
test("a head of programme fills a slot, and last year's texts fill only the others", async () => {
  await openApp('/hubin/nilai-pkl?tab=deskripsi', 'kaprog@sekolah.test')
  await pressLabel('Isi TP PT Lintas Serat Nusantara')
  await press('Gunakan Template')
  await press('Simpan')
  await gone('Gunakan Template')
  await press('Salin dari tahun lalu')
  await screen.findByText(/menyiapkan berkas desain/)
  expect((await row('PT Lintas Serat Nusantara')).queryByText(/budaya kerja industri/)).not.toBeNull()
})

test('a text is saved for its major, though the names of the majors could not be read', async () => {
  await signIn('hubin@sekolah.test')
  // An answer set this way serves one request, so two are queued to make the names fail twice.
  for (const _ of ['first', 'second']) answerOnce('get', '/academic/jurusan', { status: 500 })
  visit('/hubin/nilai-pkl?tab=deskripsi')
  await user.click((await screen.findAllByLabelText(/^Isi TP /))[0]!)
  await press('Gunakan Template')
  await press('Simpan')
  await waitFor(() => expect(requests('post').at(-1)?.body).toMatchObject({ jurusan_id: expect.any(String) }))
})

test('a text is saved for the major in which it was begun, though the placements come in another order by then', async () => {
  await openApp('/hubin/nilai-pkl?tab=deskripsi', 'hubin@sekolah.test')
  const [slot] = await screen.findAllByLabelText(/^(Isi|Ubah) TP /)
  // Read before the form opens, as the value to compare with once the placements have been
  // reordered.
  const major = screen.getByLabelText<HTMLSelectElement>('Jurusan', { selector: 'select' }).value
  await user.click(slot!)
  // `toReversed` makes a copy, so the list held in the cache keeps its order until the refetch.
  const data = (await cache.fetchQuery(hubinQueries.rekap({ status: 'ELIGIBLE' }))).toReversed()
  for (const _ of ['the screen', 'its tab'])
    answerOnce('get', '/hubin/penempatan/rekap', { body: { success: true, data } })
  // Makes the page fetch the reversed placements while the form is still open.
  await dataChanged('penempatan-pkl')
  await press('Gunakan Template')
  await press('Simpan')
  await waitFor(() => expect(requests('post').at(-1)?.body).toMatchObject({ jurusan_id: major }))
})

test('what a colleague has written since the page was opened is in the matrix, and not replaced unasked', async () => {
  withoutPictures()
  await openApp('/hubin/nilai-pkl?tab=deskripsi', 'kaprog@sekolah.test')
  await pressLabel('Isi TP PT Lintas Serat Nusantara')
  const interns = await hubinApi.getRekapPklSiswa({ status: 'ELIGIBLE' })
  const { mitra_id } = interns.find(({ Mitra }) => Mitra?.nama === 'PT Lintas Serat Nusantara')!
  const slot = { mitra_id: mitra_id!, jurusan_id: 'PPLG', tahun_pelajaran_id: 'tp-2026' }
  // Saved through the API while the form is open, so the page still holds the state from before.
  await hubinApi.saveDeskripsiTp({ ...slot, deskripsi_tp: 'Ditulis rekan' })
  await press('Gunakan Template')
  await press('Simpan')
  // Saving must stop at this question. Going back and discarding the input leaves the colleague's
  // text in place for the matrix.
  await screen.findByText(/Sementara itu diubah orang lain: “Ditulis rekan”/)
  await answer('Kembali')
  await press('Batal')
  await answer('Buang isian')
  await press('Cetak Matriks')
  expect(await screen.findByText(/Ditulis rekan/, { selector: '.print-sheet td' })).toBeDefined()
})

test('the standard text names no major twice', () => {
  // The phrase runs across the spot where the major would stand, so a stray "undefined" or a
  // double space would fail it.
  expect(standardObjective(undefined, 'PT Maju')).toContain('penguasaan kompetensi kejuruan sesuai dengan')
})

// Twelve partners with two interns each give the 24 in the summary. `has_tp` is true but the text
// is empty, which must still print as not yet written.
test('a long matrix heads its further pages and is dated 1 July', async () => {
  const nobody = { nama: '', nip: '' }
  const partner = {
    nama_mitra: 'PT Maju',
    alamat: 'Jl. A',
    bidang_usaha: '-',
    siswa_count: 2,
    rombel_list: [],
    has_tp: true,
    deskripsi_tp: '',
  }
  const { pages, all } = await readPdf(
    await generatePdfMatriksTP({
      orientation: 'landscape',
      jurusanNama: 'TKJ',
      tahunPelajaran: '2025/2026',
      mitraList: Array.from({ length: 12 }, () => partner),
      sekolah: { ...resolveLetterhead({}), kota: 'Garut' },
      kaprog: nobody,
      wakasekHubin: nobody,
      kepsek: nobody,
    }),
  )
  // The first line also proves that there is more than one page, since a first page has no such
  // head. The date takes its year from the start of "2025/2026".
  for (const said of [
    `Lanjutan (Halaman ${pages} dari ${pages})`,
    'Garut, 1 Juli 2025',
    '24 Siswa',
    'Belum ada rumusan',
  ]) {
    expect(all).toContain(said)
  }
})
