/*
 * Runs the plenary screens and queries against the test server, from deciding on a student to
 * opening the signed record by its link. The tests either work through the page as a signed-in
 * user or call the API functions directly, and answerOnce replaces a single response where a
 * special case is needed. Several depend on the order of steps, such as finalising before signing
 * or changing the year after choosing a semester.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withCapturedSheets, withoutPictures } from '@tests/files'
import { answer, choose, fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache, dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { tenantApi } from '@/core/tenant'
import { correspondenceApi } from '@/office/api'

import {
  addPlenoMinute,
  approvePlenoGreenZone,
  decidePlenoStudent,
  finalizePlenoSession,
  getPlenoCandidates,
  getPlenoRombels,
  getPlenoSessions,
} from './api'
import { plenoQueries } from './queries'
import { verdictsOf } from './rules'

test('the council decides and locks its decisions', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await user.click((await screen.findAllByText('Dossier 360°'))[0]!)
  await screen.findByText(/^Triase:/)
  // Nothing is edited first: the form is saved with the decision or triage proposal it was filled
  // with.
  await press(/^Simpan/)
  await screen.findByText('Putusan sidang pleno untuk siswa berhasil disimpan.')
  await press('Finalisasi')
  // The pattern wants exactly four digits, so between 1000 and 9999 students must still be
  // undecided here.
  await screen.findByText(/^\d{4} siswa belum diputuskan/)
  await press('Kunci Putusan')
  await answer(/^(Ya|Konfirmasi|Lanjut)/)
  await screen.findByText('Sinkronkan ke Transisi')
  // The lock is checked on the API as well as on the screen: a bulk approval after finalisation
  // must be rejected.
  await expect(approvePlenoGreenZone('pleno', 'x-akl-1')).rejects.toThrow('Sidang sudah difinalisasi.')
})

test('the signed record opens on its own sheet for whoever has its link', async () => {
  withoutPictures()
  await signIn()
  // The minute and the decision are written before finalisation, because the record must contain
  // both and decisions are locked afterwards.
  await addPlenoMinute('pleno', { topic: 'Kenaikan kelas', content: 'Remedial sebelum libur' })
  const alasan_keputusan = 'Lima mapel belum tuntas'
  await decidePlenoStudent('pleno', 'siswa-0001', { keputusan_akhir: 'TINGGAL_KELAS', alasan_keputusan })
  const { nomor_bap } = await finalizePlenoSession('pleno', 'Sidang ditutup pukul 11')
  // Signing follows finalisation; the token read next is what the public address is built from.
  await correspondenceApi.signSuratKeluar('pleno', { status: 'DIKIRIM' })
  const { public_token } = await correspondenceApi.getSuratKeluarById('pleno')
  // The principal is changed only after signing, so the sheet can show whether it keeps the
  // earlier signer.
  await tenantApi.updateTenant('cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  // Logging out before the visit proves that the link works without a session.
  useAuthStore.getState().logout()
  const sheets: string[] = []
  const snapdom = withCapturedSheets()
  // The current implementation is fetched before it is replaced. The replacement calls it to draw,
  // and looking it up later would find the replacement itself and recurse.
  const draw = snapdom.getMockImplementation()!
  snapdom.mockImplementation((sheet) => {
    sheets.push(sheet.textContent)
    return draw(sheet)
  })
  visit(`/surat/${public_token}`)
  await press('Unduh PDF Resmi')
  // Drawing is asynchronous, so the texts are examined only once at least one sheet has been
  // captured.
  await waitFor(() => expect(sheets).not.toEqual([]))
  for (const words of [
    nomor_bap,
    alasan_keputusan,
    'Remedial sebelum libur',
    'Sidang ditutup',
    'XII AKL 1',
    `/surat/${public_token}`,
  ])
    expect(sheets.join()).toContain(words)
  // It names who was principal then.
  expect(sheets.join()).not.toContain('Sri Mulyani')
})

test('no decision is saved without the dossier of its student', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  const [first] = await getPlenoCandidates('pleno', 'x-akl-1')
  // The refusal must be queued before the dossier is opened, as it replaces the answer to that one
  // request.
  answerOnce('get', `/academic/pleno/sessions/pleno/students/${first!.siswa_id}/dossier`, {
    status: 403,
    body: { success: false, message: 'Dossier tertutup.' },
  })
  await user.click((await screen.findAllByText('Dossier 360°'))[0]!)
  await screen.findByText(/Dossier tertutup|Akses ditolak/)
  // Passes if the save button is absent or disabled; the fallback to true covers a button that was
  // never rendered.
  expect(screen.queryByText(/^Simpan/)?.closest('button')?.disabled ?? true).toBe(true)
})

test('a meeting is not created with the semester of a year that was chosen before', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await press('Buat Sidang')
  const years = await screen.findByLabelText<HTMLSelectElement>('Tahun Pelajaran', { selector: 'select' })
  // More than two options means the placeholder and at least two years, so the first year and the
  // last one below are different.
  await waitFor(() => expect(years.length).toBeGreaterThan(2))
  await user.selectOptions(years, years.options[1]!)
  await choose('Semester', /Ganjil/)
  // The semester was picked under the first year. Switching the year takes it out of the options
  // but leaves its id in the form.
  await user.selectOptions(years, years.options[years.length - 1]!)
  await press('Simpan')
  await screen.findByText('Mohon lengkapi data form')
  // The message alone would not prove that nothing was sent, so the requests are checked too.
  expect(requests('post')).toEqual([])
})

test('the record gives the reasons of the council, which its lists need not tell', async () => {
  await signIn('kurikulum@sekolah.test')
  const decision = { keputusan_akhir: 'TINGGAL_KELAS', alasan_keputusan: 'Lima mapel belum tuntas' } as const
  await decidePlenoStudent('pleno', 'siswa-0001', decision)
  await finalizePlenoSession('pleno', '')
  const [rombel] = await getPlenoRombels('pleno')
  // Nothing more is known of the second.
  const candidates = ['siswa-0001', 'keluar'].map((siswa_id) => ({ siswa_id, keputusan_akhir: 'TINGGAL_KELAS' }))
  // Neither candidate carries alasan_keputusan, which makes the verdicts query look up both
  // dossiers. The first has the reason saved above; the second yields none and must end with an
  // empty text rather than fail the whole record.
  answerOnce('get', `/academic/pleno/sessions/pleno/rombels/${rombel!.id}/candidates`, {
    body: { success: true, data: { candidates } },
  })
  const classes = await cache.fetchQuery(plenoQueries.verdicts('pleno', [rombel!]))
  expect(verdictsOf(classes).rincian).toMatchObject([{ keterangan: 'Lima mapel belum tuntas' }, { keterangan: '' }])
})

test('who sits in the council is named', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await press('Kehadiran')
  await press('Undang Dewan Guru')
  expect(await screen.findByLabelText('Bagas Jaya Ramadhan, S.Pd.')).toBeTruthy()
})

test('a colleague’s new meeting does not take the place of the open one', async () => {
  await openApp('/academic/pleno', 'kurikulum@sekolah.test')
  await press('Risalah')
  await user.type(await screen.findByLabelText('Topik'), 'Kenaikan kelas')
  const meetings = await getPlenoSessions()
  const theirs = { ...meetings[0]!, id: 'baru', title: 'Sidang Kelulusan' }
  // The colleague's meeting is put first in the list, so a page that simply took the first entry
  // would switch to it.
  answerOnce('get', '/academic/pleno/sessions', { body: { success: true, data: [theirs, ...meetings] } })
  await dataChanged('pleno')
  // Waiting for the new option ensures that the refreshed list has arrived before typing goes on.
  await screen.findByText(/^Sidang Kelulusan/, { selector: 'option' })
  await user.type(screen.getByLabelText('Isi'), 'Remedial sebelum libur')
  // The delay keeps the save under way while the next topic is typed. Once it finishes, the saved
  // content must be cleared, but the new topic must survive.
  answerOnce('post', '/academic/pleno/sessions/pleno/minutes', { delay: 500 })
  await press('Catat Risalah')
  await fillIn('Topik', 'Kelulusan')
  await waitFor(() => expect(screen.getByLabelText('Isi')).toHaveProperty('value', ''))
  expect(screen.getByLabelText('Topik')).toHaveProperty('value', 'Kelulusan')
})
