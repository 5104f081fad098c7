/*
 * Shows the achievements of a class in a table, with a card form of each row. The live read brings
 * every record for the class, and the period is applied here afterwards, by the date of each
 * achievement. The other fields of the query go to the table unchanged, so it can still tell
 * loading and failure from an empty list.
 */
import { Trophy } from 'lucide-react'

import { useIsInSemester } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { AchievementRecord } from '@/student-affairs/rules'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { periodOf, type ClassProps } from './rules'
import { SectionHead } from './SectionHead'

export default function ClassAchievements({ kelasId, kelasNama, data }: ClassProps) {
  const achievements = useLiveQuery(kesiswaanQueries.prestasi.whole({ kelas_id: kelasId }))
  // Gives back a test for dates, not a list. The semester comes from the period in data, so
  // another period filters the same records anew without another filter in the query.
  const isInPeriod = useIsInSemester(periodOf(data).semesterId)
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Prestasi Siswa">Penghargaan yang diraih siswa {kelasNama} pada periode ini.</SectionHead>
      <Card>
        <Table
          data={{ ...achievements, data: achievements.data?.filter(({ tanggal }) => isInPeriod(tanggal)) }}
          name="Prestasi"
          columns={columns}
          card={({ Siswa, nama_prestasi, tanggal, poin }) => (
            <div className="grid grow gap-1">
              <p className="flex items-start justify-between gap-2 font-semibold">
                {Siswa?.nama_siswa} <Badge variant="success">+{poin} Poin</Badge>
              </p>
              <p className="text-sm text-muted">
                {nama_prestasi} • {formatTanggal(tanggal)}
              </p>
            </div>
          )}
          emptyMessage={
            <Notice icon={Trophy} title="Belum ada prestasi tercatat" text="Prestasi dicatat oleh bagian kesiswaan." />
          }
        />
      </Card>
    </div>
  )
}

/**
 * Stands below the component that uses it, which works because it is read only at rendering, when
 * the module has run. The student is a nested record that may be absent, so its column renders a
 * dash then.
 */
const columns: TableColumn<AchievementRecord>[] = [
  { key: '_siswa', label: 'Nama Siswa', render: (_, { Siswa }) => Siswa?.nama_siswa ?? '-' },
  { key: 'tanggal', label: 'Tanggal', sortable: true, render: (tanggal) => formatTanggal(tanggal) },
  { key: 'nama_prestasi', label: 'Prestasi', className: 'w-[30%] py-1.5 whitespace-normal' },
  { key: 'keterangan', label: 'Keterangan', className: 'w-[30%] py-1.5 whitespace-normal' },
  { key: 'poin', label: 'Poin', align: 'right', sortable: true },
]
