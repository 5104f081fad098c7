/*
 * Lists the roles in a table, with a card form of each, and leaves adding and editing to the
 * caller through its two callbacks. It reads the same rolesQuery as the grid of role rights, so
 * both show the same cached list.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Tags } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Notice } from '@/ui/feedback/Feedback'
import { Card, Toolbar } from '@/ui/frame/Page'

import { rolesQuery } from './queries'
import type { Role } from './rules'

type Props = { onAdd: () => void; onEdit: (role: Role) => void }

export function RoleList({ onAdd, onEdit }: Props) {
  // Goes to the table as a whole query, with its loading and error state, not just its data.
  const roles = useQuery(rolesQuery())
  return (
    <Card>
      <Toolbar lead="Setiap akun memiliki satu role." action={<AddButton name="Role" onClick={onAdd} />} />
      <Table
        data={roles}
        name="Role"
        columns={columns}
        card={({ name, description }) => (
          <>
            <div className="font-semibold wrap-break-word">{name}</div>
            <div className="text-sm text-muted">{description}</div>
          </>
        )}
        actions={(role) => (
          <IconButton small label={`Ubah role ${role.name}`} icon={Pencil} onClick={() => onEdit(role)} />
        )}
        emptyMessage={<Notice icon={Tags} title="Belum ada role" />}
      />
    </Card>
  )
}

/**
 * Stands below the component that uses it, which works because it is read only on rendering, after
 * the module has run. An empty permission list shows 0, a missing one a dash.
 */
const columns: TableColumn<Role>[] = [
  { key: 'name', label: 'Nama Role', className: 'w-64' },
  { key: 'description', label: 'Deskripsi', className: 'whitespace-normal' },
  { key: 'permissions', label: 'Jumlah Izin', align: 'right', render: (permissions) => permissions?.length ?? '-' },
]
