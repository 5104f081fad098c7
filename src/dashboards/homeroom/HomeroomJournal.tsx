/*
 * Shows the journal of a class as a searchable, paged table from which entries can be added and
 * deleted. The list filter feeds the live query, and its paging values go straight to the table.
 * Whether the period is past decides in one place if any writing is offered. Table and cards share
 * the components that draw an entry and its category.
 */
import { NotebookPen, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { jurnalQuery } from './queries'
import { isPastPeriod, journalCategoryOf, type ClassProps, type JurnalWaliKelas } from './rules'
import { SectionHead } from './SectionHead'
import { useDeleteJournalEntry } from './writes'

/**
 * The form's module is fetched when it is first rendered, not together with the list. `lazy` needs
 * it to stay a default export.
 */
const JournalEntryForm = lazy(() => import('./JournalEntryForm'))

export default function HomeroomJournal({ kelasId, kelasNama, data }: ClassProps) {
  // The filter is part of the query below, so `narrow` changes what is asked for instead of
  // sifting the rows already loaded.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' }, 20)
  const entries = useLiveQuery(jurnalQuery(kelasId, filter))
  const [isAdding, add] = useState(false)
  // Ties the delete mutation to a confirmation that names the entry by its title. The row's button
  // calls `remove` with the whole entry, because the question is built from it.
  const remove = useRowAction(useDeleteJournalEntry(), ({ judul }: JurnalWaliKelas) => ({
    title: 'Hapus Catatan Jurnal',
    description: `Catatan "${judul}" akan dihapus. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus Catatan',
  })).run
  // False for a past period. The add button, the offer to add in an empty list and the delete
  // button of each row all depend on this one value, so they disappear together and leave the
  // journal read-only.
  const onAdd = !isPastPeriod(data) && (() => add(true))
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Jurnal Wali Kelas">
        Catatan pembinaan, koordinasi dan pertemuan untuk {kelasNama}.
      </SectionHead>
      <Card>
        <Table
          data={entries}
          name="Jurnal"
          columns={columns}
          card={(entry) => (
            <div className="grid grow gap-1">
              <p className="flex items-center gap-2 text-sm text-muted">
                <Category code={entry.kategori} /> {formatTanggal(entry.tanggal)}
              </p>
              <Entry entry={entry} />
            </div>
          )}
          actions={
            onAdd &&
            ((entry) => (
              <IconButton
                small
                variant="remove"
                label={`Hapus ${entry.judul}`}
                icon={Trash2}
                onClick={() => remove(entry)}
              />
            ))
          }
          toolbarLeft={
            <DebouncedSearchInput
              placeholder="Cari catatan..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
          }
          toolbarRight={onAdd && <AddButton name="Catatan" onClick={onAdd} />}
          emptyMessage={<NoRows name="catatan jurnal" icon={NotebookPen} onClear={isNarrowed && clear} onAdd={onAdd} />}
          {...paging}
        />
      </Card>
      <OnDemand>{isAdding && <JournalEntryForm kelasId={kelasId} onClose={() => add(false)} />}</OnDemand>
    </div>
  )
}

function Category({ code }: { code: string }) {
  const { label, colour } = journalCategoryOf(code)
  return <Badge variant={colour}>{label}</Badge>
}

/**
 * `whitespace-pre-line` keeps the line breaks typed into the note, and `wrap-anywhere` stops a
 * long unbroken word from widening the row. The follow-up is left out when it is empty.
 */
const Entry = ({ entry: { judul, catatan, tindak_lanjut } }: { entry: JurnalWaliKelas }) => (
  <div className="py-1 wrap-anywhere whitespace-pre-line">
    <p className="font-medium">{judul}</p>
    <p className="text-sm font-normal text-muted">{catatan}</p>
    {tindak_lanjut && <p className="text-sm font-normal">Tindak lanjut: {tindak_lanjut}</p>}
  </div>
)

/**
 * The first column draws the whole entry, which is why the note and its follow-up have no columns
 * of their own.
 */
const columns: TableColumn<JurnalWaliKelas>[] = [
  { key: 'judul', label: 'Catatan', render: (_, entry) => <Entry entry={entry} /> },
  { key: 'kategori', label: 'Kategori', render: (code) => <Category code={code} /> },
  { key: 'tanggal', label: 'Tanggal', className: 'whitespace-nowrap', render: (tanggal) => formatTanggal(tanggal) },
]
