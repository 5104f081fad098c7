/*
 * Lets a form show whether a student or teacher already has one kind of document, and lets the
 * user view, open, upload or replace it. A query brings the person's documents, and the first of
 * the wanted kind decides which buttons appear. Both the upload and the replace button go through
 * choose, which opens the file input; the picked file then reaches send, which checks its size
 * before the upload starts. Viewing either sets the flag that mounts the preview dialog or passes
 * a download to openFile.
 */
import { useQuery } from '@tanstack/react-query'
import { ExternalLink, Eye, FileText, LoaderCircle, Upload } from 'lucide-react'
import { Suspense, useRef, useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { openFile } from '@/core/files'
import { downloadFileBlob, errorText } from '@/core/request'
import { protectedPath } from '@/core/storedFiles'
import { getMemberDocumentUrl, memberDocsApi } from '@/teachers/personal-documents/api'
import { MemberDocsViewer } from '@/teachers/personal-documents/embeds'
import { memberDocsQuery } from '@/teachers/personal-documents/queries'
import type { DocumentOwner, MemberDocument } from '@/teachers/personal-documents/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FileInput } from '@/ui/controls/FileButton'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { mergeClassNames } from '@/ui/theme/classNames'

type Props = {
  entityType: 'SISWA' | 'GURU'
  /** Empty while the person has not been saved. */
  entityId?: string
  /**
   * Shown in the preview's heading and used in the title given to an uploaded document; both cope
   * with its absence.
   */
  entityName?: string
  /** The document's kind: `KK`. */
  kategori: string
  label: string
  /**
   * Blocks uploading and replacing only: a document that exists can still be previewed and opened.
   */
  disabled?: boolean
  className?: string
}

/**
 * This is 10,485,760 bytes. A file of exactly this size is still accepted, because send refuses
 * only what is larger.
 */
const MOST_BYTES = 10 * 1024 * 1024
/**
 * React events bubble through the component tree, so those from the preview dialog pass the
 * wrapper too. Without this, a submit inside it could reach the handler of the surrounding form.
 */
const consume = (event: SyntheticEvent) => event.stopPropagation()
const wrapping = 'h-auto min-h-control-sm max-w-full py-1 text-left whitespace-normal'

export default function FieldDocumentTrigger(props: Props) {
  const { entityType, entityId = '', entityName, kategori, label, disabled, className } = props
  // Every entityType other than SISWA is treated as GURU. The id is empty for an unsaved person,
  // which is why choose tests it before an upload.
  const owner: DocumentOwner = { kind: entityType === 'SISWA' ? 'SISWA' : 'GURU', id: entityId }
  const person = owner.kind === 'SISWA' ? 'Siswa' : 'Guru'
  const documents = useQuery(memberDocsQuery(owner))
  // Kinds are compared without regard to case, so `kk` matches `KK`. With several documents of one
  // kind, the first in the list is used; before the data arrives the result is undefined.
  const doc = documents.data?.find((one) => one.kategori.toUpperCase() === kategori.toUpperCase())
  // The dialog also needs doc, so it disappears if the document drops out of the list while this
  // is still true.
  const [isPreviewing, preview] = useState(false)
  const picker = useRef<HTMLInputElement>(null)
  // The owner is taken from the current render and only the file is passed in. The title falls
  // back for an empty name as well as a missing one: label `KK` for a nameless SISWA gives `KK -
  // Siswa`.
  const upload = useWrite(
    (file: File) => memberDocsApi.upload(owner, { file, kategori, judul: `${label} - ${entityName || person}` }),
    [owner.kind === 'SISWA' ? 'siswa-docs' : 'guru-docs', 'dapodik-student-comparison'],
    { failed: false },
  )

  // An upload is stored under the owner's id, so without one the picker stays closed and a message
  // asks to save the person first.
  function choose() {
    if (entityId) picker.current?.click()
    else toast.error(`Simpan data ${person.toLowerCase()} terlebih dahulu sebelum mengunggah dokumen.`)
  }

  // The size is checked before the loading toast appears, so a refused file leaves no toast
  // spinning. The toast's id is passed on to both outcomes, which replace the loading message
  // instead of adding a second one. A failed upload is handled here too, so the promise does not
  // reject unheard.
  function send(file: File) {
    if (file.size > MOST_BYTES) return void toast.error('Ukuran file maksimal 10MB.')
    const id = toast.loading(`Mengunggah berkas ${label}...`)
    upload.mutateAsync(file).then(
      () => toast.success(`Berkas ${label} berhasil diunggah!`, { id }),
      (error: unknown) => toast.error(errorText(error, `Gagal mengunggah berkas ${label}`), { id }),
    )
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- only keeps its own events from the form around it
    <div
      className={mergeClassNames('mt-1 flex flex-wrap items-center gap-1 font-normal', className)}
      onClick={consume}
      onSubmit={consume}
    >
      {documents.isLoading && (
        <Badge className="min-h-control-sm animate-pulse whitespace-normal">
          <LoaderCircle aria-hidden className="animate-spin" /> Cek {label}...
        </Badge>
      )}
      {doc && (
        <>
          <AppButton
            variant="ecosystemSubtle"
            size="xs"
            className={wrapping}
            title={`Lihat pratinjau dokumen ${label} dalam modal dialog`}
            onClick={() => preview(true)}
          >
            <Eye aria-hidden className="shrink-0" /> Lihat {label}
          </AppButton>
          <IconButton
            small
            icon={ExternalLink}
            label={`Buka dokumen ${label} di tab baru browser`}
            onClick={() => openInTab(owner, doc)}
          />
          {!disabled && (
            <AppButton
              variant="ghost"
              size="xs"
              title={`Ganti dokumen ${label}`}
              isLoading={upload.isPending}
              onClick={choose}
            >
              Ganti
            </AppButton>
          )}
        </>
      )}
      {!doc && !documents.isLoading && (
        <AppButton
          variant="outline"
          size="xs"
          className={wrapping}
          title={`Unggah dokumen pendukung ${label} (PDF atau JPG/PNG)`}
          disabled={disabled}
          isLoading={upload.isPending}
          onClick={choose}
        >
          {!upload.isPending && <Upload aria-hidden className="shrink-0" />} Unggah {label}
        </AppButton>
      )}
      <FileInput ref={picker} fileLabel={`Berkas pendukung ${label}`} accept="image/*,application/pdf" onPick={send} />
      {isPreviewing && doc && (
        <Modal
          size="4xl"
          title={
            <span className="flex items-center gap-2">
              <FileText aria-hidden size={18} /> Pratinjau Dokumen {label}
              {entityName && <Badge className="max-sm:hidden">{entityName}</Badge>}
            </span>
          }
          onClose={() => preview(false)}
        >
          <Suspense fallback={<Spinner />}>
            <MemberDocsViewer
              className="h-[75dvh] max-h-187.5"
              {...{ doc, entityId, entityName }}
              entityType={owner.kind}
              onClose={() => preview(false)}
            />
          </Suspense>
        </Modal>
      )}
    </div>
  )
}

/** The file's address alone opens nothing: it is fetched with the session's token. */
function openInTab({ kind, id }: DocumentOwner, doc: MemberDocument) {
  // The download is passed on as a pending promise, not awaited, so openFile is called while the
  // click is still being handled; browsers tend to block tabs opened later. A failure of either
  // step ends in the one catch.
  const file = downloadFileBlob(protectedPath(getMemberDocumentUrl(kind, id, doc.id)) ?? '')
  openFile(file, doc.file_original_name).catch((error: unknown) =>
    toast.error(errorText(error, 'Berkas tidak dapat dibuka.')),
  )
}
