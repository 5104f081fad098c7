import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { QrCode } from '@/ui/scan/QrCode'

/** The code with which a phone links its WhatsApp to the server. It comes as its text or as a finished picture. */
export default function PairingCode({ code }: { code: string | null }) {
  return (
    <div className="flex flex-wrap items-center gap-x-6 gap-y-3 max-sm:justify-center">
      <div className="grid size-52 shrink-0 place-items-center overflow-clip rounded-md border">
        {!code && <LoadingIndicator text="Menyiapkan kode QR..." />}
        {code?.startsWith('data:image/') ? (
          <img src={code} alt="Kode QR WhatsApp" className="size-full bg-white" />
        ) : (
          code && <QrCode text={code} className="size-full" />
        )}
      </div>
      <ol className="min-w-0 grow basis-56 list-decimal space-y-1 pl-5 text-base text-ink">
        <li>Buka WhatsApp di ponsel yang akan ditautkan.</li>
        <li>
          Pilih <b>Perangkat tertaut</b>, lalu <b>Tautkan perangkat</b>.
        </li>
        <li>Arahkan kamera ke kode ini. Status berubah sendiri setelah tertaut.</li>
      </ol>
    </div>
  )
}
