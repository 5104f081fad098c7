import { addMonths, isDay } from '@/core/days'
import { dayOf } from '@/core/records'
import { getPenempatanStatusInfo, type Penempatan } from '@/internship/placements/rules'

type Period = { tanggal_mulai?: string | null; tanggal_selesai?: string | null }

/** How long an internship is taken to last whose end nobody has entered. */
const USUAL_MONTHS = 4
const DAY = 86_400_000

const knownDay = (date?: string | null) => (isDay(dayOf(date)) ? dayOf(date) : '')

function stayOf<Intern extends Period>(intern: Intern) {
  const [first, last] = [knownDay(intern.tanggal_mulai), knownDay(intern.tanggal_selesai)]
  const end = first && (last >= first ? last : addMonths(first, USUAL_MONTHS))
  return { intern, begin: Date.parse(first), end: Date.parse(end) + DAY }
}

type Stay = Omit<ReturnType<typeof stayOf>, 'intern'>

/** Whether the shorter of two stays lies mostly within the other. */
const areTogether = (one: Stay, other: Stay) =>
  (Math.min(one.end, other.end) - Math.max(one.begin, other.begin)) * 2 >
  Math.min(one.end - one.begin, other.end - other.begin)

/**
 * A school may send one batch of interns after another. A batch are those who are away together with most of it: some come
 * late, leave early or stay on to make up for days, and the next may arrive before the last has left. Who has no dates counts
 * with the first.
 */
export function batchesOf<Intern extends Period>(interns: Intern[]) {
  const stays = interns.map(stayOf)
  const batches: (typeof stays)[] = []
  for (const one of stays.filter(({ begin }) => begin).toSorted((a, b) => a.begin - b.begin)) {
    const own = batches.findLast((batch) => batch.filter((other) => areTogether(one, other)).length * 2 >= batch.length)
    if (own) own.push(one)
    else batches.push([one])
  }
  const undated = stays.filter(({ begin }) => !begin)
  if (undated.length) batches[0] = [...undated, ...(batches[0] ?? [])]
  return batches.map((batch) => {
    const own = new Set(batch.map(({ intern }) => intern))
    return interns.filter((one) => own.has(one))
  })
}

/** The whole batch of one of them. */
export const batchOf = <Intern extends Period>(interns: Intern[], isMeant: (one: Intern) => boolean) =>
  batchesOf(interns).find((batch) => batch.some(isMeant)) ?? []

/** Whom a collective letter sends to a partner: one batch, without those who have left early or been cancelled. */
export function assignedWith(placement: Penempatan, all: Penempatan[]) {
  const { status } = getPenempatanStatusInfo(placement)
  const there = all.filter(
    (row) => row.mitra_id === placement.mitra_id && getPenempatanStatusInfo(row).status === status,
  )
  return batchOf(there, ({ id }) => id === placement.id)
}
