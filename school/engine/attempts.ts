import type { Answer } from './action.ts'

/** The latest ones: whoever lost an answer asks again soon. */
const KEPT = 2000

/**
 * Does nothing twice. Whoever lost an answer and sends the same attempt again is told the first result, and when that was
 * recorded, also where a reloaded page proposes another number or time by now. A refusal and a failure leave no trace, so
 * that the next try is a new one.
 */
export function openAttempts() {
  const results = new Map<string, { answer: Answer; recorded: Date }>()
  return (attempt: string, run: () => Answer): { answer: Answer; recorded?: Date } => {
    const earlier = results.get(attempt)
    if (earlier) return earlier
    const answer = run()
    if (answer.success === false) return { answer }
    results.set(attempt, { answer, recorded: new Date() })
    const [oldest] = results.keys()
    if (results.size > KEPT) results.delete(oldest!)
    return { answer }
  }
}
