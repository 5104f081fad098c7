/*
 * Lists accounts with filters, paging, ticks and actions on one row or on many. The filter held
 * here feeds the list query, and the rows that come back feed both the table and the ticks.
 * Adding, changing and viewing are passed up to the parent, while resetting a password and
 * deleting are handled here, each with its own state. Super admins also get the schools, by which
 * an account's tenant id is turned into a name.
 */
import { useQuery } from '@tanstack/react-query'
import { Eye, KeyRound, Pencil, Trash2, Users } from 'lucide-react'
import { useState } from 'react'

import { useAuth } from '@/core/auth'
import { useLiveQuery } from '@/core/live'
import { roleWord } from '@/core/roles'
import { ActiveState } from '@/ui/controls/ActiveState'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { FailedDeletions, type FailedDeletion } from '@/ui/data/FailedDeletions'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useTickedRows } from '@/ui/data/useTickedRows'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { tenantOptionsQuery, userQueries } from './queries'
import { ResetPasswordModal } from './ResetPasswordModal'
import { accountKey, type User, type UserFilters } from './rules'
import { UserFilterBar } from './UserFilterBar'
import { useUserDeletion } from './useUserDeletion'

type Props = { onAdd: () => void; onEdit: (user: User) => void; onView: (user: User) => void }

/**
 * Declared outside the component, so that each render hands over the same object.
 */
const noFilters: UserFilters = { search: '', role: '', status: '', tenant: '' }

export function UsersTable({ onAdd, onEdit, onView }: Props) {
  const { isSuperAdmin } = useAuth()
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter(noFilters)
  // Search and filters are the query's work; the rows it returns are not sifted again here.
  const users = useLiveQuery(userQueries.list(filter))
  // Only the super admin's filter, column and cards have a use for school names, so nobody else
  // requests them.
  const tenants = useQuery({ ...tenantOptionsQuery(), enabled: isSuperAdmin })
  const { ticked, keep, ticks } = useTickedRows(users.data?.rows, accountKey)
  // The account whose password is being reset; the modal is mounted only while there is one.
  const [resetting, reset] = useState<User>()
  const [failures, setFailures] = useState<FailedDeletion[]>([])
  const { removeOne, removeSelected } = useUserDeletion()

  // Until the schools have loaded, or when none has this id, the bare tenant id is shown instead
  // of a name.
  const schoolOf = ({ tenant_id }: User) => tenants.data?.find(({ id }) => id === tenant_id)?.name ?? tenant_id
  const columns = isSuperAdmin
    ? [...ownColumns, { key: 'tenant_id', label: 'Tenant', render: (_, user) => schoolOf(user) } as TableColumn<User>]
    : ownColumns

  // A result without a value, such as undefined, leaves ticks and messages as they are. An empty
  // array is a result too: it goes on, ticks nothing any more and removes an earlier list of
  // failures. With two failures among five accounts, those two are handed to keep and shown with
  // their reasons.
  async function removeAll() {
    const failed = await removeSelected(ticked)
    if (!failed) return
    keep(failed.map(({ id }) => id))
    setFailures(failed)
  }

  return (
    <Card>
      <Table
        data={users}
        name="Pengguna"
        columns={columns}
        card={(user) => <UserCard user={user} school={isSuperAdmin && schoolOf(user)} onView={() => onView(user)} />}
        rowKey={accountKey}
        {...ticks}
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
        toolbarLeft={<UserFilterBar filters={filter} onFiltersChange={narrow} />}
        toolbarRight={<AddButton name="Pengguna" onClick={onAdd} />}
        emptyMessage={<NoRows name="pengguna" icon={Users} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
      />
      {resetting && <ResetPasswordModal user={resetting} onClose={() => reset(undefined)} />}
      {failures.length > 0 && <FailedDeletions kind="pengguna" failures={failures} onClose={() => setFailures([])} />}
    </Card>
  )
}

/**
 * Stands below the component that uses it, which works because the component reads it only when
 * rendering, after the whole module has run.
 */
const ownColumns: TableColumn<User>[] = [
  { key: 'full_name', label: 'Nama', render: (name, { email }) => <span title={name}>{name || email}</span> },
  { key: 'email', label: 'Email', className: 'max-w-72 truncate' },
  { key: 'role', label: 'Role', render: roleWord },
  {
    key: 'status',
    label: 'Status',
    // Compares with the exact capitals that cleanUser also uses for an account without a status.
    render: (status) => <ActiveState isActive={status === 'ACTIVE'} />,
  },
]

/**
 * The school is false for anyone but a super admin, and the card then leaves it out together with
 * its dot.
 */
type CardProps = { user: User; school: string | false; onView: () => void }

/**
 * Only an inactive account gets a badge. An account without a name has its email as the title, as
 * in the table's name column.
 */
const UserCard = ({ user, school, onView }: CardProps) => {
  const name = user.full_name || user.email
  return (
    <RowCard title={name} badge={user.status === 'INACTIVE' && <Badge>Nonaktif</Badge>} onOpen={onView}>
      {roleWord(user.role)}
      {school && ` • ${school}`}
    </RowCard>
  )
}
