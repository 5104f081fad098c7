/*
 * Pins down the rules for school years and semesters: how names are read, which period is active,
 * what comes before or after another, and in which semester a day lies. Small builders make
 * records with just the fields a rule looks at, and two shared semesters of 2026/2027 serve the
 * later tests. Most cases vary how a school writes a semester's name, as the rules must read the
 * half of the year from it.
 */
import { expect, test, vi } from 'vitest'

import {
  activeSemesterOf,
  isBefore,
  isInSemester,
  isOver,
  isSameHalf,
  lastMonthOf,
  latestBefore,
  nextPeriod,
  periodOptions,
  runningSemester,
  semesterLabel,
  type Semester,
  type TahunPelajaran,
} from './rules'

/**
 * The id doubles as the name of the year. The cast hides that the counts are missing, so a rule
 * that reads them needs a fuller record.
 */
const year = (id: string, is_active = false) => ({ id, tahun: id, is_active }) as TahunPelajaran
const half = (id: string, tahun_pelajaran_id: string, nama_semester: string, is_active = false) =>
  ({ id, tahun_pelajaran_id, nama_semester, is_active }) as Semester

test.each([
  ['Ganjil', '', '2026-12'],
  ['Genap', '', '2027-06'],
  ['Genap', '2027-05-28', '2027-05'],
])('the semester %s that ends on "%s" has %s as its last month', (nama_semester, tanggal_selesai, month) => {
  const semester = { ...half('s', 'y', nama_semester), tanggal_selesai, TahunPelajaran: year('2026/2027') }
  // An end date decides by its first seven characters. Without one the name does: Genap stands for
  // month 06, which falls in the second year of 2026/2027, hence 2027-06.
  expect(lastMonthOf(semester)).toBe(month)
})

test.each([
  ['Genap', 'Semester 2', true],
  ['Ganjil', '1', true],
  ['Genap', 'Ganjil', false],
  ['Genap', 'Semester Pendek', false],
])('the semesters %s and %s are the same half of a year: %s', (one, other, isSame) => {
  // A name that fits neither half, such as "Semester Pendek", is compared as it is written and so
  // equals only itself.
  expect(isSameHalf(one, other)).toBe(isSame)
})

test.each([
  ['1', 'Semester 1'],
  ['Semester 1', 'Semester 1'],
  ['Semester Ganjil', 'Ganjil'],
  ['Ganjil', 'Ganjil'],
  ['Semester', 'Semester'],
  ['', 'Semester'],
])('a semester written %j is offered as %s', (nama_semester, label) => {
  expect(semesterLabel({ nama_semester, is_active: false })).toBe(label)
  expect(semesterLabel({ nama_semester, is_active: true })).toBe(`${label} ⭐`)
})

test('periods begin with the active year, and years with the odd semester', () => {
  // Given out of order on purpose. 2024/2025 has no semester and therefore yields no period at
  // all.
  const years = [year('2024/2025'), year('2026/2027'), year('2025/2026', true)]
  const semesters = [
    half('b', '2025/2026', 'Semester Genap', true),
    half('a', '2025/2026', 'Semester Ganjil'),
    half('c', '2026/2027', '1'),
  ]
  const periods = periodOptions(years, semesters)
  expect(periods.map(({ label }) => label)).toEqual(['2025/2026 • Ganjil', '2025/2026 • Genap', '2026/2027 • 1'])
  // A period is active only if both its year and its semester are.
  expect(periods.filter(({ isActive }) => isActive).map(({ key }) => key)).toEqual(['2025/2026___b'])
})

test('semesters that name no year are offered in each', () => {
  const periods = periodOptions([year('a', true), year('b')], [half('1', '', 'Ganjil', true), half('2', '', 'Genap')])
  // Two years times two semesters, as an empty year id matches neither "a" nor "b".
  expect(periods).toHaveLength(4)
  expect(periods.filter(({ isActive }) => isActive)).toHaveLength(1)
})

