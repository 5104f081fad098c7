/*
 * Shows the search box, the role and status choices and, for a super admin, the school choice of a
 * user list. The filter values belong to the parent: every control reports just the field it
 * changes, and the new value comes back through the props. Below the controls, the active filters
 * are repeated as chips that can be cleared one at a time.
 */
import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'

import { useAuth } from '@/core/auth'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { rolesQuery, tenantOptionsQuery } from './queries'
import type { UserFilters } from './rules'

/**
 * The handler receives a partial change, so it has to leave the fields that aren't named in it as
 * they were.
 */
type Props = { filters: UserFilters; onFiltersChange: (change: Partial<UserFilters>) => void }

/**
 * The empty value stands for no filter, which is why the counting and the chips can simply test
 * for truth. With satisfies, the values are checked against the filter's type yet keep their
 * literal types.
 */
const statuses = [
  { value: '', label: 'SEMUA STATUS' },
  { value: 'active', label: 'AKTIF' },
  { value: 'inactive', label: 'NON-AKTIF' },
] satisfies { value: UserFilters['status']; label: string }[]

export function UserFilterBar({ filters, onFiltersChange: change }: Props) {
  // Decides three things together: whether the schools are requested, whether they can be chosen,
  // and whether their chip is shown.
  const { isSuperAdmin } = useAuth()
  const roles = useQuery(rolesQuery())
  // Other users never trigger this request, as the list is used only in parts they don't see.
  const tenants = useQuery({ ...tenantOptionsQuery(), enabled: isSuperAdmin })
  // The search text is neither counted nor cleared with the filters: a role and a school chosen
  // beside a search give a count of 2, and clearing keeps the text. Roles are filtered by name but
  // schools by id, so the school's chip looks the name up and shows the id until the list is
  // there.
  return (
    <>
      <DebouncedSearchInput
        className="lg:w-72"
        placeholder="Cari nama, email, atau NIP..."
        aria-label="Cari Nama atau Email Pengguna"
        value={filters.search}
        onChange={(search) => change({ search })}
      />
      <Filters
        count={[filters.role, filters.status, filters.tenant].filter(Boolean).length}
        onClear={() => change({ role: '', status: '', tenant: '' })}
      >
        <SearchableSelect
          emptyMessage="Tidak ada yang cocok."
          className={choice}
          placeholder="FILTER ROLE"
          searchPlaceholder="Cari Role..."
          options={[
            { value: '', label: 'SEMUA ROLE' },
            ...(roles.data ?? []).map(({ name }) => ({ value: name, label: name.toUpperCase() })),
          ]}
          isLoading={roles.isLoading}
          isError={roles.isError}
          refetch={roles.refetch}
          value={filters.role}
          onValueChange={(role) => change({ role })}
        />
        <SearchableSelect
          emptyMessage="Tidak ada yang cocok."
          className={choice}
          placeholder="FILTER STATUS"
          searchPlaceholder="Cari Status..."
          options={statuses}
          value={filters.status}
          onValueChange={(status) => change({ status })}
        />
        {isSuperAdmin && (
          <SearchableSelect
            emptyMessage="Tidak ada yang cocok."
            className={choice}
            placeholder="FILTER TENANT"
            searchPlaceholder="Cari Tenant..."
            options={[
              { value: '', label: 'SEMUA TENANT' },
              ...(tenants.data ?? []).map(({ id, name }) => ({ value: id, label: name.toUpperCase() })),
            ]}
            isLoading={tenants.isLoading}
            isError={tenants.isError}
            refetch={tenants.refetch}
            value={filters.tenant}
            onValueChange={(tenant) => change({ tenant })}
          />
        )}
      </Filters>
      {(filters.role || filters.status || filters.tenant) && (
        <p className="order-last flex w-full flex-wrap items-center gap-2 text-sm text-muted">
          Filter Aktif:
          {filters.role && (
            <Chip name="role" onClear={() => change({ role: '' })}>
              ROLE: {filters.role.toUpperCase()}
            </Chip>
          )}
          {filters.status && (
            <Chip name="status" onClear={() => change({ status: '' })}>
              Status: {filters.status === 'active' ? 'Active' : 'Inactive'}
            </Chip>
          )}
          {isSuperAdmin && filters.tenant && (
            <Chip name="tenant" onClear={() => change({ tenant: '' })}>
              Tenant: {tenants.data?.find(({ id }) => id === filters.tenant)?.name ?? filters.tenant}
            </Chip>
          )}
        </p>
      )}
    </>
  )
}

/**
 * Shared by the three selects, so that they grow and wrap alike.
 */
const choice = 'w-auto grow basis-36 lg:max-w-52'

/**
 * The name goes into the button's label, which tells the otherwise identical clear buttons apart
 * for screen readers.
 */
const Chip = ({ name, onClear, children }: { name: string; onClear: () => void; children: React.ReactNode }) => (
  <span className="inline-flex items-center gap-1 rounded-sm bg-pick-soft pl-2 font-medium text-pick-ink">
    {children}
    <IconButton small className="text-inherit" label={`Hapus filter ${name}`} icon={X} onClick={onClear} />
  </span>
)
