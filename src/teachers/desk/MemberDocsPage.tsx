/*
 * Lets permitted staff browse, filter, preview, delete and upload documents of students and
 * teachers. One filter object drives the archive query, and its rows feed both the list and the
 * viewer beside it. When the archive of a kind cannot be read, the page falls back to choosing one
 * owner, whose documents are then filtered and paged in the browser. Both sources end in the same
 * shape, so everything below them works alike. The selection is held as an id and looked up again
 * in the current rows at each render.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { pageOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { mentions } from '@/core/search'
import type { Reader } from '@/core/viewer'
import { MemberDocsViewer } from '@/teachers/personal-documents/embeds'
import { archiveQuery, memberDocsQuery } from '@/teachers/personal-documents/queries'
import {
  deletionQuestion,
  memberDocCategoryOptions,
  ownerOf,
  type ArchivedDocument,
  type ArchiveFilter,
  type OwnerKind,
} from '@/teachers/personal-documents/rules'
import { useDeleteDocument } from '@/teachers/personal-documents/writes'
import { readsStaffPapers, readsStudentPapers } from '@/teachers/readers'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { Pagination } from '@/ui/data/Pagination'
import { Modal } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { MemberDocList } from './MemberDocList'
import { useOwners } from './owners'

/**
 * Loaded on first use, since the modal is rendered only after the upload button is pressed.
 * React.lazy requires it to be the module's default export.
 */
const MemberDocsUploadModal = lazy(() => import('./MemberDocsUploadModal'))

/**
 * The order matters: the first tab that the viewer may read is the one opened at the start.
 */
const ownerTabs: { id: OwnerKind; label: string; reads: Reader }[] = [
  { id: 'SISWA', label: 'Berkas Siswa', reads: readsStudentPapers },
  { id: 'GURU', label: 'Berkas Guru', reads: readsStaffPapers },
]
/**
 * The two kinds of person keep their name under different keys, so the key that is present decides
 * which one to read.
 */
const nameOf = (person: { nama_siswa: string } | { nama_guru: string }) =>
  'nama_siswa' in person ? person.nama_siswa : person.nama_guru

/**
 * Applies the archive's filter in the browser, for the documents of a single owner. The category
 * 'ALL' lets every category through.
 */
const isIn =
  ({ search, kategori }: ArchiveFilter) =>
  (doc: ArchivedDocument) =>
    mentions(search, doc.judul) && (kategori === 'ALL' || doc.kategori === kategori)

const kinds = [{ value: 'ALL', label: 'Semua Tipe' }, ...memberDocCategoryOptions]
/**
 * Inclusive: 100 characters are still searched for, 101 are not.
 */
const LONGEST_SEARCH = 100

/** The office's archive of everybody's papers. */
export default function MemberDocsPage() {
  const viewer = useRoleFlags()
  // Admins get both tabs without the reader check. With no tab left, canView is false and Archive
  // is not mounted, so none of its queries run.
  const tabs = ownerTabs.filter(({ reads }) => viewer.isAdmin || reads(viewer))
  return (
    <AcademicPageLayout title="Berkas Warga Sekolah" canView={tabs.length > 0}>
      {tabs[0] && <Archive tabs={tabs} first={tabs[0].id} />}
    </AcademicPageLayout>
  )
}

/**
 * The value of first only seeds the filter state. If the tabs change later, the chosen kind stays
 * as it is.
 */
