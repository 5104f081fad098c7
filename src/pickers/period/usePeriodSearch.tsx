/*
 * Joins the academic filter's state to a toolbar and hands a list page what it needs: the period
 * to ask for, whether asking makes sense yet, the bar itself and a text test. The bar writes into
 * the filter, and period, readiness and test are worked out anew from its values on each render.
 */
import { useIsSemesterKnown } from '@/academic/periods/queries'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'

import { AcademicFilterBar } from './AcademicFilterBar'
import { useAcademicFilter } from './useAcademicFilter'

/** The period and the search above a list of banks or sessions. */
export function usePeriodSearch(placeholder: string) {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true, enableSearch: true })
  const words = values.searchQuery.split(/\s+/)
  const running = toolbarProps.periodOptions.find(({ isActive }) => isActive)
  // Both lookups search the same options, so comparing the two objects is enough to tell whether
  // the choice differs from the running period.
  const chosen = toolbarProps.periodOptions.find(
    ({ tpId, semesterId }) => tpId === values.tahunPelajaranId && semesterId === values.semesterId,
  )
  const isKnown = useIsSemesterKnown(values.semesterId)
  return {
    period: { tahun_pelajaran_id: values.tahunPelajaranId, semester_id: values.semesterId },
    // A new school has no year yet.
    isReady: isKnown && (!!values.semesterId || !toolbarProps.isError),
    bar: (
      <>
        <DebouncedSearchInput
          placeholder={placeholder}
          value={values.searchQuery}
          onImmediateChange={toolbarProps.setSearchQuery}
        />
        <Filters
          count={Number(!!running && running !== chosen)}
          onClear={() => running && toolbarProps.setPeriod(running.tpId, running.semesterId)}
        >
          <AcademicFilterBar {...toolbarProps} enableSearch={false} />
        </Filters>
      </>
    ),
    // The texts are joined before the test, so each word may come from a different one: "budi 7a"
    // can match a name and a class.
    finds: (...texts: (string | null | undefined)[]) => words.every((word) => mentions(word, texts.join(' '))),
  }
}
