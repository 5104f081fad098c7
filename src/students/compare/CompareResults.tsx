/*
 * Shows the outcome of a comparison as a table with a tab for each status, and lets those who may
 * edit bring stored students in line with the pasted rows. One write serves both the button in a
 * row and the button for the ticked rows. The ticks are kept as student ids apart from the
 * results, so they outlast a change of tab and a new comparison of the same class. What may be
 * written is worked out again from the current results on each render.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Table, type TableColumn } from '@/ui/data/Table'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import {
  canFollowExcel,
  differenceLabels,
  hasOthersNumber,
  type CompareStatus,
  type SiswaCompareResult as Result,
  type SiswaCompareSummary,
} from './rules'
import { useFollowExcel } from './writes'

/**
 * The order of the keys is also the order of the tabs after `Semua`. A new status without an entry
 * here fails the type check.
 */
const looks = {
  BEDA_DATA: { label: 'Beda Data', badge: 'warning', tint: 'bg-warning-tint' },
  HANYA_DI_EXCEL: { label: 'Hanya di Excel', badge: 'danger', tint: 'bg-danger-tint' },
  HANYA_DI_SISTEM: { label: 'Hanya di Sistem', badge: 'info', tint: 'bg-info-tint' },
  COCOK: { label: 'Cocok', badge: 'success', tint: 'bg-success-tint' },
} satisfies Record<CompareStatus, { label: string; badge: BadgeVariant; tint: string }>

type Props = { results: Result[]; summary: SiswaCompareSummary; canEdit: boolean }

export function CompareResults({ results, summary, canEdit }: Props) {
  const [view, setView] = useState('ALL')
  // A bulk write empties this list when it succeeds; after a failure the ticks remain, so the same
  // students can be tried again.
  const [selected, select] = useState<string[]>([])
  // Because the write is shared, a pending one blocks the buttons in all rows, and its `variables`
  // tell which row shows the spinner.
  const follow = useFollowExcel()
  const isSelected = ({ siswa }: Result) => !!siswa && selected.includes(siswa.id)
  // The search for another holder runs over all results, not those of the open tab, since the
  // other student may have a different status.
  const canFollow = (result: Result) => canFollowExcel(result) && !hasOthersNumber(result, results)
  // Taken from all results, so ticked rows hidden by the current tab are written too. Ticked rows
  // that cannot follow the sheet are left out, which is why the number on the button may be
  // smaller than the number of ticks.
  const followable = results.filter((result) => isSelected(result) && canFollow(result))
  const withStatus = (wanted: string) => results.filter(({ status }) => wanted === 'ALL' || status === wanted)

  const tick = (result: Result) => {
    const { siswa } = result
    // A row found only in the sheet has no stored student, hence no id to tick.
    if (!siswa) return <span title="Siswa belum terdaftar di database kelas ini">—</span>
    const change = (isOn: boolean) => select(isOn ? [...selected, siswa.id] : selected.filter((id) => id !== siswa.id))
    return <Checkbox aria-label={`Pilih ${siswa.nama_siswa}`} checked={isSelected(result)} onCheckedChange={change} />
  }
  const remarks = (result: Result) => (
    <div className="flex flex-wrap items-center gap-1.5 py-1 text-sm text-muted">
      {differenceLabels(result).map((label) => (
        <Badge key={label} variant="warning">
          {label}
        </Badge>
      ))}
      {result.note ?? (result.status === 'COCOK' && `Sesuai (via ${result.matchMethod})`)}
      {hasOthersNumber(result, results) &&
        'Nama ini milik siswa lain di kelas ini: nomornya tertukar. Perbaiki nomornya di Data Siswa.'}
      {canEdit && canFollow(result) && (
        <AppButton
          variant="outline"
          size="xs"
          disabled={follow.isPending}
          isLoading={follow.isPending && follow.variables.some(({ key }) => key === result.key)}
          onClick={() => follow.mutate([result])}
        >
          Ikuti Data Excel
        </AppButton>
      )}
    </div>
  )
  const ticks: TableColumn<Result> = {
    key: 'select',
    label: <span className="sr-only">Pilih</span>,
    className: 'w-px',
    render: (_, result) => tick(result),
  }
  // `excelRow` and `status` are fields of a result, so their renderers use the value they are
  // given. The keys with an underscore name no field; those renderers ignore the value and work
  // from the whole result.
  const columns: TableColumn<Result>[] = [
    ...(canEdit ? [ticks] : []),
    { key: 'excelRow', label: 'Baris', className: 'w-px', render: (row) => (row ? `#${row.rowNumber}` : '-') },
    { key: 'status', label: 'Status', render: (status) => <Status status={status} /> },
    { key: '_nisn', label: 'NISN', render: (_, result) => <Value result={result} field="nisn" /> },
    { key: '_nis', label: 'NIS', render: (_, result) => <Value result={result} field="nis" /> },
    {
      key: '_nama',
      label: 'Nama',
      className: 'min-w-48 whitespace-normal',
      render: (_, result) => <Value result={result} field="nama" />,
    },
    { key: '_remarks', label: 'Keterangan', className: 'whitespace-normal', render: (_, result) => remarks(result) },
  ]
  return (
    <div className="grid grid-cols-1 gap-3">
      <Duplicates {...summary} />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <TabSwitcher
          aria-label="Hasil perbandingan"
          options={[['ALL', { label: 'Semua' }] as const, ...Object.entries(looks)].map(([id, { label }]) => ({
            id,
            label: `${label} (${withStatus(id).length})`,
          }))}
          activeTab={view}
          onChange={setView}
        />
        {followable.length > 0 ? (
          <AppButton
            variant="outline"
            size="sm"
            isLoading={follow.isPending}
            onClick={() => follow.mutate(followable, { onSuccess: () => select([]) })}
          >
            Ikuti Excel untuk {followable.length} siswa terpilih
          </AppButton>
        ) : (
          <p className="text-sm text-muted">
            {summary.totalExcel} baris Excel • {summary.totalSistem} siswa di sistem
          </p>
        )}
      </div>
      <div className="overflow-clip rounded-lg border">
        <Table
          data={withStatus(view)}
          compact
          columns={columns}
          emptyMessage="Tidak ada baris dengan status ini"
          rowClassName={(result) => (isSelected(result) ? 'bg-pick-soft' : looks[result.status].tint)}
          card={(result) => (
            <div className="grid gap-1">
              <div className="flex items-center gap-2">
                {canEdit && tick(result)} <Status status={result.status} />
                {result.excelRow && `#${result.excelRow.rowNumber}`}
              </div>
              <Value result={result} field="nama" />
              <div className="grid grid-cols-2 gap-x-2 text-sm">
                <span className="text-muted">NISN</span>
                <span className="text-muted">NIS</span>
                <Value result={result} field="nisn" />
                <Value result={result} field="nis" />
              </div>
              {remarks(result)}
            </div>
          )}
        />
      </div>
    </div>
  )
}

