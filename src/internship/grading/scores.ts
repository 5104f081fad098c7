/*
 * Turns single scores into means, a final score and its word, and reports what is still lacking.
 * Two constant lists drive it: the field names, types, completeness checks and means are derived
 * from them. A score that is not above 0 counts as unfilled, and the remaining parts share its
 * weight; `shownAverage` is the exception. Stored schemes pass through `effectiveScheme` before
 * their weights are used, while `weightsComplaint` judges a scheme before it is saved.
 */
import { formatDecimal } from '@/core/format'

/** What the company grades, in the order of every list and sheet. */
export const INDUSTRY_COMPONENTS = [
  { field: 'hard_kompetensi_teknis', title: 'Kompetensi Teknis', short: 'Teknis' },
  { field: 'hard_sop_k3lh', title: 'SOP & K3LH', short: 'K3LH' },
  { field: 'hard_alur_bisnis', title: 'Alur Bisnis', short: 'Bisnis' },
  { field: 'soft_kedisiplinan', title: 'Kedisiplinan', short: 'Disiplin' },
  { field: 'soft_kerajinan_inisiatif', title: 'Kerajinan & Inisiatif', short: 'Inisiatif' },
  { field: 'soft_kerjasama', title: 'Kerjasama', short: 'Kerjasama' },
  { field: 'soft_kejujuran', title: 'Kejujuran', short: 'Kejujuran' },
  { field: 'soft_tanggung_jawab', title: 'Tanggung Jawab', short: 'T.Jawab' },
] as const

/**
 * Keeps the order of the list above, which callers may rely on to match scores by place.
 */
export const PKL_SCORES = INDUSTRY_COMPONENTS.map(({ field }) => field)

/** What the school's examiner grades. The weights are no setting. */
export const SIDANG_ASPECTS = [
  { field: 'sidang_portofolio', title: 'Laporan/Portofolio', weight: 20 },
  { field: 'sidang_materi', title: 'Penguasaan Materi', weight: 40 },
  { field: 'sidang_komunikasi', title: 'Tanya Jawab/Komunikasi', weight: 25 },
  { field: 'sidang_sikap', title: 'Sikap & Etika', weight: 15 },
] as const

export const SIDANG_SCORES = SIDANG_ASPECTS.map(({ field }) => field)

export const SIDANG_PASS_MARK = 70

/**
 * Taken from the lists, whose `as const` keeps the field names literal. Without it both types
 * would widen to plain `string` and misspelt fields would pass.
 */
export type IndustryComponent = (typeof PKL_SCORES)[number]
export type SidangAspect = (typeof SIDANG_SCORES)[number]

/**
 * Text is allowed because a score may arrive as '85'; `isFilled` and `weightedMean` convert it.
 */
type Scores<Field extends string> = Partial<Record<Field, number | string | null>>
type Names = Partial<Record<'penanggung_jawab_nama' | 'instruktur_nama', string | null>>

export type AssessmentMode = 'DUDI_ONLY' | 'DUDI_SIDANG' | 'COMPOSITE'

/** How a school year's final scores are made. Weights are whole percents. */
export type PklGradingScheme = {
  /**
   * Decides which weights matter: DUDI_ONLY uses none, DUDI_SIDANG ignores `weightLaporan`, and
   * COMPOSITE uses all three.
   */
  assessmentMode: AssessmentMode
  weightDudi: number
  weightLaporan: number
  weightSidang: number
}

export type StoredScheme = { assessmentMode?: string | null } & Partial<
  Record<`weight${'Dudi' | 'Laporan' | 'Sidang'}`, number | null>
>

/** A scheme with its gaps filled. A weight of 0 is no gap. */
export function effectiveScheme(stored?: StoredScheme | null): PklGradingScheme {
  // An unknown or missing mode becomes DUDI_ONLY. The mode also picks the default for the
  // examination, so that the weights in use add up to 100: 70 + 30 without a report, 70 + 15 + 15
  // with one.
  const mode = stored?.assessmentMode
  return {
    assessmentMode: mode === 'DUDI_SIDANG' || mode === 'COMPOSITE' ? mode : 'DUDI_ONLY',
    weightDudi: stored?.weightDudi ?? 70,
    weightLaporan: stored?.weightLaporan ?? 15,
    weightSidang: stored?.weightSidang ?? (mode === 'DUDI_SIDANG' ? 30 : 15),
  }
}

