import type { LucideIcon } from 'lucide-react'

import type { Capability } from '@/core/auth'
import { tiles, type Hue, type WorkspaceMenuCategory, type MenuEntry } from '@/navigation/entries/rules'

export type MenuLink = {
  id: string
  label: string
  shortLabel: string
  category: string
  icon: LucideIcon
  targetPath: string
  color: string
}

export type WorkspaceMenuItem = MenuLink & {
  /** Any one of them shows the entry. */
  anyOfCapabilities?: Capability[]
  /** Only for the chair of the cooperative. */
  chairmanOnly?: boolean
  dividerBefore?: boolean
}

export type CapabilityCheck = (code: Capability) => boolean

export const category = (id: string, label: string, icon: LucideIcon, shortLabel = label): WorkspaceMenuCategory => ({
  id,
  label,
  shortLabel,
  icon,
})

export type Extras = Pick<WorkspaceMenuItem, 'anyOfCapabilities' | 'chairmanOnly' | 'dividerBefore'> & {
  shortLabel?: string
}

type Row = [id: string, label: string, category: string, hue: Hue, icon: LucideIcon, extras?: Extras]

export const catalog = (tab: string, rows: Row[]): readonly WorkspaceMenuItem[] =>
  rows.map(([id, label, group, hue, icon, { shortLabel = label, ...extras } = {}]) => ({
    id,
    label,
    shortLabel,
    category: group,
    icon,
    targetPath: `/dashboard?tab=${tab}&subtab=${id}`,
    color: tiles[hue],
    ...extras,
  }))

export const short = (shortLabel: string) => ({ shortLabel })

export const passesMenuCapabilities = ({ anyOfCapabilities }: WorkspaceMenuItem, can?: CapabilityCheck) =>
  !can || !anyOfCapabilities?.length || anyOfCapabilities.some(can)

export const toLink = ({
  id,
  label,
  shortLabel,
  category: group,
  icon,
  targetPath,
  color,
}: WorkspaceMenuItem): MenuLink => ({
  id,
  label,
  shortLabel,
  category: group,
  icon,
  targetPath,
  color,
})

export const present = (categories: WorkspaceMenuCategory[], entries: MenuEntry[] = []) =>
  categories.filter(({ id }) => entries.some((entry) => entry.category === id))

/** Counters that stand out from the entry beside them. */
export const badges = {
  teal: 'bg-teal-ink text-surface',
  rose: 'bg-rose-ink text-surface',
  amber: 'bg-amber-ink text-surface',
  emerald: 'bg-emerald-ink text-surface',
  purple: 'bg-purple-ink text-surface',
  indigo: 'bg-indigo-ink text-surface',
  blue: 'bg-blue-ink text-surface',
  orange: 'bg-orange-ink text-surface',
}

/** Which count an entry shows. Without a colour the number itself is handed on. */
type Counters<Field extends string> = Record<string, { of: Field; colour?: keyof typeof badges }>

type Counts<Field extends string> = Partial<Record<Field, number>>

/** A menu's entries with what waits behind them. A count that is missing, or not above zero, shows nothing. */
export function counted<Field extends string>(
  items: readonly WorkspaceMenuItem[],
  counters: Counters<Field>,
  counts: Counts<Field> = {},
) {
  return items.map(({ id, label, shortLabel, category, icon }): MenuEntry => {
    const entry = { id, label, shortLabel, category, icon }
    const { of, colour } = counters[id] ?? {}
    const count = of && counts[of]
    if (!count || count < 0) return entry
    return colour ? { ...entry, badge: String(count), badgeColor: badges[colour] } : { ...entry, badge: count }
  })
}

/** One entry whose counter follows a rule of its own. */
export const changed = (entries: MenuEntry[], id: string, change: Partial<MenuEntry> | undefined | false) =>
  entries.map((entry) => (change && entry.id === id ? { ...entry, ...change } : entry))

/** The counts that a menu's entries are shown with. */
export type CountsOf<Table extends Counters<string>> = Counts<Table[keyof Table]['of']>
