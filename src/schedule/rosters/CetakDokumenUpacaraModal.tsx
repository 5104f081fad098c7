/*
 * Previews a semester's ceremony roster as a PDF and lets the user download or print it. The
 * roster is read for the given year and semester, with the page's own entries as a fallback, and
 * `useCeremonyPdf` makes the document from it. Changing the logo option or the data calls for a
 * new document; until that is ready the old one stays in view, while the download and print
 * buttons are disabled through `isCurrent`.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, FileCheck, FileText, Printer } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { isNativeApp } from '@/core/phone'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { ceremonyFileName, type PembinaUpacara } from './ceremonies'
import { pembinaUpacaraQueries } from './queries'
import { useCeremonyPdf } from './useCeremonyPdf'

type Props = {
  onClose: () => void
  /**
   * Without a year the semester's roster is not requested, and the entries in `schedules` are
   * used.
   */
  tahunPelajaranId?: string
  semesterId?: string
  /**
   * The two names are for display: they go into the heading, the document and the file name, not
   * into the query.
   */
  tahunAjaranNama?: string
  semesterNama?: string
  /** What the page holds: printed if the semester's own roster cannot be read. */
  schedules?: PembinaUpacara[]
}

/** A semester's ceremony roster as the principal signs it. */
export default function CetakDokumenUpacaraModal({ ...document }: Props) {
  // `document` is the props object here and hides the browser's global of that name.
  return (
    <Modal
      title="Cetak Dokumen Resmi Jadwal Pembina Upacara"
      size="full"
      className="h-dvh"
      contentClassName="flex flex-col gap-3"
      onClose={document.onClose}
    >
      <Document {...document} />
    </Modal>
  )
}

/**
 * One shared array, so that the hook is not handed a new empty list in each render.
 */
const none: PembinaUpacara[] = []

function Document({ tahunPelajaranId, semesterId, tahunAjaranNama, semesterNama, ...props }: Props) {
  const roster = useQuery({
    ...pembinaUpacaraQueries.list({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    enabled: !!tahunPelajaranId,
    staleTime: 30_000,
  })
  // `undefined` means that the first read is still running. After it, the semester's own roster
  // wins even if it is empty, since `??` passes over only null and undefined. The page's entries
  // count when there is no data, after a failed read or without a year.
  const schedules = roster.isLoading ? undefined : (roster.data ?? (props.schedules?.length ? props.schedules : none))
  const [includeSchoolLogo, setIncludeLogo] = useState(true)
  // `pdf` may still be the previous document, so its presence alone does not show that it matches
  // the current data and options; `isCurrent` tells that.
  const { unread, pdf, isCurrent, hasFailed } = useCeremonyPdf({
    schedules,
    tahunAjaranNama,
    semesterNama,
    includeSchoolLogo,
  })
  const fileName = ceremonyFileName(tahunAjaranNama, semesterNama)

  // Does nothing before a document exists. A failed save is caught here and shown as a toast,
  // which is why the button can ignore the promise.
  const download = () =>
    pdf && saveFile(pdf.file, fileName).catch((error) => toast.error(errorText(error, 'Dokumen tidak dapat disimpan.')))
  // Printing waits for the tab's load event, as the PDF is not there yet when `window.open`
  // returns. If the browser blocks the tab, the result is null and the optional calls do nothing.
  function print() {
    const tab = window.open(pdf?.url)
    tab?.addEventListener('load', () => tab.print())
  }

  // The preview has three cases: no document yet, a browser that can show PDFs inline, and one
  // that cannot and is offered the download. The frame is keyed by the URL, so a new document gets
  // a new frame. The loading bar lies over the preview and gives way once the document is current
  // or has failed. The warning about the roster appears only if the read failed with no earlier
  // data to show.
  return (
    <>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <div className="mr-auto">
          <p className="flex flex-wrap items-center gap-x-2 font-semibold">
            {`Konteks Akademik: ${tahunAjaranNama || '-'}${semesterNama ? ` (${semesterNama})` : ''}`}
            <Badge>{schedules ? `${schedules.length} Sesi Terjadwal` : 'Memuat data...'}</Badge>
          </p>
          <p className="text-sm text-muted">
            Engine cetak otomatis mengambil data jadwal resmi yang terdaftar pada semester ini.
          </p>
        </div>
        <Checkbox
          label="Sertakan Logo Sekolah (Kanan Kop Surat)"
          checked={includeSchoolLogo}
          onCheckedChange={setIncludeLogo}
        />
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" disabled={!isCurrent} onClick={() => void download()}>
            <Download aria-hidden /> Unduh PDF
          </AppButton>
          {/* The phone app's web view has no print dialog. */}
          {!isNativeApp() && (
            <AppButton disabled={!isCurrent} onClick={print}>
              <Printer aria-hidden /> Cetak Fisik Sekarang
            </AppButton>
          )}
        </div>
      </div>
      {roster.isError && !roster.data && (
        <AppAlert variant="warning">
          Jadwal semester ini gagal dimuat. Dokumen hanya memuat jadwal yang sedang tampil di halaman.
        </AppAlert>
      )}
      {unread && <FailedRead query={unread} name="Data sekolah" />}
      {hasFailed && <AppAlert variant="destructive">Dokumen gagal dibuat. Tutup, lalu coba lagi.</AppAlert>}
      <div className="relative grid min-h-56 grow place-items-center overflow-hidden rounded-md bg-sunken">
        {!pdf ? (
          <Notice
            icon={FileText}
            title="Menyiapkan Pratinjau"
            text="Dokumen resmi berformat Kop Surat sedang disiapkan."
          />
        ) : navigator.pdfViewerEnabled ? (
          <iframe
            key={pdf.url}
            title="Pratinjau Dokumen Resmi Upacara"
            src={`${pdf.url}#toolbar=1&navpanes=0&pagemode=none`}
            className="absolute inset-0 size-full"
          />
        ) : (
          <Notice
            icon={FileCheck}
            title="Dokumen siap"
            text="Perangkat ini tidak menampilkan PDF. Unduh untuk melihatnya."
          />
        )}
        {!isCurrent && !hasFailed && (
          <LoadingIndicator
            className="absolute inset-x-0 top-0 bg-surface p-3"
            text={
              schedules
                ? 'Me-render dokumen resmi dengan Kop Surat & Tanda Tangan...'
                : 'Mengambil data jadwal upacara berdasarkan konteks akademik terpilih...'
            }
          />
        )}
      </div>
      <ModalFooter className="mt-0 items-center">
        <p className="mr-auto text-sm text-muted max-sm:basis-full!">
          Dokumen resmi ini ditandatangani oleh Kepala Sekolah dan siap diarsipkan atau dibagikan ke dewan guru.
        </p>
        <AppButton variant="outline" onClick={props.onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </>
  )
}