/** Halves go up: `toFixed` makes 81.0 of 81.05. */
const toOneDecimal = (value: number) => Math.round(value * 10) / 10

/** `85,0`, and `-` for none. */
export const scoreText = (value?: number | null) =>
  typeof value === 'number' ? formatDecimal(toOneDecimal(value)) : '-'

/** `82,5`, but `85`: a score as it was typed. */
export const typedScore = (value?: number | null) => value?.toLocaleString('id-ID')

/**
 * `Number` makes 0 of null and NaN of undefined or 'abc', and none of these is above 0. A typed 0
 * is therefore the same as no score.
 */
export const isFilled = (score: unknown) => Number(score) > 0

/** Parts that are not filled are left out, and the others share their weight. */
function weightedMean(parts: { score: unknown; weight: number }[]) {
  // For example, 90 at weight 20 and 80 at weight 40, with the rest unfilled, give 5000 / 60 =
  // 83.3.
  const filled = parts.filter(({ score }) => isFilled(score))
  const weights = filled.reduce((sum, { weight }) => sum + weight, 0)
  const sum = filled.reduce((total, { score, weight }) => total + Number(score) * weight, 0)
  // The weights add up to 0 when nothing is filled, or when what is filled weighs 0. Dividing then
  // would give NaN, so there is no score instead.
  return weights > 0 ? toOneDecimal(sum / weights) : null
}

/** The mean of those that are filled. */
export const meanScore = (scores: unknown[]) => weightedMean(scores.map((score) => ({ score, weight: 1 })))

/** The average that grids and the recap show. Unlike the final score it counts a 0. */
export function shownAverage(row: Partial<Record<IndustryComponent, number | null>>) {
  // `?? []` drops null and undefined but keeps 0, which `||` would lose.
  const given = PKL_SCORES.flatMap((field) => row[field] ?? [])
  return given.length ? toOneDecimal(given.reduce((sum, score) => sum + score, 0) / given.length) : null
}

/**
 * Complete takes all the scores and both names, which is exactly when `missingItems` is empty. A
 * single name is enough for partial, even without a score. `avgScore` does not wait for
 * completeness.
 */
export function evaluateDudiScoreCompleteness(row: Scores<IndustryComponent> & Names) {
  const missing = INDUSTRY_COMPONENTS.filter(({ field }) => !isFilled(row[field])).map(({ short }) => short)
  const filledScoresCount = PKL_SCORES.length - missing.length
  const all8ScoresFilled = missing.length === 0
  const hasPimpinan = !!row.penanggung_jawab_nama?.trim()
  const hasInstruktur = !!row.instruktur_nama?.trim()
  // Used further down only if something is missing. With some scores filled it names the others,
  // as in '2 Komponen Nilai (K3LH, T.Jawab)'; with none filled the list would be needless. The 8
  // in that text is written out and does not follow the list's length.
  const missingScores = filledScoresCount
    ? `${missing.length} Komponen Nilai (${missing.join(', ')})`
    : '8 Komponen Nilai DUDI'
  const isComplete = all8ScoresFilled && hasPimpinan && hasInstruktur
  return {
    isComplete,
    isPartial: !isComplete && (filledScoresCount > 0 || hasPimpinan || hasInstruktur),
    all8ScoresFilled,
    filledScoresCount,
    hasPimpinan,
    hasInstruktur,
    avgScore: meanScore(PKL_SCORES.map((field) => row[field])),
    missingItems: [
      ...(hasPimpinan ? [] : ['Nama Pimpinan DUDI']),
      ...(hasInstruktur ? [] : ['Nama Instruktur']),
      ...(all8ScoresFilled ? [] : [missingScores]),
    ],
  }
}

