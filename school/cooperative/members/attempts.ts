import { createHash } from 'node:crypto'

import { Refusal, type Answer, type Call } from '../../engine/action.ts'

/** Makes a posting once. Whoever lost the answer and sends its `Idempotency-Key` again is told the first result. */
export function postOnce({ records, user, attempt, params, body }: Call, post: () => Answer): Answer {
  if (!attempt) return post()
  const id = `${user.id} ${attempt}`
  // The PIN is left out: six digits would be quickly found from their digest.
  const sent = JSON.stringify([params, { ...body, pin: undefined }])
  const request = createHash('sha256').update(sent).digest('hex')
  const earlier = records.get('cooperative/attempts', id)
  if (earlier && earlier.request !== request) throw new Refusal(409, 'Kunci transaksi ini sudah dipakai.')
  if (earlier) return earlier.answer as Answer
  const answer = post()
  if (answer.success !== false) records.put('cooperative/attempts', { id, request, answer })
  return answer
}
