import { useState } from 'react'
import { useNavigate } from 'react-router'

import { readsTracking } from '@/attendance/readers'
import type { AttendanceRecapRow } from '@/attendance/rules'
import { TrackingSiswaModal } from '@/attendance/tracking/embeds'
import { trackingPath } from '@/attendance/tracking/rules'
import { useIsReader } from '@/core/rights'
import { OnDemand } from '@/ui/form/OnDemand'

export type OnTrack = (siswaId: string, nama: string) => void

/** Leads from a recap's line to its student. A subject teacher may not open the page, and is shown the student in place. */
export function useTracking(instead?: OnTrack) {
  const navigate = useNavigate()
  const mayOpen = useIsReader(readsTracking)
  const [shown, show] = useState<AttendanceRecapRow>()
  return {
    onTrack: (row: AttendanceRecapRow) => {
      if (instead) instead(row.siswa_id, row.nama_siswa)
      else if (mayOpen) void navigate(trackingPath(row.siswa_id), { state: { isFromList: true } })
      else show(row)
    },
    trackingDialog: shown && (
      <OnDemand text="Memuat...">
        <TrackingSiswaModal siswaId={shown.siswa_id} siswaNama={shown.nama_siswa} onClose={() => show(undefined)} />
      </OnDemand>
    ),
  }
}
