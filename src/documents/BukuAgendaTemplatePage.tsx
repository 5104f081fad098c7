/*
 * Shows the register of outgoing letters, twenty to a page, and prints a chosen one again. Tabs,
 * search box and pager all write to one `filter`, which goes whole into the list query, so what is
 * on screen follows from it. The button of a row hands its record to `printRegisteredLetter`, and
 * `openFile` takes the result. Whoever may manage the outbox can also open a form for a new
 * letter.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText, Mail, Plus } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useCan } from '@/core/auth'
import { formatTanggal } from '@/core/dates'
import { openFile } from '@/core/files'
import { errorText } from '@/core/request'
import { useIsReader } from '@/core/rights'
import { readsLetterBook } from '@/documents/readers'
import { SuratKeluarForm } from '@/office/embeds'
import { suratKeluarQueries } from '@/office/queries'
import { letterCategories, type SuratKeluarRecord } from '@/office/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { printRegisteredLetter } from './letterPdf'

/**
 * `ALL` is no category of a letter but stands for all of them. It is passed to the list query like
 * the others, which therefore has to know it.
 */
const categories = [{ id: 'ALL', label: 'Semua' }, ...letterCategories.map((id) => ({ id, label: id }))]

const guide = {
  title: 'Panduan Buku Agenda',
  description: 'Buku agenda mencatat surat keluar sekolah, termasuk yang diunduh dari halaman Cetak Berkas.',
  items: [{ text: 'Buka surat untuk mencetaknya kembali dengan nomor yang sama.' }],
}

/** The book of outgoing letters, each of which can be printed again. */
export default function BukuAgendaTemplatePage() {
  const [filter, setFilter] = useState({ page: 1, search: '', kategori_surat: 'ALL' })
  const [isAdding, add] = useState(false)
  const letters = useQuery(suratKeluarQueries.list({ ...filter, limit: 20 }))
  // Reading the book and adding to it are separate rights: `canView` guards the page, this one
  // just the button for a new letter.
  const canManage = useCan('correspondence.outbox.manage')
  // Tells whether an empty list may be due to the filter. If not, `onClear` is `false` and there
  // is nothing to reset. The page number does not count as narrowing.
  const isNarrowed = !!filter.search || filter.kategori_surat !== 'ALL'
  // Goes back to page 1, since a shorter list may not reach the present page: from page 4 of all
  // letters, a category with 30 of them has only 2 pages. The pager calls `setFilter` itself,
  // because it must keep the page it chose.
  const narrow = (change: Partial<typeof filter>) => setFilter({ ...filter, page: 1, ...change })
  return (
    <AcademicPageLayout title="Buku Agenda Surat" instruction={guide} canView={useIsReader(readsLetterBook)}>
      <TabSwitcher
        aria-label="Kategori surat"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={categories}
        activeTab={filter.kategori_surat}
        onChange={(kategori_surat) => narrow({ kategori_surat })}
      />
      <Card>
        <Toolbar
          action={
            canManage && (
              <AppButton onClick={() => add(true)}>
                <Plus aria-hidden /> Catat Surat
              </AppButton>
            )
          }
        >
          <DebouncedSearchInput value={filter.search} onChange={(search) => narrow({ search })} />
        </Toolbar>
        <Table
          data={letters}
          name="Surat"
          emptyMessage={
            <NoRows
              name="surat"
              icon={Mail}
              onClear={isNarrowed && (() => narrow({ search: '', kategori_surat: 'ALL' }))}
            />
          }
          columns={columns}
          card={(letter) => (
            <>
              <p className="font-medium">{letter.judul}</p>
              <p className="text-sm text-muted">
                {formatTanggal(letter.tanggal_surat)} · {letter.nomor_surat}
              </p>
            </>
          )}
          actions={(letter) => (
            <IconButton small label={`Buka ${letter.judul}`} icon={FileText} onClick={() => open(letter)} />
          )}
          askedPage={filter.page}
          onPageChange={(page) => setFilter({ ...filter, page })}
        />
      </Card>
      {isAdding && (
        <OnDemand>
          <SuratKeluarForm onClose={() => add(false)} />
        </OnDemand>
      )}
    </AcademicPageLayout>
  )
}

/**
 * Declared below the component that uses it, which works because the component reads it only when
 * it renders, after the whole module has run. Outside the component, the array also stays the same
 * from one render to the next.
 */
const columns: TableColumn<SuratKeluarRecord>[] = [
  { key: 'judul', label: 'Perihal' },
  { key: 'nomor_surat', label: 'Nomor' },
  { key: 'tanggal_surat', label: 'Tanggal', render: (date) => formatTanggal(date) },
  { key: 'tujuan_surat', label: 'Tujuan' },
  {
    key: 'kategori_surat',
    label: 'Kategori',
    render: (kind) => (kind === 'Peringatan' ? <Badge variant="warning">{kind}</Badge> : kind),
  },
]

/**
 * `openFile` is given the promise, not the finished file, so it is called while the click is still
 * being handled. Nobody waits for the outcome, hence `void`; a failure reaches the user as a
 * toast. Within this module the name hides the browser's own `open`.
 */
const open = (letter: SuratKeluarRecord) =>
  void openFile(printRegisteredLetter(letter), `${letter.judul}.pdf`).catch((error: unknown) =>
    toast.error(errorText(error, 'Gagal memuat dokumen surat')),
  )