const Status = ({ status }: { status: CompareStatus }) => (
  <Badge variant={looks[status].badge}>{looks[status].label}</Badge>
)

/**
 * Written out so that a blank side of a difference is not taken for a missing line.
 */
const EMPTY = '(kosong)'

/** One field of a result: both sides where they differ, else the one that is known. */
function Value({ result, field }: { result: Result; field: 'nisn' | 'nis' | 'nama' }) {
  const { status, excelRow, siswa, diffs } = result
  const pasted = excelRow?.[field]
  const stored = field === 'nama' ? siswa?.nama_siswa : siswa?.[field]
  // A pasted `0051` against a stored `51` gives `Ex: 0051` in bold with `Sis: 51` below it. A
  // field that agrees within such a row shows the pasted side alone.
  if (status === 'BEDA_DATA') {
    return (
      <div className="py-1 tabular-nums">
        <p className={diffs[field] ? 'font-semibold text-warning-ink' : ''}>Ex: {pasted || EMPTY}</p>
        {diffs[field] && <p className="text-muted">Sis: {stored || EMPTY}</p>}
      </div>
    )
  }
  // For a name the stored spelling comes first, for a number the pasted one; the other side fills
  // in if the first is blank. With `BUDI` pasted and `Budi` stored, the cell shows `Budi` and
  // below it the pasted form with a remark on its capitals.
  return (
    <div className="tabular-nums">
      {(field === 'nama' ? stored || pasted : pasted || stored) || EMPTY}
      {field === 'nama' && diffs.caseOnlyNama && (
        <p className="text-xs text-muted">Excel: {pasted} (beda kapitalisasi)</p>
      )}
    </div>
  )
}

function Duplicates(summary: SiswaCompareSummary) {
  // The keys double as the labels on screen. Lists without numbers drop out, and if none is left
  // the component renders nothing.
  const lists = Object.entries({
    'NISN ganda di Excel': summary.duplicateExcelNisn,
    'NIS ganda di Excel': summary.duplicateExcelNis,
    'NISN ganda di sistem': summary.duplicateSistemNisn,
    'NIS ganda di sistem': summary.duplicateSistemNis,
  }).filter(([, numbers]) => numbers.length > 0)
  return (
    lists.length > 0 && (
      <AppAlert variant="warning">
        {lists.map(([name, numbers]) => (
          <p key={name}>
            {name}: {numbers.join(', ')}
          </p>
        ))}
      </AppAlert>
    )
  )
}
