/*
 * Shows the day's attendance as a ring chart and, beside it, a table of the students not yet
 * recorded, which can be narrowed to one class. The figures come from the parent, which also
 * refreshes them; the table reads its own list and the classes. The two meet only in the flag that
 * chooses the table's message when it is empty.
 */
import { Gauge, RefreshCw, UserRoundSearch } from 'lucide-react'
import { useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { usePendingSiswaData } from '@/attendance/gate/queries'
import { useCurrentTenant } from '@/core/auth'
import { pageOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { SectionCard } from '@/ui/cards/SectionCard'
import { RingChart } from '@/ui/charts/RingChart'
import { IconButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { SatpamStats } from './rules'

/** How the morning went, and who is still awaited. */
export default function SatpamTrafficTab({
  stats,
  onRefreshStats,
}: {
  /**
   * Percentage and slices are drawn as given; nothing is recalculated here.
   */
  stats: SatpamStats
  onRefreshStats: () => void
}) {
  return (
    <div className="grid grid-cols-1 items-start gap-2 lg:gap-3 xl:grid-cols-2">
      <SectionCard
        title="Kehadiran Hari Ini"
        icon={Gauge}
        fullWidth
        actions={<IconButton small label="Segarkan statistik" icon={RefreshCw} onClick={onRefreshStats} />}
      >
        <RingChart
          title="Kehadiran siswa di gerbang"
          center={`${stats.persentaseKehadiran.toLocaleString('id-ID')}%`}
          caption="hadir"
          slices={[
            { name: 'Tepat Waktu', value: stats.tepatWaktu, color: 'text-green-solid' },
            { name: 'Terlambat', value: stats.terlambat, color: 'text-amber-solid' },
            { name: 'Belum Hadir', value: stats.belumHadir, color: 'text-slate-solid' },
          ]}
        />
      </SectionCard>
      <Awaited hasStudents={stats.totalMasuk + stats.belumHadir > 0} />
    </div>
  )
}

/**
 * The flag tells two empty tables apart. With 30 arrived and 0 awaited the sum is 30 and everybody
 * is recorded; with 0 and 0 there was nobody to wait for.
 */
function Awaited({ hasStudents }: { hasStudents: boolean }) {
  // Class and page share one state so that they change in a single step: choosing a class returns
  // to page 1, since the old page may lie beyond the shorter list.
  const [{ kelasId, page }, show] = useState({ kelasId: '', page: 1 })
  const { tenantId } = useCurrentTenant()
  // The class narrows the query itself, while the cut into pages of ten happens below on the list
  // it returns.
  const { list } = usePendingSiswaData({ tenantId, selectedKelasId: kelasId, tanggal: getTenantToday() })
  const classes = useKelasOptions()
  // Gives a dash while the classes are still loading, and for an id that is not among them.
  const classOf = (id: string) => classes.rawList.find((kelas) => kelas.id === id)?.nama_kelas ?? '-'
  return (
    <SectionCard title="Belum Hadir" icon={UserRoundSearch} fullWidth noPadding>
      <Table
        name="Daftar siswa"
        data={{ ...list, data: list.data && pageOf<(typeof list.data)[number]>({ page, limit: 10 })(list.data) }}
        columns={[
          { key: 'nama_siswa', label: 'Nama Siswa' },
          { key: 'kelas_id', label: 'Kelas', render: classOf },
        ]}
        card={({ nama_siswa, kelas_id }) => `${nama_siswa} • ${classOf(kelas_id)}`}
        toolbarLeft={
          <SearchableSelect
            clearable
            aria-label="Kelas"
            placeholder="Semua kelas"
            emptyMessage="Tidak ditemukan."
            {...classes}
            value={kelasId}
            onValueChange={(id) => show({ kelasId: id, page: 1 })}
          />
        }
        emptyMessage={hasStudents ? 'Semua siswa sudah tercatat' : 'Tidak ada siswa yang ditunggu'}
        onPageChange={(next) => show({ kelasId, page: next })}
      />
    </SectionCard>
  )
}
