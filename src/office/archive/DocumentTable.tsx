import type { UseQueryResult } from '@tanstack/react-query'
import { Download, FileUp, History, Pencil, Trash2 } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal, formatTanggalJam } from '@/core/dates'
import type { List } from '@/core/request'
import { IconButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { toggled } from '@/ui/controls/Chip'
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
  const shownIds = documents.data?.rows.map(({ id }) => id) ?? []

  const tick = ({ id, title }: OfficialDocument) => (
    <Checkbox
      aria-label={`${isMobile ? 'Pilih' : 'Select'} ${title}`}
      checked={selectedIds.includes(id)}
      onCheckedChange={() => onSelect(toggled(selectedIds, id))}
    />
  )

  function buttons(doc: OfficialDocument) {
    const offered = [
      { wide: 'Unduh', phone: 'Unduh Dokumen', icon: Download, run: () => void downloadDocument(doc) },
      { wide: 'Version history', phone: 'Riwayat Versi', icon: History, run: () => onOpen('history', doc) },
      canUpload && { wide: 'Edit metadata', phone: 'Edit Metadata', icon: Pencil, run: () => onOpen('metadata', doc) },
      canUpload && {
        wide: 'Upload versi',
        phone: 'Upload Versi Baru',
        icon: FileUp,
        run: () => onOpen('version', doc),
      },
      canDelete && { wide: 'Hapus', phone: 'Hapus Dokumen', icon: Trash2, run: () => onDelete(doc) },
    ].filter((one) => !!one)
    return (
      <div className="flex justify-end gap-1">
        {offered.map(({ wide, phone, icon, run }) => (
          <IconButton
            key={wide}
            small={!isMobile}
            variant={icon === Trash2 ? 'remove' : 'ghost'}
            icon={icon}
            title={isMobile ? phone : wide}
            label={`${isMobile ? phone : wide} ${doc.title}`}
            onClick={run}
          />
        ))}
      </div>
    )
  }

  const tickAll = (
    <Checkbox
      aria-label="Select all"
      checked={shownIds.length > 0 && shownIds.length === selectedIds.length}
      onCheckedChange={(isOn) => onSelect(isOn ? shownIds : [])}
    />
  )

  const renderDocumentCard = (doc: OfficialDocument) => (
    <div className="grid grid-cols-1 gap-1.5 pt-1">
      <div className="flex items-start gap-3">
        {canDelete && tick(doc)}
        <div className="min-w-0 grow">
          <p className="font-medium">
            {doc.title} <Badge>v{versionOf(doc)}</Badge>
          </p>
          <p className="truncate text-sm text-muted">{doc.file_original_name}</p>
        </div>
        <Badge variant="outline">{categoryLabel(doc.category)}</Badge>
      </div>
      {doc.description && (
        <div className="rounded-md bg-sunken px-2 py-1 text-sm">
          <p className="line-clamp-2">{doc.description}</p>
        </div>
      )}
      <p className="text-sm text-muted">
        {formatDocumentSize(doc.size_bytes)} · {formatTanggal(doc.created_at)}
      </p>
      {buttons(doc)}
    </div>
  )

  return (
    <Table
      data={documents}
      name="Dokumen"
      emptyMessage="Tidak ada dokumen"
      columns={[
        { key: 'select', label: tickAll, className: 'w-10', render: (_, doc) => tick(doc) },
        ...facts,
        { key: 'actions', label: 'Aksi', align: 'right', render: (_, doc) => buttons(doc) },
      ]}
      card={renderDocumentCard}
      rowClassName={({ id }) => selectedIds.includes(id) && 'bg-pick-soft'}
      {...paging}
    />
  )
}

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
