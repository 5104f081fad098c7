/*
 * Draws the register's further filters and keeps no filter state of its own. The current values
 * come in as `filter`, and each control hands `narrow` just the key that it changes. Positions are
 * loaded from the server, while the other choices are fixed lists. The school year has its own
 * props, so it is neither counted nor cleared with the rest.
 */
import { useQuery } from '@tanstack/react-query'

import { JENIS_KELAMIN_OPTIONS } from '@/academic/reference/rules'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import type { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { guruQueries } from '@/teachers/queries'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { JENIS_PTK_OPTIONS } from './rules'

/** What the register can be narrowed to besides a search; `ALL` is no choice. */
export const noFilters = {
  status_kepegawaian: 'ALL',
  jenis_kelamin: 'ALL',
  jenis_ptk: 'ALL',
  position_code: 'ALL',
  app: 'ALL',
}

/**
 * Derived from `noFilters`, so a key added there also joins the count and the clearing. The values
 * are plain strings, not a closed set.
 */
type Filters = typeof noFilters

type Props = {
  filter: Filters
  /**
   * The owner has to merge the change into the other filters, since a control sends its own key
   * alone, as in `{ app: 'MISSING' }`.
   */
  narrow: (change: Partial<Filters>) => void
  year: ReturnType<typeof useAcademicFilter>['toolbarProps']
}

/**
 * The value must be the same as in `noFilters`, or choosing this option would count as a filter.
 */
const all = (label: string) => ({ value: 'ALL', label })

/**
 * The keys go to `narrow` as they stand and are cast to filter names, so each must exist in
 * `noFilters`. Their order is the order on screen. `position_code` is absent because its options
 * have to be fetched.
 */
const choices = {
  status_kepegawaian: {
    label: 'Status Kepegawaian',
    options: [
      all('Semua status'),
      ...['PNS', 'PPPK', 'GTY', 'GTT', 'HONORER', 'KONTRAK'].map((value) => ({ value, label: value })),
    ],
  },
  jenis_kelamin: { label: 'Jenis Kelamin', options: [all('Semua'), ...JENIS_KELAMIN_OPTIONS] },
  jenis_ptk: { label: 'Jenis PTK', options: [all('Semua jenis'), ...JENIS_PTK_OPTIONS] },
  app: {
    label: 'Aplikasi Mobile',
    options: [all('Semua'), { value: 'INSTALLED', label: 'Terpasang' }, { value: 'MISSING', label: 'Belum pasang' }],
  },
}

export function GuruFilters({ filter, narrow, year }: Props) {
  // Kept as fresh for ten minutes. While the positions load or after they fail, the three fixed
  // options remain, because missing data counts as an empty list.
  const positions = useQuery({ ...guruQueries.positions(), staleTime: 600_000 })
  const names = Object.keys(noFilters) as (keyof Filters)[]
  // With `jenis_ptk` and `app` chosen and the rest at `ALL`, the count is 2. A position choice
  // that is emptied goes back to `ALL`, so that it drops out of the count.
  return (
    <MoreFilters count={names.filter((name) => filter[name] !== 'ALL').length} onClear={() => narrow(noFilters)}>
      <FieldFrame label="Tahun Pelajaran">
        <AcademicFilterBar variant="sidebar" {...year} />
      </FieldFrame>
      <FieldFrame label="Jabatan Organisasi">
        <SearchableSelect
          emptyMessage="Tidak ditemukan."
          options={[
            { value: 'ALL', label: 'Semua Jabatan Organisasi' },
            { value: 'HAS_ANY_POSITION', label: '⭐ Memiliki Jabatan Organisasi' },
            { value: 'NO_POSITION', label: '👤 Guru Tanpa Tugas Tambahan' },
            ...(positions.data ?? []).map(({ name, code }) => ({ value: code, label: `${name} (${code})` })),
          ]}
          isLoading={positions.isLoading}
          isError={positions.isError}
          refetch={positions.refetch}
          value={filter.position_code}
          onValueChange={(code) => narrow({ position_code: code || 'ALL' })}
        />
      </FieldFrame>
      {Object.entries(choices).map(([name, { label, options }]) => (
        <FieldFrame key={name} label={label}>
          <Select
            options={options}
            value={filter[name as keyof Filters]}
            onChange={(value) => narrow({ [name]: value })}
          />
        </FieldFrame>
      ))}
    </MoreFilters>
  )
}
