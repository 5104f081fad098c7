/*
 * Shows the generated PDF in an iframe, or as a notice where the browser has no viewer, and lets
 * the user print, download or open it. usePdf supplies the document. A single mutation serves the
 * ways out: it renews the document, passes it through registered, which enters a letter in the
 * register and redraws it if its numbers changed, and hands the resulting promise to print, save
 * or open. Printing must also wait for the iframe, so two refs hold the URL to be printed and the
 * URL loaded there.
 */
import { useMutation } from '@tanstack/react-query'
import { Download, ExternalLink, FileCheck, FileSearch, Printer, RefreshCw, TriangleAlert } from 'lucide-react'
import { useRef, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { openFile, saveFile } from '@/core/files'
import { formatFileSize } from '@/core/format'
import { errorText, Failure } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Progress } from '@/ui/feedback/Progress'

import {
  hasOwnNumber,
  isLetter,
  letterEntries,
  openNumber,
  printFileName,
  type GenerationRequest,
  type PdfGenerator,
} from './rules'
import { useLetterRegister } from './useLetterRegister'
import { usePdf, type Pdf } from './usePdf'

type Props = {
  module: string
  /** Nothing while something must still be chosen or read. */
  request: GenerationRequest | undefined
  /** What must be chosen. */
  hint?: string
  generate: PdfGenerator
  /** Reads again what could not be read. */
  onReload: () => void
}

/** The document as it will be printed, and the ways out of the screen. */
export function DocumentPreview({ module, request, hint, generate, onReload }: Props) {
  // progress.done counts finished parts, so Working names the part in hand: with done 2 of 5 it
  // says "3 dari 5" and fills the bar to 40.
  const { pdf, isCurrent, error, progress, retry, redraw, renew } = usePdf(request, generate)
  const frame = useRef<HTMLIFrameElement>(null)
  // Printing goes through the iframe. Without a built-in viewer there is none, so the print button
  // is left out and a notice offers to open the file instead.
  const hasViewer = navigator.pdfViewerEnabled

  const register = useLetterRegister()
  // These are refs because the iframe's load handler and a print still waiting must both read the
  // latest value, and a change needs no new rendering. An empty toPrint means that nothing waits
  // to be printed.
  const toPrint = useRef('')
  const inFrame = useRef('')

  /** Whichever way a letter leaves the screen, it bears the number under which it stands in the register. */
  async function registered(shown: Pdf) {
    if (!isLetter(shown.request.selectedPrintType)) return shown
    const entries = letterEntries(module, shown.request, shown.forms)
    // Checked before register is called, so a refused request leaves no entry behind. One letter
    // with a typed number passes; two letters sharing it do not.
    if (entries.length > 1 && hasOwnNumber(module, shown.request)) {
      throw new Failure('Satu nomor hanya untuk satu surat. Kosongkan nomornya: setiap surat mendapat nomor sendiri.')
    }
    const letterNumbers = await register(entries, shown.request.eventDetails).catch((error: unknown) => {
      // Not every office may enter letters. Its copy is numbered by who may.
      if (error instanceof Failure && error.status === 403) return undefined
      // Any other failure rejects the promise given to the way out, so save and print stop before
      // a file leaves.
      throw error
    })
    // Without the right to register, the user still gets the copy as shown, only with a warning
    // that it has no entry yet.
    if (!letterNumbers) {
      toastWarning(
        'Surat ini belum tercatat di agenda surat keluar. Sampaikan ke Tata Usaha agar dicatat dan diberi nomor.',
      )
      return shown
    }
    // Compared as text, which also covers a document not yet numbered: its letterNumbers are
    // undefined and equal no object, so it is redrawn with the numbers. Released again with the
    // same numbers, it is used as it stands.
    const isDrawn = JSON.stringify(letterNumbers) === JSON.stringify(shown.request.letterNumbers)
    return isDrawn ? shown : redraw({ ...shown.request, letterNumbers })
  }
  const release = useMutation({
    // The way out is started at once with a promise and decides itself when to wait for it. If
    // there is no document, or the form has moved on, nothing is released.
    mutationFn: async (way: (pdf: Promise<Pdf>, name: string) => Promise<unknown>) =>
      pdf && isCurrent && way(renew(pdf).then(registered), printFileName(module, pdf.request)),
    onError: (failure) => toast.error(errorText(failure, 'Dokumen tidak dapat disimpan.')),
  })
  /** Once the document is in the frame. By then the form may have brought another one there. */
  function openPrinting() {
    // Called from two sides, and whichever comes last prints. If the file is already in the frame,
    // no load follows and print itself gets through here. If it has a new URL, print finds the old
    // one in inFrame and returns, and the load handler calls again once the new file is there.
    if (toPrint.current !== inFrame.current) return
    // Emptied before printing, so that a later load of the same URL does not open the print dialog
    // again.
    toPrint.current = ''
    frame.current?.contentWindow?.print()
  }
  async function print(file: Promise<Pdf>) {
    toPrint.current = (await file).url
    openPrinting()
  }
  // A running release also blocks the buttons, so a second click cannot start another registration
  // beside the first.
  const isBusy = !isCurrent || release.isPending
  return (
    <SectionCard
      title="Pratinjau"
      fullWidth
      noPadding
      actions={
        <>
          {hasViewer && (
            <AppButton variant="outline" size="sm" disabled={isBusy} onClick={() => release.mutate(print)}>
              <Printer aria-hidden /> Cetak
            </AppButton>
          )}
          <AppButton size="sm" disabled={isBusy} onClick={() => release.mutate(save)}>
            <Download aria-hidden /> Unduh PDF
          </AppButton>
        </>
      }
    >
      <div className="relative grid">
        {isCurrent && pdf && (
          <Remarks
            module={module}
            pdf={pdf}
            onRetry={() => {
              // The records that failed are asked for again as well as the document; after a plain
              // drawing error, retry alone is enough.
              onReload()
              retry()
            }}
          />
        )}
        {hint ? (
          <Notice icon={FileSearch} title="Belum ada dokumen" text={hint} />
        ) : error ? (
          <div role="alert">
            <Notice
              icon={TriangleAlert}
              tone="danger"
              title="Dokumen gagal dibuat"
              text={errorText(error, 'Periksa pilihan dokumen, lalu coba lagi.')}
            >
              <AppButton variant="outline" onClick={retry}>
                <RefreshCw aria-hidden /> Coba lagi
              </AppButton>
            </Notice>
          </div>
        ) : pdf && hasViewer ? (
          // The viewer's own buttons would save the document without its name and without an entry in the register. In the
          // same frame, "Back" would lead to the document before.
          <iframe
            key={pdf.url}
            ref={frame}
            src={`${pdf.url}#toolbar=0&navpanes=0&view=FitH`}
            title="Pratinjau dokumen"
            onLoad={() => {
              // Must be set before openPrinting, which compares it. The key on the iframe makes a
              // new element for a new URL, so its load is reported here.
              inFrame.current = pdf.url
              openPrinting()
            }}
            className="h-[calc(100dvh-12rem)] min-h-96 w-full border-0 bg-desk"
          />
        ) : pdf ? (
          <Notice
            icon={FileCheck}
            title="Dokumen siap"
            text={`${printFileName(module, pdf.request)} (${formatFileSize(pdf.file.size)})`}
          >
            <AppButton variant="outline" disabled={isBusy} onClick={() => release.mutate(open)}>
              <ExternalLink aria-hidden /> Buka Dokumen
            </AppButton>
          </Notice>
        ) : (
          <div className="h-96" />
        )}
        {!hint && !error && (!isCurrent || progress) && <Working progress={progress} />}
      </div>
    </SectionCard>
  )
}

