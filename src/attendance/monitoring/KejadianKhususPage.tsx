/*
 * Frames the special-events panel as a page; given no date, the panel falls back on today.
 */
import { PageLayout } from '@/ui/frame/PageLayout'

import KejadianKhususPanel from './KejadianKhususPanel'

export default function KejadianKhususPage() {
  return (
    <PageLayout title="Kejadian Khusus & PJJ">
      <div className="card p-4">
        <KejadianKhususPanel />
      </div>
    </PageLayout>
  )
}
