/*
 * Lays out one person's papers from a single query: a card per slot, a list of whatever fits no
 * slot, and a viewer for the chosen one. The selected id is the shared state: rows set it, and the
 * viewer's document, neighbours and counter are derived from it on each render. `isCompact` leaves
 * out the extras and the viewer column, while `isBrowsable` adds stepping and lets the viewer open
 * as a dialog where there is no column for it. Removal goes through `deletion`, which is given the
 * question to ask.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { DocumentRow } from './DocumentRow'
import { DocumentSlot, type Slot } from './DocumentSlot'
import { ExtraDocumentForm } from './ExtraDocumentForm'
import MemberDocsViewer from './MemberDocsViewer'
import { memberDocsQuery } from './queries'
import { deletionQuestion, type DocumentOwner, type MemberDocument } from './rules'
import { useDeleteDocument } from './writes'

type PanelProps = {
  owner: DocumentOwner
  ownerName?: string
  /** Stands before the name in the titles of uploads. */
  ownerNumber?: string
  title: string
  /** The papers that everybody's file should hold. */
  slots: Slot[]
  /** Only the slots, without a viewer. */
  isCompact?: boolean
  /** The viewer steps through all papers, and opens over the page where it has no room beside them. */
  isBrowsable?: boolean
  /**
   * Governs uploading as well as deleting. It decides whether `onRemove` is passed on, and the
   * slots show their pickers only when it is; the button for extra papers checks it directly.
   */
  canManage: boolean
  /** An example of a free title. */
  placeholder: string
}

/** One person's papers: those that belong into every file, whatever else there is, and the chosen one to look at. */
export default function MemberDocsPanel(props: PanelProps) {
  const { owner, ownerName, ownerNumber, title, slots, isCompact, isBrowsable, canManage, placeholder } = props
  const docs = useQuery(memberDocsQuery(owner))
  // Holds the id, not the document, so the viewer follows the current list and empties when the
  // paper is no longer in it.
  const [selectedId, select] = useState<string>()
  const [isAdding, add] = useState(false)
  const deletion = useRowAction(useDeleteDocument(owner.kind, 'Berkas berhasil dihapus'), deletionQuestion)
  const viewer = useRef<HTMLDivElement>(null)

  const all = docs.data ?? []
  const isSlot = ({ kategori }: MemberDocument) => slots.some(({ kind }) => kind === kategori)
  // With slots `KTP` and `KK`, a `KK` paper goes to its card while one of kind `LAINNYA` lands
  // here. A kind without a slot is therefore still listed in the full layout.
  const extras = all.filter((doc) => !isSlot(doc))

  // The hook has to stay the left operand. Behind `isCompact ||` it would be skipped in some
  // renders, which breaks React's rule that hooks run in the same order each time.
  const isOverPage = (useIsPhoneFrame() || isCompact) && isBrowsable
  // It is -1 when nothing is chosen or the chosen paper is gone; `all[-1]` is then undefined, and
  // that is what the viewer takes as no document.
  const place = all.findIndex(({ id }) => id === selectedId)
  // Gives no callback where there is no neighbour, which disables that arrow. For the first of
  // three papers `place` is 0: `all[-1]` is missing, so there is no `onPrev`, `onNext` selects
  // `all[1]`, and the counter reads 1 of 3.
  const stepTo = (doc?: MemberDocument) => doc && (() => select(doc.id))
  const close = () => select(undefined)
  // Used by both the viewer in the column and the one in the dialog. Without `isBrowsable` the
  // spread adds nothing, so the viewer has neither arrows, counter nor close button.
  const shown = {
    doc: all[place],
    entityType: owner.kind,
    entityId: owner.id,
    entityName: ownerName,
    ...(isBrowsable && {
      onClose: close,
      onPrev: stepTo(all[place - 1]),
      onNext: stepTo(all[place + 1]),
      currentIndex: place + 1,
      totalDocs: all.length,
    }),
  }

  // Spread into slots and loose rows alike, so they behave the same. `onSelect` is missing when
  // there is neither a column nor a dialog to show the paper in.
  const actions = {
    selectedId,
    onSelect:
      isCompact && !isBrowsable
        ? undefined
        : ({ id }: MemberDocument) => {
            select(id)
            // The ref is null while the viewer is a dialog, and then nothing scrolls. Otherwise
            // `nearest` moves the page only if the viewer is not fully in view.
            viewer.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
          },
    onRemove: canManage ? deletion.run : undefined,
  }

  // Built once for both layouts. The kind is the key, so a kind may stand only once in `slots`.
  const slotCards = slots.map((slot) => (
    <DocumentSlot
      key={slot.kind}
      slot={slot}
      docs={all.filter(({ kategori }) => kategori === slot.kind)}
      owner={owner}
      ownerName={ownerName}
      ownerNumber={ownerNumber}
      {...actions}
    />
  ))

  // The cards wait for the data. Drawn earlier, with `all` still empty, they would claim that
  // every paper is missing.
  return (
    <div className="grid gap-3">
      <header className="flex flex-wrap items-baseline justify-between gap-x-4">
        <h2 className="text-lg font-semibold">{title}</h2>
        {docs.data && <p className="text-sm text-muted">{all.length} berkas terupload</p>}
      </header>
      {docs.isLoading && [1, 2, 3].map((row) => <Skeleton key={row} className="h-14" />)}
      {docs.isError && <Reading query={docs} name="Daftar berkas" />}
      {docs.data && isCompact && <div className="grid gap-2 sm:grid-cols-2">{slotCards}</div>}
      {docs.data && !isCompact && (
        <div className="grid gap-4 lg:grid-cols-2">
          <div className="grid content-start gap-2 lg:max-h-150 lg:overflow-y-auto lg:pr-1">
            <Caption>Slot Berkas Wajib</Caption>
            {slotCards}
            <Caption>
              Berkas Lain-Lain
              {canManage && !isAdding && (
                <AppButton variant="ghost" size="sm" onClick={() => add(true)}>
                  <Plus aria-hidden /> Tambah
                </AppButton>
              )}
            </Caption>
            {isAdding && <ExtraDocumentForm owner={owner} placeholder={placeholder} onClose={() => add(false)} />}
            {extras.map((doc) => (
              <DocumentRow key={doc.id} doc={doc} title={doc.judul} {...actions} />
            ))}
            {extras.length === 0 && <p className="text-base text-muted">Tidak ada berkas tambahan.</p>}
          </div>
          {!isOverPage && (
            <div ref={viewer} className="grid">
              <MemberDocsViewer {...shown} />
            </div>
          )}
        </div>
      )}
      {isOverPage && shown.doc && (
        <DialogShell label="Pratinjau Berkas" placement="right" className="w-full max-w-4xl" onClose={close}>
          <MemberDocsViewer {...shown} className="h-full rounded-none border-0" />
        </DialogShell>
      )}
    </div>
  )
}

const Caption = ({ children }: { children: ReactNode }) => (
  <h3 className="flex min-h-control-sm items-center justify-between text-xs font-bold text-muted uppercase">
    {children}
  </h3>
)
