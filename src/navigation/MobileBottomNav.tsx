import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useStore } from 'zustand'

import { useMyPengujiSidang } from '@/navigation/dashboards/queries'
import { Apart } from '@/ui/form/OnDemand'

import { DockBar } from './DockBar'
import { personalDock } from './personalDocks'
import { accountSheetStore, dashboardSwitcherStore, useMobileSidebarStore, useOnLeaving } from './state'
import { useBottomNavState } from './useBottomNavState'

const MenuDrawer = lazy(() => import('./MenuDrawer'))
const WorkspaceDock = lazy(() => import('./WorkspaceDock'))
const AccountSheet = lazy(() => import('./MobileAccountSheet'))
const SwitcherSheet = lazy(() => import('./RoleDashboardSwitcherSheet'))

/** The dock at the foot of a phone, the menu that it opens, and the sheets of the person signed in. */
export function MobileBottomNav() {
  const nav = useBottomNavState()
  const sidebar = useMobileSidebarStore()
  const { refetch: readExaminees, effectiveGuruId: examiner } = useMyPengujiSidang()
  const hasMenu = useWasTrue(sidebar.isOpen)

  useOnLeaving(sidebar.close)
  const refresh = useEffectEvent(() => void (examiner && readExaminees()))
  useEffect(() => {
    if (sidebar.isOpen) refresh()
  }, [sidebar.isOpen])

  if (nav.shouldHideNav) return null
  // A parent's dashboard brings its own tabs, and the teachers' would all refuse.
  if (nav.isParent) return <Sheets />
  const isPersonal = nav.activeEcosystem === 'siswa' || nav.activeEcosystem === 'portal'
  const own = isPersonal && personalDock(nav)
  return (
    <>
      {own ? (
        <DockBar nav={nav} dock={own} />
      ) : (
        <Suspense>
          <WorkspaceDock nav={nav} />
        </Suspense>
      )}
      <Apart onClose={sidebar.isOpen ? sidebar.close : undefined}>{hasMenu && <MenuDrawer nav={nav} />}</Apart>
      <Sheets />
    </>
  )
}

/** Loaded when first asked for. Once there, they stay, so that they can slide out. */
function Sheets() {
  const account = useStore(accountSheetStore)
  const switcher = useStore(dashboardSwitcherStore)
  const hasAccount = useWasTrue(account.isOpen)
  const hasSwitcher = useWasTrue(switcher.isOpen)
  return (
    <>
      <Apart onClose={account.isOpen ? account.close : undefined}>
        {hasAccount && <AccountSheet isOpen={account.isOpen} onClose={account.close} />}
      </Apart>
      <Apart onClose={switcher.isOpen ? switcher.close : undefined}>{hasSwitcher && <SwitcherSheet />}</Apart>
    </>
  )
}

function useWasTrue(isTrue: boolean) {
  const [was, remember] = useState(isTrue)
  if (isTrue && !was) remember(true)
  return was || isTrue
}
