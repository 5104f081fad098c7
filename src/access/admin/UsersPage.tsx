/*
 * Puts figures about the accounts above the table that lists them, and opens one form for
 * creating, changing and viewing. The table and the form meet in a single piece of state: the
 * table's callbacks set it to a mode and, except for a new account, the chosen user, and closing
 * the form empties it. One right decides both whether the page may be seen and whether its own
 * queries run.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleOff, Globe, Users } from 'lucide-react'
import { lazy, useState } from 'react'
import { useNavigate } from 'react-router'

import { useAuth } from '@/core/auth'
import { useRights } from '@/core/rights'
import { myTenantQuery } from '@/core/tenant'
import type { FormMode } from '@/ui/form/FormModal'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { userQueries } from './queries'
import type { User } from './rules'
import { UsersTable } from './UsersTable'

/**
 * The form's code is fetched when a dialog is first opened, not with the page.
 */
const UserForm = lazy(() => import('./UserForm'))

/** The form takes the account as the list has it. */
type Dialog = { mode: FormMode; user?: User }

const guide = {
  title: 'Manajemen Pengguna',
  description: 'Kelola akun pengguna, hak akses (role), dan status aktifasi dalam satu tempat terpusat.',
  items: [
    { text: 'ADMIN sekolah hanya dapat melihat pengguna di lingkungan sekolahnya sendiri.' },
    { text: "Gunakan 'Reset Password' jika pengguna lupa kredensial mereka." },
    { text: 'Hapus pengguna akan memutuskan semua akses mereka ke sistem ini.' },
  ],
}

export default function UsersPage() {
  const { user, isSuperAdmin } = useAuth()
  const navigate = useNavigate()
  // Undefined means that no form is open, and then the form is not mounted at all.
  const [dialog, open] = useState<Dialog>()
  // Whoever sees the accounts also keeps them.
  const may = useRights({ view: 'core.users.view.list' })
  const stats = useQuery({ ...userQueries.stats(), enabled: may.view })
  // A super admin reads GLOBAL in the last figure, so the school's name is asked for only on
  // behalf of others.
  const tenant = useQuery({ ...myTenantQuery(), enabled: may.view && !isSuperAdmin })

  // Gives a dash as long as there is no data, and otherwise Indonesian grouping: 1234 becomes
  // 1.234. Data that has arrived must hold all three counts, since the optional chaining covers
  // only its absence.
  const count = (kind: 'total' | 'active' | 'inactive') => stats.data?.[kind].toLocaleString('id-ID') ?? '-'
  const figures = [
    {
      title: 'Total Pengguna',
      value: count('total'),
      icon: <Users aria-hidden />,
      onClick: () => void navigate('/academic/struktur-organisasi'),
    },
    { title: 'Aktif', value: count('active'), icon: <CircleCheck aria-hidden /> },
    { title: 'Tidak Aktif', value: count('inactive'), icon: <CircleOff aria-hidden /> },
    {
      title: 'Cakupan Data',
      value: (
        <span className="block md:text-lg">
          {isSuperAdmin ? 'GLOBAL' : (tenant.data?.name ?? user?.tenant_id ?? 'Tenant Anda')}
        </span>
      ),
      icon: <Globe aria-hidden />,
    },
  ]
  return (
    <AcademicPageLayout
      title="Manajemen Pengguna"
      hardeningModuleKey="userspage"
      canView={may.view}
      stats={figures}
      isLoadingStats={stats.isLoading}
      instruction={guide}
    >
      <UsersTable
        onAdd={() => open({ mode: 'create' })}
        onEdit={(chosen) => open({ mode: 'edit', user: chosen })}
        onView={(chosen) => open({ mode: 'view', user: chosen })}
      />
      <OnDemand>{dialog && <UserForm {...dialog} onClose={() => open(undefined)} />}</OnDemand>
    </AcademicPageLayout>
  )
}
