/*
 * Reports how complete the records of a school's teachers and students are, with figures on top
 * and lists, charts or the meeting panel below. Platform staff choose a school first, while a
 * school's own users go straight to their report. `Report` reads both groups whole, turns them
 * into scored rows and derives the statistics from those, so figures and lists agree. Clicking a
 * figure opens the matching list already narrowed.
 */
import { useQuery } from '@tanstack/react-query'
import { School } from 'lucide-react'
import { lazy, Suspense, useMemo, useState } from 'react'

import { useSemesterOptions } from '@/academic/periods/queries'
import { tenantOptionsQuery } from '@/access/admin/queries'
import { RapatSosialisasiPanel } from '@/communication/socialisation/embeds'
import { useAuthStore } from '@/core/session'
import { told } from '@/dashboards/rules'
import { siswaQueries } from '@/students/queries'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { guruQueries } from '@/teachers/queries'
import { isAtWork } from '@/teachers/rules'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { Card } from '@/ui/frame/Page'
import { PageFigures } from '@/ui/frame/PageParts'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { PeopleList } from './PeopleList'
import { studentRowOf, teacherRowOf } from './rules'
import { computeComplianceStats } from './scores'

const ComplianceTrendsView = lazy(() => import('./ComplianceTrendsView'))

export default function PlatformComplianceView() {
  // 'SUPERADMIN' must match in full, while 'PLATFORM_' is only a beginning. A session without a
  // user matches neither.
  const isPlatform = useAuthStore(({ user }) => /^(SUPERADMIN$|PLATFORM_)/.test(user?.role.name ?? ''))
  const schools = useQuery({ ...tenantOptionsQuery(), enabled: isPlatform })
  // Also the `key` of `Report`, so another choice starts it afresh on the first tab, and no filter
  // or tick passes from one school to the next.
  const [school, choose] = useState('')
  return (
    <AcademicPageLayout title="Kepatuhan Platform">
      {isPlatform && (
        <div className="max-w-sm max-lg:p-gutter">
          <FailedRead query={schools} name="Daftar sekolah" />
          <SearchableSelect
            aria-label="Sekolah"
            placeholder="Pilih sekolah"
            emptyMessage="Tidak ditemukan."
            isLoading={schools.isLoading}
            options={schools.data?.map(({ id, name }) => ({ value: id, label: name })) ?? []}
            value={school}
            onChange={choose}
          />
        </div>
      )}
      {isPlatform && !school ? (
        <Notice icon={School} title="Pilih sekolah untuk melihat kelengkapan datanya." />
      ) : (
        <Report key={school} tenant_id={school || undefined} />
      )}
    </AcademicPageLayout>
  )
}

/**
 * The meeting tab must stay last, because `slice(0, -1)` drops it when a school was chosen from
 * the platform.
 */
const tabs = [
  { id: 'GURU', label: 'Guru' },
  { id: 'SISWA', label: 'Siswa' },
  { id: 'TREN', label: 'Grafik Kesiapan' },
  { id: 'RAPAT', label: 'Rapat Sosialisasi' },
]

type Place = { tab: string; /** Of the list. */ status?: string; opened: number }

/**
 * The props are spread as they are into the filters of both queries, so another prop added here
 * would end up in the requests.
 */
function Report(school: { tenant_id?: string }) {
  const staff = useQuery(guruQueries.whole({ jenis_ptk: 'ALL', ...school }))
  const enrolled = useQuery(siswaQueries.whole({ status: 'AKTIF', ...school }))
  const semester_id = useSemesterOptions({ enabled: !school.tenant_id }).activeSemester?.id
  // Teaching assignments are read only for the user's own school, and not before its active
  // semester is known.
  const taught = useQuery({ ...guruMapelQueries.list({ semester_id }), enabled: !school.tenant_id && !!semester_id })
  // `opened` is the key around the content and grows with every opening, so even a second click on
  // the same figure remounts the list with its status. It also clears an error that the boundary
  // has caught.
  const [{ tab, status, opened }, setPlace] = useState<Place>({ tab: 'GURU', opened: 0 })
  // A figure narrows the list again after its filter has been changed.
  const open = (place: Omit<Place, 'opened'>) => setPlace({ ...place, opened: opened + 1 })
  // Doesn't wait for the assignments: the rows are built without them first and again when they
  // arrive.
  const teachers = useMemo(
    () => staff.data?.filter(isAtWork).map((guru) => teacherRowOf(guru, taught.data)),
    [staff.data, taught.data],
  )
  const students = useMemo(() => enrolled.data?.map(studentRowOf), [enrolled.data])
  // Needs both groups, so the figures stay unset while either is unread. An empty group is still
  // an array and counts as read.
  const stats = useMemo(() => teachers && students && computeComplianceStats(teachers, students), [teachers, students])

  // The order matters. The meeting panel needs no data and comes first, and each list needs only
  // its own rows. With `stats` both groups are read, so only the chart tab gets as far as that
  // line.
  function content() {
    if (tab === 'RAPAT') return <RapatSosialisasiPanel />
    const list = { status, tenantId: school.tenant_id }
    if (tab === 'GURU' && teachers) return <PeopleList whose="Guru" rows={teachers} {...list} />
    if (tab === 'SISWA' && students) return <PeopleList whose="Siswa" rows={students} {...list} />
    if (stats) return <ComplianceTrendsView stats={stats} />
    // Names the read that is being waited for: the students on their own tab, otherwise the staff
    // first and then the students.
    return (
      <Card>
        <Reading query={tab === 'SISWA' || teachers ? enrolled : staff} name="Data warga sekolah" />
      </Card>
    )
  }

  return (
    <>
      <PageFigures
        isLoading={!stats && (staff.isLoading || enrolled.isLoading)}
        stats={[
          {
            title: 'Guru Lengkap',
            value: told(stats?.guruActiveCount),
            subtitle: `dari ${told(stats?.totalGuru)} orang`,
            // Uses the band that the figure counts, so the list opens on the same people.
            onClick: () => open({ tab: 'GURU', status: 'ACTIVE' }),
          },
          {
            title: 'Siswa Lengkap',
            value: told(stats?.siswaActiveCount),
            subtitle: `dari ${told(stats?.totalSiswa)} orang`,
            onClick: () => open({ tab: 'SISWA', status: 'ACTIVE' }),
          },
          {
            title: 'Kartu RFID Siswa',
            value: told(stats?.studentRfidPct, '%'),
            subtitle: `Guru ${told(stats?.teacherRfidPct, '%')}`,
          },
          {
            title: 'WhatsApp Wali',
            value: told(stats?.studentWaPct, '%'),
            subtitle: `Guru ${told(stats?.teacherWaPct, '%')}`,
          },
        ]}
      />
      {/* A meeting is held by the school itself. */}
      <TabSwitcher
        aria-label="Laporan"
        className="max-lg:mx-gutter lg:self-start"
        options={school.tenant_id ? tabs.slice(0, -1) : tabs}
        value={tab}
        onChange={(next) => open({ tab: next })}
      />
      <InfraErrorBoundary key={opened}>
        <Suspense fallback={<Spinner />}>{content()}</Suspense>
      </InfraErrorBoundary>
    </>
  )
}
