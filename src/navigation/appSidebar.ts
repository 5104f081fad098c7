/*
 * Turns the server's menu tree into the flat list of lines that the side menu shows.
 * consoleEntries and moduleEntries each collect pages and dividers in menu order, then drop
 * repeated pages and last the dividers left without a purpose. That order matters, since removing
 * a repeated page can leave its heading with nothing below. isCurrentEntry works on the finished
 * list and needs all of it, because whether one entry is marked depends on whether another fits
 * better.
 */
import type { LucideIcon } from 'lucide-react'

import { resolveMenuIcon } from '@/navigation/icons/rules'
import { comparablePath, leadsSomewhere, type MenuNode } from '@/navigation/server-menu/rules'

import type { AppModule } from './appModules'

/** A line of the side menu. A divider has neither path nor icon. */
export type SidebarEntry = {
  /**
   * The node's own id, or its path when it has none.
   */
  id: string
  label: string
  path: string
  icon?: LucideIcon
  badge?: number | string
  isDivider: boolean
}

/**
 * An empty string counts as missing here and the next field is tried, hence || and not ??.
 */
const pathOf = ({ path, route, url }: MenuNode) => (path || route || url || '').trim()
/**
 * The first list that exists is taken alone and the lists are not merged: an empty `children`
 * still hides `items` and `subMenus`.
 */
const childrenOf = ({ children, items, subMenus }: MenuNode) => children ?? items ?? subMenus ?? []
const isDivider = ({ type, name }: MenuNode) => type === 'divider' || name === 'divider' || name === '---'

/** Some schools number their menus: "12. Rekap Presensi". */
const labelOf = ({ name, label, title }: MenuNode) => (name || label || title || '').trim().replace(/^\d+\.\s*/, '')

/**
 * The empty path is what keeps a divider from being marked as the current entry.
 */
const divider = (id: string, label = '---'): SidebarEntry => ({ id, label, path: '', isDivider: true })

/**
 * Expects a page, not a divider. A node without an icon of its own has one looked up by its label,
 * with the leading number already removed.
 */
function toEntry(node: MenuNode): SidebarEntry {
  const path = pathOf(node)
  const label = labelOf(node)
  return {
    id: node.id || path,
    label,
    path,
    icon: resolveMenuIcon(node.icon || label),
    badge: node.badge,
    isDivider: false,
  }
}

/** No line first or last, and of two in a row the one that names what follows. */
const withoutLooseDividers = (entries: SidebarEntry[]) =>
  entries.filter((entry, i) => {
    // Neighbours are read from the unfiltered list. In page, divider A, divider B, page the first
    // divider sees another divider next and goes, while B stays; of any longer run only the last
    // is left.
    const next = entries[i + 1]
    return !entry.isDivider || (entries.slice(0, i).some((one) => !one.isDivider) && !!next && !next.isDivider)
  })

/** The first of several entries for one page. */
function eachPageOnce(entries: SidebarEntry[]) {
  const seen = new Set<string>()
  // Dividers pass unchecked, since they share the empty path and all but the first would vanish.
  // Set.add returns the set, which is truthy, so a new page is recorded and kept in one
  // expression.
  return entries.filter(({ isDivider: isLine, path }) => {
    const page = comparablePath(path)
    return isLine || (!seen.has(page) && seen.add(page))
  })
}

/**
 * Compared with the whole path, so hiding /superadmin/infra does not hide what lies below it; its
 * subpages are listed separately. The fixed sections pass through the same check.
 */
const hiddenInConsole = [
  '/dashboard',
  '/superadmin/infra',
  '/superadmin/infra/monitoring',
  '/superadmin/infra/jobs',
  '/superadmin/intelligence',
  '/superadmin/support',
  '/management/menu-audit',
]

/**
 * The icon is a name here, which toEntry resolves just as it does for the server's nodes.
 */
type Fixed = [id: string, name: string, path: string, icon: string]

