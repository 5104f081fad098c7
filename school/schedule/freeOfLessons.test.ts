import { expect, test } from 'vitest'

import { sessionsOf } from '../attendance/sessions.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { freeDaysOf } from './freeOfLessons.ts'

test('classes at an internship or in an exam have no lessons, and a block has only its own subjects', async () => {
  const { ask, records } = openTrial()
  const lessonsOf = (grade: string) =>
    sessionsOf(records, today())
      .filter(({ kelas_id, mapel_id }) => mapel_id && kelas_id?.startsWith(`${grade}-`))
      .map(({ jadwal_kbm_id, mapel_id }) => ({ jadwal_kbm_id, mapel_id }))
  const change = (id: string, body: object) => ask('kurikulum', 'PUT', `kurikulum/periode-kbm/${id}`, body)
  const isVocational = ({ mapel_id }: { mapel_id?: unknown }) =>
    records.get('academic/mapel', mapel_id)?.kelompok === 'MATA PELAJARAN KEJURUAN'
  const planned = async () =>
    (await ask('kurikulum', 'GET', 'kurikulum/rekap-kbm')).data.reduce(
      (sum: number, row: { total_jp_rencana: number }) => sum + row.total_jp_rencana,
      0,
    )

  expect(lessonsOf('xii')).toEqual([])
  const without = await planned()
  await change('pkl-12', { tanggal_mulai: today() })
  expect(await planned()).toBeGreaterThan(without)
  await change('pkl-12', { aktif: false })
  expect(lessonsOf('xii')).not.toEqual([])

  const usual = lessonsOf('xi')
  await change('blok-11', { tanggal_mulai: today() })
  expect(lessonsOf('xi')).toEqual(usual.filter(isVocational))
  await change('blok-11', { kelompok_aktif: 'UMUM' })
  expect(lessonsOf('xi')).toEqual(usual.filter((lesson) => !isVocational(lesson)))

  records.put('cbt/event', { ...records.get('cbt/event', 'event-aktif')!, suspend_kbm_during_exam: true })
  expect(sessionsOf(records, today())).toEqual([])
})

test('a period that is deleted or switched off leaves its past days free, until it is switched on again', async () => {
  const { ask, records } = openTrial()
  const change = (id: string, body: object) => ask('kurikulum', 'PUT', `kurikulum/periode-kbm/${id}`, body)
  const isFree = (days: number) => freeDaysOf(records, 'xii-akl-1')(addDays(today(), days))
  expect([-61, -60, -1, 0].map(isFree)).toEqual([false, true, true, true])
  await change('pkl-12', { aktif: false })
  expect([-61, -60, -1, 0].map(isFree)).toEqual([false, true, true, false])
  await change('pkl-12', { aktif: true, tanggal_mulai: addDays(today(), -10) })
  expect([-60, -10, 0].map(isFree)).toEqual([false, true, true])
  expect((await ask('kurikulum', 'DELETE', 'kurikulum/periode-kbm/pkl-12')).status).toBe(200)
  expect([-60, -10, 0].map(isFree)).toEqual([false, true, false])
})
