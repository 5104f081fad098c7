import type { Kind, Kinds } from './kinds.ts'

/** A record of any kind. Records are never changed in place, only replaced: many schools share those they opened with. */
export type Doc = { readonly id: string; readonly [field: string]: unknown }

/** A record of this kind; where the kind could be any, of any. */
export type Row<K extends Kind> = Kind extends K ? Doc : Kinds[K]
export type Field<K extends Kind> = keyof Row<K> & string
export type Match<K extends Kind = Kind> = { -readonly [F in keyof Row<K>]?: unknown }

/** Refuses fields that the kind does not have, also where the record was put together beforehand. */
export type Exactly<Given, K extends Kind> = Given & Record<Exclude<keyof Given, keyof Row<K>>, never>

/** Fields such as `Kelas` and `_count` are worked out for each answer. */
type Plain<Shown> = { [F in keyof Shown as F extends Capitalize<F & string> ? never : F]: Shown[F] }

/**
 * What the school keeps of a record that a domain's `rules.ts` describes as screens get it. The fields named in
 * `Always` are there; the others may be absent or null, since `api.ts` fills the gaps. `More` adds or replaces fields.
 */
export type Stored<Shown, Always extends keyof Shown = never, More = object> = Flat<
  { id: string } & Pick<Shown, Always> & Optional<Omit<Plain<Shown>, 'id' | Always | keyof More>> & More
>

export type Optional<Fields> = { [F in keyof Fields]?: Fields[F] | null }
type Flat<Fields> = { readonly [F in keyof Fields]: Fields[F] }
