/*
 * Sets up the routes of the parents' portal inside one socket provider and one layout. Pages that
 * need a child are wrapped in OfChild, which hands them the chosen one; the others are mounted
 * without it and look after that themselves. Unknown paths are redirected to DASHBOARD.
 */
import type { ComponentType } from 'react'
import { Navigate, Outlet, Route, Routes, useSearchParams } from 'react-router'

import { useNewDay } from '@/core/useNewDay'

import { ParentChatView } from './ParentChatView'
import ParentDashboard from './ParentDashboard'
import { ParentHistory } from './ParentHistory'
import { ParentNotificationDetail } from './ParentNotificationDetail'
import { ParentNotificationSound } from './ParentNotificationSound'
import { ParentP5Rapor } from './ParentP5Rapor'
import { DASHBOARD } from './ParentPage'
import { ParentRaporView } from './ParentRaporView'
import { ParentRekapBulanan } from './ParentRekapBulanan'
import { ParentSocketProvider } from './ParentSocket'
import { ParentTokenGate } from './ParentTokenGate'
import { ParentTrackingHarian } from './ParentTrackingHarian'
import type { ParentChild } from './rules'
import { parentCache, useChosenChild } from './state'

/** The parents' portal: an application of its own below `/parent-app`. */
export default function ParentApp() {
  useNewDay(parentCache)
  return (
    <ParentSocketProvider>
      <Routes>
        <Route element={<ParentAppLayout />}>
          <Route index element={<ParentRootRedirect />} />
          <Route path="access" element={<ParentTokenGate />} />
          <Route path="dashboard" element={<ParentDashboard />} />
          <Route path="history" element={<OfChild page={ParentHistory} />} />
          <Route path="rekap-bulanan" element={<OfChild page={ParentRekapBulanan} />} />
          <Route path="tracking-harian" element={<OfChild page={ParentTrackingHarian} />} />
          <Route path="rapor" element={<OfChild page={ParentRaporView} />} />
          <Route path="notification/:id" element={<ParentNotificationDetail />} />
          <Route path="p5" element={<ParentP5Rapor />} />
          <Route path="chat" element={<ParentChatView />} />
          <Route path="*" element={<Navigate to={DASHBOARD} replace />} />
        </Route>
      </Routes>
    </ParentSocketProvider>
  )
}

/**
 * As the element of the parent route it stays mounted while the pages in the Outlet change, and
 * the notification sound with it.
 */
const ParentAppLayout = () => (
  <main data-inset className="mx-auto min-h-dvh max-w-xl">
    <title>Kelvora Parent</title>
    <ParentNotificationSound />
    <Outlet />
  </main>
)

function ParentRootRedirect() {
  // Reading the parameter decodes it, so it has to be encoded again for the new address: a '+' in
  // the token would otherwise arrive as a space. The redirect replaces the entry, so Back doesn't
  // lead here and forward again.
  const token = useSearchParams()[0].get('token')
  if (!token) return <p className="p-gutter">Parent Root - Please use /access link</p>
  return <Navigate to={`/parent-app/access?token=${encodeURIComponent(token)}`} replace />
}

/**
 * With no child chosen the page isn't rendered at all, so it may rely on having one. The prop is
 * renamed to Page because JSX takes a lowercase tag for an HTML element.
 */
function OfChild({ page: Page }: { page: ComponentType<{ child: ParentChild }> }) {
  const child = useChosenChild()
  return child ? <Page child={child} /> : <Navigate to={DASHBOARD} replace />
}
