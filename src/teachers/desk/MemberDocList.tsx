/*
 * Shows a page of archived documents as selectable rows, each with its owner, size, date and kind.
 * The list receives a whole query result instead of bare rows, and so decides by itself between
 * error, skeleton, empty notice and rows. It keeps no state: the selection comes in as an id, and
 * clicks go back through the callbacks. Each row wraps those callbacks around its own document.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { FileText, Image, Trash2, UserRound } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { formatFileSize } from '@/core/format'
import type { List } from '@/core/request'
import {
  documentLabel,
  isImage,
  type ArchivedDocument,
  type MemberDocumentKind,
} from '@/teachers/personal-documents/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { NoRows } from '@/ui/data/NoRows'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

/**
 * The Record type makes the compiler demand a colour for every kind. Colours are not unique, since
 * KTP and BPJS share blue, so the word in the chip has to tell them apart. Row falls back to
 * LAINNYA for a category that has no entry here.
 */
const chips: Record<MemberDocumentKind, string> = {
  KTP: 'bg-blue-soft text-blue-ink',
  KK: 'bg-indigo-soft text-indigo-ink',
  AKTA: 'bg-purple-soft text-purple-ink',
  NISN: 'bg-cyan-soft text-cyan-ink',
  SK: 'bg-emerald-soft text-emerald-ink',
  SERTIFIKAT: 'bg-teal-soft text-teal-ink',
  IJAZAH_SMP: 'bg-amber-soft text-amber-ink',
  IJAZAH_SD: 'bg-yellow-soft text-yellow-ink',
  SKHUN: 'bg-orange-soft text-orange-ink',
  KIP: 'bg-green-soft text-green-ink',
  BPJS: 'bg-blue-soft text-blue-ink',
  FOTO: 'bg-sky-soft text-sky-ink',
  SURAT_PERINGATAN: 'bg-red-soft text-red-ink',
  LAPORAN_BK: 'bg-rose-soft text-rose-ink',
  SURAT_PERNYATAAN: 'bg-violet-soft text-violet-ink',
  LAINNYA: 'bg-slate-soft text-slate-ink',
}

type Props = {
  /**
   * Taken whole because the error, loading and placeholder flags are all read here, not only the
   * rows.
   */
  docs: UseQueryResult<List<ArchivedDocument>>
  /**
   * Left out, or not among the rows, it simply leaves every row unmarked.
   */
  selectedDocId?: string
  /** Given while the list is narrowed: nothing found is not nothing there. */
  onClear?: () => void
  onSelect: (doc: ArchivedDocument) => void
  /** Missing for people who may only look. */
  onDelete?: (doc: ArchivedDocument) => void
}

/** Documents with their owners, one of them on show. */
export function MemberDocList({ docs, selectedDocId, onClear, onSelect, onDelete }: Props) {
  // Only an error without data takes over the list. When a later fetch fails but earlier rows are
  // still held, those rows stay on show.
  if (docs.isError && !docs.data) return <Reading query={docs} name="Daftar berkas" />
  // Errors have been dealt with above, so having no data here means that the answer is still
  // awaited.
  if (!docs.data) return <Placeholder />
  // An empty page has two readings, and the presence of onClear tells them apart: with it the user
  // is offered a way to drop the filters, without it an invitation to upload the first document.
  if (docs.data.rows.length === 0) {
    return onClear ? (
      <NoRows name="berkas" icon={FileText} onClear={onClear} />
    ) : (
      <Notice
        icon={FileText}
        title="Belum ada berkas"
        text='Upload berkas pertama dengan tombol "+ Upload Berkas" di atas.'
      />
    )
  }
  // Rows are dimmed while they are placeholder data, that is, while the answer to the present
  // question is still on its way. A missing onDelete is passed on as undefined, not wrapped in a
  // function, because Row draws its delete button whenever it gets one.
  return (
    <ul className={`divide-y transition-opacity ${docs.isPlaceholderData ? 'opacity-60' : ''}`}>
      {docs.data.rows.map((doc) => (
        <Row
          key={doc.id}
          doc={doc}
          isSelected={doc.id === selectedDocId}
          onSelect={() => onSelect(doc)}
          onDelete={onDelete && (() => onDelete(doc))}
        />
      ))}
    </ul>
  )
}

