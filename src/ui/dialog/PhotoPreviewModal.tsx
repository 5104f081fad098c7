/*
 * Shows one photo in a dialog and moves on to the next possible address whenever the image fails
 * to load. The outer component decides whether the dialog is open, and renders the viewer only for
 * a photo with an address. The viewer is keyed by that address, so another photo starts again at
 * the first place with nothing loaded. Picture, message and download link follow from how many
 * places have failed and whether the stored address is still being looked up.
 */
import { Download, ImageOff, X } from 'lucide-react'
import { useState } from 'react'

import { useFileUrl } from '@/core/storedFiles'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { DialogShell } from './DialogShell'
import { FLOATING } from './layers'
import { useElementId } from './Modal'

type Props = {
  isOpen?: boolean
  onClose: () => void
  /** As the record names it. */
  photoUrl?: string | null
  /**
   * These four only caption the photo. Without a subject or class the heading falls back to a
   * general word; without a teacher or time that line in the footer stays empty.
   */
  guruNama?: string
  kelasNama?: string
  mapelNama?: string
  timestamp?: string
}

/** The photo that a teacher took as proof of a lesson, over the whole window. */
export function PhotoPreviewModal({ isOpen = true, onClose, photoUrl, ...lesson }: Props) {
  // The shell refers to this id and the viewer's heading carries it, so both must get the same
  // one.
  const titleId = useElementId('photo-title')
  return (
    <DialogShell
      isOpen={isOpen && !!photoUrl}
      onClose={onClose}
      zIndex={FLOATING - 1} // a call or a question that comes meanwhile still stands above it
      labelledBy={titleId}
      className="max-w-3xl"
    >
      {photoUrl && <Viewer key={photoUrl} photoUrl={photoUrl} titleId={titleId} onClose={onClose} {...lesson} />}
    </DialogShell>
  )
}

type ViewerProps = Omit<Props, 'isOpen' | 'photoUrl'> & { photoUrl: string; titleId: string }

function Viewer({ photoUrl, titleId, onClose, guruNama, kelasNama, mapelNama, timestamp }: ViewerProps) {
  // Gives the first place to look. When it equals the record's own address, the Set below leaves
  // one place, and a single error is enough to give up.
  const stored = useFileUrl(photoUrl)
  // A photo with the address of a development server is first looked for at the school's own.
  const places = [...new Set([stored.url, photoUrl.startsWith('http') ? photoUrl : undefined])].filter((url) => !!url)
  // Counts the failed places and is also the index of the current one. With two places, the first
  // error moves it from 0 to 1 and the second to 2, past the end, so that url becomes undefined.
  const [tried, setTried] = useState(0)
  // Until the load event the image is in the page but transparent, since it has to be there to
  // load; the indicator shares its grid cell.
  const [isLoaded, setLoaded] = useState(false)
  const url = places[tried]
  // A missing address alone is no failure: during the lookup the list may still be empty, and the
  // indicator stays.
  const hasFailed = !url && !stored.isLoading
  return (
    <>
      <header className="flex items-start justify-between gap-2 border-b py-2.5 pr-2 pl-5">
        <div className="min-w-0">
          {!hasFailed && <Badge variant="success">✓ FOTO BUKTI KBM TERVERIFIKASI</Badge>}
          <h2 id={titleId} className="mt-1 text-lg font-semibold">
            {mapelNama || 'Sesi Pembelajaran'} • {kelasNama || 'Kelas'}
          </h2>
        </div>
        <IconButton label="Tutup foto" icon={X} onClick={onClose} />
      </header>
      <div className="grid min-h-64 grow place-items-center overflow-auto bg-sunken">
        {hasFailed ? (
          <div role="alert" className="grid justify-items-center gap-2 p-8 text-center text-base">
            <ImageOff className="size-8 text-warning-ink" aria-hidden />
            File foto bukti KBM tidak dapat ditemukan pada server.
            <span className="text-xs wrap-anywhere text-muted">{photoUrl}</span>
          </div>
        ) : (
          <>
            {!isLoaded && <LoadingIndicator size="lg" text="Memuat Foto KBM..." className="col-start-1 row-start-1" />}
            {url && (
              <img
                key={url}
                src={url}
                alt="Foto Bukti Pembelajaran Kelas"
                className={`col-start-1 row-start-1 max-h-[65dvh] object-contain transition-opacity duration-dialog ${isLoaded ? '' : 'opacity-0'}`}
                onLoad={() => setLoaded(true)}
                onError={() => setTried(tried + 1)}
              />
            )}
          </>
        )}
      </div>
      <footer className="flex flex-wrap items-center gap-2 border-t px-5 py-3 text-base">
        <div className="min-w-0 grow">
          <p className="font-medium">{guruNama}</p>
          <p className="text-sm text-muted">{timestamp}</p>
        </div>
        {url && (
          <a
            href={url}
            download="foto_kegiatan_kbm.jpg"
            target="_blank"
            rel="noreferrer"
            className="inline-flex h-control items-center gap-2 rounded-md border border-neutral-line px-3.5 font-semibold hover:bg-hover"
          >
            <Download className="size-4" aria-hidden /> Unduh Foto
          </a>
        )}
        <AppButton onClick={onClose}>Tutup</AppButton>
      </footer>
    </>
  )
}
