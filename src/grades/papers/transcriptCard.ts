import type { TranskripData } from '@/grades/rules'

/** Screen and paper read a transcript's values here. Nothing is worked out or rounded. */
export const transcriptValue = (value: number | null | undefined) => (value && value > 0 ? String(value) : '-')

/** `88 (Kompeten)`; a result without a predicate gets none. */
export const resultText = (score: number | null | undefined, predikat: string | null | undefined) =>
  `${transcriptValue(score)}${predikat ? ` (${predikat})` : ''}`

export const semesterValues = ({ headers }: TranskripData, row: TranskripData['transkrip'][number]) =>
  headers.map(({ label }) => transcriptValue(row.nilai_per_semester[label]))
