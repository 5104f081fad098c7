/*
 * Turns the codes read by a camera into attendance records for one meeting. A code is matched
 * against the session's participants: a single match is recorded, while none or several are
 * refused with a toast and an error beep. The upper component decides and holds the last accepted
 * teacher; the modal below it runs the camera, passes codes up and shows that teacher or the
 * camera's state.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { useAudioFeedback } from '@/ui/feedback/useAudioFeedback'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

import { cameraProblem, MeetingCamera } from './MeetingCamera'
import { attendeesNamedBy, type SosialisasiSession } from './rules'
import { useOncePerCode } from './useOncePerCode'
import { useRecordAttendance } from './writes'

type Scanned = { nama: string; nip?: string | null }

/** Records whoever holds a staff card up to the committee's camera. A second showing never takes that back. */
export default function CommitteeScanner({ session, onClose }: { session: SosialisasiSession; onClose: () => void }) {
  const [last, setLast] = useState<Scanned>()
  const record = useRecordAttendance()
  const once = useOncePerCode()
  const { playBeep } = useAudioFeedback()

  // Returns false so that a caller can pass it on as its own result. The fixed toast id lets a new
  // refusal replace the one before instead of piling up. After a failed save it is called without
  // a reason and only clears the name and beeps.
  function refuse(reason?: string) {
    if (reason) toast.error(reason, { id: 'committee-scan' })
    setLast(undefined) // or the name before would pass for this card's
    void playBeep('error')
    return false
  }

  function onScanResult(code: string) {
    // Two places are enough to tell the cases apart: nobody, exactly one, or a number shared by
    // several, where picking the first could record the wrong teacher.
    const [attendee, another] = attendeesNamedBy(code, session.peserta)
    if (!attendee) return void once(code, () => refuse('Kode tidak cocok dengan peserta rapat mana pun.'))
    if (another) return void once(code, () => refuse('NIP ini dipakai lebih dari satu guru. Hadirkan secara manual.'))
    // Keyed by the teacher and not by the code, so different codes that lead to the same person
    // share one key. Refusals have no person and are keyed by the code itself.
    void once(attendee.guru_id, async () => {
      const entry = {
        sessionId: session.id,
        guruId: attendee.guru_id,
        isHadir: true,
        metodeScan: 'SCANNER_PANITIA',
      } as const
      try {
        // Somebody already present causes no request, yet still gets the name on screen and the
        // success beep.
        if (!attendee.is_hadir) await record.mutateAsync(entry)
      } catch {
        return refuse()
      }
      // Set only after the save has gone through, because the dialog shows this name with the
      // badge "Tercatat".
      setLast({ nama: attendee.nama_guru, nip: attendee.nip })
      void playBeep('success')
      return true
    })
  }

  return <PanitiaScannerModal onScanResult={onScanResult} lastScannedTeacher={last} onClose={onClose} />
}

type Props = { onScanResult: (code: string) => void; lastScannedTeacher?: Scanned; onClose: () => void }

function PanitiaScannerModal({ onScanResult, lastScannedTeacher: last, onClose }: Props) {
  // Codes are trimmed before matching, and a read of nothing but spaces is dropped.
  const camera = useCodeCamera({ onCode: (code) => code.trim() && onScanResult(code.trim()) })
  const messages = {
    starting: 'Mendeteksi perangkat kamera...',
    scanning: 'Arahkan kamera ke Kartu QR / Barcode Guru...',
    failed: cameraProblem(camera.error),
  }
  return (
    <Modal
      title="Live Scanner Registrasi Panitia"
      description="Scan QR / Kartu Identitas Peserta Rapat"
      onClose={onClose}
    >
      <MeetingCamera camera={camera} />
      <div role="status" className="mt-3 flex min-h-12 items-center justify-between gap-3 text-base">
        {last ? (
          <>
            <div className="min-w-0">
              <p className="font-semibold">{last.nama}</p>
              <p className="text-sm text-muted">NIP: {last.nip || '-'} • Hadir</p>
            </div>
            <Badge variant="success">Tercatat</Badge>
          </>
        ) : (
          <p className="grow text-center text-muted">{messages[camera.status]}</p>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup Scanner
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
