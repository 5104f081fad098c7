/*
 * Checks that a graduate's printed record names the teacher who led the class in the student's
 * last year, not the one who leads it now.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { openNewSchool } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import BukuIndukPrintModal from './BukuIndukPrintModal'

test("a graduate's record is signed by who led it then", async () => {
  const records = openNewSchool().store.of('cakrawala')
  const seat = records.find('academic/siswa-akademik', { status: 'LULUS' }).at(-1)!
  const { tahun_pelajaran_id } = seat
  const siswa = records.get('academic/siswa', seat.siswa_id)!
  // With no class left on the student, the class has to come from the registration.
  records.put('academic/siswa', { ...siswa, tanggal_keluar: '2026-07-05', kelas_id: null })
  // Copies the present class teacher's entry under a new id, with another teacher and the
  // graduate's year, so the year alone must decide between the two.
  const [now] = records.find('academic/struktur-anggota', { struktur_id: `walikelas-${seat.kelas_id}` })
  records.put('academic/struktur-anggota', { ...now!, id: 'then', guru_id: 'guru-guru', tahun_pelajaran_id })
  await useAuthStore.getState().loginAction('admin@sekolah.test', 'rahasia')
  render(
    <QueryClientProvider client={cache}>
      <BukuIndukPrintModal siswaId={siswa.id} onClose={() => {}} />
    </QueryClientProvider>,
  )
  expect(await screen.findByText(records.get('academic/guru', 'guru-guru')!.nama_guru)).toBeTruthy()
})
