/*
 * Checks what examination and internship papers may show or send when their data is incomplete.
 * One test renders the examination dialog with a half-graded row and stored signatures; the other
 * opens the letters page while the placements fail to load.
 */
import { screen, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { withoutPictures } from '@tests/files'
import { choose } from '@tests/screen'
import { beforeEach, expect, test } from 'vitest'

import { toGradeRow } from '@/internship/assessment/rules'

import PklSidangCetakModal from './PklSidangCetakModal'

// The void keeps the hook from returning a value, as Vitest would treat a returned function as
// cleanup.
beforeEach(() => void withoutPictures())

test("half an examination has no result, and another user's signature stays away", async () => {
  await signIn('kaprog@sekolah.test')
  // One signature is stored under the signed-in user's name and one under another's, so the single
  // picture expected below shows that the owner is compared.
  for (const [role, user] of Object.entries({ penguji: 'kaprog', kepsek: 'hubin' })) {
    localStorage.setItem(`kelvora_sig_sidang_${role}`, 'data:image/png;base64,AA')
    localStorage.setItem(`kelvora_sig_sidang_${role}_user`, user)
  }
  // The row carries one part score and a total of 90, and must still read "Belum".
  const row = toGradeRow({ Siswa: { nama_siswa: 'Eka' }, nilai_json: { sidang_materi: 90, nilai_sidang: 90 } })
  showDialog(<PklSidangCetakModal rows={[row]} tahunPelajaran="2026/2027" onClose={() => {}} />)
  within((await screen.findByText('Eka')).closest('tr')!).getByText('Belum')
  expect(screen.getAllByAltText(/^TTD/).map((picture) => picture.getAttribute('alt'))).toEqual(['TTD Penguji'])
})

test('without the placements no letter is made or registered', async () => {
  await openApp('/hubin/cetak-berkas', 'hubin@sekolah.test')
  // Set after the page has opened and before a class is chosen, so that the choice meets the
  // failing answer.
  answerOnce('get', '/hubin/penempatan', { body: { message: 'Basis data sibuk.' } })
  await choose(/Kelas/, /SELURUH SEKOLAH/)
  await screen.findByText(/Basis data sibuk/)
  // Checked after the error is on screen, when a letter would otherwise have been registered.
  expect(requests('post')).toEqual([])
})
