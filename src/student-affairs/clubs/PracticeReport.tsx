/*
 * Shows the attendance of one practice on one day. The report comes grouped by class and is
 * flattened into a single list with its own numbering, from which both the table and the cards are
 * drawn. DayReport gets the query and the day, and a newly picked day leads to another query.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useChosen } from '@/core/useToday'
import type { JadwalKegiatan } from '@/schedule/rules'
import { KegiatanStatusBadge } from '@/student-affairs/programmes/Badges'
import { DayReport } from '@/student-affairs/programmes/DayReport'
import { programmeQueries } from '@/student-affairs/programmes/queries'
import { clockOf, type KegiatanLaporanKelas } from '@/student-affairs/programmes/rules'
import { Table, type TableColumn } from '@/ui/data/Table'

import { latestPractice } from './rules'

type Props = { practice: JadwalKegiatan; tools: ReactNode }

/** Who came to a practice, beginning with the latest. The classes stand in one list: a club has few members in each. */
export function PracticeReport({ practice, tools }: Props) {
  const [day, setDay] = useChosen(latestPractice(practice))
  // Both the practice and the day are part of the request, so a change of day reads that day's
  // report.
  const report = useQuery(programmeQueries.practiceReport({ jadwal_kegiatan_id: practice.id, tanggal: day }))
  // The id is made before the numbers are overwritten, and needs the class because a number may
  // recur in another class. Class K1 with numbers 1 and 2 and class K2 with number 1 give the ids
  // 'K1 1', 'K1 2' and 'K2 1', and are then numbered 1, 2, 3.
  const rows = (report.data ?? [])
    .flatMap(({ kelas_id, kelas_nama, siswa }) =>
      siswa.map((one) => ({ ...one, id: `${kelas_id} ${one.no}`, kelas: kelas_nama })),
    )
    .map((one, n) => ({ ...one, no: n + 1 }))
  // Adds up the count each class brings in rekap and does not look at the rows: hadir of 2 and 1
  // over five rows reads '3 dari 5 anggota hadir'. It is undefined until the report is read, when
  // the subtitle does not use it.
  const present = report.data?.reduce((sum, { rekap }) => sum + rekap.hadir, 0)
  return (
    <DayReport
      title={`Presensi ${practice.nama}`}
      subtitle={report.data ? `${present} dari ${rows.length} anggota hadir` : 'Kehadiran anggota pada hari latihan'}
      day={day}
      onDay={setDay}
      query={report}
      isEmpty={!rows.length}
      placeholders={6}
      tools={tools}
    >
      <Table compact columns={columns} card={MemberCard} data={rows} />
    </DayReport>
  )
}

/**
 * A pupil of the report with the two fields that flattening adds: a key unique across classes, and
 * the class name, which the report keeps on the group.
 */
type Row = KegiatanLaporanKelas['siswa'][number] & { id: string; kelas: string }

const columns: TableColumn<Row>[] = [
  { key: 'no', label: 'No', align: 'right', className: 'w-12' },
  { key: 'nama_siswa', label: 'Nama Siswa' },
  { key: 'nis', label: 'NIS' },
  { key: 'kelas', label: 'Kelas' },
  { key: 'status', label: 'Status', render: (status) => <KegiatanStatusBadge status={status} /> },
  { key: 'waktu_tap', label: 'Waktu', render: (time) => clockOf(time) },
]

/**
 * Without a waktu_tap the class stands alone, with neither dot nor time.
 */
const MemberCard = ({ nama_siswa, kelas, status, waktu_tap }: Row) => (
  <div className="flex items-center gap-2">
    <div className="min-w-0 grow">
      <p className="font-medium">{nama_siswa}</p>
      <p className="text-sm text-muted">
        {kelas} {waktu_tap && `• ${clockOf(waktu_tap)}`}
      </p>
    </div>
    <KegiatanStatusBadge status={status} />
  </div>
)
