import { Failure, orNull, type Envelope } from '@/core/request'

/** The record in an answer, which may come bare, wrapped or wrapped twice. An answer without one knows of none. */
export function recordIn<Row extends object>(answer: Envelope<unknown>, missing: string): Row {
  let record: unknown = answer
  while (record && typeof record === 'object' && 'data' in record) record = record.data
  if (!record || typeof record !== 'object') {
    throw new Failure(missing, { isRefusal: true, status: 404 })
  }
  return record as Row
}

/** For what need not exist yet. Whoever may not see it is told so. */
export function unlessMissing(error: unknown) {
  if (error instanceof Failure && error.status === 403) throw error
  return orNull(error)
}
