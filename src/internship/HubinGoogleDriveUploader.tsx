/*
 * Uploads a picked photo at once, shows its progress and passes the resulting link to the owner
 * through onChange. The owner keeps the link and hands it back as value, while the state here
 * holds just the phase of the work. The sent ref remembers the last link uploaded by this
 * instance. Removal compares it with value: a match is deleted on the server first, and in either
 * case the owner's link is then cleared.
 */
import clsx from 'clsx'
import { CloudUpload, LoaderCircle, Trash2, Upload } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'
import { uploadInternPhoto } from '@/internship/attendance/api'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FileInput } from '@/ui/controls/FileButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'
import { lightenPhoto } from '@/ui/people/compressImage'

import { hubinApi } from './api'
import { OutsideLink, Thumbnail } from './Photos'

const USUAL_LABEL = 'Foto Bukti Kegiatan'

type Props = {
  value: string
  onChange: (link: string) => void
  /** A form that is sent while its photo is on the way would go without it. */
  onBusyChange?: (isBusy: boolean) => void
  label?: string
  /**
   * Stands in for the file's own name on screen and is passed along with the upload. When it is
   * absent, the screen shows the name of the picked file.
   */
  customFileName?: string
  compact?: boolean
  folderName?: string
  accept?: string
}

/**
 * The percentage exists only while uploading and the message only after an error, so the phase has
 * to be checked before either is read.
 */
type State =
  | { phase: 'idle' | 'removing' }
  | { phase: 'uploading'; percent: number }
  | { phase: 'error'; message: string }

/** Sends a photo to the school's storage as soon as it is picked, and hands its owner the link. */
export function HubinGoogleDriveUploader(props: Props) {
  const {
    value,
    onChange,
    onBusyChange,
    label = USUAL_LABEL,
    customFileName,
    compact,
    folderName,
    accept = 'image/*',
  } = props
  const [state, setState] = useState<State>({ phase: 'idle' })
  const [name, setName] = useState('')
  const input = useRef<HTMLInputElement>(null)
  /** The link of the photo that was sent from here, and stands in no record yet. */
  const sent = useRef('')
  // An upload can outlast the component. This flag keeps a late link from being handed to an owner
  // whose form has closed.
  const isOnScreen = useRef(true)
  useEffect(() => {
    // Set again on each mount, because React's strict mode runs the effect, its cleanup and the
    // effect once more in development. Relying on the initial value would leave the flag false
    // there.
    isOnScreen.current = true
    return () => void (isOnScreen.current = false)
  }, [])

  async function upload(file: File) {
    // Shows reported progress of 0 as 10, 50 as 45 and 100 as 90, so the bar is never empty and
    // does not look finished before the link has arrived. The parameter hides the ref of the same
    // name within this line.
    const onProgress = (sent: number) => setState({ phase: 'uploading', percent: Math.max(10, Math.round(sent * 0.9)) })
    setName(customFileName || file.name)
    onProgress(0)
    onBusyChange?.(true)
    try {
      // The photo is lightened inside the try block, so a picture that cannot be processed ends in
      // the same error box as a failed request.
      const link = await uploadInternPhoto(await lightenPhoto(file), {
        name: customFileName,
        folder: folderName,
        onProgress,
      })
      // An answer without a link is turned into an error, or the upload would seem to succeed with
      // nothing to save.
      if (!link) throw new Failure('Gagal mengunggah foto. Server tidak mengembalikan URL berkas.')
      setState({ phase: 'idle' })
      // Noted before the owner is told, so that the value it hands back already counts as sent
      // from here.
      sent.current = link
      if (isOnScreen.current) onChange(link)
    } catch (error) {
      logger.error('Photo upload failed:', error)
      setState({ phase: 'error', message: errorText(error, 'Terjadi kesalahan saat mengunggah.') })
    }
    // Reached after success and failure alike, as the catch block does not throw again. Without it
    // an owner that blocks sending while busy would stay blocked.
    onBusyChange?.(false)
  }

  async function remove() {
    // A record's photo is not deleted before it is saved without: its editor may be cancelled, and joint visits share one.
    if (value && value === sent.current) {
      setState({ phase: 'removing' })
      // A failed deletion is logged and goes no further, so the steps below still run and the link
      // is let go, as the error text tells the user.
      await toast
        .promise(hubinApi.deletePhoto(value), {
          loading: 'Menghapus file permanen...',
          success: 'File berhasil dihapus.',
          error: 'Gagal menghapus file dari penyimpanan, tapi tautan dilepas.',
        })
        .catch((error: unknown) => logger.error('Failed to delete file:', error))
    }
    // The button in the error box leads here as well. It does not send the file again: it clears
    // the link and the name, and the idle phase with no value brings the upload button back.
    onChange('')
    setName('')
    setState({ phase: 'idle' })
  }

  return (
    <div className="grid gap-2">
      {!compact && (
        <p className="flex items-center justify-between text-sm font-medium">
          {label} {value && <Badge variant="success">Tersimpan</Badge>}
        </p>
      )}
      <FileInput ref={input} fileLabel={label} accept={accept} onPick={(file) => void upload(file)} />
      {state.phase === 'idle' && !value && (
        <button
          type="button"
          className={clsx(
            'flex min-h-control items-center justify-center gap-2 rounded-md border border-dashed border-line-strong px-3 font-medium hover:bg-hover',
            !compact && 'flex-col gap-0.5 py-4',
          )}
          onClick={() => input.current?.click()}
        >
          <Upload aria-hidden className="size-4" />
          {compact ? (label === USUAL_LABEL ? 'Upload Foto' : label) : 'Upload Foto Kegiatan'}
          {!compact && <span className="text-sm font-normal text-muted">Menyimpan otomatis ke penyimpanan sistem</span>}
        </button>
      )}
      {state.phase === 'uploading' && (
        <div role="status" className="grid gap-1.5 rounded-md border p-3 text-sm">
          <p className="flex items-center gap-2">
            <LoaderCircle aria-hidden className="size-4 shrink-0 animate-spin" />
            <span className="w-0 grow truncate">{name || 'Menyiapkan berkas...'}</span>
            {state.percent}%
          </p>
          {!compact && (
            <p className="flex items-center gap-2 text-muted">
              <CloudUpload aria-hidden className="size-4" /> Mengunggah ke penyimpanan...
            </p>
          )}
          <Progress value={state.percent} aria-label="Unggahan" />
        </div>
      )}
      {value && (
        <div className="flex items-center gap-3 rounded-md border p-2">
          <Thumbnail link={value} alt="Preview" />
          <div className="w-0 grow">
            <p className="truncate text-sm">{name || 'foto_kegiatan.jpg'}</p>
            <OutsideLink link={value}>Lihat Foto</OutsideLink>
          </div>
          {state.phase === 'removing' ? (
            <AppButton variant="ghost" size="icon" aria-label="Menghapus foto" isLoading />
          ) : (
            <IconButton label="Hapus foto" icon={Trash2} onClick={() => void remove()} />
          )}
        </div>
      )}
      {state.phase === 'error' && (
        <AppAlert variant="destructive" size="sm">
          <AppAlertTitle>Gagal Mengunggah</AppAlertTitle>
          <p>{state.message}</p>
          <AppButton variant="outline" size="sm" className="mt-1.5" onClick={() => void remove()}>
            Coba Lagi
          </AppButton>
        </AppAlert>
      )}
    </div>
  )
}
