// What a request may carry. An address names its fields with their types: the others never reach it, and a value of
// the wrong type is refused. Where these words do not suffice, any zod schema serves as a field.
import { z } from 'zod'

import { isDay } from '../../src/core/days.ts'
import { Refusal } from './action.ts'

export type Fields = Record<string, z.ZodType>
export type BodyOf<Named extends Fields> = z.output<z.ZodObject<Named>>

const emptyIsNull = (value: string) => value || null
/** Parsing alone takes the 31st of February for the 3rd of March. */
const isDate = (value: string) => !value || (isDay(value.slice(0, 10)) && !Number.isNaN(Date.parse(value)))

/** Each may be absent, unless it is `required`. Null clears a value, and so does an empty id or date. */
export const is = {
  text: z.string().nullish(),
  id: z.string().transform(emptyIsNull).nullish(),
  /** `2026-07-14`, with or without a time. */
  date: z.string().refine(isDate).transform(emptyIsNull).nullish(),
  number: z.number().nullish(),
  flag: z.boolean().optional(),
  oneOf: <const Word extends string>(...words: Word[]) =>
    z
      .enum([...words, ''])
      .transform((word) => (word || undefined) as Word | undefined)
      .optional(),
  list: <Item extends z.ZodType>(item: Item) => z.array(required(item)).optional(),
  object: <Named extends Fields>(fields: Named) => z.object(fields).optional(),
  /** Values by keys that the sender chooses, such as answers by their question. */
  map: <Value extends z.ZodType>(value: Value) => z.record(z.string(), required(value)).optional(),
  /** Kept as it comes and never looked into, such as the layout of a letter. */
  json: z.unknown().optional(),
}

/** Many fields of text: `...texts('nama', 'kode')`. */
export const texts = <const Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, is.text])) as Record<Name, typeof is.text>

/** Refuses a value that is absent or empty, with this message. With `.optional()` after it, it may be absent but not cleared. */
export const required = <Field extends z.ZodType>(field: Field, message?: string) =>
  z
    .unknown()
    .refine((value) => value !== undefined && value !== null && !(typeof value === 'string' && !value.trim()), {
      params: { message },
    })
    .pipe(field as z.ZodType) as unknown as z.ZodType<NonNullable<z.output<Field>>>

/** Who somebody is and what they may do, and what was only shown, such as `Jurusan` and `_count`. */
const guarded = /^(id|(user|tenant|role)_id|role|permissions|capabilities)$|password|^[A-Z_]/

/** The named fields of a body. With `others` the rest comes along unchecked, except for what is guarded. */
export function readBody(sent: Record<string, unknown>, fields: Fields, others = false) {
  const { data, error } = z.object(fields).safeParse(sent)
  if (error) {
    const issue = error.issues[0]!
    const field = issue.path.join('.')
    const message = issue.code === 'custom' ? (issue.params?.message as string | undefined) : undefined
    throw new Refusal(422, message ?? `Isian "${field}" tidak valid.`, { field })
  }
  const rest = others ? Object.entries(sent).filter(([field]) => !guarded.test(field)) : []
  return Object.fromEntries([...rest, ...Object.entries(data).filter(([, value]) => value !== undefined)])
}

/** The fields of a body, also within its lists, that are not among those that were read. */
export const unused = (sent: object, read: object): string[] =>
  Object.entries(sent).flatMap(([name, value]: [string, unknown]) => {
    if (!(name in read)) return guarded.test(name) ? [] : name
    const known: unknown = Reflect.get(read, name)
    return value && known && typeof value === 'object' && typeof known === 'object' ? unused(value, known) : []
  })