function Archive({ tabs, first }: { tabs: typeof ownerTabs; first: OwnerKind }) {
  const [filter, setFilter] = useState<ArchiveFilter>({ kind: first, page: 1, search: '', kategori: 'ALL' })
  // The text as it is being typed, ahead of the debounced filter.search. It exists so that the
  // length error can appear for text that is never let into the filter.
  const [typed, type] = useState('')
  const [selectedId, select] = useState<string>()
  const [isUploading, upload] = useState(false)
  const isPhone = useIsPhoneFrame()
  const all = useQuery(archiveQuery(filter))
  // Without a list of everybody's papers, the office chooses a person. His stay while it is asked for once more.
  const [unlisted, remember] = useState<OwnerKind>()
  // Sets state during rendering, which React permits only under a condition that ends. Here it
  // does: once remembered, unlisted equals filter.kind and the test fails on the next pass.
  if (all.isError && !all.data && unlisted !== filter.kind) remember(filter.kind)
  // As soon as the archive does deliver data, the page returns to the full list, even though the
  // kind is still remembered.
  const isByPerson = unlisted === filter.kind && !all.data
  const [ownerId, chooseOwner] = useState('')
  const owners = useOwners(filter.kind, isByPerson)
  const owner = owners.options.find(({ value }) => value === ownerId)
  // Asks for one owner's documents, and only in the fallback with an owner chosen. An empty
  // ownerId never leads to a request from here.
  const own = useQuery({
    ...memberDocsQuery({ kind: filter.kind, id: ownerId }),
    enabled: isByPerson && !!ownerId,
    // Turns the plain rows into what the archive query returns: a page of up to 20 filtered
    // documents, with totals. The rows get their owner_name from the chosen option, or an empty
    // string while that option is not found.
    select: (rows) =>
      pageOf<ArchivedDocument>(
        { page: filter.page, limit: 20 },
        isIn(filter),
      )(rows.map((doc) => ({ ...doc, owner_name: owner ? nameOf(owner.raw) : '' }))),
  })
  // Until an owner is chosen the archive query remains the source. It has no data at that point,
  // so the list shows its error or the skeleton.
  const docs = isByPerson && ownerId ? own : all
  const deletion = useRowAction(useDeleteDocument(filter.kind), deletionQuestion)

  // Any change returns to page 1 unless it names a page itself, because change is spread last.
  // From page 4, narrow({ kategori: 'KK' }) leads to page 1, and narrow({ page: 5 }) to page 5.
  // The functional update keeps a late debounced search from overwriting other changes.
  const narrow = (change: Partial<ArchiveFilter>) => setFilter((old) => ({ ...old, page: 1, ...change }))
  const isNarrowed = !!filter.search || filter.kategori !== 'ALL'
  const isTooLong = typed.length > LONGEST_SEARCH
  const rows = docs.data?.rows ?? []
  // Gives -1 when nothing is selected or when the document is not on this page. Then rows[-1] is
  // undefined, so selected is too, and the viewer's currentIndex becomes 0.
  const place = rows.findIndex(({ id }) => id === selectedId)
  const selected = rows[place]
  // The rows of the other tab stay until its own have been read.
  const owned = selected && ownerOf(selected)
  // Returns a handler, or undefined where no neighbour exists. On the first of three rows,
  // step(-1) gives undefined and step(1) selects the second. Stepping stays within the loaded
  // page.
  const step = (by: number) => {
    const next = rows[place + by]
    return next && (() => select(next.id))
  }

  // Built once and placed in one of two spots, beside the list or inside the phone's modal, with
  // only its size differing.
  const viewer = (
    <MemberDocsViewer
      doc={selected}
      entityType={owned?.kind ?? filter.kind}
      entityId={owned?.id ?? ''}
      entityName={selected?.owner_name}
      onPrev={step(-1)}
      onNext={step(1)}
      currentIndex={place + 1}
      totalDocs={rows.length}
      className={isPhone ? 'h-[75dvh] rounded-none border-0' : 'sticky top-18 h-[calc(100dvh-10rem)]'}
    />
  )
  // On a phone the modal is open exactly while a selected document is found in the rows, so
  // closing it has to clear the selection. On wider screens the viewer stays in place even with
  // nothing selected.
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2 max-lg:px-gutter max-lg:pt-2">
        <TabSwitcher
          aria-label="Pemilik berkas"
          options={tabs}
          value={filter.kind}
          onChange={(kind) => {
            // An owner id belongs to one kind, so it must not survive the change of tab. React
            // batches both updates into one render, so no request pairs the old id with the new
            // kind.
            chooseOwner('')
            narrow({ kind })
          }}
        />
        <AppButton className="ml-auto" onClick={() => upload(true)}>
          <Plus aria-hidden /> Upload Berkas
        </AppButton>
      </div>
      <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-4">
        <section className="card">
          <div className="flex flex-wrap items-start gap-2 border-b px-gutter py-2.5 lg:px-2.5">
            <SimpleFormField className="grow" error={isTooLong && 'Pencarian terlalu panjang'}>
              <DebouncedSearchInput
                value={filter.search}
                placeholder="Cari judul atau pemilik..."
                onImmediateChange={type}
                onChange={(search) => search.length <= LONGEST_SEARCH && narrow({ search })}
              />
            </SimpleFormField>
            <Filters count={Number(filter.kategori !== 'ALL')} onClear={() => narrow({ kategori: 'ALL' })}>
              <Select
                aria-label="Tipe berkas"
                className="w-48"
                options={kinds}
                value={filter.kategori}
                onChange={(kategori) => narrow({ kategori })}
              />
            </Filters>
          </div>
          {isByPerson && (
            <SimpleFormField
              label="Pemilik Berkas"
              description="Daftar seluruh berkas tidak tersedia. Pilih pemiliknya."
              className="border-b px-gutter py-2.5 lg:px-2.5"
            >
              <SearchableSelect
                {...owners}
                clearable
                value={ownerId}
                placeholder={filter.kind === 'SISWA' ? 'Cari siswa...' : 'Cari guru...'}
                emptyMessage="Tidak ada yang cocok."
                onValueChange={(id) => {
                  chooseOwner(id)
                  // Changes nothing but the page, which goes back to 1, as the next owner may have
                  // fewer pages.
                  narrow({})
                }}
              />
            </SimpleFormField>
          )}
          <MemberDocList
            docs={docs}
            selectedDocId={selected?.id}
            onClear={isNarrowed ? () => narrow({ search: '', kategori: 'ALL' }) : undefined}
            onSelect={({ id }) => select(id)}
            onDelete={deletion.run}
          />
          {docs.data && docs.data.total > 0 && (
            <Pagination
              currentPage={docs.data.page}
              askedPage={filter.page}
              isStale={docs.isPlaceholderData}
              totalPages={docs.data.pages}
              total={docs.data.total}
              onPageChange={(page) => narrow({ page })}
            />
          )}
        </section>
        <Suspense fallback={<Spinner />}>
          {!isPhone && viewer}
          {isPhone && (
            <Modal
              isOpen={!!selected}
              title="Pratinjau Berkas"
              size="4xl"
              contentClassName="p-0"
              onClose={() => select(undefined)}
            >
              {viewer}
            </Modal>
          )}
        </Suspense>
      </div>
      <OnDemand>
        {isUploading && <MemberDocsUploadModal kinds={tabs.map(({ id }) => id)} onClose={() => upload(false)} />}
      </OnDemand>
    </>
  )
}
