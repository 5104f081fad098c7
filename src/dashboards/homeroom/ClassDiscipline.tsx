/*
 * Puts the violations of a class and its counselling cases into one table. Three reads go in:
 * violations, cases, and the students of the class, who decide which cases belong to it. Both
 * kinds are narrowed to the chosen period, though open cases may stay longer, and
 * disciplineEntries makes rows of one shape out of them. The table takes its loading and error
 * state from the violations; trouble with the other two reads gets a notice of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { ShieldCheck } from 'lucide-react'

import { useIsInSemester } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { bpbkQueries } from '@/student-affairs/counselling/queries'
import type { KasusBK } from '@/student-affairs/counselling/rules'
import { kesiswaanQueries } from '@/student-affairs/queries'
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
  // One filter for all three reads, so that they speak of the same class.
  const filter = { kelas_id: kelasId }
  const violations = useLiveQuery(kesiswaanQueries.pelanggaran.whole(filter))
  const cases = useLiveQuery(bpbkQueries.cases.whole(filter))
  const students = useQuery(siswaQueries.whole(filter))
  const isInPeriod = useIsInSemester(periodOf(data).semesterId)
  // What is still open does not end with the semester in which it began.
  const goesOn = ({ status }: KasusBK) => status !== 'SELESAI' && !isPastPeriod(data)
  // Teachers may read the public cases of all classes.
  const isOfClass = ({ siswa_id }: KasusBK) => students.data?.some(({ id }) => id === siswa_id)
  // Rows wait until the cases and the students have settled, so cases don't drop in later. Settled
  // includes failed: without cases the violations are still listed, and without students no case
  // passes isOfClass. A case from an earlier semester that isn't SELESAI is listed while the
  // period is running, and no longer once it is past. A case without tanggal_kasus is dated by its
  // creation.
  const rows =
    violations.data && !cases.isLoading && !students.isLoading
      ? disciplineEntries(
          violations.data.filter(({ tanggal }) => isInPeriod(tanggal)),
          cases.data?.filter(
            (one) => isOfClass(one) && (isInPeriod(one.tanggal_kasus || one.created_at) || goesOn(one)),
          ) ?? [],
          kelasNama,
        )
      : undefined
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Pelanggaran & Kasus">
        Catatan tata tertib dan kasus BK siswa {kelasNama} pada periode ini.
      </SectionHead>
      <FailedRead query={cases.isError ? cases : students} name="Kasus BK" />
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

/**
 * Underscores become spaces for reading, so A_B shows as "A B". Only SELESAI is neutral; any other
 * status, also one that is new, gets the warning colour.
 */
const Status = ({ entry: { status } }: { entry: DisiplinEntry }) => (
  <Badge variant={status === 'SELESAI' ? 'neutral' : 'warning'}>{status.replaceAll('_', ' ')}</Badge>
)

/**
 * The description is left out when it equals the kind of violation, which would otherwise stand
 * there twice.
 */
const Matter = ({ entry: { jenisPelanggaran, keterangan } }: { entry: DisiplinEntry }) => (
  <div>
    <p>{jenisPelanggaran}</p>
    {keterangan !== jenisPelanggaran && <p className="text-sm text-muted">{keterangan}</p>}
  </div>
)

/**
 * Keys are fields of the merged entry, so one set of columns serves violations and cases alike.
 */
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
