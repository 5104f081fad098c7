/*
 * Offers the three ways of sending and tells below the tabs whether the selected one is ready. The
 * school's number is only looked up here, while the user's own can also be linked and unlinked.
 * The state of the own number comes from the dialog, which needs it to decide whether sending may
 * start; the linking calls are made here.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { QrCode } from 'lucide-react'
import { lazy, Suspense } from 'react'

import { whatsappQueries } from '@/communication/whatsapp/queries'
import type { SenderMode, WhatsappLink } from '@/communication/whatsapp/rules'
import { useWhatsappLinking } from '@/communication/whatsapp/writes'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

/**
 * Loaded only when a code is to be shown, so most openings of the dialog do not fetch it.
 */
const PairingCode = lazy(() => import('@/communication/whatsapp/PairingCode'))

export type Sender = SenderMode | 'WA_LINK'

type Own = {
  own: UseQueryResult<WhatsappLink & { qr: string | null }>
  /** The steps of linking the user's own number are shown. */
  isPairing: boolean
  onPair: () => void
}

const senders = [
  { id: 'GATEWAY', label: 'WA Sekolah' },
  { id: 'USER', label: 'WA Saya' },
  { id: 'WA_LINK', label: 'Link WA' },
] as const

/** In whose name a document is sent, and whether that number can send now. */
export function SenderChoice({ value, onChange, ...own }: Own & { value: Sender; onChange: (sender: Sender) => void }) {
  return (
    <div className="col-span-full grid grid-cols-1 gap-2 text-sm text-muted">
      <TabSwitcher aria-label="Kirim melalui" options={senders} activeTab={value} onChange={onChange} />
      {value === 'GATEWAY' && <SchoolNumber />}
      {value === 'USER' && <OwnNumber {...own} />}
      {value === 'WA_LINK' && <p>PDF diunduh ke perangkat ini, lalu Anda melampirkannya sendiri di chat WhatsApp.</p>}
    </div>
  )
}

/**
 * Asks the same query as the picker's group tab. Without a connection, or after a failed first
 * read, it warns and points to the link, but does not block the choice.
 */
function SchoolNumber() {
  const { data, error, isPending } = useQuery(whatsappQueries.targets())
  if (isPending) return <p>Memeriksa koneksi WA Sekolah...</p>
  if (data?.connected) return <p>Dikirim atas nama sekolah{data.phoneNumber && ` dari nomor ${data.phoneNumber}`}.</p>
  return (
    <AppAlert variant="warning" size="sm">
      {errorText(error, 'WA Sekolah belum terhubung.')} Dokumen tetap dapat dikirim dengan Link WA.
    </AppAlert>
  )
}

function OwnNumber({ own, isPairing, onPair }: Own) {
  const { connect, disconnect } = useWhatsappLinking('USER')
  // Only without data do error and waiting matter: if a later refresh fails, the last known status
  // stays on screen.
  if (!own.data) return own.isError ? <Reading query={own} name="Status WA Saya" /> : <p>Memeriksa tautan WA Saya...</p>
  const { status, phoneNumber, qr } = own.data
  if (status === 'connected') {
    return (
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1">
        Dikirim dari nomor Anda, {phoneNumber}.
        <AppButton variant="remove" size="sm" isLoading={disconnect.isPending} onClick={() => disconnect.mutate()}>
          Putuskan WA Saya
        </AppButton>
      </p>
    )
  }
  // The code may still be null at this point, and `PairingCode` receives it as it is. The empty
  // `Suspense` shows nothing while the component loads.
  if (status === 'connecting') {
    return (
      <Suspense>
        <PairingCode code={qr} />
      </Suspense>
    )
  }
  // Reached by any status other than the two above. `isPairing` turns the notice into a warning,
  // after a press on the button or after a refused submit.
  return (
    <AppAlert variant={isPairing ? 'warning' : 'default'} size="sm" icon={null}>
      <div className="flex flex-wrap items-center justify-between gap-2">
        WhatsApp Anda belum ditautkan. Tautkan sekali untuk mengirim dari nomor sendiri.
        <AppButton
          variant="outline"
          size="sm"
          isLoading={connect.isPending}
          onClick={() => {
            // Marks the step at the press itself, without waiting for the server to answer.
            onPair()
            connect.mutate()
          }}
        >
          <QrCode aria-hidden /> Scan QR WA Saya
        </AppButton>
      </div>
    </AppAlert>
  )
}
