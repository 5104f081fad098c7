import { Refusal, type Answer } from './action.ts'

/** The latest ones: whoever lost an answer asks again soon. */
const KEPT = 2000

/**
 * Does nothing twice. Whoever lost an answer and sends the same attempt again is told the first result. A refusal and a
 * failure leave no trace, so that the next try is a new one.
 */
export function openAttempts() {
  const results = new Map<string, { request: string; answer: Answer }>()
  return (attempt: string, request: string, run: () => Answer) => {
    const earlier = results.get(attempt)
    if (earlier && earlier.request !== request) throw new Refusal(409, 'Kunci transaksi ini sudah dipakai.')
    if (earlier) return earlier.answer
    const answer = run()
    if (answer.success === false) return answer
    results.set(attempt, { request, answer })
    const [oldest] = results.keys()
    if (results.size > KEPT) results.delete(oldest!)
    return answer
  }
}
