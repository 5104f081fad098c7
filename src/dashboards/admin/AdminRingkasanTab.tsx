/*
 * Gives the administrator a first look at the school: onboarding, further desks, four figures, the
 * attendance trend and the latest activity. Each part reads its own data, so a slow or failed one
 * does not hold back the rest. The figures come from two queries, the day's overview and the
 * academic totals, and are shown through `told` even while these are unread. Most clicks lead to
 * another section of the same console, by the ids in its menu table.
 */
import { useQuery } from '@tanstack/react-query'
import { Activity, GraduationCap, KeyRound, Pencil, Plus, School, Trash2, Users } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { useNavigate } from 'react-router'

import { academicQueries } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { activityLogQuery } from '@/access/admin/queries'
import { overviewQuery } from '@/dashboards/queries'
import { presentShare, told } from '@/dashboards/rules'
import { useStaffFacts } from '@/dashboards/staff/facts'
import { FurtherDesks, teachingRoom } from '@/dashboards/staff/FurtherDesks'
import { tiles } from '@/navigation/rules'
import { HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { classifyActivityAction, formatRelativeTime } from './rules'

/**
 * Loaded apart from this tab. Each of the two has its own Suspense below, so waiting for one does
 * not hide the figures.
 */
const AttendanceTrend = lazy(() => import('@/dashboards/AttendanceTrend'))
const OnboardingDashboard = lazy(() => import('@/dashboards/overview/OnboardingDashboard'))

/**
 * The keys are the kinds that `classifyActivityAction` can return, 'other' included. A new kind
 * there needs an entry here, as the row spreads whatever it finds into its icon and colour.
 */
const looks = {
  creation: { icon: Plus, iconColorClass: tiles.emerald },
  deletion: { icon: Trash2, iconColorClass: tiles.rose },
  change: { icon: Pencil, iconColorClass: tiles.blue },
  credentials: { icon: KeyRound, iconColorClass: tiles.amber },
  other: { icon: Activity, iconColorClass: tiles.slate },
}

/**
 * Empty filters and page 1 with a limit of 6: a short list for the card, while the full log is one
 * click away. As a constant outside the component, it is the same object on each render.
 */
const newest = { search: '', selectedUser: '', selectedAction: '', dateFrom: '', dateTo: '', page: 1, limit: 6 }

export function AdminRingkasanTab() {
  const navigate = useNavigate()
  // Two separate reads: students, teachers and live sessions come from the first, classes and
  // majors from the second. If both fail, the notice above the cards is about the first.
  const [overview, totals] = [useQuery(overviewQuery()), useQuery(academicQueries.stats())]
  // The card tells three cases apart: no data yet shows the state of the read, zero rows shows a
  // sentence, and otherwise the rows are listed. An empty log is therefore not mistaken for one
  // that is still loading.
  const log = useQuery(activityLogQuery(newest))
  const { hasMajors } = useJenjang()
  const { teaches } = useStaffFacts()
  // The empty object lets the cards render before the overview has arrived; their figures are then
  // undefined, which `told` is given to put into words.
  const day = overview.data ?? {}
  // Returns a handler instead of navigating at once, so `open('siswa')` can be passed straight to
  // a card. The section must be an id from the console's table.
  const open = (section: string) => () => void navigate(`/dashboard?tab=admin&subtab=${section}`)
  const present = (whose: 'siswa' | 'guru') => `${told(presentShare(day, whose), '%')} hadir hari ini`
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <Suspense>
        <OnboardingDashboard />
      </Suspense>
      <FurtherDesks desks={[{ isOwn: teaches, ...teachingRoom }]} />
      <Card>
        <FailedRead query={overview.isError ? overview : totals} name="Ringkasan sekolah" />
        <HubBentoGrid
          columns={4}
          cells={[
            {
              id: 'siswa',
              title: 'Siswa Aktif',
              value: told(day.total_siswa),
              subtext: present('siswa'),
              icon: Users,
              onClick: open('siswa'),
            },
            {
              id: 'guru',
              title: 'Guru',
              value: told(day.total_guru),
              subtext: present('guru'),
              icon: GraduationCap,
              onClick: open('guru'),
            },
            {
              id: 'kelas',
              title: 'Kelas',
              value: told(totals.data?.total_kelas),
              subtext: hasMajors ? `${told(totals.data?.total_jurusan)} jurusan` : undefined,
              icon: School,
              onClick: open('kelas'),
            },
            {
              id: 'sesi',
              title: 'Sesi KBM Live',
              value: told(day.total_sesi_aktif),
              subtext: 'Sedang berlangsung',
              icon: Activity,
              // Live sessions are the one card that leaves the console, for the monitoring page.
              onClick: () => void navigate('/attendance/monitoring'),
            },
          ]}
        />
      </Card>
      <Suspense fallback={<Spinner />}>
        <AttendanceTrend />
      </Suspense>
      <HubCard title="Aktivitas Terbaru" actionLabel="Lihat semua" onAction={open('log')} noPadding>
        {!log.data && <Reading query={log} name="Log aktivitas" />}
        {log.data?.rows.length === 0 && <p className="p-6 text-center text-muted">Belum ada aktivitas tercatat.</p>}
        {log.data?.rows.map(({ id, action, description, user, created_at }) => (
          <HubListRow
            key={id}
            {...looks[classifyActivityAction(action)]}
            title={description || action}
            subtitle={`${user?.name || user?.email || 'Sistem'} • ${formatRelativeTime(created_at)}`}
            onClick={open('log')}
          />
        ))}
      </HubCard>
    </div>
  )
}
