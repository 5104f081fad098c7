/*
 * Checks that somebody who holds just one list capability finds no button for writing on that
 * register's page. Each case gives the teacher role that single capability, logs in as the teacher
 * and compares the names of the buttons with those a reader may see.
 */
import { screen } from '@testing-library/react'
import { signIn, visit } from '@tests/app'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'

/** What a register may offer to somebody who only reads it. */
const reading = /^(Lihat|Ekspor|Saringan|Tampilkan|Halaman|Colek|Riwayat|Cek|Cetak)/

test.each([
  ['/academic/tahun-pelajaran', 'academic.years.view.list'],
  ['/academic/semester', 'academic.semesters.view.list'],
  ['/academic/jurusan', 'academic.structures.view.list'],
  ['/academic/kelas', 'academic.classes.view.list'],
  ['/academic/mapel', 'academic.subjects.view.list'],
  ['/academic/siswa', 'academic.students.view.list'],
  ['/academic/guru', 'academic.teachers.view.list'],
])('%s offers no write to a holder of %s alone', async (path, capability) => {
  // The role is changed under the first account, before the teacher logs in.
  await signIn()
  await apiRequest('put', '/users/roles/role-guru/permissions', { data: { permissions: [capability] } })
  useAuthStore.getState().logout()
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit(path)

  // Waits until a row has arrived, for an empty table would pass without proving anything.
  const [first] = await screen.findAllByLabelText(/^Lihat/)
  // Buttons in column heads and in the footer are left out of the comparison.
  const offered = Array.from(first!.closest('section')!.querySelectorAll('button:not(th *, footer *)'))
  const names = offered.map((button) => button.getAttribute('aria-label') ?? button.textContent.trim())
  expect(names.filter((name) => !reading.test(name))).toEqual([])
})
