/*
 * Asks whether to take a ringing call, showing who calls and whether with voice or video. It keeps
 * no state of its own: both answers go to the owner's callbacks, and the owner decides how long it
 * is shown.
 */
import { Phone, PhoneOff, Video } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'

import { CallerPicture } from './CallerPicture'
import type { IncomingCall } from './rules'

type Props = { incomingCall: IncomingCall; onAccept: () => void; onReject: (reason: string) => void }

export default function IncomingCallModal({ incomingCall, onAccept, onReject }: Props) {
  const { callerName, callerRole, callerAvatar, callType } = incomingCall
  const isVideo = callType === 'VIDEO'
  // The button and the dialog's onClose share this, so both give the same reason. The wrapper also
  // keeps a click event from being passed on as the reason.
  const decline = () => onReject('Panggilan ditolak oleh pengguna')
  // Stacks at 80, above the running call at 70, since another caller may ring during a call.
  return (
    <DialogShell
      label="Panggilan masuk"
      role="alertdialog"
      zIndex={80}
      disableClose
      onClose={decline}
      className="max-w-sm items-center p-6 text-center"
    >
      <CallerPicture
        name={callerName}
        avatar={callerAvatar}
        className="size-24 animate-pulse text-2xl ring-8 ring-pick-soft"
      />
      <h2 className="mt-5 text-xl font-semibold">{callerName}</h2>
      <p className="text-muted">{callerRole}</p>
      <p className="mt-2 font-medium">Panggilan {isVideo ? 'Video' : 'Suara'} Masuk...</p>
      <div className="mt-6 grid w-full grid-cols-2 gap-3">
        <AppButton variant="danger" title="Tolak Panggilan" onClick={decline}>
          <PhoneOff aria-hidden /> Tolak
        </AppButton>
        <AppButton variant="success" title="Terima Panggilan" onClick={onAccept}>
          {isVideo ? <Video aria-hidden /> : <Phone aria-hidden />} Terima
        </AppButton>
      </div>
    </DialogShell>
  )
}
