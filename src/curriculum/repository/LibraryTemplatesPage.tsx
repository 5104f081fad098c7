/*
 * Shows the template catalogue as a table that can be searched and filtered, with actions to add,
 * change and delete. The table receives the whole query together with a matches test, so filtering
 * happens here in the browser on the loaded list. One dialog state serves both adding and
 * changing, and the form is loaded only when it is first needed. Deleting goes through a row
 * action that supplies the wording for its confirmation.
 */
import { useQuery } from '@tanstack/react-query'
import { Library, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useWrite } from '@/core/cache'
import { mentions } from '@/core/search'
import { kurikulumApi } from '@/curriculum/api'
import type { LibraryTemplate } from '@/curriculum/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { KindBadge } from './badges'
import { libraryQuery } from './queries'
import { templateKinds, templateLevels } from './rules'

/**
 * Split from the page's own bundle: the form and its schema are fetched when the dialog is first
 * rendered.
 */
const LibraryTemplateModal = lazy(() => import('./LibraryTemplateModal'))

export default function LibraryTemplatesPage() {
  // The same query feeds the claim dialog and the topic suggestions of the draft form, so they can
  // share one cached list.
  const templates = useQuery(libraryQuery())
  // An empty string means no restriction for each of the three filters. The selects use the same
  // empty value for their choice of everything.
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '', jenis: '', jenjang: '' })
  // Three states: undefined is closed, {} opens a blank form for adding, and { template } opens
  // that record for changing. The test below is for truth, and an empty object is truthy, so
  // adding works without a flag of its own.
  const [dialog, open] = useState<{ template?: LibraryTemplate }>()
  // Takes the whole row rather than an id, because the confirmation built from the same argument
  // needs the title.
  const deletion = useWrite(
    ({ id }: LibraryTemplate) => kurikulumApi.deleteLibraryTemplate(id),
    ['perangkat-library'],
    {
      done: 'Template berhasil dihapus',
      failed: 'Gagal menghapus template',
    },
  )
  // Only run is kept; the Hapus action calls it with the row. The text warns that the template
  // leaves the catalogue of all schools, not just the reader's own.
  const remove = useRowAction(deletion, ({ judul }: LibraryTemplate) => ({
    title: 'Hapus Template',
    description: `"${judul}" akan dihapus dari katalog semua sekolah.`,
    confirmText: 'Hapus',
  })).run
  // A row must pass all three tests in matches, where search covers title and subject name
  // together. The badge on Filters counts only the two selects, so kind and level set with a
  // search text still gives 2. On a card, a kind that templateKinds doesn't know is shown by its
  // raw value. Closing the dialog sets its state back to undefined, which removes the form and
  // with it any unsaved input.
  return (
    <AcademicPageLayout title="Katalog Perangkat Ajar">
      <Card>
        <Table
          data={templates}
          name="Template"
          columns={columns}
          card={({ judul, jenis, nama_mapel, jenjang, tingkat }) => (
            <>
              <p className="font-semibold wrap-anywhere">{judul}</p>
              <p className="truncate text-sm text-muted">
                {[templateKinds.find(({ value }) => value === jenis)?.label ?? jenis, nama_mapel].join(' • ')} •{' '}
                {jenjang} {tingkat}
              </p>
            </>
          )}
          matches={({ judul, nama_mapel, jenis, jenjang }) =>
            (!filter.jenis || jenis === filter.jenis) &&
            (!filter.jenjang || jenjang === filter.jenjang) &&
            mentions(filter.search, `${judul} ${nama_mapel}`)
          }
          actions={(template) => (
            <RowActions
              name={template.judul}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => open({ template }) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove(template), isDanger: true },
              ]}
            />
          )}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari template..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={[filter.jenis, filter.jenjang].filter(Boolean).length} onClear={clear}>
                <Select
                  aria-label="Jenis"
                  className="w-44"
                  options={[{ value: '', label: 'Semua Jenis' }, ...templateKinds]}
                  value={filter.jenis}
                  onChange={(jenis) => narrow({ jenis })}
                />
                <Select
                  aria-label="Jenjang"
                  className="w-44"
                  options={[{ value: '', label: 'Semua Jenjang' }, ...templateLevels]}
                  value={filter.jenjang}
                  onChange={(jenjang) => narrow({ jenjang })}
                />
              </Filters>
            </>
          }
          toolbarRight={<AddButton name="Template" onClick={() => open({})} />}
          emptyMessage={<NoRows name="template" icon={Library} onClear={isNarrowed && clear} />}
        />
      </Card>
      <OnDemand>{dialog && <LibraryTemplateModal {...dialog} onClose={() => open(undefined)} />}</OnDemand>
    </AcademicPageLayout>
  )
}

/**
 * Kept outside the component so that the array stays the same between renders. The level column
 * reads the grade from the row as its second argument, giving for example 'SMK, kelas 10'. A
 * template without a download count shows 0.
 */
const columns: TableColumn<LibraryTemplate>[] = [
  { key: 'judul', label: 'Judul', sortable: true },
  { key: 'jenis', label: 'Jenis', render: (jenis) => <KindBadge jenis={jenis} /> },
  { key: 'nama_mapel', label: 'Mata Pelajaran', sortable: true },
  { key: 'jenjang', label: 'Jenjang', render: (jenjang, { tingkat }) => `${jenjang}, kelas ${tingkat}` },
  { key: 'download_count', label: 'Adopsi', align: 'right', sortable: true, render: (count) => count ?? 0 },
]
