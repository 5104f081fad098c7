/*
 * Offers subjects in a searchable select and fetches the options itself, narrowed by group and
 * grade if given.
 */
import type { ComponentProps } from 'react'

import { useMapelOptions } from '@/academic/subjects/queries'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * Leaves out what the options query supplies. Its result is spread last and wins over the caller's
 * props, whereas the caller can replace the default texts.
 */
type Props = Omit<
  ComponentProps<typeof SearchableSelect<string>>,
  'options' | 'isLoading' | 'isError' | 'refetch' | 'onSearch' | 'onSearchChange' | 'searchDelay'
> & { kelompok?: string; tingkat?: number | string }

/** A subject, found by its name or code. */
export const MapelSearchSelect = ({ kelompok, tingkat, ...field }: Props) => (
  <SearchableSelect
    emptyMessage="Tidak ada yang cocok."
    placeholder="-- Cari & Pilih Mata Pelajaran --"
    searchPlaceholder="Ketik Nama / Kode Mapel..."
    {...field}
    {...useMapelOptions({ kelompok, tingkat })}
  />
)
