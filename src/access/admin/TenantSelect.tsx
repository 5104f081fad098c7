/*
 * Lets the user pick one school by its id, or all schools through an option whose value is the
 * empty string.
 */
import { useQuery } from '@tanstack/react-query'

import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { tenantOptionsQuery } from './queries'

type Props = { value: string; onChange: (tenantId: string) => void }

/** One school, or all. */
export function TenantSelect({ value, onChange }: Props) {
  // Until the list arrives, or if it fails, the option for all schools is still offered; the
  // query's state and refetch go to the select, which can then show them.
  const tenants = useQuery(tenantOptionsQuery())
  return (
    <SearchableSelect
      emptyMessage="Tidak ada yang cocok."
      className="lg:w-64"
      aria-label="Pilih penyaring tenant"
      placeholder="Pilih Tenant..."
      searchPlaceholder="Cari tenant..."
      clearable
      value={value}
      options={[
        { value: '', label: 'Semua Tenant' },
        ...(tenants.data ?? []).map(({ id, name }) => ({ value: id, label: name })),
      ]}
      isLoading={tenants.isPending}
      isError={tenants.isError}
      refetch={tenants.refetch}
      onValueChange={onChange}
    />
  )
}
