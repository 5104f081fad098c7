/*
 * Lists teaching documents with filters, pages, row actions and deletion of several at once. The
 * query loads the documents of one teacher or of everyone, depending on the viewer; filtering and
 * paging then happen here on that list. Filter and page state come from the caller, while the
 * ticked rows are held here. Row actions open their dialogs through onOpen, except deletion, which
 * is confirmed and carried out from this list.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen, FileText, FolderOpen, Pencil, PencilRuler, ShieldCheck, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { mapelNames } from '@/academic/subjects/rules'
import { mentions } from '@/core/search'
import { isBuilderKind, type PerangkatAjar } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import type { useListFilter } from '@/ui/data/useListFilter'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Card } from '@/ui/frame/Page'

import { KindBadge, StatusBadge } from './badges'
import { perangkatAjarQuery } from './queries'
import { jenisFilterOptions } from './rules'
import { useBulkDeletePerangkat, useDeletePerangkat } from './writes'

/**
 * Exported so that the caller can create the filter state; Props takes its type from this object,
 * so a new filter starts here.
 */
export const blankFilter = { search: '', status: '', jenis: '', mapel: '' }

/**
 * The dialogs a row can ask for. The caller decides what each one renders.
 */
export type RowDialog = 'compose' | 'read' | 'edit' | 'word' | 'review'

type Props = {
  listFilter: ReturnType<typeof useListFilter<typeof blankFilter>>
  viewer: { guruId?: string; isGuruContext: boolean; isKurikulumOrAdmin: boolean }
  onOpen: (dialog: RowDialog, item: PerangkatAjar) => void
  tools: ReactNode
}

/**
 * Label and hint of the compose action for the kinds with a builder of their own. The key must
 * equal the document's jenis exactly.
 */
const composers: Record<string, [label: string, hint: string]> = {
  ATP: ['Susun ATP', 'Buka Penyusun ATP & Tujuan Pembelajaran (TP)'],
  PROTA: ['Susun Prota', 'Susun Program Tahunan (PROTA) Otomatis dari ATP'],
  PROMES: ['Susun Promes', 'Susun Program Semester (PROMES) Otomatis dari ATP'],
  KKTP: ['Susun KKTP', 'Susun Kriteria Ketercapaian Tujuan Pembelajaran (KKTP) Otomatis dari ATP'],
}
/**
 * Used for every kind that composers doesn't list, and for a document without a kind.
 */
const studio = ['Susun', 'Buka Studio Penyusunan Modul Ajar (Per-Pertemuan)'] as const
/**
 * The empty value comes first and stands for all statuses, both as a filter and in the counts.
 */
const statuses = [
  ['', 'Semua Status'],
  ['PENDING', 'Menunggu'],
  ['APPROVED', 'Disetujui'],
  ['REJECTED', 'Perlu Revisi'],
] as const

