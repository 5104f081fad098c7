/*
 * Draws an exam's answers as a numbered grid, for the screen or for a printed sheet. Each cell
 * joins one answer's facts with the violations recorded at the same question number, and both then
 * decide its colours, marks and tooltip. It only displays: correctness, speed and severity arrive
 * ready in the analysis.
 */
import clsx from 'clsx'

import type { AnswerFacts, ForensicAnalysis, ForensicViolation } from './rules'

/**
 * Violations take the place of the answer's details instead of joining them. Without any, a right
 * answer B might read "Soal No. 3: Pilihan B (BENAR ✓) • Kunci: B • Waktu: 40 detik • 2x dibuka".
 */
function tooltipOf({ number, answer, key, isCorrect, seconds, opens }: AnswerFacts, violations: ForensicViolation[]) {
  const listed = violations.map(({ urutan, tipe, waktuStr }) => `Pelanggaran #${urutan} (${tipe} ${waktuStr})`)
  if (listed.length) return `Soal No. ${number}: Terdeteksi ${listed.join(', ')}`
  // An undefined isCorrect means that right or wrong is not known, which differs from false; the
  // answer is then just called filled in.
  const mark = isCorrect === undefined ? 'TERISI' : isCorrect ? 'BENAR ✓' : 'SALAH ✗'
  const parts = [
    answer ? `Pilihan ${answer} (${mark})` : 'KOSONG',
    key && `Kunci: ${key}`,
    seconds !== undefined && `Waktu: ${seconds} detik • ${opens}x dibuka`,
  ]
  return `Soal No. ${number}: ${parts.filter(Boolean).join(' • ')}`
}

// Paper looks the same in every theme.
const fills = {
  screen: {
    right: 'bg-success-soft',
    wrong: 'bg-danger-soft',
    unknown: 'bg-indigo-soft',
    blank: 'border-dashed bg-sunken',
    rapid: 'text-danger-ink',
  },
  paper: {
    right: 'bg-[#dcfce7]',
    wrong: 'bg-[#fee2e2]',
    unknown: 'bg-white',
    blank: 'border-dashed bg-[#f1f5f9]',
    rapid: 'text-[#b91c1c]',
  },
}

/** Each answer with its time, and the violations that happened at it. */
export function AnswerGrid({ analysis, isPaper }: { analysis: ForensicAnalysis; isPaper?: boolean }) {
  const fill = fills[isPaper ? 'paper' : 'screen']
  return (
    <ol
      className={clsx(
        'grid text-center',
        isPaper ? 'grid-cols-10 gap-1 text-[7.5pt] leading-tight' : 'grid-cols-4 gap-2 text-xs sm:grid-cols-8',
      )}
    >
      {analysis.answers.map((facts) => {
        const { number, answer, isCorrect, seconds, opens, isRapid } = facts
        // A violation whose question matches no answer's number appears in no cell.
        const violations = analysis.violations.filter(({ question }) => question === number)
        const isFatal = violations.some((one) => one.isFatal)
        const isFlagged = violations.length > 0
        // Blank is tested first, so a question left empty looks empty even when it is marked as
        // wrong.
        const own = fill[!answer ? 'blank' : isCorrect === undefined ? 'unknown' : isCorrect ? 'right' : 'wrong']
        // On paper a violation's colour replaces the answer's own, and a fatal one outranks the
        // rest. On screen the answer keeps its fill and the violation shows as a ring around it.
        const look = isPaper
          ? ['border-[#94a3b8]', isFatal ? 'bg-[#fca5a5]' : isFlagged ? 'bg-[#fde68a]' : own]
          : [own, isFlagged && ['ring-2', isFatal ? 'ring-danger' : 'ring-warning']]
        return (
          <li
            key={number}
            title={isPaper ? undefined : tooltipOf(facts, violations)}
            className={clsx('relative grid break-inside-avoid content-start rounded-sm border py-1', look)}
          >
            {isFlagged && !isPaper && (
              <span
                className={clsx(
                  'absolute -top-2 -right-1 rounded-full px-1 text-on-status',
                  isFatal ? 'animate-pulse bg-danger' : 'bg-warning',
                )}
              >
                #{violations.map(({ urutan }) => urutan).join(',')}
              </span>
            )}
            #{number}
            <b>
              {isCorrect !== undefined && (isCorrect ? '✓ ' : '✗ ')}
              {answer || '-'}
            </b>
            <span className={clsx(isRapid && fill.rapid)}>
              {seconds !== undefined && `${isRapid && !isPaper ? '⚡' : ''}${seconds}s`}
              {opens > 1 && (isPaper || seconds !== undefined) && ` (${opens}x)`}
            </span>
            {isFlagged && (isPaper ? (isFatal ? '🚨Stop' : '⚠️Tab') : isFatal ? 'Diskualifikasi' : 'Tab Switch')}
          </li>
        )
      })}
    </ol>
  )
}