export const computeSidangScore = (row: Scores<SidangAspect>) =>
  weightedMean(SIDANG_ASPECTS.map(({ field, weight }) => ({ score: row[field], weight })))

/**
 * `computedScore` is given for a partly filled examination too, so a number there does not mean
 * that it is finished; `isComplete` tells that.
 */
export function evaluateSidangScore(row: Scores<SidangAspect>) {
  const missingItems: string[] = SIDANG_ASPECTS.filter(({ field }) => !isFilled(row[field])).map(({ title }) => title)
  const filledAspectsCount = SIDANG_ASPECTS.length - missingItems.length
  return {
    isComplete: missingItems.length === 0,
    isPartial: filledAspectsCount > 0 && missingItems.length > 0,
    filledAspectsCount,
    computedScore: computeSidangScore(row),
    missingItems,
  }
}

/**
 * Receives a score already rounded to one decimal, so a mean of 89.96 arrives as 90 and is 'Amat
 * Baik', while 69.9 stays 'Kurang'.
 */
function predicateOf(score: number | null) {
  if (score === null) return '-'
  if (score >= 90) return 'Amat Baik'
  if (score >= 80) return 'Baik'
  return score >= 70 ? 'Cukup' : 'Kurang'
}

export function computeNilaiAkhirPkl(
  row: Scores<IndustryComponent | SidangAspect | 'nilai_laporan'>,
  scheme?: StoredScheme | null,
) {
  // No scheme at all means DUDI_ONLY, which takes the industry mean as it is, so that a
  // `weightDudi` of 0 cannot blank it.
  const { assessmentMode, weightDudi, weightLaporan, weightSidang } = effectiveScheme(scheme)
  // This mean is rounded before it is weighted, and so is the examination's: 85.75 enters as 85.8,
  // and with 85.2 at 70/30 the result is 85.6. Rounding at the end alone could give another last
  // digit.
  const industry = meanScore(PKL_SCORES.map((field) => row[field]))
  // Unlike the other scores, a report given as text is not converted but left out, and its weight
  // goes to the other parts.
  const report = assessmentMode === 'COMPOSITE' && typeof row.nilai_laporan === 'number' ? row.nilai_laporan : null
  const score =
    assessmentMode === 'DUDI_ONLY'
      ? industry
      : weightedMean([
          { score: industry, weight: weightDudi },
          { score: report, weight: weightLaporan },
          { score: computeSidangScore(row), weight: weightSidang },
        ])
  return { nilai_akhir_pkl: score, predikat_pkl: predicateOf(score) }
}

/** Why a scheme cannot be saved; nothing where it can. */
export function weightsComplaint({ assessmentMode, weightDudi, weightLaporan, weightSidang }: PklGradingScheme) {
  // This mode reads no weights, so whatever they hold must not block a save.
  if (assessmentMode === 'DUDI_ONLY') return undefined
  const isComposite = assessmentMode === 'COMPOSITE'
  // The report's weight may keep any value under DUDI_SIDANG: 70 and 30 pass even while
  // `weightLaporan` is still 15.
  const weights = isComposite ? [weightDudi, weightLaporan, weightSidang] : [weightDudi, weightSidang]
  // Has to precede the sum, for 150 and -50 also make 100. `isInteger` turns away NaN as well.
  if (weights.some((weight) => !Number.isInteger(weight) || weight < 0 || weight > 100)) {
    return 'Setiap bobot harus bilangan bulat dari 0 sampai 100'
  }
  const sum = weights.reduce((total, weight) => total + weight)
  const name = isComposite ? 'bobot' : 'bobot DUDI + Sidang'
  return sum === 100 ? undefined : `Total persentase ${name} harus pas 100% (Saat ini: ${sum}%)`
}

/** `70/30%` */
export const weightsText = ({ assessmentMode, weightDudi, weightLaporan, weightSidang }: PklGradingScheme) =>
  ({
    DUDI_ONLY: '100%',
    DUDI_SIDANG: `${weightDudi}/${weightSidang}%`,
    COMPOSITE: `${weightDudi}/${weightLaporan}/${weightSidang}%`,
  })[assessmentMode]
