import clsx from 'clsx'
import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useStore } from 'zustand'

import { useAuthStore } from '@/core/session'
import { normalizeSidebarScope } from '@/core/workspaces'
import { useMyPengawasCbtSchedules } from '@/exams/watch/queries'
import { useMyPengujiSidang } from '@/navigation/dashboards/queries'

import { BottomNavItem } from './BottomNavItem'
import { BottomNavNotch } from './BottomNavNotch'
import type { DockItem } from './dock'
import { fallbackCategories, fallbackCurrent, fallbackEntries, fallbackHeader } from './fallbackMenu'
import { pillarIds } from './leadershipDocks'
import RoleDashboardSidebar from './RoleDashboardSidebar'
import { accountSheetStore, dashboardSwitcherStore, useMobileSidebarStore, useOnLeaving } from './state'
import { useBottomNavState } from './useBottomNavState'

const AccountSheet = lazy(() => import('./MobileAccountSheet'))
const SwitcherSheet = lazy(() => import('./RoleDashboardSwitcherSheet'))

const isMenu = ({ id, children }: DockItem) =>
  id.includes('menu') || id === 'base_divisi_more' || id === 'lensa_more' || !!children?.length

/** The entry that is raised, and opens the menu. */
function middleOf(dock: DockItem[]) {
  const menu = dock.findIndex(isMenu)
  return menu < 0 ? Math.floor(dock.length / 2) : menu
}

const accountEntries = ['saya', 'base_profil', 'profil', 'admin_profil']

/** The dock at the foot of a phone, the menu that it opens, and the sheets of the person signed in. */
export function MobileBottomNav() {
  const nav = useBottomNavState()
  const sidebar = useMobileSidebarStore()
  const { refetch: readExaminees } = useMyPengujiSidang()

  useOnLeaving(sidebar.close)
  const refresh = useEffectEvent(() => void readExaminees())
  useEffect(() => {
    if (sidebar.isOpen) refresh()
  }, [sidebar.isOpen])

  if (nav.shouldHideNav) return null
  // A parent's dashboard brings its own tabs, and the teachers' would all refuse.
  if (nav.isParent) return <Sheets />
  return (
    <>
      <Dock nav={nav} />
      <FallbackMenu nav={nav} />
      <Sheets />
    </>
  )
}

type Nav = { nav: ReturnType<typeof useBottomNavState> }

function Dock({ nav }: Nav) {
  const { activeTabsList: dock, currentTheme, activeEcosystem, currentTab, currentSubtab, isKepsek, isSiswa } = nav
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { isOpen, close, toggle } = useMobileSidebarStore()
  const middle = middleOf(dock)
  const isFull = dock.length >= 7

  function press(item: DockItem) {
    if (accountEntries.includes(item.id)) {
      close()
      return accountSheetStore.getState().open()
    }
    if (isMenu(item)) return toggle(isKepsek ? 'kepsek' : isSiswa ? 'siswa' : activeEcosystem)
    close()
    if (isKepsek && pillarIds.includes(item.id)) {
      nav.setPillar(item.id)
      if (pathname !== '/dashboard' || currentTab === 'profil') void navigate('/dashboard')
      return
    }
    void navigate(item.targetPath)
  }
  const draw = (item: DockItem, i: number) => (
    <BottomNavItem
      key={item.id}
      item={item}
      theme={currentTheme}
      isSelected={item.isActive(pathname, currentTab, currentSubtab) || (i === middle && isOpen)}
      isCenterElevated={i === middle}
      is7Tabs={isFull}
      onClick={press}
    />
  )
  return (
    <nav
      aria-label="Navigasi Bawah Seluler"
      data-ecosystem={activeEcosystem}
      className={clsx(
        'fixed inset-x-0 bottom-0 z-40 pb-[max(1rem,env(safe-area-inset-bottom))] lg:hidden print:hidden',
        currentTheme.isLayer2 ? 'on-bar' : 'text-muted',
      )}
    >
      <BottomNavNotch
        theme={currentTheme}
        ecosystem={activeEcosystem}
        notchWidth={isFull ? 82 : 100}
        notchDepth={isFull ? 22 : 24}
      />
      {/* The raised entry stands in the middle, however many there are at its sides. */}
      <div className="relative grid h-16 grid-cols-[1fr_auto_1fr] px-1 sm:h-17">
        <div className="grid min-w-0 auto-cols-fr grid-flow-col">{dock.slice(0, middle).map(draw)}</div>
        <div className={clsx('grid px-1', isFull ? 'min-w-12' : 'min-w-[18vw]')}>{draw(dock[middle]!, middle)}</div>
        <div className="grid min-w-0 auto-cols-fr grid-flow-col">
          {dock.slice(middle + 1).map((item, i) => draw(item, middle + 1 + i))}
        </div>
      </div>
    </nav>
  )
}

/** For workspaces whose screen brings no menu of its own. */
function FallbackMenu({ nav }: Nav) {
  const { activeTabsList: dock, activeEcosystem, currentTab, currentSubtab, isKepsek, isSiswa, options } = nav
  const user = useAuthStore((session) => session.user)
  const proctor = useMyPengawasCbtSchedules()
  const examiner = useMyPengujiSidang()
  const navigate = useNavigate()
  const { isOpen, close, registeredScopes } = useMobileSidebarStore()

  const scope = normalizeSidebarScope(undefined, isKepsek ? 'kepsek' : isSiswa ? 'siswa' : activeEcosystem)
  const isAlways = activeEcosystem === 'portal' && !isKepsek && !isSiswa
  if (!isAlways && registeredScopes.includes(scope)) return null

  const teaches = !options.isTuStaff && !options.isPureGerbangStaff
  const entries = fallbackEntries(dock, activeEcosystem, { ...proctor, ...examiner, isSiswa, isKepsek, teaches })
  const place = {
    jurusan: options.kaprogJurusan,
    kelas: options.waliKelasNama || user?.walikelas_kelas?.nama_kelas,
    siswa: (user?.siswa_profile?.nama_lengkap as string | undefined) || user?.full_name,
    schoolLogo: user?.tenant?.logo_url,
  }
  function choose(id: string) {
    close()
    // The principal's first page shows all divisions together.
    if (isKepsek && id === 'ringkasan') nav.setPillar(id)
    const entry = entries.find((one) => one.id === id)
    if (entry) void navigate(entry.targetPath)
  }
  return (
    <RoleDashboardSidebar
      isFallback
      isOpen={isOpen}
      onClose={close}
      scope={scope}
      {...fallbackHeader(activeEcosystem, isSiswa, place)}
      tabs={entries}
      categories={fallbackCategories(activeEcosystem, isSiswa)}
      activeTab={fallbackCurrent(activeEcosystem, currentTab, currentSubtab)}
      onSelectTab={choose}
    />
  )
}

/** Loaded when first asked for. Once there, they stay, so that they can slide out. */
function Sheets() {
  const account = useStore(accountSheetStore)
  const isSwitching = useStore(dashboardSwitcherStore, (sheet) => sheet.isOpen)
  const hasAccount = useWasTrue(account.isOpen)
  const hasSwitcher = useWasTrue(isSwitching)
  return (
    <Suspense>
      {hasAccount && <AccountSheet isOpen={account.isOpen} onClose={account.close} />}
      {hasSwitcher && <SwitcherSheet />}
    </Suspense>
  )
}

function useWasTrue(isTrue: boolean) {
  const [was, remember] = useState(isTrue)
  if (isTrue && !was) remember(true)
  return was || isTrue
}
