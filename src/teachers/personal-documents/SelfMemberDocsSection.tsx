/*
 * Lists one person's documents in a card and lets them be added, viewed and deleted. A single
 * query feeds the list; two pieces of local state decide whether the upload form is open and which
 * document the modal shows. Each `DocumentCard` only reports clicks: viewing sets `shown`, while
 * deleting goes to `deletion` with the question to ask. Unlike `MemberDocsPanel` it has no slots
 * and checks no rights, so whoever mounts it decides who gets these actions.
 */
import { useQuery } from '@tanstack/react-query'
import { Eye, FileText, FolderOpen, Image, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatTenantDateTime } from '@/core/dates'
import { formatFileSize } from '@/core/format'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import MemberDocsViewer from './MemberDocsViewer'
import { memberDocsQuery } from './queries'
import { documentLabel, isImage, type MemberDocument, type OwnerKind } from './rules'
import { UploadForm } from './UploadForm'
import { useDeleteDocument } from './writes'

/** One person's documents, with all that can be done to them. */
export default function SelfMemberDocsSection({ entityType, entityId }: { entityType: OwnerKind; entityId: string }) {
  // The same owner goes to the query and the upload form, so a new document is filed under the
  // person whose list is shown.
  const owner = { kind: entityType, id: entityId }
  const docs = useQuery(memberDocsQuery(owner))
  // Holds the whole document, not its id. The modal therefore keeps showing the record as it was
  // when opened, even if the list is read again meanwhile. Undefined means closed.
  const [shown, show] = useState<MemberDocument>()
  // While the form is open, the button that opens it and the notice for an empty list are both
  // hidden.
  const [isAdding, add] = useState(false)
  // The question names the document by its `judul`, taken from the very one given to
  // `deletion.run`. Two documents with the same title read alike here, though the run still
  // concerns the row that was clicked.
  const deletion = useRowAction(useDeleteDocument(entityType), ({ judul }: MemberDocument) => ({
    title: 'Hapus Berkas Digital',
    description: `Apakah Anda yakin ingin menghapus berkas "${judul}"? Data yang dihapus tidak dapat dikembalikan.`,
    confirmText: 'Hapus Berkas',
    progressLabel: 'Menghapus berkas...',
  }))

  // `Reading` covers loading and failure alike, for as long as there is no data. Once there is
  // some, a failed refetch leaves the list standing, because the query keeps its last data. The
  // viewer gets no `onClose` and no steps, so closing is left to the modal.
  return (
    <SectionCard
      title="Berkas Digital"
      fullWidth
      noPadding
      actions={
        !isAdding && (
          <AppButton variant="toolbarOutline" onClick={() => add(true)}>
            <Plus aria-hidden /> Unggah Berkas
          </AppButton>
        )
      }
    >
      <div className="min-w-0 divide-y">
        {isAdding && <UploadForm owner={owner} onClose={() => add(false)} />}
        {!docs.data && <Reading query={docs} name="Daftar berkas" />}
        {docs.data?.map((doc) => (
          <DocumentCard key={doc.id} doc={doc} onShow={() => show(doc)} onRemove={() => deletion.run(doc)} />
        ))}
        {docs.data?.length === 0 && !isAdding && (
          <Notice icon={FolderOpen} title="Belum ada berkas" text="Unggah kartu keluarga, ijazah, atau berkas lain." />
        )}
      </div>
      <Modal
        isOpen={!!shown}
        size="4xl"
        title="Pratinjau Berkas"
        contentClassName="p-0"
        onClose={() => show(undefined)}
      >
        <MemberDocsViewer
          doc={shown}
          entityType={entityType}
          entityId={entityId}
          className="h-[75dvh] rounded-none border-0"
        />
      </Modal>
    </SectionCard>
  )
}

/**
 * The card gets callbacks without arguments; the parent has already bound them to this document.
 */
type CardProps = { doc: MemberDocument; onShow: () => void; onRemove: () => void }

/**
 * One line of the list. Unlike `DocumentRow` it is not pressable as a whole: viewing and deleting
 * have a button each.
 */
function DocumentCard({ doc, onShow, onRemove }: CardProps) {
  const Icon = isImage(doc) ? Image : FileText
  const day = formatTenantDateTime(doc.created_at, { month: 'short' })
  // On narrow screens the view button shrinks to its icon and the title wraps instead of being cut
  // off. The `aria-label` still names the action and the document there.
  return (
    <article className="flex items-center gap-3 px-4 py-2.5">
      <Icon className="size-5 shrink-0 text-muted" aria-hidden />
      <div className="min-w-0 grow">
        <p className="font-medium wrap-anywhere sm:truncate" title={doc.judul}>
          {doc.judul}
        </p>
        <p className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
          <Badge>{documentLabel(doc.kategori)}</Badge>
          {formatFileSize(doc.size_bytes)} • {day}
        </p>
      </div>
      <AppButton
        variant="outline"
        size="sm"
        title="Lihat / Preview Berkas Dalam Modal"
        aria-label={`Lihat ${doc.judul}`}
        onClick={onShow}
      >
        <Eye aria-hidden /> <span className="max-sm:hidden">Lihat</span>
      </AppButton>
      <IconButton
        small
        label="Hapus Berkas"
        aria-label={`Hapus Berkas ${doc.judul}`}
        icon={Trash2}
        onClick={onRemove}
      />
    </article>
  )
}