/** Most titles end with the owner, who stands below. */
const titleOf = ({ judul, owner_name }: ArchivedDocument) =>
  owner_name && judul.endsWith(` - ${owner_name}`) ? judul.slice(0, -` - ${owner_name}`.length) : judul

type RowProps = { doc: ArchivedDocument; isSelected: boolean; onSelect: () => void; onDelete?: () => void }

/**
 * Select and delete are sibling buttons: HTML allows no button inside another, and a click on
 * delete must not select the row as well. The delete button is hidden by opacity alone, so it can
 * still take keyboard focus, which makes it visible. The title is shortened by titleOf: "KK - Ani"
 * owned by "Ani" loses its last 6 characters and reads "KK", while the tooltip keeps it whole.
 */
function Row({ doc, isSelected, onSelect, onDelete }: RowProps) {
  const Icon = isImage(doc) ? Image : FileText
  // Only the first word of the label fits the chip. A label without a space is shown unchanged.
  const [kind] = documentLabel(doc.kategori).split(' ')
  return (
    <li className={`group flex items-center gap-1 pr-2 ${isSelected ? 'bg-pick-soft' : 'hover:bg-hover'}`}>
      <button
        type="button"
        aria-pressed={isSelected}
        className="flex min-h-row min-w-0 grow items-center gap-3 px-gutter py-2 text-left lg:px-3"
        onClick={onSelect}
      >
        <Icon className="size-5 shrink-0 text-muted" aria-hidden />
        <span className="grid min-w-0 grow grid-cols-1">
          <span
            className={`font-semibold max-lg:wrap-anywhere lg:truncate ${isSelected ? 'text-pick-ink' : ''}`}
            title={doc.judul}
          >
            {titleOf(doc)}
          </span>
          <span className="flex items-center gap-x-2 text-sm text-muted">
            {doc.owner_name && (
              <span className="flex min-w-0 items-center gap-1">
                <UserRound className="size-3.5 shrink-0" aria-hidden />
                <span className="truncate">{doc.owner_name}</span>
              </span>
            )}
            <span className="shrink-0 max-sm:hidden">{formatFileSize(doc.size_bytes)}</span>
            <span className="shrink-0">{formatTanggal(doc.created_at, { day: 'numeric', year: undefined })}</span>
          </span>
        </span>
        <span
          className={`shrink-0 rounded-sm px-1.5 py-0.5 text-xs font-medium max-sm:hidden ${chips[doc.kategori as MemberDocumentKind] ?? chips.LAINNYA}`}
        >
          {kind}
        </span>
      </button>
      {onDelete && (
        <IconButton
          small
          variant="remove"
          label="Hapus berkas"
          aria-label={`Hapus berkas ${doc.judul}`}
          icon={Trash2}
          className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 touch:opacity-100"
          onClick={onDelete}
        />
      )}
    </li>
  )
}

/**
 * Imitates the shape of five rows so that the layout moves little when the real ones arrive. The
 * status role and label tell screen readers what the grey bars mean.
 */
const Placeholder = () => (
  <div className="divide-y" role="status" aria-label="Memuat berkas...">
    {[1, 2, 3, 4, 5].map((row) => (
      <div key={row} className="flex items-center gap-3 px-3 py-2.5">
        <Skeleton className="size-5" />
        <div className="grid grow gap-1.5">
          <Skeleton className="h-4 w-2/3" />
          <Skeleton className="h-3 w-1/2" />
        </div>
        <Skeleton className="h-5 w-12" />
      </div>
    ))}
  </div>
)
