/*
 * Draws pasted grades against the stored ones, as a table whose rows can be ticked. It keeps no
 * state: the ticked keys come in as a prop, and a change goes out through onTick as the complete
 * new list. The entry mode chooses the score columns and the text field, and the diffs of a row
 * decide which cells are shown as changed. Only a row with a match method can be ticked.
 */
import clsx from 'clsx'

import { SUMATIF_SLOTS } from '@/grades/rules'
import { nameMatchKey } from '@/students/compare/rules'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Badge } from '@/ui/feedback/Badge'

import { scoreFault, type ComparedField, type EntryMode, type GradeCompareRow, type GradeCompareStatus } from './rules'

/**
 * The satisfies clause asks for an entry for each status, while "as const" keeps the tones as
 * exact words for the badge. An empty tint leaves the row plain.
 */
const states = {
  COCOK: { label: 'Cocok', tone: 'success', tint: '' },
  NILAI_BERUBAH: { label: 'Nilai Berubah', tone: 'warning', tint: 'bg-warning-tint' },
  HANYA_DI_EXCEL: { label: 'Hanya di Excel', tone: 'info', tint: 'bg-info-tint' },
  BELUM_DINILAI: { label: 'Belum Dinilai', tone: 'danger', tint: 'bg-danger-tint' },
} as const satisfies Record<GradeCompareStatus, object>

type Props = {
  rows: GradeCompareRow[]
  entryMode: EntryMode
  /**
   * Leaves out the fifth score column. It matters only in the sumatif mode.
   */
  hideSAkhir?: boolean
  /**
   * Headings for the score columns, by position. A place without one keeps its short name.
   */
  names?: string[]
  ticked: string[]
  /**
   * Gets all keys that are to be ticked from now on, not just the one that changed.
   */
  onTick: (keys: string[]) => void
}

/** Each pasted row beside its student, with what would change. */
export function ComparedGrades({ rows, entryMode, hideSAkhir, names = [], ticked, onTick }: Props) {
  const isSumatif = entryMode === 'sumatif'
  // Sumatif shows four or five slots, other modes a single "nilai" column. The keys also name the
  // fields read from the pasted row, the student and the diffs.
  const scores = isSumatif ? SUMATIF_SLOTS.slice(0, hideSAkhir ? 4 : 5) : [{ key: 'nilai', short: 'NILAI' } as const]
  const textField = isSumatif ? 'deskripsi_cp' : 'deskripsi'
  // These are the keys that "Pilih semua" ticks. Its box compares lengths only: with five matched
  // rows, three ticked keys show it half set and five show it set. The ticked list must therefore
  // hold keys of matched rows, each once.
  const matched = rows.filter(({ matchMethod }) => matchMethod).map(({ key }) => key)
  // The headings double as React keys, so the given names must differ from each other and from the
  // fixed headings.
  const heads = [
    'Baris',
    'Status',
    'Siswa',
    ...scores.map(({ short }, place) => names[place] ?? short),
    isSumatif ? 'Capaian Kompetensi' : 'Deskripsi',
    'Keterangan',
  ]
  return (
    <div className="overflow-x-auto rounded-md border">
      <table className="w-full text-left text-sm [&_:is(td,th)]:px-2 [&_:is(td,th)]:py-1.5">
        <thead className="bg-sunken whitespace-nowrap text-muted">
          <tr>
            <th>
              <Checkbox
                aria-label="Pilih semua"
                checked={ticked.length > 0 && (ticked.length === matched.length || 'indeterminate')}
                onCheckedChange={(isOn) => onTick(isOn ? matched : [])}
              />
            </th>
            {heads.map((head) => (
              <th key={head} className="font-medium">
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody className="divide-y">
          {rows.map((row) => {
            const { key, excelRow, systemStudent, matchMethod } = row
            // The stored name goes before the pasted one. Where they differ beyond what
            // nameMatchKey evens out, the remarks column of a matched row also shows the pasted
            // name.
            const name = systemStudent?.nama || excelRow?.nama
            const { label, tone, tint } = states[row.status]
            // Being ticked overrides the tint of the status, which the badge still tells.
            const isTicked = ticked.includes(key)
            return (
              <tr key={key} className={isTicked ? 'bg-success-tint' : tint}>
                <td>
                  {matchMethod ? (
                    <Checkbox
                      aria-label={`Pilih ${name || 'siswa'}`}
                      checked={isTicked}
                      onCheckedChange={(isOn) => onTick(isOn ? [...ticked, key] : ticked.filter((one) => one !== key))}
                    />
                  ) : (
                    '—'
                  )}
                </td>
                <td className="text-muted">{excelRow ? `#${excelRow.rowNumber}` : '-'}</td>
                <td>
                  <Badge variant={tone}>{label}</Badge>
                </td>
                <td className="min-w-44">
                  <div className="font-medium">{name || '—'}</div>
                  <div className="text-xs text-muted">NIS: {systemStudent?.nis || excelRow?.nis || '-'}</div>
                </td>
                {scores.map(({ key: field }) => (
                  <td key={field} className="text-center">
                    <GradeDiffCell row={row} field={field} />
                  </td>
                ))}
                <td className={clsx('min-w-48', row.diffs[textField] && 'font-semibold')}>
                  {excelRow?.[textField] || systemStudent?.[textField] || <span className="text-muted">(Kosong)</span>}
                </td>
                <td className="min-w-44 text-xs text-muted">
                  {matchMethod && <div>Cocok: {matchMethod}</div>}
                  {matchMethod && excelRow?.nama && nameMatchKey(excelRow.nama) !== nameMatchKey(name) && (
                    <div className="font-semibold text-ink">Di Excel: {excelRow.nama}</div>
                  )}
                  {row.note}
                </td>
              </tr>
            )
          })}
        </tbody>
      </table>
    </div>
  )
}

function GradeDiffCell({ row, field }: { row: GradeCompareRow; field: ComparedField }) {
  // A missing stored score becomes an empty string, while a stored 0 stays a score and is shown.
  const [pasted, held] = [row.excelRow?.[field], row.systemStudent?.[field] ?? '']
  // Without a difference there is one value to show: the pasted one, else the stored one, else a
  // dash.
  if (!row.diffs[field]) return pasted ?? (held === '' ? '-' : held)
  // Only numbers are judged. A change from 80 to 85 shows a bold 85 above a struck-out 80, and a
  // score with a fault turns to the danger colour with the reason as its tooltip.
  const fault = typeof pasted === 'number' ? scoreFault(pasted) : undefined
  return (
    <>
      <div className={`font-bold ${fault ? 'text-danger-ink' : 'text-warning-ink'}`} title={fault}>
        {pasted}
      </div>
      {held !== '' && <del className="text-xs text-muted">{held}</del>}
    </>
  )
}
