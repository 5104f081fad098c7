import {
  Activity,
  Boxes,
  CalendarDays,
  ChartColumn,
  ClipboardCheck,
  ClipboardList,
  FolderOpen,
  HeartHandshake,
  LifeBuoy,
  ListChecks,
  NotebookPen,
  ScanLine,
  ShieldAlert,
  Star,
  UserCheck,
  Users,
  type LucideIcon,
} from 'lucide-react'

import { groupBy } from '@/core/groups'
import type { SessionUser } from '@/core/session'
import { resolveMenuIcon } from '@/navigation/icons/rules'
import { type Hue, tiles } from '@/navigation/rules'
import {
  comparablePath,
  filterWorkspaceMenuItems,
  flattenWorkspaceMenu,
  type FlatMenuItem,
  type NavMenuGroup,
} from '@/navigation/server-menu/rules'
import { getAvailableWorkspaces, workspaceDefinitions } from '@/navigation/workspaces/rules'

export type QuickLink = {
  id: string
  title: string
  icon: LucideIcon
  /** Of the icon and its pale square. */
  color: string
  badgeText?: string
  path?: string
  onClick?: () => void
  /** The part of the division's menu that it stands in. */
  group?: string
}

type QuickLinkSetup = {
  /** Lessons of today in which somebody was not counted. */
  recapCount: number
  /** Works on discipline: the student office, counsellors, duty teachers. */
  isDisciplineDesk: boolean
  isGatePost: boolean
  /** Sends students of its department on to the duty desk. */
  isDepartmentPost: boolean
  /** May not note violations, unless something else allows it. */
  isRestricted: boolean
  isExempt: boolean
  onJournal: () => void
}

/** What teachers use every day, and what discipline and the gate need besides. */
export function everydayLinks(setup: QuickLinkSetup): QuickLink[] {
  const link = (
    id: string,
    title: string,
    icon: LucideIcon,
    hue: Hue,
    to: string | (() => void),
    badgeText?: string,
  ) => ({
    id: `b2-${id}`,
    title,
    icon,
    color: tiles[hue],
    ...(typeof to === 'string' ? { path: to } : { onClick: to }),
    ...(badgeText && { badgeText }),
  })
  const { recapCount, isDisciplineDesk, isGatePost, isDepartmentPost, isRestricted, isExempt, onJournal } = setup
  return [
    link('ops-presensi', 'Operasional Presensi', ScanLine, 'blue', '/attendance/ops', 'Gerbang & Ops'),
    link('absensi-kbm', 'Absensi Kelas', Activity, 'emerald', '/attendance/ops?tab=sesi', 'Live'),
    link(
      'rekap-absensi',
      'Rekap Absensi',
      ChartColumn,
      'indigo',
      '/attendance/rekap',
      recapCount > 0 ? String(recapCount) : undefined,
    ),
    link('input-nilai', 'Input Nilai', Star, 'amber', '/rapor/nilai'),
    link('jurnal-kbm', 'Jurnal KBM', NotebookPen, 'teal', onJournal),
    link('perangkat-ajar', 'Perangkat Ajar', FolderOpen, 'purple', '/kurikulum/perangkat'),
    link('kalender', 'Kalender Akademik', CalendarDays, 'sky', '/kurikulum/kalender'),
    link('absen-guru', 'Presensi Guru', UserCheck, 'emerald', '/attendance/my-attendance'),
    // What counsellors share with all teachers.
    link('kasus-siswa', 'Kasus Siswa', ClipboardList, 'rose', '/bpbk/cases'),
    link('konseling', 'Layanan Konseling', HeartHandshake, 'purple', '/bpbk/konseling'),
    link('pinjam-alat', 'Peminjaman Sarpras', Boxes, 'teal', '/sarpras/loans'),
    link('bantuan', 'Bantuan', LifeBuoy, 'slate', '/support'),
    ...(!isRestricted || isExempt || isDisciplineDesk
      ? [link('catat-pelanggaran', 'Input Pelanggaran', ShieldAlert, 'rose', '/kesiswaan/pelanggaran')]
      : []),
    ...(isDisciplineDesk
      ? [link('tindak-masal', 'Tindak Masal', ListChecks, 'rose', '/attendance/ops?tab=manual')]
      : []),
    ...(isDepartmentPost
      ? [
          // Who keeps the discipline works at the main desk.
          link(
            'piket-jurusan',
            isDisciplineDesk ? 'Meja Piket' : 'Piket Jurusan',
            ClipboardCheck,
            'emerald',
            '/kesiswaan/piket',
          ),
        ]
      : []),
    ...(isGatePost || isDisciplineDesk
      ? [link('pos-satpam', 'Pos Satpam Gerbang', Users, 'slate', '/kesiswaan/pos-keamanan')]
      : []),
  ]
}

const weights: [weight: number, paths: string[], titles: string[]][] = [
  [10, ['/attendance/monitoring'], ['live kbm']],
  [15, ['/attendance/rekap'], ['rekap absensi']],
  [20, ['/rapor/nilai'], ['input nilai']],
  [25, ['/bpbk/cases', '/kesiswaan/pelanggaran'], ['monitoring kasus']],
  [30, ['/rapor/cetak'], ['cetak e-rapor']],
  [35, ['/kesiswaan/risikolog'], ['risikolog']],
  [40, ['/kesiswaan/jadwal-kegiatan', '/kesiswaan/pembina-upacara'], ['jadwal kegiatan', 'pembina upacara']],
  [45, ['/bpbk/asesmen'], ['asesmen']],
  [50, ['/bpbk/rujukan'], ['rujukan']],
  [60, ['/sarpras/loans'], ['peminjaman']],
  [70, ['/cooperative'], ['koperasi']],
  [80, ['/hubin'], ['pkl']],
]

