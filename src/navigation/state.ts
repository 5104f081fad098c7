import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { create, createStore } from 'zustand'
import { persist } from 'zustand/middleware'

import { isScopeActiveForTab, normalizeSidebarScope } from '@/core/workspaces'

type Sheet = { isOpen: boolean; open: () => void; close: () => void }

const createSheet = () =>
  createStore<Sheet>()((set) => ({
    isOpen: false,
    open: () => set({ isOpen: true }),
    close: () => set({ isOpen: false }),
  }))

/** The signed-in person's own sheet: profile, notifications, theme, the way out. */
export const accountSheetStore = createSheet()

/** The sheet in which one changes to another division's dashboard. */
export const dashboardSwitcherStore = createSheet()

/** Tells where a teacher is. */
export const teacherLocatorStore = createSheet()

/** Jumps to a page by its name. */
export const commandPaletteStore = createSheet()

type MobileSidebar = {
  isOpen: boolean
  /** The workspace whose drawer was asked for. */
  activeScope: string
  /** Workspaces with a drawer of their own on screen; once for each time that one stands there. */
  registeredScopes: string[]
  open: (scope?: string) => void
  close: () => void
  toggle: (scope?: string) => void
  registerScope: (scope: string) => void
  unregisterScope: (scope: string) => void
}

/** Which workspace's phone drawer is open. */
export const useMobileSidebarStore = create<MobileSidebar>()((set, get) => ({
  isOpen: false,
  activeScope: '',
  registeredScopes: [],
  open: (activeScope = '') => set({ isOpen: true, activeScope }),
  close: () => set({ isOpen: false }),
  toggle: (scope) => (get().isOpen ? get().close() : get().open(scope)),
  registerScope: (scope) => set(({ registeredScopes }) => ({ registeredScopes: [...registeredScopes, scope] })),
  unregisterScope: (scope) =>
    set(({ registeredScopes: all }) => ({ registeredScopes: all.filter((_, place) => place !== all.indexOf(scope)) })),
}))

/** A workspace screen's hold on its own phone drawer. Takes its scope, or whether to open at once. */
export function useMobileSidebarScope(scopeOrAutoOpen: string | boolean = '') {
  const { isOpen, activeScope, open, close, toggle, registerScope, unregisterScope } = useMobileSidebarStore()
  const scope = typeof scopeOrAutoOpen === 'string' ? normalizeSidebarScope(undefined, scopeOrAutoOpen) : ''
  const isScopeActive = useIsScopeOnScreen(scope)

  useEffect(() => {
    if (!scope) return
    registerScope(scope)
    return () => {
      unregisterScope(scope)
      close()
    }
  }, [scope, registerScope, unregisterScope, close])

  const opensItself = scopeOrAutoOpen === true && isScopeActive
  useEffect(() => {
    if (opensItself) open(scope)
  }, [opensItself, open, scope])

  const isMobileSidebarOpen = isOpen && isScopeActive && (!activeScope || !scope || activeScope === scope)
  const openOwn = () => open(scope)
  const toggleOwn = () => toggle(scope)
  return {
    isMobileSidebarOpen,
    isOpen: isMobileSidebarOpen,
    isScopeActive,
    activeScope,
    setIsMobileSidebarOpen: (isWanted: boolean) => (isWanted ? openOwn() : close()),
    openMobileSidebar: openOwn,
    open: openOwn,
    closeMobileSidebar: close,
    close,
    toggleMobileSidebar: toggleOwn,
    toggle: toggleOwn,
  }
}

/** On /dashboard each workspace has tabs of its own; elsewhere whoever is mounted may show its drawer. */
export function useIsScopeOnScreen(scope: string) {
  const { pathname } = useLocation()
  const tab = useSearchParams()[0].get('tab') ?? 'ringkasan'
  return !scope || !/^\/dashboard\/?$/.test(pathname) || isScopeActiveForTab(scope, tab)
}

