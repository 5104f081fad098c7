import { batchOf, getPenempatanStatusInfo, type Penempatan } from './rules'

/** Whom a collective letter sends to a partner: one batch, without those who have left early or been cancelled. */
export function assignedWith(placement: Penempatan, all: Penempatan[]) {
  const { status } = getPenempatanStatusInfo(placement)
  const there = all.filter(
    (row) => row.mitra_id === placement.mitra_id && getPenempatanStatusInfo(row).status === status,
  )
  return batchOf(there, ({ id }) => id === placement.id)
}
