/*
 * Puts the update screen in the page frame; the settings tab shows it without one.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SystemUpdate from './SystemUpdate'

export default function SystemUpdatePage() {
  return (
    <AcademicPageLayout title="System Update">
      <SystemUpdate />
    </AcademicPageLayout>
  )
}
