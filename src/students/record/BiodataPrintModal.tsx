/*
 * Draws a student's biodata sheet as a PDF when the dialog opens, then previews, prints or saves
 * it. The query yields a blob URL and a file name, and all three uses share that URL. The effect's
 * cleanup revokes it a minute after the document is replaced or the dialog closed.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, FileCheck, Printer } from 'lucide-react'
import { useEffect, useRef } from 'react'

import { useWrite } from '@/core/cache'
import { saveFile } from '@/core/files'
import { loadBiodata } from '@/grades/papers/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Notice, Reading } from '@/ui/feedback/Feedback'

type Props = {
  siswaId: string
  /** The report period, whose settings say where and when the sheet is signed. */
  tahunPelajaranId?: string
  semesterId?: string
  onClose: () => void
}

/** The report card's cover and biodata sheet of one student, to be printed or saved. */
export default function BiodataPrintModal({ onClose, ...job }: Props) {
  // `job` holds all props but `onClose` and is both the key and the builder's input, so another
  // student or period draws a new sheet. Nothing is cached after closing, since a kept result
  // would point to a revoked URL.
  const drawing = useQuery({
    queryKey: ['siswa', 'biodata-pdf', job],
    queryFn: async () => (await loadBiodata()).buildBiodataSiswaPdf(job),
    gcTime: 0,
  })
  const pdf = drawing.data
  // The browser may still be reading it.
  useEffect(() => pdf && (() => void setTimeout(() => URL.revokeObjectURL(pdf.blobUrl), 60_000)), [pdf])
  // Reads the file back from its blob URL, so it must run before that is revoked.
  const save = useWrite(
    async ({ blobUrl, filename }: NonNullable<typeof pdf>) => saveFile(await (await fetch(blobUrl)).blob(), filename),
    [],
    { failed: 'Dokumen tidak dapat disimpan.' },
  )
  // Printing goes through the frame's own window, so the sheet is printed and not the page around
  // it. Without a viewer there is no frame, hence no print button.
  const frame = useRef<HTMLIFrameElement>(null)
  // Phones have no PDF viewer inside a page.
  const hasViewer = navigator.pdfViewerEnabled
  return (
    <Modal title="Biodata Siswa" size="4xl" onClose={onClose}>
      {!pdf && <Reading query={drawing} name="Biodata siswa" />}
      {pdf && !hasViewer && <Notice icon={FileCheck} title="Dokumen siap" text={pdf.filename} />}
      {pdf && hasViewer && (
        <iframe
          key={pdf.blobUrl}
          ref={frame}
          src={`${pdf.blobUrl}#toolbar=0&navpanes=0&view=FitH`}
          title="Pratinjau biodata"
          className="h-[65dvh] w-full border-0 bg-desk"
        />
      )}
      <ModalFooter>
        {hasViewer && (
          <AppButton variant="outline" disabled={!pdf} onClick={() => frame.current?.contentWindow?.print()}>
            <Printer aria-hidden /> Cetak
          </AppButton>
        )}
        <AppButton disabled={!pdf} isLoading={save.isPending} onClick={() => pdf && save.mutate(pdf)}>
          {!save.isPending && <Download aria-hidden />} Unduh PDF
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
