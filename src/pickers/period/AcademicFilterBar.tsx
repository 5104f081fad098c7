/*
 * Draws the controls of a filter from the props that `useAcademicFilter` prepares. Each control
 * needs both its `enable` flag and its setter, so a screen may pass on just a part of the toolbar.
 * The bar holds no choice itself: a control shows what stands in `values` and reports through its
 * setter, and the new value comes back with the next render. The period stands first, as one joint
 * select or as two separate ones.
 */
import { JENIS_KELAMIN_OPTIONS, type ReferenceOption } from '@/academic/reference/rules'
import { STUDENT_STATUS_OPTIONS } from '@/students/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { SearchableSelect } from '@/ui/select/SearchableSelect'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { useAcademicFilter } from './useAcademicFilter'

/** On phones the period in full and then two in a row; beyond, as many as there is room for. */
const row =
  'grid grid-cols-2 gap-2 empty:hidden *:w-auto *:first:col-span-2 *:last:even:col-span-2 lg:flex lg:flex-wrap lg:items-center lg:*:min-w-40'

/**
 * Those built on `row` disappear, border and all, when no control is drawn inside them. `sidebar`
 * does not use `row` and simply stacks its controls.
 */
const variants = {
  /** On the page itself, which has no margin on phones. */
  plain: `${row} max-lg:px-gutter`,
  /** In a list's head, a page's toolbar or a card, which keep their own margin. */
  compact: `${row} max-sm:w-full`,
  card: `${row} border-y bg-surface px-gutter py-2.5 lg:rounded-lg lg:border lg:px-2.5`,
  sidebar: 'grid gap-2',
}

/**
 * Derived from what the hook returns, so a prop added there is known here without a second list.
 * The import is for types only and adds no dependency at run time.
 */
type Toolbar = ReturnType<typeof useAcademicFilter>['toolbarProps']

type Props = Pick<Toolbar, 'values'> &
  Partial<Toolbar> & { variant?: keyof typeof variants; searchPlaceholder?: string; className?: string }

/**
 * An empty value means no choice: `withAll('Semua tingkat', grades)` puts `{ value: '', label:
 * 'Semua tingkat' }` ahead of the grades. Without options, that entry stands alone.
 */
const withAll = (label: string, options: ReferenceOption[] = []) => [{ value: '', label }, ...options]

/** Period, grade, class and whatever else the screen's filter offers. */
export function AcademicFilterBar({ variant = 'compact', searchPlaceholder, className, ...filter }: Props) {
  const { values, setTingkat, setKelasId, setGender, setStatusSiswa, setSearchQuery } = filter
  return (
    <div className={mergeClassNames(variants[variant], className)}>
      <PeriodChoice {...filter} />
      {filter.enableTingkat && setTingkat && (
        <Select
          aria-label="Tingkat"
          options={withAll('Semua tingkat', filter.tingkatOptions)}
          value={values.tingkat}
          onChange={setTingkat}
        />
      )}
      {filter.enableKelas && setKelasId && (
        <SearchableSelect
          emptyMessage="Tidak ditemukan."
          aria-label="Kelas"
          placeholder={filter.allowAllKelas ? 'Semua kelas' : 'Pilih kelas'}
          clearable={filter.allowAllKelas}
          options={filter.kelasOptions}
          isLoading={filter.isLoadingKelas}
          value={values.kelasId}
          onValueChange={setKelasId}
        />
      )}
      {filter.enableGender && setGender && (
        <Select
          aria-label="Jenis kelamin"
          options={withAll('Semua jenis kelamin', JENIS_KELAMIN_OPTIONS)}
          value={values.gender}
          onChange={setGender}
        />
      )}
      {filter.enableStatusSiswa && setStatusSiswa && (
        <Select
          aria-label="Status siswa"
          options={withAll('Semua status', STUDENT_STATUS_OPTIONS)}
          value={values.statusSiswa}
          onChange={setStatusSiswa}
        />
      )}
      {filter.enableSearch && setSearchQuery && (
        <DebouncedSearchInput
          placeholder={searchPlaceholder}
          value={values.searchQuery}
          onImmediateChange={setSearchQuery}
        />
      )}
    </div>
  )
}

/** One choice where a screen needs both year and semester, so that they always belong together. */
function PeriodChoice({ values, enableTp, enableSemester, allowAllPeriods, ...filter }: Omit<Props, 'variant'>) {
  const { periodOptions: periods = [], setPeriod, setTahunPelajaranId, setSemesterId, isError, refetch } = filter
  // Where all periods are not allowed, the options pass through untouched, even when they are
  // undefined.
  const orAll = (label: string, options?: ReferenceOption[]) => (allowAllPeriods ? withAll(label, options) : options)
  // As long as no period is known, the two selects below are drawn instead, and those can show
  // loading, an error and a retry. They also serve where all periods are allowed, because a year
  // with all its semesters is not one of the year and semester pairs.
  if (enableTp && enableSemester && setPeriod && periods.length > 0 && !allowAllPeriods) {
    // The value joins both ids with three underscores: `tp-2026` and `tp-2026-ganjil` give
    // `tp-2026___tp-2026-ganjil`. It has to equal an option's `key`, or that option is not the
    // chosen one.
    return (
      <SearchableSelect
        emptyMessage="Tidak ditemukan."
        aria-label="Periode akademik"
        placeholder="Pilih periode"
        options={periods.map(({ key, label, isActive }) => ({ value: key, label: isActive ? `${label} ⭐` : label }))}
        value={`${values.tahunPelajaranId}___${values.semesterId}`}
        onValueChange={(key) => {
          // The ids are taken from the period found, not cut out of the key, and a key that
          // matches none changes nothing.
          const period = periods.find((one) => one.key === key)
          if (period) setPeriod(period.tpId, period.semesterId)
        }}
      />
    )
  }
  // Where all periods are allowed, the semester select waits for a year, since
  // `values.tahunPelajaranId` is empty while all years are shown.
  return (
    <>
      {enableTp && setTahunPelajaranId && (
        <SearchableSelect
          emptyMessage="Tidak ditemukan."
          aria-label="Tahun pelajaran"
          placeholder="Pilih tahun pelajaran"
          options={orAll('Semua Tahun', filter.tpOptions)}
          isLoading={filter.isLoadingTp}
          isError={isError}
          refetch={refetch}
          value={values.tahunPelajaranId}
          onValueChange={setTahunPelajaranId}
        />
      )}
      {enableSemester && setSemesterId && (!allowAllPeriods || values.tahunPelajaranId) && (
        <SearchableSelect
          emptyMessage="Tidak ditemukan."
          aria-label="Semester"
          placeholder="Pilih semester"
          options={orAll('Semua Semester', filter.semesterOptions)}
          isLoading={filter.isLoadingSem}
          isError={isError}
          refetch={refetch}
          value={values.semesterId}
          onValueChange={setSemesterId}
        />
      )}
    </>
  )
}
