/*
 * Draws the building blocks of a school's public pages: titled sections, card grids, choices,
 * figures, emblems, outside links and publication dates. What to show comes in through props, and
 * choices are reported back through callbacks. FewCards and Emblem alone keep state, and in both a
 * flag goes from false to true and is not set back here. FewCards lays its cards out through
 * Cards, so both share one grid.
 */
import clsx from 'clsx'
import { useState, type ComponentProps, type ReactNode } from 'react'

import { isWebAddress } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { getActiveTimezone, inSchoolZone } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import type { PortalProfile } from './rules'

export type Service = 'verify' | 'graduation' | 'guestbook' | 'aspiration' | 'ticket'
export type PortalActions = { onGo: (section: string) => void; onOpen: (service: Service) => void }

export const WIDTH = 'mx-auto w-full max-w-6xl px-gutter'

type SectionProps = { id?: string; label?: string; title: string; text?: string; children: ReactNode }

/**
 * The id is the target that a jump within the page scrolls to, and scroll-mt-16 keeps a gap above
 * it when it gets there. An empty label or text leaves out its paragraph.
 */
export const Section = ({ id, label, title, text, children }: SectionProps) => (
  <section id={id} className={`${WIDTH} grid scroll-mt-16 grid-cols-1 gap-4 py-8 lg:py-12`}>
    <header className="grid max-w-3xl grid-cols-1 gap-1 wrap-anywhere">
      {label && <p className="text-sm font-semibold text-work-ink">{label}</p>}
      <h2 className="text-2xl font-semibold text-balance">{title}</h2>
      {text && <p className="text-muted">{text}</p>}
    </header>
    {children}
  </section>
)

export const Cards = ({ dense, children }: { dense?: boolean; children: ReactNode }) => (
  <div className={clsx('grid grid-cols-1 gap-3 sm:grid-cols-2', dense ? 'lg:grid-cols-4' : 'lg:grid-cols-3')}>
    {children}
  </div>
)

/**
 * className is taken out of the props and put after the spread, so a caller's classes join the
 * card's own instead of replacing them.
 */
export const Tile = ({ className, ...tile }: ComponentProps<'article'>) => (
  <article {...tile} className={clsx('flex card flex-col items-start gap-1.5 p-4 wrap-anywhere', className)} />
)

/**
 * Empty children give no paragraph at all, so a missing text leaves no gap in a card.
 */
export const Muted = ({ children }: { children: ReactNode }) =>
  children ? <p className="text-sm text-muted">{children}</p> : null

/** A card's last line. */
export const Foot = ({ left, right }: { left: ReactNode; right: ReactNode }) => (
  <p className="mt-auto flex w-full justify-between gap-2 pt-2 text-sm text-muted">
    <span>{left}</span>
    <span className="font-medium">{right}</span>
  </p>
)

/** Some of many cards, from the first or from this one, and the others for whoever asks. */
export function FewCards({ children, from = 0 }: { children: ReactNode[]; from?: number }) {
  const [showsAll, showAll] = useState(false)
  // Keeps the window of six inside the list. With 10 cards and from 8, the start is 4, so cards 4
  // to 9 show. With 4 cards, length minus 6 is -2, and without the floor of 0 slice would count
  // from the end and show two cards.
  const start = Math.max(0, Math.min(from, children.length - 6))
  return (
    <>
      <Cards>{showsAll ? children : children.slice(start, start + 6)}</Cards>
      {!showsAll && children.length > 6 && (
        <AppButton variant="outline" className="justify-self-center" onClick={() => showAll(true)}>
          Tampilkan semua ({children.length})
        </AppButton>
      )}
    </>
  )
}

type ChoicesProps = { labels: Record<string, string>; value: string; onChange: (value: string) => void }

/**
 * The keys of labels are the values handed to onChange. Chips follow the key order of the object,
 * which puts keys that look like whole numbers first.
 */
export const Choices = ({ labels, value, onChange }: ChoicesProps) => (
  <div className="flex flex-wrap gap-2">
    {Object.entries(labels).map(([id, label]) => (
      <Chip key={id} isOn={id === value} onClick={() => onChange(id)}>
        {label}
      </Chip>
    ))}
  </div>
)

/**
 * The label doubles as the React key, so it must be unique within the list. The term stands first
 * in the markup, and the reversed column draws the value above it.
 */
export const Figures = ({ figures }: { figures: [label: string, value: string][] }) => (
  <dl className="grid grid-cols-2 gap-4 lg:grid-cols-4">
    {figures.map(([label, value]) => (
      <div key={label} className="flex flex-col-reverse justify-end">
        <dt className="text-sm">{label}</dt>
        <dd className="text-2xl font-semibold lg:text-3xl">{value}</dd>
      </div>
    ))}
  </dl>
)

/** A logo or a photo, else the name's first letter. */
export function Emblem({ path, name, className }: { path?: string | null; name: string; className: string }) {
  // Set when the image fails to load. The next render then falls through to the letter.
  const [isBroken, setBroken] = useState(false)
  if (path && !isBroken) {
    return (
      <img
        src={resolveMediaUrl(path)}
        alt=""
        loading="lazy"
        className={`shrink-0 ${className}`}
        onError={() => setBroken(true)}
      />
    )
  }
  // Hidden from screen readers, as the image is by its empty alt, so the name has to stand in text
  // nearby.
  return (
    <span
      aria-hidden
      className={`grid shrink-0 place-items-center bg-work-soft text-lg font-semibold text-work-ink ${className}`}
    >
      {name.charAt(0)}
    </span>
  )
}

/** Nothing for what is no web address. */
export const OutLink = ({ to, children }: { to?: string | null; children: ReactNode }) =>
  isWebAddress(to) && (
    <a href={to} target="_blank" rel="noopener noreferrer" className="font-medium underline underline-offset-2">
      {children}
    </a>
  )

/**
 * BERITA has no entry here, so it gets the neutral badge, as does a category unknown to this
 * table.
 */
const categoryColours: Record<string, BadgeVariant> = { PRESTASI: 'amber', PENGUMUMAN: 'blue', AGENDA: 'purple' }

export const CategoryBadge = ({ category }: { category: string }) => (
  <Badge variant={categoryColours[category] ?? 'neutral'}>{category}</Badge>
)

/** A visitor's browser knows the school's zone from its profile alone. */
export function publishedOn(school: PortalProfile | null, at: string, dateStyle: 'medium' | 'full') {
  // An empty timezone falls back just as a missing one does, and so does a profile that is null.
  const timeZone = school?.timezone || getActiveTimezone()
  // An unreadable date becomes a dash before it reaches the formatter.
  return Number.isNaN(Date.parse(at)) ? '-' : inSchoolZone({ dateStyle, timeZone }).format(new Date(at))
}