export function PerangkatAjarList({ listFilter, viewer, onOpen, tools }: Props) {
  const { filter, narrow, isNarrowed, clear, paging } = listFilter
  const { guruId, isGuruContext, isKurikulumOrAdmin } = viewer
  // In the teacher's context the list is already narrowed by the request, and both the Guru column
  // and the ownership test below build on that. Otherwise no teacher is sent.
  const documents = useQuery(perangkatAjarQuery(isGuruContext ? { guru_id: guruId } : {}))
  // Holds every id that was ticked, even those a later filter hides; selected below is the part
  // that may be acted on.
  const [ticked, select] = useState<string[]>([])
  const remove = useRowAction(useDeletePerangkat(), ({ judul }: PerangkatAjar) => ({
    title: 'Hapus Dokumen',
    description: `Dokumen "${judul}" akan dihapus. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus',
  })).run

  const all = documents.data ?? []
  // Empty filters let everything through, and the rest must all hold. Search covers the title and
  // the teacher's name, with an empty string for a document without a teacher, so that 'undefined'
  // never becomes searchable text.
  const found = all.filter(
    ({ judul, jenis, status, mapel_id, Guru }) =>
      (!filter.status || status === filter.status) &&
      (!filter.jenis || jenis === filter.jenis) &&
      (!filter.mapel || mapel_id === filter.mapel) &&
      mentions(filter.search, `${judul} ${Guru?.nama_guru ?? ''}`),
  )
  // What a filter has hidden since it was ticked is not deleted with the rest.
  const selected = ticked.filter((id) => found.some((item) => item.id === id))
  // At least one page, even when nothing is found: 0 rows give ceil(0) = 0, raised to 1. Without
  // this the current page would become 0 and skipped would be negative.
  const totalPages = Math.max(1, Math.ceil(found.length / filter.limit))
  // The stored page can lie beyond the end after a deletion or a refetch. With 23 documents found,
  // 10 to a page and page 5 stored, there are 3 pages, so page 3 is shown.
  const currentPage = Math.min(filter.page, totalPages)
  // Continuing that example, (3 - 1) * 10 = 20 rows are passed over, and the slice holds the last
  // three. The same number starts the row numbering.
  const skipped = (currentPage - 1) * filter.limit
  // One entry for each subject id; a later document with the same id overwrites the earlier entry
  // but keeps its place. It is built from all documents rather than the found ones, so choosing a
  // subject doesn't remove the others from the select.
  const subjects = new Map(
    all.map(({ mapel_id, Mapel }) => [mapel_id ?? '-', { ...Mapel, nama_mapel: Mapel?.nama_mapel ?? '-' }]),
  )
  const nameOf = mapelNames([...subjects.values()])
  // Counts cover the whole loaded list, not the filtered one: of 12 documents with 4 pending, the
  // choices read 'Semua Status (12)' and 'Menunggu (4)' whatever else is filtered. Before the data
  // arrives the number is left out, as a 0 would be wrong.
  const counted = statuses.map(([value, name]) => ({
    value,
    label: documents.data ? `${name} (${all.filter(({ status }) => !value || status === value).length})` : name,
  }))

  // Conditions that fail leave false in the array in place of an action. Word is offered only for
  // a document without an uploaded file whose kind has no builder, and verification only outside
  // the teacher's own context.
  function actions(item: PerangkatAjar) {
    const [label, hint] = composers[item.jenis ?? ''] ?? studio
    // Returns a handler, so each action below names just its dialog and the row is already bound.
    const opens = (dialog: RowDialog) => () => onOpen(dialog, item)
    // Three ways to earn deletion: the role, the teacher's own context, or being the document's
    // teacher. The check on guruId is needed because a viewer without one and a document without a
    // teacher would otherwise compare undefined with undefined and match.
    const mayDelete = isKurikulumOrAdmin || isGuruContext || (!!guruId && item.Guru?.id === guruId)
    return (
      <RowActions
        name={item.judul ?? ''}
        actions={[
          { label, hint, icon: PencilRuler, onClick: opens('compose') },
          { label: 'Baca', hint: 'Buka Mode Baca Digital & Panduan KBM', icon: BookOpen, onClick: opens('read') },
          { label: 'Edit', hint: 'Edit Info & Ganti Berkas', icon: Pencil, onClick: opens('edit') },
          !item.file_url &&
            !isBuilderKind(item.jenis) && {
              label: 'Word',
              hint: 'Sunting Naskah HTML di Word Editor',
              icon: FileText,
              onClick: opens('word'),
            },
          !isGuruContext && isKurikulumOrAdmin && { label: 'Verifikasi', icon: ShieldCheck, onClick: opens('review') },
          mayDelete && { label: 'Hapus Dokumen', icon: Trash2, onClick: () => remove(item), isDanger: true },
        ]}
      />
    )
  }

  // Once loaded, the table gets just the rows of the current page; until then it gets the query
  // object itself, which carries the loading and error state. Totals come from the filtered list,
  // so the pager agrees with the rows. Selection is passed as the filtered ids, and viewers who
  // are neither teacher nor curriculum staff get no change handler for it.
  return (
    <Card>
      <Table
        data={documents.data ? found.slice(skipped, skipped + filter.limit) : documents}
        name="Perangkat ajar"
        columns={columnsOf(skipped, isGuruContext)}
        rowName={({ judul }) => judul ?? ''}
        card={(item) => <DocumentCard item={item} isOwn={isGuruContext} />}
        actions={actions}
        selectedRowKeys={selected}
        onSelectedRowKeysChange={isGuruContext || isKurikulumOrAdmin ? select : undefined}
        bulkActions={<DeleteSelected ids={selected} onDone={() => select([])} />}
        pagination={{ currentPage, totalPages, totalItems: found.length, ...paging }}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari dokumen..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={[filter.status, filter.jenis, filter.mapel].filter(Boolean).length} onClear={clear}>
              <Select
                aria-label="Status"
                className="w-44"
                options={counted}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
              <Select
                aria-label="Jenis"
                className="w-36"
                options={jenisFilterOptions}
                value={filter.jenis}
                onChange={(jenis) => narrow({ jenis })}
              />
              <Select
                aria-label="Mapel"
                className="w-36"
                options={[
                  { value: '', label: 'Semua Mapel' },
                  ...[...subjects].map(([value, mapel]) => ({ value, label: nameOf(mapel) })),
                ]}
                value={filter.mapel}
                onChange={(mapel) => narrow({ mapel })}
              />
            </Filters>
          </>
        }
        toolbarRight={tools}
        emptyMessage={<NoRows name="perangkat ajar" icon={FolderOpen} onClear={isNarrowed && clear} />}
      />
    </Card>
  )
}

/**
 * Receives ids that still pass the filters. They may lie on other pages than the one in view, so
 * the count in the question can exceed the ticks on screen.
 */
function DeleteSelected({ ids, onDone }: { ids: string[]; onDone: () => void }) {
  const confirm = useConfirm()
  const remove = useBulkDeletePerangkat()
  async function run() {
    const description = `Apakah Anda yakin ingin menghapus ${ids.length} dokumen terpilih? Tindakan ini tidak dapat dibatalkan.`
    // Declining ends here with nothing changed. After a successful deletion onDone clears the
    // ticks; after a failure the empty handler absorbs the rejection, which would otherwise go
    // unhandled because run is called with void, and the ticks remain for another try.
    if (await confirm({ title: 'Hapus Dokumen', description, confirmText: 'Hapus' }))
      await remove.mutateAsync(ids).then(onDone, () => {})
  }
  return (
    <AppButton variant="remove" size="sm" isLoading={remove.isPending} onClick={() => void run()}>
      <Trash2 aria-hidden /> Hapus
    </AppButton>
  )
}

/**
 * Shared by table and card. An empty name or code also becomes a dash, since || is used here and
 * not ??.
 */
const subjectLine = ({ Mapel }: PerangkatAjar) => `Mapel: ${Mapel?.nama_mapel || '-'} (${Mapel?.kode_mapel || '-'})`

/**
 * Built anew for each render because the numbering depends on the page: with 20 rows skipped, the
 * first row shows 20 + 0 + 1 = 21. The final filter removes the teacher column from a teacher's
 * own list, where it would repeat one name. Keys with a leading underscore are no fields of the
 * document; their cells are worked out from the row or its index.
 */
const columnsOf = (skipped: number, isOwn: boolean) =>
  (
    [
      { key: '_number', label: 'NO', className: 'w-12! min-w-0!', render: (_, __, index) => skipped + index + 1 },
      {
        key: 'judul',
        label: 'DOKUMEN & MAPEL',
        className: 'w-full',
        render: (judul, item) => (
          <div className="min-w-56 py-1 whitespace-normal">
            <KindBadge jenis={item.jenis} /> <span className="font-medium">{judul}</span>
            <p className="text-sm text-muted">{subjectLine(item)}</p>
          </div>
        ),
      },
      {
        key: 'Guru',
        label: 'GURU PENGAJAR',
        // The whole teacher object is the cell value and may be missing, so name and number each
        // fall back to a dash.
        render: (guru) => (
          <>
            {guru?.nama_guru ?? '-'}
            <p className="text-sm text-muted">NIP. {guru?.nip || '-'}</p>
          </>
        ),
      },
      {
        key: '_period',
        label: 'PERIODE',
        render: (_, item) => `${item.TahunPelajaran?.tahun ?? '-'} (${item.Semester?.nama_semester ?? '-'})`,
      },
      {
        key: 'status',
        label: 'STATUS',
        // The reviewer's note is cut to one line, with the full text in the title attribute.
        render: (status, { catatan_reviewer: note }) => (
          <>
            <StatusBadge status={status} isOwn={isOwn} />
            {note && (
              <p className="max-w-48 truncate text-sm text-muted" title={note}>
                Catatan: &quot;{note}&quot;
              </p>
            )}
          </>
        ),
      },
    ] satisfies TableColumn<PerangkatAjar>[]
  ).filter(({ key }) => !isOwn || key !== 'Guru')

/**
 * The narrow-screen form of a row. Folded, it shows a status badge only while the document isn't
 * approved, so the ones needing attention stand out; unfolded, it gives the status in every case.
 * In a teacher's own list the teacher's name drops out, because !isOwn puts false in the array and
 * filter(Boolean) removes it along with any missing part, leaving no stray separators.
 */
const DocumentCard = ({ item, isOwn }: { item: PerangkatAjar; isOwn: boolean }) => (
  <UnfoldingCard
    title={item.judul ?? ''}
    badge={item.status !== 'APPROVED' && <StatusBadge isOwn status={item.status} />}
    // Copied from last year, a document stands here twice.
    line={[item.Mapel?.nama_mapel, !isOwn && item.Guru?.nama_guru, item.TahunPelajaran?.tahun]
      .filter(Boolean)
      .join(' • ')}
  >
    <div className="flex flex-wrap gap-1">
      <KindBadge jenis={item.jenis} />
      <StatusBadge status={item.status} />
    </div>
    {!isOwn && (
      <p>
        Guru: {item.Guru?.nama_guru ?? '-'} | NIP. {item.Guru?.nip || '-'}
      </p>
    )}
    <p>{subjectLine(item)}</p>
    {item.catatan_reviewer && (
      <p>
        &quot;{item.catatan_reviewer}&quot; — Verifikator: {item.Reviewer?.full_name || 'Admin'}
      </p>
    )}
  </UnfoldingCard>
)
