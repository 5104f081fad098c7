// The school works out the same figures.
type Visit = { mapel?: string | null; status?: string | null; nilai?: number | null }

/**
 * Both averages are whole numbers. `rata_rata` is null where no visit has a counted score, which
 * is not the same as an average of 0.
 */
export type SupervisiAnalytics = {
  total: number
  selesai: number
  rata_rata: number | null
  sebaran: { name: string; value: number }[]
  per_mapel: { name: string; value: number }[]
}

/**
 * Each band includes its lower bound and excludes its upper one: 84.5 counts under 75-84, and 101
 * lets 100 into the last.
 */
const bands = [
  ['< 75', 0, 75],
  ['75-84', 75, 85],
  ['85-89', 85, 90],
  ['90-100', 90, 101],
] as const

const scoresOf = (visits: Visit[]) =>
  visits.flatMap(({ status, nilai }) => (status === 'COMPLETED' && typeof nilai === 'number' ? nilai : []))

/**
 * The check for length also keeps `reduce`, which has no start value, from throwing on an empty
 * list. Scores 80 and 85 give 82.5, rounded to 83.
 */
export function meanScore(visits: Visit[]) {
  const scores = scoresOf(visits)
  return scores.length ? Math.round(scores.reduce((sum, score) => sum + score) / scores.length) : null
}

/** What the scores of these visits say. */
export function analysisOf(visits: Visit[]): SupervisiAnalytics {
  const scores = scoresOf(visits)
  const subjects = new Set(visits.map(({ mapel }) => mapel ?? '-'))
  return {
    total: visits.length,
    selesai: visits.filter(({ status }) => status === 'COMPLETED').length,
    rata_rata: meanScore(visits),
    sebaran: bands.map(([name, from, below]) => ({
      name,
      value: scores.filter((score) => score >= from && score < below).length,
    })),
    per_mapel: [...subjects].flatMap((name) => {
      // Needs the same '-' fallback as the set above, or visits without a subject would match no
      // name.
      const value = meanScore(visits.filter(({ mapel }) => (mapel ?? '-') === name))
      return value === null ? [] : { name, value }
    }),
  }
}
