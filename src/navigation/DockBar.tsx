/*
 * Draws the bar at the foot of small screens: one raised entry in the middle and the others in
 * equal columns on both sides. middleOf finds the raised entry, draw renders an entry with its
 * index in the whole dock, and press decides what a tap does. Whether the menu is open lives in a
 * shared store, which the bar toggles and also reads to mark the raised entry as selected.
 */
import clsx from 'clsx'
import { useLocation, useNavigate } from 'react-router'

import { BottomNavItem } from './BottomNavItem'
import { BottomNavNotch } from './BottomNavNotch'
import type { DockItem } from './rules'
import { accountSheetStore, useMobileSidebarStore } from './state'
import type { BottomNav } from './useBottomNavState'

const isMenu = ({ id, children }: DockItem) =>
  id.includes('menu') || id === 'base_divisi_more' || id === 'lensa_more' || !!children?.length

/** The entry that is raised, and opens the menu. */
function middleOf(dock: DockItem[]) {
  const menu = dock.findIndex(isMenu)
  // Without a menu entry the middle goes by count: 5 entries give index 2, and 4 also give 2, so
  // the left side has one more. The dock must hold at least one entry, as dock[middle] is read
  // unchecked.
  return menu < 0 ? Math.floor(dock.length / 2) : menu
}

const accountEntries = ['saya', 'base_profil', 'profil', 'admin_profil']

/** The few large entries at the foot of a phone. */
export function DockBar({ nav, dock }: { nav: BottomNav; dock: DockItem[] }) {
  const { currentTheme, activeEcosystem, currentTab, currentSubtab, isKepsek, isSiswa } = nav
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
    // Asked before isPillar, so a pillar with children opens the menu. The role goes before the
    // workspace when the scope is named.
    if (isMenu(item)) return toggle(isKepsek ? 'kepsek' : isSiswa ? 'siswa' : activeEcosystem)
    close()
    if (item.isPillar) {
      nav.setPillar(item.id)
      // A missing tab counts as 'ringkasan'. With that tab, no subtab and the path /dashboard,
      // setPillar alone is enough; a tab such as 'jadwal' needs the navigation too.
      const isOverview = ['ringkasan', 'kepsek'].includes(currentTab ?? 'ringkasan') && !currentSubtab
      if (pathname !== '/dashboard' || !isOverview) void navigate('/dashboard')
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
