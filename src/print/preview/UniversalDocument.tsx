/*
 * Puts a document on a print desk, in a dialog or within a page, and lets it out by printing, PDF
 * or WhatsApp. Both shells wrap DocumentDesk, which holds the zoom, the switches' choices and the
 * progress text. The choices go down to the sheets through DeskChoices, while DeskId carries the
 * id under which useReadiness watches the desk. Until that says ready, the ways out are disabled.
 * They pass through leave and run inside an ActionButton, which shows that it is busy and reports
 * a failure.
 */
import clsx from 'clsx'
import { Download, MessageCircle, Printer, RectangleHorizontal, RectangleVertical } from 'lucide-react'
import { Suspense, useEffect, useId, useRef, useState, type ComponentProps, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { SendDocumentWaModal } from '@/communication/sending/embeds'
import { isNativeApp } from '@/core/phone'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Modal } from '@/ui/dialog/Modal'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { OnDemand } from '@/ui/form/OnDemand'

import { DeskChoices } from './choices'
import { sanitizePdfFileName } from './fileName'
import { PrintDeskCanvas } from './PrintDeskCanvas'
import { printDesk } from './printing'
import { DeskId, useDocumentRead, useReadiness } from './readiness'
import { ReadinessAlert } from './ReadinessAlert'
import type { Orientation, ZoomMode } from './zoom'

type DocumentProps = {
  title: string
  subtitle?: ReactNode
  /** Names the file; the title does so otherwise. */
  documentTitle?: string
  orientation?: Orientation
  /** Without a handler the desk itself turns the sheets, if they don't say how they lie. The logos' switches likewise. */
  allowOrientationToggle?: boolean
  /**
   * With this the caller owns the orientation and must pass the new one back, or the sheets stay
   * as they lie.
   */
  onOrientationChange?: (orientation: Orientation) => void
  allowLogoToggles?: boolean
  showLogoDaerah?: boolean
  showLogoSekolah?: boolean
  onToggleLogoDaerah?: (isShown: boolean) => void
  onToggleLogoSekolah?: (isShown: boolean) => void
  /** Is waited for before the paper is printed, saved or sent: what leaves the school is in its register. */
  beforeLeaving?: () => Promise<unknown>
  /** In place of the browser's print dialog. */
  onPrint?: () => unknown
  printButtonText?: string
  /** In place of the desk's own PDF. */
  onDownloadPdf?: () => unknown
  downloadPdfText?: string
  /**
   * Adds a button and, as a PDF of the caller's own, takes the place of the desk's, just as a
   * batch does.
   */
  onExportPdf?: () => unknown
  isExportingPdf?: boolean
  onDownloadBatchPdf?: () => unknown
  isBatchDownloading?: boolean
  batchDownloadButtonText?: string
  /** What goes with it by WhatsApp. */
  waCaption?: string
  subHeader?: ReactNode
  extraActions?: ReactNode
  /** A panel beside the preview, on phones below it. */
  aside?: ReactNode
  /** Document sheets, or blocks that hold them. */
  children: ReactNode
}

/**
 * Follows the dialog's own prop, so a width that Modal learns is accepted here without a change.
 */
type ModalWidth = ComponentProps<typeof Modal>['maxWidth']
type ModalProps = DocumentProps & {
  isOpen?: boolean
  onClose: () => void
  /**
   * Counts only when maxWidthClass is not given.
   */
  size?: ModalWidth
  maxWidthClass?: ModalWidth
}

/** Shows a document as it will be on paper, to be printed, saved as a PDF or sent by WhatsApp. */
export function UniversalDocumentModal({ isOpen, onClose, size = '6xl', maxWidthClass = size, ...rest }: ModalProps) {
  // Labels the dialog and also serves as the id that the desk's readiness goes by.
  const titleId = useId()
  return (
    <Modal
      isOpen={isOpen}
      onClose={onClose}
      maxWidth={maxWidthClass}
      labelledBy={titleId}
      contentClassName="flex flex-col overflow-hidden! p-0"
    >
      <DocumentDesk {...rest} titleId={titleId} isDialog />
    </Modal>
  )
}

/** The same desk as a part of a page. */
export function UniversalDocumentTab(props: DocumentProps) {
  // The useId call stands in the markup but runs on every render, as a hook must.
  return (
    <section className="flex flex-col overflow-hidden rounded-lg border bg-surface">
      <DocumentDesk {...props} titleId={useId()} />
    </section>
  )
}

