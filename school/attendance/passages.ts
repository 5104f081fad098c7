import type { Match } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'

const kind = 'attendance/gerbang'

/** The seeds know the whole day's taps from its beginning: those to come have not happened yet. */
export const hasHappened = ({ waktu }: { waktu?: string | null }) => !waktu || Date.parse(waktu) <= Date.now()

/** Who has passed the gate so far. */
export const passagesOf = (records: Pick<Records, 'find'>, match: Match<typeof kind>) =>
  records.find(kind, match).filter(hasHappened)
