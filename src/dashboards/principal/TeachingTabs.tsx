/*
 * Builds two of the principal's tabs, the summary and the lessons tab, from the same parts. Both
 * take the day's shares from `useToday`, show them in a metric grid, and include the live lessons
 * and the teacher standings. They differ in where a tile leads: those of the summary switch the
 * pillar in the navigation store, those of the lessons tab go to routes. The summary also carries
 * shortcuts, the attendance trend, the briefing dialog and, where the `isKepsek` flag is set, the
 * user's own work.
 */
import { useQuery } from '@tanstack/react-query'
import {
  Activity,
  BookOpen,
  Building2,
  ChartColumn,
  Eye,
  FileOutput,
  FolderOpen,
  GraduationCap,
  Handshake,
  HeartHandshake,
  MessageCircle,
  ShieldAlert,
  ShieldCheck,
  Users,
} from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useJenjang } from '@/academic/state'
import { MonitoringKbmWidget } from '@/attendance/monitoring/embeds'
import { useRoleFlags } from '@/core/rights'
import { overviewQuery } from '@/dashboards/queries'
import { presentShare, told } from '@/dashboards/rules'
import { usePillarStore } from '@/navigation/state'
import { HubActionGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { KepsekMetricGrid } from './KepsekMetricGrid'
import { OwnWork } from './OwnWork'
import { principalQueries } from './queries'
import { TeacherStandings } from './TeacherStandings'

/**
 * Loaded on first render, hence the `Suspense` around it below.
 */
const AttendanceTrend = lazy(() => import('@/dashboards/AttendanceTrend'))
const DailyExecutiveBriefingModal = lazy(() => import('@/dashboards/briefing/DailyExecutiveBriefingModal'))

/**
 * Turns one overview read into the texts both tabs show, so the same figure can't be worded
 * differently in each. The read itself is returned too, because the metric grid needs it to report
 * a failure.
 */
function useToday() {
  const read = useQuery(overviewQuery())
  // An empty object until the data arrives lets the fields be read without a guard; they are then
  // undefined and go through `told` or a truth test.
  const stats = read.data ?? {}
  return {
    read,
    stats,
    students: told(presentShare(stats, 'siswa'), '%'),
    teachers: told(presentShare(stats, 'guru'), '%'),
    lessons: told(stats.total_sesi_aktif, ' Kelas'),
  }
}

export function KepsekRingkasanTab() {
  const navigate = useNavigate()
  const { setPillar } = usePillarStore()
  const { isJenjangSmk } = useJenjang()
  const { isKepsek } = useRoleFlags()
  const { read, stats, students, teachers, lessons } = useToday()
  const escalations = useQuery(principalQueries.escalations())
  // The dialog is mounted while this is true, so closing it discards its local state.
  const [isBriefing, brief] = useState(false)
  // Undefined means not yet known and 0 means none, and the tile keeps them apart: undefined gives
  // `-`, 0 gives `Semua Terkendali`, 3 gives `Perlu Tindakan` with a badge.
  const cases = escalations.data?.length
  // Wraps the switch in a handler, since calling `setPillar` while the props are built would
  // change the store during render.
  const to = (pillar: string) => () => setPillar(pillar)
  // Nine shortcuts when `isJenjangSmk` is set, eight otherwise, as the spread adds either one
  // entry or none. Labels double as ids in the grid below, so they have to differ.
  const actions = [
    { label: 'Ringkasan Harian WA', icon: MessageCircle, onClick: () => brief(true) },
    { label: 'KBM & Guru', icon: BookOpen, onClick: to('kbm') },
    { label: 'Kesiswaan', icon: ShieldCheck, onClick: to('kesiswaan') },
    { label: 'Konseling BK', icon: HeartHandshake, onClick: to('bk') },
    { label: 'Sarpras Aset', icon: Building2, onClick: to('sarpras') },
    ...(isJenjangSmk ? [{ label: 'Hubin PKL', icon: Handshake, onClick: to('hubin') }] : []),
    { label: 'Tata Usaha', icon: FolderOpen, onClick: to('tu') },
    { label: 'Disposisi Surat', icon: FileOutput, onClick: () => void navigate('/correspondence/dashboard') },
    { label: 'Pusat Laporan', icon: ChartColumn, onClick: () => void navigate('/reports') },
  ]
  // `!!` in front of the badge conditions turns a 0 into false; React would print a bare 0 if it
  // were rendered as the badge.
  return (
    <>
      <KepsekMetricGrid
        reads={[read, escalations]}
        items={[
          {
            label: 'Hadir Siswa',
            value: students,
            subtitle: `${told(stats.siswa_hadir)} / ${told(stats.total_siswa)} Siswa`,
            badge: !!stats.siswa_alpa && <Badge variant="danger">{stats.siswa_alpa} Alpa</Badge>,
            icon: Users,
            color: 'blue',
            onClick: to('kbm'),
          },
          {
            label: 'Hadir Guru',
            value: teachers,
            subtitle: `${told(stats.guru_hadir)} / ${told(stats.total_guru)} Bertugas`,
            icon: GraduationCap,
            color: 'emerald',
            onClick: to('kbm'),
          },
          {
            label: 'Sesi KBM Live',
            value: lessons,
            subtitle: 'Sedang Berlangsung',
            icon: Activity,
            color: 'indigo',
            onClick: to('kbm'),
          },
          {
            label: 'Eskalasi Kasus',
            value: told(cases, ' Kasus'),
            subtitle: cases === undefined ? '-' : cases ? 'Perlu Tindakan' : 'Semua Terkendali',
            badge: !!cases && <Badge variant="danger">Atensi</Badge>,
            icon: ShieldAlert,
            color: 'rose',
            onClick: to('kesiswaan'),
          },
        ]}
      />
      {isKepsek && <OwnWork />}
      <HubCard>
        <HubActionGrid
          variant="slider"
          className="lg:*:grid-cols-9"
          items={actions.map((action) => ({ ...action, id: action.label }))}
        />
      </HubCard>
      <Suspense fallback={<Spinner />}>
        <AttendanceTrend />
      </Suspense>
      <LiveLessons />
      <TeacherStandings />
      <OnDemand>{isBriefing && <DailyExecutiveBriefingModal onClose={() => brief(false)} />}</OnDemand>
    </>
  )
}

/**
 * Opens concrete pages for attendance, supervision and computer-based exams, where the summary's
 * tiles move between pillars. The exam card is static text with links and reads no data.
 */
export function KepsekKbmTab() {
  const navigate = useNavigate()
  const { read, students, teachers, lessons } = useToday()
  const supervision = useQuery(principalQueries.supervision())
  // A known zero turns the fourth tile to the teachers' share; undefined keeps the agenda wording,
  // so the tile doesn't switch to the fallback while the read is pending.
  const planned = supervision.data?.length
  const to = (path: string) => () => void navigate(path)
  return (
    <>
      <KepsekMetricGrid
        reads={[read, supervision]}
        items={[
          {
            label: 'Hadir Siswa',
            value: students,
            subtitle: 'Kehadiran hari ini',
            icon: Users,
            color: 'blue',
            onClick: to('/attendance/dashboard'),
          },
          {
            label: 'Hadir Guru',
            value: teachers,
            subtitle: 'Pendidik bertugas',
            icon: GraduationCap,
            color: 'emerald',
            onClick: to('/attendance/guru-monitoring'),
          },
          {
            label: 'Sesi KBM Live',
            value: lessons,
            subtitle: 'Sedang belajar',
            icon: Activity,
            color: 'indigo',
            onClick: to('/attendance/monitoring'),
          },
          {
            label: 'Supervisi KBM',
            ...(planned === 0
              ? { value: teachers, subtitle: 'Jam efektif tercapai' }
              : { value: told(planned, ' Agenda'), subtitle: 'Pendidik terjadwal' }),
            icon: Eye,
            color: 'purple',
            onClick: to('/kurikulum/supervisi'),
          },
        ]}
      />
      <LiveLessons />
      <HubCard
        title="Monitoring Asesmen & Ujian Berbasis Komputer (CBT)"
        actionLabel="Pengawasan Sesi CBT Live"
        onAction={to('/cbt/sesi')}
      >
        <div className="flex flex-wrap items-center gap-2">
          <div className="min-w-0 grow basis-72">
            <p className="font-medium">
              <span aria-hidden className="mr-2 inline-block size-2 animate-pulse rounded-full bg-success" />
              Infrastruktur & Engine Asesmen Siap Operasional
            </p>
            <p className="text-sm text-muted">
              Mendukung monitoring ruang ujian, anti-kecurangan token browser, autosave jawaban berkala, dan rekap nilai
              otomatis.
            </p>
          </div>
          <AppButton variant="outline" onClick={to('/cbt/bank-soal')}>
            Bank Soal
          </AppButton>
          <AppButton variant="outline" onClick={to('/cbt/jadwal')}>
            Jadwal Ujian
          </AppButton>
        </div>
      </HubCard>
      <TeacherStandings />
    </>
  )
}

/**
 * Declared after the tabs that use it, which works because they refer to it when they render,
 * after the module has run. `Suspense` shows the spinner should the widget still be loading its
 * code.
 */
const LiveLessons = () => (
  <section className="grid grid-cols-1 gap-2">
    <h2 className="flex flex-wrap items-center gap-2 font-semibold max-lg:px-gutter">
      Monitoring KBM Live Real-Time <Badge variant="success">Live Connected</Badge>
    </h2>
    <Suspense fallback={<Spinner />}>
      <MonitoringKbmWidget isExecutive />
    </Suspense>
  </section>
)