function DocumentDesk({ titleId, isDialog, ...document }: DocumentProps & { titleId: string; isDialog?: boolean }) {
  const { title, subtitle, subHeader, extraActions, children } = document
  const desk = useRef<HTMLDivElement>(null)
  // The PDF, the printing and the readiness check work on this element; the WhatsApp form gets the
  // desk element instead.
  const canvas = useRef<HTMLDivElement>(null)
  const [zoomMode, setZoomMode] = useState<ZoomMode>('fit')
  // The sheets get the choices by context; the canvas, the PDF and the WhatsApp form are told the
  // orientation alone.
  const [choices, choose] = useChoices(document)
  // Empty when no PDF is being made; any text covers the preview.
  const [progress, setProgress] = useState('')
  // A second press on the WhatsApp button closes the form at once, without passing through leave
  // again.
  const [isSending, setSending] = useState(false)
  const readiness = useReadiness(titleId, canvas)
  const { isReady } = readiness
  // The panel may be a new element at each render of the caller, so the effect below watches only
  // whether there is one. Otherwise it would send resize events on every such render.
  const hasAside = !!document.aside
  // The sheets are fitted anew to the room that the panel leaves.
  useEffect(() => (hasAside ? refit() : undefined), [hasAside])
  // The first name that is not blank wins: with two spaces as documentTitle and Surat as title,
  // the file is named after Surat.
  const fileName = sanitizePdfFileName([document.documentTitle, title].find((name) => name?.trim()))

  // When beforeLeaving rejects, the way is not taken and the rejection reaches the ActionButton.
  // Waiting for the way, too, keeps the button busy until the work is done.
  const leave = async (way: () => unknown) => {
    await document.beforeLeaving?.()
    await way()
  }
  // Makes the PDF from the sheets in the canvas, counting them in the progress text. Errors are
  // not caught here but pass through leave to the button that started it.
  const savePdf = async () => {
    setProgress('Menyiapkan PDF...')
    try {
      // The exporter's code is loaded when it is first asked for, not with the desk.
      const { exportPrintSheetsToPdf } = await import('@/print/capture/exportPrintSheetsToPdf')
      await exportPrintSheetsToPdf(canvas.current!, fileName, choices.orientation, (sheet, total) =>
        setProgress(`Memproses lembar ${sheet} dari ${total}...`),
      )
    } finally {
      // Runs after a failure as well, or the progress text would stay over the preview.
      setProgress('')
    }
  }

  return (
    <>
      <div className={clsx('flex shrink-0 flex-wrap items-center gap-x-4 border-b', isDialog && 'sm:pr-12')}>
        <div className={clsx('min-w-0 grow basis-64 px-5 py-2.5', isDialog && 'max-sm:pr-14')}>
          <h2 id={titleId} className="text-lg leading-snug font-semibold">
            {title}
          </h2>
          {subtitle && <p className="text-sm text-muted">{subtitle}</p>}
        </div>
        <div className="flex flex-wrap items-center gap-2 px-3 pb-2.5 max-sm:w-full max-sm:*:grow sm:py-2">
          <ActionButton
            isReady={isReady}
            icon={MessageCircle}
            label="Kirim WhatsApp"
            onRun={() => (isSending ? setSending(false) : leave(() => setSending(true)))}
          >
            <span className="max-lg:hidden">Kirim WhatsApp</span>
          </ActionButton>
          <DocumentActions
            {...document}
            isReady={isReady}
            leave={leave}
            savePdf={savePdf}
            print={() => printDesk(canvas.current, document.onPrint)}
          />
        </div>
      </div>
      <div className="flex shrink-0 flex-wrap items-center gap-x-5 gap-y-2 border-b px-5 py-2 empty:hidden">
        <Switches document={document} choices={choices} choose={choose} />
        {subHeader}
        {extraActions}
      </div>
      <ReadinessAlert {...readiness} />
      {isSending && (
        <OnDemand>
          <SendDocumentWaModal
            onClose={() => setSending(false)}
            deskRef={desk}
            orientation={choices.orientation}
            defaultFileName={fileName}
            defaultCaption={document.waCaption}
          />
        </OnDemand>
      )}
      <div className={clsx('relative flex min-h-0 flex-col', document.aside && 'md:pr-80')}>
        <DeskChoices value={choices}>
          <PrintDeskCanvas
            orientation={choices.orientation}
            zoomMode={zoomMode}
            onZoomModeChange={setZoomMode}
            deskRef={desk}
            canvasRef={canvas}
          >
            {/* The browser's own print command cannot be held back. */}
            {!isReady && <p className="hidden font-bold print:block">DOKUMEN BELUM LENGKAP</p>}
            <DeskId value={titleId}>
              <Suspense fallback={<SheetsToCome />}>{children}</Suspense>
            </DeskId>
          </PrintDeskCanvas>
        </DeskChoices>
        {document.aside && (
          <aside className="shrink-0 overflow-y-auto border-t max-md:max-h-[40dvh] md:absolute md:inset-y-0 md:right-0 md:w-80 md:border-t-0 md:border-l print:hidden">
            {document.aside}
          </aside>
        )}
        {readiness.isWaiting && !progress && (
          <LoadingIndicator
            size="sm"
            text="Menyiapkan dokumen..."
            className="absolute top-3 flex-row self-center rounded-lg border bg-raised px-3 py-1.5 font-medium shadow-pop"
          />
        )}
        {/* The sheets are laid out at full size meanwhile. */}
        {progress && (
          <p role="status" className="absolute inset-0 z-10 grid place-items-center bg-desk text-base font-medium">
            {progress}
          </p>
        )}
      </div>
    </>
  )
}

