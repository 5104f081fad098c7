/*
 * Checks the pure rules behind assignments: judging a teacher's load, telling when a subject is
 * shared, the export text, the class filter, the decree rows and the preparing of units. No server
 * or rendering is involved; small builders make the records, and the expected values show how the
 * fallbacks work together.
 */
import { expect, test } from 'vitest'

import type { Guru } from '@/teachers/rules'

import { decreeRows } from './decree'
import { isShared, judgeLoad, unitText, viewOf, type GuruMapel, type UnitPengajaran } from './rules'
import { exportColumns } from './sheets'
import { changedUnits, entriesOf, newUnit, splitUnits, totalJp } from './units'

/**
 * The cast lets a test name only the fields it is about; other fields are undefined at run time.
 */
const row = (fields: Partial<GuruMapel>) =>
  ({ kelas_id: null, jurusan_id: null, UnitPengajaran: [], total_jam: null, ...fields }) as GuruMapel
const unit = (fields: Partial<UnitPengajaran>) => ({ is_active: true, jp_alokasi: 2, ...fields }) as UnitPengajaran

// The maximum comes from the load first, then from the teacher, then 24. So 20 hours against 18
// give +2 and 111 percent, although the teacher's own maximum is 30, and 25 of 24 rounds to 104.
test.each([
  [undefined, null, '0/24 JP (-24 JP)', 0],
  [undefined, 30, '0/30 JP (-30 JP)', 0],
  [{ total_calculated_jp: 24 }, null, '24/24 JP (Sesuai)', 100],
  [{ total_calculated_jp: 25 }, null, '25/24 JP (+1 JP)', 104],
  [{ total_calculated_jp: 20, max_jp: 18 }, 30, '20/18 JP (+2 JP)', 111],
])('a load of %o with the own maximum %s reads %s', (load, max_jp, text, percent) => {
  const beban = load && { id: 'a', nama_guru: 'Ani', ...load }
  expect(judgeLoad(beban, { id: 'a', nama_guru: 'Ani', max_jp })).toMatchObject({ text, percent })
})

test('a subject with two active units is shared, whatever its mode says', () => {
  // The inactive unit stands last, so slice(1) leaves one active and one inactive, which is not
  // enough for sharing.
  const units = [unit({}), unit({}), unit({ is_active: false })]
  expect(isShared({ teaching_mode: 'SINGLE', UnitPengajaran: units })).toBe(true)
  expect(isShared({ teaching_mode: 'SINGLE', UnitPengajaran: units.slice(1) })).toBe(false)
  // Without a unit name the teacher's name stands in, stripped of its degrees.
  expect(unitText(unit({ nama_unit: '', Guru: { nama_guru: 'Maya Dewi, S.Kom., M.T.' } }))).toBe(
    'Unit: Maya Dewi (2 JP)',
  )
})

test('the export writes units as the import reads them: whole names, and only those in use', () => {
  const Guru = { nama_guru: 'Maya Dewi, S.Kom.' }
  const UnitPengajaran = [
    unit({ nama_unit: 'Web', Guru, jp_alokasi: 6, target_sumatif_slot: 'sumatif_2' }),
    unit({ nama_unit: 'Lama', Guru, is_active: false }),
    unit({ nama_unit: 'Basis Data', Guru, target_sumatif_slot: null }),
  ]
  // Found by its header, so the test does not depend on the order of the columns.
  const column = exportColumns(undefined).find(({ header }) => header === 'Unit Pengajaran')!
  expect(column.accessor(row({ UnitPengajaran }))).toBe(
    'Web: Maya Dewi, S.Kom. (6 JP, Sumatif 2); Basis Data: Maya Dewi, S.Kom. (2 JP)',
  )
})

