import { useQuery } from '@tanstack/react-query'
import { Eye, KeyRound, Pencil, SearchX, Trash2, Users, X } from 'lucide-react'
import { useState } from 'react'

import { useLiveData } from '@/academic/queries'
import { useAuth } from '@/core/auth'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { BulkDeletionFailures } from './BulkDeletionFailures'
import { tenantOptionsQuery, userQueries } from './queries'
import { ResetPasswordModal } from './ResetPasswordModal'
import type { User, UserFilters } from './rules'
import { UserFilterBar } from './UserFilterBar'
import { useUserDeletion, type FailedDeletion } from './useUserDeletion'

type Props = { onAdd: () => void; onEdit: (user: User) => void; onView: (user: User) => void }

const noFilters: UserFilters = { search: '', role: '', status: '', tenant: '' }

export function UsersTable({ onAdd, onEdit, onView }: Props) {
  const { isSuperAdmin } = useAuth()
  const [filters, setFilters] = useState(noFilters)
  const [place, setPlace] = useState({ page: 1, limit: 25 })
  const users = useQuery(userQueries.list({ ...filters, ...place }))
  const tenants = useQuery({ ...tenantOptionsQuery(), enabled: isSuperAdmin })
  const [selected, select] = useState<User[]>([])
  const [resetting, reset] = useState<User>()
  const [failures, setFailures] = useState<FailedDeletion[]>([])
  const { removeOne, removeSelected } = useUserDeletion()
  useLiveData('users')

  const rows = users.data?.rows ?? []
  const isFiltered = Object.values(filters).some(Boolean)
  const narrow = (next: UserFilters) => {
    setFilters(next)
    setPlace((old) => ({ ...old, page: 1 }))
  }
  const schoolOf = ({ tenant_id }: User) => tenants.data?.find(({ id }) => id === tenant_id)?.name ?? tenant_id
  const columns = isSuperAdmin
    ? [...ownColumns, { key: 'tenant_id', label: 'Tenant', render: (_, user) => schoolOf(user) } as TableColumn<User>]
    : ownColumns

  async function removeAll() {
    const failed = await removeSelected(selected)
    if (!failed) return
    select(selected.filter(({ id }) => failed.some((one) => one.id === id)))
    setFailures(failed)
  }

  return (
    <Card>
      <Toolbar action={<AddButton name="Pengguna" onClick={onAdd} />}>
        <UserFilterBar filters={filters} onFiltersChange={narrow} />
      </Toolbar>
      <Table
        data={users}
        name="Pengguna"
        columns={columns}
        card={(user) => <UserCard user={user} school={isSuperAdmin && schoolOf(user)} onView={() => onView(user)} />}
        selectedRowKeys={selected.map(({ id }) => id)}
        // Those on other pages stay selected.
        onSelectedRowKeysChange={(ids) =>
          select(
            [...selected.filter(({ id }) => !rows.some((row) => row.id === id)), ...rows].filter(({ id }) =>
              ids.includes(id),
            ),
          )
        }
        bulkActions={
          <AppButton variant="remove" size="sm" onClick={() => void removeAll()}>
            <Trash2 aria-hidden /> Hapus
          </AppButton>
        }
        actions={(user) => (
          <RowActions
            name={user.full_name || user.email}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(user), isOnCard: true },
              { label: 'Ubah', icon: Pencil, onClick: () => onEdit(user) },
              { label: 'Reset Password', icon: KeyRound, onClick: () => reset(user) },
              { label: 'Hapus', icon: Trash2, onClick: () => void removeOne(user), isDanger: true },
            ]}
          />
        )}
        emptyMessage={
          isFiltered ? (
            <Notice icon={SearchX} title="Tidak ada pengguna yang cocok">
              <AppButton variant="outline" onClick={() => narrow(noFilters)}>
                <X aria-hidden /> Hapus saringan
              </AppButton>
            </Notice>
          ) : (
            <Notice icon={Users} title="Belum ada pengguna" />
          )
        }
        pagination={{
          currentPage: users.data?.page ?? place.page,
          totalPages: users.data?.pages ?? 1,
          totalItems: users.data?.total ?? 0,
          itemsPerPage: place.limit,
          onPageChange: (page) => setPlace((old) => ({ ...old, page })),
          onLimitChange: (limit) => setPlace({ page: 1, limit }),
        }}
      />
      {resetting && <ResetPasswordModal user={resetting} onClose={() => reset(undefined)} />}
      {failures.length > 0 && <BulkDeletionFailures failures={failures} onClose={() => setFailures([])} />}
    </Card>
  )
}

const ownColumns: TableColumn<User>[] = [
  { key: 'full_name', label: 'Nama', render: (name, { email }) => <span title={name}>{name || email}</span> },
  { key: 'email', label: 'Email', className: 'max-w-72 truncate' },
  { key: 'role', label: 'Role' },
  {
    key: 'status',
    label: 'Status',
    render: (status) => (status === 'ACTIVE' ? <span className="text-muted">Aktif</span> : <Badge>Nonaktif</Badge>),
  },
]

type CardProps = { user: User; school: string | false; onView: () => void }

const UserCard = ({ user, school, onView }: CardProps) => {
  const name = user.full_name || user.email
  return (
    <RowCard
      title={name}
      label={`pengguna ${name}`}
      badge={user.status === 'INACTIVE' && <Badge>Nonaktif</Badge>}
      onOpen={onView}
    >
      {user.role}
      {school && ` • ${school}`}
    </RowCard>
  )
}
