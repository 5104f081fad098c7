/*
 * Puts the tunnel list inside the academic page layout under its title.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import Tunnels from './Tunnels'

export default function TamsuTunnelPage() {
  return (
    <AcademicPageLayout title="Tamsu Tunnel">
      <Tunnels />
    </AcademicPageLayout>
  )
}