test('a class shows what is taught in it, also where that holds for its major or the whole school', () => {
  const rows = [
    row({ id: 'own', kelas_id: 'x-akl-1' }),
    row({ id: 'other', kelas_id: 'x-dkv-1' }),
    row({ id: 'major', jurusan_id: 'AKL' }),
    row({ id: 'other major', jurusan_id: 'DKV' }),
    row({ id: 'school' }),
  ]
  const view = viewOf({ search: '', mapel_id: '', kelas: { id: 'x-akl-1', jurusan_id: 'AKL' }, order: 'guru' })
  expect(view(rows).map(({ id }) => id)).toEqual(expect.arrayContaining(['own', 'major', 'school']))
  // arrayContaining would let further rows pass; the length shuts out the other class and the
  // other major. The order is left open.
  expect(view(rows)).toHaveLength(3)
})

test('the decree names each subject and class once, and counts the hours as far as they are known', () => {
  // The third teacher has no assignment and so gets no row.
  const teachers = [{ id: 'a', nama_guru: 'Ani' }, { id: 'b', nama_guru: 'Budi' }, { id: 'c' }] as Guru[]
  const Mapel = { nama_mapel: 'Fisika', jp_per_minggu: 3 }
  // Ani has 4 hours entered, 3 from the subject where total_jam is null, and 5 from her unit: 12.
  // Budi's two zeros fall through to 2, and his unit in Ani's shared subject adds 3: 5. The 8 of
  // that subject is not used, and the row of "staf" matches no listed teacher.
  const rows = decreeRows(teachers, [
    row({ guru_id: 'a', Mapel, Kelas: { nama_kelas: 'X 2' }, total_jam: 4 }),
    row({ guru_id: 'a', Mapel, Kelas: { nama_kelas: 'X 1' } }),
    row({ guru_id: 'b', Mapel: { nama_mapel: 'Seni', jp_per_minggu: 0 }, total_jam: 0 }),
    row({ guru_id: 'staf', Mapel }),
    row({
      guru_id: 'a',
      teaching_mode: 'COLLABORATION',
      Mapel: { nama_mapel: 'Las' },
      total_jam: 8,
      UnitPengajaran: [unit({ guru_id: 'a', jp_alokasi: 5 }), unit({ guru_id: 'b', jp_alokasi: 3 })],
    }),
  ])
  expect(rows).toMatchObject([
    { nama: 'Ani', nip: '-', mapel: 'Fisika, Las', kelas: 'X 2, X 1', totalJp: 12 },
    { nama: 'Budi', mapel: 'Seni, Las', kelas: '-', totalJp: 5 },
  ])
})

test('units are split, counted and sent with what they lack', () => {
  // Starting from no units, splitting yields exactly two.
  const [single, second, ...others] = splitUnits(entriesOf([], 'a'), 'a')
  expect([single, second]).toMatchObject([
    { nama_unit: 'Unit 1', target_sumatif_slot: 'sumatif_1' },
    { nama_unit: 'Sub-Materi 2', guru_id: 'a', target_sumatif_slot: 'sumatif_2' },
  ])
  expect(others).toEqual([])
  // The first two units get a slot of their own number; a fifth starts without one.
  expect(newUnit(5).target_sumatif_slot).toBe('')

  // One attendance session is enough to mark a unit as having history.
  const _count = { SesiAbsensi: 1, JadwalKBM: 0, CbtSoal: 0 }
  // The stored 0 hours become 2 on reading, while the spaces around the name are trimmed only on
  // sending.
  const stored = entriesOf([unit({ id: 'u', nama_unit: ' Las ', jp_alokasi: 0, is_active: false, _count })], 'a')
  expect(stored[0]).toMatchObject({ jp_alokasi: 2, _hasHistory: true })
  // The total is 2 although the list also holds the switched-off unit with its 2 hours.
  expect(totalJp([...stored, newUnit(2)])).toBe(2)
  // The switched-off unit is still sent, and urutan follows the position in the list, counted from
  // 1.
  expect(changedUnits([...stored, newUnit(2)])).toMatchObject([
    { id: 'u', nama_unit: 'Las', jp_alokasi: 2, target_sumatif_slot: null, urutan: 1, is_active: false },
    { urutan: 2, is_active: true },
  ])
})
