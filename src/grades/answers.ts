import { Failure, type Envelope } from '@/core/request'

/** A record as it arrives: any field may be missing or null, at any depth. */
export type Loose<Row> = Row extends (infer Item)[]
  ? Loose<Item>[]
  : Row extends object
    ? { [Field in keyof Row]?: Loose<Row[Field]> | null }
    : Row

/** The record in an answer, which may come bare, wrapped or wrapped twice. An answer without one is a failure. */
export function recordIn<Row extends object>(answer: Envelope<unknown>, missing: string): Row {
  let record: unknown = answer
  while (record && typeof record === 'object' && 'data' in record) record = record.data
  if (!record || typeof record !== 'object') throw new Failure(missing)
  return record as Row
}

/** These fields of a record as texts, empty where it lacks them. */
export const textsOf = <const Field extends string>(
  raw: Partial<Record<NoInfer<Field>, string | null>> | null | undefined,
  ...fields: Field[]
) => Object.fromEntries(fields.map((field) => [field, String(raw?.[field] ?? '')])) as Record<Field, string>