/**
 * Lets whoever listens for window resizing measure again: at once and, through the returned
 * cleanup, when the panel goes or the desk is unmounted.
 */
function refit() {
  dispatchEvent(new Event('resize'))
  return () => void dispatchEvent(new Event('resize'))
}

/**
 * Stands outside the component so that each render passes the same object. There is nothing to ask
 * for again, so refetch is empty.
 */
const loading = { isLoading: true, isError: false, refetch: () => {} }

/** Stands in for sheets whose code is still on its way. */
function SheetsToCome() {
  // For as long as this fallback is mounted the desk has a read under way, so the empty canvas
  // does not count as a finished document. Once the sheets' code has come, the fallback goes and
  // the read with it.
  useDocumentRead('Dokumen', loading)
  return <div className="h-96" />
}

type ActionProps = DocumentProps & {
  isReady: boolean
  leave: (way: () => unknown) => Promise<void>
  savePdf: () => Promise<void>
  print: () => Promise<void>
}

function DocumentActions({ isReady, leave, savePdf, print, ...document }: ActionProps) {
  const { onDownloadPdf, onExportPdf, onDownloadBatchPdf } = document
  // One handler of the caller is enough to drop the desk's own PDF. With onExportPdf alone there
  // is an export button but no download, and downloadPdfText then names the export; with
  // onDownloadPdf as well, the text belongs to the download. With no handler the download runs
  // savePdf.
  const isCallers = onDownloadPdf ?? onExportPdf ?? onDownloadBatchPdf
  // The phone app's web view has no print dialog: there the PDF is the document's way out.
  const canPrint = !isNativeApp()
  return (
    <>
      {onDownloadBatchPdf && (
        <ActionButton
          isReady={isReady}
          onRun={() => leave(onDownloadBatchPdf)}
          isLoading={document.isBatchDownloading}
          icon={Download}
        >
          {document.batchDownloadButtonText ?? 'Unduh Semua (PDF)'}
        </ActionButton>
      )}
      {onExportPdf && (
        <ActionButton
          isReady={isReady}
          onRun={() => leave(onExportPdf)}
          isLoading={document.isExportingPdf}
          icon={Download}
        >
          {(!onDownloadPdf && document.downloadPdfText) || 'Ekspor PDF'}
        </ActionButton>
      )}
      {(onDownloadPdf || !isCallers) && (
        <ActionButton
          isReady={isReady}
          onRun={() => leave(onDownloadPdf ?? savePdf)}
          icon={Download}
          isMain={!canPrint}
        >
          {document.downloadPdfText ?? 'Unduh PDF (A4)'}
        </ActionButton>
      )}
      {canPrint && (
        <ActionButton isReady={isReady} onRun={() => leave(print)} icon={Printer} isMain isShort>
          {document.printButtonText ?? 'Cetak Dokumen'}
        </ActionButton>
      )}
    </>
  )
}

type ActionButtonProps = {
  onRun: () => unknown
  isReady: boolean
  /**
   * The type of any lucide icon, taken from one of them.
   */
  icon: typeof Printer
  isLoading?: boolean
  isMain?: boolean
  /** Done at once: shows no spinner. */
  isShort?: boolean
  /** Where the text makes room on phones. */
  label?: string
  children: ReactNode
}

