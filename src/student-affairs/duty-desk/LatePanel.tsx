/*
 * Shows today's late arrivals in a searchable table, with a button that opens the dialog for
 * following up many of them at once. The search text lives in the list filter and goes into the
 * query together with the day, while sorting and paging are done here on the rows that came back.
 * Place and coaching state are each worked out by one helper, which the table's columns and the
 * phone cards share.
 */
import { AlarmClockCheck, CalendarClock } from 'lucide-react'
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { useToday } from '@/core/useToday'
import { LATE_FOR_LESSON, type ViolationRecord } from '@/student-affairs/rules'
import { TindakMasalPelanggaranModal } from '@/student-affairs/violations/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { lateQuery } from './queries'

/** Who came late today, to school or to a lesson, and whether somebody has spoken with them. */
export function LatePanel() {
  const { filter, narrow, paging } = useListFilter({ search: '' })
  // The day and the search text are both arguments of the query, so a change of either one asks
  // for another list instead of sifting the rows at hand.
  const late = useLiveQuery(lateQuery(useToday(), filter.search))
  // `shown` is the part of the rows to display. The table gets the whole query with `data`
  // replaced by it, so it still sees the query's other state; the spread must come first, or the
  // uncut rows would win.
  const { shown, sorting } = useCutPages(late.data, filter)
  const [isFollowing, follow] = useState(false)
  return (
    <Card>
      <Table
        name="Siswa terlambat"
        data={{ ...late, data: shown }}
        columns={columns}
        card={(record) => (
          <div className="flex items-start justify-between gap-2">
            <div className="min-w-0">
              <p className="font-medium">{record.Siswa?.nama_siswa ?? 'Siswa'}</p>
              <p className="text-sm text-muted">
                {record.Siswa?.Kelas?.nama_kelas ?? '-'} • {placeOf(record)}
              </p>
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

/**
 * Only the exact lesson violation counts as late for class; any other kind in the list is put down
 * to the gate.
 */
const placeOf = ({ jenis_pelanggaran }: ViolationRecord) =>
  jenis_pelanggaran === LATE_FOR_LESSON.jenis_pelanggaran ? 'Masuk kelas' : 'Gerbang'

/**
 * Any status but 'SELESAI' reads as still to be coached, including one that is added later.
 */
const Coaching = ({ status }: ViolationRecord) =>
  status === 'SELESAI' ? (
    <span className="text-sm text-muted">Sudah dibina</span>
  ) : (
    <Badge variant="warning">Perlu dibina</Badge>
  )

/**
 * Kept outside the component, so the table gets the same array on each render. It may stand below
 * LatePanel because it is read only when that renders.
 */
const columns: TableColumn<ViolationRecord>[] = [
  { key: 'Siswa', label: 'Nama Siswa', sortable: true, render: (siswa) => siswa?.nama_siswa ?? 'Siswa' },
  {
    key: '_kelas',
    label: 'Kelas',
    sortable: true,
    // The class sits two levels deep in the record, so the column needs its own sort value. A
    // record without a class sorts as undefined, though its cell shows '-'.
    sortValue: ({ Siswa }) => Siswa?.Kelas?.nama_kelas,
    render: (_, { Siswa }) => Siswa?.Kelas?.nama_kelas ?? '-',
  },
  {
    key: 'jenis_pelanggaran',
    label: 'Terlambat',
    sortable: true,
    sortValue: placeOf,
    // Cell and sort value both come from placeOf, so rows are ordered by the word on screen and
    // not by the raw violation.
    render: (_, record) => placeOf(record),
  },
  { key: 'status', label: 'Pembinaan', sortable: true, render: (_, record) => <Coaching {...record} /> },
]
