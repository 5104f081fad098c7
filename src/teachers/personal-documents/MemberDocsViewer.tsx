/*
 * Previews one document in a frame with a header, the content and a footer of actions, or shows a
 * notice while none is chosen. `MemberDocsViewer` handles the choice between these and `Document`
 * does the work: it gets the file's address through `useFileUrl`, hands it to `Content` and offers
 * to open the file or ask its owner for a new scan. The optional callbacks shape the header, so
 * one component serves a plain preview as well as a browsable one.
 */
import { ChevronLeft, ChevronRight, ExternalLink, FileSearch, FileText, MessageCircleWarning, X } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { openFile } from '@/core/files'
import { formatFileSize } from '@/core/format'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { useFileUrl } from '@/core/storedFiles'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { mergeClassNames } from '@/ui/theme/classNames'

import { getMemberDocumentUrl } from './api'
import { RescanRequestDialog } from './RescanRequestDialog'
import { documentLabel, isImage, type MemberDocument, type OwnerKind } from './rules'
import { useRequestRescan } from './writes'

type Props = {
  /** Nothing while none is chosen. */
  doc: MemberDocument | null | undefined
  /**
   * Together with `entityId` this builds the file's address and the rescan request, so both must
   * name the owner of `doc`.
   */
  entityType: OwnerKind
  entityId: string
  entityName?: string
  onClose?: () => void
  /** Given only when there is a document before or after this one. */
  onPrev?: () => void
  /**
   * If either step is given both arrows appear, and the one without a callback is disabled.
   */
  onNext?: () => void
  /** Counted from 1. */
  currentIndex?: number
  totalDocs?: number
  className?: string
}

/** Shows one paper of a student's, teacher's or staff member's archive. */
export default function MemberDocsViewer({ doc, className, ...props }: Props) {
  // The key on `Document` mounts it afresh for each paper. Without it an open rescan dialog and
  // its draft would carry over to the next paper.
  return (
    <section
      aria-label="Pratinjau berkas"
      className={mergeClassNames('flex min-h-80 flex-col overflow-clip rounded-lg border bg-surface', className)}
    >
      {doc ? (
        <Document key={doc.id} doc={doc} {...props} />
      ) : (
        <div className="m-auto">
          <Notice
            icon={FileSearch}
            title="Belum ada berkas dipilih"
            text="Pilih berkas untuk melihat isinya di sini."
          />
        </div>
      )}
    </section>
  )
}

function Document({ doc, entityType, entityId, entityName, ...steps }: Props & { doc: MemberDocument }) {
  // The counter is tested for truth, which is why it starts at 1: a 0 would not hide it, as React
  // prints a bare 0.
  const { onClose, onPrev, onNext, currentIndex, totalDocs } = steps
  // `file.url` is missing while the file loads or after it failed; `Reading` stands in for the
  // content until there is one.
  const file = useFileUrl(getMemberDocumentUrl(entityType, entityId, doc.id))
  const rescan = useRequestRescan({ kind: entityType, id: entityId })
  const [isAsking, ask] = useState(false)
  // People are not offered to send a request to themselves. The id is compared with `siswa_id` or
  // `guru_id` depending on the kind of owner; without a user it matches neither, so the button
  // shows.
  const isOwn = useAuthStore(({ user }) => entityId === (entityType === 'SISWA' ? user?.siswa_id : user?.guru_id))

  // The `!` holds because the button that calls this is disabled until there is a URL. `openFile`
  // gets the promise of the blob, not the finished blob, and a rejection of its own ends in a
  // toast, so the caller may ignore the result.
  const open = () =>
    openFile(
      fetch(file.url!).then((answer) => answer.blob()),
      doc.file_original_name,
    ).catch((error: unknown) => toast.error(errorText(error, 'Berkas tidak dapat dibuka.')))

  return (
    <>
      <header className="flex items-center gap-2 border-b py-1.5 pr-2 pl-4">
        <div className="min-w-0 grow">
          <h3 className="truncate font-semibold" title={doc.judul}>
            {doc.judul}
          </h3>
          <p className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
            <Badge>{documentLabel(doc.kategori)}</Badge>
            {formatFileSize(doc.size_bytes)}
            {currentIndex && totalDocs && (
              <span>
                {currentIndex} dari {totalDocs}
              </span>
            )}
          </p>
        </div>
        {(onPrev || onNext) && (
          <>
            <IconButton label="Berkas sebelumnya" icon={ChevronLeft} disabled={!onPrev} onClick={onPrev} />
            <IconButton label="Berkas berikutnya" icon={ChevronRight} disabled={!onNext} onClick={onNext} />
          </>
        )}
        {onClose && <IconButton label="Tutup berkas" icon={X} onClick={onClose} />}
      </header>

      <div className="grid min-h-0 grow place-items-center overflow-auto bg-sunken">
        {file.url ? <Content doc={doc} url={file.url} /> : <Reading query={file} name="Berkas" />}
      </div>

      <footer className="flex flex-wrap justify-end gap-2 border-t px-3 py-2">
        {!isOwn && (
          <AppButton variant="outline" size="sm" onClick={() => ask(true)}>
            <MessageCircleWarning aria-hidden /> Minta Rescan
          </AppButton>
        )}
        <AppButton variant="outline" size="sm" disabled={!file.url} onClick={() => void open()}>
          <ExternalLink aria-hidden /> Buka Berkas
        </AppButton>
      </footer>
      <RescanRequestDialog
        isOpen={isAsking}
        onClose={() => ask(false)}
        onConfirm={(message) => rescan.mutateAsync({ document: doc.id, message })}
        entityName={entityName}
        docTitle={doc.judul}
      />
    </>
  )
}

/**
 * Tries the image first, then falls back by what the browser can do: an image needs no PDF viewer
 * and shows even where there is none.
 */
function Content({ doc, url }: { doc: MemberDocument; url: string }) {
  if (isImage(doc)) return <img src={url} alt={doc.judul} className="max-h-full max-w-full object-contain" />
  // Phones have no PDF viewer inside a page; the button below hands the file to one.
  if (!navigator.pdfViewerEnabled)
    return <Notice icon={FileText} title={doc.file_original_name} text="Buka berkas untuk membaca isinya." />
  // The title names the frame for screen readers, as `alt` does for the image.
  return <iframe src={url} title={doc.judul} className="size-full min-h-96 border-0" />
}
