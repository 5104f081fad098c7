import { useQuery } from '@tanstack/react-query'
import { ShieldCheck } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { bpbkQueries } from '@/student-affairs/counselling/queries'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { OPEN } from '@/student-affairs/rules'
import { siswaQueries } from '@/students/queries'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { disciplineEntries, isPastPeriod, periodOf, type ClassProps, type DisiplinEntry } from './rules'
import { SectionHead } from './SectionHead'

/** The class's violations, and the counselling cases that its teacher may see. */
export default function ClassDiscipline({ kelasId, kelasNama, data }: ClassProps) {
  const { tahunPelajaranId, semesterId } = periodOf(data)
  const filter = { kelas_id: kelasId, tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  const violations = useLiveQuery(kesiswaanQueries.pelanggaran.whole(filter))
  const cases = useLiveQuery(bpbkQueries.cases.whole(filter))
  const isPast = isPastPeriod(data)
  // What is still open does not end with the semester in which it began.
  const open = useLiveQuery({ ...bpbkQueries.cases.whole({ kelas_id: kelasId, status: OPEN }), enabled: !isPast })
  // Teachers may read the public cases of all classes. Who sat in this one in the past, its list does not tell.
  const students = useQuery({ ...siswaQueries.whole({ kelas_id: kelasId }), enabled: !isPast })
  const listed = [...(cases.data ?? []), ...(open.data ?? [])].filter(
    ({ siswa_id }) => isPast || students.data?.some(({ id }) => id === siswa_id),
  )
  const rows =
    violations.data && ![cases, open, students].some(({ isLoading }) => isLoading)
      ? disciplineEntries(violations.data, [...new Map(listed.map((one) => [one.id, one])).values()], kelasNama)
      : undefined
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Pelanggaran & Kasus">
        Catatan tata tertib dan kasus BK siswa {kelasNama} pada periode ini.
      </SectionHead>
      <FailedRead query={[cases, open].find(({ isError }) => isError) ?? students} name="Kasus BK" />
      <Card>
        <Table
          data={{ ...violations, data: rows }}
          name="Pelanggaran"
          columns={columns}
          card={(entry) => (
            <UnfoldingCard
              title={entry.nama}
              badge={entry.status !== 'SELESAI' && <Status entry={entry} />}
              line={`${formatTanggal(entry.tanggal)} • ${entry.jenisPelanggaran}`}
            >
              {entry.keterangan !== entry.jenisPelanggaran && <p>{entry.keterangan}</p>}
              <p className="text-muted">
                {entry.sumber} • {entry.poin} poin{entry.status === 'SELESAI' && ' • Selesai'}
              </p>
            </UnfoldingCard>
          )}
          emptyMessage={<Notice icon={ShieldCheck} title="Tidak ada pelanggaran tercatat" />}
        />
      </Card>
    </div>
  )
}

const Status = ({ entry: { status } }: { entry: DisiplinEntry }) => (
  <Badge variant={status === 'SELESAI' ? 'neutral' : 'warning'}>{status.replaceAll('_', ' ')}</Badge>
)

const Matter = ({ entry: { jenisPelanggaran, keterangan } }: { entry: DisiplinEntry }) => (
  <div>
    <p>{jenisPelanggaran}</p>
    {keterangan !== jenisPelanggaran && <p className="text-sm text-muted">{keterangan}</p>}
  </div>
)

const columns: TableColumn<DisiplinEntry>[] = [
  { key: 'nama', label: 'Nama Siswa', sortable: true },
  { key: 'tanggal', label: 'Tanggal', sortable: true, render: (tanggal) => formatTanggal(tanggal) },
  {
    key: 'jenisPelanggaran',
    label: 'Pelanggaran / Kasus',
    className: 'w-2/5 py-1.5 whitespace-normal',
    render: (_, entry) => <Matter entry={entry} />,
  },
  { key: 'poin', label: 'Poin', align: 'right', sortable: true },
  { key: 'sumber', label: 'Sumber', sortable: true },
  { key: 'status', label: 'Status', render: (_, entry) => <Status entry={entry} /> },
]
