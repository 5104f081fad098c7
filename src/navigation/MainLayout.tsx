/*
 * Builds the frame around the routed page: top bar, side menu or drawer, page, guide, footer and
 * bottom navigation. The path, the kind of user, the screen width and TV mode together decide
 * which of these appear, and the grid's columns follow from that. The top bar offers empty
 * elements that are passed to the page through PageBar, so a page can fill the bar from below.
 * PageSlot handles loading, errors and scrolling, while useGuide keeps the state of the guide's
 * button and panel.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { lazy, Suspense, useEffect, useLayoutEffect, useMemo, useState, type Ref } from 'react'
import { Outlet, useLocation, useNavigationType, useSearchParams } from 'react-router'

import { FloatingMessenger } from '@/communication/messenger/embeds'
import { useHasThirdColumn, useIsPhoneFrame } from '@/core/breakpoints'
import { platformDomain } from '@/core/platform'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { systemConfigQuery, type SystemConfig } from '@/core/systemConfig'
import { deskFrame } from '@/dashboards/overview/rules'
import { ImpersonationBanner } from '@/shell/embeds'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { Apart } from '@/ui/form/OnDemand'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { PageBar } from '@/ui/frame/Page'
import { useInstruction, useTvMode, type InstructionData } from '@/ui/frame/pageState'
import { AwaitedDesk, SideMenu, useFoldedMenu } from '@/ui/frame/SideMenu'
import { EcosystemProvider, useEcosystem } from '@/ui/theme/EcosystemProvider'

import { AppTopbar } from './AppTopbar'
import { MobileBottomNav } from './MobileBottomNav'
import { GuideButton } from './ModuleGuide'
import { useSideMenus } from './state'
import { TeacherLocatorShortcut } from './TeacherLocatorShortcut'
import { useBottomNavState } from './useBottomNavState'
import { useModule } from './useModule'

// A phone shows neither until it is asked to.
const CommandPalette = lazy(() => import('./CommandPalette'))
/**
 * Used twice, as the column beside the page and inside the phone's drawer; both share this one
 * chunk.
 */
const InAppSidebar = lazy(() => import('./InAppSidebar'))
const OpenGuide = lazy(() => import('./OpenGuide'))

/**
 * On these paths only the platform's staff get the module menu beside the page.
 */
const homePaths = ['/dashboard', '/', '/apps', '/cooperative/dashboard']

