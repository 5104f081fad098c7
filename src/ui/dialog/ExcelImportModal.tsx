/*
 * Takes a spreadsheet from choice to result: it checks the file's name, sends it, shows upload and
 * server progress, then lists counts and rejected rows. `Import` holds the steps and tells the
 * surrounding dialog when it is busy, which blocks closing. The upload percentage is real, while
 * the server's is simulated by a timer that begins once the upload reports 100. A failure keeps
 * the chosen file, so it can be sent again.
 */
import { Download } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { errorText, type Envelope } from '@/core/request'
import { SocketService } from '@/core/socket'
import { AppButton } from '@/ui/controls/AppButton'
import { FileDrop } from '@/ui/controls/FileDrop'
import { AppAlert, AppAlertDescription } from '@/ui/feedback/AppAlert'
import { Progress } from '@/ui/feedback/Progress'

import { ImportResultStats, type ImportResult } from './ImportResultStats'
import { Modal, ModalFooter } from './Modal'

type Props = {
  isOpen?: boolean
  onClose: () => void
  title: string
  /** What the file must hold. */
  sampleDataHint?: string
  onDownloadTemplate: () => Promise<unknown>
  /** Sends the file. The server reports its progress to the named connection. */
  onImport: (
    file: File,
    onProgress: (percent: number) => void,
    socketId?: string,
  ) => Promise<Envelope<ImportResult | null>>
  /** Reloads what the screen shows. */
  onSuccess?: () => void
}

/** Sends a filled-in spreadsheet to the school's server and shows what became of its rows. */
export function ExcelImportModal({ isOpen, onClose, title, ...props }: Props) {
  // Kept above `Import` because the dialog around it needs the value for `disableClose`.
  const [isBusy, setBusy] = useState(false)
  return (
    <Modal isOpen={isOpen} onClose={onClose} title={title} size="xl" disableClose={isBusy}>
      <Import {...props} onClose={onClose} onBusy={setBusy} />
    </Modal>
  )
}

type Phase = 'uploading' | 'processing' | 'success' | 'error'
type ImportProps = Omit<Props, 'isOpen' | 'title'> & { onBusy: (isBusy: boolean) => void }

function Import({ sampleDataHint, onDownloadTemplate, onImport, onSuccess, onClose, onBusy }: ImportProps) {
  const [file, setFile] = useState<File>()
  const [phase, setPhase] = useState<Phase>()
  const [uploaded, setUploaded] = useState(0)
  const [error, setError] = useState<string>()
  const [result, setResult] = useState<ImportResult>()
  const processing = useSimulatedProgress()
  const isBusy = phase === 'uploading' || phase === 'processing'

  // A file with the wrong ending is still stored, but its error blocks the start button. The test
  // ignores case: `Data.XLSX` and `data.xls` pass, `data.csv` does not. Only the name is looked at
  // here, not the content.
  function choose(next: File) {
    setFile(next)
    setPhase(undefined)
    setResult(undefined)
    setError(/\.xlsx?$/i.test(next.name) ? undefined : 'Pilih berkas Excel (.xlsx), seperti templatenya.')
  }

  // Everything left from an earlier attempt is reset before sending, so a retry starts with both
  // bars at 0 and no old error.
  async function start(sheet: File) {
    onBusy(true)
    setPhase('uploading')
    setUploaded(0)
    processing.reset()
    setError(undefined)
    setResult(undefined)
    try {
      // Reaching 100 only means the file has left the browser; the phase then changes to the
      // server's work. A repeated 100 does no harm, since `start` ignores calls while its timer is
      // set.
      const progress = (percent: number) => {
        setUploaded(percent)
        if (percent < 100) return
        setPhase('processing')
        processing.start()
      }
      // Without a socket the id is undefined, and the import is sent all the same.
      const answer = await onImport(sheet, progress, SocketService.getSocket()?.id)
      processing.finish()
      setPhase('success')
      // During this pause the phase is 'success' but there is no result yet, so the start button
      // keeps its loading state. The dialog also stays locked, as `onBusy(false)` comes only in
      // `finally`.
      await new Promise((done) => setTimeout(done, 400))
      // The counts may come inside `data` or directly on the answer. For `{ data: null, created: 3
      // }` the answer itself is used as the result.
      setResult(answer.data ?? (answer as ImportResult))
      onSuccess?.()
    } catch (failure) {
      // Stops the creeping bar, which would otherwise go on after the failure. The phase 'error'
      // then keeps the start button usable although `error` is set.
      processing.reset()
      setPhase('error')
      setError(errorText(failure, 'Proses impor gagal.'))
    } finally {
      onBusy(false)
    }
  }

  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <p className="min-w-0 flex-1 basis-60 text-base text-muted">{sampleDataHint}</p>
        <TemplateButton onDownload={onDownloadTemplate} />
      </div>
      {!isBusy && !result && (
        <FileDrop
          file={file}
          title="Pilih berkas Excel"
          hint="atau seret berkasnya ke sini"
          fileLabel="Berkas Excel"
          accept=".xlsx,.xls"
          onPick={choose}
        />
      )}
      {isBusy && (
        <div role="status" className="grid gap-4">
          <Bar label="Mengunggah berkas" percent={uploaded} />
          <Bar label="Memproses data di server" percent={processing.percent} />
          <p className="text-sm text-muted">Jangan tutup halaman ini sampai selesai.</p>
        </div>
      )}
      {error && (
        <AppAlert variant="destructive">
          <AppAlertDescription>{error}</AppAlertDescription>
        </AppAlert>
      )}
      {result && <Outcome result={result} />}
      <ModalFooter className="mt-0">
        <AppButton variant="outline" disabled={isBusy} onClick={onClose}>
          {result ? 'Tutup' : 'Batal'}
        </AppButton>
        {result ? (
          <AppButton
            onClick={() => {
              setFile(undefined)
              // The phase must be cleared together with the result: 'success' without a result
              // would show the start button as loading.
              setPhase(undefined)
              setResult(undefined)
            }}
          >
            Impor Berkas Lain
          </AppButton>
        ) : (
          <AppButton
            disabled={!file || (!!error && phase !== 'error')}
            isLoading={isBusy || phase === 'success'}
            onClick={() => file && void start(file)}
          >
            {isBusy ? 'Mengimpor...' : 'Mulai Impor'}
          </AppButton>
        )}
      </ModalFooter>
    </div>
  )
}

