/*
 * Records the signed-in teacher's own attendance from a scanned code or a typed token. The outer
 * component settles who the teacher is and which tenant applies; `Scan` then runs the camera and
 * the form. Both ways meet in `confirm`, which closes the dialog only after the record has been
 * accepted.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { declinedText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

import { MeetingCamera } from './MeetingCamera'
import { tokenIn } from './rules'
import { useOncePerCode } from './useOncePerCode'
import { useSelfAttend } from './writes'

/** A signed-in teacher confirms attendance with the meeting's QR sheet, without looking for the own name. */
export default function TeacherSosialisasiScanModal({ onClose }: { onClose: () => void }) {
  const user = useAuthStore((session) => session.user)
  // The id on the account comes first, then that of the attached profile. With neither, or without
  // a tenant, a notice takes the place of the scanner.
  const guruId = user?.guru_id ?? user?.guru_profile?.id
  return (
    <Modal title="Presensi Rapat Sosialisasi" onClose={onClose}>
      {guruId && user?.tenant_id ? (
        <Scan tenantId={user.tenant_id} guruId={guruId} onDone={onClose} />
      ) : (
        <AppAlert>Presensi rapat ini hanya untuk guru dan staf yang terdaftar.</AppAlert>
      )}
    </Modal>
  )
}

/**
 * A component of its own, so that the camera hook runs only once both ids are known.
 */
function Scan({ tenantId, guruId, onDone }: { tenantId: string; guruId: string; onDone: () => void }) {
  const [typed, setTyped] = useState('')
  const attend = useSelfAttend()
  const once = useOncePerCode()

  // Resolves to true only if attendance was recorded. Failures end here as a toast, so the callers
  // may drop the promise with `void`.
  async function confirm(qrToken: string | undefined) {
    try {
      if (qrToken) await attend.mutateAsync({ tenantId, qrToken, guruIdOrNip: guruId }).then(onDone)
      else toast.error('Ini bukan kode QR presensi rapat.', { id: 'self-attend' })
      return !!qrToken
    } catch (error) {
      // Shares its id with the toast above, so a new message replaces the last one instead of
      // piling up.
      toast.error(declinedText(error, 'Gagal mencatat kehadiran', 'Gagal mengonfirmasi presensi'), {
        id: 'self-attend',
      })
      return false
    }
  }

  // `tokenIn` accepts only a link with the attendance path, so any other code becomes `undefined`
  // and is refused without a request.
  const camera = useCodeCamera({ onCode: (code) => void once(code, () => confirm(tokenIn(code))) })
  return (
    <div className="grid gap-3">
      <p className="text-base text-muted">Arahkan kamera ke kode QR pada lembar presensi rapat.</p>
      <MeetingCamera camera={camera} busy={attend.isPending ? 'Mencatat kehadiran...' : undefined} />
      <form
        className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2"
        onSubmit={(event) => {
          event.preventDefault()
          // Typed text is taken as the token itself and skips `once`, so the same token can be
          // sent again after a failure.
          void confirm(typed.trim())
        }}
      >
        <AppInput
          label="Atau ketik token sesi"
          autoComplete="off"
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
        <AppButton type="submit" isLoading={attend.isPending} disabled={!typed.trim()}>
          Konfirmasi
        </AppButton>
      </form>
    </div>
  )
}
