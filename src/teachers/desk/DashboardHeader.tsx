import type { UseQueryResult } from '@tanstack/react-query'
import { RefreshCw, UsersRound } from 'lucide-react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { useJenjang } from '@/academic/state'
import { dayText } from '@/core/time'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import type { Stats } from './rules'

const figure = (value: number | undefined) => value ?? '-'

/** What the dashboard is about, and its four key figures. */
export function DashboardHeader({ stats, query }: { stats: Stats; query: UseQueryResult<Stats> }) {
  const navigate = useNavigate()
  const { isJenjangSmk } = useJenjang()
  const { summary, presensiHariIni: today, bebanAjarDapodik: load } = stats
  const away = today && today.izin + today.sakit + today.cuti

  async function synchronise() {
    const { isError } = await query.refetch()
    if (isError) toast.error('Gagal memperbarui data statistik')
    else toast.success('Data Kepegawaian & Dapodik berhasil diperbarui!')
  }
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
          value={figure(summary?.totalPtk)}
          subtitle={`(${figure(summary?.guruPendidikCount)} Guru, ${figure(summary?.tenagaKependidikanCount)} Tendik)`}
        />
        <AnalyticsCard
          mobileCompact
          title="Kehadiran Hari Ini"
          value={`${figure(summary?.persenKehadiran)}%`}
          subtitle={`(${figure(today?.hadir)} Hadir, ${figure(away)} Izin)`}
        />
        <AnalyticsCard
          mobileCompact
          title="Kepatuhan Beban 24 JP"
          value={figure(load?.memenuhiJamCount)}
          subtitle={`(${figure(load?.kurangJamCount)} Kurang JP)`}
          gradient={load?.kurangJamCount ? 'from-danger-soft to-surface' : undefined}
        />
        <AnalyticsCard
          mobileCompact
          title={isJenjangSmk ? 'Asesor & Sertifikasi Guru' : 'Sertifikasi Guru'}
          value={figure(isJenjangSmk ? summary?.asesorCount : summary?.sertifikasiCount)}
          subtitle={
            isJenjangSmk ? `Asesor LSP (${figure(summary?.sertifikasiCount)} Gr. Pendidik)` : 'Guru bersertifikat'
          }
        />
      </AnalyticsRow>
    </>
  )
}
