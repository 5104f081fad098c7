// A day's journal is one text, `kegiatan`: the JSON of a list of entries, or free text in older records.

export type PklJournalEntry = {
  /** `07:30` */
  time: string
  text: string
  image_url?: string
  /** "FEEDBACK" marks a supervisor's note. */
  type?: string
}

type Journal = string | null | undefined

const FEEDBACK = '[Feedback Pembimbing]'

/** The entries of a journal; `undefined` where it is free text, or empty. */
export function readJournal(kegiatan: Journal): PklJournalEntry[] | undefined {
  try {
    const entries: unknown = JSON.parse(kegiatan ?? '')
    return Array.isArray(entries) ? entries : undefined
  } catch {
    return undefined
  }
}

/** The entries to go on writing with: free text is kept as the day's first. */
export const journalEntries = (kegiatan: Journal): PklJournalEntry[] =>
  readJournal(kegiatan) ?? (kegiatan ? [{ time: '08:00', text: kegiatan }] : [])

/** A supervisor's note has a point in its time. */
export const byTime = (a: { time: string }, b: { time: string }) =>
  a.time.replace('.', ':').localeCompare(b.time.replace('.', ':'))

export const writeJournal = (entries: PklJournalEntry[]) => JSON.stringify(entries)

export const isFeedback = ({ type, text }: PklJournalEntry) => type === 'FEEDBACK' || text.startsWith(FEEDBACK)

export const feedbackEntry = (note: string, time: string): PklJournalEntry => ({
  time,
  text: `${FEEDBACK}: ${note.trim()}`,
  type: 'FEEDBACK',
})

/** The supervisor's latest. */
export const feedbackNote = (entries: PklJournalEntry[]) =>
  entries.findLast(isFeedback)?.text.replace(`${FEEDBACK}: `, '')

/**
 * Whether an intern may no longer write in a day's journal. One mark verifies presence and journal, often before that is
 * written or read: the running day stays open, and so does one for which a revision was asked.
 */
export const isClosedToIntern = (
  { is_verified, tanggal, kegiatan }: { is_verified?: boolean | null; tanggal: string; kegiatan?: Journal },
  today: string,
) => !!is_verified && tanggal.slice(0, 10) < today && !feedbackNote(journalEntries(kegiatan))

export const entryLine = ({ time, text }: PklJournalEntry) => (time ? `[${time}] ${text}` : text)

export const isSameEntry = (a: PklJournalEntry, b: PklJournalEntry) =>
  a.time === b.time && a.text === b.text && (a.image_url || '') === (b.image_url || '')

/**
 * One entry that is new (`to`), corrected (both) or deleted (`from`). `sent` is what earlier tries had in place of `to`:
 * without their answers, nobody knows which of them is stored, if any.
 */
export type JournalChange = { from?: PklJournalEntry; to?: PklJournalEntry; sent?: PklJournalEntry[] }

/** It may have been stored without an answer. A note's second try comes at another minute. */
const isStored = (entries: PklJournalEntry[], entry: PklJournalEntry) =>
  entries.some((one) => isSameEntry(one, isFeedback(entry) ? { ...entry, time: one.time } : entry))

/** Applies one change to the journal as it is now. A correction of an entry that is gone meanwhile is added. */
export function changeJournal(kegiatan: Journal, { from, sent = [], to }: JournalChange) {
  const entries = journalEntries(kegiatan)
  const placeOf = (wanted?: PklJournalEntry) => entries.findIndex((entry) => !!wanted && isSameEntry(entry, wanted))
  const place = [from, ...sent].map(placeOf).find((found) => found >= 0)
  if (place === undefined) return writeJournal(to && !isStored(entries, to) ? [...entries, to] : entries)
  return writeJournal(entries.toSpliced(place, 1, ...(to ? [{ ...entries[place], ...to }] : [])))
}
