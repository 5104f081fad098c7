import { lazy } from 'react'
import { Navigate, Route, Routes } from 'react-router'

import type { ScreenRoute } from '@/core/screen'
import { Workspace } from '@/navigation/Workspace'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { MissingModule } from '@/ui/frame/MissingModule'
import { Card, Page } from '@/ui/frame/Page'

// Every domain lists its own paths: a new screen edits no shared file.
const domains = import.meta.glob<ScreenRoute[]>('./**/routes.ts', { eager: true, import: 'routes' })
const screens = Object.values(domains)
  .flat()
  .map(({ path, screen }) => <Route key={path} path={path} Component={lazy(screen)} />)

/** All that a signed-in user sees. */
export default function Inside() {
  return (
    <ConfirmProvider>
      <Routes>
        <Route element={<Workspace />}>
          {screens}
          <Route path="/" element={<Navigate to="/academic/kelas" replace />} />
          <Route path="*" element={<Missing />} />
        </Route>
      </Routes>
    </ConfirmProvider>
  )
}

const Missing = () => (
  <Page title="Modul">
    <Card>
      <MissingModule />
    </Card>
  </Page>
)
