import { newId } from './ids'

// When an answer is lost, nobody knows whether the server has booked, and whoever presses again would book twice. So a
// request names its attempt, and the same one keeps that name until it is known what became of it. A server that knows
// the name answers with the first result; any other ignores it.

/** For an hour. Later the same input means something new, such as the same card at the gate. */
const KEPT = 3_600_000

const unsettled = new Map<string, { name: string; until: number }>()

/** What makes a request the same: a file by its name and size, since a photo is prepared anew for each try. */
const partsOf = (data: unknown) =>
  data instanceof FormData
    ? [...data].map(([field, part]) => [field, typeof part === 'string' ? part : [part.name, part.size]])
    : data

export function nameAttempt(data: unknown, ...request: unknown[]) {
  const now = Date.now()
  for (const [key, { until }] of unsettled) if (until < now) unsettled.delete(key)
  const key = JSON.stringify([request, partsOf(data)])
  const { name } = unsettled.get(key) ?? { name: newId() }
  unsettled.set(key, { name, until: now + KEPT })
  return { name, settle: () => unsettled.delete(key) }
}
