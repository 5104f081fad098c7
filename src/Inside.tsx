import { lazy, Suspense } from 'react'
import { Outlet, Route, Routes } from 'react-router'

import { FloatingDemoSwitcher } from '@/access/signin/embeds'
import type { ScreenRoute } from '@/core/screen'
import { MainLayout } from '@/navigation/MainLayout'
import { isDemoMode } from '@/shell/landing'
import { NewPasswordGate } from '@/shell/NewPasswordGate'
import { SignInAgain } from '@/shell/SignInAgain'
import { SocketProvider } from '@/shell/SocketProvider'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { LeaveGuard } from '@/ui/dialog/Unsaved'
import { GlobalErrorBoundary } from '@/ui/frame/GlobalErrorBoundary'
import { ProtectedRoute } from '@/ui/frame/ProtectedRoute'

import { screens } from './screens'

const asRoute = ({ path, screen, roles, capability }: ScreenRoute) => {
  const Screen = lazy(screen)
  const element = (
    <ProtectedRoute requiredRoles={roles} requiredCapability={capability}>
      <Screen />
    </ProtectedRoute>
  )
  return <Route key={path} path={path} element={element} />
}
const framed = screens.filter(({ bare, open }) => !bare && !open).map(asRoute)
const bare = screens.filter((route) => route.bare && !route.open).map(asRoute)

/** All that a signed-in user sees. */
export default function Inside() {
  return (
    <SocketProvider>
      <ConfirmProvider>
        <LeaveGuard />
        <Routes>
          <Route element={<ProtectedRoute />}>
            <Route element={<Terminal />}>{bare}</Route>
            <Route element={<MainLayout />}>{framed}</Route>
          </Route>
        </Routes>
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
