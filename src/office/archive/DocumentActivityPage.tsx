/*
 * Shows the log of document actions as a sortable, paged table, with a card form of each entry.
 * The filter state is the single source: the inputs write to it through narrow, and a trimmed copy
 * of it drives the query whose result fills the table. Whether the user looks across schools is
 * worked out once and decides if anything about tenants appears. Access to the page depends on the
 * reader rule for the document log.
 */
import type { ChangeEvent } from 'react'
import { useNavigate } from 'react-router'

import { useCurrentTenant } from '@/core/auth'
import { formatTanggalJam } from '@/core/dates'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { readsDocumentLog } from '@/office/readers'
import { AppInput } from '@/ui/controls/AppInput'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { ReloadButton } from '@/ui/data/ReloadButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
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

/**
 * The unfiltered state, and also the source of the field names that bind accepts. An action of
 * `ALL` stands for no choice, while the other fields use an empty string.
 */
const blank = { tenant_id: '', document_id: '', actor_user_id: '', action: 'ALL', date_from: '', date_to: '' }
/**
 * The filters inside the fold-out panel, used to count how many are filled. The action is left out
 * because it has its own select outside the panel, and its `ALL` would count as filled.
 */
const typed = ['tenant_id', 'document_id', 'actor_user_id', 'date_from', 'date_to'] as const
/**
 * Copies only value and label, so no further property of the shared options reaches the select.
 */
const actions = DOCUMENT_ACTION_OPTIONS.map(({ value, label }) => ({ value, label }))

/** Who uploaded, downloaded or deleted which document, and when. */
export default function DocumentActivityPage() {
  const { isAdmin, user } = useRoleFlags()
  const { tenantId } = useCurrentTenant()
  // True only for an admin who has no tenant on the account and none currently selected. An admin
  // with a selected tenant gets false, as does anyone who is not an admin. It governs the tenant
  // filter, the tenant column and the tenant in the card, which should stay in step.
  const isCrossSchool = isAdmin && !user?.tenant_id && !tenantId
  const navigate = useNavigate()
  const { filter, narrow, clear, paging } = useListFilter(blank, 20)
  // The ids are trimmed only for the query, so a pasted ` abc ` searches for `abc` while the input
  // keeps what was typed. Trimming in the filter itself would remove spaces under the user's
  // cursor. The action and both date fields go through unchanged.
  const { list, sorting } = useSortedPages(activityQueries, {
    ...filter,
    tenant_id: filter.tenant_id.trim(),
    document_id: filter.document_id.trim(),
    actor_user_id: filter.actor_user_id.trim(),
  })
  // Ties one input to one filter field by supplying its value and change handler, to be spread
  // onto the input.
  const bind = (name: keyof typeof blank) => ({
    value: filter[name],
    // The computed key changes just the named field; the other filters are not mentioned in the
    // call.
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => narrow({ [name]: target.value }),
  })
  return (
    <AcademicPageLayout
      title="Audit Log Aktivitas Dokumen"
      instruction={guide}
      hardeningModuleKey="document_activity"
      canView={useIsReader(readsDocumentLog)}
      onBack={() => void navigate('/documents')}
    >
      <Card>
        <Table
          data={list}
          name="Log aktivitas"
          columns={columns.filter(({ key }) => isCrossSchool || key !== 'actor_tenant_id')}
          emptyMessage="Tidak ada log aktivitas dokumen yang sesuai kriteria."
          toolbarLeft={
            <>
              <SearchableSelect
                aria-label="Pilih jenis aksi dokumen"
                placeholder="Pilih aksi"
                emptyMessage="Tidak ditemukan."
                className="flex-[1_1_10rem] lg:max-w-60"
                options={actions}
                value={filter.action}
                onValueChange={(action) => narrow({ action: action || 'ALL' })}
              />
              <MoreFilters count={typed.filter((name) => filter[name]).length} onClear={clear}>
                {isCrossSchool && (
                  <AppInput aria-label="Filter ID Tenant" placeholder="Tenant ID (opsional)" {...bind('tenant_id')} />
                )}
                <AppInput
                  aria-label="Filter ID Dokumen"
                  placeholder="Document ID (opsional)"
                  {...bind('document_id')}
                />
                <AppInput
                  aria-label="Filter ID User Pelaku"
                  placeholder="Actor User ID (opsional)"
                  {...bind('actor_user_id')}
                />
                <AppInput type="datetime-local" label="Tanggal mulai aktivitas" {...bind('date_from')} />
                <AppInput type="datetime-local" label="Tanggal akhir aktivitas" {...bind('date_to')} />
              </MoreFilters>
              <ReloadButton query={list} />
            </>
          }
          card={(log) => (
            <UnfoldingCard
              title={log.Document?.title || '-'}
              line={
                <>
                  {actionBadge(log.action)} {formatTanggalJam(log.created_at)} • {log.ActorUser?.full_name || '-'}
                </>
              }
            >
              <span className="text-muted">
                {log.ActorUser?.email || '-'} • {log.Document?.category || '-'}
                {isCrossSchool && ` • ${log.actor_tenant_id || '-'}`}
              </span>
            </UnfoldingCard>
          )}
          {...paging}
          {...sorting}
        />
      </Card>
    </AcademicPageLayout>
  )
}

/**
 * Must stand above columns, which reads it as soon as the module loads. The page component can
 * stand higher up because it touches both constants only when it renders. As a column's render
 * function it receives the cell's value, here the action code.
 */
const actionBadge = (code: string) => (
  <Badge variant={getDocumentActionBadgeVariant(code)}>{getDocumentActionLabel(code)}</Badge>
)

/**
 * Kept outside the component so that the definitions are not rebuilt at each render; the page only
 * filters out the tenant column where it does not apply. Each render function gets the value found
 * under its key, which for Document and ActorUser is an object that may be absent, hence the
 * dashes.
 */
const columns: TableColumn<DocumentActivity>[] = [
  { key: 'created_at', label: 'Waktu', sortable: true, className: 'w-px', render: (at) => formatTanggalJam(at) },
  { key: 'action', label: 'Aksi', sortable: true, render: actionBadge },
  {
    key: 'Document',
    label: 'Dokumen',
    sortable: true,
    // The cell holds an object, which has no useful order of its own, so sorting goes by title. An
    // entry without a document yields undefined.
    sortValue: ({ Document }) => Document?.title,
    className: 'w-2/5 max-w-0 truncate',
    // The column cuts long text off, so the title attribute keeps the full title within reach on
    // hover.
    render: (doc) => (
      <span title={doc?.title}>
        {doc?.title || '-'} <Badge variant="secondary">{doc?.category || '-'}</Badge>
      </span>
    ),
  },
  { key: 'actor_tenant_id', label: 'Tenant', sortable: true, render: (id) => id || '-' },
  {
    key: 'ActorUser',
    label: 'Pelaku',
    sortable: true,
    // Sorts by the name shown first in the cell, not by the object or the email.
    sortValue: ({ ActorUser }) => ActorUser?.full_name,
    render: (actor) => (
      <>
        {actor?.full_name || '-'} <span className="text-sm text-muted">{actor?.email || '-'}</span>
      </>
    ),
  },
]
