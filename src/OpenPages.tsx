import { lazy, useMemo, type ReactNode } from 'react'
import { matchRoutes, Route, Routes, useLocation } from 'react-router'

import { screens } from './screens'

const openPages = screens
  .filter(({ open }) => open)
  .map(({ path, screen }) => {
    const Screen = lazy(screen)
    return <Route key={path} path={path} element={<Screen />} />
  })

const candidates = screens.map(({ path, open }) => ({ path, handle: { open } }))

/** The domains' pages that need no session. At any other address it shows its children. */
export default function OpenPages({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  // All paths compete: an open `/surat/:token` must not swallow a `/surat/masuk` that needs a session.
  const isOpen = useMemo(() => matchRoutes(candidates, pathname)?.[0]?.route.handle.open, [pathname])
  return isOpen ? <Routes>{openPages}</Routes> : children
}
