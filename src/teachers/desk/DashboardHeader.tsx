/*
 * Heads the dashboard with its title, two buttons and four key figures. The figures come from
 * `stats`, while `query` serves to load them again and to show that this is under way. After a
 * reload the new figures come back down through the parent as props; nothing is kept here. The
 * school level changes the wording and the fourth card.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { RefreshCw, UsersRound } from 'lucide-react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { useJenjang } from '@/academic/state'
import { dayText } from '@/core/time'
import type { StaffDashboardStats } from '@/dashboards/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

/**
 * Both stem from one request: `stats` is its result, known to be there, and `query` is the handle
 * for asking again.
 */
type Props = { stats: StaffDashboardStats; query: UseQueryResult }

/** What the dashboard is about, and its four key figures. */
export function DashboardHeader({ stats, query }: Props) {
  const navigate = useNavigate()
  const { isJenjangSmk } = useJenjang()
  // The attendance card takes its percentage ready from `summary`; only the absences are added up
  // here, so `izin` 2, `sakit` 1 and `cuti` 1 read "4 Izin".
  const { summary, presensiHariIni: today, bebanAjarDapodik: load } = stats

  // Runs the statistics query again and does nothing beyond that. The button is disabled while any
  // fetch of this query is running, including one started elsewhere, so it may spin without having
  // been pressed.
  async function synchronise() {
    // By default `refetch` resolves even when the request fails, so the outcome has to be read
    // from `isError`; a `catch` would not see it. The earlier figures stay on screen after a
    // failure.
    const { isError } = await query.refetch()
    if (isError) toast.error('Gagal memperbarui data statistik')
    else toast.success('Data Kepegawaian & Dapodik berhasil diperbarui!')
  }
  // The fourth card swaps its figures by school level: a vocational school sees its assessors as
  // the main value and the certified teachers in the subtitle, others see the certified teachers
  // as the main value. The third card is tinted only while somebody is short of hours.
  return (
    <>
      <section className="flex card flex-wrap items-center gap-x-4 gap-y-3 p-4">
        <div className="min-w-0 grow basis-80">
          <h2 className="flex flex-wrap items-center gap-2 text-xl font-semibold">
            Dashboard TU Kepegawaian & Dapodik {isJenjangSmk && <Badge>SMK Vokasi</Badge>}
          </h2>
          <p className="text-muted">
            {isJenjangSmk
              ? 'Pemantauan Administrasi PTK, Beban Kerja Guru, Jenjang Karir, dan Sertifikasi Vokasi'
              : 'Pemantauan Administrasi PTK, Beban Kerja Guru, dan Jenjang Karir'}{' '}
            • {dayText()}
          </p>
        </div>
        <div className="flex flex-wrap gap-2 max-sm:w-full max-sm:*:flex-1">
          <AppButton variant="outline" disabled={query.isFetching} onClick={() => void synchronise()}>
            <RefreshCw className={query.isFetching ? 'animate-spin' : ''} aria-hidden />
            {query.isFetching ? 'Menyinkronkan...' : 'Sinkron Data'}
          </AppButton>
          <AppButton onClick={() => void navigate('/academic/guru')}>
            <UsersRound aria-hidden /> Kelola Master Guru
          </AppButton>
        </div>
      </section>
      <AnalyticsRow>
        <AnalyticsCard
          mobileCompact
          title="Total PTK Aktif"
          value={summary.totalPtk}
          subtitle={`(${summary.guruPendidikCount} Guru, ${summary.tenagaKependidikanCount} Tendik)`}
        />
        <AnalyticsCard
          mobileCompact
          title="Kehadiran Hari Ini"
          value={`${summary.persenKehadiran}%`}
          subtitle={`(${today.hadir} Hadir, ${today.izin + today.sakit + today.cuti} Izin)`}
        />
        <AnalyticsCard
          mobileCompact
          title="Kepatuhan Beban 24 JP"
          value={load.memenuhiJamCount}
          subtitle={`(${load.kurangJamCount} Kurang JP)`}
          gradient={load.kurangJamCount ? 'from-danger-soft to-surface' : undefined}
        />
        <AnalyticsCard
          mobileCompact
          title={isJenjangSmk ? 'Asesor & Sertifikasi Guru' : 'Sertifikasi Guru'}
          value={isJenjangSmk ? summary.asesorCount : summary.sertifikasiCount}
          subtitle={isJenjangSmk ? `Asesor LSP (${summary.sertifikasiCount} Gr. Pendidik)` : 'Guru bersertifikat'}
        />
      </AnalyticsRow>
    </>
  )
}
