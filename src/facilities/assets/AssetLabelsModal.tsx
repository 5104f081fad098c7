/*
 * Previews QR labels for the given assets and prints them. The dialog wraps a list that marks its
 * printable part with a ref, and printing works on that part alone. Each label asks `labelCodes`
 * for two texts, one for the QR code and one for people to read and type.
 */
import { Printer } from 'lucide-react'
import { useRef } from 'react'

import { useJenjang } from '@/academic/state'
import { labelCodes, type Asset } from '@/facilities/rules'
import { printDesk, usePrintedDesk } from '@/print/preview/printing'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { QrCode } from '@/ui/scan/QrCode'

import '@/print/preview/print.css'

type Props = { assetsToPrint: Asset[]; onClose: () => void }

/** What a QR code of the strongest error correction holds, in bytes. */
const CAPACITY = 1273

/** Labels to stick on assets, four to a row on paper. */
export default function AssetLabelsModal({ assetsToPrint, onClose }: Props) {
  return (
    <Modal title="Cetak Label Aset" size="4xl" onClose={onClose}>
      <Labels assets={assetsToPrint} onClose={onClose} />
    </Modal>
  )
}

function Labels({ assets, onClose }: { assets: Asset[]; onClose: () => void }) {
  // Wraps the grid of labels and nothing else, so the margin advice and the buttons are not part
  // of what is handed to `printDesk`. The hook below and the print button must share this ref.
  const area = useRef<HTMLDivElement>(null)
  usePrintedDesk(area)
  // Screens show two or four columns by width, while `print:grid-cols-4` holds paper to four.
  return (
    <>
      <AppAlert variant="info" className="mb-3">
        Pastikan format pengaturan cetak pada browser di-set tanpa margin (None) dan tanpa header/footer untuk hasil
        terbaik.
      </AppAlert>
      <div ref={area}>
        <div className="grid grid-cols-2 gap-2 sm:grid-cols-4 print:grid-cols-4">
          {assets.map((asset) => (
            <Label key={asset.id} asset={asset} />
          ))}
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton onClick={() => void printDesk(area.current)}>
          <Printer aria-hidden /> Cetak Sekarang
        </AppButton>
      </ModalFooter>
    </>
  )
}

function Label({ asset }: { asset: Asset }) {
  // The limit applies to `scanned` and is measured through a `Blob`, since it counts bytes and not
  // characters: an "é" takes two in UTF-8. 1273 bytes still give a code, 1274 give the text in its
  // place. `CAPACITY` fits level "H", so the two must change together.
  const { scanned, printed } = labelCodes(asset)
  const { jenjang } = useJenjang()
  // `break-inside-avoid` keeps a label from being split across two sheets.
  return (
    <figure className="flex min-w-0 break-inside-avoid flex-col items-center gap-1 rounded-sm border bg-white p-2 text-center text-black print:border-black">
      <p className="text-xs font-bold">SARPRAS {jenjang}</p>
      <p className="text-2xs uppercase">{asset.Location?.nama || 'UMUM'}</p>
      <p className="line-clamp-2 grow text-sm font-medium">{asset.nama}</p>
      {new Blob([scanned]).size <= CAPACITY ? (
        <QrCode text={scanned} margin={1} level="H" className="size-24" />
      ) : (
        <p className="grid size-24 place-items-center text-xs">Generating...</p>
      )}
      <p className="font-mono text-sm font-bold tracking-widest break-all">{printed}</p>
      <figcaption className="text-2xs">Input Manual ID</figcaption>
    </figure>
  )
}
