/*
 * Drives the screens as signed-in staff, and reads back through kesiswaanApi what was really
 * stored. Two tests have a single request of a mass action refused and press the button again, to
 * show that the second try sends just what is missing. The third edits and deletes one record
 * beside a similar one, which must stay as it was.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, gone, press, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { kesiswaanApi } from '@/student-affairs/api'
import { LATE_ARRIVAL } from '@/student-affairs/rules'

const path = '/kesiswaan/pelanggaran'

test('after a partly failed mass follow-up only the failed record is sent again', async () => {
  await signIn('piket@sekolah.test')
  // Same kind, but a week old: the mass action must leave it open, which the last check confirms.
  const lastWeeks = { ...LATE_ARRIVAL, siswa_id: 'siswa-0300', tanggal: addDays(getTenantToday(), -7) }
  await kesiswaanApi.createPelanggaran(lastWeeks)
  // The first two rows must be among those in the dialog, for the test interferes with exactly
  // these.
  const { rows } = await kesiswaanApi.getPelanggaran({ status: 'PERLU_PEMBINAAN', limit: 200 })
  visit('/attendance/terlambat')
  await row(rows[0]!.Siswa!.nama_siswa)
  await press('Tindak Masal')
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findAllByText(rows[0]!.Siswa!.nama_siswa)
  // Nobody is selected yet, so this press must only bring the request to choose someone.
  await press('Konfirmasi Pembinaan')
  await screen.findByText('Pilih minimal 1 siswa terlambat')
  await user.click(dialog.getAllByRole('checkbox')[0]!)
  await fillIn('Tindakan Pembinaan', 'Apel')
  // A colleague adds to one note meanwhile, and closes another record.
  const keterangan = 'Ban bocor, ada surat orang tua'
  await kesiswaanApi.updatePelanggaran(rows[0]!.id, { keterangan })
  await kesiswaanApi.updatePelanggaran(rows[1]!.id, { status: 'SELESAI' })
  // Only one answer is spoiled: the second confirmation reaches the server as usual.
  answerOnce('put', `/kesiswaan/pelanggaran/${rows[0]!.id}`, { status: 500 })
  await press('Konfirmasi Pembinaan')
  // The first row failed. The second, closed by the colleague, is not counted as failed but told
  // of separately.
  await screen.findByText(/^1 dari \d+ catatan belum tersimpan/)
  await screen.findByText('1 catatan sudah ditindak petugas lain.')
  await press('Konfirmasi Pembinaan')
  await screen.findByText('⚡ Berhasil mengonfirmasi pembinaan masal untuk 1 siswa terlambat!')
  // The body holds the colleague's note, not the one the dialog was opened with: the note was read
  // again before it was written.
  expect(requests('put').at(-1)?.body).toEqual({
    status: 'SELESAI',
    keterangan: `${keterangan} | [TINDAKAN]: Apel`,
  })
  // All of this morning's were selected, and nobody else's.
  expect((await kesiswaanApi.getPelanggaran({ status: 'PERLU_PEMBINAAN' })).rows).toMatchObject([lastWeeks])
})

test('after a partly failed mass recording, the next try records only those who are missing', async () => {
  await openApp('/dashboard?tab=kesiswaan', 'kesiswaan@sekolah.test')
  const [type] = await kesiswaanApi.getJenisPelanggaran()
  await press('Catat Pelanggaran')
  await press('Masal')
  for (const [place, id] of ['siswa-0300', 'siswa-0301'].entries()) {
    await fillIn('Siswa', `${id}{Enter}`)
    // Waits for 1 chosen student, then for 2, so the second name is not typed before the first is
    // taken.
    await waitFor(() => expect(screen.queryAllByLabelText(/^Keluarkan /)).toHaveLength(place + 1))
  }
  // Escape asks before it drops the entries. Going on must keep both students.
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await choose('Jenis Pelanggaran', `${type!.nama_pelanggaran} - [${type!.poin} Poin]`)
  await fillIn('Keterangan', 'Razia pagi')
  // One of the two posts is refused and the other stored, hence the 1 in the message.
  answerOnce('post', path, { body: { message: 'Server sibuk.' } })
  await press('Simpan')
  await screen.findByText(/Server sibuk. 1 siswa sudah tercatat/)
  await press('Simpan')
  await screen.findByText('⚡ Berhasil mencatat pelanggaran masal untuk 1 siswa!')
  const { rows } = await kesiswaanApi.getPelanggaran({ search: 'Razia pagi' })
  // A student recorded twice would appear twice here.
  expect(rows.map(({ siswa_id }) => siswa_id).sort()).toEqual(['siswa-0300', 'siswa-0301'])
  expect(rows[0]).toMatchObject({ poin: type!.poin, tanggal: getTenantToday(), status: 'BARU' })
})

test('an edit in the log changes its record, and nothing else in it', async () => {
  await openApp(path, 'kesiswaan@sekolah.test')
  const violation = {
    siswa_id: 'siswa-0300',
    jenis_pelanggaran: 'Jenis lama',
    poin: 49,
    keterangan: 'Di kantin',
    tanggal: addDays(getTenantToday(), -1),
    status: 'DITINDAK',
  } as const
  await kesiswaanApi.createPelanggaran(violation)
  // Differs only in kind and student, and is the neighbour that must survive.
  await kesiswaanApi.createPelanggaran({ ...violation, jenis_pelanggaran: 'Jenis baru', siswa_id: 'siswa-0301' })
  await user.click((await screen.findAllByLabelText(/^Lihat Kejadian /))[2]!)
  // Opened from one student, the log shows that student alone.
  await waitFor(() => expect(new Set(column('Siswa')).size).toBe(1))
  await press('Log Kejadian')
  await fillIn('Cari Siswa atau Kategori', 'Jenis lama')
  await rowAction('Jenis lama', 'Edit')
  // Above the limit of 500, so the form must refuse it and stay open.
  await fillIn('Poin', '5000')
  await press('Simpan Perubahan')
  await screen.findByText('Poin maksimal 500')
  // Zero is a valid number of points, and must not pass for an empty field.
  await fillIn('Poin', '0')
  await press('Simpan Perubahan')
  await (await row('Jenis lama')).findByText('+0 Poin')
  const { rows } = await kesiswaanApi.getPelanggaran({ search: 'Jenis lama' })
  // Compares the other fields too, so an edit that loses one of them fails here.
  expect(rows).toMatchObject([{ ...violation, poin: 0 }])
  expect(rows).toHaveLength(1)
  await rowAction('Jenis lama', 'Hapus')
  await answer('Hapus Catatan')
  await gone('Jenis lama')
  expect((await kesiswaanApi.getPelanggaran({ search: 'Jenis baru' })).total).toBe(1)
})
