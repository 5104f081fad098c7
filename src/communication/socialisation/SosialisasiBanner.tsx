/*
 * Reads the current meeting every two minutes for the given teacher and shows an alert with a scan
 * button while attendance is due. Without a `guruId` the query stays disabled. The alert depends
 * on the latest reading, whereas the scan dialog depends on local state, so a new reading that
 * ends the alert does not close a dialog in use.
 */
import { useQuery } from '@tanstack/react-query'
import { Megaphone, ScanLine } from 'lucide-react'
import { lazy, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Unread } from '@/ui/feedback/Unread'
import { OnDemand } from '@/ui/form/OnDemand'

import { sosialisasiQueries } from './queries'
import { eventNameOf, isSosialisasiBannerActive, timeRangeOf } from './rules'

const TeacherSosialisasiScanModal = lazy(() => import('./TeacherSosialisasiScanModal'))

/** Reminds a teacher of the meeting that is live, until the own attendance is recorded. */
export default function SosialisasiBanner({ guruId }: { guruId?: string }) {
  // Each reading also moves the clock on that the meeting's window is judged by.
  const read = useQuery({
    ...sosialisasiQueries.active(),
    enabled: !!guruId,
    refetchInterval: 120_000,
  })
  // `undefined` means that nothing has been read yet, `null` that there is no meeting; only the
  // former shows `Unread`.
  const { data: session, dataUpdatedAt } = read
  const [isScanning, scan] = useState(false)
  // A teacher without a row in `peserta` counts as not present, and so still gets the alert.
  const isPresent = session?.peserta.some(({ guru_id, is_hadir }) => guru_id === guruId && is_hadir)
  // With a start at 08:00, a reading at 07:29 shows nothing and the one at 07:31 brings the alert.
  const isDue = session && !isPresent && isSosialisasiBannerActive(session, new Date(dataUpdatedAt))
  return (
    <>
      {session === undefined && <Unread name="Jadwal rapat" reads={[read]} className="max-lg:mt-2 max-lg:px-gutter" />}
      {isDue && (
        <AppAlert variant="info" icon={<Megaphone size={18} />} className="max-lg:mx-gutter max-lg:mt-2">
          <div className="flex flex-wrap items-center gap-2">
            <div className="min-w-0 grow basis-48">
              <AppAlertTitle>{eventNameOf(session)}</AppAlertTitle>
              <p className="text-sm">{[timeRangeOf(session), session.tempat].filter(Boolean).join(' • ')}</p>
            </div>
            <AppButton variant="outline" size="sm" onClick={() => scan(true)}>
              <ScanLine aria-hidden /> Scan Presensi Rapat
            </AppButton>
          </div>
        </AppAlert>
      )}
      <OnDemand>{isScanning && <TeacherSosialisasiScanModal onClose={() => scan(false)} />}</OnDemand>
    </>
  )
}
