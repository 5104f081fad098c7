/*
 * Puts the transfer view into the academic page frame under its title.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import MutasiSiswaView from './MutasiSiswaView'

export default function MutasiSiswaPage() {
  return (
    <AcademicPageLayout title="Mutasi Siswa" hardeningModuleKey="mutasisiswapage">
      <MutasiSiswaView />
    </AcademicPageLayout>
  )
}
