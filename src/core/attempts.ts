import { newId } from './ids'
import { inTab } from './storage'

// When an answer is lost, nobody knows whether the server has booked, and whoever presses again would book twice. So each
// `post` names its attempt, and the same one, sent again, has the same name until its answer has come. The server books a
// name once: then it repeats its first answer, and says when that was.

export type Attempt = {
  name: string
  path: string
  /** As it was sent first, with the number or time that was proposed then. */
  data?: unknown
  lastSent: number
  /** Its form has been closed since, or the page reloaded. Whoever enters the same again may mean another one. */
  isLeft?: boolean
  /** Its user knows that it may have been recorded. */
  isTold?: boolean
}

/** Under a digest of what was sent. */
const unanswered = new Map<string, Attempt>()

const STORED = 'kelvora_attempts'
const EVENT_LASTS = 120_000

/** They outlive a reload of the page, though not its tab. What was sent is nobody's to find in the browser's storage. */
const store = () =>
  inTab((storage) => {
    const kept = [...unanswered].map(([digest, { data: _data, ...attempt }]) => [digest, attempt])
    storage.setItem(STORED, JSON.stringify(kept))
  })

inTab((storage) => {
  const stored = JSON.parse(storage.getItem(STORED) ?? '[]') as [string, Attempt][]
  for (const [digest, attempt] of stored) unanswered.set(digest, { ...attempt, isLeft: true })
})

type Post<Data> = {
  path: string
  data: Data
  /** Who sends it, and whatever else makes it another one. */
  context?: unknown[]
  /**
   * Values that the form has filled in by itself, such as the next free number, by the names of their fields. The next try
   * may come with others.
   */
  proposed?: Record<string, unknown>
  /** Some minutes later the same is something new: a card's tap, a message. */
  isEvent?: boolean
}

/** Gives the attempt its name. Call `end` once it is known what became of it. */
export function nameAttempt<Data>({ path, data, context, proposed, isEvent }: Post<Data>) {
  const digest = digestOf([path, data, context], proposed)
  const earlier = unanswered.get(digest)
  const isOver = isEvent && earlier && Date.now() - earlier.lastSent > EVENT_LASTS
  const attempt: Attempt = { name: newId(), path, data, ...(!isOver && earlier), lastSent: Date.now() }
  unanswered.set(digest, attempt)
  store()
  return {
    name: attempt.name,
    data: attempt.data as Data,
    /** The same was sent before, and whoever sent it has gone on to something else since. */
    mayBeAnother: !!attempt.isLeft && !isEvent,
    end: () => unanswered.delete(digest) && store(),
  }
}

/**
 * Whether something else was sent there whose answer was lost, so that it may be recorded beside this. It says so once:
 * whoever sends this again has looked.
 */
export function mayDouble(path: string, data: unknown, isMeant: (earlier: Attempt) => boolean = () => true) {
  const sent = JSON.stringify(data)
  const others = [...unanswered.values()].filter(
    (one) => one.path === path && !one.isTold && JSON.stringify(one.data) !== sent && isMeant(one),
  )
  for (const other of others) other.isTold = true
  return others.length > 0
}

/** A form is closed, or its page left. */
export function leaveAttempts() {
  for (const attempt of unanswered.values()) attempt.isLeft = true
}

/** Whoever has changed, deleted or cancelled a record below a path has seen what is there: the same is a new one now. */
export function endAttemptsAbove(path: string) {
  for (const [digest, attempt] of unanswered) if (path.startsWith(`${attempt.path}/`)) unanswered.delete(digest)
  store()
}

/** What lies at an uploaded file's place. The same file, chosen once more, is stored in another. */
const uploads = new Map<string, string>()

export function noteUpload(place: string, { name, size }: File) {
  uploads.set(place, `${name} ${size}`)
  return place
}

/** The same for two tries of one thing: without what differs between them by itself. Two sums make a chance match unlikely. */
function digestOf(content: unknown, proposed: Record<string, unknown> = {}) {
  const text = JSON.stringify(content, (name, value: unknown) => {
    if (value instanceof FormData) return [...value].map(([field, part]) => ({ [field]: part }))
    if (value instanceof File) return contentOf(value)
    if (typeof value !== 'string') return value
    return value === proposed[name] || isMoment(value) ? '' : (uploads.get(value) ?? value)
  })
  let [one, other] = [0xdeadbeef, 0x41c6ce57]
  for (let i = 0; i < text.length; i++) {
    one = Math.imul(one ^ text.charCodeAt(i), 0x9e3779b1)
    other = Math.imul(other ^ text.charCodeAt(i), 0x5f356495)
  }
  return [text.length, one >>> 0, other >>> 0].join(' ')
}

/** Photos and papers are made anew for each try. Any other file that was saved since may hold something else. */
const contentOf = ({ name, size, type, lastModified }: File) =>
  /^image|pdf$/.test(type) ? [name, size] : [name, size, lastModified]

/** Moments to the millisecond, and the ids and file names made of them, are always taken from the clock. */
function isMoment(text: string) {
  const [moment = ''] = /^\d{4}-.*\.(?!000)\d{3}Z$/.exec(text) ?? []
  const [, digits] = /(?:^|\D)(\d{13})(?!\d)/.exec(text.slice(0, 99)) ?? []
  return Math.abs(Date.now() - (digits ? Number(digits) : Date.parse(moment))) < 3_600_000
}
