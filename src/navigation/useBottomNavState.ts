import { Layers, Megaphone } from 'lucide-react'
import { useLocation, useSearchParams } from 'react-router'

import { isPlatformSuperAdmin, userHasCapability, type Capability } from '@/core/auth'
import { useOpens } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { resolveEcosystem, type EcosystemId } from '@/core/workspaces'
import { useDashboardSwitcherOptions } from '@/navigation/dashboards/queries'
import type { RoleDashboardOption } from '@/navigation/dashboards/rules'
import { resolveHomeDashboard } from '@/navigation/home/rules'
import { useTvMode } from '@/ui/frame/pageState'
import { getEcosystemTheme } from '@/ui/theme/ecosystem'

import { tiles, address, child, type DockChild } from './rules'
import { usePillarStore } from './state'

type Viewer = {
  isPlatform: boolean
  isSiswa: boolean
  isKepsek: boolean
  isAdminRole: boolean
  isPureGerbangStaff: boolean
  isPiketGuru: boolean
  /** Whether one of the user's dashboards belongs to the workspace. */
  hasDashboard: (ecosystem: string) => boolean
  /** The `tab` of the first page after signing in. */
  homeTab: string
  isExternalMember: boolean
}

/** Desks that also work on the pages of a division other than their own. */
const guests: Partial<Record<EcosystemId, EcosystemId[]>> = { hubin: ['bkk', 'kaprog', 'pembimbing_pkl'] }

/** Where the dock of duty teachers leads. They stand at the gate, too. */
const dutyPages = /^\/attendance\/(gate|terlambat|dispensasi|jurnal-piket|buku-tamu)/

/** Whose dock stands below a page: that of the page's workspace for those who work there, else the viewer's own. */
export function dockWorkspace(path: string, query: URLSearchParams, viewer: Viewer): EcosystemId {
  const { isPlatform, isSiswa, isKepsek, isAdminRole, isPureGerbangStaff, isPiketGuru, hasDashboard } = viewer
  const tab = query.get('tab')
  const onPage = resolveEcosystem(path, query)
  if (isPlatform) return 'admin'
  if (viewer.isExternalMember) return 'koperasi'
  if (isSiswa) return onPage === 'koperasi' ? 'koperasi' : 'siswa'
  // A principal has it without being offered it.
  const isOwnDesk = onPage === 'pembimbing_pkl' || hasDashboard(onPage)
  // An acting principal has kept the desks of other posts.
  if (isKepsek && !isAdminRole) return path === '/dashboard' && isOwnDesk ? onPage : 'kepsek'
  if (tab === 'koperasi-saya' || onPage === 'koperasi') return 'koperasi'
  if (isPiketGuru && dutyPages.test(path)) return 'piket'
  const isDivision = onPage !== 'portal' && onPage !== 'admin'
  const atHome = isDivision && (isOwnDesk ? onPage : guests[onPage]?.find(hasDashboard))
  if (atHome) return atHome
  if (isPureGerbangStaff) return 'satpam'
  if (isAdminRole) return 'admin'
  // The office's people have the staff's own area beside their desk, and from there whatever else they do.
  const isOwnArea = path === '/dashboard' && tab
  return viewer.homeTab === 'kepegawaian' && hasDashboard('tu') && !isOwnArea ? 'tu' : 'portal'
}

const toChild = ({ id, label, shortLabel, icon, targetPath, color, roleEcosystem, badge }: RoleDashboardOption) => {
  const entry: DockChild = { id, label, shortLabel, icon, targetPath, color: tiles[color], roleEcosystem }
  return badge ? { ...entry, badge } : entry
}

type Duties = { isFasilitatorP5: boolean; isKurikulum: boolean; isAdminRole: boolean }

/** Tabs of the workspace that belong to no dashboard. Phones have no tabs. */
const otherTabs = ({ isFasilitatorP5, isKurikulum, isAdminRole }: Duties, can: (code: Capability) => boolean) => [
  ...(isFasilitatorP5 ? [child('p5_projek', 'Dashboard P5', 'indigo', Layers, address('p5_projek'))] : []),
  ...(isAdminRole || (isKurikulum && can('curriculum.manage'))
    ? [child('sosialisasi_view', 'Kelola Sosialisasi', 'violet', Megaphone, address('sosialisasi_view'))]
    : []),
]

/** Whose dock a phone shows for the page and the person at hand, and what its entries depend on. */
export function useBottomNavState() {
  const { pathname } = useLocation()
  const [query] = useSearchParams()
  const user = useAuthStore((session) => session.user)
  const { isTvMode } = useTvMode()
  const { pillar, setPillar } = usePillarStore()
  const options = useDashboardSwitcherOptions()
  const opens = useOpens()
  const { isSiswa, isPureGerbangStaff, userDashboards } = options

  const role = user?.role.name
  const isPlatform = isPlatformSuperAdmin(role, user?.tenant_id) || !!role?.startsWith('PLATFORM_')
  const isExternalMember = role === 'ANGGOTA_KOPERASI_EXTERNAL'
  const homeTab = resolveHomeDashboard(user).tab
  // Examiners wear the colours of the interns' supervisors, and have no such desk.
  const hasDashboard = (id: string) => options.hasDashboard(id === 'pembimbing_pkl' ? 'pkl' : id)
  const viewer = { ...options, hasDashboard, isPlatform, isExternalMember, homeTab }
  const activeEcosystem = dockWorkspace(pathname, query, viewer)

  const subtab = query.get('subtab')
  const tab = query.get('tab')
  // The gate staff's own first page is the terminal, and the cooperative's desk has an address of its own.
  const isTerminal = activeEcosystem === 'satpam' && isPureGerbangStaff && (!tab || tab === 'ringkasan')
  const currentTab = isTerminal ? 'satpam' : pathname === '/cooperative/dashboard' ? 'koperasi' : tab

  const can = (code: Capability) => userHasCapability(user, code)
  const dashboards = [...userDashboards.map(toChild), ...otherTabs(options, can)]
  // Pages without a workspace of their own belong to the one that the user is at home in.
  const onPage = resolveEcosystem(pathname, query)
  return {
    // A student's tab of clubs has the name of the coaches' desk.
    pageEcosystem:
      onPage === 'portal' || onPage === 'admin' || (isSiswa && onPage === 'ekskul') ? activeEcosystem : onPage,
    currentTheme: getEcosystemTheme(activeEcosystem),
    activeEcosystem,
    currentTab,
    currentSubtab: subtab,
    dashboards,
    isKepsek: activeEcosystem === 'kepsek',
    isSiswa,
    isPlatform,
    isExternalMember,
    isParent: role === 'ORANG_TUA',
    pillar,
    setPillar,
    can,
    opens,
    shouldHideNav: isTvMode || pathname.startsWith('/cbt/ruang-ujian'),
    options,
  }
}

export type BottomNav = ReturnType<typeof useBottomNavState>
