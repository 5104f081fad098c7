import { useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleOff, Globe, Users } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useAuth, userHasCapability } from '@/core/auth'
import { myTenantQuery } from '@/core/tenant'
import type { FormMode } from '@/ui/form/FormModal'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { userQueries } from './queries'
import type { User } from './rules'
import { UsersTable } from './UsersTable'

const UserForm = lazy(() => import('./UserForm'))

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
  const [form, setForm] = useState<{ mode: FormMode; user?: User }>()
  const canView = userHasCapability(user, 'core.users.view.list')
  const stats = useQuery({ ...userQueries.stats(), enabled: canView })
  const tenant = useQuery({ ...myTenantQuery(), enabled: canView && !isSuperAdmin })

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
        <span className="block text-lg max-lg:text-base">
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
      canView={canView}
      stats={figures}
      isLoadingStats={stats.isLoading}
      instruction={guide}
    >
      <UsersTable
        onAdd={() => setForm({ mode: 'create' })}
        onEdit={(chosen) => setForm({ mode: 'edit', user: chosen })}
        onView={(chosen) => setForm({ mode: 'view', user: chosen })}
      />
      <Suspense>{form && <UserForm {...form} onClose={() => setForm(undefined)} />}</Suspense>
    </AcademicPageLayout>
  )
}
