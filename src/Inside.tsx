/*
 * Draws the screens behind the login. `useScreens` gives the routes for the current address, and
 * those that are not open are split by `bare` into standalone terminals and pages inside the main
 * layout. An outer guard stands before them all, and the providers wrap the routes together with
 * the dialogs beside them.
 */
import { Suspense, useEffect } from 'react'
import { Outlet, Route, Routes, useLocation } from 'react-router'

import { FloatingDemoSwitcher } from '@/access/signin/embeds'
import { Pages } from '@/core/rights'
import type { ScreenRoute } from '@/core/screen'
import { useNewDay } from '@/core/useNewDay'
import { MainLayout } from '@/navigation/MainLayout'
import { isDemoMode } from '@/shell/landing'
import { NewPasswordGate } from '@/shell/NewPasswordGate'
import { SignInAgain } from '@/shell/SignInAgain'
import { SocketProvider } from '@/shell/SocketProvider'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { keepFocus } from '@/ui/dialog/lostFocus'
import { LeaveGuard } from '@/ui/dialog/Unsaved'
import { GlobalErrorBoundary } from '@/ui/frame/GlobalErrorBoundary'
import { ProtectedRoute } from '@/ui/frame/ProtectedRoute'

import { componentOf, loadScreens, useScreens } from './useScreens'

/**
 * Called as a function, not drawn as a component, because `Routes` accepts only `Route` elements
 * and fragments as children. This inner guard adds the route's own roles, capability and posts to
 * the outer one.
 */
const asRoute = (route: ScreenRoute) => {
  const Screen = componentOf(route)
  const element = (
    <ProtectedRoute requiredRoles={route.roles} requiredCapability={route.capability} posts={route.posts}>
      <Screen />
    </ProtectedRoute>
  )
  return <Route key={route.path} path={route.path} element={element} />
}

/** All that a signed-in user sees. */
export default function Inside() {
  const { pathname } = useLocation()
  useNewDay()
  useEffect(keepFocus, [])
  // Whoever touches the page may go on from here. The rest of the paths comes while the finger is still down.
  useEffect(() => {
    // A failed early load is ignored here; without the `catch` it would surface as an unhandled
    // rejection.
    const prepare = () => void loadScreens().catch(() => {})
    addEventListener('pointerdown', prepare, { once: true })
    return () => removeEventListener('pointerdown', prepare)
  }, [])
  const pages = useScreens(pathname)
  // `OpenPages` has already drawn the open ones before this component is reached. `Pages` still
  // receives the whole list.
  const screens = pages.filter(({ open }) => !open)
  return (
    <SocketProvider>
      <ConfirmProvider>
        <LeaveGuard />
        <Pages value={pages}>
          <Routes>
            <Route element={<ProtectedRoute />}>
              <Route element={<Terminal />}>{screens.filter(({ bare }) => bare).map(asRoute)}</Route>
              <Route element={<MainLayout />}>{screens.filter(({ bare }) => !bare).map(asRoute)}</Route>
            </Route>
          </Routes>
        </Pages>
        <NewPasswordGate />
        <SignInAgain />
        {isDemoMode() && (
          <Suspense>
            <FloatingDemoSwitcher />
          </Suspense>
        )}
      </ConfirmProvider>
    </SocketProvider>
  )
}

/** Exam rooms and terminals stand alone: nothing around them is left when they fail. */
const Terminal = () => (
  <GlobalErrorBoundary>
    <Outlet />
  </GlobalErrorBoundary>
)
