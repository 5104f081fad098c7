/*
 * Keeps what a list or dashboard is narrowed to, and returns it as `values` to read with and as
 * `toolbarProps` to draw and change it. The period lives in `useAcademicContext` and the other
 * choices in `choices`, while `all` lies over the period and blanks its ids. The period decides
 * which classes are offered, and those may in turn supply the class in `values`. Each setter of
 * the toolbar ends in one call of `onFilterChange`.
 */
import { use, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { periodOptions } from '@/academic/periods/rules'
import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { useDebounce } from '@/core/debounce'
import { getCurrentMonth, getTenantToday } from '@/core/time'

import { DeskPeriod } from './deskPeriod'
import { useAcademicContext } from './useAcademicContext'

type Choices = {
  tingkat: string
  kelasId: string
  /** `2026-12`; the present one until another is chosen */
  bulan: string
  /** `2026-12-26`; today until another is chosen */
  tanggal: string
  guruId: string
  siswaId: string
  gender: string
  statusSiswa: string
}

/** What a list is narrowed to. An empty text is no choice. */
export type AcademicFilterValues = Choices & { tahunPelajaranId: string; semesterId: string; searchQuery: string }

type Enabled = {
  enableTp?: boolean
  enableSemester?: boolean
  enableTingkat?: boolean
  enableKelas?: boolean
  enableGender?: boolean
  enableStatusSiswa?: boolean
  enableSearch?: boolean
}

type Options = Enabled & {
  /** Otherwise there is always a class: the first, until another one is chosen. */
  allowAllKelas?: boolean
  /** Offers all years, and all semesters of one: both ids may be empty then. */
  allowAllPeriods?: boolean
  /** Begins with all years. */
  startsWithAll?: boolean
  /** Offers only this major's classes. */
  jurusanId?: string
  initialTpId?: string
  searchDebounceMs?: number
  /** For going back to the first page. */
  onFilterChange?: () => void
}

/** The filter of a list or dashboard. `toolbarProps` are for an `AcademicFilterBar`. */
export function useAcademicFilter(options: Options = {}) {
  // Beginning with all years also allows all periods, unless the caller says otherwise.
  const { allowAllKelas = true, startsWithAll = false, allowAllPeriods = startsWithAll, ...others } = options
  const { jurusanId, initialTpId, searchDebounceMs = 400, onFilterChange, ...enabled } = others
  // Inside a desk its period overrides any choice made here, and the toolbar's two period flags
  // are turned off below.
  const given = use(DeskPeriod)
  // The one flag that the hook itself acts on; the others merely travel on to the toolbar.
  const { enableKelas = false } = enabled
  const period = useAcademicContext({
    given,
    initialTpId,
    onTpChange: onFilterChange,
    onSemesterChange: onFilterChange,
  })
  // `years` blanks both ids, `semesters` only the semester's. This needs a state of its own,
  // because the context takes an empty choice as a wish for the period at work.
  const [all, showAll] = useState<'years' | 'semesters' | undefined>(startsWithAll ? 'years' : undefined)
  const { tingkatList } = useJenjang()
  const [searchQuery, setSearch] = useState('')
  // Holds only what somebody has chosen. The defaults for month, day and class are worked out in
  // `values` on each render, so an untouched filter moves on with the calendar.
  const [choices, choose] = useState<Choices>({
    tingkat: '',
    kelasId: '',
    bulan: '',
    tanggal: '',
    guruId: '',
    siswaId: '',
    gender: '',
    statusSiswa: '',
  })
  // Earlier semesters had classes that have been closed since.
  const onlyActive = !all && period.activeYear?.is_active !== false && period.activeSemester?.is_active !== false
  // While the period is still unknown `onlyActive` is true, since undefined is not false.
  const kelas = useKelasOptions({
    onlyActive,
    jurusanId,
    tingkat: choices.tingkat,
    named: choices.kelasId,
    enabled: enableKelas,
  })

  // Merges into the latest state, so two changes made before the next render both last.
  function change(next: Partial<Choices>) {
    choose((old) => ({ ...old, ...next }))
    onFilterChange?.()
  }
  const setter = (name: keyof Choices) => (value: string) => change({ [name]: value })

  // Undefined until the classes have arrived, so even a screen that needs a class starts with an
  // empty `kelasId`.
  const firstKelas = enableKelas && !allowAllKelas ? kelas.options[0]?.value : undefined
  // The spread comes first so that the defaults can replace empty choices. With all semesters of
  // `tp-2026`, the year stays `tp-2026` and `semesterId` is empty.
  const values: AcademicFilterValues = {
    ...choices,
    bulan: choices.bulan || getCurrentMonth(),
    tanggal: choices.tanggal || getTenantToday(),
    kelasId: choices.kelasId || (firstKelas ?? ''),
    tahunPelajaranId: all === 'years' ? '' : period.selectedTahunPelajaran,
    semesterId: all ? '' : period.selectedSemester,
    searchQuery,
  }
  // The text changes and `onFilterChange` runs at once; only `debouncedSearchQuery` lags behind,
  // by 400 ms unless set otherwise.
  const setSearchQuery = (text: string) => {
    setSearch(text)
    onFilterChange?.()
  }
  const activeYear = all === 'years' ? undefined : period.activeYear
  return {
    values,
    searchQuery,
    setSearchQuery,
    debouncedSearchQuery: useDebounce(searchQuery, searchDebounceMs),
    activeTpYear: activeYear,
    activeAcademicYear: activeYear,
    activeSemester: all ? undefined : period.activeSemester,
    selectedTahunPelajaranNama: activeYear?.tahun,
    toolbarProps: {
      ...enabled,
      ...(given && { enableTp: false, enableSemester: false }),
      allowAllKelas,
      allowAllPeriods,
      values,
      // An empty id means all years only where that is allowed. Any other id ends the wider view,
      // semesters included.
      setTahunPelajaranId: (id: string) => {
        showAll(allowAllPeriods && !id ? 'years' : undefined)
        period.handleTpChange(id)
      },
      // An empty id here widens to all semesters and leaves the year as it is.
      setSemesterId: (id: string) => {
        showAll(allowAllPeriods && !id ? 'semesters' : undefined)
        period.handleSemesterChange(id)
      },
      setPeriod(tpId: string, semesterId: string) {
        // Set without `handleTpChange`, which would report a change of its own; thus the pair is
        // reported once.
        period.setSelectedTahunPelajaran(tpId)
        period.handleSemesterChange(semesterId)
      },
      /** Another grade has other classes. */
      setTingkat: (tingkat: string) => change({ tingkat, kelasId: '' }),
      setKelasId: setter('kelasId'),
      setBulan: setter('bulan'),
      setTanggal: setter('tanggal'),
      setGuruId: setter('guruId'),
      setSiswaId: setter('siswaId'),
      setGender: setter('gender'),
      setStatusSiswa: setter('statusSiswa'),
      setSearchQuery,
      periodOptions: periodOptions(period.tpRawList, period.allSemesters),
      tpOptions: period.tpOptions,
      semesterOptions: period.semesterOptions,
      tingkatOptions: tingkatList.map((tingkat) => ({ value: String(tingkat), label: romanGrade(tingkat) })),
      kelasOptions: kelas.options,
      isLoadingTp: period.isLoadingTp,
      isLoadingSem: period.isLoadingSem,
      isLoadingKelas: kelas.isLoading,
      /** The periods could not be read. */
      isError: period.isError,
      refetch: period.refetch,
    },
  }
}
