/*
 * Exercises the curriculum code against answers that hold less than the ones the test server gives
 * by itself. The tests sign in, put a thinner answer in place with `answerOnce`, and then call an
 * api function or a query, or open a page and look for a text. Order matters in them: a full
 * answer needed for comparison is read before the thin one is queued, and the thin one is queued
 * before the request that should meet it.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, signIn, visit } from '@tests/app'
import { press, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { kospConfigApi } from '@/curriculum/kosp/api'
import { getBahanAjarReader } from '@/curriculum/modules/api'
import { readFlows } from '@/curriculum/planning/queries'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { supervisiQueries } from '@/curriculum/supervision/queries'
import { analysisOf } from '@/curriculum/supervision/rules'
import { guruMapelApi } from '@/teachers/assignments/api'

import { kurikulumApi } from './api'

// Other schools' servers tell less than the practice school does.

const missing = { status: 404, body: { message: 'Tidak ditemukan.' } }

test('what need not exist yet may be missing', async () => {
  await signIn('kurikulum@sekolah.test')
  // The same 404 is used three times, and the outcome depends on what was asked for. A year
  // without a configuration gives one with no pages, and the reader for `new` gives empty content.
  answerOnce('get', '/kurikulum/kosp-config', missing)
  expect(await kospConfigApi.getConfigByTahun('tp-2026')).toMatchObject({ pages: [] })
  answerOnce('get', '/kurikulum/bahan-ajar/reader/new', missing)
  expect(await getBahanAjarReader('new', {})).toMatchObject({ konten: [] })
  // An id other than `new` names a document that should exist, so here the 404 has to reject, with
  // the server's own message.
  answerOnce('get', '/kurikulum/bahan-ajar/reader/perangkat-1', missing)
  await expect(getBahanAjarReader('perangkat-1', {})).rejects.toThrow('Tidak ditemukan.')
})

test("a teacher plans and writes with his own goals and documents, where a server lists everybody's", async () => {
  await signIn('kurikulum@sekolah.test')
  // Each record has its teacher's id as its own id, so finding `b` shows that the filter went by
  // teacher.
  const data = ['a', 'b'].map((guru_id) => ({ id: guru_id, guru_id, TujuanPembelajaran: [] }))
  // Both paths get the unfiltered list twice, for the two requests named in the inner loop. With
  // one answer the second request would meet the ordinary server.
  for (const path of ['/kurikulum/atp', '/kurikulum/perangkat'])
    for (const _ of ['list', 'probe']) answerOnce('get', path, { body: { success: true, data } })
  // `toMatchObject` also compares the length of arrays, so a record of teacher `a` left in the
  // result would fail the test.
  expect(await readFlows({ guru_id: 'b' })).toMatchObject([{ id: 'b' }])
  expect(await cache.fetchQuery(perangkatAjarQuery({ guru_id: 'b' }))).toMatchObject([{ id: 'b' }])
})

test("a teacher's papers have his NIP, also where his assignments only name him", async () => {
  await signIn('guru@sekolah.test')
  // Read before the answer is queued, as this very request would otherwise take it. Only the name
  // is kept of each `Guru`, so the printed NIP can't come from the assignments.
  const data = (await guruMapelApi.getGuruMapelList({ guru_id: 'guru-guru' })).map((one) => ({
    ...one,
    Guru: { nama_guru: one.Guru!.nama_guru },
  }))
  answerOnce('get', '/kurikulum/guru-mapel', { body: { success: true, data } })
  visit('/kurikulum/atp')
  await press('Susun KKTP')
  await press('Cetak')
  // The expected number comes from the profile in the session store, the place that still knows
  // it.
  const { nip } = useAuthStore.getState().user!.guru_profile!
  expect(await screen.findByText(`NIP. ${nip}`)).toBeDefined()
})

test('a period without lessons has no progress of grades', async () => {
  await signIn('kurikulum@sekolah.test')
  // The answer has nothing but a task count of 0, without any rows, and the page must show its
  // notice for that.
  answerOnce('get', '/rapor/progres/sekolah', { body: { success: true, data: { meta: { total_tasks: 0 } } } })
  visit('/dashboard?tab=kurikulum&subtab=rapor')
  expect(await screen.findByText(/^Tidak Ditemukan Jadwal KBM/)).toBeDefined()
})

// The first entry of each pair only completes the test's title; the second is spread into the
// reader's answer.
test.each([
  ['only the list tells of the text', { source: 'NONE', konten: [] }],
  ['a ready-made module is offered for it', { source: 'PRESET', konten: [{ topik: 'Siap pakai' }] }],
])('a document written as a text opens as one, also where %s', async (_, content) => {
  await openApp('/kurikulum/perangkat', 'guru@sekolah.test')
  // Queued once the list is open, so that it is there when "Susun" asks for the document's
  // content.
  answerOnce('get', '/kurikulum/bahan-ajar/reader/perangkat-2', {
    body: { success: true, data: { ...content, perangkat: { judul: 'RPP Trigonometri' } } },
  })
  await rowAction('RPP Trigonometri', 'Susun')
  expect(await screen.findByText('Editor Naskah Perangkat Ajar')).toBeDefined()
})

test('visits come latest first, with the numbers of teachers who are only named', async () => {
  await signIn('kurikulum@sekolah.test')
  const visits = await kurikulumApi.getSupervisi()
  const data = visits.map(({ Guru, ...visit }) => ({ ...visit, Guru: { nama_guru: Guru!.nama_guru } }))
  // `reverse` turns round the mapped copy, while `visits` keeps its order and can serve as the
  // expected one below.
  answerOnce('get', '/kurikulum/supervisi', { body: { success: true, data: data.reverse() } })
  const found = await cache.fetchQuery(supervisiQueries.list({}))
  // Sorted, so that this comparison is about ids and numbers alone. A lost NIP leaves the id with
  // nothing behind it and shows up as a difference.
  const numbers = (rows: typeof visits) => rows.map(({ id, Guru }) => `${id} ${Guru?.nip || ''}`).sort()
  expect(numbers(found)).toEqual(numbers(visits))
  // Order is checked by date only, so two visits of one day may change places without failing the
  // test.
  expect(found.map(({ tanggal }) => tanggal)).toEqual(visits.map(({ tanggal }) => tanggal))
})

test('the analysis of the visits is worked out where a server tells nothing of it', async () => {
  await signIn('kurikulum@sekolah.test')
  const told = await kurikulumApi.getSupervisiAnalytics()
  // What is worked out from the list must equal what the server tells, field by field. Only
  // `per_mapel` is compared loosely: anything but null or undefined will do.
  expect(analysisOf(await kurikulumApi.getSupervisi())).toEqual({ ...told, per_mapel: expect.anything() as unknown })
  answerOnce('get', '/kurikulum/supervisi/analytics', { body: { success: true, data: { jumlah: 1 } } })
  visit('/kurikulum/supervisi')
  await press('Analitik Kompetensi')
  // `findByText` rejects when nothing turns up, so this line is itself the check. Its numbers come
  // from `told`, read before the poor answer was queued.
  await screen.findByText(`${told.selesai} dari ${told.total} supervisi selesai · rata-rata ${told.rata_rata}`)
})

test("a teacher's full report shows what only the list has told of him", async () => {
  await openApp('/kurikulum/evaluasi-kinerja', 'kurikulum@sekolah.test')
  const [first] = await screen.findAllByText('Rapor Evaluasi Lengkap')
  // The first button is taken to belong to the first record, so the test relies on the page
  // keeping the order of the list.
  const [{ id } = { id: '' }] = await kurikulumApi.getEvaluasiKinerja()
  // The answer for the single teacher holds a recommendation and nothing else.
  answerOnce('get', `/kurikulum/evaluasi-kinerja/${id}`, {
    body: { success: true, data: { rekomendasi: 'Pertahankan.' } },
  })
  await user.click(first!)
  expect(await screen.findByText('Pertahankan.')).toBeDefined()
})