/** What the platform's staff always find, whatever the server's menu holds. */
export const consoleSections: [id: string, label: string, entries: Fixed[]][] = [
  [
    'div-sa-platform',
    'PLATFORM & TENANT',
    [
      ['sa-tenants', 'Kelola Tenant', '/tenants', 'Users'],
      ['sa-backups', 'Cadangan Sistem', '/superadmin/backups', 'Archive'],
    ],
  ],
  [
    'div-sa-presets',
    'MASTER PRESET GLOBAL',
    [
      ['sa-preset-mapel', 'Preset Mapel', '/superadmin/mapel-presets', 'BookOpen'],
      ['sa-preset-topik', 'Preset Topik', '/superadmin/topik-presets', 'Sparkles'],
      ['sa-preset-library', 'Katalog Modul', '/superadmin/library-templates', 'Library'],
      ['sa-preset-kalender', 'Preset Kalender', '/superadmin/calendar-presets', 'Calendar'],
      ['sa-preset-jurusan', 'Preset Jurusan', '/superadmin/jurusan-presets', 'Briefcase'],
      ['sa-preset-jp', 'Standar JP', '/superadmin/kurikulum-standards', 'Clock'],
      ['sa-preset-wilayah', 'Master Wilayah', '/superadmin/wilayah', 'MapPin'],
    ],
  ],
  [
    'div-sa-management',
    'MANAJEMEN & PENGATURAN',
    [
      ['sa-menus', 'Kelola Menu', '/management/menus', 'Sliders'],
      ['sa-roles', 'Hak Akses & Role', '/management/roles', 'UserCog'],
      ['sa-compliance', 'Kepatuhan Platform', '/management/platform-compliance', 'ShieldCheck'],
      ['sa-web-sekolah', 'CMS Web Sekolah', '/management/web-sekolah', 'Globe'],
      ['sa-sys-update', 'System Update', '/settings/system-update', 'RefreshCw'],
      ['sa-tamsu-tunnel', 'Tamsu Tunnel', '/settings/tamsu-tunnel', 'Wifi'],
      ['sa-tenant-backup', 'Backup Sekolah', '/settings/backup', 'Database'],
      ['sa-whatsapp', 'Pengaturan WhatsApp', '/settings/whatsapp', 'MessageSquare'],
      // For developers: who runs the platform has no use for it.
      ...(import.meta.env.DEV
        ? [['sa-components-demo', 'Components Demo', '/components-demo', 'LayoutGrid'] as Fixed]
        : []),
    ],
  ],
]

/** The platform's console: the whole menu of the server, and the fixed sections. */
export function consoleEntries(menu: MenuNode[]): SidebarEntry[] {
  const list: SidebarEntry[] = []
  function add(node: MenuNode) {
    // The length of the list grows with each push, so it gives dividers without an id distinct
    // keys.
    if (isDivider(node)) return list.push(divider(node.id || `div-${list.length}`))
    const path = comparablePath(pathOf(node))
    if (leadsSomewhere(path) && !hiddenInConsole.includes(path)) list.push(toEntry(node))
  }
  // A node with a path of its own is listed first, as a page above the heading that it then gives
  // to its children. The children are added one level deep, as `add` does not descend.
  for (const node of menu) {
    if (node.path) add(node)
    const children = childrenOf(node)
    if (!children.length) continue
    list.push(divider(`div-${node.id || node.name || list.length}`, node.name?.toUpperCase() || '---'))
    children.forEach(add)
  }
  // Added after the server's menu, so that eachPageOnce keeps the server's entry, with its label
  // and badge, where both name a page.
  for (const [id, label, entries] of consoleSections) {
    list.push(divider(id, label))
    for (const [entryId, name, path, icon] of entries) add({ id: entryId, name, path, icon })
  }
  // Duplicates go first: a section whose pages were all listed before leaves only its heading,
  // which the outer call then removes.
  return withoutLooseDividers(eachPageOnce(list))
}