/** The frame around every page of a signed-in user. */
export function MainLayout() {
  const { pathname } = useLocation()
  const { isTvMode, setTvMode } = useTvMode()
  // The next page has no button that ends it.
  useEffect(() => () => setTvMode(false), [pathname, setTvMode])
  const { pageEcosystem } = useBottomNavState()
  const isPhone = useIsPhoneFrame()
  // State setters serve as refs here: when the bar mounts its elements, the frame renders again
  // and hands them on. When TV mode removes the bar, they go back to null.
  const [back, setBack] = useState<Element | null>(null)
  const [title, setTitle] = useState<Element | null>(null)
  const [notes, setNotes] = useState<Element | null>(null)
  // Keeps the same object until one of the three elements changes, so that PageBar is not given a
  // new value on each render.
  const bar = useMemo(() => ({ back, title, notes }), [back, title, notes])
  const { isFolded, toggle } = useFoldedMenu()
  const [isDrawerOpen, openDrawer] = useState(false)
  const guide = useGuide()

  // Matches every path beneath it as well. An exam room goes without side menu, footer, messenger
  // and teacher locator.
  const isExamRoom = pathname.startsWith('/cbt/ruang-ujian')
  const { isPlatform, hasMenu } = useModule()
  const isBorrowed = useAuthStore(({ isImpersonating, user }) => isImpersonating || !!user?.is_impersonated)
  // A count and not a flag, so that one desk leaving does not hide another that is still mounted.
  const hasDesk = useSideMenus(({ count }) => count > 0)
  // A desk with its own side menu takes the place of this one: /academic/kelas shows the module
  // menu at a count of 0 and drops it at 1.
  const isBeside = isPlatform || (!homePaths.includes(pathname) && !hasDesk)
  // Also decides whether the top bar gets a toggle: where no menu stands beside the page,
  // onMenuClick is false. Phones are left out because they use the drawer, which depends on
  // hasMenu alone.
  const hasSidebar = !isPhone && !isTvMode && !isExamRoom && hasMenu && isBeside

  return (
    <EcosystemProvider ecosystem={pageEcosystem} className="flex min-h-dvh flex-col">
      <PageBar value={bar}>
        <SkipLink />
        <Apart>{!isPhone && <CommandPalette />}</Apart>
        {!isPlatform && !isExamRoom && <TeacherLocatorShortcut />}
        {!isTvMode && (
          <AppTopbar
            isSidebarOpen={isPhone ? isDrawerOpen : !isFolded}
            onMenuClick={isPhone ? hasMenu && (() => openDrawer(!isDrawerOpen)) : hasSidebar && toggle}
          >
            <span ref={setBack} className="contents" />
            <Title ref={setTitle} />
            <span ref={setNotes} className="-ml-2 shrink-0 empty:hidden max-xl:hidden" />
          </AppTopbar>
        )}
        <DialogShell
          isOpen={isDrawerOpen && isPhone && !isTvMode}
          placement="left"
          label="Menu modul"
          className="w-70 pt-[env(safe-area-inset-top)] sm:w-80"
          onClose={() => openDrawer(false)}
        >
          <Apart onClose={() => openDrawer(false)}>
            <InAppSidebar isMobileDrawer onClose={() => openDrawer(false)} />
          </Apart>
        </DialogShell>
        <div
          className={clsx(
            'flex grow flex-col lg:grid lg:gap-4 lg:p-4',
            isExamRoom || isTvMode
              ? 'max-lg:pb-[calc(1rem+env(safe-area-inset-bottom))]'
              : 'max-lg:pb-[calc(5.75rem+max(1rem,env(safe-area-inset-bottom)))]',
          )}
          style={{ gridTemplateColumns: columns(hasSidebar, guide.isBeside) }}
        >
          {hasSidebar && (
            <SideMenu>
              <Suspense>
                <InAppSidebar />
              </Suspense>
            </SideMenu>
          )}
          <div className="flex min-w-0 grow flex-col">
            <main id="isi" tabIndex={-1} className="grow scroll-mt-20 outline-none">
              <Suspense>{isBorrowed && <ImpersonationBanner />}</Suspense>
              <PageSlot />
              {guide.offered && <GuideButton onOpen={guide.open} />}
            </main>
            {!isExamRoom && <Footer />}
          </div>
          <Apart onClose={guide.close}>
            {guide.opened && <OpenGuide guide={guide.opened} isBeside={guide.isBeside} onClose={guide.close} />}
          </Apart>
        </div>
        <MobileBottomNav />
        <Apart>{!isTvMode && !isExamRoom && <FloatingMessenger />}</Apart>
      </PageBar>
    </EcosystemProvider>
  )
}

/** The first stop of the keyboard: past bars and menus, to the page or to the open section of a desk. */
const SkipLink = () => (
  <a
    href="#isi"
    className="fixed top-2 left-2 z-50 rounded-md bg-raised px-3 py-2 font-medium shadow-pop not-focus:sr-only"
    onClick={(event) => {
      event.preventDefault() // it would add a step to the history
      // An open desk section lies deeper than main, so it is tried first. main has a tabIndex of
      // -1, without which it could not take the focus.
      const content = document.querySelector<HTMLElement>('[data-desk-section]') ?? document.getElementById('isi')
      content?.focus()
    }}
  >
    Langsung ke isi halaman
  </a>
)

/**
 * With both side columns this gives 'auto minmax(0, 1fr) 300px', with neither just 'minmax(0,
 * 1fr)'. The minimum of 0 lets the page shrink below the width of its content, so a wide table
 * does not push the guide out.
 */
const columns = (hasSidebar: boolean, hasGuide: boolean) =>
  [hasSidebar && 'auto', 'minmax(0, 1fr)', hasGuide && '300px'].filter(Boolean).join(' ')