/**
 * How far the server has come with the rows is not known: the bar creeps towards 98 %, ever more slowly, and starts
 * only when the answer is late.
 */
function useSimulatedProgress() {
  const [percent, setPercent] = useState(0)
  // The id of the pending step, with 0 meaning not started. It is a ref because changing it needs
  // no render.
  const timer = useRef(0)
  const stop = () => clearTimeout(timer.current)
  // Cancels a pending step on unmount. `stop` reads the ref when it runs, so it gets the latest
  // timer and not the first.
  useEffect(() => stop, [])

  function creep(from: number) {
    // Each step covers 5 % of the way left to 98, rounded, but at least 1: 0, 5, 10, 14 and so on.
    // Without the minimum, the step from 90 would round to 0 and the bar would never arrive. Near
    // the end it moves by 1, so it stops at exactly 98.
    const next = from + Math.max(1, Math.round((98 - from) * 0.05))
    setPercent(next)
    if (next < 98) timer.current = window.setTimeout(() => creep(next), 500)
  }
  // Builds `finish` and `reset`, which differ only in the value they leave behind. Setting the
  // timer to 0 is what allows a later `start`.
  const end = (at: number) => () => {
    stop()
    timer.current = 0
    setPercent(at)
  }
  return {
    percent,
    /** An upload may report its end more than once. */
    start: () => (timer.current ||= window.setTimeout(() => creep(0), 2000)),
    finish: end(100),
    reset: end(0),
  }
}

function TemplateButton({ onDownload }: { onDownload: () => Promise<unknown> }) {
  const [isLoading, setLoading] = useState(false)
  const download = async () => {
    setLoading(true)
    // The failure is caught before the next line, so the button stops loading whether or not the
    // download worked.
    await onDownload().catch((error: unknown) => toast.error(errorText(error, 'Template gagal diunduh.')))
    setLoading(false)
  }
  return (
    <AppButton variant="outline" isLoading={isLoading} onClick={() => void download()}>
      {!isLoading && <Download aria-hidden />} Unduh Template
    </AppButton>
  )
}

const Bar = ({ label, percent }: { label: string; percent: number }) => (
  <div className="grid gap-1.5 text-sm">
    <div className="flex justify-between gap-2">
      {label} <span className="font-semibold">{percent}%</span>
    </div>
    <Progress value={percent} aria-label={label} />
  </div>
)

function Outcome({ result }: { result: ImportResult }) {
  const errors = result.errors ?? []
  return (
    <>
      <ImportResultStats result={result} />
      {errors.length > 0 && (
        <ul className="grid max-h-48 gap-1 overflow-y-auto rounded-md bg-danger-soft px-3 py-2 text-sm text-danger-ink">
          {errors.map((error, i) => (
            // oxlint-disable-next-line react/no-array-index-key -- the list never changes
            <li key={i}>{rowError(error)}</li>
          ))}
        </ul>
      )}
    </>
  )
}

/** A rejected row comes as a text, or as a record with its number and the reason. */
function rowError(error: unknown) {
  if (typeof error === 'string') return error
  // `baris` wins over `row`, and `error` over `message`. A null entry is treated as an empty
  // record and ends as the general text below.
  const { row, baris = row, message, error: reason = message } = (error ?? {}) as Record<string, string | undefined>
  // A reason that already opens with its row number is not given a second one. The space after the
  // number keeps row 4 from matching 'Baris 41 ...'.
  if (baris && reason?.startsWith(`Baris ${baris} `)) return reason
  // Row 4 with the message 'NISN kosong' becomes 'Baris 4: NISN kosong'. Without a row number only
  // the reason is shown.
  return [baris && `Baris ${baris}`, reason ?? 'Baris ditolak server.'].filter(Boolean).join(': ')
}
