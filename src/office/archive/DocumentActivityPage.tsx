import { RefreshCw } from 'lucide-react'
import type { ChangeEvent } from 'react'
import { useNavigate } from 'react-router'

import { useCurrentTenant } from '@/core/auth'
import { formatTanggalJam } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Badge } from '@/ui/feedback/Badge'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { activityQueries } from './queries'
import {
  DOCUMENT_ACTION_OPTIONS,
  getDocumentActionBadgeVariant,
  getDocumentActionLabel,
  type DocumentActivity,
} from './rules'

const guide = {
  title: 'Panduan Log Aktivitas Dokumen',
  description: 'Gunakan halaman ini untuk memverifikasi jejak audit operasional dokumen.',
  items: [
    { text: 'Filter berdasarkan aksi UPLOAD, DOWNLOAD, atau DELETE untuk audit spesifik.' },
    { text: 'Gunakan rentang tanggal untuk membatasi periode log aktivitas.' },
    { text: 'Semua aktivitas tercatat secara permanen untuk keamanan kepatuhan.' },
  ],
}

const blank = { tenant_id: '', document_id: '', actor_user_id: '', action: 'ALL', date_from: '', date_to: '' }
const actions = DOCUMENT_ACTION_OPTIONS.map(({ value, label }) => ({ value, label }))

/** Who uploaded, downloaded or deleted which document, and when. */
export default function DocumentActivityPage() {
  const { isAdmin, user } = useRoleFlags()
  const { tenantId } = useCurrentTenant()
  const isCrossSchool = isAdmin && !user?.tenant_id && !tenantId
  const navigate = useNavigate()
  const { filter, narrow, clear, paging } = useListFilter(blank, 20)
  const { list, sorting } = useSortedPages(activityQueries, {
    ...filter,
    tenant_id: filter.tenant_id.trim(),
    document_id: filter.document_id.trim(),
    actor_user_id: filter.actor_user_id.trim(),
  })
  const bind = (name: keyof typeof blank) => ({
    value: filter[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => narrow({ [name]: target.value }),
  })
  const apply = () => (filter.page > 1 ? narrow({}) : void list.refetch())
  const refresh = (
    <AppButton variant="outline" disabled={list.isFetching} onClick={() => void list.refetch()}>
      <RefreshCw aria-hidden /> Segarkan
    </AppButton>
  )
  return (
    <AcademicPageLayout
      title="Audit Log Aktivitas Dokumen"
      instruction={guide}
      toolbar={<div className="max-lg:hidden">{refresh}</div>}
      hardeningModuleKey="document_activity"
      onBack={() => void navigate('/documents')}
    >
      <section
        aria-label="Saringan"
        className="grid card grid-cols-1 items-end gap-2 p-3 sm:grid-cols-2 lg:grid-cols-3"
      >
        <p className="col-span-full text-base text-muted">
          Pantau riwayat unggah, unduh, dan penghapusan dokumen secara sistematis.
        </p>
        {isCrossSchool && (
          <AppInput aria-label="Filter ID Tenant" placeholder="Tenant ID (opsional)" {...bind('tenant_id')} />
        )}
        <AppInput aria-label="Filter ID Dokumen" placeholder="Document ID (opsional)" {...bind('document_id')} />
        <AppInput
          aria-label="Filter ID User Pelaku"
          placeholder="Actor User ID (opsional)"
          {...bind('actor_user_id')}
        />
        <SearchableSelect
          aria-label="Pilih jenis aksi dokumen"
          placeholder="Pilih aksi"
          emptyMessage="Tidak ditemukan."
          options={actions}
          value={filter.action}
          onValueChange={(action) => narrow({ action: action || 'ALL' })}
        />
        <AppInput type="datetime-local" label="Tanggal mulai aktivitas" {...bind('date_from')} />
        <AppInput type="datetime-local" label="Tanggal akhir aktivitas" {...bind('date_to')} />
        <div className="flex justify-end gap-2">
          <AppButton variant="outline" disabled={list.isFetching} onClick={clear}>
            Reset
          </AppButton>
          <AppButton disabled={list.isFetching} onClick={apply}>
            Terapkan
          </AppButton>
        </div>
      </section>
      <Card>
        <Table
          data={list}
          name="Log aktivitas"
          columns={columns.filter(({ key }) => isCrossSchool || key !== 'actor_tenant_id')}
          emptyMessage="Tidak ada log aktivitas dokumen yang sesuai kriteria."
          toolbarLeft={<h2 className="self-center font-semibold">Log Aktivitas</h2>}
          toolbarRight={refresh}
          {...paging}
          {...sorting}
        />
      </Card>
    </AcademicPageLayout>
  )
}

const columns: TableColumn<DocumentActivity>[] = [
  { key: 'created_at', label: 'Waktu', sortable: true, render: (at) => formatTanggalJam(at) },
  {
    key: 'action',
    label: 'Aksi',
    sortable: true,
    render: (code) => <Badge variant={getDocumentActionBadgeVariant(code)}>{getDocumentActionLabel(code)}</Badge>,
  },
  {
    key: 'Document',
    label: 'Dokumen',
    sortable: true,
    sortValue: ({ Document }) => Document?.title,
    render: (doc) => (
      <>
        <p>{doc?.title || '-'}</p>
        <Badge variant="secondary">{doc?.category || '-'}</Badge>
      </>
    ),
  },
  { key: 'actor_tenant_id', label: 'Tenant', sortable: true, render: (id) => id || '-' },
  {
    key: 'ActorUser',
    label: 'Pelaku',
    sortable: true,
    sortValue: ({ ActorUser }) => ActorUser?.full_name,
    render: (actor) => (
      <>
        <p>{actor?.full_name || '-'}</p>
        <p className="text-sm text-muted">{actor?.email || '-'}</p>
      </>
    ),
  },
]
