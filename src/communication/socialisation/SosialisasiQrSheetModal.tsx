/*
 * Lays out a single sheet with the meeting's facts, a large QR code and instructions, and offers
 * it as a PDF captured from the preview. The code holds the self-attendance link with tenant and
 * token. A phone's camera can open that link, while `TeacherSosialisasiScanModal` takes only the
 * token out of it.
 */
import { useRef } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { getTenantNow } from '@/core/time'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { QrCode } from '@/ui/scan/QrCode'

import { attendanceLinkOf } from './attendanceLink'
import { downloadFailure, MeetingFacts, PaperTitle } from './MeetingFacts'
import { eventNameOf, meetingDay, paperFileName, type SosialisasiSession } from './rules'

/**
 * The dialog may be rendered before there is a session; it then shows nothing.
 */
type Props = { session: SosialisasiSession | null | undefined; onClose: () => void }

/** The sheet at the door, whose code teachers scan. */
export default function SosialisasiQrSheetModal({ session, onClose }: Props) {
  // Called before the early return, as hooks must run in the same order on every render.
  const paper = useRef<HTMLDivElement>(null)
  if (!session) return null
  // Undefined if the session has no tenant or no token. The frame then shows the waiting text
  // instead of a code, and keeps its fixed size of 350 by 350, so the rest of the sheet does not
  // move.
  const link = attendanceLinkOf(session)
  // Built like the name of the minutes but with its own prefix, so both papers of one meeting can
  // lie in the same folder.
  const fileName = paperFileName('QR_Presensi', 'Lembar_QR_Sosialisasi', session)

  async function download() {
    // Loaded at the first download rather than with the dialog.
    const { offerPdf } = await import('@/print/capture/offerPdf')
    // The capture takes the sheet as it is rendered at this moment, including the printing time at
    // its foot, which dates from the last render and not from the click.
    await offerPdf(paper.current!, {
      fileName,
      scale: 2.5,
      quality: 0.98,
      loading: 'Menyiapkan Lembar Cetak QR PDF...',
      done: 'Lembar QR Presensi berhasil diunduh!',
      failed: downloadFailure,
    })
  }

  // Level `H` is the strongest error correction that QR codes have, so a sheet that is partly
  // smudged or covered can still be read. Without a `notulis`, a general title stands above the
  // signature's last line.
  return (
    <UniversalDocumentModal
      title="Lembar Cetak QR Presensi Rapat Sosialisasi"
      subtitle={`${eventNameOf(session)} • ${meetingDay(session)}`}
      documentTitle={fileName}
      allowLogoToggles
      downloadPdfText="Unduh Lembar QR (PDF)"
      onDownloadPdf={download}
      onClose={onClose}
    >
      <div ref={paper}>
        <PrintDocumentSheet footerText="Lembar Registrasi & Presensi Digital • Dicetak Otomatis oleh Sistem Kelvora">
          <PrintHeader />
          <PaperTitle title="LEMBAR REGISTRASI & PRESENSI QR RAPAT SOSIALISASI" subject={eventNameOf(session)} />
          <MeetingFacts session={session} />
          <figure className="grid justify-items-center gap-1">
            <div className="grid place-items-center border-4 border-black p-3" style={{ width: 350, height: 350 }}>
              {link ? <QrCode text={link} level="H" colour="#0f172a" className="size-full" /> : 'Memuat QR Code...'}
            </div>
            <figcaption style={{ fontSize: 14 }}>
              TOKEN SESI: <b>{session.qr_token}</b>
            </figcaption>
          </figure>
          <section className="my-3 border border-black px-4 py-2">
            <h2 className="font-bold">📱 Panduan Pengisian Presensi Peserta:</h2>
            <ol className="list-decimal pl-5">
              <li>
                Buka aplikasi <b>Kamera</b> atau <b>Pemindai QR</b> di smartphone Anda.
              </li>
              <li>Arahkan kamera ke kode QR di atas hingga muncul tautan presensi di layar.</li>
              <li>
                Pilih nama Anda dari daftar peserta, lalu tekan tombol <b>"Konfirmasi Kehadiran"</b>.
              </li>
              <li>Kehadiran Anda akan langsung terverifikasi otomatis pada sistem Berita Acara Rapat.</li>
            </ol>
          </section>
          <div className="flex break-inside-avoid items-end justify-between gap-6">
            <div>
              <p>Dokumen dicetak pada: {formatTenantDateTime(getTenantNow())}</p>
              <p>ID Sesi: {session.id}</p>
            </div>
            <div className="text-center">
              <p>Panitia Pelaksana Sosialisasi,</p>
              <p className="mt-14 font-bold underline">{session.notulis || 'Panitia Pelaksana'}</p>
              <p>Koordinator Administrasi</p>
            </div>
          </div>
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}
