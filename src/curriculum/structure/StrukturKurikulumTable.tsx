/*
 * Lists the plotted subjects of one grade, with their hours held against the national standard and
 * with ways to add, change and delete them. The rows and standards come ready from `plottingOf`;
 * the state kept here is the ticked ids. Deletion goes one row at a time through a confirmation,
 * or in bulk over the ticked rows, and both warn when a row holds for all majors. The table
 * columns and the card layout share the same helpers, so they show the same facts.
 */
import { ListTree, Pencil, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { dataChanged } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { BulkDelete } from '@/ui/data/BulkDelete'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { codeOf, nameOf } from './keywords'
import type { Plotting } from './plotting'
import type { StrukturKurikulum } from './rules'
import { findStandardReference } from './standards'
import { fullKelompok } from './subjects'
import { useDeleteStruktur } from './writes'

type Props = {
  plotting: Plotting
  filters: ReactNode
  /**
   * `false` leaves out the row actions and the selection handler as well, so deleting depends on
   * this too.
   */
  onEdit: false | ((row: StrukturKurikulum) => void)
  onAdd: false | (() => void)
}

/**
 * A group name without this prefix stays as `fullKelompok` gives it.
 */
const groupOf = (row: StrukturKurikulum) => fullKelompok(row.kelompok).replace('MATA PELAJARAN ', '')

export function StrukturKurikulumTable({ plotting, filters, onEdit, onAdd }: Props) {
  const { rows, standards, isVocational, jurusanId } = plotting
  // May hold ids that are no longer among `rows`; use `ticked` for anything that acts on them.
  const [selected, select] = useState<string[]>([])
  // True for a row without a major while one major is chosen. Deleting such a row from here takes
  // it away from the other majors too, so the dialogs say so. With no major chosen, nothing is
  // marked.
  const isShared = (row: StrukturKurikulum) => !!jurusanId && !row.jurusan_id
  const remove = useRowAction<StrukturKurikulum>(useDeleteStruktur(), (row) => ({
    title: 'Hapus Pemetaan',
    description: `${nameOf(row)} akan dihapus dari kelas ${row.tingkat}${isShared(row) ? ' di semua jurusan' : ''}.`,
    confirmText: 'Hapus',
  }))
  // A row without a code gives an empty string, which the filter drops so that no lone separator
  // is left.
  const scopeOf = (row: StrukturKurikulum) =>
    [codeOf(row), isShared(row) && 'semua jurusan'].filter(Boolean).join(' · ')

  // Missing hours count as 0. With a standard of 6, 4 hours give a warning badge and 8 an
  // informative one; equal hours, or no standard found, give none.
  function hours(row: StrukturKurikulum) {
    // The group is written out in full first, because `findStandardReference` compares it with the
    // `KELOMPOK` values to find the elective and local content rows.
    const standard = findStandardReference(
      { ...row, kelompok: fullKelompok(row.kelompok) },
      standards,
      isVocational,
    )?.jp_per_minggu
    const jp = row.jp_per_minggu ?? 0
    return (
      <span className="inline-flex flex-wrap items-center justify-end gap-x-2">
        <span className="font-semibold">{jp} JP</span>
        {standard && standard !== jp && (
          <Badge variant={jp < standard ? 'warning' : 'info'}>Standar {standard} JP</Badge>
        )}
      </span>
    )
  }
  const columns: TableColumn<StrukturKurikulum>[] = [
    {
      key: 'kelompok',
      label: 'Kelompok',
      render: (_, row) => <span className="text-sm font-normal text-muted">{groupOf(row)}</span>,
    },
    {
      key: 'Mapel',
      label: 'Mata Pelajaran',
      render: (_, row) => (
        <>
          <span className="font-medium">{nameOf(row)}</span> <span className="text-sm text-muted">{scopeOf(row)}</span>
        </>
      ),
    },
    { key: 'jp_per_minggu', label: 'Beban (JP)', render: (_, row) => hours(row) },
  ]
  // The ids handed back by the bulk delete become the new selection. The key is the one that
  // `strukturKurikulumQuery` starts with, so the two must change together.
  const deleted = (left: string[]) => {
    select(left)
    return dataChanged('kurikulum-struktur')
  }
  // Another grade or major can replace `rows` while ids stay selected. Bulk delete gets the ids
  // that are still listed, so it cannot remove a row that is out of sight.
  const ticked = selected.filter((id) => rows.some((row) => row.id === id))

  return (
    <Card>
      <Table
        data={rows}
        columns={columns}
        rowName={nameOf}
        card={(row) => (
          <div className="flex items-center justify-between gap-2">
            <div>
              <p className="font-semibold">{nameOf(row)}</p>
              <p className="text-sm text-muted">
                {groupOf(row)} · {scopeOf(row)}
              </p>
            </div>
            <span className="max-w-28 shrink-0 text-right">{hours(row)}</span>
          </div>
        )}
        actions={
          onEdit &&
          ((row) => (
            <RowActions
              name={nameOf(row)}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => onEdit(row) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove.run(row), isDanger: true },
              ]}
            />
          ))
        }
        selectedRowKeys={ticked}
        onSelectedRowKeysChange={onEdit ? select : undefined}
        bulkActions={
          <BulkDelete
            name={
              rows.some((row) => ticked.includes(row.id) && isShared(row))
                ? 'pemetaan (berlaku di semua jurusan)'
                : 'pemetaan'
            }
            ids={ticked}
            remove={kurikulumApi.deleteStruktur}
            onDone={deleted}
          />
        }
        toolbarLeft={filters}
        toolbarRight={onAdd && <AddButton name="Pemetaan" onClick={onAdd} />}
        emptyMessage={
          <Notice icon={ListTree} title="Belum ada data struktur kurikulum untuk tingkat ini">
            {onAdd && (
              <AppButton variant="outline" onClick={onAdd}>
                Tambah Pemetaan Sekarang
              </AppButton>
            )}
          </Notice>
        }
      />
    </Card>
  )
}
