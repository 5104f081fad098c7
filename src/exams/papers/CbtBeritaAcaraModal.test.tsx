/*
 * Drives the dialog for a session's minutes as a user would, against the app's test backend. The
 * cases cover saving over a colleague's changes, closing with unsaved entries, the principal of an
 * earlier year, and the paper printed before the exam. Other people's edits are made by calling
 * the API directly beside the open dialog.
 */
import { screen, waitFor } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, fillIn, gone, press, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { dataChanged } from '@/core/cache'
import { cbtApi } from '@/exams/api'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import CbtBeritaAcaraModal from './CbtBeritaAcaraModal'

// Two rounds of filling in: the first stores a note, then a colleague changes note and signatures,
// then the form is opened and saved again without typing. The colleague's values must survive that
// second save.
test("saving the minutes again does not undo a colleague's later note", async () => {
  await signIn('pembimbing@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-pplg-1')
  showDialog(<CbtBeritaAcaraModal jadwal={jadwal} onClose={() => {}} />)
  await press('Isi & Tanda Tangani')
  await fillIn('Catatan Kejadian Khusus', 'Tertib')
  await press('Simpan')
  // The reset button belongs to the form, so its disappearance shows that the save has finished
  // and the form is closed.
  await gone('Kembalikan Isian')

  const [supervisor, proctor] = ['data:image/png;base64,AAAA', 'data:image/png;base64,BBBB']
  await cbtApi.updateJadwal(jadwal.id, {
    setting_keamanan: {
      catatan_kejadian_khusus: 'Listrik padam',
      tanda_tangan_pengawas_1: supervisor,
      tanda_tangan_proktor: proctor,
    },
  })
  // The direct API call is followed by an explicit signal, so that the open paper loads the
  // colleague's version before the form is opened again.
  await dataChanged('jadwal-ujian')
  await screen.findByText('Listrik padam')
  const signatures = screen.getAllByAltText(/^TTD/).map((image) => image.getAttribute('src'))
  // Just the first two signature images are compared, those of the supervisor and the proctor, in
  // that order.
  expect(signatures.slice(0, 2)).toEqual([supervisor, proctor])
  await press('Isi & Tanda Tangani')
  await press('Simpan')
  await gone('Kembalikan Isian')
  // Exactly two PUT requests may have gone out over the whole test.
  expect(requests('put')).toHaveLength(2)
  // The whole session goes, as it is stored by now, and is not refused because a make-up runs beside it.
  const { nama_sesi, tanggal_mulai, target_kelas_ids } = jadwal
  expect(requests('put')[0]!.body).toMatchObject({
    nama_sesi,
    tanggal_mulai,
    target_kelas_ids,
    bypass_overlap_guard: true,
    setting_keamanan: { pengawas_1_id: 'guru-pembimbing' },
  })
})

// Here the same field was changed on both sides, so neither text may silently win.
test('who writes into the minutes what the proctor has just written there is asked first', async () => {
  await signIn('pembimbing@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-pplg-1')
  showDialog(
    <ConfirmProvider>
      <CbtBeritaAcaraModal jadwal={jadwal} onClose={() => {}} />
    </ConfirmProvider>,
  )
  await press('Isi & Tanda Tangani')
  await fillIn('Catatan Kejadian Khusus', 'Genset dipakai')
  // No change signal follows, so the form still rests on the old note and the conflict has to be
  // found when saving.
  await cbtApi.updateJadwal(jadwal.id, { setting_keamanan: { catatan_kejadian_khusus: 'Satu siswa sakit' } })
  await press('Simpan')
  await screen.findByText(/Sementara itu diubah orang lain: “Satu siswa sakit”/)
  // Going back keeps the form open, so the two notes can be merged by hand. The next save asks
  // again and is then confirmed.
  await answer('Kembali')
  await fillIn('Catatan Kejadian Khusus', 'Satu siswa sakit, genset dipakai')
  await press('Simpan')
  await answer('Ganti dan simpan')
  await gone('Kembalikan Isian')
  expect((await cbtApi.getJadwalById(jadwal.id)).setting_keamanan.catatan_kejadian_khusus).toBe(
    'Satu siswa sakit, genset dipakai',
  )
})

// Leaving the form keeps its text on the paper without storing it; the question must come when the
// paper itself is closed.
test('a note that is on the paper but not stored is not closed away without a question', async () => {
  await signIn('pembimbing@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-pplg-1')
  const onClose = vi.fn<() => void>()
  showDialog(
    <ConfirmProvider>
      <CbtBeritaAcaraModal jadwal={jadwal} onClose={onClose} />
    </ConfirmProvider>,
  )
  await press('Isi & Tanda Tangani')
  await fillIn('Catatan Kejadian Khusus', 'Genset dipakai')
  // The first Escape closes the form, the second is aimed at the paper. Waiting in between keeps
  // both from reaching the form.
  await user.keyboard('{Escape}')
  await gone('Kembalikan Isian')
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await screen.findByText('Genset dipakai')
  // Choosing to go on filling in must leave the dialog open and the note visible.
  expect(onClose).not.toHaveBeenCalled()
})

test("an earlier year's minutes are signed by its own principal", async () => {
  await signIn('kurikulum@sekolah.test')
  const jadwal = await cbtApi.getJadwalById('sesi-2-xi-pplg-1')
  // The session is given another school year in the props, which must reach the request for the
  // organisation chart.
  showDialog(<CbtBeritaAcaraModal jadwal={{ ...jadwal, tahun_pelajaran_id: 'tp-2025' }} onClose={() => {}} />)
  const charts = () => requests('get').filter(({ path }) => path.endsWith('/struktur-organisasi/tree'))
  // Comparing the full list of queries also fails if a chart was requested without the year or for
  // another one.
  await waitFor(() => expect(charts().map(({ query }) => query)).toEqual([{ tahun_pelajaran_id: 'tp-2025' }]))
})

// The doors may be open by then, as those of a make-up are from the day on which it is announced.
test.each([false, true])(
  'minutes printed before the exam are open to fill in, and dated by its day',
  async (isOpen) => {
    await signIn('kurikulum@sekolah.test')
    // This copy is taken before the dates are moved to 2099 and is the one handed to the dialog.
    // The date expected below can therefore come only from freshly loaded data.
    const jadwal = await cbtApi.getJadwalById('sesi-3-x-akl-1')
    await cbtApi.updateJadwal(jadwal.id, {
      tanggal_mulai: '2099-01-05T07:30:00+07:00',
      tanggal_selesai: '2099-01-05T08:30:00+07:00',
    })
    if (isOpen) await cbtApi.activateJadwal(jadwal.id)
    showDialog(<CbtBeritaAcaraModal jadwal={jadwal} onClose={() => {}} />)
    await screen.findByText(/, 5 Januari 2099$/)
    // Looks the row up anew at each call, so that a row replaced after a reload is not read from
    // an old element.
    const absent = async () => (await screen.findByText('Tidak hadir')).closest('tr')!.textContent
    // Before the exam the row holds dots for handwriting: no count and no names.
    expect(await absent()).toMatch(/: ?\.+ siswa: [. ]+$/)
    if (!isOpen) return
    // Once the session is completed with nobody present, the dots must give way to names. \p{L}
    // matches any letter and needs the u flag.
    await cbtApi.completeJadwal(jadwal.id)
    await dataChanged('jadwal-ujian')
    await waitFor(async () => expect(await absent()).toMatch(/siswa: \p{L}/u))
  },
)
