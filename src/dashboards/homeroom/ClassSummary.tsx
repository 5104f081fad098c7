/*
 * Draws the front page of a class: its totals, today's attendance, the work that waits and the
 * first students at risk. The numbers come ready in stats, while the students at risk are read
 * separately and load or fail within their own card. Two tables of constants tie a field of the
 * summary to a section, and each click hands that section's id to onOpen. Fields may be missing
 * from the summary, and the code keeps a missing count apart from a zero.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import {
  CircleCheck,
  ClipboardCheck,
  DatabaseZap,
  MailCheck,
  NotebookPen,
  Radar,
  ShieldAlert,
  Target,
  Trophy,
  Users,
} from 'lucide-react'

import { dayText } from '@/core/time'
import { HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { isCritical, isPastPeriod, type ClassProps, type WalasDashboardData } from './rules'
import { useEarlyWarning } from './useEarlyWarning'
import { useHomeroomTeacher } from './useHomeroomTeacher'

type Props = ClassProps & { stats: UseQueryResult<Partial<WalasDashboardData>>; onOpen: (section: string) => void }

/**
 * Here `of` names the field in the summary and `id` the section that a click opens. A missing
 * total shows as a dash, a zero as 0.
 */
const figures = [
  { id: 'siswa', title: 'Siswa', of: 'totalSiswa', icon: Users },
  { id: 'disiplin', title: 'Pelanggaran & Kasus', of: 'totalPelanggaran', icon: ShieldAlert },
  { id: 'prestasi', title: 'Prestasi', of: 'totalPrestasi', icon: Trophy },
  { id: 'jurnal', title: 'Catatan Jurnal', of: 'totalJurnal', icon: NotebookPen },
] as const

/**
 * Built like the figures, but a row appears only when its count isn't zero. The order here is the
 * order on the page.
 */
const duties = [
  { id: 'izin', of: 'izinPendingCount', title: 'Izin menunggu keputusan', icon: MailCheck },
  { id: 'presensi', of: 'tidakHadirToday', title: 'Siswa tidak hadir hari ini', icon: ClipboardCheck },
  { id: 'ketuntasan', of: 'remedialCount', title: 'Nilai belum tuntas', icon: Target },
  { id: 'cek-dapodik', of: 'dapodikMismatchCount', title: 'Data berbeda dengan Dapodik', icon: DatabaseZap },
] as const

/**
 * The keys are the fields of today's attendance, and their order is that of the columns. The one
 * for dispen is left out when its count is zero or missing; the others always stand, with a dash
 * for a missing count.
 */
const statuses = {
  hadir: 'Hadir',
  terlambat: 'Terlambat',
  sakit: 'Sakit',
  izin: 'Izin',
  dispen: 'Dispen',
  alpa: 'Alpa',
  belum: 'Belum Absen',
}

/** The class at a glance, and what waits for its teacher. */
export function ClassSummary({ kelasId, kelasNama, data, stats, onOpen }: Props) {
  const teacher = useHomeroomTeacher(data)
  // Both hooks have to stay above the early return below, since React needs the same hooks in the
  // same order at each render. The read for the early warning therefore starts without waiting for
  // stats.
  const atRisk = useEarlyWarning({ kelasId, kelasNama, data })
  if (!stats.data) {
    return (
      <Card>
        <Reading query={stats} name="Ringkasan kelas" />
      </Card>
    )
  }
  const summary = stats.data
  // Without attendance for today the whole card is left out.
  const today = summary.presensiHariIni
  // Zero and missing both drop out here, and isAllCounted tells them apart. Counts of 2, 0, 0 and
  // 0 give one row. Four zeros give the notice that nothing waits. Three zeros and a missing one
  // give no card at all, because the missing one might not be zero.
  const waiting = duties.filter(({ of }) => summary[of])
  // Nothing is said to be done that is not counted.
  const isAllCounted = duties.every(({ of }) => typeof summary[of] === 'number')
  return (
    <div className="grid grid-cols-1 gap-3">
      {isPastPeriod(data) && (
        <AppAlert variant="info" className="max-lg:mx-gutter">
          Periode ini sudah lewat, sehingga hanya dapat dilihat.
        </AppAlert>
      )}
      <HubCard title={kelasNama} subtitle={`Wali Kelas: ${teacher.nama}`} noPadding>
        <HubBentoGrid
          columns={4}
          cells={figures.map(({ of, ...cell }) => ({
            ...cell,
            value: summary[of] ?? '-',
            // The id was left in the cell when `of` was taken out, so it reaches the grid and
            // names the section here.
            onClick: () => onOpen(cell.id),
          }))}
        />
      </HubCard>
      {today && (
        <HubCard title="Presensi Hari Ini" subtitle={dayText()} actionLabel="Rekap" onAction={() => onOpen('presensi')}>
          <dl className="grid grid-cols-3 gap-2 text-center sm:auto-cols-fr sm:grid-flow-col sm:grid-cols-none">
            {(Object.keys(statuses) as (keyof typeof statuses)[])
              .filter((status) => status !== 'dispen' || today.dispen)
              .map((status) => (
                <div key={status}>
                  <dt className="text-sm text-muted">{statuses[status]}</dt>
                  <dd className="text-xl font-semibold">{today[status] ?? '-'}</dd>
                </div>
              ))}
          </dl>
        </HubCard>
      )}
      <div className="grid items-start gap-3 *:min-w-0 xl:grid-cols-2">
        {(waiting.length > 0 || isAllCounted) && (
          <HubCard title="Perlu Tindak Lanjut" noPadding bodyClassName="divide-y">
            {waiting.map(({ id, of, title, icon }) => (
              <HubListRow
                key={id}
                title={title}
                icon={icon}
                rightBadge={<Badge variant="warning">{summary[of]}</Badge>}
                onClick={() => onOpen(id)}
              />
            ))}
            {!waiting.length && <Notice icon={CircleCheck} title="Tidak ada yang menunggu" />}
          </HubCard>
        )}
        <HubCard
          title="Deteksi Dini"
          actionLabel="Semua"
          onAction={() => onOpen('deteksi')}
          noPadding
          bodyClassName="divide-y"
        >
          {atRisk.data?.slice(0, 4).map((entry) => (
            <HubListRow
              key={entry.id}
              title={entry.nama}
              subtitle={`${entry.alfaCount} Alpa • ${entry.rekomendasi}`}
              rightBadge={
                entry.persentase !== undefined && (
                  <Badge variant={isCritical(entry) ? 'rose' : 'amber'}>{entry.persentase}%</Badge>
                )
              }
              onClick={() => onOpen('deteksi')}
            />
          ))}
          {atRisk.data?.length === 0 && <Notice icon={Radar} title="Tidak ada peringatan kehadiran" />}
          {!atRisk.data && <Reading query={atRisk} name="Deteksi dini" />}
        </HubCard>
      </div>
    </div>
  )
}
