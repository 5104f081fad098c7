import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'

import type { CoopProductCategory } from './rules'

type Filter = { search: string; category: string }
type Props = { filter: Filter; categories: CoopProductCategory[]; onChange: (change: Partial<Filter>) => void }

/** Above a list of the store's products. `ALL` is every category. */
export const ProductFilters = ({ filter, categories, onChange }: Props) => (
  <>
    <DebouncedSearchInput
      aria-label="Cari produk"
      placeholder="Cari nama atau kode..."
      delay={150}
      value={filter.search}
      onChange={(search) => onChange({ search })}
    />
    <Filters count={Number(filter.category !== 'ALL')} onClear={() => onChange({ category: 'ALL' })}>
      <Select
        aria-label="Filter kategori"
        className="lg:w-44"
        value={filter.category}
        onChange={(category) => onChange({ category })}
        options={[
          { value: 'ALL', label: 'Semua Kategori' },
          ...categories.map(({ name }) => ({ value: name, label: name })),
        ]}
      />
    </Filters>
  </>
)
