import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { fetchAttendancePlacements, loadKunjunganPlacements } from '@/internship/api'

import { appendSupervisorFeedback, saveJournalChange } from './api'

test('a list is read to its end, and its fallbacks keep the filters', async () => {
  await signIn('hubin@sekolah.test')
  expect((await loadKunjunganPlacements({})).length).toBeGreaterThan(100)
  expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-hubin' })).toEqual([])
  answerOnce('get', '/hubin/penempatan', { status: 500 })
  await expect(fetchAttendancePlacements({})).rejects.toMatchObject({ status: 500 })
  answerOnce('get', '/hubin/penempatan', { status: 500 })
  expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-pembimbing' })).toHaveLength(12)
})

test("a supervisor's note keeps what the intern has written since the list was read", async () => {
  await signIn('pembimbing@sekolah.test')
  const stale = await fetchAttendancePlacements({})
  const { id: placementId, AbsensiPkl } = stale.find(({ id }) => id === 'pkl-6')!
  const dayId = AbsensiPkl[0]!.id
  await saveJournalChange({ placementId, dayId, to: { time: '15:00', text: 'Ditulis belakangan' } })
  await appendSupervisorFeedback(stale, dayId, ' Lengkapi ')
  expect(requests('put').at(-1)?.body).toEqual({
    absensiId: dayId,
    kegiatan: expect.stringMatching(/Ditulis belakangan.*\d\d\.\d\d","text":"\[Feedback Pembimbing\]: Lengkapi"/),
  })
})
