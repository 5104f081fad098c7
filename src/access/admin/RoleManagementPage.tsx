/*
 * Puts the tabs for roles and rights on one page and holds what must outlast a switch between
 * them: the unsaved ticks, the chosen tenant and the open role form. A tab is first rendered when
 * it is visited and from then on merely hidden, so its state stays. The list and the grid of role
 * rights both open the one form at the bottom of the page.
 */
import { Activity, lazy, Suspense, useCallback, useState, type ReactNode } from 'react'

import { JobdeskSettingsPanel } from '@/academic/organisation/embeds'
import { useAuth } from '@/core/auth'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { EffectiveCapabilities } from './EffectiveCapabilities'
import { PermissionMatrix } from './PermissionMatrix'
import { RoleList } from './RoleList'
import type { Role } from './rules'
import { StrukturPermissionMatrix } from './StrukturPermissionMatrix'
import { TenantSelect } from './TenantSelect'
import { useTicks } from './ticks'

const RoleForm = lazy(() => import('./RoleForm'))

/**
 * The literal ids form the Tab type, so a new tab here is a type error until sections has an entry
 * for it.
 */
const tabs = [
  { id: 'roles', label: 'Daftar Role' },
  { id: 'grants', label: 'Izin Role' },
  { id: 'struktur', label: 'Izin Jabatan' },
  { id: 'user', label: 'Hak Pengguna' },
  { id: 'jobdesk', label: 'Uraian Tugas' },
] as const

type Tab = (typeof tabs)[number]['id']

/** Who may do what: by role, and by post in the organisation structure. */
export default function RoleManagementPage() {
  const { user, isSuperAdmin } = useAuth()
  // Visited tabs in order, the open one last. From ['roles'], a look at grants gives ['roles',
  // 'grants'], and going back gives ['grants', 'roles']. The list is never empty, which the
  // non-null assertion below relies on.
  const [visited, setVisited] = useState<Tab[]>(['roles'])
  const tab = visited.at(-1)!
  // An empty object opens the form for a new role, one with a role opens it for editing, and
  // undefined closes it.
  const [form, setForm] = useState<{ role?: Role }>()
  // Kept stable because the grid builds its row buttons from it, and a new function would draw the
  // rows again.
  const edit = useCallback((role: Role) => setForm({ role }), [])
  // Roles and posts have separate ticks, so saving or discarding in one grid leaves the other's
  // alone.
  const roleTicks = useTicks()
  const strukturTicks = useTicks()
  // Until a tenant is picked, a super admin passes undefined and anybody else their own tenant_id.
  // Only a super admin gets the select.
  const [tenantId, setTenantId] = useState('')

  // The elements for all tabs are created on each render, but only those of visited tabs are
  // placed in the tree and mounted.
  const sections: Record<Tab, ReactNode> = {
    roles: <RoleList onAdd={() => setForm({})} onEdit={edit} />,
    grants: <PermissionMatrix ticks={roleTicks} onEditRole={edit} />,
    struktur: (
      <StrukturPermissionMatrix
        ticks={strukturTicks}
        tenantId={tenantId || (isSuperAdmin ? undefined : user?.tenant_id)}
        canDistribute={isSuperAdmin}
        filters={isSuperAdmin && <TenantSelect value={tenantId} onChange={setTenantId} />}
      />
    ),
    user: <EffectiveCapabilities />,
    jobdesk: <JobdeskSettingsPanel />,
  }
  return (
    <SuperAdminPageLayout title="Hak Akses & Role" breadcrumbs={[]} hardeningModuleKey="rolemanagementpage">
      <TabSwitcher
        className="max-lg:mx-gutter max-lg:mt-2"
        aria-label="Bagian hak akses"
        options={tabs}
        value={tab}
        onChange={(next) => setVisited([...visited.filter((other) => other !== next), next])}
      />
      {/* What was changed outlives a look at another tab. */}
      {tabs
        .filter(({ id }) => visited.includes(id))
        .map(({ id }) => (
          <Activity key={id} mode={id === tab ? 'visible' : 'hidden'}>
            <InfraErrorBoundary>
              <Suspense fallback={<Spinner />}>{sections[id]}</Suspense>
            </InfraErrorBoundary>
          </Activity>
        ))}
      <OnDemand>{form && <RoleForm {...form} onClose={() => setForm(undefined)} />}</OnDemand>
    </SuperAdminPageLayout>
  )
}
