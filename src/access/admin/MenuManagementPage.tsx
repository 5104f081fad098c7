/*
 * Lays out the administration of menu visibility, with one tab that works by role and one that
 * works by the posts of a school. The page reads the menu tree and the roles, and mounts only the
 * matrix of the current tab. It holds the unsaved ticks of both matrices itself, since switching
 * tabs unmounts the matrix that made them. The chosen tenant narrows the counted posts and is also
 * passed to the matrix for posts.
 */
import { useQuery } from '@tanstack/react-query'
import { Building2, Network, Rows3, UserCog } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { menuTreeQuery, rolesQuery, tenantOptionsQuery } from './queries'
import { TenantSelect } from './TenantSelect'
import { useTicks } from './ticks'

/**
 * Loaded when first rendered, so the code for the second tab is not fetched until somebody opens
 * it. The Suspense below covers the wait, and `lazy` needs the module to have a default export.
 */
const MenuPermissionMatrix = lazy(() => import('./MenuPermissionMatrix'))
const StrukturMenuMatrix = lazy(() => import('./StrukturMenuMatrix'))

/**
 * `as const` keeps the ids as literal types; without it Tab would be any string.
 */
const tabs = [
  { id: 'role', label: 'Akses per Peran (Role)' },
  { id: 'struktur', label: 'Akses per Struktur Sekolah' },
] as const

/**
 * Comes out as 'role' | 'struktur'. A tab added to the list widens this type, and `explanations`
 * then fails to compile until it has a text for the new tab.
 */
type Tab = (typeof tabs)[number]['id']

const explanations: Record<Tab, string> = {
  role: 'Mengatur akses navigasi menu secara langsung untuk kelompok pengguna (User Group). Aturan ini berlaku global di seluruh tenant platform.',
  struktur:
    'Mengatur hak visibilitas menu melalui Capability Jabatan. Ketika opsi dicentang, struktur organisasi sekolah akan diberikan capability yang dipetakan oleh menu tersebut.',
}

const guide = {
  title: 'Panduan Manajemen Menu',
  description:
    'Gunakan halaman ini untuk mengatur visibilitas menu berdasarkan Role (Peran) atau Struktur Organisasi (Jabatan).',
  items: [
    { text: 'Tab "Akses per Peran" mengatur akses menu secara global untuk tipe pengguna tertentu.' },
    {
      text: 'Tab "Akses per Struktur Sekolah" mengatur visibilitas menu melalui pemetaan Capability pada jabatan.',
    },
    {
      text: 'Gunakan fitur Pencarian Tenant (khusus Superadmin) untuk memfilter struktur organisasi tenant tertentu.',
    },
  ],
}

/** The entries of the sidebar in all schools, and who sees them. */
export default function MenuManagementPage() {
  const [tab, setTab] = useState<Tab>('role')
  // Empty means all tenants and is turned into undefined before it reaches the query or the
  // matrix. The select is shown only on the second tab, but the value outlives a switch back, so
  // the figures stay narrowed to that tenant.
  const [tenantId, setTenantId] = useState('')
  const menus = useQuery(menuTreeQuery())
  const roles = useQuery(rolesQuery())
  // Reads active posts only, and the page uses the result just for the figure at the top; the
  // matrix is given the tenant id, not this list.
  const units = useQuery(strukturQueries.units({ is_active: true, tenant_id: tenantId || undefined }))
  const tenants = useQuery(tenantOptionsQuery())
  // They outlive a look at the other tab.
  const roleTicks = useTicks()
  // Kept apart from the role ticks so that changes to roles and to posts do not mix. Choosing
  // another tenant does not clear them here.
  const strukturTicks = useTicks()

  // Tells a list that has not been read from one that is empty: undefined gives '-', while an
  // empty list of roles gives '0 Peran'.
  const count = (list: unknown[] | undefined, noun: string) => (list ? `${list.length} ${noun}` : '-')
  // The general name stands in while the tenants are still loading, or when the chosen id is not
  // among them.
  const tenant = tenantId ? (tenants.data?.find(({ id }) => id === tenantId)?.name ?? 'Tenant Khusus') : 'Semua Tenant'
  // Built anew on each render, so each figure fills in as its own query arrives. The menu figure
  // counts the top level of the tree, not the entries nested below it.
  const figures = [
    {
      title: 'Total Struktur Menu',
      value: count(menus.data, 'Menu'),
      subtitle: 'Struktur menu utama platform',
      icon: <Rows3 aria-hidden />,
    },
    {
      title: 'Peran Terdaftar (Roles)',
      value: count(roles.data, 'Peran'),
      subtitle: 'Hak akses per kelompok pengguna',
      icon: <UserCog aria-hidden />,
    },
    {
      title: 'Struktur Akademik',
      value: count(units.data, 'Jabatan'),
      subtitle: 'Struktur organisasi sekolah aktif',
      icon: <Network aria-hidden />,
    },
    {
      title: 'Penyaring Tenant',
      value: tenant,
      subtitle: 'Cakupan visibilitas struktur',
      icon: <Building2 aria-hidden />,
    },
  ]
  // Menus come first, so if neither query has data only the menus are reported. The role matrix
  // waits for both, whereas the matrix for posts needs just the menus.
  const missing = [menus, roles].find((query) => !query.data)
  return (
    <SuperAdminPageLayout
      title="Kelola Struktur Menu & Hak Akses"
      hardeningModuleKey="menumanagementpage"
      description="Atur peta visibilitas menu sistem, penugasan capability jabatan akademik sekolah, serta kustomisasi jalur navigasi secara global."
      breadcrumbs={[{ label: 'System Utilities' }, { label: 'Manajemen Menu' }]}
      stats={figures}
      instruction={guide}
      isLoading={menus.isLoading}
    >
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <TabSwitcher aria-label="Cara mengatur menu" options={tabs} value={tab} onChange={setTab} />
        {tab === 'struktur' && <TenantSelect value={tenantId} onChange={setTenantId} />}
      </div>
      <p className="text-sm text-muted max-lg:px-gutter">{explanations[tab]}</p>
      <InfraErrorBoundary place={tab}>
        {missing && <Reading query={missing} name={missing === menus ? 'Menu' : 'Role'} />}
        <Suspense fallback={<LoadingIndicator text="Memuat matriks izin menu..." className="min-h-60" />}>
          {menus.data && roles.data && tab === 'role' && (
            <MenuPermissionMatrix menus={menus.data} roles={roles.data} ticks={roleTicks} />
          )}
          {menus.data && tab === 'struktur' && (
            <StrukturMenuMatrix menus={menus.data} tenantId={tenantId || undefined} ticks={strukturTicks} />
          )}
        </Suspense>
      </InfraErrorBoundary>
    </SuperAdminPageLayout>
  )
}
