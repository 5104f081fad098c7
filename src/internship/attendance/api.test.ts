import { waitFor } from '@testing-library/react'
import { answerOnce, openNewSchool, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { fetchAttendancePlacements, hubinApi, loadKunjunganPlacements } from '@/internship/api'
import { pklQueries } from '@/internship/placements/queries'

import { appendSupervisorFeedback, saveJournalChange, uploadInternPhoto } from './api'

test('a list is read to its end, and its fallbacks keep the filters', async () => {
  await signIn('hubin@sekolah.test')
  expect((await loadKunjunganPlacements({})).length).toBeGreaterThan(100)
  expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-hubin' })).toEqual([])
  answerOnce('get', '/hubin/penempatan', { status: 500 })
  await expect(fetchAttendancePlacements({})).rejects.toMatchObject({ status: 500 })
  answerOnce('get', '/hubin/penempatan', { status: 500 })
  answerOnce('get', '/hubin/penempatan/me', { status: 502 })
  expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-pembimbing' })).toHaveLength(12)
  for (const [status, told] of [
    [400, []],
    [502, 'failure'],
  ] as const) {
    answerOnce('get', '/hubin/penempatan/me', { status })
    expect(await loadKunjunganPlacements({ pembimbing_id: 'guru-hubin' }).catch(() => 'failure')).toEqual(told)
  }
  // The office has a few interns of its own: they are not taken for all, unless the server lists no others.
  for (const [status, isAll] of [
    [500, true],
    [403, false],
  ] as const) {
    answerOnce('get', '/hubin/penempatan', { status })
    answerOnce('get', '/hubin/penempatan/me', { body: { success: true, data: [{ id: 'sendiri' }] } })
    expect((await loadKunjunganPlacements({})).length > 1).toBe(isAll)
  }
})

test('a list is read whole from a server that neither counts it nor turns its pages', async () => {
  await signIn('hubin@sekolah.test')
  const data = ['a', 'b', 'c'].map((id) => ({ id }))
  for (const limit of [2, 10]) {
    answerOnce('get', '/hubin/penempatan', { body: { success: true, data: data.slice(0, limit) } })
  }
  expect(await hubinApi.getPenempatan({ limit: 2 })).toHaveLength(3)
})

test('interns stand by the alphabet, whatever the order of the server', async () => {
  await signIn('hubin@sekolah.test')
  const data = ['Budi', 'ani', 'Cici'].map((nama_siswa) => ({ id: nama_siswa, Siswa: { nama_siswa } }))
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data } })
  const rows = await cache.fetchQuery(pklQueries.placements('list', {}))
  expect(rows.map(({ id }) => id)).toEqual(['ani', 'Budi', 'Cici'])
})

test("a supervisor's recap is theirs, and a class's is that class's, also where the server sends all", async () => {
  await signIn('hubin@sekolah.test')
  const data = [
    { nama_siswa: 'Ani', pembimbing_id: 'guru-1', nama_kelas: 'XII AKL 1' },
    { nama_siswa: 'Budi', pembimbing_id: 'guru-2', nama_kelas: 'XII PPLG 1' },
  ]
  for (const filter of [{ pembimbing_id: 'guru-2' }, { kelas_id: 'xii-pplg-1' }, { jurusan_id: 'PPLG' }]) {
    for (let time = 0; time < 2; time++) {
      answerOnce('get', '/hubin/absensi/rekap/bulanan', { body: { success: true, data } })
    }
    const rows = await cache.fetchQuery(pklQueries.recap({ bulan: '2026-11', ...filter }))
    expect(rows.map(({ nama_siswa }) => nama_siswa)).toEqual(['Budi'])
  }
})

test("a supervisor's note keeps what the intern has written since the list was read", async () => {
  const days = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  const stale = await fetchAttendancePlacements({})
  const dayId = stale.find(({ id }) => id === 'pkl-6')!.AbsensiPkl[0]!.id
  const kegiatan = JSON.stringify([{ time: '15:00', text: 'Ditulis belakangan' }])
  days.put('hubin/absensi', { ...days.get('hubin/absensi', dayId)!, kegiatan })
  await appendSupervisorFeedback(stale, dayId, ' Lengkapi ')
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
  const [own, shared, again] = [entry('08:00', 'satu'), entry('09:00', 'dua'), entry('10:00', 'dua')]
  days.put('hubin/absensi', { ...days.get('hubin/absensi', dayId)!, kegiatan: JSON.stringify([own, shared, again]) })
  answerOnce('put', '/hubin/absensi/pkl-1/logbook', { status: 500 })
  const replace = (from: typeof own) =>
    saveJournalChange({ placementId: 'pkl-1', dayId, from, to: { ...from, image_url: '' } })
  await expect(replace(own)).rejects.toMatchObject({ status: 500 })
  await replace(shared)
  await replace(own)
  await waitFor(() => expect(requests('delete')).toMatchObject([{ body: { url: own.image_url } }]))
})

test.each([
  { success: undefined, url: '/foto.jpg' },
  { success: true, data: '/foto.jpg' },
])("a photo's link is found in the answer %j", async (body) => {
  await signIn('pembimbing@sekolah.test')
  answerOnce('post', '/hubin/upload', { body })
  expect(await uploadInternPhoto(new File(['foto'], 'foto.jpg'), {})).toBe('/foto.jpg')
})

test.each([
  ['', 'Mutasi: dari Garmen Rajawali Mulia', ['AKTIF', 'AKTIF']],
  ['Mutasi: ke Batik Nusantara', '', ['AKTIF', 'AKTIF']],
  ['', '', ['SELESAI', 'AKTIF']],
])(
  'who is to move later is still at the old partner, also where that is closed already (notes: %s, %s)',
  async (oldNote, note, told) => {
    await signIn('siswa@sekolah.test')
    const day = (days: number) => `${addDays(getTenantToday(), days)}T00:00:00.000Z`
    const data = [
      { siswa_id: 'ani', status: 'SELESAI', tanggal_mulai: day(-30), tanggal_selesai: day(9), catatan_pkl: oldNote },
      { siswa_id: 'ani', status: 'AKTIF', tanggal_mulai: day(10), catatan_pkl: note },
    ]
    answerOnce('get', '/hubin/penempatan/me', { body: { success: true, data } })
    expect((await hubinApi.getMyPenempatan()).map(({ status }) => status)).toEqual(told)
  },
)
