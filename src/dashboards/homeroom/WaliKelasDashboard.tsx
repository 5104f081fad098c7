/*
 * Draws the homeroom teacher's desk. The chosen school year and semester drive a single statistics
 * query, and its answer supplies the menu counts, the class's id and name, and the `data` that
 * most sections receive. Until that answer comes, the class from the role flags stands in, so the
 * sections can already be built. Without any class id, every section shows the same card instead.
 */
import { School } from 'lucide-react'
import { lazy, type ReactNode } from 'react'

import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { TeacherRadarRemedialSubTab } from '@/grades/remedial/embeds'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { DhuhaLaporanTimTab } from '@/student-affairs/programmes/embeds'
import { SiswaView } from '@/students/register/embeds'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { ClassSummary } from './ClassSummary'
import { walasMenuCategories, getWalasMenuItems } from './menu'
import { walasStatsQuery } from './queries'
import type { ClassProps } from './rules'

/**
 * Each section is a chunk of its own, fetched when its element is first rendered, so opening the
 * desk doesn't load them all.
 */
const ClassAchievements = lazy(() => import('./ClassAchievements'))
const ClassAttendance = lazy(() => import('./ClassAttendance'))
const ClassDiscipline = lazy(() => import('./ClassDiscipline'))
const ClassOrganisation = lazy(() => import('./ClassOrganisation'))
const DapodikDifferences = lazy(() => import('./DapodikDifferences'))
const EarlyWarning = lazy(() => import('./EarlyWarning'))
const HomeroomJournal = lazy(() => import('./HomeroomJournal'))
const LeaveRequests = lazy(() => import('./LeaveRequests'))

export default function WaliKelasDashboard() {
  const { walikelasKelas } = useRoleFlags()
  const filter = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { tahunPelajaranId, semesterId } = filter.values
  const { isLoadingTp, isLoadingSem, periodOptions } = filter.toolbarProps
  // Waits until neither years nor semesters are loading, so that no statistics are asked for with
  // a period that is still being settled.
  const stats = useLiveQuery({
    ...walasStatsQuery({ tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }),
    enabled: !isLoadingTp && !isLoadingSem,
  })
  // The menu's `izin` counter reads `pendingIzin` while the statistics call it `izinPendingCount`,
  // hence the renaming. `kegiatan` has no entry in the menu catalog, so its title is given here.
  const desk = useDesk({
    ecosystem: 'walas',
    menu: getWalasMenuItems({ ...stats.data, pendingIzin: stats.data?.izinPendingCount }),
    categories: walasMenuCategories,
    unlisted: { kegiatan: 'Kegiatan Rombel' },
  })

  // Between two semesters none is active, and the last one goes on.
  const isActivePeriod = filter.activeSemester?.is_active && filter.activeTpYear?.is_active
  // The order of the spreads matters: a flag in the statistics' own context overrides the one
  // worked out here, but the selected ids come last and are always the toolbar's. With an inactive
  // semester selected while some period option is active, the period counts as historical; with no
  // active option it doesn't.
  const academicContext = {
    isHistoricalPeriod: !!filter.activeSemester && periodOptions.some(({ isActive }) => isActive) && !isActivePeriod,
    ...stats.data?.academicContext,
    selectedTahunPelajaranId: tahunPelajaranId,
    selectedSemesterId: semesterId,
  }
  // An empty id means that there is no class. The name uses `||` rather than `??`, so that an
  // empty name also falls through to the next source.
  const kelasId = stats.data?.kelasInfo?.id ?? walikelasKelas?.id ?? ''
  const kelasNama = stats.data?.kelasInfo?.nama_kelas || walikelasKelas?.nama_kelas || 'Kelas Binaan'
  const own: ClassProps = { kelasId, kelasNama, data: { ...stats.data, academicContext } }

  // The keys must match the ids in the menu catalog, plus the unlisted `kegiatan`.
  const sections: Record<string, ReactNode> = {
    ringkasan: <ClassSummary {...own} stats={stats} onOpen={desk.open} />,
    siswa: <SiswaView kelasId={kelasId} />,
    organisasi: <ClassOrganisation {...own} />,
    'cek-dapodik': <DapodikDifferences {...own} />,
    ketuntasan: <TeacherRadarRemedialSubTab {...{ kelasId, tahunPelajaranId, semesterId }} />,
    presensi: <ClassAttendance {...own} onOpenDeteksi={() => desk.open('deteksi')} />,
    // Whoever comes back finds the waiting requests, not the filter of last time.
    izin: desk.section === 'izin' && <LeaveRequests {...own} />,
    deteksi: <EarlyWarning {...own} />,
    disiplin: <ClassDiscipline {...own} />,
    jurnal: <HomeroomJournal {...own} />,
    kegiatan: <DhuhaLaporanTimTab />,
    prestasi: <ClassAchievements {...own} />,
  }
  // Missing data means the query is still running or has failed, so its state is shown; only an
  // answer without a class leads to the notice.
  const withoutClass = <Card>{stats.data ? noClass : <Reading query={stats} name="Kelas binaan" />}</Card>
  return (
    <DeskFrame
      desk={desk}
      counted={[stats]}
      title={kelasNama}
      subtitle="Rombel Binaan"
      badge="WALI KELAS"
      period={filter.toolbarProps}
      refreshedText="Data kelas berhasil diperbarui"
      sections={kelasId ? sections : Object.fromEntries([...desk.titles.keys()].map((id) => [id, withoutClass]))}
    />
  )
}

/**
 * May stand below the component that uses it, because it is read during rendering, after the whole
 * module has been evaluated.
 */
const noClass = (
  <Notice
    icon={School}
    title="Belum ada kelas binaan"
    text="Bagian kurikulum belum menugaskan Anda sebagai wali kelas."
  />
)
