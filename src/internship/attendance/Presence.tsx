/*
 * Runs check-in and check-out as a short sequence: find the position, ask for a reason if the
 * intern is away from the partner, take an optional photo, submit. The pending state records which
 * action is under way and at which step, and clearing it abandons the sequence. A position is also
 * sought on mount, so that the distance can be shown before anything is pressed. Note and reason
 * outlive a cancelled or unsuccessful attempt.
 */
import { useMutation } from '@tanstack/react-query'
import { lazy, useEffect, useState } from 'react'

import { errorText } from '@/core/request'
import { type Penempatan, type AbsensiPkl } from '@/internship/placements/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { OnDemand } from '@/ui/form/OnDemand'

import { distanceTo, geofenceOf, HUBIN_ATTENDANCE_CONFIG } from './distance'
import { findPosition } from './position'
import { PklAttendanceActionCard, PklLocationHeader } from './PresenceCards'
import { closedBecause, PKL_ATTENDANCE_REASONS, type Reason } from './rules'
import { submitPklAttendance, type PresenceAction } from './submitAttendance'

/**
 * Fetched when the photo step is first reached.
 */
const PklCameraCaptureModal = lazy(() => import('./PklCameraCaptureModal'))

const { CHECK_IN_TIME, CHECK_OUT_TIME } = HUBIN_ATTENDANCE_CONFIG.SCHEDULE
const reasons = Object.entries(PKL_ATTENDANCE_REASONS).map(([value, label]) => ({ value, label }))

/**
 * The date comes from the parent, which takes it from the server's clock; today is absent until
 * the date has a record.
 */
type Props = { placement: Penempatan; today?: AbsensiPkl; date: string }
/**
 * The steps run in the order listed, with reason skipped for an intern who is not away. isAway is
 * unset until the position step has ended.
 */
type Pending = { action: PresenceAction; step: 'position' | 'reason' | 'photo'; isAway?: boolean }

/** Where the intern stands, and the day's two actions. */
export function Presence({ placement, today, date }: Props) {
  // A mutation, so it can be repeated on demand. Each new run drops the earlier position, which is
  // why the header shows a search again after a refresh.
  const gps = useMutation({ mutationFn: findPosition })
  const submit = useMutation({ mutationFn: submitPklAttendance })
  const [pending, setPending] = useState<Pending>()
  const [reason, setReason] = useState<Reason>({ code: 'DINAS_LUAR', detail: '' })
  const [note, setNote] = useState('')
  const { mutate: locate, data: position } = gps
  // TanStack Query keeps mutate stable between renders, so this runs on mount and not after each
  // search.
  useEffect(() => locate(), [locate])

  const distance = distanceTo(placement, position)
  // A text when presence is closed. It serves both as the switch and as the hint on the buttons.
  const closed = closedBecause(placement, date)
  // The action being located or submitted, otherwise false. While a dialog is open, neither button
  // counts as busy.
  const busy = submit.isPending ? submit.variables.action : pending?.step === 'position' && pending.action

  /** The position on screen may be that of the morning. */
  async function begin(action: PresenceAction) {
    // Set before the search so that the pressed button shows its progress at once.
    setPending({ action, step: 'position' })
    // A failed search becomes undefined and the sequence goes on. The alert still appears, because
    // it reads the mutation's own error.
    const found = await gps.mutateAsync().catch(() => undefined)
    // Uses the position just returned, since the one in this closure dates from before the press.
    // A placement without a geofence never counts as away and goes straight to the photo.
    const isAway = !!geofenceOf(placement) && !distanceTo(placement, found).inRange
    // Preselects the GPS reason but keeps any detail already typed; the intern can still change it
    // in the dialog.
    if (!found) setReason({ ...reason, code: 'KENDALA_GPS' })
    setPending({ action, isAway, step: isAway ? 'reason' : 'photo' })
  }

  // The pending action comes in as an argument because the camera dialog closes right after
  // handing over the photo, which clears the state while the submission is still running.
  async function finish({ action, isAway }: Pending, photo?: File) {
    const attendance = { action, placement, position, isAtPartner: distance.inRange, note, photo }
    // The reason is sent only for an intern who is away. A falsy result leaves note and detail
    // filled in for another try.
    if (!(await submit.mutateAsync({ ...attendance, reason: isAway ? reason : undefined }))) return
    setNote('')
    // The detail is cleared for the next action, while the chosen code is kept.
    setReason({ ...reason, detail: '' })
  }

  // A hint both explains and disables. While IN is in progress, its own button shows loading and
  // only OUT is disabled by it.
  const card = (type: PresenceAction, actualTime: string | null | undefined, hint?: string) => ({
    type,
    actualTime,
    isChecked: !!actualTime,
    isLoading: busy === type,
    isDisabled: !!hint || (!!busy && busy !== type),
    statusHint: hint,
    onAction: () => void begin(type),
  })

  // After check-in the OUT button gets no hint, so checking out stays possible even when presence
  // is closed. Before check-in it shows the closing reason, or else asks for check-in first. The
  // plan for the day can be typed only before check-in and while presence is open.
  return (
    <section aria-label="Presensi hari ini" className="grid card grid-cols-1 gap-3 p-3">
      <PklLocationHeader
        mitraName={placement.Mitra?.nama}
        distanceInfo={distance}
        isSearching={!position && !gps.isError}
        onRefresh={() => locate()}
      />
      {gps.isError && (
        <AppAlert variant="warning" size="sm">
          {errorText(gps.error)}
        </AppAlert>
      )}
      {!today?.jam_masuk && !closed && (
        <Textarea
          label="Rencana kegiatan hari ini (opsional)"
          rows={2}
          value={note}
          onChange={({ target }) => setNote(target.value)}
        />
      )}
      <div className="grid grid-cols-2 gap-2">
        <PklAttendanceActionCard label="Masuk" scheduleTime={CHECK_IN_TIME} {...card('IN', today?.jam_masuk, closed)} />
        <PklAttendanceActionCard
          label="Pulang"
          scheduleTime={CHECK_OUT_TIME}
          isHighlighted={!closed}
          {...card('OUT', today?.jam_pulang, today?.jam_masuk ? undefined : (closed ?? 'Check-in terlebih dahulu'))}
        />
      </div>
      {pending?.step === 'reason' && (
        <Modal
          title="Alasan Presensi"
          description={position ? 'Posisi Anda berada di luar radius mitra.' : 'Posisi Anda tidak dapat ditentukan.'}
          onClose={() => setPending(undefined)}
        >
          <div className="grid gap-3">
            <LabelledSelect
              label="Alasan"
              options={reasons}
              value={reason.code}
              onChange={(code) => setReason({ ...reason, code })}
            />
            <AppInput
              label="Keterangan"
              value={reason.detail}
              onChange={({ target }) => setReason({ ...reason, detail: target.value })}
            />
          </div>
          <ModalFooter>
            <AppButton variant="outline" onClick={() => setPending(undefined)}>
              Batal
            </AppButton>
            <AppButton onClick={() => setPending({ ...pending, step: 'photo' })}>Lanjut ke Foto</AppButton>
          </ModalFooter>
        </Modal>
      )}
      {pending?.step === 'photo' && (
        <OnDemand text="Memulai Kamera...">
          <PklCameraCaptureModal
            onCapture={(photo) => void finish(pending, photo)}
            onClose={() => setPending(undefined)}
          />
        </OnDemand>
      )}
    </section>
  )
}
