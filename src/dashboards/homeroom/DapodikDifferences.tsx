/*
 * Shows a homeroom teacher those students of one class whose staged comparison with Dapodik is not
 * a match. The query takes no class, so its rows are narrowed here by class id before the shared
 * table gets them. Table cells and cards draw the status and the field-by-field differences with
 * the same two small components. Nothing can be changed from here: the text asks the teacher to
 * pass corrections on to the school operator.
 */
import { useQuery } from '@tanstack/react-query'
import { DatabaseZap } from 'lucide-react'

import { stagedComparisonQuery } from '@/students/dapodik/queries'
import { categoryLabels, type DapodikComparisonRow } from '@/students/dapodik/rules'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import type { ClassProps } from './rules'
import { SectionHead } from './SectionHead'

/** Where the class's records differ from the last snapshot of the national data. The office mends them. */
export default function DapodikDifferences({ kelasId, kelasNama }: ClassProps) {
  const staged = useQuery(stagedComparisonQuery())
  // Until the query has data this stays undefined, which is not the same as an empty list. A row
  // without `kelvoraRaw` has no class to compare and drops out.
  const differences = staged.data?.filter(
    ({ status, kelvoraRaw }) => status !== 'MATCH' && kelvoraRaw?.kelas_id === kelasId,
  )
  // The empty message looks at the unfiltered rows: if some are staged but none remain for this
  // class, it reports no differences; if none are staged at all, it says that the data has not
  // been pulled yet.
  return (
    <div className="grid grid-cols-1 gap-3">
      <SectionHead title="Cek Dapodik">
        Data siswa {kelasNama} yang berbeda dengan tarikan Dapodik terakhir. Sampaikan perbaikannya kepada operator
        sekolah.
      </SectionHead>
      <Card>
        <Table
          data={{ ...staged, data: differences }}
          name="Perbandingan Dapodik"
          columns={columns}
          card={(row) => (
            <div className="grid grow gap-1">
              <p className="flex items-start justify-between gap-2 font-semibold">
                {row.nama} <Status status={row.status} />
              </p>
              <Differences row={row} />
            </div>
          )}
          emptyMessage={
            staged.data?.length ? (
              <Notice icon={DatabaseZap} title="Tidak ada selisih dengan Dapodik" />
            ) : (
              <Notice
                icon={DatabaseZap}
                title="Data Dapodik belum ditarik"
                text="Perbandingan muncul setelah operator sekolah menarik data Dapodik."
              />
            )
          }
        />
      </Card>
    </div>
  )
}

/**
 * A status without an entry in `categoryLabels` is shown as its raw code.
 */
const Status = ({ status = '' }: { status?: string }) => (
  <Badge variant="warning">{categoryLabels[status] ?? status}</Badge>
)

/**
 * Matches are already filtered out, so a row with no `diffs` is presented as a student not found
 * in Dapodik. An empty value on either side becomes a dash.
 */
const Differences = ({ row: { diffs } }: { row: DapodikComparisonRow }) => (
  <ul className="text-sm">
    {diffs?.map(({ field, label, kelvora, dapodik }) => (
      <li key={field}>
        <span className="text-muted">{label}:</span> {kelvora || '-'} <span className="text-muted">• di Dapodik:</span>{' '}
        {dapodik || '-'}
      </li>
    ))}
    {!diffs?.length && <li className="text-muted">Tidak ditemukan di Dapodik</li>}
  </ul>
)

const columns: TableColumn<DapodikComparisonRow>[] = [
  { key: 'nama', label: 'Nama Siswa', sortable: true },
  { key: 'nisn', label: 'NISN' },
  { key: 'status', label: 'Status', render: (status) => <Status status={status} /> },
  { key: 'diffs', label: 'Selisih', className: 'whitespace-normal', render: (_, row) => <Differences row={row} /> },
]
