/*
 * Draws the four rows that head a cooperative's reports beside its logo, straight from the props
 * as they change. Blank texts give way to placeholders, and a logo that is absent or fails to load
 * gives way to /logo.png. The component is memoised, so a parent that renders again with the same
 * three texts does not redraw it.
 */
import { FileSpreadsheet } from 'lucide-react'
import { memo, useState } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { resolveMediaUrl } from '@/core/request'
import { getTenantToday } from '@/core/time'

type Props = {
  /** As they are being typed. */
  cooperativeName: string
  cooperativeLegalNo: string
  effectiveLogoUrl: string
}

/** How the head of the cooperative's reports will read. */
const KopSuratPreview = memo(function KopSuratPreview(props: Props) {
  // Taken when the preview mounts and then kept, so the date stays still while the user types.
  const [today] = useState(() => formatTenantDateTime(getTenantToday()))
  // Trimmed before it is tested below: a name of two blanks becomes empty and shows the
  // placeholder.
  const name = props.cooperativeName.trim().toUpperCase()
  const legalNo = props.cooperativeLegalNo.trim()
  // The order counts: row 0 is drawn bold and cut to one line, the others may wrap, and the index
  // gives the labels R1 to R4.
  const rows = [
    name || 'KOPERASI SEKOLAH KELVORA',
    legalNo ? `Badan Hukum: ${legalNo}` : '(Nomor Badan Hukum Belum Diisi)',
    'LAPORAN REKAPITULASI DATA KEANGGOTAAN & TABUNGAN',
    `Dicetak Pada: ${today}`,
  ]
  return (
    <section className="rounded-lg border bg-surface p-4">
      <h3 className="flex items-center gap-2 text-lg font-semibold">
        <FileSpreadsheet className="size-5 text-muted" aria-hidden /> Pratinjau Kop Laporan
      </h3>
      <p className="text-sm text-muted">Live preview tampilan Kop saat ekspor data ke Excel &amp; PDF</p>
      <div className="my-3 rounded-md border bg-sunken font-mono text-xs">
        <div className="flex justify-between gap-2 border-b px-3 py-1.5 text-faint">
          <span>Excel Sheet View</span>
          <span>Row 1 - 4</span>
        </div>
        <div className="flex items-start gap-3 p-3">
          <Logo key={props.effectiveLogoUrl} address={props.effectiveLogoUrl} />
          <ol className="grid min-w-0 grow gap-1">
            {rows.map((text, row) => (
              <li key={row} className="flex min-w-0 gap-2">
                <span className="text-faint">R{row + 1}:</span>
                <span className={row === 0 ? 'truncate font-bold' : 'min-w-0 break-words'} title={text}>
                  {text}
                </span>
              </li>
            ))}
          </ol>
        </div>
      </div>
      <p className="rounded-md bg-success-soft px-3 py-2 text-sm text-success-ink">
        Pembaruan profil koperasi disimpan secara <b>real-time</b> di database. Ketika diubah, seluruh file Excel/PDF
        yang diunduh otomatis menggunakan data terbaru ini.
      </p>
    </section>
  )
})
export default KopSuratPreview

/**
 * The caller keys this by address, so a new address mounts it afresh. Without that key, one broken
 * address would leave the fallback in place for the working one typed after it.
 */
function Logo({ address }: { address: string }) {
  // If /logo.png fails too, setting true again changes nothing, so the error cannot start a loop
  // of renders.
  const [isBroken, setBroken] = useState(false)
  return (
    <img
      src={(!isBroken && resolveMediaUrl(address)) || '/logo.png'}
      alt="Logo Preview"
      className="size-12 shrink-0 rounded-sm bg-white object-contain"
      onError={() => setBroken(true)}
    />
  )
}
