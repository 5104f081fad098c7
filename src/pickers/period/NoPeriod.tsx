/*
 * Fills the place of a screen that has no period to work in. It reads years and semesters, then
 * reports a failed read, asks for a choice, or names the list that is still empty. Whoever may
 * create the missing entry gets a link, others the advice to ask.
 */
import { CalendarX } from 'lucide-react'
import { Link } from 'react-router'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useRights } from '@/core/rights'
import { Notice, Reading } from '@/ui/feedback/Feedback'

const steps = {
  year: { name: 'Tahun Pelajaran', path: '/academic/tahun-pelajaran' },
  semester: { name: 'Semester', path: '/academic/semester' },
}

/** Asks for a period. A new school has none to choose from, and is told which to make first. */
export function NoPeriod({ title }: { title: string }) {
  const years = useTahunPelajaranOptions()
  const semesters = useSemesterOptions()
  const may = useRights({ year: 'academic.years.create', semester: 'academic.semesters.create' }, 'isKurikulum')
  // With both lists empty the year wins, because a semester is made within a year.
  const missing = isEmpty(years) ? 'year' : isEmpty(semesters) && 'semester'
  // Checked before `missing`, as a failed list does not count as empty and would otherwise go
  // unmentioned.
  const failed = [years, semesters].find(({ isError }) => isError)
  if (failed) return <Reading query={{ ...failed, error: null, isFetching: failed.isLoading }} name="Periode" />
  if (!missing) return <Notice icon={CalendarX} title={title} />

  const { name, path } = steps[missing]
  const advice = may[missing] ? '' : ' Mintalah administrator atau bagian kurikulum membuatnya.'
  return (
    <Notice icon={CalendarX} title={title} text={`Sekolah belum memiliki ${name.toLowerCase()}.${advice}`}>
      {may[missing] && (
        <Link to={path} className="font-semibold text-work-ink underline">
          Buka {name}
        </Link>
      )}
    </Notice>
  )
}

/**
 * A list that is loading or has failed is not known to be empty.
 */
const isEmpty = (read: { rawList: unknown[]; isLoading: boolean; isError: boolean }) =>
  !read.isLoading && !read.isError && !read.rawList.length
