import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { answerOnce, openNewSchool } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import { bukuIndukApi } from './api'
import BukuIndukPrintModal from './BukuIndukPrintModal'

test("a graduate's record, which tells his last class by its name alone, is signed by who led it then", async () => {
  const records = openNewSchool().store.of('cakrawala')
  const seat = records.find('academic/siswa-akademik', { status: 'LULUS' }).at(-1)!
  const { tahun_pelajaran_id } = seat
  const siswa = records.get('academic/siswa', seat.siswa_id)!
  records.put('academic/siswa', { ...siswa, tanggal_keluar: '2026-07-05', kelas_id: null })
  const [now] = records.find('academic/struktur-anggota', { struktur_id: `walikelas-${seat.kelas_id}` })
  records.put('academic/struktur-anggota', { ...now!, id: 'then', guru_id: 'guru-guru', tahun_pelajaran_id })
  await useAuthStore.getState().loginAction('admin@sekolah.test', 'rahasia')
  const data = await bukuIndukApi.getDetail(siswa.id)
  const SiswaAkademik = data!.SiswaAkademik!.map((one) => ({ ...one, Kelas: { nama_kelas: one.Kelas!.nama_kelas } }))
  const body = { success: true, data: { ...data, Kelas: null, SiswaAkademik } }
  answerOnce('get', `/academic/buku-induk/${siswa.id}`, { status: 200, body })
  render(
    <QueryClientProvider client={cache}>
      <BukuIndukPrintModal siswaId={siswa.id} onClose={() => {}} />
    </QueryClientProvider>,
  )
  expect(await screen.findByText(records.get('academic/guru', 'guru-guru')!.nama_guru)).toBeTruthy()
})
