/*
 * Wraps one searchable select for teachers, majors, classes, semesters and school years. Each
 * field splits off the arguments of its options hook, then spreads the caller's props and the
 * hook's answer onto the select. The hook's answer comes last, so it wins wherever both give a
 * prop. The two period fields can also fill themselves in through a shared effect.
 */
import { useEffect, useEffectEvent, type ComponentProps } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useJurusanOptions } from '@/academic/majors/queries'
import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useGuruOptions } from '@/teachers/queries'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

// Fields that know where their choices come from. All of them hand back the record's id.

type Props = Omit<
  ComponentProps<typeof SearchableSelect<string>>,
  'options' | 'isLoading' | 'isError' | 'refetch' | 'onSearch' | 'onSearchChange' | 'searchDelay'
>

/** `whenNone` tells a new school what to set up first, in place of a search that finds nothing. */
const Picker = ({ whenNone, ...props }: ComponentProps<typeof SearchableSelect<string>> & { whenNone?: string }) => (
  <SearchableSelect emptyMessage={(!props.options?.length && whenNone) || 'Tidak ditemukan.'} {...props} />
)

/**
 * The current value also goes to the hook as `named`, beside the filters.
 */
export function GuruSelect({
  jenisPtk,
  onlyActive,
  teachingLoadMap,
  ...field
}: Props & Omit<NonNullable<Parameters<typeof useGuruOptions>[0]>, 'enabled' | 'named'>) {
  return (
    <Picker
      placeholder="-- Cari & Pilih Guru Pendidik --"
      whenNone="Belum ada guru. Tambahkan di menu Guru & Staf."
      searchPlaceholder="Ketik Nama atau NIP Guru..."
      {...field}
      {...useGuruOptions({ jenisPtk, onlyActive, named: field.value, teachingLoadMap })}
    />
  )
}

/** `excludeIds`: majors that are taken already. */
export function JurusanSelect({ excludeIds = [], ...field }: Props & { excludeIds?: string[] }) {
  // The hint about an empty school looks at the unfiltered list. With three majors that are all
  // excluded, the select shows "Tidak ditemukan." and doesn't ask for a major to be added. The
  // filtered options must stay below the spread, which would otherwise put the full list back.
  const jurusan = useJurusanOptions()
  return (
    <Picker
      placeholder="-- Cari & Pilih Jurusan / Konsentrasi --"
      whenNone={jurusan.options.length ? undefined : 'Belum ada jurusan. Tambahkan di menu Jurusan.'}
      searchPlaceholder="Ketik Nama / Kode Jurusan..."
      {...field}
      {...jurusan}
      options={jurusan.options.filter(({ value }) => !excludeIds.includes(value))}
    />
  )
}

export function KelasSelect({
  onlyActive,
  jurusanId,
  tingkat,
  filterByJenjang,
  ...field
}: Props & Omit<NonNullable<Parameters<typeof useKelasOptions>[0]>, 'enabled' | 'named'>) {
  // A major or grade may simply have no class, so the setup hint is held back while either one
  // narrows the list.
  return (
    <Picker
      placeholder="-- Cari & Pilih Rombel / Kelas --"
      whenNone={jurusanId || tingkat ? undefined : 'Belum ada kelas. Tambahkan di menu Kelas.'}
      searchPlaceholder="Ketik Nama / Tingkat Kelas..."
      {...field}
      {...useKelasOptions({ onlyActive, jurusanId, tingkat, filterByJenjang, named: field.value })}
    />
  )
}

type PeriodProps = Props & {
  /** Chooses the period at work by itself while there is no choice. */
  autoSelectActive?: boolean
}

export function SemesterSelect({
  tahunPelajaranId,
  autoSelectActive,
  ...field
}: PeriodProps & { tahunPelajaranId?: string }) {
  const semester = useSemesterOptions({ tahunPelajaranId })
  // Passes a falsy value when the option is off or the active semester isn't known yet, and the
  // effect then does nothing.
  useAutoSelect(autoSelectActive && semester.activeSemester?.id, field)
  return (
    <Picker
      placeholder="-- Cari & Pilih Semester --"
      whenNone="Belum ada semester. Tambahkan di menu Semester."
      searchPlaceholder="Ketik Nama Semester / Tahun Pelajaran..."
      {...field}
      {...semester}
    />
  )
}

export function TahunPelajaranSelect({ autoSelectActive, ...field }: PeriodProps) {
  const tahun = useTahunPelajaranOptions()
  useAutoSelect(autoSelectActive && tahun.activeYear?.id, field)
  return (
    <Picker
      placeholder="-- Cari & Pilih Tahun Pelajaran --"
      whenNone="Belum ada tahun pelajaran. Tambahkan di menu Tahun Pelajaran."
      searchPlaceholder="Ketik Tahun Pelajaran..."
      {...field}
      {...tahun}
    />
  )
}

function useAutoSelect(activeId: string | false | undefined, { value, onValueChange, onChange }: Props) {
  // An effect event calls the latest handler without being a dependency, so a caller's inline
  // function doesn't run the effect again. `onChange` is used only where `onValueChange` is
  // absent.
  const select = useEffectEvent((id: string) => (onValueChange ?? onChange)?.(id))
  // An existing choice is never replaced. Clearing the field changes `value`, so the active period
  // is chosen again.
  useEffect(() => {
    if (activeId && !value) select(activeId)
  }, [activeId, value])
}
