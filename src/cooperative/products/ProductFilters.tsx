import { useRef } from 'react'

import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { useReaderField } from '@/ui/form/useReaderField'

import type { CoopProductCategory } from './rules'

type Filter = { search: string; category: string }
type Props = { filter: Filter; categories: CoopProductCategory[]; onChange: (change: Partial<Filter>) => void }

/**
 * Above a list of the store's products. `ALL` is every category. After a press on an article the next one's code is searched
 * for: the scanner's Enter would press the first again, and take it off a purchase.
 */
export function ProductFilters({ filter, categories, onChange }: Props) {
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  return (
    <>
      <DebouncedSearchInput
        ref={field}
        aria-label="Cari produk"
        placeholder="Cari nama atau kode..."
        delay={150}
        value={filter.search}
        // The next code takes the place of this one.
        onFocus={({ target }) => target.select()}
        onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.select()}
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
}
