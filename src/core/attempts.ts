import { newId } from './ids'

// When an answer is lost, nobody knows whether the server has booked, and whoever presses again would book twice. So a
// request names its attempt, and the same one keeps that name until it is known what became of it. A server that knows
// the name answers with the first result; any other ignores it.

/** Later the same input means something new. Of events, such as a card's tap or a message, it soon does. */
const KEPT = 3_600_000
const EVENT_KEPT = 120_000

const unsettled = new Map<string, { name: string; data: unknown; path: string; until: number }>()
const drawnTexts = new Map<string, string>()

/**
 * Marks a text that nobody has chosen, such as a time taken from the clock or the next free number. Another one does not
 * make a second try another request, unless it `means` something else.
 */
export function drawn<Text extends string>(text: Text, means = '') {
  drawnTexts.set(text, means)
  return text
}

/** Moments to the millisecond, and the ids and file names made of them, are always taken from the clock. */
function isMoment(text: string) {
  const [moment, digits] = /^\d{4}-.*\.(?!000)\d{3}Z$|(?:^|\D)(\d{13})(?!\d)/.exec(text.slice(0, 99)) ?? []
  const at = digits ? Number(digits) : Date.parse(moment ?? '')
  return Math.abs(Date.now() - at) < KEPT
}

/** Photos and papers are made anew for each try. Any other file that was saved since may hold something else. */
const fileKey = ({ name, size, type, lastModified }: File) =>
  /^image|pdf$/.test(type) ? [name, size] : [name, size, lastModified]

const partsOf = (data: unknown) =>
  data instanceof FormData
    ? [...data].map(([field, part]) => [field, typeof part === 'string' ? part : fileKey(part)])
    : data

/** `data` is as it was sent first, with what was drawn then. */
export function nameAttempt<Data>(data: Data, path: string, request: unknown[] = [], isEvent = false) {
  const now = Date.now()
  for (const [key, { until }] of unsettled) if (until < now) unsettled.delete(key)
  const key = JSON.stringify([path, request, partsOf(data)], (_, value: unknown) =>
    typeof value === 'string' ? (drawnTexts.get(value) ?? (isMoment(value) ? '' : value)) : value,
  )
  const first = unsettled.get(key) ?? { name: newId(), data, path }
  unsettled.set(key, { ...first, until: now + (isEvent ? EVENT_KEPT : KEPT) })
  return { name: first.name, data: first.data as Data, settle: () => unsettled.delete(key) }
}

/** Whoever has changed, deleted or cancelled a record has seen what is there: the same input means another one now. */
export function settleAbove(path: string) {
  for (const [key, one] of unsettled) if (path.startsWith(`${one.path}/`)) unsettled.delete(key)
}