/** Where one is: the workspace, as far as there is room, and what the page calls itself. */
function Title({ ref }: { ref: Ref<HTMLHeadingElement> }) {
  const workspace = useEcosystem().label
  // Parents see their role in place of the workspace's name.
  const label = useAuthStore(({ user }) => (user?.role.name === 'ORANG_TUA' ? 'Orang Tua' : workspace))
  return (
    // On desks the workspace's name goes to a second line, which is not seen, when the title needs the first.
    <div className="flex min-w-0 px-2 max-lg:grow max-lg:flex-col-reverse lg:h-6 lg:min-w-min lg:shrink-99999 lg:flex-row-reverse lg:flex-wrap lg:items-baseline lg:justify-end lg:gap-x-2 lg:overflow-hidden lg:pr-0">
      {/* oxlint-disable-next-line jsx-a11y/heading-has-content -- the page writes its title into it */}
      <h1
        ref={ref}
        className="peer max-w-full truncate text-lg/[1.2] font-semibold empty:hidden max-lg:has-data-long:whitespace-normal lg:text-lg/6"
      />
      <p className="shrink-0 truncate text-2xs/[1.1] font-medium tracking-wide uppercase peer-empty:text-lg peer-empty:font-semibold peer-empty:tracking-normal peer-empty:normal-case max-lg:peer-has-data-long:hidden lg:text-base/6 lg:font-normal lg:tracking-normal lg:text-muted lg:normal-case lg:peer-empty:text-ink lg:peer-not-empty:after:ml-2 lg:peer-not-empty:after:content-['/']">
        {label}
      </p>
    </div>
  )
}

const waiting = <LoadingIndicator size="lg" className="min-h-100" />

/**
 * Stands in while the dashboard's code loads. It works out from the user and the tab which frame
 * the desk will have, so the layout need not jump when the desk arrives; without a user it assumes
 * no menu.
 */
function AwaitedHome({ tab }: { tab: string | null }) {
  const { user, isAdmin } = useRoleFlags()
  return <AwaitedDesk {...(user ? deskFrame(user, isAdmin, tab) : { hasMenu: false })}>{waiting}</AwaitedDesk>
}

/** Every path begins afresh, also where one screen serves two of them. */
function PageSlot() {
  const { pathname } = useLocation()
  const [query] = useSearchParams()
  // Only these three parts count as a new place: /dashboard?tab=jadwal&x=1 gives
  // '/dashboard,jadwal,', so a change of x does not scroll the page.
  const place = [pathname, query.get('tab'), query.get('subtab')].join()
  // The first load of the app counts as POP too, so it is not scrolled either.
  const isReturning = useNavigationType() === 'POP'
  // A layout effect runs before the browser paints, so the new page is not seen at the old scroll
  // position first.
  useLayoutEffect(() => {
    // The browser itself finds the place again on the way back.
    if (!isReturning) scrollTo(0, 0)
  }, [place, isReturning])
  // The key mounts the page anew for each path, which drops its local state; a change of tab or
  // subtab keeps it mounted.
  return (
    <InfraErrorBoundary place={pathname} fallbackTitle="Halaman gagal ditampilkan">
      <Suspense key={pathname} fallback={pathname === '/dashboard' ? <AwaitedHome tab={query.get('tab')} /> : waiting}>
        <Outlet />
      </Suspense>
    </InfraErrorBoundary>
  )
}

/** The guide of the page on screen. One that was opened closes when another page brings its own. */
function useGuide() {
  const offered = useInstruction((state) => state.instructionData)
  const [chosen, choose] = useState<InstructionData | null>(null)
  // Compared by identity while rendering. As soon as a page offers another object, or none, the
  // opened guide counts as closed, with no effect needed to reset it.
  const opened = chosen === offered ? chosen : null
  // While the guide is open, offered is false, which hides its button. useHasThirdColumn stands
  // before the && so that the hook is called on each render.
  return {
    offered: !opened && offered,
    opened,
    isBeside: useHasThirdColumn() && !!opened,
    open: () => choose(offered),
    close: () => choose(null),
  }
}

function Footer() {
  // Until the configuration has been read, a skeleton holds the line's place, so the platform's
  // domain does not flash up first.
  const { data, isSuccess } = useQuery(systemConfigQuery())
  return (
    <footer className="flex justify-center px-gutter pt-6 pb-2 text-center text-2xs text-faint uppercase print:hidden">
      {isSuccess ? footerText(data) : <Skeleton className="h-3 w-40" />}
    </footer>
  )
}

/**
 * Missing and empty parts are dropped before joining: a name alone appears without the dash, and
 * with neither, or a null config, the platform's domain is shown.
 */
const footerText = (config: SystemConfig | null) =>
  [config?.app_name, config?.footer_text].filter(Boolean).join(' — ') || platformDomain
