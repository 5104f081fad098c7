import { Refusal, type Answer } from './action.ts'

/** The latest ones: whoever lost an answer asks again soon. */
const KEPT = 2000

/**
 * Does nothing twice. Whoever lost an answer and sends the same attempt again is told the first result, and when that was
 * recorded. A refusal and a failure leave no trace, so that the next try is a new one.
 */
export function openAttempts() {
  const results = new Map<string, { request: string; answer: Answer; recorded: Date }>()
  return (attempt: string, request: string, run: () => Answer): { answer: Answer; recorded?: Date } => {
    const earlier = results.get(attempt)
    if (earlier && earlier.request !== request) throw new Refusal(409, taken)
    if (earlier) return earlier
    const answer = run()
    if (answer.success === false) return { answer }
    results.set(attempt, { request, answer, recorded: new Date() })
    const [oldest] = results.keys()
    if (results.size > KEPT) results.delete(oldest!)
    return { answer }
  }
}

/** A page that was reloaded meanwhile may propose another number or time. */
const taken = 'Isian serupa sudah tercatat. Periksa dahulu, lalu kirim lagi bila ini memang yang lain.'
