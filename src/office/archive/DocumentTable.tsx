/*
 * Shows the documents of a query as a table or as phone cards and turns what the user does to a
 * row into calls on its props. The query result, paging and selection belong to the parent: a tick
 * box reports a new id list through onSelect, and dialogs and deletion go out through onOpen and
 * onDelete. Downloading is the one row action carried out without the parent.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Download, FileUp, History, Pencil, Trash2, type LucideIcon } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal, formatTanggalJam } from '@/core/dates'
import type { List } from '@/core/request'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import type { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'

import { downloadDocument } from './download'
import { categoryLabel, formatDocumentSize, versionOf, type OfficialDocument } from './rules'

export type DocumentDialog = 'history' | 'metadata' | 'version'

type Props = {
  documents: UseQueryResult<List<OfficialDocument>>
  paging: ReturnType<typeof useListFilter>['paging']
  selectedIds: string[]
  onSelect: (ids: string[]) => void
  canUpload: boolean
  canDelete: boolean
  onOpen: (dialog: DocumentDialog, doc: OfficialDocument) => void
  onDelete: (doc: OfficialDocument) => void
}

/** The documents: a table on wide screens, cards on phones. */
export function DocumentTable({
  documents,
  paging,
  selectedIds,
  onSelect,
  canUpload,
  canDelete,
  onOpen,
  onDelete,
}: Props) {
  const isMobile = useIsMobile()
  // Until the query has data this is an empty list, so the select-all box has nothing to hand on.
  const shownIds = documents.data?.rows.map(({ id }) => id) ?? []

  // The box keeps no state of its own. It reads selectedIds, so a click shows only once the parent
  // passes the new list back.
  const tick = ({ id, title }: OfficialDocument) => (
    <Checkbox
      aria-label={`${isMobile ? 'Pilih' : 'Select'} ${title}`}
      checked={selectedIds.includes(id)}
      onCheckedChange={() => onSelect(toggled(selectedIds, id))}
    />
  )

  // Builds the entries afresh for each row. A missing right leaves false in the entry's place, so
  // with canUpload and canDelete both off just download and history carry an action.
  function actionsOf(doc: OfficialDocument) {
    const action = (wide: string, phone: string, icon: LucideIcon, onClick: () => void) => ({
      label: isMobile ? phone : wide,
      icon,
      onClick,
    })
    // The promise can be dropped with void because downloadDocument catches its own failures and
    // shows them as a toast.
    return [
      action('Unduh', 'Unduh Dokumen', Download, () => void downloadDocument(doc)),
      action('Version history', 'Riwayat Versi', History, () => onOpen('history', doc)),
      canUpload && action('Edit metadata', 'Edit Metadata', Pencil, () => onOpen('metadata', doc)),
      canUpload && action('Upload versi', 'Upload Versi Baru', FileUp, () => onOpen('version', doc)),
      canDelete && { ...action('Hapus', 'Hapus Dokumen', Trash2, () => onDelete(doc)), isDanger: true },
    ]
  }

  // Ticking replaces the selection with the loaded ids and unticking empties it. The length test
  // stops an empty page from counting as fully selected, since 0 equals 0.
  const tickAll = (
    <Checkbox
      aria-label="Select all"
      checked={shownIds.length > 0 && shownIds.length === selectedIds.length}
      onCheckedChange={(isOn) => onSelect(isOn ? shownIds : [])}
    />
  )

  const renderDocumentCard = (doc: OfficialDocument) => (
    <div className="flex items-start gap-3">
      {canDelete && tick(doc)}
      <div className="min-w-0 grow">
        <p className="font-medium">
          {doc.title} <Badge>v{versionOf(doc)}</Badge>
        </p>
        <p className="truncate text-sm text-muted">{doc.description || doc.file_original_name}</p>
        <p className="text-sm text-muted">
          {categoryLabel(doc.category)} · {formatDocumentSize(doc.size_bytes)} · {formatTanggal(doc.created_at)}
        </p>
      </div>
    </div>
  )

  return (
    <Table
      data={documents}
      name="Dokumen"
      emptyMessage="Tidak ada dokumen"
      columns={[{ key: 'select', label: tickAll, className: 'w-10', render: (_, doc) => tick(doc) }, ...facts]}
      actions={(doc) => <RowActions name={doc.title} buttons={5} actions={actionsOf(doc)} />}
      card={renderDocumentCard}
      rowClassName={({ id }) => selectedIds.includes(id) && 'bg-pick-soft'}
      {...paging}
    />
  )
}

/**
 * These columns need no props, so they are built once outside the component. They may stand below
 * it because it reads them at render time, after the module has run. The size column passes
 * formatDocumentSize directly, which ignores the extra row argument.
 */
const facts: TableColumn<OfficialDocument>[] = [
  {
    key: 'title',
    label: 'Dokumen',
    className: 'py-1.5 whitespace-normal',
    render: (title, doc) => (
      <>
        <p className="font-medium">{title}</p>
        <p className="text-sm wrap-anywhere text-muted">
          {doc.file_original_name} (v{versionOf(doc)})
        </p>
        {doc.description && <p className="line-clamp-2 text-sm text-muted">{doc.description}</p>}
      </>
    ),
  },
  { key: 'category', label: 'Kategori', render: (code) => <Badge variant="outline">{categoryLabel(code)}</Badge> },
  { key: 'size_bytes', label: 'Ukuran', className: 'whitespace-nowrap', render: formatDocumentSize },
  { key: 'created_at', label: 'Dibuat', className: 'whitespace-nowrap', render: (at) => formatTanggalJam(at) },
]
