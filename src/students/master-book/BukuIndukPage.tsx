/*
 * Frames the register view in the academic page layout, with no preset filters.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import BukuIndukView from './BukuIndukView'

export default function BukuIndukPage() {
  return (
    <AcademicPageLayout title="Buku Induk & Klapper" hardeningModuleKey="bukuindukpage">
      <BukuIndukView />
    </AcademicPageLayout>
  )
}
