/*
 * Shows the platform's staff how many schools there are, how many registered lately, a chart of
 * registrations and links to the main tools. The school count and the monthly growth are separate
 * queries, so either can arrive or fail without holding back the other. The growth figures serve
 * twice, summed for a statistic and month by month for the chart.
 */
import { useQuery } from '@tanstack/react-query'
import { Archive, Building2, LifeBuoy, RefreshCw, TrendingUp } from 'lucide-react'
import { Link } from 'react-router'

import { useAuthStore } from '@/core/session'
import { SectionCard } from '@/ui/cards/SectionCard'
import { LineChart } from '@/ui/charts/LineChart'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { tenantQueries } from './queries'
import type { GrowthPoint } from './rules'

/**
 * The const assertion keeps each entry a fixed tuple; without it, path, label and icon would share
 * one union type and could not be used as a link or a component. Paths double as React keys, so
 * they must differ.
 */
const shortcuts = [
  ['/tenants', 'Kelola Tenant', Building2],
  ['/superadmin/backups', 'Cadangan Sistem', Archive],
  ['/superadmin/support', 'Tiket Bantuan', LifeBuoy],
  ['/settings/system-update', 'System Update', RefreshCw],
] as const

/** Where the platform's staff begin. */
export default function DashboardPage() {
  const isLoading = useAuthStore((session) => session.isLoading)
  const count = useQuery(tenantQueries.count())
  const growth = useQuery(tenantQueries.growth())
  // Both statistics show a dash while they have no data. An empty growth list is data, and sums to
  // 0.
  return (
    <SuperAdminPageLayout
      title="Dashboard Platform"
      isLoading={isLoading}
      isLoadingStats={count.isPending}
      stats={[
        { title: 'Total Sekolah', value: count.data?.toLocaleString('id-ID') ?? '-' },
        {
          title: 'Mendaftar 12 Bulan Terakhir',
          value: growth.data?.reduce((sum, { registrations }) => sum + registrations, 0) ?? '-',
        },
      ]}
    >
      <FailedRead query={count} name="Jumlah sekolah" />
      <SectionCard title="Pertumbuhan Pendaftaran Sekolah" icon={TrendingUp} fullWidth>
        {growth.data ? <TenantGrowthChart data={growth.data} /> : <Reading query={growth} name="Pertumbuhan sekolah" />}
      </SectionCard>
      <nav
        aria-label="Pintasan platform"
        className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,9rem),1fr))] gap-2 max-lg:px-gutter lg:gap-3"
      >
        {shortcuts.map(([path, label, Icon]) => (
          <Link
            key={path}
            to={path}
            className="flex items-center gap-2 rounded-lg border bg-surface p-3 font-semibold hover:bg-hover"
          >
            <Icon aria-hidden className="size-5 shrink-0 text-work-ink" /> {label}
          </Link>
        ))}
      </nav>
    </SuperAdminPageLayout>
  )
}

/**
 * The axis ends at a multiple of 4: a highest month of 5 gives 5 / 4 = 1.25, rounded up to 2, so
 * 8. The 1 inside Math.max keeps the axis from collapsing when all months are zero or the list is
 * empty, and the end is then 4.
 */
function TenantGrowthChart({ data }: { data: GrowthPoint[] }) {
  const values = data.map(({ registrations }) => registrations)
  return (
    <LineChart
      title="Pendaftaran sekolah per bulan"
      labels={data.map(({ month }) => month)}
      series={[{ name: 'Pendaftaran', values }]}
      min={0}
      // A shorter axis would count half schools.
      max={Math.ceil(Math.max(1, ...values) / 4) * 4}
    />
  )
}
