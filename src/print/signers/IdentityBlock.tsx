/*
 * Draws a person from facts that are already worked out, on screen or as a printed table.
 * `IdentityBlock` fetches nothing: the caller passes `PersonFacts` and a loading flag, and the
 * variant decides which of the facts are used. Loading goes before the variant, then the chip has
 * its own markup, while card and detail share one frame in which detail swaps some lines and adds
 * panels. `IdentityTable` stands apart and needs only rows, of the same shape as those in a panel.
 */
import clsx from 'clsx'
import { Building2 } from 'lucide-react'
import type { ReactNode } from 'react'

import { Badge } from '@/ui/feedback/Badge'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { StoredPhoto } from '@/ui/people/StoredPhoto'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * `IdentityBlock` takes only the props about looks from here; `id`, `data`, `identityOverride` and
 * `mode` do not reach it.
 */
export type IdentityProps<Identity> = {
  id?: string
  /** A record that the caller holds already. */
  data?: unknown
  identityOverride?: Partial<Identity>
  mode?: 'screen' | 'print'
  variant?: 'card' | 'chip' | 'detail'
  className?: string
  /**
   * Replaces `chipLine` in a chip and `cardLine` in a card; the detail view ignores it. Only null
   * or undefined brings the default back, so an empty string leaves the line empty.
   */
  subtitle?: ReactNode
  showPhoto?: boolean
  /** Controls in place of the name and subtitle of a chip. */
  nameSlot?: ReactNode
  /**
   * Goes before `subtitle` in a chip, and replaces the muted, truncated span as well as its text.
   */
  subtitleSlot?: ReactNode
}

/**
 * The label is also the React key, so it must be unique within one list of rows.
 */
export type Row = [label: string, value: ReactNode]

/** What a block says about a person. */
export type PersonFacts = {
  name: string
  /**
   * `tone` colours the square behind photo or initials. The small mark in the corner takes its
   * colour from `sex.code` and is left out without `sex`.
   */
  photo: { foto: string | null; initials: string; tone: 'emerald' | 'indigo'; sex?: { code: 'L' | 'P'; label: string } }
  /**
   * Shown beside the name in card and detail; a chip leaves it out.
   */
  badge?: string
  /** Second line of the chip, then of the card and of the detail view. */
  chipLine: ReactNode
  cardLine: ReactNode
  detailLine: ReactNode
  /** Last line of the card and of the detail view's head. */
  place: ReactNode
  detailPlace: ReactNode
  /**
   * Read by the detail view alone. Titles serve as React keys and must differ from each other.
   */
  panels: { title: string; rows: Row[] }[]
}

/**
 * None of the picked props depends on `Identity`, so `never` can fill the parameter without
 * narrowing them.
 */
type Props = Pick<
  IdentityProps<never>,
  'variant' | 'className' | 'subtitle' | 'showPhoto' | 'nameSlot' | 'subtitleSlot'
> & { person: PersonFacts; isLoading: boolean }

