/*
 * Finds a student and shows how his risk has developed. Typing in the select narrows the student
 * query, choosing sets the id, and that id mounts a RiskTrend which fetches its own snapshots.
 * RiskTrend is keyed by the id, so another student starts it afresh. The chart gets all snapshots,
 * the figures above it just the last.
 */
import { useQuery } from '@tanstack/react-query'
import { ChartLine } from 'lucide-react'
import { useState } from 'react'

import { siswaListQuery } from '@/students/identity/queries'
import { siswaLabel } from '@/students/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { SectionCard } from '@/ui/cards/SectionCard'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { bpbkQueries } from './queries'
import { RiskBadge, RiskTrendChart } from './RiskTrendChart'
import type { RiskPoint } from './rules'

/** The counselling office's reports: how a student's risk has developed, and why. */
export default function ReportsSection() {
  const [filter, setFilter] = useState<{ search?: string }>({})
  const [siswaId, setSiswaId] = useState('')
  // The limit comes after the filter, so typing never changes it: twenty students are asked for at
  // a time, and the others are reached by searching.
  const siswa = useQuery(siswaListQuery({ ...filter, limit: 20 }))
  return (
    <div className="grid gap-2 lg:gap-3">
      <SectionCard title="Tren Risiko Siswa" fullWidth>
        <SimpleFormField label="Siswa" className="max-w-md">
          <SearchableSelect
            clearable
            options={siswa.data?.rows.map((one) => ({ value: one.id, label: siswaLabel(one) }))}
            value={siswaId}
            onValueChange={setSiswaId}
            onSearch={(search) => setFilter({ search })}
            isLoading={siswa.isLoading}
            isError={siswa.isError}
            refetch={siswa.refetch}
            placeholder="Cari nama atau NIS siswa"
            emptyMessage="Siswa tidak ditemukan."
          />
        </SimpleFormField>
      </SectionCard>
      {siswaId ? (
        <RiskTrend key={siswaId} siswaId={siswaId} />
      ) : (
        <SectionCard fullWidth>
          <Notice icon={ChartLine} title="Belum ada siswa dipilih" text="Pilih siswa untuk melihat tren risikonya." />
        </SectionCard>
      )}
    </div>
  )
}

function RiskTrend({ siswaId }: { siswaId: string }) {
  const trend = useQuery(bpbkQueries.studentRiskTrend(siswaId))
  const points = trend.data?.snapshots
  // Nothing is sorted here, so the snapshots must come oldest first for the last one to be the
  // present state. An empty list gives undefined.
  const latest = points?.at(-1)
  // This has to come before the check for an empty list. Without data the query is still running
  // or has failed, while an empty list is an answer: the student has no assessment yet.
  if (!points) return <Reading query={trend} name="Tren risiko" />
  if (!latest) {
    return (
      <SectionCard fullWidth>
        <Notice icon={ChartLine} title="Belum ada catatan" text="Siswa ini belum pernah dinilai risikonya." />
      </SectionCard>
    )
  }
  return (
    <>
      <Figures point={latest} />
      <SectionCard title="Skor Risiko" fullWidth noPadding className="overflow-visible">
        <RiskTrendChart points={points} />
      </SectionCard>
    </>
  )
}

const Figures = ({ point }: { point: RiskPoint }) => (
  <AnalyticsRow>
    <AnalyticsCard mobileCompact title="Risiko Terakhir" value={<RiskBadge point={point} />} />
    <AnalyticsCard mobileCompact title="Poin Pelanggaran" value={point.violations_score} />
    <AnalyticsCard mobileCompact title="Alpa (30 Hari)" value={`${point.alpa_count}x`} />
    <AnalyticsCard mobileCompact title="Kasus Aktif" value={point.active_cases} />
  </AnalyticsRow>
)