/** Is busy for as long as its action runs, and tells when it failed. */
function ActionButton(props: ActionButtonProps) {
  const { onRun, isReady, icon: Icon, isLoading, isMain, isShort, label, children } = props
  const [isRunning, setRunning] = useState(false)
  // Takes plain and async actions alike: a returned promise is waited for, and an error thrown at
  // once lands in the same catch. The action's error ends here, which is why the click can drop
  // the promise.
  const run = async () => {
    setRunning(true)
    try {
      await onRun()
    } catch (error) {
      toast.error(errorText(error, 'Dokumen gagal diproses. Coba lagi.'))
    } finally {
      setRunning(false)
    }
  }
  // A short action such as printing runs without a spinner, but isLoading from the caller still
  // shows one.
  const isBusy = isLoading || (isRunning && !isShort)
  return (
    <AppButton
      variant={isMain ? 'primary' : 'outline'}
      isLoading={isBusy}
      disabled={!isReady}
      aria-label={label}
      className={clsx('max-sm:px-2 max-sm:text-sm', label && 'max-sm:grow-0!')}
      onClick={() => void run()}
    >
      {!isBusy && <Icon className={clsx(!label && 'max-sm:hidden')} aria-hidden />}
      {children}
    </AppButton>
  )
}

type Choices = { orientation: Orientation; showLogoDaerah: boolean; showLogoSekolah: boolean }

/** What the document's switches say. What its caller does not keep, the desk keeps. */
function useChoices(document: DocumentProps) {
  // Holds just the switches that were touched; the others fall through to the caller's value or
  // the default.
  const [own, setOwn] = useState<Partial<Choices>>({})
  const { onOrientationChange, onToggleLogoDaerah, onToggleLogoSekolah } = document
  // A caller with onOrientationChange is believed over the desk: if it goes on passing portrait
  // after a click on Lanskap, the sheets stay portrait. Without the handler the desk's own choice
  // comes first, so the same click turns a desk that was opened as portrait. The logos are shown
  // unless something says otherwise.
  const choices: Choices = {
    orientation: (onOrientationChange ? undefined : own.orientation) ?? document.orientation ?? 'portrait',
    showLogoDaerah: document.showLogoDaerah ?? own.showLogoDaerah ?? true,
    showLogoSekolah: document.showLogoSekolah ?? own.showLogoSekolah ?? true,
  }
  const choose = (choice: Partial<Choices>) => {
    // Kept even when the caller is told, and merged, so that switching one logo leaves the other
    // choices alone.
    setOwn({ ...own, ...choice })
    if (choice.orientation) onOrientationChange?.(choice.orientation)
    // False is a real answer for a logo and must reach the caller, hence the comparison with
    // undefined. An orientation is a word and not empty, so above its truth is test enough.
    if (choice.showLogoDaerah !== undefined) onToggleLogoDaerah?.(choice.showLogoDaerah)
    if (choice.showLogoSekolah !== undefined) onToggleLogoSekolah?.(choice.showLogoSekolah)
  }
  // Without as const the type would be an array of either, and the caller could not tell the two
  // apart.
  return [choices, choose] as const
}

type SwitchesProps = { document: DocumentProps; choices: Choices; choose: (choice: Partial<Choices>) => void }

/**
 * With neither flag it draws nothing, so the row around it can be empty and is then hidden by its
 * empty:hidden class.
 */
const Switches = ({ document, choices, choose }: SwitchesProps) => (
  <>
    {document.allowOrientationToggle && (
      <div role="group" aria-label="Arah kertas" className="flex rounded-md bg-neutral-soft p-0.5">
        {orientations.map(({ value, label, icon: Icon }) => (
          <button
            key={value}
            type="button"
            aria-pressed={choices.orientation === value}
            onClick={() => choose({ orientation: value })}
            className="target flex h-control-sm items-center gap-1.5 rounded-sm px-2.5 text-sm font-semibold text-muted aria-pressed:bg-thumb aria-pressed:text-work-ink aria-pressed:shadow-card"
          >
            <Icon className="size-4" aria-hidden /> {label}
          </button>
        ))}
      </div>
    )}
    {document.allowLogoToggles && (
      <>
        <LabelledSwitch
          label="Logo daerah"
          checked={choices.showLogoDaerah}
          onChange={(isOn) => choose({ showLogoDaerah: isOn })}
        />
        <LabelledSwitch
          label="Logo sekolah"
          checked={choices.showLogoSekolah}
          onChange={(isOn) => choose({ showLogoSekolah: isOn })}
        />
      </>
    )}
  </>
)

/**
 * The buttons stand in this order. The values stay literals through as const, which choose needs
 * for its Orientation.
 */
const orientations = [
  { value: 'portrait', label: 'Potret', icon: RectangleVertical },
  { value: 'landscape', label: 'Lanskap', icon: RectangleHorizontal },
] as const
