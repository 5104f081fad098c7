/*
 * Previews the attendance sheet for one meeting and exports it as a PDF. The QR code holds the
 * link built by rapatLink from the server's origin and the meeting's tenant, token and id, and the
 * token is also printed below it. The preview and the PDF share one element: the ref marks the
 * sheet that the exporter captures.
 */
import { useRef } from 'react'

import { getServerOrigin } from '@/core/server'
import { LetterSheet } from '@/print/preview/Letter'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { QrCode } from '@/ui/scan/QrCode'

import { RapatHeading } from './RapatHeading'
import { exportRapatQrSheetPdf } from './rapatPdf'
import { leaderOf, rapatLink, type Rapat } from './rules'

/**
 * The meeting is used as the caller hands it over, with no fetch here, so it must already carry
 * its qr_token and tenant_id for the link to be complete.
 */
type Props = { rapat?: Rapat | null; onClose: () => void }

/**
 * Printed as a numbered list in this order. Each text is also its React key, so no two steps may
 * read the same.
 */
const steps = [
  'Nyalakan koneksi internet dan buka aplikasi kamera / browser di smartphone Anda.',
  'Arahkan kamera ke Kode QR di atas sampai muncul tautan konfirmasi kehadiran rapat.',
  'Pilih nama Anda atau masukkan NIP / NISN / Nomor Identitas untuk mencatat kehadiran.',
  'Jika mengalami kendala teknis pemindaian, silakan melapor ke Notulis / Panitia untuk pencatatan manual.',
]

/** The sheet at the door, whose code the participants scan. */
export default function RapatQrSheetModal({ rapat, onClose }: Props) {
  // Read only at the click on download; were it still null then, the exporter would return without
  // doing anything.
  const paper = useRef<HTMLDivElement>(null)
  // Stays below useRef, because hooks must run in the same order on every render, with or without
  // a meeting.
  if (!rapat) return null
  return (
    <UniversalDocumentModal
      title="Lembar Presensi QR Resmi Rapat"
      subtitle={`${rapat.judul_rapat} • Format Cetak A4 Portrait`}
      allowLogoToggles
      onDownloadPdf={() => exportRapatQrSheetPdf(paper.current, rapat)}
      onClose={onClose}
    >
      <div ref={paper}>
        <LetterSheet points={10}>
          <RapatHeading title="LEMBAR PRESENSI KEHADIRAN RAPAT" rapat={rapat} />
          <figure className="grid justify-items-center gap-1 border-2 border-dashed border-black p-3">
            <p className="font-bold">SCAN KODE QR DI BAWAH INI UNTUK PRESENSI MANDIRI</p>
            <QrCode
              text={rapatLink(rapat, getServerOrigin())}
              level="H"
              colour="#0f172a"
              style={{ width: 270, height: 270 }}
            />
            <p>Arahkan kamera smartphone atau aplikasi pemindai QR ke kode di atas.</p>
            <p>
              Token Sesi: <b className="font-mono">{rapat.qr_token}</b>
            </p>
          </figure>
          <section>
            <h2 className="font-bold">Petunjuk Kehadiran:</h2>
            <ol className="list-decimal pl-5">
              {steps.map((step) => (
                <li key={step}>{step}</li>
              ))}
            </ol>
          </section>
          <div className="ml-auto w-[75mm] break-inside-avoid text-center">
            <p>Mengetahui / Penanggung Jawab,</p>
            <p>{leaderOf(rapat)}</p>
            <p className="mt-14 font-bold underline">{leaderOf(rapat)}</p>
            <p>Pimpinan Rapat</p>
          </div>
        </LetterSheet>
      </div>
    </UniversalDocumentModal>
  )
}
