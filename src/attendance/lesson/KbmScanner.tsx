/*
 * Connects the scan state, which its caller owns, with the class roll of the chosen lesson and
 * passes both to the dialog. It holds no state of its own.
 */
import { useQuery } from '@tanstack/react-query'

import { classRollQuery } from './queries'
import SesiScanningModal from './SesiScanningModal'
import type { useKbmSessionScanModal } from './writes'

/** The scanning dialog of the lesson that was chosen, with that lesson's own students. */
export default function KbmScanner({ scan }: { scan: ReturnType<typeof useKbmSessionScanModal> }) {
  // While the roll is loading, or if it cannot be read, the dialog gets an empty list.
  const { data = [] } = useQuery(classRollQuery(scan.sesiId))
  return (
    <SesiScanningModal
      onClose={scan.closeScanModal}
      scannerInputRef={scan.scannerInputRef}
      scannerInput={scan.scannerInput}
      setScannerInput={scan.setScannerInput}
      scanLoading={scan.scanLoading}
      onSubmitScan={scan.submitScan}
      inputModalSesiId={scan.sesiId}
      sessionAttendanceRecords={data}
      currentSession={scan.currentSession}
      kelasLabel={scan.kelasLabel}
    />
  )
}
