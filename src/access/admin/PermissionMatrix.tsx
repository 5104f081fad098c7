/*
 * Prepares the roles for GrantEditor, which shows them as holders of rights, and supplies the
 * reading and writing that a save needs. The ticks belong to the caller, so they do not depend on
 * this component staying mounted.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil } from 'lucide-react'
import { useCallback } from 'react'

import { IconButton } from '@/ui/controls/AppButton'

import { userApi } from './api'
import { GrantEditor, type Holder } from './GrantEditor'
import { rolesQuery } from './queries'
import type { Role } from './rules'
import type { useTicks } from './ticks'
import { useSaveGrants } from './useSaveGrants'

type Props = { ticks: ReturnType<typeof useTicks>; onEditRole: (role: Role) => void }

const toHolders = (roles: Role[]): Holder[] =>
  roles.map(({ id, name, description, permissions }) => ({ id, name, note: description, permissions }))

/** What each role may do. */
export function PermissionMatrix({ ticks, onEditRole }: Props) {
  const roles = useQuery(rolesQuery())
  // Same key as the query above, so both read one cache entry. The select function sits at module
  // level because a new function on each render would make it run again each time.
  const holders = useQuery({ ...rolesQuery(), select: toHolders })
  const saving = useSaveGrants({
    ticks,
    queryKey: rolesQuery().queryKey,
    // Reads the whole list of roles to find one. The result is undefined when the role is gone or
    // its permissions are missing.
    read: async (id) => (await userApi.getRoles()).find((role) => role.id === id)?.permissions,
    write: userApi.updateRolePermissions,
    name: 'role',
  })
  const { data } = roles
  const edit = useCallback(
    (id: string) => {
      // The form needs the full role, while a holder carries only some of its fields, hence the
      // look-up in the unmapped data.
      const role = data?.find((one) => one.id === id)
      return (
        role && <IconButton small label={`Ubah role ${role.name}`} icon={Pencil} onClick={() => onEditRole(role)} />
      )
    },
    [data, onEditRole],
  )
  return <GrantEditor name="Role" holders={holders} ticks={ticks} saving={saving} action={edit} />
}
