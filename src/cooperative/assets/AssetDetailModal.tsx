/*
 * Shows one asset's inventory card in a dialog and prints the same card. The facts and remarks are
 * built once and rendered in both places, so screen and paper agree. The print sheet exists only
 * while printing is under way. Nothing is fetched here: the asset comes from the opener, and
 * editing is handed back to it.
 */
import { Pencil, Printer } from 'lucide-react'
import { useState } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { formatTanggal } from '@/core/dates'
import { PaperFacts } from '@/print/preview/PaperTables'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { QrCode } from '@/ui/scan/QrCode'

import { ConditionBadge, StatusBadge } from './AssetBadges'
import { ASSET_CATEGORIES, type CoopAsset } from './rules'

/**
 * Without `onEdit` the edit button is left out, which is how a person without that right sees the
 * card.
 */
type Props = { onClose: () => void; asset: CoopAsset; onEdit?: (asset: CoopAsset) => void }

export default function AssetDetailModal({ onClose, asset, onEdit }: Props) {
  // True from the press until `PrintAtOnce` reports that it is done. It both mounts the sheet and
  // keeps the button busy; it has to return to false, or the next press would change nothing and
  // print nothing.
  const [isPrinting, setPrinting] = useState(false)
  // Entries keep the order written here, on screen and on paper. The labels double as React keys,
  // so each must be unique.
  const tiles = Object.entries({
    'Tanggal Pembelian': formatTanggal(asset.purchaseDate),
    'Harga Perolehan': formatLedgerRupiah(asset.purchasePrice),
    'Kondisi Fisik': <ConditionBadge {...asset} />,
    'Status Penggunaan': <StatusBadge {...asset} />,
    'Kategori Aset': (ASSET_CATEGORIES[asset.category] ?? ASSET_CATEGORIES.OTHER).long,
    'Penanggung Jawab': asset.picName || 'Pengurus Koperasi',
  })
  // With neither a serial number nor notes the element has no children, and `empty:hidden` then
  // removes it together with its margin.
  const remarks = (
    <div className="mt-3 wrap-break-word empty:hidden">
      {asset.serialNumber && (
        <p>
          <b>No. Seri Pabrik:</b> {asset.serialNumber}
        </p>
      )}
      {asset.notes && (
        <p>
          <b>Catatan:</b> {asset.notes}
        </p>
      )}
    </div>
  )
  return (
    <Modal title="Detail Kartu Inventaris Aset" size="xl" onClose={onClose}>
      <Head {...asset} />
      <div className="grid grid-cols-2 gap-2">
        {tiles.map(([label, value]) => (
          <DetailRow key={label} label={label} value={value} />
        ))}
      </div>
      {remarks}
      <ModalFooter>
        <AppButton variant="outline" isLoading={isPrinting} onClick={() => setPrinting(true)}>
          <Printer aria-hidden />
          Cetak Kartu Aset
        </AppButton>
        {onEdit && (
          <AppButton
            variant="outline"
            onClick={() => {
              // Closing has to come first. The page keeps both dialogs in one state, where the
              // last call wins: closing after `onEdit` would wipe out the form just opened.
              onClose()
              onEdit(asset)
            }}
          >
            <Pencil aria-hidden />
            Ubah Data
          </AppButton>
        )}
        <AppButton onClick={onClose}>Tutup</AppButton>
      </ModalFooter>
      {isPrinting && (
        <PrintAtOnce onDone={() => setPrinting(false)}>
          <PrintDocumentSheet>
            <div className="w-[140mm] border border-black p-4">
              <Head {...asset} />
              <PaperFacts rows={tiles} />
              {remarks}
            </div>
          </PrintDocumentSheet>
        </PrintAtOnce>
      )}
    </Modal>
  )
}

/**
 * The QR code holds just the asset's code, the same text that is printed beside it, so the card
 * can still be read by eye.
 */
const Head = ({ name, code, location }: CoopAsset) => (
  <header className="mb-3 flex flex-wrap items-center gap-3 border-b pb-3">
    <QrCode text={code} className="size-20" />
    <div className="min-w-0 grow basis-40 wrap-break-word">
      <p className="text-xs">KOPERASI SEKOLAH</p>
      <p className="text-lg font-semibold">{name}</p>
      <p className="font-mono">{code}</p>
    </div>
    <div className="ml-auto text-right">
      <p className="text-xs">LOKASI</p>
      <p className="font-semibold">{location}</p>
    </div>
  </header>
)
