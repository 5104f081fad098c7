import { lazy, Suspense } from 'react'
import { Route, Routes } from 'react-router'

import { FloatingDemoSwitcher } from '@/access/signin/embeds'
import type { ScreenRoute } from '@/core/screen'
import { MainLayout } from '@/navigation/MainLayout'
import { SocketProvider } from '@/shell/SocketProvider'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { MissingModule } from '@/ui/frame/MissingModule'
import { Card, Page } from '@/ui/frame/Page'
import { ProtectedRoute } from '@/ui/frame/ProtectedRoute'

// Every domain lists its own paths: a new screen edits no shared file.
const domains = import.meta.glob<ScreenRoute[]>('./**/routes.ts', { eager: true, import: 'routes' })
const screens = Object.values(domains).flat()

const asRoute = ({ path, screen, roles, capability }: ScreenRoute) => {
  const Screen = lazy(screen)
  const element = (
    <ProtectedRoute requiredRoles={roles} requiredCapability={capability}>
      <Screen />
    </ProtectedRoute>
  )
  return <Route key={path} path={path} element={element} />
}
const framed = screens.filter(({ bare }) => !bare).map(asRoute)
const bare = screens.filter((route) => route.bare).map(asRoute)

/** All that a signed-in user sees. */
export default function Inside() {
  return (
    <SocketProvider>
      <ConfirmProvider>
        <Routes>
          <Route element={<ProtectedRoute />}>
            {bare}
            <Route element={<MainLayout />}>
              {framed}
              <Route path="*" element={<Missing />} />
            </Route>
          </Route>
        </Routes>
        {sessionStorage.getItem('is_demo_session') && (
          <Suspense>
            <FloatingDemoSwitcher />
          </Suspense>
        )}
      </ConfirmProvider>
    </SocketProvider>
  )
}

const Missing = () => (
  <Page title="Modul">
    <Card>
      <MissingModule />
    </Card>
  </Page>
)
