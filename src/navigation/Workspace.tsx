/*
 * Lays out what surrounds the routed screen for a signed-in user: a sticky header, a side menu on
 * large screens, the screen itself and the dock. The address decides the ecosystem label in the
 * header. The heading goes through state: the header's h1 holds an empty span, whose element is
 * handed to Heading, and Heading wraps both the header and the outlet. Suspense stands inside the
 * frame, so a screen that is still loading puts the spinner in the main area while header and
 * menus stay in place.
 */
import { GraduationCap, LogOut, Moon, Sun } from 'lucide-react'
import { Suspense, useState } from 'react'
import { NavLink, Outlet, useLocation } from 'react-router'

import { useAuthStore } from '@/core/session'
import { getEcosystemLabel, resolveEcosystem } from '@/navigation/ecosystem/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Spinner } from '@/ui/feedback/Feedback'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { Heading } from '@/ui/frame/Page'
import { EcosystemProvider } from '@/ui/theme/EcosystemProvider'
import { useTheme } from '@/ui/theme/ThemeProvider'

import { Dock } from './Dock'
import { menu } from './menu'

/** The frame around every screen of a signed-in user. */
export function Workspace() {
  // Both parts of the address are needed: dashboards such as /dashboard?tab=hubin share one path
  // and differ in the query alone.
  const { pathname, search } = useLocation()
  const ecosystem = resolveEcosystem(pathname, new URLSearchParams(search))
  // State rather than a ref object, because the element has to cause a render. On the first render
  // it is null; React then calls setHeading with the mounted span, and Heading gets the element in
  // the next render.
  const [heading, setHeading] = useState<Element | null>(null)
  return (
    <EcosystemProvider>
      <Heading value={heading}>
        <header className="sticky top-0 z-30 flex h-12 items-center gap-3 px-gutter max-lg:bg-bar max-lg:on-bar lg:h-14 lg:border-b lg:bg-surface lg:px-4">
          <span className="absolute inset-x-0 top-0 h-0.75 bg-work max-lg:hidden" />
          <School />
          <div className="min-w-0 grow items-baseline gap-1.5 lg:flex">
            <p className="text-2xs/3 font-medium tracking-wide uppercase lg:text-base lg:font-normal lg:tracking-normal lg:text-muted lg:normal-case lg:after:ml-1.5 lg:after:content-['/']">
              {getEcosystemLabel(ecosystem)}
            </p>
            <h1 className="truncate text-lg/5 font-semibold">
              <span ref={setHeading} />
            </h1>
          </div>
          <Account />
        </header>
        <div className="gap-4 max-lg:pb-24 lg:flex lg:p-4">
          <SideMenu />
          <main className="min-w-0 grow">
            <InfraErrorBoundary place={pathname} fallbackTitle="Halaman gagal ditampilkan">
              <Suspense fallback={<Spinner />}>
                <Outlet />
              </Suspense>
            </InfraErrorBoundary>
          </main>
        </div>
        <Dock />
      </Heading>
    </EcosystemProvider>
  )
}

/**
 * Shown from the lg breakpoint up. A user without a tenant, or a tenant without a name, gets the
 * fixed name instead.
 */
const School = () => (
  <div className="flex items-center gap-2.5 border-r pr-3 text-sm font-semibold max-lg:hidden">
    <GraduationCap className="size-7 text-work-ink" aria-hidden />
    {useAuthStore(({ user }) => user?.tenant?.name ?? 'Kelvora')}
  </div>
)

function Account() {
  const { user, logout } = useAuthStore()
  const { theme, toggle } = useTheme()
  // Any theme other than this one counts as light, so the button then shows the moon and offers
  // the dark theme.
  const isDark = theme === 'dark-default'
  return (
    <div className="flex items-center gap-1 max-lg:-mr-3 max-lg:*:text-inherit">
      <IconButton label={isDark ? 'Tema terang' : 'Tema gelap'} icon={isDark ? Sun : Moon} onClick={toggle} />
      <div className="mx-2 flex items-center gap-2 max-lg:hidden">
        <span className="grid size-8 place-items-center rounded-full bg-work-soft text-sm font-semibold text-work-ink">
          {user?.full_name?.[0]}
        </span>
        <div className="max-w-56">
          <div className="truncate text-sm/4 font-medium">{user?.full_name}</div>
          <div className="text-xs text-muted">{user?.role.name}</div>
        </div>
      </div>
      <IconButton label="Keluar" icon={LogOut} onClick={logout} />
    </div>
  )
}

/**
 * The entries come from the fixed menu and not from the server. NavLink sets aria-current="page"
 * on the active link, and the aria-[current=page] classes hang on that, so no active state is
 * computed here.
 */
const SideMenu = () => (
  <nav
    aria-label="Menu modul"
    className="sticky top-18 h-[calc(100dvh-5.5rem)] w-52 shrink-0 rounded-lg border bg-surface p-2 max-lg:hidden"
  >
    <p className="px-2 pt-1 pb-2 text-xs font-medium text-muted">{menu.title}</p>
    {menu.entries.map(({ path, label, icon: Icon }) => (
      <NavLink
        key={path}
        to={path}
        className="flex h-control items-center gap-2.5 rounded-md px-2 text-base hover:bg-hover aria-[current=page]:bg-work-soft aria-[current=page]:font-semibold aria-[current=page]:text-work-ink"
      >
        <Icon className="size-4" aria-hidden />
        {label}
      </NavLink>
    ))}
  </nav>
)