/** The pages of one module, from the menu that the server grants. */
export function moduleEntries(menu: MenuNode[], module?: AppModule): SidebarEntry[] {
  // With an empty menu even the settings get none of their extra entries, which are added only
  // further down.
  if (!module || !menu.length) return []
  const isOwn = (path: string) => module.pathPrefixes.some((start) => comparablePath(path).startsWith(start))
  const holdsOwn = (node: MenuNode): boolean => isOwn(pathOf(node)) || !!node.children?.some(holdsOwn)
  const isNamed = ({ name }: MenuNode) => name?.toLowerCase() === module.name.toLowerCase()
  // Top-level groups that carry the module's name or hold one of its pages. If there are none, the
  // whole menu is walked instead.
  const groups = menu.filter((node) => isNamed(node) || holdsOwn(node))

  const found: SidebarEntry[] = []
  // Goes depth first, so a page comes before its children. Pages of other modules inside a chosen
  // group are skipped, but their children are still visited. Dividers are collected wherever they
  // stand, and the loose ones are removed at the end.
  function walk(node: MenuNode) {
    const path = pathOf(node)
    if (isDivider(node)) found.push(divider(node.id || `divider-${found.length}`))
    else if (leadsSomewhere(path) && isOwn(path)) found.push(toEntry(node))
    childrenOf(node).forEach(walk)
  }
  ;(groups.length ? groups : menu).forEach(walk)

  // The module's rules run before the duplicates are removed, because they can create some:
  // /backup and /academic/backup both become /settings/backup.
  return withoutLooseDividers(eachPageOnce(withModuleRules(module.id, found)))
}

/**
 * The addresses under which a menu may name the backups. In the settings all of them are rewritten
 * to the first.
 */
const backups = ['/settings/backup', '/academic/backup', '/backup']

/** Backups belong to the settings, and a school's public pages are kept there. */
function withModuleRules(module: string, entries: SidebarEntry[]) {
  // Dividers have an empty path and pass this filter.
  if (module === 'academic') return entries.filter(({ path }) => !comparablePath(path).includes('/backup'))
  if (module !== 'settings') return entries
  const isBackup = ({ path }: SidebarEntry) => backups.includes(comparablePath(path))
  const moved = entries.map((entry) => (isBackup(entry) ? { ...entry, path: '/settings/backup' } : entry))
  // Looks at the rewritten entries, so a menu that had only /backup counts as having
  // /settings/backup and gets no second one.
  const has = (path: string) => moved.some((entry) => comparablePath(entry.path) === path)
  const extra = [
    { id: 'menu-backup-settings', name: 'Cadangan Data', path: '/settings/backup', icon: 'Database' },
    { id: 'menu-web-sekolah', name: 'Web Sekolah Publik', path: '/management/web-sekolah', icon: 'Globe' },
  ]
  return [...moved, ...extra.filter(({ path }) => !has(path)).map(toEntry)]
}

/** The grade book has three addresses, and the menu names one of them. */
const menuAddress: Record<string, string> = { '/rapor': '/rapor/input-nilai', '/rapor/nilai': '/rapor/input-nilai' }

/** Whether the entry is where the user is: exactly, or above it when no other entry is exact. */
export function isCurrentEntry(entry: SidebarEntry, entries: SidebarEntry[], address: string, search = '') {
  // An address that the menu names itself is taken as it is; only otherwise is it translated.
  // /rapor/nilai becomes /rapor/input-nilai unless some entry has the path /rapor/nilai.
  const isNamed = entries.some(({ path }) => path === address)
  const pathname = isNamed ? address : (menuAddress[address] ?? address)
  // An entry's path may contain a query. It then fits only when `search`, with its question mark,
  // is the same to the letter.
  const isExact = ({ path }: SidebarEntry) => !!path && (path === pathname || path === pathname + search)
  if (isExact(entry)) return true
  // Neither / nor /settings is marked for a page below it. One exact entry anywhere in the list
  // rules out all entries above the address.
  const mayHold = !!entry.path && !['/', '/settings'].includes(entry.path) && !entries.some(isExact)
  // The slash keeps /kurikulum from being marked for an address that merely begins with the same
  // letters.
  return mayHold && pathname.startsWith(`${entry.path}/`)
}
