import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { expect, test } from 'vitest'

import { cbtApi } from '@/exams/api'

const click = async (text: string | RegExp) => fireEvent.click(await screen.findByText(text))

test('the committee empties the timetable, publishes it again and staffs every room', async () => {
  await openApp('/dashboard?tab=kurikulum&subtab=cbt', 'kurikulum@sekolah.test')
  await click('3. Jadwal')
  await click('Kosongkan Jadwal Terbit')
  await click('Ya, Kosongkan')
  await screen.findByText(/sesi ujian berhasil dihapus/)
  await click('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses: \d+ jadwal baru!$/)
  await screen.findByText(/Sesi Ujian Belum Ada Pengawas/)

  const published = () =>
    waitFor(() => expect(screen.getByText('Terbitkan Jadwal').closest('button')!.disabled).toBe(false))
  // A postponed day takes its sessions along.
  fireEvent.change(screen.getByLabelText('Tanggal hari ke-3'), { target: { value: '2099-01-05' } })
  await published()
  await click('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses: \d+ jadwal diperbarui!/)
  await published()
  expect(screen.queryByText(/tidak ada lagi di matriks/)).toBeNull()

  await click('4. Pengawas')
  await click('Ploting Otomatis')
  await click('Jalankan Ploting')
  await click(/^Simpan \([1-9]/)
  await screen.findByText(/Berhasil menyimpan ploting/)
  expect(screen.getByText('100% Aman')).toBeTruthy()
})

test('a slot whose exam has begun is removed only after asking, and a failure is told', async () => {
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  await click('3. Jadwal')
  fireEvent.click((await screen.findAllByLabelText(/^Hapus .*Sesi 1/i))[0]!)
  await screen.findByText('Hapus Sesi yang Sudah Dimulai?')
  expect(requests('post', '/cbt/jadwal/bulk-delete')).toEqual([])
  answerOnce('post', '/cbt/jadwal/bulk-delete', { status: 409 })
  await click('Ya, Tetap Hapus')
  await screen.findByText(/gagal dihapus/)
})

test('without an event the timetable is not emptied', async () => {
  await signIn('kurikulum@sekolah.test')
  await cbtApi.upsertEvent({ id: 'event-aktif', is_active: false })
  visit('/cbt/sesi')
  await click('3. Jadwal')
  await click('Kosongkan Jadwal Terbit')
  await screen.findByText('Tidak ada Event CBT aktif yang dipilih')
  expect(requests('post', '/cbt/jadwal/bulk-delete')).toEqual([])
})

test('activating rooms of which none opens is no success', async () => {
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  await click('Aktifkan Serentak')
  answerOnce('post', '/cbt/jadwal/sesi-2-x-akl-2/activate', { status: 409 })
  await click('Aktifkan 1 Ruangan Sekarang')
  await screen.findByText(/Terjadi kesalahan|Gagal mengaktifkan|Tidak ada ruang/)
  expect(screen.queryByText(/Sukses mengaktifkan/)).toBeNull()
})

test('a bank that is edited without a new target keeps its classes, majors and code', async () => {
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  const before = await cbtApi.getBankSoalList({ event_id: 'event-aktif' })
  await click('1. Soal')
  await click('Sudah Siap')
  fireEvent.click((await screen.findAllByLabelText('Edit bank soal'))[0]!)
  const next = (await screen.findByText('Lanjut')).closest('button')!
  await waitFor(() => expect(next.disabled).toBe(false))
  fireEvent.click(next)
  await click('Simpan Bank Soal')
  await screen.findByText('Bank soal berhasil diperbarui')
  const targets = (banks: typeof before) =>
    banks.map((bank) => [bank.kode_bank, bank.target_kelas_ids, bank.jurusan ?? null])
  expect(targets(await cbtApi.getBankSoalList({ event_id: 'event-aktif' }))).toEqual(targets(before))
})

test('the principal follows the board and a room, and is offered nothing that changes them', async () => {
  await openApp('/cbt/sesi', 'kepsek@sekolah.test')
  const [watch] = await screen.findAllByText('Pantau')
  expect(screen.queryByText(/^Aktifkan|Massal|Kelola Event/)).toBeNull()
  expect(screen.queryByLabelText(/Hapus Sesi|Jeda|Acak Ulang/)).toBeNull()
  fireEvent.click(watch!)
  await screen.findByText(/\d+ peserta:/)
  expect(screen.queryByText(/^(Jeda|Token Baru|Selesaikan Sesi|Transfer Rapor)$/)).toBeNull()
})
