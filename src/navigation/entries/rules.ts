import type { LucideIcon } from 'lucide-react'

import type { EcosystemId } from '@/core/workspaces'

/** A menu entry's own colour, as a pale tile. */
export const tiles = {
  slate: 'bg-slate-soft text-slate-ink',
  blue: 'bg-blue-soft text-blue-ink',
  sky: 'bg-sky-soft text-sky-ink',
  cyan: 'bg-cyan-soft text-cyan-ink',
  teal: 'bg-teal-soft text-teal-ink',
  emerald: 'bg-emerald-soft text-emerald-ink',
  amber: 'bg-amber-soft text-amber-ink',
  rose: 'bg-rose-soft text-rose-ink',
  purple: 'bg-purple-soft text-purple-ink',
  violet: 'bg-violet-soft text-violet-ink',
  indigo: 'bg-indigo-soft text-indigo-ink',
}

export type Hue = keyof typeof tiles

/** A group of a workspace's menu. */
export type WorkspaceMenuCategory = { id: string; label: string; shortLabel: string; icon: LucideIcon }

/** What the menus of all workspaces show. `id` is the section that the entry opens. */
export type MenuEntry = {
  id: string
  label: string
  shortLabel?: string
  category?: string
  icon?: LucideIcon
  badge?: number | string
  badgeColor?: string
  dividerBefore?: boolean
  /** Wears the colours of this workspace. */
  roleEcosystem?: EcosystemId
  disabled?: boolean
}

/** The entries by category, in the order of the categories. What belongs to none comes last, without a heading. */
export function groupEntries(tabs: MenuEntry[], categories: WorkspaceMenuCategory[] = []) {
  const isKnown = (entry: MenuEntry) => categories.some(({ id }) => id === entry.category)
  return [
    ...categories.map((group) => ({ group, entries: tabs.filter(({ category }) => category === group.id) })),
    { group: undefined, entries: tabs.filter((entry) => !isKnown(entry)) },
  ].filter(({ entries }) => entries.length > 0)
}
