/*
 * Checks the activity rules on small variations of one record: when two activities clash, how a
 * draft turns back into records, which records may share a form, and how a day off breaks into
 * hours. Both the form's check and the week's column are asked about the same pair, so they cannot
 * drift apart unnoticed.
 */
import { expect, test } from 'vitest'

import type { JadwalKegiatan } from '@/schedule/rules'

import { activityClash, dayColumn, draftRecords, editableSets, openDraft, timeOffEntries, toggleHour } from './rules'

/**
 * Monday and Tuesday, 07:00 to 07:30, for class A. A case names just the fields in which it
 * differs.
 */
const apel = (more: Partial<JadwalKegiatan> = {}): JadwalKegiatan => ({
  id: 'a',
  nama: 'Apel',
  jenis_kegiatan: 'PEMBIASAAN',
  hari: 'senin,SELASA',
  waktu_mulai: '07:00',
  waktu_selesai: '07:30',
  target_kelas_ids: ['A'],
  ...more,
})
/**
 * The day is fixed, so the result does not depend on when the test runs.
 */
const draftOf = (...records: JadwalKegiatan[]) => openDraft({ records }, '2026-01-05')

test.each<[string, Partial<JadwalKegiatan>, boolean]>([
  ['overlapping', { waktu_mulai: '07:15' }, true],
  ['touching', { waktu_mulai: '07:30', waktu_selesai: '08:00' }, false],
  ['open-ended', { waktu_mulai: '06:00', waktu_selesai: null }, true],
  ['for another class', { target_kelas_ids: ['B'] }, false],
  ['inactive', { aktif: false }, false],
  ['a club', { jenis_kegiatan: 'ESKUL' }, false],
])('beside an activity that is %s', (_, more, clashes) => {
  // It needs an id of its own, since `dayColumn` skips records with the same id.
  const other = apel({ id: 'b', ...more })
  expect(!!activityClash(draftOf(apel()), { others: [other], types: [] })).toBe(clashes)
  expect(dayColumn([apel(), other], 'SENIN').every((card) => card.clashes.length)).toBe(clashes)
})

test('each pair of times is a record, and two records of one day are edited apart', () => {
  const records = [apel(), apel({ hari: ['JUMAT'], waktu_mulai: '06:30' })]
  expect(draftRecords(draftOf(...records), { others: [], types: [] }).map(({ hari }) => hari)).toEqual([
    ['SENIN', 'SELASA'],
    ['JUMAT'],
  ])
  // The third record shares Monday and Tuesday with the first, so it opens a second set.
  expect(editableSets([...records, apel({ waktu_mulai: '15:00' })]).map((set) => set.length)).toEqual([2, 1])
})

test.each<Partial<JadwalKegiatan>>([{ target_kelas_ids: ['B'] }, { berlaku_sampai: '2026-03-31' }])(
  'a record with %o of its own is not edited with the others, which would overwrite that',
  (own) => expect(editableSets([apel(), apel({ hari: ['JUMAT'], ...own })])).toHaveLength(2),
)

test('freeing an hour of a day off leaves the other nine', () => {
  // `KAMIS_FULL` has to be spelled out as hours before hour 4 can go.
  expect(timeOffEntries(toggleHour(['KAMIS_FULL'], 'KAMIS', 4)).map((entry) => entry.slot_index)).toEqual([
    1, 2, 3, 5, 6, 7, 8, 9, 10,
  ])
})
