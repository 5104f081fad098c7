/*
 * Checks the bulk tools partly as plain calculations and partly through their open dialogs. The
 * dialog tests sign in first, take cards and people from the test data, and then type as a card
 * reader would: a code followed by Enter. They judge the result by the messages on screen, the
 * requests sent and the place of the focus.
 */
import { screen } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { Failure } from '@/core/request'
import { siswaApi } from '@/students/api'
import { guruApi } from '@/teachers/api'
import { storageOutage } from '@/teachers/personal-documents/writes'

import RfidPairingModal from './RfidPairingModal'
import { portraitCut } from './rules'
import WaNormalizationModal from './WaNormalizationModal'

// The wide frame is limited by its height: 720 × 0.75 gives a width of 540, and (1280 − 540) / 2
// puts it at 370. The tall one is limited by its width: 720 / 0.75 gives a height of 960.
test.each([
  [1280, 720, { x: 370, y: 0, width: 540, height: 720 }],
  [720, 1280, { x: 0, y: 160, width: 720, height: 960 }],
])('the portrait in a frame of %i × %i', (width, height, cut) => {
  expect(portraitCut(width, height)).toEqual(cut)
})

// A refusal counts as a storage fault if its message speaks of the storage; a status from 500 up
// does even with no message.
test.each([
  [413, 'Ukuran foto maksimal 500 KB', false],
  [422, 'storage tidak terjangkau', true],
  [503, '', true],
])('status %i with "%s" blames the storage: %s', (status, message, isBlamed) => {
  expect(!!storageOutage(new Failure(message, { isRefusal: status < 500, status }))).toBe(isBlamed)
})

test("a student's card is refused for a teacher, and the next card replaces its code", async () => {
  await signIn()
  const taken = (await siswaApi.list({ limit: 100 })).rows.find(({ no_rfid }) => no_rfid)!.no_rfid
  showDialog(<RfidPairingModal mode="guru" onClose={() => {}} />)
  await fillIn('Cari guru', '198703152011011004{Enter}')
  await screen.findByLabelText('Kode kartu')
  await user.keyboard(`${taken}{Enter}`)
  await press('Kartu sudah dipakai siswa.')
  await pressLabel('Kode kartu')
  // The spaces around the code must be gone from both the message and the request.
  await user.keyboard(' 4455 {Enter}')
  await screen.findByText('🎉 RFID [4455] berhasil dipairing ke Guru Budi Santoso, S.Pd.!')
  expect(requests('put').at(-1)).toMatchObject({
    path: '/academic/guru/guru-guru',
    body: { no_rfid: '4455', rfid_tag: '4455' },
  })
  // With the focus back in the search field, the next person can be typed without touching the
  // pointer.
  expect(document.activeElement).toBe(screen.getByLabelText('Cari guru'))
})

test("a teacher's card is refused for a student who is yet to begin, and then gets another", async () => {
  await signIn()
  const taken = (await guruApi.list({})).rows.find(({ no_rfid }) => no_rfid)!.no_rfid
  const { id, nisn, nama_siswa } = (await siswaApi.list({ status: 'CALON', limit: 1 })).rows[0]!
  showDialog(<RfidPairingModal mode="siswa" onClose={() => {}} />)
  await fillIn('Cari siswa', `${nisn}{Enter}`)
  await fillIn('Kode kartu', `${taken}{Enter}`)
  await screen.findByText('Kartu sudah dipakai guru atau staf.')
  await user.keyboard('4455{Enter}')
  await screen.findByText(`🎉 RFID [4455] berhasil dipairing ke ${nama_siswa}!`)
  expect((await siswaApi.detail(id)).no_rfid).toBe('4455')

  // It still lies at the reader: what is typed next names the next student.
  await user.keyboard('4455{Enter}')
  const { rows } = await siswaApi.list({ limit: 1 })
  await user.keyboard(`${rows[0]!.nis}{Enter}`)
  await screen.findByText(rows[0]!.nama_siswa)
  // A code was entered three times, yet the count stays at two: the card read again after its
  // pairing must not write.
  expect(requests('put')).toHaveLength(2)
})

test('a normalisation without counts has failed, and can be run again', async () => {
  const run = vi.fn<() => Promise<{ data?: { updated: number } }>>()
  // The first answer resolves without `data` rather than rejecting, so the dialog has to notice
  // the absence itself.
  run.mockResolvedValueOnce({}).mockResolvedValueOnce({ data: { updated: 17 } })
  await signIn()
  showDialog(<WaNormalizationModal targetType="siswa" onRunNormalization={run} onClose={() => {}} />)
  await press('Jalankan Normalisasi Massal')
  await screen.findByText('Gagal menjalankan normalisasi nomor WhatsApp')
  await press('Jalankan Normalisasi Massal')
  await screen.findByText('17')
  expect(screen.queryByText('Jalankan Normalisasi Massal')).toBeNull()
})
