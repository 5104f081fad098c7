/*
 * Works out what is plotted for one grade and major and what can still be added. `rowsInForce`
 * reduces the year's rows to those that apply, and `plottingOf` takes the subjects not among them
 * as `open`. From `open` come both the list for adding by hand and the presets for a whole group.
 * Nothing is saved here: a changed setting needs a new call.
 */
import * as kind from './keywords'
import { codeOf, matching, nameOf, wordsOf } from './keywords'
import { rowsOfMajor, type StrukturKurikulum, type StandardReference } from './rules'
import { isAutoPlotted, isInStandard, resolveStandardJp } from './standards'
import {
  classifyMapelKelompok,
  getMapelOrderRank,
  isMapelForTingkat,
  isOtherJurusanMapel,
  KELOMPOK,
  type GroupKey,
  type Major,
  type Subject,
} from './subjects'

export type Selection = { jp_per_minggu: number; kelompok: string }
/** By the subject's id. */
export type Selections = Record<string, Selection>

export const weeksOf = (tingkat: number) => (tingkat === 12 ? 32 : 36)

/**
 * Sorting in place leaves the caller's rows alone, because `rowsOfMajor` builds a new array.
 * Subjects of equal rank are ordered by name. Without a major, the rows shared by all majors are
 * returned.
 */
export function rowsInForce(yearRows: StrukturKurikulum[], tingkat: number, jurusanId?: string) {
  const ofGrade = yearRows.filter((row) => row.tingkat === tingkat)
  return rowsOfMajor(ofGrade, jurusanId).sort(
    (a, b) => getMapelOrderRank(a) - getMapelOrderRank(b) || nameOf(a).localeCompare(nameOf(b), 'id'),
  )
}

export const totalJp = (rows: { jp_per_minggu?: number | null }[]) =>
  rows.reduce((sum, row) => sum + (row.jp_per_minggu || 0), 0)

const isLocalLike = matching(/^M-/, /sunda|jawa|bali|madura|muatan lokal/)
const isArtsBranch = matching(/^SENI_(MUSIK|RUPA|TARI|TEATER)$/, /seni (musik|rupa|tari|teater)/)
const isGeneralArts = matching(/^SENI$/, /^seni budaya$/)
/**
 * Subjects of these kinds are no longer offered by hand once any grade or major has them in the
 * year's rows.
 */
const taughtOnce = [isLocalLike, kind.isArtsLesson, kind.isNarrowDdpk, kind.isIpas, kind.isInformatics]

type Setting = {
  subjects: Subject[]
  /** Of every grade and major. */
  yearRows: StrukturKurikulum[]
  standards: StandardReference[]
  majors: Major[]
  tingkat: number
  jurusanId?: string
  jenjang: string
  kurikulum: string
  isVocational: boolean
}

/** The rules of plotting, bound to one grade and major. */
export function plottingOf(setting: Setting) {
  const { subjects, yearRows, standards, majors, tingkat, jurusanId, jenjang, kurikulum, isVocational } = setting
  const rows = rowsInForce(yearRows, tingkat, jurusanId)
  const isOtherMajor = (subject: Subject) => isOtherJurusanMapel(subject, isVocational, majors, jurusanId)
  const defaultJp = (subject: kind.Named) =>
    resolveStandardJp(codeOf(subject), nameOf(subject), tingkat, standards, isVocational)
  // A subject leaves this list as soon as a row in force has its id, whether that row is shared or
  // the major's own.
  const open = subjects.filter(
    (subject) =>
      !rows.some(({ mapel_id }) => mapel_id === subject.id) &&
      isMapelForTingkat(subject, tingkat, isVocational, isOtherMajor),
  )

  function isOfferedByHand(subject: Subject) {
    const words = wordsOf(subject)
    const isOnce = subject.kelompok?.toUpperCase() === KELOMPOK.MULOK || taughtOnce.some((test) => test(words))
    // Looks through `yearRows` rather than `rows`, so a row in another grade counts too.
    if (isOnce && yearRows.some(({ mapel_id }) => mapel_id === subject.id)) return false
    // K13 leaves out the separate arts branches, such as Seni Musik. Other curricula leave out the
    // general Seni Budaya instead, except at vocational schools, which are offered both.
    if (kurikulum === 'K13') return !isArtsBranch(words)
    return isVocational || !isGeneralArts(words)
  }

  // Keyed by subject id, with the hours from the standard or its defaults. A subject must belong
  // to the group and pass `isAutoPlotted`, which lets everything through when there are no
  // standards.
  const preset = (key: GroupKey): Selections =>
    Object.fromEntries(
      open
        .filter((subject) => classifyMapelKelompok(codeOf(subject), nameOf(subject)) === KELOMPOK[key])
        .filter((subject) => isAutoPlotted(subject, tingkat, standards, isVocational, KELOMPOK[key]))
        .map((subject) => [subject.id, { jp_per_minggu: defaultJp(subject), kelompok: KELOMPOK[key] }]),
    )

  return {
    ...setting,
    rows,
    /** Not yet plotted, and meant for this grade and major. */
    open,
    unmappedSubjects: open.filter(isOfferedByHand),
    defaultJp,
    preset,
    groupOf: (subject: Subject) => classifyMapelKelompok(codeOf(subject), nameOf(subject), jenjang),
    isCovered: (subject: Subject, group: string) => isInStandard(subject, tingkat, standards, isVocational, group),
  }
}

export type Plotting = ReturnType<typeof plottingOf>

/**
 * Takes the first four digits: `2023/2024` gives 2023, and a text without a year gives 0.
 */
const ageOf = (tahun = '') => Number(/\d{4}/.exec(tahun)?.[0] ?? 0)

/**
 * True when the target year starts before the source, as from 2024/2025 to 2023/2024. Equal years,
 * or a missing one, give false.
 */
export const isBackfill = (from?: { tahun: string }, to?: { tahun: string }) =>
  !!from && !!to && ageOf(to.tahun) < ageOf(from.tahun)
