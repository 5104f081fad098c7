import type { ReactNode } from 'react'
import { matchRoutes, Route, Routes, useLocation } from 'react-router'

import { componentOf, useScreens } from './useScreens'

/** The domains' pages that need no session. At any other address it shows its children. */
export function OpenPages({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  const screens = useScreens(pathname)
  // All paths compete: an open `/surat/:token` must not swallow a `/surat/masuk` that needs a session.
  const candidates = screens.map(({ path, open }) => ({ path, handle: { open } }))
  const isOpen = matchRoutes(candidates, pathname)?.[0]?.route.handle.open
  if (!isOpen) return children
  return (
    <Routes>
      {screens
        .filter(({ open }) => open)
        .map((route) => {
          const Screen = componentOf(route)
          return <Route key={route.path} path={route.path} element={<Screen />} />
        })}
    </Routes>
  )
}
