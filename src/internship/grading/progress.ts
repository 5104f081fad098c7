/*
 * Measures how far a sheet has come, for the company's scores or for the examination. `standingOf`
 * judges one row, and `progressOf` gathers those judgements into counts, a percentage and a mean.
 */
import { getPklExemption } from './exemption'
import type { GradeKind } from './overlay'
import type { NilaiPkl } from './row'
import { evaluateDudiScoreCompleteness, evaluateSidangScore, meanScore } from './scores'

/**
 * Gives both evaluations one shape, with the number under `score`, so callers need not know the
 * kind.
 */
export function standingOf(row: NilaiPkl, kind: GradeKind) {
  if (kind === 'dudi') {
    const { avgScore, ...result } = evaluateDudiScoreCompleteness(row)
    return { ...result, score: avgScore }
  }
  const { computedScore, ...result } = evaluateSidangScore(row)
  return { ...result, score: computedScore }
}

/** Never 100 while something is left. */
export const percentDone = (done: number, total: number) =>
  done < total ? Math.min(99, Math.round((done / total) * 100)) : 100

/** Exempt students are not counted: nobody owes them a grade. */
export function progressOf(rows: NilaiPkl[], kind: GradeKind) {
  const counted = rows.filter((row) => !getPklExemption(row).exempted).map((row) => ({ row, ...standingOf(row, kind) }))
  const pending = counted.filter(({ isComplete }) => !isComplete)
  const graded = counted.filter(({ isComplete }) => isComplete)
  // With 199 of 200 graded, 99.5 would round to 100 and is held at 99. With nobody to grade, the
  // percentage is 100 and the sheet complete.
  return {
    totalSiswa: counted.length,
    sudahDinilai: graded.length,
    belumDinilai: pending.length,
    persentase: percentDone(graded.length, counted.length),
    isComplete: !pending.length,
    avgNilai: meanScore(graded.map(({ score }) => score)),
    sudahTtd: counted.filter(({ row }) => row.ttd_siswa).length,
    pending,
  }
}
