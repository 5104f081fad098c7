import { AlarmClockCheck, CalendarClock } from 'lucide-react'
import { useState } from 'react'

import { getTenantToday } from '@/core/time'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { LATE_ARRIVAL, type ViolationRecord } from '@/student-affairs/rules'
import { TindakMasalPelanggaranModal } from '@/student-affairs/violations/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

/** Who came late today, and whether somebody has spoken with them. */
export function LatePanel() {
  const { filter, narrow, paging } = useListFilter({ search: '' })
  const today = getTenantToday()
  const { list, sorting } = useSortedPages(kesiswaanQueries.pelanggaran, {
    ...filter,
    jenis_pelanggaran: LATE_ARRIVAL.jenis_pelanggaran,
    startDate: today,
    endDate: today,
  })
  const [isFollowing, follow] = useState(false)
  return (
    <Card>
      <Table
        name="Siswa terlambat"
        data={list}
        columns={columns}
        card={(record) => (
          <div className="flex items-start justify-between gap-2">
            <div className="min-w-0">
              <p className="font-medium">{record.Siswa?.nama_siswa ?? 'Siswa'}</p>
              <p className="text-sm text-muted">{record.Siswa?.Kelas?.nama_kelas ?? '-'}</p>
            </div>
            <Coaching {...record} />
          </div>
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari siswa..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={
          <AppButton onClick={() => follow(true)}>
            <CalendarClock aria-hidden /> Tindak Masal
          </AppButton>
        }
        emptyMessage={<Notice icon={AlarmClockCheck} title="Tidak ada siswa terlambat hari ini" />}
        {...paging}
        {...sorting}
      />
      <OnDemand>{isFollowing && <TindakMasalPelanggaranModal onClose={() => follow(false)} />}</OnDemand>
    </Card>
  )
}

const Coaching = ({ status }: ViolationRecord) =>
  status === 'SELESAI' ? (
    <span className="text-sm text-muted">Sudah dibina</span>
  ) : (
    <Badge variant="warning">Perlu dibina</Badge>
  )

const columns: TableColumn<ViolationRecord>[] = [
  { key: 'Siswa', label: 'Nama Siswa', sortable: true, render: (siswa) => siswa?.nama_siswa ?? 'Siswa' },
  {
    key: '_kelas',
    label: 'Kelas',
    sortable: true,
    sortValue: ({ Siswa }) => Siswa?.Kelas?.nama_kelas,
    render: (_, { Siswa }) => Siswa?.Kelas?.nama_kelas ?? '-',
  },
  { key: 'status', label: 'Pembinaan', sortable: true, render: (_, record) => <Coaching {...record} /> },
]
