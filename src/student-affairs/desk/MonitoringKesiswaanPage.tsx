/*
 * Puts two counters and a clock above the discipline overview, with the workspace's app launcher
 * below unless the TV mode is on. The chosen year and semester come from the academic context and
 * go down as one object. Navigation stays here: the overview only reports which student was
 * picked, and this page turns that into an address.
 */
import { Suspense } from 'react'
import { useNavigate } from 'react-router'

import { useNow } from '@/core/useNow'
import { formatJamZona } from '@/core/zoned'
import { TvModeToggle, WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { violationsAddress } from '@/student-affairs/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useTvMode } from '@/ui/frame/pageState'

import Overview from './Overview'
import { useAffairsCounts } from './queries'

/**
 * In milliseconds. The clock and the refetching of the overview share it, so a change here alters
 * both.
 */
const MINUTE = 60_000

/** The home of the student office's pages, and its wall display. */
export default function MonitoringKesiswaanPage() {
  const { selectedTahunPelajaran, selectedSemester } = useAcademicContext()
  const period = { tahun_pelajaran_id: selectedTahunPelajaran, semester_id: selectedSemester }
  // Both counts are undefined until they are read. The cards use `??` for the dash, so a real
  // count of 0 still shows as 0.
  const { todayViolations, totalPrestasi } = useAffairsCounts(selectedTahunPelajaran)
  const { isTvMode } = useTvMode()
  const now = useNow(MINUTE)
  const navigate = useNavigate()
  return (
    <AcademicPageLayout title="Monitoring Kesiswaan" hardeningModuleKey="kesiswaan_monitoring">
      <div className="grid grid-cols-1 gap-2 lg:gap-3">
        <div className="flex items-center gap-3 *:first:grow">
          <AnalyticsRow>
            <AnalyticsCard
              mobileCompact
              title="Pelanggaran Hari Ini"
              value={todayViolations ?? '-'}
              onClick={() => void navigate('/kesiswaan/pelanggaran?view=today')}
            />
            <AnalyticsCard
              mobileCompact
              title="Prestasi Tahun Ini"
              value={totalPrestasi ?? '-'}
              onClick={() => void navigate(`/kesiswaan/prestasi?tahun=${selectedTahunPelajaran}`)}
            />
            <AnalyticsCard mobileCompact title="Pukul" value={formatJamZona(new Date(now))} />
          </AnalyticsRow>
          <div className="max-lg:hidden">
            <Suspense>
              <TvModeToggle />
            </Suspense>
          </div>
        </div>
        <Overview
          period={period}
          refetchInterval={MINUTE}
          onViolations={(siswaId) => void navigate(violationsAddress(siswaId))}
        />
        <Suspense>{!isTvMode && <WorkspaceAppLauncherCard workspaceId="KESISWAAN_WORKSPACE" hideIfEmpty />}</Suspense>
      </div>
    </AcademicPageLayout>
  )
}
