/*
 * Checks how printed papers split into sheets, how a score becomes a status, how a programme finds
 * its unit, and which placements get a paper. The sheet tests pass bare counts and compare sizes;
 * the placement tests cast partial objects to `Penempatan` and compare ids. The last two set the
 * clock before they select, since those results depend on today.
 */
import { expect, test, vi } from 'vitest'

import { dueOf } from '@/grades/pkl/rules'
import type { Penempatan } from '@/internship/placements/rules'

import { examinationStatus, unitOfProgramme } from './examination'
import { introductionsOf, nextPlacements, placementsByClass } from './records'
import { paginatePklMatriksSheets, paginateSidangRows } from './sheets'

const rows = (length: number) => Array.from({ length })

// No partners still give one sheet. Of 15 in portrait, the 8 left after the first sheet are split
// 4 and 4, though a middle sheet can take 10, as the row of 20 shows.
test.each([
  [0, 'portrait', [0]],
  [7, 'portrait', [7]],
  [15, 'portrait', [7, 4, 4]],
  [20, 'portrait', [7, 10, 3]],
  [9, 'landscape', [3, 5, 1]],
] as const)('a matrix of %i partners in %s has sheets of %j', (count, orientation, sizes) => {
  expect(paginatePklMatriksSheets(rows(count), orientation).map(({ items }) => items.length)).toEqual(sizes)
})

test.each([
  [0, {}, [0]],
  [11, {}, [6, 5]],
  [21, {}, [12, 5, 4]],
  [40, {}, [12, 16, 6, 6]],
  [60, { compact: true, roomy: true }, [30, 15, 15]],
])('%i examinees with %j have sheets of %j', (count, layout, sizes) => {
  expect(paginateSidangRows(rows(count), layout).map(({ pageItems }) => pageItems.length)).toEqual(sizes)
})

// 69.9 is not rounded up to a pass, and a missing score counts as not yet examined, not as a zero.
test('70 passes, also as a text', () => {
  expect([70, '70', 69.9, '', null].map(examinationStatus)).toEqual(['LULUS', 'LULUS', 'REVISI', 'Belum', 'Belum'])
})

test.each([
  [{ id: 'tkj', code: 'X', name: '' }, 'tkj'],
  [{ id: '', code: 'TKJ', name: 'Jaringan' }, 'tkj'],
  [{ id: '', code: 'KEAHLIAN-TKJ', name: 'Jaringan' }, 'tkj'],
  [{ id: 'an', code: 'AN', name: 'Animasi' }, undefined], // has no head yet
])('the unit of the programme %j is %s', (programme, id) => {
  const units = ['AKL', 'TKJ'].map((code) => ({ id: code.toLowerCase(), code: '', name: `Ketua Keahlian ${code}` }))
  expect(unitOfProgramme(units, (unit) => unit, programme)?.id).toBe(id)
})

test('classes of one name keep their own students, and cancelled placements get no papers', () => {
  // `siswa_id` repeats the id, so that one set per student drops nobody here.
  const placed = (id: string, kelas_id?: string, status = 'AKTIF') =>
    ({ id, siswa_id: id, status, Siswa: { kelas_id, Kelas: { nama_kelas: 'XII' } } }) as Penempatan
  const classes = ['a', 'b'].map((id) => ({ id, nama_kelas: 'XII' }))
  const byClass = placementsByClass(
    [placed('1', 'a'), placed('2', 'b'), placed('3'), placed('4', 'a', 'BATAL')],
    classes,
  )
  // Placement 3 names no class id, so it is matched by the name XII and lands in both classes.
  expect(Object.values(byClass).map((list) => list.map(({ id }) => id).join())).toEqual(['1,3', '2,3'])
})

test('papers of several classes leave out the one that left when another came back', () => {
  const placed = (id: string, tanggal_mulai: string, tanggal_selesai?: string) =>
    ({ id, siswa_id: id, status: 'AKTIF', tanggal_mulai, tanggal_selesai, Siswa: { kelas_id: id } }) as Penempatan
  const all = [placed('a', '2020-07-13', '2020-12-18'), placed('b', '2021-01-04')]
  const printed = (...ids: string[]) => {
    const byClass = placementsByClass(
      all,
      ids.map((id) => ({ id, nama_kelas: id })),
      dueOf,
    )
    return Object.values(byClass).flatMap((list) => list.map(({ id }) => id))
  }
  // `dueOf` sees both classes together and keeps only a. Asked for alone, b has no rival and is
  // printed.
  expect([printed('a', 'b'), printed('b')]).toEqual([['a'], ['b']])
})

test('a letter goes to where a student is sent next, though the first internship is graded', () => {
  const placed = (id: string, tanggal_mulai: string, more = {}) =>
    ({ id, siswa_id: 's', tanggal_mulai, status: 'AKTIF', ...more }) as Penempatan
  const first = placed('1', '2026-07-20', { status: 'SELESAI', nilai_akhir_pkl: 90 })
  const later = [placed('4', '2027-04-05'), placed('3', '2027-01-04', { status: 'BATAL' })]
  const all = [...later, placed('2', '2027-01-11'), first]
  const next = (today: string) => {
    vi.setSystemTime(today)
    return nextPlacements(all).map(({ id }) => id)
  }
  // The second is a day late.
  expect(['2026-06-15', '2026-07-21', '2026-12-14', '2027-05-03'].map(next)).toEqual([['1'], ['1'], ['2'], ['4']])
})

test('each batch has a letter of its own, and who is back or has long been there needs none', () => {
  const placed = (id: string, tanggal_mulai: string, tanggal_selesai: string | null, mitra_id = 'a') =>
    ({ id, mitra_id, tanggal_mulai, tanggal_selesai }) as Penempatan
  const all = [
    placed('4', '2027-04-05', null),
    placed('1', '2026-07-20', '2026-10-30'),
    placed('2', '2027-01-04', '2027-03-26'),
    placed('3', '2027-01-11', '2027-04-02'),
    placed('5', '2027-01-04', '2027-03-26', 'b'),
    placed('6', '2026-07-20', '2026-12-18'),
  ]
  const letters = (list: Penempatan[]) => introductionsOf(list).map(({ batch }) => batch.map(({ id }) => id).join('+'))
  vi.setSystemTime('2026-12-14')
  // Placement 1 is over, and 6 began more than 30 days ago while others are still to come. 2 and 3
  // start a week apart and share a letter; 5 has another company.
  expect(letters(all)).toEqual(['2+3', '4', '5'])
  // With nobody else left, even a finished placement gets its letter.
  expect(letters(all.slice(1, 2))).toEqual(['1'])
  expect(letters([all[1]!, all[5]!])).toEqual(['6'])
})