/** Covers the document that the form no longer describes. */
const Working = ({ progress }: Pick<ReturnType<typeof usePdf>, 'progress'>) => (
  <div
    role="status"
    className="absolute inset-0 grid content-start justify-items-center gap-3 bg-surface pt-28 text-muted opacity-90"
  >
    <LoadingIndicator size="lg" aria-hidden />
    <span>
      Menyusun dokumen{progress && progress.total > 1 ? `: ${progress.done + 1} dari ${progress.total}` : '...'}
    </span>
    {progress && progress.total > 1 && <Progress className="w-56" value={(100 * progress.done) / progress.total} />}
  </div>
)

/**
 * Tells what a current document lacks and, for a letter, how it stands in the register. A
 * nomorSurat still equal to openNumber(module) counts as left open and is announced as
 * "berikutnya".
 */
function Remarks({ module, pdf, onRetry }: { module: string; pdf: Pdf; onRetry: () => void }) {
  const { selectedPrintType, eventDetails, letterNumbers } = pdf.request
  // Empty until the letter is registered, which selects the sentence about what will happen on
  // release. Up to three numbers are listed; from four on only the ends are named, so 11, 12, 13,
  // 14 reads "11 s.d. 14".
  const numbers = Object.values(letterNumbers ?? {})
  const remark = (text: ReactNode) => <p className="border-b px-4 py-2 text-sm text-muted">{text}</p>
  return (
    <>
      {pdf.missing.length > 0 && (
        <AppAlert variant="warning" className="rounded-none border-x-0 border-t-0">
          <div className="flex flex-wrap items-center justify-between gap-2">
            <span>Dokumen belum lengkap. Gagal dimuat: {pdf.missing.join(', ')}.</span>
            <AppButton variant="outline" size="sm" onClick={onRetry}>
              <RefreshCw aria-hidden /> Coba lagi
            </AppButton>
          </div>
        </AppAlert>
      )}
      {isLetter(selectedPrintType) &&
        remark(
          numbers.length
            ? `Tercatat di agenda surat keluar dengan nomor ${numbers.length > 3 ? `${numbers[0]} s.d. ${numbers.at(-1)}` : numbers.join(', ')}.`
            : `Saat diunduh atau dicetak, surat ini dicatat di agenda surat keluar dengan nomor ${
                eventDetails.nomorSurat === openNumber(module) ? 'berikutnya' : eventDetails.nomorSurat
              }.`,
        )}
    </>
  )
}

/**
 * Waits for registration first: if that fails, saveFile is not reached.
 */
const save = async (pdf: Promise<Pdf>, name: string) => saveFile((await pdf).file, name)

/**
 * Unlike save, this hands openFile the promise, so openFile is called before the file is ready.
 */
const open = (pdf: Promise<Pdf>, name: string) =>
  openFile(
    pdf.then(({ file }) => file),
    name,
  )