/** A person on screen: in a line of a list, as a card, or with details. */
export function IdentityBlock({ person, isLoading, variant = 'card', className, showPhoto = true, ...slots }: Props) {
  // Built before the loading check, so `person` must be an object even while `isLoading` is true.
  // With `showPhoto` off this is `false`, which React draws as nothing.
  const photo = showPhoto && <Photo {...person.photo} name={person.name} />
  // All variants share this placeholder, and its square appears even where `showPhoto` is off.
  // `className` still applies, so the caller's layout classes hold while data loads.
  if (isLoading) {
    return (
      <div className={mergeClassNames('flex items-center gap-3', className)} role="status" aria-label="Memuat data...">
        <Skeleton className="size-12 rounded-lg" />
        <div className="grid gap-2">
          <Skeleton className="h-4 w-40" />
          <Skeleton className="h-3 w-28" />
        </div>
      </div>
    )
  }
  if (variant === 'chip') {
    // Spans keep the chip valid inside a line of text. Both `min-w-0` let it shrink below the
    // width of its text; without them a long name would push the row wider instead of ending in
    // dots.
    return (
      <span className={mergeClassNames('inline-flex max-w-full min-w-0 items-center gap-3', className)}>
        {photo}
        <span className="grid min-w-0">
          {slots.nameSlot ?? (
            <span className="truncate font-semibold" title={person.name}>
              {person.name}
            </span>
          )}
          {slots.subtitleSlot ?? (
            <span className="truncate text-sm text-muted">{slots.subtitle ?? person.chipLine}</span>
          )}
        </span>
      </span>
    )
  }
  const isDetail = variant === 'detail'
  return (
    <section className={mergeClassNames('rounded-lg border bg-surface p-4', className)}>
      <div className="flex items-start gap-3">
        {photo}
        <div className="min-w-0 grow">
          <h3 className="flex flex-wrap items-center gap-x-2 gap-y-1 text-lg font-semibold">
            {person.name} {person.badge && <Badge>{person.badge}</Badge>}
          </h3>
          <p className="text-sm text-muted">{isDetail ? person.detailLine : (slots.subtitle ?? person.cardLine)}</p>
          <p className="flex items-center gap-1.5 text-sm text-muted">
            {!isDetail && <Building2 className="size-4 shrink-0" aria-hidden />}
            {isDetail ? person.detailPlace : person.place}
          </p>
        </div>
      </div>
      {isDetail && (
        <div className="mt-4 grid gap-x-6 gap-y-4 border-t pt-4 sm:grid-cols-2">
          {person.panels.map(({ title, rows }) => (
            <div key={title}>
              <h4 className="mb-1.5 text-xs font-bold text-muted uppercase">{title}</h4>
              <dl className="grid gap-1 text-sm">
                {rows.map(([label, value]) => (
                  <div key={label} className="flex justify-between gap-4">
                    <dt className="shrink-0 text-muted">{label}</dt>
                    <dd className="text-right font-medium">{value}</dd>
                  </div>
                ))}
              </dl>
            </div>
          ))}
        </div>
      )}
    </section>
  )
}

/**
 * The mark hangs over the corner, so it sits beside the square and not within it, where
 * `overflow-hidden` would cut it off.
 */
const Photo = ({ foto, initials, tone, sex, name }: PersonFacts['photo'] & { name: string }) => (
  <span className="relative shrink-0">
    <span
      className={clsx(
        'grid size-12 place-items-center overflow-hidden rounded-lg font-semibold',
        tone === 'emerald' ? 'bg-emerald-soft text-emerald-ink' : 'bg-indigo-soft text-indigo-ink',
      )}
    >
      <StoredPhoto foto={foto} alt={name} className="size-full object-cover object-top" fallback={initials} />
    </span>
    {sex && (
      <span
        title={sex.label}
        className={clsx(
          'absolute -right-1 -bottom-1 grid size-4.5 place-items-center rounded-full text-2xs font-bold ring-2 ring-surface',
          sex.code === 'P' ? 'bg-rose-soft text-rose-ink' : 'bg-blue-soft text-blue-ink',
        )}
      >
        {sex.code}
      </span>
    )}
  </span>
)

/** The same person in a printed document. */
export const IdentityTable = ({ rows, className }: { rows: Row[]; className?: string }) => (
  <table
    className={mergeClassNames('w-full border-collapse border border-black font-sans text-black', className)}
    style={{ fontSize: '9pt', lineHeight: 1.35 }}
  >
    <tbody>
      {rows.map(([label, value], row) => (
        <tr key={label} className={clsx(row === 0 && 'font-bold')}>
          <th
            scope="row"
            className="w-[35%] border border-black bg-sunken px-2 py-1 text-left"
            style={{ fontWeight: 'inherit' }}
          >
            {label}
          </th>
          <td className="border border-black px-2 py-1">{value}</td>
        </tr>
      ))}
    </tbody>
  </table>
)
