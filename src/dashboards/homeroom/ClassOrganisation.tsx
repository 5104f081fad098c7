/*
 * Shows who does what in a class, as an organisation chart or as a cleaning roster, and prints
 * either. Posts and groups are worked out at each render from the stored plan, the officers and
 * the student list, then passed down to the view and to the paper. Changes come back through the
 * one change function of useClassPlan. Before a view is drawn, the code checks that the year is
 * the running one and that the lists it needs are there.
 */
import { useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useCurrentTenant } from '@/core/auth'
import { DAY_OPTIONS, getDayLabel } from '@/core/dates'
import { myTenantQuery } from '@/core/tenant'
import { homeroomPapers } from '@/dashboards/homeroom/papers/papers'
import { schoolDaysOf } from '@/schedule/builder/rules'
import { useSiswaOptions } from '@/students/queries'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { CleaningRoster } from './CleaningRoster'
import { OrganisationChart } from './OrganisationChart'
import { petugasQuery } from './queries'
import { classPosts, isPastPeriod, periodOf, regusOf, type ClassProps } from './rules'
import { useClassPlan } from './useClassPlan'
import { useHomeroomTeacher } from './useHomeroomTeacher'

/**
 * Each id also picks the paper in homeroomPapers, so a new view needs a paper under the same id.
 */
const views = [
  { id: 'bagan', label: 'Bagan Organisasi' },
  { id: 'piket', label: 'Jadwal Piket' },
] as const

export default function ClassOrganisation({ kelasId, kelasNama, data }: ClassProps) {
  const [view, setView] = useState<(typeof views)[number]['id']>('bagan')
  const [isPrinting, print] = useState(false)
  const teacher = useHomeroomTeacher(data)
  const { activeYear } = useTahunPelajaranOptions()
  const students = useSiswaOptions({ kelasId })
  const officers = useQuery(petugasQuery(kelasId))
  const days = useSchoolDays()
  // The year of the chosen period comes first, then the active year, and an empty string while
  // neither is known. It is part of what useClassPlan is called with.
  const year = periodOf(data).tahunPelajaranId || activeYear?.id || ''
  const [plan, change] = useClassPlan(useCurrentTenant().tenantId, kelasId, year)

  const posts = classPosts(plan, officers.data ?? [], students.rawList)
  const regus = regusOf(plan, students.rawList, days)
  // For a past period onChange is false instead of a function, which is how the views know that
  // nothing may be edited.
  const shared = { students: students.rawList, onChange: !isPastPeriod(data) && change, onPrint: () => print(true) }
  const paper = {
    kelasId,
    kelasNama,
    teacher,
    tahunPelajaran: data?.academicContext?.tahunPelajaranNama || activeYear?.tahun || '-',
    onClose: () => print(false),
  }
  const Paper = homeroomPapers[view]
  // A list that was read stays when it can't be read again, and with it the dialog in which somebody is choosing.
  const isUnknown = students.isLoading || (students.isError && !students.rawList.length)
  // The list's own count wins, then the total from data. With neither, a dash says that the list
  // is unknown, and 0 that it was read and is empty.
  const size = students.rawList.length || data?.kelasInfo?.totalSiswa || (isUnknown ? '-' : 0)
  // The order matters: another year is refused before any loading state is shown. Missing officers
  // hold up the chart alone, so the roster can be used without them.
  const unread =
    !!activeYear && year !== activeYear.id ? (
      <Notice
        icon={History}
        title="Hanya untuk tahun pelajaran berjalan"
        text="Petugas dan siswa kelas ini pada tahun lain tidak tersimpan di sini."
      />
    ) : isUnknown ? (
      <Reading query={{ ...students, error: null, isFetching: students.isLoading }} name="Daftar siswa" />
    ) : (
      view === 'bagan' && !officers.data && <Reading query={officers} name="Petugas kelas" />
    )
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex items-center justify-between gap-4 max-lg:px-gutter max-lg:pt-3">
        <TabSwitcher aria-label="Tampilan" options={views} activeTab={view} onChange={setView} />
        <p className="flex items-center gap-2 text-sm text-muted max-lg:hidden">
          <strong className="text-ink">{kelasNama}</strong> Wali: {teacher.nama}
          <Badge>{size} Siswa</Badge>
        </p>
      </div>
      {unread ? (
        <Card>{unread}</Card>
      ) : view === 'bagan' ? (
        <OrganisationChart {...shared} kelasId={kelasId} teacher={teacher} posts={posts} />
      ) : (
        <CleaningRoster {...shared} kelasNama={kelasNama} regus={regus} />
      )}
      <OnDemand>{isPrinting && <Paper {...paper} posts={posts} regus={regus} />}</OnDemand>
    </div>
  )
}

function useSchoolDays() {
  const codes = schoolDaysOf(useQuery(myTenantQuery()).data?.hari_sekolah)
  // The index is the day's place in DAY_OPTIONS counted from 1, not its place among the school
  // days. If the second option is no school day, the third still gets 3.
  return DAY_OPTIONS.flatMap(({ id }, n) => (codes.includes(id) ? { index: n + 1, name: getDayLabel(id) } : []))
}