/** Runs when another page or tab is opened, not when this one appears. */
export function useOnLeaving(leave: () => void) {
  const { pathname, search } = useLocation()
  // The dashboard names its first tab in the address only once it knows who is there.
  const address = pathname + (search || '?tab=ringkasan')
  const seen = useRef(address)
  const run = useEffectEvent(leave)
  useEffect(() => {
    if (seen.current === address) return
    seen.current = address
    run()
  }, [address])
}

type StandIns = { count: number; add: () => void; remove: () => void }

const countStandIns = () =>
  create<StandIns>()((set) => ({
    count: 0,
    add: () => set(({ count }) => ({ count: count + 1 })),
    remove: () => set(({ count }) => ({ count: count - 1 })),
  }))

/** Screens that bring a bar of their own for phones. */
export const useTopbars = countStandIns()

/** Desks, which bring a menu of their own for wide screens. */
export const useSideMenus = countStandIns()

/** While the caller is there, the frame leaves its own out. */
export function useStandIn(store: typeof useTopbars) {
  const { add, remove } = store.getState()
  useLayoutEffect(() => {
    add()
    return remove
  }, [add, remove])
}

type Pillar = { pillar: string; setPillar: (pillar: string) => void }

/** The division that the principal looks at: 'ringkasan', 'kbm', 'kesiswaan', 'bk', 'sarpras', 'hubin' or 'tu'. */
export const usePillarStore = create<Pillar>()((set) => ({
  pillar: 'ringkasan',
  setPillar: (pillar) => set({ pillar }),
}))

type Place = { activeHub: string; activeWorkspaceId: string }

/** Where a path belongs. The first test that fits decides; without a workspace the one before stays. */
const places: [test: RegExp, hub: string, workspace?: string][] = [
  [/^\/bpbk/, 'BPBK', 'BPBK_WORKSPACE'],
  [/^\/kurikulum/, 'KURIKULUM', 'KURIKULUM_WORKSPACE'],
  [/^\/kesiswaan/, 'KESISWAAN', 'KESISWAAN_WORKSPACE'],
  [/^\/(academic|data-master|master)/, 'AKADEMIK', 'AKADEMIK_WORKSPACE'],
  [/^\/attendance/, 'ABSENSI'],
  [/^\/sarpras|asset/, 'SARPRAS', 'SARPRAS_WORKSPACE'],
  [/^\/(hubin|pkl)|mitra/, 'HUBIN', 'HUBIN_WORKSPACE'],
  [/^\/cooperative|koperasi|kantin/, 'KOPERASI', 'KOPERASI_WORKSPACE'],
  [/^\/correspondence|persuratan|surat/, 'PERSURATAN', 'TU_PERSURATAN_WORKSPACE'],
  [/^\/rapor/, 'RAPOR', 'WALIKELAS_WORKSPACE'],
]

type NavState = Place & {
  setActiveHub: (hub: string) => void
  setActiveWorkspaceId: (id: string) => void
  detectHubFromPath: (path: string) => void
}

/** The division in which somebody was working last. */
export const useNavStore = create<NavState>()(
  persist(
    (set) => ({
      activeHub: 'AKADEMIK',
      activeWorkspaceId: 'WALIKELAS_WORKSPACE',
      setActiveHub: (activeHub) => set({ activeHub }),
      setActiveWorkspaceId: (activeWorkspaceId) => set({ activeWorkspaceId }),
      detectHubFromPath(path) {
        const found = places.find(([test]) => test.test(path.toLowerCase()))
        if (!found) return
        const [, activeHub, activeWorkspaceId] = found
        set(activeWorkspaceId ? { activeHub, activeWorkspaceId } : { activeHub })
      },
    }),
    {
      name: 'kelvora-nav-storage',
      partialize: ({ activeHub, activeWorkspaceId }): Place => ({ activeHub, activeWorkspaceId }),
    },
  ),
)
