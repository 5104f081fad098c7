/*
 * Describes how staged attendance sheets appear in a table and lets the reader tie each one to a
 * master class. The columns take the class options and a mapping callback from their caller and
 * pass both down to the first cell. That cell owns the write: a choice in the select goes to the
 * remap mutation, whose pending state locks the select until the write is finished. The select is
 * exported as well and holds no state, so whoever renders it supplies the value and handles the
 * change.
 */
import clsx from 'clsx'

import { formatTanggalJam } from '@/core/dates'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { byGrade, classLabel, type StagedSheet, type StagingClassOption } from './rules'
import { useRemapClass } from './writes'

export const sheetColumns = (classes: StagingClassOption[], onMap: () => void): TableColumn<StagedSheet>[] => [
  {
    key: 'nama_kelas',
    label: 'Kelas & Sheet',
    className: 'py-2',
    render: (_, sheet) => <ClassCell {...{ sheet, classes, onMap }} />,
  },
  {
    key: 'rentang_tanggal',
    label: 'Periode',
    render: (range, { tahun_pelajaran_nama: year }) => (
      <>
        {range || '-'}
        <span className="block text-sm text-muted">{year ? `TP: ${year}` : 'TP Aktif'}</span>
      </>
    ),
  },
  { key: 'total_siswa', label: 'Siswa', render: (total) => `${total} Siswa` },
  {
    key: 'total_matched_siswa',
    label: 'Kecocokan',
    // An empty sheet must not look complete: 30 of 30 is green, 29 of 30 is a warning, and so is 0
    // of 0, because the total has to be above zero.
    render: (matched, { total_siswa: total }) => (
      <Badge variant={total > 0 && matched === total ? 'success' : 'warning'}>{`${matched} / ${total} Cocok`}</Badge>
    ),
  },
  {
    key: 'status',
    label: 'Status',
    // A status other than SYNCED or READY, an unknown one included, ends up as ERROR.
    render: (status, { last_synced_at }) => (
      <>
        {status === 'SYNCED' ? (
          <Badge variant="success">TERSINKRON</Badge>
        ) : status === 'READY' ? (
          <Badge variant="info">SIAP SINKRON</Badge>
        ) : (
          <Badge variant="danger">ERROR</Badge>
        )}
        {last_synced_at && (
          <span className="block text-sm text-muted">{formatTanggalJam(last_synced_at, { year: undefined })}</span>
        )}
      </>
    ),
  },
]

function ClassCell({
  sheet,
  classes,
  onMap,
}: {
  sheet: StagedSheet
  classes: StagingClassOption[]
  onMap: () => void
}) {
  // The hook is called per row, which is why the cell is a component: a running remap disables
  // this row's select and leaves the others usable.
  const remap = useRemapClass(sheet.id)
  // A class alone does not count as linked. With a kelas_id but 0 matched students the mapping
  // button stays, and the select keeps its warning colours.
  const link =
    sheet.kelas_id && sheet.total_matched_siswa ? (
      <span className="text-success-ink">Terhubung</span>
    ) : (
      <button type="button" className="text-work-ink underline" onClick={onMap}>
        Petakan Rombel
      </button>
    )
  // Picking the placeholder passes an empty id, which sends nothing. The select is controlled, so
  // it returns to the stored class.
  return (
    <>
      {sheet.nama_kelas} <Badge>Sheet: {sheet.sheet_name}</Badge>
      <div className="mt-1 flex flex-wrap items-center gap-2 text-sm font-normal lg:flex-nowrap">
        <ClassSelect
          {...{ sheet, classes }}
          value={sheet.kelas_id ?? ''}
          isWarning={!sheet.total_matched_siswa}
          disabled={remap.isPending}
          onChange={(id) => id && remap.mutate(id)}
        />
        {remap.isPending ? <LoadingIndicator size="sm" /> : link}
      </div>
    </>
  )
}

type SelectProps = {
  sheet: StagedSheet
  classes: StagingClassOption[]
  value: string
  isWarning: boolean
  disabled?: boolean
  onChange: (kelasId: string) => void
}

/**
 * The remaining props, value and disabled, go straight to the select. onChange is taken out
 * because callers want the id, not the event.
 */
export const ClassSelect = ({ sheet, classes, isWarning, onChange, ...select }: SelectProps) => (
  <select
    {...select}
    aria-label={`Kelas master ${sheet.sheet_name}`}
    title="Ganti pemetaan rombel master untuk sheet ini"
    className={clsx('control max-w-60 truncate', isWarning && 'border-warning! bg-warning-soft!')}
    onChange={({ target }) => onChange(target.value)}
  >
    <option value="">-- Pilih Kelas Master --</option>
    {byGrade(classes).map((grade) => (
      <optgroup key={grade.label} label={grade.label}>
        {grade.classes.map((kelas) => (
          <option key={kelas.id} value={kelas.id}>
            {classLabel(kelas)}
          </option>
        ))}
      </optgroup>
    ))}
  </select>
)
