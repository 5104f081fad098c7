/*
 * Finds the national standard that fits a subject and gives the weekly hours to use when there is
 * none. A subject is reduced to its `Words`, from which a list of tests is built, running from its
 * own code to the catch-all rows. `search` tries them in that order within one grade.
 * `resolveStandardJp` adds default hours, `findStandardReference` returns the row itself, and
 * `isAutoPlotted` asks whether any row could fit.
 */
import * as kind from './keywords'
import { matching, words, wordsOf, type Named, type Words } from './keywords'
import type { StandardReference } from './rules'
import { KELOMPOK } from './subjects'

type Standards = StandardReference[] | null | undefined
type Test = (row: StandardReference) => boolean

export const TOTAL_JP_PER_TINGKAT: Record<string, Record<number, number>> = {
  SD: { 1: 30, 2: 32, 3: 34, 4: 36, 5: 36, 6: 36 },
  SMP: { 7: 38, 8: 38, 9: 38 },
  SMA: { 10: 44, 11: 44, 12: 44 },
  SMK: { 10: 46, 11: 48, 12: 48, 13: 48 },
}

/**
 * Compares exactly, case included, unlike the code tests in `ownRows`.
 */
const coded =
  (...codes: string[]): Test =>
  (row) =>
    codes.includes(row.kode_mapel)
const religion: Test = (row) => row.kode_mapel === 'PAI' || /agama/i.test(row.nama_mapel)
const arts: Test = (row) => row.kode_mapel === 'SENI' || /seni/i.test(row.nama_mapel)
const basics = coded('DASAR-KEJURUAN', 'DDPK')
const elective: Test = (row) => row.kode_mapel === 'PILIHAN' || row.kode_mapel.includes('MPP')

/**
 * From strict to loose: the full code, the part before the dash, then one name inside the other.
 * `MTK-1` thus finds an `MTK` row by its base. An empty name must be ruled out, since every string
 * contains the empty one.
 */
const ownRows = ({ code, base, name }: Words): Test[] => [
  (row) => row.kode_mapel.toUpperCase() === code,
  (row) => row.kode_mapel.toUpperCase() === base,
  (row) => !!name && (name.includes(row.nama_mapel.toLowerCase()) || row.nama_mapel.toLowerCase().includes(name)),
]

/** The catch-all rows of general subjects, each where it applies to this one. */
const generalRows = (subject: Words, group?: string) => [
  kind.isReligion(subject) && religion,
  kind.isArts(subject) && arts,
  (group === KELOMPOK.MULOK || kind.isRegional(subject)) && coded('MULOK'),
]

/**
 * The KK test leaves out PKK, because a code such as `PKK-1` matches the KK pattern too.
 */
const laterVocationalRows = (subject: Words) => [
  kind.isNarrowPkl(subject) && coded('PKL'),
  kind.isNarrowPkk(subject) && coded('PKK'),
  kind.isKk(subject) && !kind.isNarrowPkk(subject) && coded('KK'),
]

/**
 * Picks the first test that applies to the subject, before any row is looked at. If that test then
 * finds no row, the later ones are not tried.
 */
const firstOf = (tests: (Test | false)[]) => tests.find(Boolean)

/**
 * The order of the tests decides, not that of the rows: an exact code further down the standard
 * beats a name match at the top. Tests that are `false` or `undefined` are skipped.
 */
function search(standards: Standards, tingkat: number, tests: (Test | false | undefined)[]) {
  const ofGrade = (standards ?? []).filter((row) => row.tingkat === tingkat)
  return tests.map((test) => (test ? ofGrade.find(test) : undefined)).find(Boolean)
}

