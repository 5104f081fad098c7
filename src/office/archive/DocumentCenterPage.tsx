/*
 * Lists the active official documents and hosts the dialogs that upload, edit, version or generate
 * them. Search and category feed the list query, whose rows go to the table; the table reports
 * ticks, deletions and dialog requests back to this page. One state value holds the open dialog
 * and, where needed, its document. Rights decide which tools are offered, and the user's
 * capabilities decide which categories can be chosen.
 */
import { useQuery } from '@tanstack/react-query'
import { FileSignature, ScrollText, Upload } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'

import { userHasCapability } from '@/core/auth'
import { dataChanged } from '@/core/cache'
import { useIsReader, useRights, useRoleFlags } from '@/core/rights'
import { readsDocumentLog } from '@/office/readers'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { BulkDelete } from '@/ui/data/BulkDelete'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { softDeleteDocument } from './api'
import { DocumentTable, type DocumentDialog } from './DocumentTable'
import { documentQueries } from './queries'
import {
  DOCUMENT_CATEGORY_OPTIONS,
  DOCUMENT_CATEGORY_VIEW_CAPABILITIES,
  normalizeDocumentCategory,
  type OfficialDocument,
} from './rules'
import { useDeleteOfficialDocument } from './writes'

/**
 * Each dialog is a chunk of its own, fetched when it is first rendered, so opening the list does
 * not load their code. They must be rendered inside OnDemand below, because a lazy component
 * suspends while its code loads.
 */
const EditMetadataModal = lazy(() => import('./EditMetadataModal'))
const MouModal = lazy(() => import('./MouModal'))
const NewVersionModal = lazy(() => import('./NewVersionModal'))
const UploadModal = lazy(() => import('./UploadModal'))
const VersionHistoryModal = lazy(() => import('./VersionHistoryModal'))

const guide = {
  title: 'Panduan Pusat Dokumen',
  description: 'Pusat dokumen menyimpan berkas resmi sekolah beserta seluruh versinya.',
  items: [
    { text: 'Unggah versi baru untuk memperbarui dokumen; versi lama tetap dapat diunduh.' },
    { text: 'Setiap unggahan, unduhan, dan penghapusan tercatat di log aktivitas.' },
  ],
}

export default function DocumentCenterPage() {
  // The two rights are separate: a user may upload without being able to delete. They steer the
  // toolbar here and are passed to the table for its row actions.
  const may = useRights({ upload: 'documents.upload', delete: 'documents.delete' }, 'isTUKepala')
  const readsLog = useIsReader(readsDocumentLog)
  const { user } = useRoleFlags()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  // The category can come from the address, as in `?category=...`, so a link can open the page
  // already filtered. It is normalised first, since the address may hold no category or an unknown
  // one.
  const { filter, narrow, paging } = useListFilter({
    search: '',
    category: normalizeDocumentCategory(query.get('category')),
  })
  // The active flag is added here and not kept in the filter, so no control on the page can switch
  // it off.
  const documents = useQuery(documentQueries.list({ ...filter, is_active: true }))
  // The row dialogs carry their document while upload and MoU have none. Checking the name
  // therefore also tells TypeScript whether a target exists. With a single value, two dialogs
  // cannot be open together.
  const [dialog, open] = useState<{ name: 'upload' | 'mou' } | { name: DocumentDialog; target: OfficialDocument }>()
  // Holds the raw ticks; use selectedIds for anything that acts on them. With a, b and c ticked
  // and rows b, c and d loaded, selectedIds is b and c. While no data is loaded it is empty, so
  // the bulk button disappears.
  const [ticked, tick] = useState<string[]>([])
  // Nothing is deleted that the user no longer sees.
  const selectedIds = ticked.filter((id) => documents.data?.rows.some((row) => row.id === id))
  // Pairs the delete mutation with a question built from the row's title. The table gets
  // `remove.run` as its delete handler.
  const remove = useRowAction<OfficialDocument>(useDeleteOfficialDocument(), ({ title }) => ({
    title: 'Hapus Dokumen',
    description: `Hapus "${title}" beserta semua versinya dari pusat dokumen?`,
    confirmText: 'Hapus',
  }))
  // `ALL` is tested first and is offered to everyone, so the capability lookup runs only for real
  // categories.
  const categories = DOCUMENT_CATEGORY_OPTIONS.filter(
    ({ value }) => value === 'ALL' || userHasCapability(user, DOCUMENT_CATEGORY_VIEW_CAPABILITIES[value]),
  )
  // Clearing the state unmounts whichever dialog is open, so what it held in local state is gone
  // the next time it opens.
  const onClose = () => open(undefined)
  // Bulk deletion uses the plain API function and not the mutation hook of the single delete, so
  // it has to report the change to `documents` itself once it is done. Tools the user has no right
  // to are passed as a falsy entry instead of an object.
  const tools = (
    <>
      {may.delete && selectedIds.length > 0 && (
        <BulkDelete
          ids={selectedIds}
          name="dokumen"
          remove={softDeleteDocument}
          onDone={() => dataChanged('documents')}
        />
      )}
      <ListTools
        tools={[
          may.upload && { label: 'Generate MoU', icon: FileSignature, onClick: () => open({ name: 'mou' }) },
          readsLog && {
            label: 'Log Aktivitas',
            icon: ScrollText,
            // The void discards the promise that navigate may return.
            onClick: () => void navigate('/documents/activities'),
          },
        ]}
      />
      {may.upload && (
        <AppButton onClick={() => open({ name: 'upload' })}>
          <Upload aria-hidden /> Upload Dokumen
        </AppButton>
      )}
    </>
  )
  return (
    <AcademicPageLayout title="Pusat Dokumen" instruction={guide}>
      <Card>
        <Toolbar action={tools}>
          <DebouncedSearchInput
            placeholder="Cari dokumen..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
          <Filters count={Number(filter.category !== 'ALL')} onClear={() => narrow({ category: 'ALL' })}>
            <Select
              aria-label="Saring kategori"
              className="lg:w-44"
              options={categories}
              value={filter.category}
              onChange={(category) => narrow({ category })}
            />
          </Filters>
        </Toolbar>
        <DocumentTable
          documents={documents}
          paging={paging}
          selectedIds={selectedIds}
          onSelect={tick}
          canUpload={may.upload}
          canDelete={may.delete}
          onOpen={(name, target) => open({ name, target })}
          onDelete={remove.run}
        />
      </Card>
      <OnDemand>
        {dialog?.name === 'upload' && <UploadModal onClose={onClose} />}
        {dialog?.name === 'mou' && <MouModal onClose={onClose} />}
        {dialog?.name === 'history' && <VersionHistoryModal target={dialog.target} onClose={onClose} />}
        {dialog?.name === 'metadata' && <EditMetadataModal target={dialog.target} onClose={onClose} />}
        {dialog?.name === 'version' && <NewVersionModal target={dialog.target} onClose={onClose} />}
      </OnDemand>
    </AcademicPageLayout>
  )
}
