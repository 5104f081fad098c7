import { fireEvent, screen, waitFor } from '@testing-library/react'
import { openApp, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, fillIn, gone, press, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { formatTanggal } from '@/core/dates'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { bulkUpdateSiswaStatus, siswaApi } from '@/students/api'

import { asFiled, filedLetter, NO_SCHOOL } from './rules'

test('transfers are filed as their letters say: out under the number of the preview, and in', async () => {
  withoutPictures()
  await openApp('/correspondence/mutasi', 'tu@sekolah.test')
  await user.click((await screen.findAllByText('Proses Mutasi Keluar'))[0]!)
  const number = (await screen.findByText(/^Nomor : 421/)).textContent.replace('Nomor : ', '')
  const print = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  await waitFor(() => expect(print.disabled).toBe(false))
  await user.click(print)
  await screen.findByText(/^Terbitkan surat ini lebih dahulu/)
  await fillIn('Sekolah Tujuan Pindah *', ' SMK 9 ')
  const day = addDays(getTenantToday(), -3)
  fireEvent.change(screen.getByLabelText('Tanggal Resmi Pindah *'), { target: { value: day } })
  await fillIn('No. Rekomendasi Dinas Pendidikan (Opsional)', '421.3/892')
  await press('Kebutuhan Perawatan Medis / Kesehatan')
  await press('Terbitkan & Kunci Status Mutasi')
  await answer('Ya, Terbitkan')
  await gone('Sekolah Tujuan Pindah *')
  // Printed again, it says what it said. Whoever corrects the school changes nothing else.
  await user.click(await screen.findByText('Cetak Ulang Pindah'))
  await waitFor(() => expect(screen.getByLabelText('Tanggal Resmi Pindah *')).toHaveProperty('value', day))
  expect(screen.getByLabelText('Alasan Kepindahan')).toHaveProperty('value', 'Kebutuhan Perawatan Medis / Kesehatan')
  const letter = await screen.findByText(`Nomor : ${number}`)
  const sheet = letter.closest('.print-sheet')!.textContent
  for (const fact of ['SMK 9', '421.3/892']) expect(sheet).toContain(fact)
  await user.keyboard('{Escape}')
  await press('Riwayat Mutasi')
  const entry = async (text: string) => (await screen.findByText(text)).closest('tr')!.textContent
  const [left, shownDay] = [await entry(number), formatTanggal(day)]
  for (const fact of ['Ke: SMK 9', shownDay]) expect(left).toContain(fact)

  await press('Mutasi Masuk')
  await fillIn('Nama Siswa *', 'Wulan Pindahan')
  await fillIn('Sekolah Asal *', 'SMK 4')
  await choose('Kelas Tujuan *', /^X DKV 1/)
  await fillIn('Keterangan Tambahan', 'Rapor asli')
  fireEvent.change(screen.getByLabelText('Tanggal Masuk *'), { target: { value: day } })
  // The letter shown is what is filed.
  await waitFor(() =>
    expect(screen.getByText('Terbitkan & Terima Siswa').closest('button')).toHaveProperty('disabled', false),
  )
  await screen.findAllByText(/Wulan Pindahan/)
  await press('Terbitkan & Terima Siswa')
  await screen.findByText('Surat telah diterbitkan dan siap dicetak.')
  await user.keyboard('{Escape}')
  const came = await entry('Wulan Pindahan')
  for (const fact of ['Dari: SMK 4', 'X DKV 1', shownDay]) expect(came).toContain(fact)
})

test('who has left for another school is received again under the old record', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-12T05:00:00Z') }) // newcomers of the holidays wait
  withoutPictures()
  await openApp('/correspondence/mutasi', 'tu@sekolah.test')
  const { id, nama_siswa, nis } = await siswaApi.detail('siswa-0001')
  await bulkUpdateSiswaStatus({ ids: [id], status: 'PINDAH', tanggal: '2026-10-02', keterangan: 'Ikut ibu' })
  // The register was told first. The letter that follows changes neither day nor reason.
  visit('/correspondence/mutasi')
  const search = await screen.findByPlaceholderText('Cari nama, NIS, NISN...')
  await user.type(search, nis)
  await waitFor(() => expect(screen.getAllByText('Proses Mutasi Keluar')).toHaveLength(1))
  await press('Proses Mutasi Keluar')
  expect(await screen.findByLabelText('Tanggal Resmi Pindah *')).toHaveProperty('value', '2026-10-02')
  expect(screen.getByLabelText('Alasan Kepindahan')).toHaveProperty('value', 'Ikut ibu')
  await user.keyboard('{Escape}')
  await user.clear(search)
  await waitFor(() => expect(screen.queryByText(nama_siswa)).toBeNull())
  await press('Mutasi Masuk')
  await user.type(await screen.findByLabelText('Siswa Sudah Terdata (Opsional)'), nis)
  await user.click(await screen.findByText(new RegExp(`^${nama_siswa}`)))
  await fillIn('Sekolah Asal *', 'SMK 4')
  await choose('Kelas Tujuan *', /^X DKV 1/)
  await screen.findByText('SMK 4')
  await press('Terbitkan & Terima Siswa')
  await screen.findByText('Surat telah diterbitkan dan siap dicetak.')
  expect(await siswaApi.detail(id)).toMatchObject({ status: 'AKTIF', kelas_id: 'x-dkv-1', nis })
})

test('a letter is found again after a number was corrected, and not where somebody has come back since', () => {
  const ani = { nama_siswa: 'Ani', nis: '1001', nisn: '0051' }
  const left = {
    ...ani,
    id: 'a',
    tipe: 'MUTASI_KELUAR',
    tanggal: '2026-10-01',
    nomor_surat: '421/1',
    sekolah_tujuan: 'SMK 4',
  }
  const entries = [left, { ...left, id: 'b', nis: '1002', nisn: null, tanggal: '2026-11-01' }]
  expect(filedLetter(entries, { ...ani, nisn: '0052' })).toBe(left)
  expect(filedLetter(entries, { ...ani, nis: '2001' })).toBe(left)
  const back = { ...left, id: 'c', tipe: 'MUTASI_MASUK', tanggal: '2026-12-01' }
  expect(filedLetter([...entries, back], ani)).toBeUndefined()

  const preview = { siswa: ani, nomor_surat: '421/2', sekolah_tujuan: NO_SCHOOL, penandatangan: {} }
  const { siswa, ...letter } = asFiled({ ...preview, tanggal_surat: '2026-12-24' }, { ...left, kelas: 'XI AKL 1' })
  expect(siswa).toMatchObject({ kelas: 'XI AKL 1', tingkat: 11 })
  expect(letter).toMatchObject({ nomor_surat: '421/1', sekolah_tujuan: 'SMK 4', tanggal_surat: '2026-10-01' })
})
