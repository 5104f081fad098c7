/*
 * Checks the violation screens through the running app, the printed recaps through the text of the
 * generated PDF, and two ranking and chart rules by direct calls. The app tests prepare data or a
 * failing answer first, then act through labels and buttons as a user would, and finally look at
 * the screen, the stored records or the requests sent.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { readPdf } from '@tests/pdf'
import { choose, fillIn, press, row, rowAction } from '@tests/screen'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'
import { generateCetakBerkasPdf } from '@/print/pdf/cetakBerkas'
import { kesiswaanApi } from '@/student-affairs/discipline/api'
import type { ViolationRecord } from '@/student-affairs/discipline/rules'

import { barHeight, classesOfConcern } from './rules'

/**
 * Serves both as the page's address and as the request path that is matched when posts are
 * answered or counted.
 */
const path = '/kesiswaan/pelanggaran'

test('after a partly failed mass recording, the next try records only those who are missing', async () => {
  await openApp('/dashboard?tab=kesiswaan', 'kesiswaan@sekolah.test')
  const [type] = await kesiswaanApi.getJenisPelanggaran()
  await press('Catat Pelanggaran')
  await press('Masal')
  for (const [place, id] of ['siswa-0300', 'siswa-0301'].entries()) {
    await fillIn('Siswa', `${id}{Enter}`)
    // Waits until the list holds 1 and then 2 students, so the second entry does not start before
    // the first has been taken.
    await expect.poll(() => screen.queryAllByLabelText(/^Keluarkan /)).toHaveLength(place + 1)
  }
  await choose('Jenis Pelanggaran', `${type!.nama_pelanggaran} - [${type!.poin} Poin]`)
  await fillIn('Keterangan', 'Razia pagi')
  // Replaces the answer to one post only. Of the two students one is therefore recorded and one
  // fails, which the message with "1 siswa" confirms.
  answerOnce('post', path, { body: { message: 'Server sibuk.' } })
  await press('Simpan')
  await screen.findByText(/Server sibuk. 1 siswa sudah tercatat/)
  await press('Simpan')
  await screen.findByText('⚡ Berhasil mencatat pelanggaran masal untuk 1 siswa!')
  const { rows } = await kesiswaanApi.getPelanggaran({ search: 'Razia pagi' })
  // Comparing the whole list also catches duplicates: had the second try sent both students again,
  // one id would appear twice.
  expect(rows.map(({ siswa_id }) => siswa_id).sort()).toEqual(['siswa-0300', 'siswa-0301'])
  // Nobody typed these values. The points were filled in by choosing the type, date and status by
  // the blank form.
  expect(rows[0]).toMatchObject({ poin: type!.poin, tanggal: getTenantToday(), status: 'BARU' })
})

test('an edit in the log changes its record', async () => {
  await openApp(path, 'kesiswaan@sekolah.test')
  // Created directly through the API, so this is the one post that the count at the end expects.
  await kesiswaanApi.createPelanggaran({
    siswa_id: 'siswa-0300',
    jenis_pelanggaran: 'Jenis lama',
    poin: 49,
    keterangan: '',
    tanggal: getTenantToday(),
    status: 'BARU',
  })
  await press('Log Kejadian')
  await fillIn('Cari Siswa atau Kategori', 'Jenis lama')
  await rowAction('Jenis lama', 'Edit')
  // Zero is the lowest value allowed and is falsy, so this also shows that it is not mistaken for
  // a missing entry.
  await fillIn('Poin', '0')
  await press('Simpan Perubahan')
  await (await row('Jenis lama')).findByText('+0 Poin')
  // A second post would mean that the edit had created a new record instead of changing the old
  // one.
  expect(requests('post', path)).toHaveLength(1)
})

test('a failed read is no sign of good discipline', async () => {
  await signIn('kesiswaan@sekolah.test')
  answerOnce('get', '/kesiswaan/prestasi/leaderboard', { status: 400 })
  visit('/kesiswaan/monitoring')
  await screen.findByText('Data kedisiplinan gagal dimuat')
  // With no data there are also no students of concern, so the praise for good discipline could
  // appear by mistake if the failure were treated as an empty result.
  expect(screen.queryByText('Kondisi Disiplin Terjaga Baik')).toBeNull()
})

test('a violation that the catalogue has lost prints its own name and points', async () => {
  const pdf = await generateCetakBerkasPdf({
    module: 'kesiswaan',
    printType: 'recap_violations',
    selectedClassId: 'a',
    filterData: { classes: [{ id: 'a' }], violationsMap: { a: [{ jenis_pelanggaran: 'Jenis lama', poin: 15 }] } },
  })
  expect((await readPdf(pdf)).all).toContain('Jenis lama\n15 Poin')
})

test('a recap lists the school year that heads it, and no other', async () => {
  // The dates lie on both sides of each border. Kasus 1 and 2 are the first and last day of
  // 2026/2027, while Kasus 0 is one day too early and Kasus 3 one day too late.
  const a = ['2026-06-30', '2026-07-01', '2027-06-30', '2027-07-01'].map((tanggal, n) => ({
    tanggal,
    jenis_pelanggaran: `Kasus ${n}`,
  }))
  const pdf = await generateCetakBerkasPdf({
    module: 'kesiswaan',
    printType: 'recap_violations',
    selectedClassId: 'a',
    checklistData: { current_year: { tahun: '2026/2027' } },
    filterData: { classes: [{ id: 'a' }], violationsMap: { a } },
  })
  expect((await readPdf(pdf)).all.match(/Kasus \d/g)).toEqual(['Kasus 1', 'Kasus 2'])
})

test('classes of concern are ranked by their sums, and empty months keep a stub', () => {
  // Class K0 gets 12 points, K1 30, K2 12, K3 0 and K4 7.
  const records = [12, 30, 12, 0, 7].map(
    (poin, n) => ({ poin, Siswa: { Kelas: { nama_kelas: `K${n}` } } }) as ViolationRecord,
  )
  // K1 leads with 30, K0 and K2 tie at 12 and keep their input order, and K3 is left out because
  // its sum is 0.
  expect(classesOfConcern(records).map(({ name }) => name)).toEqual(['K1', 'K0', 'K2', 'K4'])
  // 2 of a highest 10 gives 20, and 0 gives the stub of 5. The last case has a highest value of 0,
  // where a plain division would yield NaN.
  expect([barHeight(2, 10), barHeight(0, 10), barHeight(0, 0)]).toEqual([20, 5, 5])
})