export function resolveStandardJp(
  kode: string,
  nama: string,
  tingkat: number,
  standards: Standards,
  isVocational: boolean,
) {
  const subject = words(kode, nama)
  // A DDPK subject outside grade 10 gets `false` here and does not go on to the PKL, PKK or KK
  // rows.
  const vocational = kind.isDdpk(subject) ? tingkat === 10 && basics : firstOf(laterVocationalRows(subject))
  const row = search(standards, tingkat, [
    ...ownRows(subject),
    firstOf(generalRows(subject)),
    isVocational && vocational,
  ])
  if (row) return row.jp_per_minggu
  // Vocational defaults come first, so they win where a subject fits both lists.
  const defaults = isVocational ? [...vocationalDefaults, ...generalDefaults] : generalDefaults
  const hours = defaults.map(([applies, jp]) => applies(subject) && (typeof jp === 'number' ? jp : jp[tingkat]))
  // Takes the first default with hours for this grade: MTK gives 3 in grade 11. In grade 7 its
  // entry has nothing, so the result is 2.
  return hours.find(Boolean) || 2
}

/** Weekly hours where the standard says nothing: for every grade, or for those named. */
type Default = [applies: (subject: Words) => boolean, jp: number | Record<number, number>]

const vocationalDefaults: Default[] = [
  [kind.isDdpk, { 10: 12 }],
  [kind.isPkl, 44],
  [kind.isPkk, 5],
  [kind.isPlainKk, { 11: 18, 12: 22 }],
]
const generalDefaults: Default[] = [
  [matching(/PAI|AGAMA/, /agama/), { 10: 3, 11: 3, 12: 3 }],
  [matching(/IND/, /bahasa indonesia/), { 10: 4, 11: 3, 12: 3 }],
  [matching(/ING/, /bahasa inggris/), 4],
  [matching(/MAT|MTK/, /matematika/), { 10: 4, 11: 3, 12: 3 }],
  [kind.isIpas, { 10: 6 }],
  [matching(/INF/, /informatika/), { 10: 4 }],
]

type Placed = Named & { tingkat: number; kelompok?: string | null }

/**
 * Takes the group into account, which `resolveStandardJp` does not, and uses the wider PKL and PKK
 * tests. Vocational catch-all rows depend on the grade: the basics in grade 10, the others above
 * it, none below.
 */
export function findStandardReference(row: Placed, standards: Standards, isVocational: boolean) {
  const subject = wordsOf(row)
  const { tingkat } = row
  const group = row.kelompok?.toUpperCase()
  // PKL and PKK stand before KK because their codes can match the KK pattern as well.
  const later = firstOf([
    kind.isPkl(subject) && coded('PKL'),
    kind.isPkk(subject) && coded('PKK'),
    kind.isKk(subject) && coded('KK'),
    (group === KELOMPOK.PILIHAN || kind.isMpp(subject)) && elective,
  ])
  const vocational = tingkat === 10 ? kind.isDdpk(subject) && basics : tingkat > 10 && later
  return search(standards, tingkat, [
    ...ownRows(subject),
    firstOf(generalRows(subject, group)),
    isVocational && vocational,
  ])
}

/**
 * With no standards loaded, every subject counts as covered.
 */
export const isInStandard = (
  subject: Named,
  tingkat: number,
  standards: Standards,
  isVocational: boolean,
  kelompok: string,
) => !standards?.length || !!findStandardReference({ ...subject, tingkat, kelompok }, standards, isVocational)

/** Auto-plot is more lenient than `isInStandard`: any row that could be meant counts. */
export function isAutoPlotted(
  named: Named,
  tingkat: number,
  standards: Standards,
  isVocational: boolean,
  group: string,
) {
  if (!standards?.length) return true
  const subject = wordsOf(named)
  const later = tingkat > 10 ? [...laterVocationalRows(subject), kind.isMpp(subject) && elective] : []
  const vocational = isVocational ? [tingkat === 10 && kind.isDdpk(subject) && basics, ...later] : []
  // All the general and vocational tests are spread in here, where the other lookups narrow them
  // with `firstOf`, so a miss on one still lets the next one match.
  return !!search(standards, tingkat, [...ownRows(subject), ...generalRows(subject, group), ...vocational])
}

/**
 * The choices follow the order of the keys above, from SD to SMK.
 */
export const STANDARD_LEVELS = Object.keys(TOTAL_JP_PER_TINGKAT).map((value) => ({ value, label: value }))
