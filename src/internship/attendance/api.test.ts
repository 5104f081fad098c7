/*
 * Checks the attendance and journal calls against the test server, without rendering a screen.
 * `answerOnce` scripts the answer to one request, `requests` lists what was sent, and records put
 * straight into the store act as changes the client has not heard of.
 */
import { waitFor } from '@testing-library/react'
import { answerOnce, openNewSchool, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { fetchAttendancePlacements, hubinApi, loadKunjunganPlacements } from '@/internship/api'
import { pklQueries } from '@/internship/placements/queries'

import { appendSupervisorFeedback, saveJournalChange, uploadInternPhoto } from './api'

test('a list is read to its end, and a supervisor of whom it names nobody has the own interns', async () => {
  await signIn('hubin@sekolah.test')
  expect((await loadKunjunganPlacements({})).length).toBeGreaterThan(100)
  // A failing list must reject, not pass for an empty or shorter one.
  answerOnce('get', '/hubin/penempatan', { status: 500 })
  await expect(fetchAttendancePlacements({})).rejects.toMatchObject({ status: 500 })
  await signIn('pembimbing@sekolah.test')
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [] } })
  // The twelve cannot come from the scripted answer, which was empty, so the loader has to ask for
  // the supervisor's own interns.
  expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-pembimbing' })).toHaveLength(12)
})

test('interns stand by the alphabet', async () => {
  await signIn('hubin@sekolah.test')
  // The mixed case matters: by character code `ani` would sort last, after `Cici`. The id repeats
  // the name to keep the comparison short.
  const data = ['Budi', 'ani', 'Cici'].map((nama_siswa) => ({ id: nama_siswa, Siswa: { nama_siswa } }))
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data } })
  const rows = await cache.fetchQuery(pklQueries.placements('list', {}))
  expect(rows.map(({ id }) => id)).toEqual(['ani', 'Budi', 'Cici'])
})

test("a supervisor's note keeps what the intern has written since the list was read", async () => {
  const days = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  // Read before the intern's line is stored, so this list serves to find the placement but holds
  // an outdated journal.
  const stale = await fetchAttendancePlacements({})
  const dayId = stale.find(({ id }) => id === 'pkl-6')!.AbsensiPkl[0]!.id
  const kegiatan = JSON.stringify([{ time: '15:00', text: 'Ditulis belakangan' }])
  days.put('hubin/absensi', { ...days.get('hubin/absensi', dayId)!, kegiatan })
  await appendSupervisorFeedback(stale, dayId, ' Lengkapi ')
  // The pattern demands both texts in this order: the intern's line first, then the note, trimmed
  // and with a dotted time.
  expect(requests('put').at(-1)?.body).toEqual({
    absensiId: dayId,
    kegiatan: expect.stringMatching(/Ditulis belakangan.*\d\d\.\d\d","text":"\[Feedback Pembimbing\]: Lengkapi"/),
  })
})

test('a photo that was replaced in the journal is deleted once that is saved, unless another entry shows it', async () => {
  const days = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('petugas@sekolah.test', 'rahasia')
  const dayId = (await hubinApi.getAbsensi('pkl-1'))[0]!.id
  const entry = (time: string, name: string) => ({ time, text: 'Menguji', image_url: `/file/d/${name}/view` })
  // Two entries share the picture `dua`; `satu` belongs to one alone.
  const [own, shared, again] = [entry('08:00', 'satu'), entry('09:00', 'dua'), entry('10:00', 'dua')]
  days.put('hubin/absensi', { ...days.get('hubin/absensi', dayId)!, kegiatan: JSON.stringify([own, shared, again]) })
  answerOnce('put', '/hubin/absensi/pkl-1/logbook', { status: 500 })
  // `to` remains an entry, merely with an empty link, so this counts as a replaced photo and not
  // as a removed entry.
  const replace = (from: typeof own) =>
    saveJournalChange({ placementId: 'pkl-1', dayId, from, to: { ...from, image_url: '' } })
  // The save fails, so the picture must stay: the stored journal still shows it.
  await expect(replace(own)).rejects.toMatchObject({ status: 500 })
  await replace(shared)
  await replace(own)
  // Exactly one deletion is expected, that of `satu`. It is waited for because the save does not
  // wait for the deletion.
  await waitFor(() => expect(requests('delete')).toMatchObject([{ body: { url: own.image_url } }]))
})

// In the first answer there is no `data`, so the link is taken from `url`. In the second `data` is
// itself the link and is reached as the last alternative.
test.each([
  { success: undefined, url: '/foto.jpg' },
  { success: true, data: '/foto.jpg' },
])("a photo's link is found in the answer %j", async (body) => {
  await signIn('pembimbing@sekolah.test')
  answerOnce('post', '/hubin/upload', { body })
  expect(await uploadInternPhoto(new File(['foto'], 'foto.jpg'), {})).toBe('/foto.jpg')
})