/** What is watched live comes first, the industry last. */
export function getQuickLinkWeight({ path = '', title = '' }: { path?: string; title?: string }) {
  const [place, name] = [path.toLowerCase(), title.toLowerCase()]
  const fits = ([, paths, titles]: (typeof weights)[number]) =>
    paths.some((part) => place.includes(part)) || titles.some((word) => name.includes(word))
  return weights.find(fits)?.[0] ?? 99
}

/** Homeroom teachers find their own class behind what others see of the whole school. */
const forHomeroom: [start: string, title: string, path: string][] = [
  ['/attendance/ops', 'Belum Hadir', '/attendance/ops?tab=manual'],
  ['/kesiswaan/pelanggaran', 'Pelanggaran Rombel', '/kesiswaan/pelanggaran?context=walikelas'],
  ['/academic/siswa', 'Siswa Kelas Saya', '/academic/siswa?context=walikelas'],
]

const palette: Hue[] = ['blue', 'emerald', 'amber', 'purple', 'teal', 'rose', 'indigo', 'cyan']

/** The pages of the division in which somebody works, as the server's menu grants them. */
export function workspaceLinks(menu: NavMenuGroup[], user: SessionUser | null, workspaceId?: string): QuickLink[] {
  if (!menu.length || !workspaceId) return []
  const isHomeroom = workspaceId === 'WALIKELAS_WORKSPACE'
  const pages = filterWorkspaceMenuItems(flattenWorkspaceMenu(menu), user, workspaceId).primaryItems.toSorted(
    (a, b) => getQuickLinkWeight(a) - getQuickLinkWeight(b),
  )
  const isOps = ({ path }: FlatMenuItem) => comparablePath(path).startsWith('/attendance/ops')
  const [, title, path] = forHomeroom[0]!
  const absent = { id: 'sec-wk-belum-hadir', title, path, icon: 'UserCheck', categoryLabel: 'Wali Kelas' }
  const items = isHomeroom && !pages.some(isOps) ? [absent, ...pages] : pages
  const workspace = workspaceDefinitions.find(({ id }) => id === workspaceId)
  return items.map((item, i) => {
    const own = isHomeroom ? forHomeroom.find(([start]) => comparablePath(item.path).startsWith(start)) : undefined
    return {
      id: `b3-sec-${item.id || i}`,
      title: own?.[1] ?? item.title,
      path: own?.[2] ?? item.path,
      icon: resolveMenuIcon(item.icon || item.title),
      color: tiles[palette[(i + 2) % palette.length]!],
      // Pages picked one by one are too few for a heading each.
      group: workspace?.targetGroupKeywords ? item.categoryLabel : workspace?.label,
    }
  })
}

const pageOf = (path = '') => comparablePath(path).split('?')[0]

/** What the menu grants besides: the parts that belong to somebody's other posts, then the pages of no post. */
export function furtherLinks(menu: NavMenuGroup[], user: SessionUser | null, tiled: QuickLink[]) {
  const pages = flattenWorkspaceMenu(menu).filter(({ path }) => pageOf(path) !== '/dashboard')
  const ofPosts = getAvailableWorkspaces(user).flatMap(({ id }) => {
    const { primaryItems } = filterWorkspaceMenuItems(pages, user, id)
    return primaryItems.length < pages.length ? primaryItems : []
  })
  const isTiled = ({ path, title }: FlatMenuItem) =>
    tiled.some((tile) => pageOf(tile.path) === pageOf(path) || tile.title === title)
  const links = pages
    .filter((page) => !isTiled(page))
    .map((page): QuickLink => ({
      id: `menu-${page.path}`,
      title: page.title,
      path: page.path,
      icon: resolveMenuIcon(page.icon || page.title),
      color: tiles.slate,
      group: ofPosts.includes(page) ? page.categoryLabel : undefined,
    }))
  const others = 'Menu Anda'
  return [...groupBy(links, ({ group }) => group || others)].toSorted(
    ([a], [b]) => Number(a === others) - Number(b === others),
  )
}

/** A post's own part of the menu leads, before what everybody does every day, and the parts that it works with. */
export function groupLinks(everyday: QuickLink[], division: QuickLink[], workspaceId?: string) {
  const words = workspaceDefinitions.find(({ id }) => id === workspaceId)?.targetGroupKeywords ?? []
  const place = (group: string) => words.findIndex((word) => group.toLowerCase().includes(word))
  const isKnown = (link: QuickLink) => everyday.some(({ path, title }) => link.path === path || link.title === title)
  const parts = groupBy(
    division.filter((link) => !isKnown(link)),
    ({ group = '' }) => group,
  )
  const [own, ...others] = [...parts].toSorted(([a], [b]) => place(a) - place(b))
  return [...(own ? [own] : []), ['Sehari-hari', everyday] as const, ...others]
}
