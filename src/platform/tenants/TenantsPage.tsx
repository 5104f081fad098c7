/*
 * Shows the list of schools with search, paging and four summary figures, and opens the dialogs
 * that add, edit or remove one. The filter held by useListFilter goes into tenantQueries.list, so
 * a new search or page is a new query key. The figures come from a separate stats query, so they
 * don't follow the search. Cells and the compact card share the small helpers below the component,
 * which keeps both layouts in agreement.
 */
import { useQuery } from '@tanstack/react-query'
import { Building2, LogIn, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useWrite } from '@/core/cache'
import { platformDomain } from '@/core/platform'
import { useAuthStore } from '@/core/session'
import { tenantApi, type Tenant } from '@/core/tenant'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { DeleteTenantModal } from './DeleteTenantModal'
import { tenantQueries } from './queries'
import { statusOf, tenantStatusLabels, userCountOf } from './rules'
import { useAssistLogin } from './useAssistLogin'

const TenantForm = lazy(() => import('./TenantForm'))

/**
 * Pairs of heading and key into what tenantStats returns. The const assertion keeps the keys
 * literal, so a renamed figure fails type checking here. A figure shows "-" until the stats query
 * has data.
 */
const figures = [
  ['Total Tenant', 'totalTenants'],
  ['Tenant Aktif', 'activeTenants'],
  ['Multi Sesi', 'multiSessionTenants'],
  ['Total Pengguna', 'totalUsers'],
] as const

/** The schools that this server serves. */
export default function TenantsPage() {
  // False as well while no user is in the store. It decides whether adding, editing and deleting
  // are offered; Assist Login stays offered to everyone who can open the page.
  const mayChange = useAuthStore(({ user }) => user?.role.name === 'SUPERADMIN')
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  const tenants = useQuery(tenantQueries.list(filter))
  const stats = useQuery(tenantQueries.stats())
  const { layout, columnsTool } = useColumns(() => columns)
  // Undefined means closed. An empty object opens a blank form, an edit id opens the form for that
  // school, and a remove key opens the deletion dialog. Rendering tells them apart by the presence
  // of the remove key, so the empty object falls through to the form with no id.
  const [dialog, open] = useState<{ edit?: string } | { remove: Tenant }>()
  const close = () => open(undefined)
  // Either false or a function. The false value hides the toolbar button and is also what the
  // empty table receives as onAdd.
  const add = mayChange && (() => open({}))
  const assistLogin = useAssistLogin()
  // The name sent is the one that the dialog hands to onConfirm, not the one in the row. The
  // dialog closes only on success, so after a failure it stays open for another try.
  const remove = useWrite(
    ({ id, name }: { id: string; name: string }) => tenantApi.deleteTenant(id, name, true),
    ['tenants'],
    {
      done: 'Tenant berhasil dihapus',
      failed: 'Gagal menghapus tenant',
    },
  )
  return (
    <SuperAdminPageLayout
      title="Manajemen Tenant"
      description="Semua sekolah yang dilayani server ini."
      stats={figures.map(([title, figure]) => ({ title, value: stats.data?.[figure].toLocaleString('id-ID') ?? '-' }))}
      isLoadingStats={stats.isPending}
    >
      <FailedRead query={stats} name="Ringkasan tenant" />
      <Card>
        <Table
          data={tenants}
          name="Tenant"
          {...layout}
          card={card}
          actions={(tenant) => (
            <RowActions
              name={tenant.name}
              actions={[
                { label: 'Assist Login', icon: LogIn, onClick: () => void assistLogin(tenant) },
                mayChange && { label: 'Edit', icon: Pencil, onClick: () => open({ edit: tenant.id }) },
                mayChange && { label: 'Hapus', icon: Trash2, onClick: () => open({ remove: tenant }), isDanger: true },
              ]}
            />
          )}
          toolbarLeft={
            <DebouncedSearchInput
              placeholder="Cari nama atau subdomain..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
          }
          toolbarRight={
            <>
              <ListTools tools={[columnsTool]} />
              {add && <AddButton name="Tenant" onClick={add} />}
            </>
          }
          emptyMessage={<NoRows name="tenant" icon={Building2} onClear={isNarrowed && clear} onAdd={add} />}
          {...paging}
        />
      </Card>
      <OnDemand>
        {dialog &&
          ('remove' in dialog ? (
            <DeleteTenantModal
              tenantName={dialog.remove.name}
              isLoading={remove.isPending}
              onConfirm={(name) => remove.mutate({ id: dialog.remove.id, name }, { onSuccess: close })}
              onClose={close}
            />
          ) : (
            <TenantForm tenantId={dialog.edit} onSuccess={close} onCancel={close} />
          ))}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}

/**
 * A custom domain wins over the subdomain, and an empty string counts as absent. Subdomain "smp1"
 * on platform domain "contoh.id" gives "smp1.contoh.id"; with neither, "-".
 */
const hostOf = ({ custom_domain, subdomain }: Tenant) =>
  custom_domain || (subdomain ? `${subdomain}.${platformDomain}` : '-')
const modeOf = ({ absensi_mode }: Tenant) => (absensi_mode === 'MULTI_SESI' ? 'Multi Sesi' : 'Simple')
const usersOf = (tenant: Tenant) => userCountOf(tenant).toLocaleString('id-ID')

function Status({ tenant }: { tenant: Tenant }) {
  const status = statusOf(tenant)
  // statusOf casts whatever the server sent, so a status outside the four known ones can arrive
  // here. It is then shown as it came.
  const label = tenantStatusLabels[status] ?? status
  return status === 'ACTIVE' ? (
    label
  ) : (
    <Badge variant={status === 'PENDING_DELETION' ? 'error' : 'warning'}>{label}</Badge>
  )
}

/**
 * Columns with an underscored key ignore the cell value and render from the whole tenant.
 */
const columns: TableColumn<Tenant>[] = [
  { key: 'name', label: 'Sekolah' },
  { key: '_host', label: 'Alamat', render: (_, tenant) => hostOf(tenant) },
  {
    key: '_contact',
    label: 'Kontak',
    isExtra: true,
    // Empty parts are dropped before joining, so a school with only a phone gets no stray bullet.
    render: (_, { email, phone }) => [email, phone].filter(Boolean).join(' • ') || '-',
  },
  { key: '_mode', label: 'Mode Absensi', render: (_, tenant) => modeOf(tenant) },
  { key: '_users', label: 'Pengguna', align: 'right', render: (_, tenant) => usersOf(tenant) },
  { key: '_status', label: 'Status', render: (_, tenant) => <Status tenant={tenant} /> },
  { key: '_id', label: 'Tenant ID', render: (_, { id }) => <code className="text-sm select-all">{id}</code> },
]

const card = (tenant: Tenant) => (
  <div className="min-w-0">
    <b>{tenant.name}</b>
    <p className="truncate text-sm text-muted">
      {statusOf(tenant) !== 'ACTIVE' && <Status tenant={tenant} />} {hostOf(tenant)} • {usersOf(tenant)} pengguna •{' '}
      {modeOf(tenant)}
    </p>
  </div>
)