test('a year starts with its active semester, else its first, else the one of the school', () => {
  const [ganjil, genap, old] = [half('1', 'a', 'Ganjil'), half('2', 'a', 'Genap', true), half('3', 'b', 'Ganjil')]
  expect(activeSemesterOf([ganjil, genap], [])).toBe(genap)
  expect(activeSemesterOf([old], [ganjil, genap, old])).toBe(old)
  expect(activeSemesterOf([], [ganjil, genap, old])).toBe(genap)
})

const ganjil = { ...half('1', 'a', 'Ganjil', true), TahunPelajaran: { id: 'a', tahun: '2026/2027' } }
/**
 * Keeps the id, the year and the active flag of the odd one, so tests that tell the two apart by
 * id or activity must override these.
 */
const genap = { ...ganjil, nama_semester: 'Semester Genap' }

test.each([
  [{ semester: ganjil, tahun_pelajaran: { tahun: '2027/2028' } }, 'Ganjil (2027/2028)'],
  [{ active_semester: 'Genap' }, 'Genap (2026/2027)'],
  [{}, 'Ganjil (2026/2027)'],
])('the running semester is known from %j', (stats, shown) => {
  // The name and the year are looked up separately: in the second case the name comes from the
  // figures and the year from the active semester.
  expect(runningSemester(stats, ganjil)).toBe(shown)
  expect(runningSemester({ active_semester: 'Genap' })).toBe('Genap')
  expect(runningSemester()).toBe('-')
})

test('a semester is followed by the other half of its year, then by the next year', () => {
  expect(nextPeriod(ganjil)).toEqual({ tahun: '2026/2027', semester: 'Genap' })
  expect(nextPeriod(genap)).toEqual({ tahun: '2027/2028', semester: 'Ganjil' })
  // Before is meant strictly: "2026/2027 1" is not less than itself, but is less than "2026/2027
  // 2".
  expect([ganjil, genap].map((now) => isBefore({ tahun: '2026/2027', semester: 'Ganjil' }, now))).toEqual([false, true])
  // The later semester is listed first, so that the result depends on sorting and not on the order
  // given.
  expect(latestBefore([genap, ganjil], { tahun: '2027/2028', semester: 'Ganjil' })).toBe(genap)
  expect(latestBefore([genap, ganjil], { tahun: '2026/2027', semester: 'Ganjil' })).toBeUndefined()
})

test('a semester that is yet to begin is not over', () => {
  // Hides the builder of the same name and makes an inactive even semester instead.
  const year = (id: string, tahun: string) => ({ ...genap, id, is_active: false, TahunPelajaran: { id, tahun } })
  const semesters = [year('last', '2025/2026'), { ...ganjil, id: 'now' }, year('next', '2026/2027')]
  expect(['last', 'now', 'next'].filter((id) => isOver(id, semesters))).toEqual(['last'])
})

test.each([
  ['2026-10-10', ['ganjil']],
  ['2027-01-11', ['ganjil', 'genap']], // today, and nobody has activated the next one yet
  ['2027-02-01', ['genap']],
  ['2027-08-02', ['ganjil']], // planned beyond the last one
  ['2022-03-10', []],
  [undefined, ['ganjil', 'genap']],
])('while Ganjil still runs on 11 January, %s lies in %j', (day, found) => {
  // The rule compares days with today, so the clock is set. Ganjil ended by its name in 2026-12
  // but is still active: it keeps 11 January, while 1 February, still ahead, belongs to Genap
  // alone.
  vi.setSystemTime('2027-01-11T03:00Z')
  const semesters = [
    { ...ganjil, id: 'ganjil', tanggal_selesai: '' },
    { ...genap, id: 'genap', is_active: false },
  ]
  expect(semesters.map(({ id }) => id).filter((id) => isInSemester(day, id, semesters))).toEqual(found)
})

test('while no semester runs, a day still lies in its own', () => {
  // Ids are taken from the names here, because the two shared semesters have the same one.
  const semesters = [ganjil, genap].map((one) => ({ ...one, id: one.nama_semester, is_active: false }))
  expect(semesters.filter(({ id }) => isInSemester('2026-10-10', id, semesters))).toEqual([semesters[0]])
})
