import { ArrowLeft, House, LayoutGrid, type LucideIcon } from 'lucide-react'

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

/** What the dock's menu opens. */
export type DockChild = {
  id: string
  label: string
  shortLabel?: string
  category?: string
  icon: LucideIcon
  targetPath: string
  color: string
  badge?: number | string
  roleEcosystem?: EcosystemId
}

export type ActiveTest = (path: string, tab?: string | null, subtab?: string | null) => boolean

/** One of the few large entries at the foot of a phone. */
export type DockItem = {
  id: string
  label: string
  shortLabel: string
  icon: LucideIcon
  targetPath: string
  isActive: ActiveTest
  badge?: number | string
  /** Only the menu has them. */
  children?: DockChild[]
  /** One of the divisions through which the principal looks at the school. */
  isPillar?: true
}

export type Section = string | null | undefined

const never = () => false
export const back = (): DockItem => ({
  id: 'portal_back',
  label: 'Kembali ke Portal',
  shortLabel: 'Kembali',
  icon: ArrowLeft,
  targetPath: '/dashboard?tab=ringkasan',
  isActive: never,
})

export const address = (tab: string, section?: string) => `/dashboard?tab=${tab}${section ? `&subtab=${section}` : ''}`

export type Entry = [
  id: string,
  label: string,
  shortLabel: string,
  icon: LucideIcon,
  section: string,
  /** Pages outside the workspace that show the same. */
  alsoOn?: string | ((path: string) => boolean),
]
type Menu = [id: string, label: string, shortLabel: string, children: DockChild[]]

type Division = {
  /** Its `tab`; the first one is where the entries lead. */
  tabs: string[]
  subtab: Section
  /** Also shown when no section is named. */
  home?: string
  entries: Entry[]
  menu: Menu
  /** Sections that do not mark the menu. Otherwise these are the entries' own. */
  covered?: unknown[]
}

/** Back, the workspace's first entry, its menu, and what is used most. */
export function divisionDock({ tabs, subtab, home, entries, menu, covered }: Division): DockItem[] {
  const isHere = (tab: Section) => tabs.includes(tab ?? '')
  const own = covered ?? entries.map(([, , , , section]) => section)
  const [first, ...rest] = entries.map(([id, label, shortLabel, icon, section, alsoOn]): DockItem => {
    const isShown = subtab === section || (section === home && !subtab)
    const isOutside = typeof alsoOn === 'string' ? (path: string) => path.startsWith(alsoOn) : (alsoOn ?? never)
    return {
      id,
      label,
      shortLabel,
      icon,
      targetPath: address(tabs[0]!, section),
      isActive: (path, tab) => (isHere(tab) && isShown) || isOutside(path),
    }
  })
  const [id, label, shortLabel, children] = menu
  const opener: DockItem = {
    id,
    label,
    shortLabel,
    icon: LayoutGrid,
    targetPath: address(tabs[0]!),
    isActive: (_, tab) => isHere(tab) && !!subtab && !own.includes(subtab),
    children,
  }
  return [back(), first!, opener, ...rest]
}

export const home = (id: string, label: string): Entry => [id, label, 'Beranda', House, 'ringkasan']

export const child = (
  id: string,
  label: string,
  hue: Hue,
  icon: LucideIcon,
  targetPath: string,
  category?: string,
): DockChild => ({ id, label, icon, targetPath, color: tiles[hue], ...(category && { category }) })

/** An entry outside the divisions' pattern. */
export const entry = (
  id: string,
  [label, shortLabel]: [string, string],
  icon: LucideIcon,
  targetPath: string,
  isActive: ActiveTest,
  children?: DockChild[],
): DockItem => ({ id, label, shortLabel, icon, targetPath, isActive, ...(children && { children }) })

export const isDashboard = (path: string) => path === '/dashboard' || path === '/dashboard/'
